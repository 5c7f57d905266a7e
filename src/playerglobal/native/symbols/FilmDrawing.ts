import { logFailure } from '../../../kernel/asc';
import { Rectangle } from '../../geom/Rectangle';
import { AS3GraphicsDataShapeExporter } from '../format/swf/exporters/AS3GraphicsDataShapeExporter';
import type { ShapeTag } from '../format/swf/tags/ITag';
import { Drawing } from '../renderer/Drawing';
import { pictureOf } from './pictures';

/** The drawing of a film's shape. Its bounds are known at once; the commands are parsed when they are first needed. */
export class FilmDrawing extends Drawing {
  override readonly isShared = true;
  private isParsed = false;
  /** `ratio`: selects a state of a shape tween, from 0 at its start to 1 at its end. Other shapes ignore it. */
  constructor(
    private readonly tag: ShapeTag,
    private readonly ratio: number,
  ) {
    super();
    this.setBounds(tag.exportBounds(new Rectangle(), ratio));
  }
  override get hasCommands(): boolean {
    return !this.isParsed || super.hasCommands;
  }
  override parse(): void {
    if (this.isParsed) return;
    this.isParsed = true;
    try {
      this.tag.exportShape(new AS3GraphicsDataShapeExporter(this.tag.root, this, pictureOf), this.ratio);
    } catch (e) {
      logFailure(e);
      this.clear(); // a damaged shape becomes an empty drawing, so that the rest of the film can be shown
    }
  }
}
