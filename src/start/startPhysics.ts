// Starts the physics module: the WebAssembly build inside the page's script, or the second build, a file of its own.
import { type SecondBuild, startBox2D } from '../../physics/box2d';
import wasm from '../../physics/dist/box2d.wasm';
import { loadBuild } from '../kernel/wasm';

const start = async (): Promise<void> => startBox2D(await loadBuild<SecondBuild>('box2d', wasm));
let started: Promise<void> | null = null;

/** Whoever makes a physics world waits for this. It starts the module once. */
export function startPhysics(): Promise<void> {
  started ??= start();
  return started;
}
