// Records and functions for samplers of memory and calls. There is no sampler; `getSize` alone counts something.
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
/** What would hear of a full store of samples. */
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

/** Bytes that a value takes, roughly. What it holds twice counts twice; what holds itself, once. */
export function getSize(value: unknown): number {
  return sizeOf(value, []);
}
function sizeOf(value: unknown, path: readonly object[]): number {
  if (typeof value === 'number') return 8;
  if (typeof value === 'string') return 2 * value.length;
  if (typeof value === 'boolean') return 4;
  if (typeof value !== 'object' || value === null || path.includes(value)) return 0;
  if (!isWalked(value)) return 2 * String(value).length;
  return of(value).reduce<number>((sum, part) => sum + sizeOf(part, [...path, value]), 0);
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
