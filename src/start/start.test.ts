import assert from 'node:assert/strict';
import { test } from 'node:test';
import { ASError, settings } from '../kernel/asc';
import { getErrorHTMLText } from './errorPage';

test('the error page tells players what they can act on', () => {
  const standard = 'Requires a modern browser to run the application.';
  const noWebGL = new ASError('WebGL is not available.', 3710);
  const other = new ASError('Other <b>&', 1);
  const shown = (error?: unknown) => getErrorHTMLText(error).replace(/<[^>]*>/g, '');
  const { release } = settings;
  settings.release = true;
  try {
    assert.deepEqual([undefined, 'Text', noWebGL, other].map(shown), [standard, 'Text', noWebGL.message, standard]);
    settings.release = false;
    assert.match(shown(other), /Other &#60;b&#62;&#38;/);
  } finally {
    settings.release = release;
  }
});
