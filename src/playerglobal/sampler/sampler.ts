// Classes and functions for profiling. Only `getSize` works, all others return nothing.
import { as, className, define, defineFunctions, of, strict, toNumber, type uint } from '../../kernel/asc';
import { addUnbacked, surfaceClass } from '../native/utils/surface';
import { QName } from '../xml/QName';

type Fn = (...values: unknown[]) => unknown;

export const Sample = surfaceClass('flash.sampler::Sample', { fixed: { time: Number.NaN, stack: null } });
export const NewObjectSample = surfaceClass('flash.sampler::NewObjectSample', {
  base: Sample,
  fixed: { id: Number.NaN, type: null, size: 0 },
  absent: ['object'],
});
export const DeleteObjectSample = surfaceClass('flash.sampler::DeleteObjectSample', {
  base: Sample,
  fixed: { id: Number.NaN, size: Number.NaN },
});
export const ScriptMember = surfaceClass('flash.sampler::ScriptMember', {
  fixed: { propertyName: null, id: Number.NaN },
});
export class StackFrame {
  readonly name: string | null = null;
  readonly file: string | null = null;
  readonly line: uint = 0;
  readonly scriptID: number = Number.NaN;
  toString(): string {
    return `${this.name}()${this.file ? `[${this.file}:${this.line}]` : ''}`;
  }
  static {
    define(this, 'flash.sampler::StackFrame');
  }
}
export class ClassFactory {
  static readonly StackFrameClass = StackFrame;
  static readonly SampleClass = Sample;
  static readonly DeleteObjectSampleClass = DeleteObjectSample;
  static readonly NewObjectSampleClass = NewObjectSample;
  static {
    define(this, 'flash.sampler::ClassFactory');
  }
}
export const ScriptSampler = surfaceClass('flash.sampler::ScriptSampler', {
  statics: { failing: ['getType', 'getSize', 'getMembers', 'getInvocationCount', 'getName', 'getFilename'] },
});

function startSampling(): void {}
function stopSampling(): void {}
function pauseSampling(): void {}
function clearSamples(): void {}
function sampleInternalAllocs(_isOn: boolean): void {}
function getSampleCount(): number {
  return 0;
}
function getSamples(): null {
  return null;
}
function getMemberNames(_of: object, _instanceNames = false): null {
  return null;
}
function getInvocationCount(_of: object, name: QName | null): number {
  strict(name, QName);
  return 0;
}
function getGetterInvocationCount(of: object, name: QName | null): number {
  return getInvocationCount(of, name);
}
function getSetterInvocationCount(of: object, name: QName | null): number {
  return getInvocationCount(of, name);
}
function isGetterSetter(_of: object, name: QName | null): boolean {
  strict(name, QName);
  return false;
}
function getLexicalScopes(_of: Fn): null {
  return null;
}
function getSavedThis(_of: Fn): null {
  return null;
}
function getMasterString(text: string): null {
  as(text, String);
  return null;
}
/**
 * The native profiler, which would call `callback` when its memory is full. The runtime has none, so `addUnbacked`
 * defines the method as a property that throws an error when it is read.
 */
const service = {} as { readonly _setSamplerCallback: (callback: (() => boolean) | null) => void };
addUnbacked(service, { failing: ['_setSamplerCallback'] });
function setSamplerCallback(callback: Fn | null): void {
  service._setSamplerCallback(
    callback &&
      (() => {
        try {
          callback();
          return true;
        } catch {
          return false;
        }
      }),
  );
}

/** One of the objects whose sizes `getSize` adds up. */
interface Measured {
  /** The size of the object's numbers, texts and other simple values, in bytes. */
  size: number;
  /** The objects that this one refers to. */
  readonly parts: Measured[];
  /** The number of references to this object that `times` doesn't include yet. */
  waiting: number;
  /** How many times the object is counted: once for each path of references that leads to it. */
  times: number;
}
const newMeasured = (): Measured => ({ size: 0, parts: [], waiting: 0, times: 0 });
/**
 * Returns the approximate size of a value in bytes, including all objects that it refers to. An object with two
 * references is counted twice. If there are cycles, each object is counted once.
 */
export function getSize(value: unknown): number {
  const size = sizeOf(value);
  if (size !== null) return size;
  const root = newMeasured();
  const found = new Map([[value, root]]);
  for (const [object, measured] of found) // the loop also reaches entries that are added while it runs
    for (const part of of(object)) {
      const own = sizeOf(part);
      measured.size += own ?? 0;
      if (own !== null) continue;
      const next = found.get(part) ?? newMeasured();
      found.set(part, next);
      next.waiting++;
      measured.parts.push(next);
    }
  root.times = 1;
  const counted = root.waiting ? [] : [root];
  for (const { parts, times } of counted)
    for (const part of parts) {
      part.times += times;
      if (--part.waiting === 0) counted.push(part);
    }
  const isLoop = counted.length < found.size;
  return [...found.values()].reduce((sum, measured) => sum + measured.size * (isLoop ? 1 : measured.times), 0);
}
/** Returns the size of a value in bytes. Returns null for objects whose properties must be added up. */
function sizeOf(value: unknown): number | null {
  if (typeof value === 'number') return 8;
  if (typeof value === 'string') return 2 * value.length;
  if (typeof value === 'boolean') return 4;
  if (typeof value !== 'object' || value === null) return 0;
  return isWalked(value) ? null : 2 * String(value).length;
}
function isWalked(object: object): boolean {
  const prototype = Object.getPrototypeOf(object);
  if (prototype === null || prototype === Object.prototype || Array.isArray(object)) return true;
  return className(object) !== undefined && !(object instanceof Date || object instanceof Error);
}

defineFunctions('flash.sampler', {
  startSampling,
  stopSampling,
  pauseSampling,
  clearSamples,
  sampleInternalAllocs,
  getSampleCount,
  getSamples,
  getMemberNames,
  getInvocationCount,
  getGetterInvocationCount,
  getSetterInvocationCount,
  isGetterSetter,
  getLexicalScopes,
  getSavedThis,
  getMasterString,
  setSamplerCallback,
  getSize,
});

function profile(_isOn: boolean): void {}
function showRedrawRegions(_isOn: boolean, color: uint = 0xff0000): void {
  toNumber(color);
}
defineFunctions('flash.profiler', { profile, showRedrawRegions });
