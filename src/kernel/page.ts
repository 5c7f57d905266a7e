// Publishes the kernel on the page: the global object `asc`, the package tables and the page's meta tags.
import * as kernel from './asc';
import { packages } from './classes';
import { clipboard } from './clipboard';
import { codec } from './codec';
import { addPageTag, compiler } from './compiler';
import { css } from './css';
import { host } from './host';
import { logger, trace } from './log';
import { init, initialize, onerror, provide, provideSync } from './provision';
import { scheduler } from './scheduler';
import { settings } from './settings';
import { getLocalStorage, IDBStorage } from './storage';
import { clock } from './time';
import { Base64, Base64ASM } from './utils/base64';
import { EReg } from './utils/EReg';
import { MapSimple } from './utils/MapSimple';
import { getAbsoluteURL, getDomain, getHostName, getRelativeURL } from './utils/urls';

/** Accessors that forward to `owner`, for members that change while the page runs. */
const live = (owner: object, ...names: string[]): PropertyDescriptorMap =>
  Object.fromEntries(
    names.map((name) => [
      name,
      {
        enumerable: true,
        get: () => Reflect.get(owner, name),
        set: (value: unknown) => void Reflect.set(owner, name, value),
      },
    ]),
  );

/** Global names that page scripts must not replace. The stage calls `restore` on every frame. */
export const env = {
  storage: { global: packages.global } as Record<string, unknown>,
  restore(): void {
    for (const name in env.storage)
      if (Reflect.get(globalThis, name) !== env.storage[name]) Reflect.set(globalThis, name, env.storage[name]);
  },
};

function writePageTags(): void {
  const cover = /iPhone|iPad|iPod/.test(navigator.userAgent) ? 'cover' : 'contain';
  const size = 'width=device-width, height=device-height, initial-scale=1, user-scalable=no';
  addPageTag('viewport', `${size}, viewport-fit=${cover}, minimal-ui`);
  addPageTag('full-screen', 'yes');
  addPageTag('apple-mobile-web-app-capable', 'yes');
  addPageTag('apple-mobile-web-app-status-bar-style', 'black-translucent');
}

/**
 * Creates the global object `asc`, which contains the kernel and `members`. `records`: the class records that the build
 * has generated, by class name. Must be called once, after all classes are defined.
 */
export function publish(records: Readonly<Record<string, string>>, members: object = {}): void {
  for (const name in records) kernel.classInfo.set(name, records[name]!);
  const asc = {
    ...kernel,
    base: { init },
    clipboard,
    compiler,
    cpp: codec.cpp,
    css,
    env,
    initialize,
    logger,
    provide,
    provideSync,
    async: scheduler,
    requestAnimationFrame: clock.requestAnimationFrame,
    storage: { IDBStorage },
    getLocalStorage,
    system: { Capabilities: host },
    utils: {
      Base64,
      Base64ASM,
      EReg,
      MapSimple,
      NATIVE_MAP_AVAILABLE: true,
      getAbsoluteURL,
      getDomain,
      getHostName,
      getRelativeURL,
    },
    ...members,
  };
  Object.defineProperties(asc, {
    ...live(settings, 'release', 'debug', 'projectName'),
    ...live(codec, 'cppInitialized', 'wasmAvailable'),
    ...live(clock, 'startTime', 'requestAnimationFrameRate'),
    onerror: { enumerable: true, ...onerror },
  });
  Object.assign(globalThis, packages, { asc, trace, int: kernel.int, uint: kernel.uint, Class: kernel.Class });
  if (document.head) writePageTags();
  clipboard.start();
  scheduler.start();
}
