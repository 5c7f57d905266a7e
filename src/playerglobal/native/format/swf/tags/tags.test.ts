import assert from 'node:assert/strict';
import { test } from 'node:test';
import { TAGS } from '../../../../../contracts/fakes/tags';
import { SWFTagFactory } from '../factories/SWFTagFactory';
import { SWFData } from '../SWFData';

test('each kind of tag is written as published and read back as it was', () => {
  for (const [tag, stored, line] of TAGS) {
    const data = new SWFData();
    tag.publish(data, 10);
    assert.equal(data.fromArray(data), stored, tag.name);
    data.position = 0;
    const { type, contentLength } = data.readTagHeader();
    const again = SWFTagFactory.create(type);
    again.parse(data, contentLength, 10);
    assert.equal(data.position, data.length, tag.name);
    assert.equal(String(again), `[${String(type).padStart(2, '0')}:${tag.name}] ${line}`);
    const rewritten = new SWFData();
    again.publish(rewritten, 10);
    assert.equal(rewritten.fromArray(rewritten), stored, tag.name);
  }
});
