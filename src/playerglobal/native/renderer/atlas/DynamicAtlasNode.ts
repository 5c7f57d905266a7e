import { define } from '../../../../kernel/asc';
import type { DynamicAtlasEntry } from './DynamicAtlasEntry';

/** A rectangle of the atlas: a leaf that holds an entry or is free, or cut into two others. */
export class DynamicAtlasNode {
  parent: DynamicAtlasNode | null = null;
  childLeft: DynamicAtlasNode | null = null;
  childRight: DynamicAtlasNode | null = null;
  posX = 0;
  posY = 0;
  width = 0;
  height = 0;
  data: DynamicAtlasEntry | null = null;
  init(parent: DynamicAtlasNode | null, x: number, y: number, width: number, height: number): DynamicAtlasNode {
    this.parent = parent;
    this.childLeft = this.childRight = null;
    this.data = null;
    this.posX = x;
    this.posY = y;
    this.width = width;
    this.height = height;
    return this;
  }
  clear(): void {
    this.parent = null;
  }
  isFree(): boolean {
    return !this.data && !this.childLeft;
  }
  static {
    define(this, 'flash.__native.atlas::DynamicAtlasNode', { plain: true });
  }
}
