/*
 * Checks the forms that `navigateToURL` builds, without leaving the page. The prototype's `submit`
 * is replaced by a recorder, and the helper `submit` runs one navigation and takes its record off
 * the shared list. That list must therefore be empty at the end, which also proves that null
 * requests send nothing.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { navigateToURL, sendToURL } from './navigate';
import { URLRequest } from './URLRequest';

/** The submitted forms, each as "method target name=value …". */
const submitted: string[] = [];
HTMLFormElement.prototype.submit = function (): void {
  // Browsers don't submit a form that is outside the document.
  assert.ok(this.isConnected);
  const fields = [...new FormData(this)].map(([name, value]) => `${name}=${value}`);
  submitted.push([this.getAttribute('method'), this.target, ...fields].join(' '));
};
const submit = (values: Partial<URLRequest>, window?: string): string | undefined => {
  navigateToURL(Object.assign(new URLRequest('http://x.y/z?a=1&b=2'), values), window);
  return submitted.pop();
};

test('a request is submitted as an HTML form', () => {
  const data = { submit: 3, list: [1, 2], none: null };
  assert.equal(submit({}), 'GET _blank a=1 b=2');
  // A field named "submit" must not break the submission, and the data comes before the variables
  // of the URL.
  assert.equal(submit({ data }, '_self'), 'GET _self submit=3 list=1,2 none= a=1 b=2');
  assert.equal(Reflect.get(data, 'a'), '1', 'variables of the URL are added to the caller’s data');
  assert.equal(submit({ method: 'post' }, ''), 'post _blank');
  // An unknown method falls back to GET, so the query is turned into fields again.
  assert.equal(submit({ method: 'PATCH' }), 'GET _blank a=1 b=2');
  assert.equal(submit({ method: 'get', data: 'c=3&d=' }), 'get _blank c=3 d= a=1 b=2');
  for (const url of ['help.html', 'mailto:a@x.y']) assert.equal(submit({ url }), 'GET _blank');
  assert.equal(submit({ url: 'help.html?a=1#b=2' }), 'GET _blank a=1');
  assert.equal(document.querySelector('form'), null);
  navigateToURL(null);
  sendToURL(null);
  assert.deepEqual(submitted, []);
});
