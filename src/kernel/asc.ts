// Everything that class files import from the kernel. `page.ts` publishes it, and more, as the page's global object
// `asc`.
export * from './arrays';
export * from './builtins';
export * from './canvas';
export * from './classes';
export * from './coercions';
export * from './errors';
export * from './log';
export * from './lookup';
export * from './loops';
export * from './records';
export { scheduler } from './scheduler';
export * from './settings';
export * from './tables';
export * from './time';
