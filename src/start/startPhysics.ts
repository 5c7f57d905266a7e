// Starts the physics module: its WebAssembly build, or else its second build (asm.js).
import { type SecondBuild, startBox2D } from '../../physics/box2d';
import wasm from '../../physics/dist/box2d.wasm';
import { loadBuild } from '../kernel/wasm';

const start = async (): Promise<void> => startBox2D(await loadBuild<SecondBuild>('box2d', wasm));
let started: Promise<void> | null = null;

/** Starts the module on the first call. Physics worlds can be created once this resolves. */
export function startPhysics(): Promise<void> {
  started ??= start();
  return started;
}
