import { define } from '../../../../kernel/asc';

/** A free rectangle of an atlas. */
export class DynamicAtlasNode {
  posX = 0;
  posY = 0;
  width = 0;
  height = 0;
  init(x: number, y: number, width: number, height: number): DynamicAtlasNode {
    this.posX = x;
    this.posY = y;
    this.width = width;
    this.height = height;
    return this;
  }
  /** Returns true if the other rectangle lies completely within this one. */
  holds({ posX, posY, width, height }: DynamicAtlasNode): boolean {
    const { posX: x, posY: y } = this;
    return posX >= x && posY >= y && posX + width <= x + this.width && posY + height <= y + this.height;
  }
  static {
    define(this, 'flash.__native.atlas::DynamicAtlasNode', { plain: true });
  }
}
