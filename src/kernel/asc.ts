// The kernel as every class file sees it. The page gets the same names, and more, as the object `asc` (page.ts).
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
export * from './waiting';
