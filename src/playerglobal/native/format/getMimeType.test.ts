/*
 * Builds small binary files from strings and checks the detected MIME type, with each content
 * tried as a byte array, an ArrayBuffer and a ByteArray.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { ByteArray } from '../../utils/ByteArray';
import { getMimeType } from './getMimeType';

test('the MIME type of a file is detected from its content', () => {
  // A signature counts only if it is complete: "CW" lacks its third byte, and the second PNG entry
  // lacks the "\r".
  const cases: [content: string, type: string][] = [
    ['CWS', 'application/x-shockwave-flash'],
    ['ZWS\x0d', 'application/x-shockwave-flash'],
    ['CW', 'application/octet-stream'],
    ['\xff\xd8\xff\xe0', 'image/jpeg'],
    ['II\xbc\x01', 'image/vnd.ms-photo'],
    ['GIF89a', 'image/gif'],
    ['\x89PNG\r\n\x1a\n', 'image/png'],
    ['\x89PNG\n\x1a\n', 'application/octet-stream'],
    ['ID3\x03', 'audio/mpeg'],
    ['\xff\xfb', 'audio/mpeg'],
    ['\xef\xbb\xbf \n<?xml version="1.0"?><!-- no -->\t<list/>\n', 'text/xml'],
    ['<?xml version="1.0"?><svg/>', 'image/svg-xml'],
    ['<?style if="a<b"?><!-- <b> --><!DOCTYPE svg [<!ENTITY c "d">]><svg/>', 'image/svg-xml'],
    ['<!-- without end', 'application/octet-stream'],
    ['<b>bold</b> text', 'application/octet-stream'],
    ['{"a": 1}', 'application/octet-stream'],
    ['', 'application/octet-stream'],
  ];
  for (const [content, type] of cases) {
    // One character becomes one byte. UTF-8 encoding would turn "\xff" into two bytes and break
    // the signatures.
    const bytes = Uint8Array.from(content, (c) => c.charCodeAt(0));
    for (const file of [bytes, bytes.buffer, new ByteArray().__fromArrayBuffer(bytes)])
      assert.equal(getMimeType(file), type, content);
  }
  // A string isn't binary data, so even the GIF signature is ignored.
  assert.equal(getMimeType('GIF89a'), 'application/octet-stream');
});
