/*
 * Checks which errors reach the player as text, by switching the shared `settings.release` and
 * reading the page's markup without its tags.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { ASError, settings } from '../kernel/asc';
import { missingFile } from '../kernel/files';
import { getErrorHTMLText } from './errorPage';

test('in a release, the error page only shows errors that players can solve', () => {
  const standard = 'Requires a modern browser to run the application.';
  const noWebGL = new ASError('WebGL is not available.', 3710);
  const other = new ASError('Other <b>&', 1);
  const missing = missingFile('a.swf', 'status 404');
  // The link's pattern comes first, so that its label goes too. Escaped text has no real angle
  // brackets and stays.
  const shown = (error?: unknown) => getErrorHTMLText(error).replace(/<a.*<\/a>|<[^>]*>/g, '');
  const { release } = settings;
  settings.release = true;
  try {
    assert.deepEqual([undefined, 'Text', noWebGL, other].map(shown), [standard, 'Text', noWebGL.message, standard]);
    assert.match(shown(missing), /could not be loaded. Please check your connection/);
    settings.release = false;
    assert.match(shown(other), /Other &#60;b&#62;&#38;/);
  } finally {
    // Other code reads the same `settings`, so the old value returns even after a failed
    // assertion.
    settings.release = release;
  }
});
