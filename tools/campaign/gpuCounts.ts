// Counts the page's WebGL textures and buffers. Must be imported before the code that creates them.
/** The size of each texture that hasn't been deleted, in bytes. */
const sizes = new WeakMap<object, number>();
/**
 * The created textures. They are held weakly, because the browser frees a texture without `deleteTexture` once nothing
 * refers to it.
 */
let textures: WeakRef<object>[] = [];
const buffers = new Set<object>();
/** The size of a pixel, in bytes. */
const PIXEL = 4;
/** The texture that is bound in each context. */
const bound = new WeakMap<object, object | null>();

type Method = (this: WebGLRenderingContext, ...args: never[]) => unknown;
/** Replaces a WebGL function by one that also calls `after`. */
function follow(
  name: string,
  after: (gl: WebGLRenderingContext, args: readonly unknown[], result: unknown) => void,
): void {
  for (const { prototype } of [WebGLRenderingContext, WebGL2RenderingContext]) {
    const method = Reflect.get(prototype, name) as Method;
    Reflect.set(prototype, name, function (this: WebGLRenderingContext, ...args: never[]) {
      const result = method.apply(this, args);
      after(this, args, result);
      return result;
    });
  }
}
follow('createTexture', (_gl, _args, made) => {
  sizes.set(made as object, 0);
  textures.push(new WeakRef(made as object));
});
follow('deleteTexture', (_gl, [texture]) => sizes.delete(texture as object));
follow('createBuffer', (_gl, _args, made) => buffers.add(made as object));
follow('deleteBuffer', (_gl, [buffer]) => buffers.delete(buffer as object));
follow('bindTexture', (gl, [, texture]) => bound.set(gl, texture as object | null));
follow('texImage2D', (gl, args) => {
  const texture = bound.get(gl);
  const picture = args[5] as { width?: number; height?: number } | undefined;
  const [width, height] = args.length > 6 ? [args[3], args[4]] : [picture?.width, picture?.height];
  if (texture && args[1] === 0) sizes.set(texture, PIXEL * Number(width) * Number(height));
});

export function gpuCounts(): { textures: number; textureMB: number; buffers: number } {
  let bytes = 0;
  textures = textures.filter((texture) => {
    const size = sizes.get(texture.deref()!);
    bytes += size ?? 0;
    return size !== undefined;
  });
  return { textures: textures.length, textureMB: bytes / 1e6, buffers: buffers.size };
}
