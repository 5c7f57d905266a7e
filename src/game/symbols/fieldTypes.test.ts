/*
 * Loads the films, registers their symbols and classes, and walks through the named children on
 * every timeline. Where the class of a timeline declares a type for such a child, the constructor
 * chosen with that type must be the very one chosen without it. The class records go into
 * `classInfo` first, and `defineSymbols` runs before any constructor is looked up.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import records from 'all-classes';
import films from 'made-films';
import { classInfo, classMembers, className } from '../../kernel/asc';
import { startCodec } from '../../playerglobal/native/codec/startCodec';
import { SWF } from '../../playerglobal/native/format/swf/SWF';
import { SWFTimelineContainer } from '../../playerglobal/native/format/swf/SWFTimelineContainer';
import { getDisplayObjectConstructor } from '../../playerglobal/native/symbols/linkage';
import { ByteArray } from '../../playerglobal/utils/ByteArray';
import { defineSymbols } from './symbols';

test("the children of clips have their own classes, which the types of the clips' fields don't replace", async () => {
  await startCodec();
  for (const [name, record] of Object.entries(records)) classInfo.set(name, record);
  const loaded = films.map(({ bytes, hash }) => SWF.createInstance(new ByteArray().__fromArrayBuffer(bytes), hash));
  for (const film of loaded) film.register();
  defineSymbols();
  let typed = 0;
  for (const film of loaded)
    for (const timeline of [film, ...film._tags]) {
      if (!(timeline instanceof SWFTimelineContainer)) continue;
      // In the SWF format, id 0 stands for the main timeline, so the default finds the root's
      // class.
      const { characterId = 0 } = timeline as { characterId?: number }; // the film itself has none
      const type = className(getDisplayObjectConstructor(film, characterId) ?? {}) ?? '';
      for (const { characterId: child, nameTag } of timeline._frames.flatMap((f) => f.getObjectsSortedByDepth())) {
        const name = nameTag?.instanceName ?? '';
        const fieldType = classMembers(type).get(name);
        // Skips children without an instance name and those whose name the class doesn't declare.
        if (!fieldType) continue;
        // Counts placements rather than distinct fields: a child listed in two frames counts
        // twice.
        typed++;
        const used = getDisplayObjectConstructor(film, child, fieldType);
        assert.equal(used, getDisplayObjectConstructor(film, child), `${type}.${name} is declared as ${fieldType}`);
      }
    }
  // Without this, the test would also pass if no declared field had been found and nothing
  // compared.
  assert.ok(typed > 100);
});
