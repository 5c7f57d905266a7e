import assert from 'node:assert/strict';
import { test } from 'node:test';
import { back } from '../../../tools/testing/fakes/back';
import { clock, define, is, scheduler } from '../../kernel/asc';
import { Sprite } from '../display/Sprite';
import { Event } from '../events/Event';
import { HTTPStatusEvent } from '../events/statusEvents';
import { URLRequest } from '../net/URLRequest';
import { URLRequestHeader } from '../net/URLRequestHeader';
import { ApplicationDomain } from '../system/ApplicationDomain';
import type { ByteArray } from '../utils/ByteArray';
import { XML } from '../xml/XML';
import { HTMLPopupWindow } from './HTMLPopupWindow';
import '../utils/reflection';
import { Package } from './Package';
import { PropertyEnumHelper } from './PropertyEnumHelper';
import { ResourceLoader } from './ResourceLoader';
import { ControlInitializationError, HTMLBitmap, HTMLHistoryItem, HTMLWindowCreateOptions } from './records';
import { __HTMLScriptArray, __HTMLScriptFunction, __HTMLScriptObject } from './scriptObjects';

test('records convert their values, and classes that need a browser engine throw', () => {
  const item = new HTMLHistoryItem('a', 'b', 1 as never, 2 as never);
  assert.deepEqual([item.url, item.originalUrl, item.isPost, item.title], ['a', 'b', true, '2']);
  const options = new HTMLWindowCreateOptions();
  // The strict `deepEqual` treats NaN as equal to NaN, so the default position can be compared
  // directly.
  assert.deepEqual([options.x, options.scrollBarsVisible, options.resizable], [Number.NaN, true, false]);
  assert.equal(new ControlInitializationError().errorID, 0);
  // No functions are supplied for these classes at this point, so their constructors throw when
  // they call `nativeInit`.
  for (const c of [HTMLBitmap, __HTMLScriptObject, __HTMLScriptArray, __HTMLScriptFunction])
    assert.throws(() => new (c as new (value: unknown) => object)(null), TypeError);
});

test('scripts of a page can access classes by their packages', () => {
  const domain = ApplicationDomain.currentDomain;
  const root = new Package(null, 'x', domain) as Package & Record<string, never>;
  // The name of the root package, "x", isn't part of qualified names: the root has no package
  // name, and "Sprite" stays "Sprite".
  assert.deepEqual([root.getFullyQualifiedPackageName(), root.getFullyQualifiedName('Sprite')], [null, 'Sprite']);
  // Reading `flash` or `display` below creates a child package, which needs this function. The
  // children get the same domain, so they find the same classes.
  back(Package, { nativeConstruct: (parent: Package, name: string) => new Package(parent, name, domain) });
  const { flash } = root as unknown as { flash: { display: { Sprite: unknown }; utils: Record<string, unknown> } };
  assert.equal(flash.display.Sprite, Sprite);
  assert.equal((flash.display as unknown as Package).getFullyQualifiedPackageName(), 'flash.display');
  assert.equal(
    (flash.utils as unknown as Package).callProperty('getQualifiedClassName', new Sprite()),
    'flash.display::Sprite',
  );
  // A package can't tell in advance which names exist below it, so `in` answers true even for a
  // name without a class.
  assert.ok('anything' in flash);
  assert.throws(() => new Package(root, null, domain), { message: 'Only the root package may have null name.' });
});

test('PropertyEnumHelper lists properties by index, and none after an error', () => {
  const helper = new PropertyEnumHelper(
    (callback) => ['a', 'b'].forEach(callback),
    (name) => `value of ${name}`,
  );
  // Index 0 collects the names and leads to 1, index 1 leads to 3, and after index 3 there is no
  // third name, so the result is 0. The names are kept after the end of the loop, which lets the
  // next check read them.
  const indexes = [0, 1, 3].map((index) => helper.nextNameIndex(index));
  assert.deepEqual(indexes, [1, 3, 0]);
  // Half of the index, rounded down, is the position in the list: 3 gives position 1, which is
  // "b", and 5 gives position 2, which is past the end.
  assert.deepEqual([helper.nextName(3), helper.nextValue(1), helper.nextName(5)], ['b', 'value of a', null]);
  const failing = new PropertyEnumHelper(
    () => {
      // The error must not leave `nextNameIndex`. It ends the loop at once, as if the object had
      // no properties.
      throw new Error();
    },
    () => 0,
  );
  assert.deepEqual([failing.nextNameIndex(0), failing.nextName(1)], [0, null]);
});

test('methods of a script array run in the page, whose changed documents are updated once', () => {
  let now = 0;
  // The test moves the time by hand, so the timer can't run before the frames below.
  clock.now = () => now;
  // Created without its constructor, which would need a `nativeInit` for functions. The prototype
  // is enough for the class check in `callJS`.
  const f = Object.create(__HTMLScriptFunction.prototype);
  const calls: unknown[][] = [];
  let updates = 0;
  back(__HTMLScriptArray, { nativeUpdateDirtyDocuments: () => updates++ });
  back(__HTMLScriptArray.prototype, {
    nativeInit() {},
    // The fraction shows that `length` is cut to an integer: 3.5 is read as 3. Any other name
    // returns the function, so each array method finds something to call.
    nativeGetJSProperty: (name: string) => (name === 'length' ? 3.5 : f),
    nativeCall: (_f: unknown, _receiver: unknown, values: unknown[]) => calls.push(values),
  });
  const array = new __HTMLScriptArray() as unknown as unknown[] & { operationComplete(): void };
  // The type check follows the prototype chain, so the object passes as an Array although it isn't
  // a real one.
  assert.ok(is(array, Array));
  array.push(1, 2);
  array.slice(1);
  array.every(String);
  // `push` passes its arguments as they are, while `slice(1)` and `every(String)` are filled up
  // with their default values.
  assert.deepEqual(
    [array.length, calls],
    [
      3,
      [
        [1, 2],
        [1, 2 ** 32 - 1],
        [String, null],
      ],
    ],
  );
  // Both calls fall within the same millisecond and share one timer, so they lead to a single
  // update.
  array.operationComplete();
  array.operationComplete();
  for (let i = 0; i < 3; i++) {
    // Each step is longer than the 1 ms of the timer. The frames after the update show that the
    // timer doesn't repeat.
    now += 2;
    scheduler.frame();
    scheduler.resolve();
  }
  assert.equal(updates, 1);
});

test('a popup escapes the texts of its options', () => {
  const popup = new HTMLPopupWindow(
    null!,
    () => {},
    () => {},
    12,
  );
  popup.addOption('<script>alert(1)</script>', 0, false, false, false);
  popup.addOption('<![CDATA[><b/>]]>', 1, true, false, true);
  // This option is both selected and disabled. Disabled wins: its class is "DisabledPopupItem", it
  // has no click handler, and `selectedIndex` stays 1 from the option before.
  popup.addOption('', 2, true, true, false);
  popup.addGroupLabel('g', 0, true);
  popup.addSeparator(0);
  const { body, head } = popup.m_popupContent;
  const rows = body.div.children();
  const classes = Array.from({ length: 4 }, (_, i) => String(rows[i]['@class']));
  assert.deepEqual(classes, ['PopupItem', 'SelectedGroupPopupItem', 'DisabledPopupItem', 'DisabledGroupLabel']);
  assert.deepEqual([String(rows[0]['@onclick']), String(rows[2]['@onclick'])], ['onClickPopup( 0 )', '']);
  assert.match(String(head.script), /}\s*selectedIndex = 1;$/);
  const text = popup.m_popupContent.toXMLString();
  for (const part of ['>&lt;script&gt;alert', '>&lt;![CDATA[&gt;&lt;b/&gt;', 'font-size: 12px'])
    assert.ok(text.includes(part), part);
  // An empty option needs a separate end tag. HTML ignores the slash in `<div/>`, so the following
  // rows would end up inside it.
  assert.match(text, /id="2"[^>]*><\/div>/);
  // Building the page must leave this setting, which is shared by all XML code, at its usual
  // value.
  assert.equal(XML.ignoreComments, true);
  popup.show(1, 2, 300);
  assert.equal(popup.isActive(), null);
});

// Fixed languages make the value of the "Accept-Language" header, checked below, independent of
// the computer.
back(globalThis, { navigator: { languages: ['de', 'en'] } });
const said: string[] = [];
class Resource extends ResourceLoader {
  static {
    const tell =
      (name: string) =>
      (...values: unknown[]) => {
        const texts = values.map((v) =>
          v instanceof URLRequest ? v.url : Array.isArray(v) ? v.map((h) => `${h.name}: ${h.value}`) : v,
        );
        said.push([name, ...texts].join(' ').trim());
      };
    back(Resource.prototype, {
      // Keeps the two functions instead of running them, so that a test decides when loading
      // starts.
      nativeInit(cancel: () => void, start: () => void) {
        Object.assign(this, { cancelIt: cancel, startIt: start });
      },
      nativeIsPlatformAIR20: () => true,
      nativeIsSynchronous: () => false,
      nativeCanLoadDataURL: () => true,
      nativeReceivedResponse: tell('head'),
      nativeReceivedAllData: tell('end'),
      nativeDidFail: tell('fail'),
      nativeReleaseClient: tell('release'),
      // Returning null forbids the redirect. Addresses that contain "refused" take this path.
      nativeReceivedRedirect: (request: URLRequest) => (request.url?.includes('refused') ? null : request),
      nativeReceivedRawDataURLBuffer: (bytes: ByteArray, isBase64: boolean) => said.push(`data ${bytes} ${isBase64}`),
      makeURLAbsolute: (_base: string, url: string) => url,
    });
    define(this, 'html.test::Resource');
  }
}
/**
 * Creates a resource whose stream only notes the addresses it should load, so nothing is sent.
 * `send` plays the part of the network by dispatching events at the object that the resource
 * listens to. "data:" addresses and films have no stream to replace.
 */
const fetching = (url: string, headers: URLRequestHeader[] = [], isOfWebView = false) => {
  said.length = 0;
  const request = new URLRequest(url);
  request.requestHeaders = headers;
  const resource = new Resource(request, null, isOfWebView);
  const loads: string[] = [];
  if (resource.m_URLStream) back(resource.m_URLStream, { load: (r: URLRequest) => loads.push(r.url!) });
  const { startIt } = resource as unknown as { startIt(): void };
  const send = (event: Event) => resource.__source!.dispatchEvent(event);
  return { request, resource, loads, start: startIt, send };
};

test('the scheme of an address decides how a resource is loaded', () => {
  assert.throws(() => new ResourceLoader(new URLRequest('http://a/'), null), TypeError);
  // Schemes are compared without regard to case. An unknown scheme is replaced by "about:blank",
  // and so is "app-storage:" if the request comes from a web view.
  const cases: [url: string, isOfWebView: boolean, loaded: string][] = [
    ['HTTPS://a/', false, 'HTTPS://a/'],
    ['javascript:1', false, 'about:blank'],
    ['app:/a', false, 'app:/a'],
    ['app-storage:/a', true, 'about:blank'],
  ];
  for (const [url, isOfWebView, loaded] of cases) {
    const { start, loads } = fetching(url, [], isOfWebView);
    start();
    assert.deepEqual(loads, [loaded]);
  }
  const swf = fetching('app:/a.swf', [new URLRequestHeader('X-Adobe-Load-SWF', '1')]);
  assert.ok(swf.resource.m_loader && !swf.resource.m_URLStream);
  swf.send(new Event('ioError'));
  assert.deepEqual(said, ['fail app:/a.swf', 'release true']);
  // The constructor fills the empty header in place instead of adding a second one. Its value
  // joins the first entry of `languages` and `language`, which are both "de" here.
  const language = new URLRequestHeader('accept-language', '');
  fetching('http://a/', [language]);
  assert.equal(language.value, 'de,de');
});

test('the end of loading is reported to the browser engine only once', () => {
  const { send, resource } = fetching('http://a/');
  send(new Event('complete'));
  send(new Event('complete'));
  // The error comes after the end of loading, so `didFail` returns without a report.
  send(new Event('ioError'));
  assert.deepEqual(said, ['head 200  http://a/', 'end', 'release true']);
  // The client is already released, so neither call adds an entry to the log.
  resource.cancel();
  resource.detachURLStream();
  assert.equal(said.length, 3);
});

test('redirects are followed if the browser engine allows it, but never to local files', () => {
  const redirect = (status: number, location: string) => {
    const { send, loads, resource } = fetching('http://a/');
    const event = new HTTPStatusEvent('httpResponseStatus', false, false, status);
    event.responseHeaders = location ? [new URLRequestHeader('Location', location)] : [];
    send(event);
    return [...loads, resource.m_URLRequest.url, ...said];
  };
  // The request stays the old one, since `m_URLRequest` is replaced only after a redirect was
  // accepted.
  const failed = ['http://a/', 'fail http://a/', 'release true'];
  assert.deepEqual(redirect(302, 'http://b/'), ['http://b/', 'http://b/']);
  for (const location of ['file:///etc', 'http://refused/', '']) assert.deepEqual(redirect(301, location), failed);
  // The status 307 isn't in the list of redirects, so it is reported like an ordinary response and
  // nothing is loaded.
  assert.deepEqual(redirect(307, 'http://b/'), ['http://a/', 'head 307 Location: http://b/']);
});

test('the content of a data URL is passed on without decoding it', async () => {
  for (const [url, result] of [
    ['data:,a%20b', 'data a%20b false'],
    ['data:text/plain;BASE64,YQ==', 'data YQ== true'],
    ['data:none', 'fail data:none'],
  ]) {
    fetching(url!).start();
    // The result must not arrive during `start` itself, but from a timer.
    assert.deepEqual(said, []);
    // The timer writes its reports in one go, so none of them can slip into the log of the next
    // address.
    while (!said.length) await new Promise((resolve) => setTimeout(resolve));
    assert.equal(said[0], result);
  }
});
