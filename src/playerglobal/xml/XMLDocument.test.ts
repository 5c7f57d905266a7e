/*
 * Takes the legacy XML model from parsing a text, through changing the tree, to printing it as
 * text again. Children can be seen in two ways, through the sibling links and through the cached
 * array from childNodes, and the tests require both to agree after nodes are moved. The tests for
 * ids and for moves each keep one document through their steps, so later expectations depend on
 * the order of the earlier calls.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { XML } from './XML';
import { XMLDocument } from './XMLDocument';
import { XMLNode, XMLNodeType } from './XMLNode';
import { XMLParser, XMLTag } from './XMLParser';

/**
 * Text nodes have a null nodeName, so they appear in the result by their value.
 */
const namesOf = (nodes: readonly XMLNode[]) => nodes.map((node) => node.nodeName ?? node.nodeValue);
/** Follows the links between the children in both directions, and returns the names. */
function linksOf(parent: XMLNode): (string | null)[] {
  const forwards: XMLNode[] = [];
  const backwards: XMLNode[] = [];
  for (let node = parent.firstChild; node; node = node.nextSibling) forwards.push(node);
  for (let node = parent.lastChild; node; node = node.previousSibling) backwards.unshift(node);
  assert.deepEqual(namesOf(backwards), namesOf(forwards));
  for (const node of forwards) assert.equal(node.parentNode, parent);
  return namesOf(forwards);
}

test('documents are parsed, and converted back to text', () => {
  const texts: [source: string, printed: string][] = [
    ['<a/>', '<a />'],
    ['<a z="1" b="&lt;&quot;"><b>x &amp; y</b><c /></a>', '<a z="1" b="&lt;&quot;"><b>x &amp; y</b><c /></a>'],
    ['<a><![CDATA[1 < 2]]></a>', '<a>1 &lt; 2</a>'],
    [
      '<p:a xmlns:p="urn:x" p:k="1" xml:lang="en"><p:b /></p:a>',
      '<p:a xmlns:p="urn:x" p:k="1" xml:lang="en"><p:b /></p:a>',
    ],
    ['<a xmlns="urn"><b /></a>', '<a xmlns="urn"><b /></a>'],
    ['no markup', 'no markup'],
    ['', ''],
  ];
  for (const [source, printed] of texts) assert.equal(new XMLDocument(source).toString(), printed);
  // An empty text isn't null, so the constructor still parses it and gets one text node.
  assert.equal(new XMLDocument('').firstChild?.nodeValue, '');

  const document = new XMLDocument();
  assert.equal(`${document}`, '<>');
  document.xmlDecl = '<?xml version="1.0"?>';
  assert.equal(`${document}`, '<?xml version="1.0"?><>');

  const spaced = '<a>\n  <b/>\n</a>';
  for (const [ignoreWhite, count] of [
    [true, 1],
    [false, 3],
  ] as const) {
    document.ignoreWhite = ignoreWhite;
    document.parseXML(spaced);
    assert.equal(document.firstChild?.childNodes.length, count);
    // startParse overwrites this shared option during a parse and restores it in a finally block,
    // so the false of the second round must not remain.
    assert.equal(XML.ignoreWhitespace, true);
  }
  const element = new XMLDocument('<p:a xmlns:p="urn"/>').firstChild!;
  // Parsing puts the URI into the name, and both getters split at the first colon: "urn::a" gives
  // "urn" and ":a".
  assert.deepEqual([element.nodeName, element.prefix, element.localName], ['urn::a', 'urn', ':a']);
});

test('the map of ids keeps earlier elements, and an invalid text leaves an empty document', () => {
  const document = new XMLDocument('<a><b id="1"/><c id="1"/><d id="__proto__"/></a>');
  const old = document.firstChild!;
  // Two elements have the id 1, and the later one, c, replaces b in the map.
  assert.deepEqual([document.idMap[1]?.nodeName, Object.keys(document.idMap)], ['c', ['1', '__proto__']]);
  document.parseXML('<e id="2"/>');
  // The second parse has already detached this node, so the call finds no parent and changes
  // nothing.
  old.removeNode();
  assert.deepEqual([document.idMap[1]?.nodeName, linksOf(document)], ['c', ['e']]);
  const list = document.childNodes;
  // The parser reports the status -3 for each of these texts, which becomes error 1092. Clearing
  // the document splices its cached array in place, so the list read before is emptied too and
  // stays the same object.
  for (const text of ['<a>', '<a/><b/>', '<a b="></a>'])
    assert.throws(() => document.parseXML(text), { message: 'Unknown error', id: 1092 });
  assert.deepEqual([document.nodeName, document.firstChild, list, document.childNodes === list], ['', null, [], true]);

  const parser = new XMLParser();
  parser.startParse('<a/>', false);
  const tag = new XMLTag();
  assert.deepEqual([parser.getNext(tag), tag.value, tag.empty], [0, 'a', true]);
  assert.deepEqual([parser.getNext(tag), parser.getNext(tag)], [-1, -1]);
  // The argument's type is checked before the status, so this throws even though the end was
  // reached.
  assert.throws(() => parser.getNext({} as XMLTag), { id: 1034 });
});

test('childNodes stays up to date when nodes are moved', () => {
  const document = new XMLDocument('<a k="1"><b/><c/><d/></a>');
  const a = document.firstChild!;
  const list = a.childNodes;
  const [b, c, d] = list as [XMLNode, XMLNode, XMLNode];
  const check = (...names: string[]) => assert.deepEqual([linksOf(a), namesOf(list)], [names, names]);
  // b is already a child, so it keeps its place instead of moving to the end.
  a.appendChild(b);
  check('b', 'c', 'd');
  b.removeNode();
  b.removeNode();
  check('c', 'd');
  a.insertBefore(b, d);
  check('c', 'b', 'd');
  d.appendChild(c);
  check('b', 'd');
  a.insertBefore(document.createTextNode('x'), null);
  check('b', 'd', 'x');

  // 2103 means that the node is the target itself or one of its ancestors. 2102 means that the
  // reference node is no child of the target, or that the node already is one. The errors come
  // before any link changes, so the children must be the same afterwards.
  const refused: [id: number, () => void][] = [
    [2103, () => a.appendChild(a)],
    [2103, () => d.appendChild(a)],
    [2103, () => d.insertBefore(a, c)],
    [2102, () => a.insertBefore(b, d)],
    [2102, () => a.insertBefore(new XMLNode(XMLNodeType.ELEMENT_NODE, 'e'), c)],
    [1034, () => a.appendChild({} as XMLNode)],
  ];
  for (const [id, attempt] of refused) assert.throws(attempt, { id });
  check('b', 'd', 'x');

  const clone = a.cloneNode(true);
  // The clone has its own table of attributes, so the original keeps its value. Null is printed as
  // the word "null".
  clone.attributes.k = null;
  assert.deepEqual(
    [`${clone}`, `${a}`, clone.parentNode],
    ['<a k="null"><b /><d><c /></d>x</a>', '<a k="1"><b /><d><c /></d>x</a>', null],
  );
  assert.equal(`${a.cloneNode(false)}`, '<a k="1" />');
});

test('namespaces and prefixes are also looked up in the ancestors', () => {
  const outer = new XMLNode(XMLNodeType.ELEMENT_NODE, 'p:outer');
  const inner = new XMLNode(XMLNodeType.ELEMENT_NODE, 'inner');
  outer.appendChild(inner);
  Object.assign(outer.attributes, { 'xmlns:p': 'urn:p', xmlns: 'urn:all' });
  assert.deepEqual([outer.prefix, outer.localName, outer.namespaceURI], ['p', 'outer', 'urn:p']);
  assert.deepEqual([inner.prefix, inner.localName, inner.namespaceURI], ['', 'inner', 'urn:all']);
  // inner has no attributes, so the search climbs to outer. An empty prefix stands for the default
  // namespace, null for no declaration.
  assert.deepEqual(
    ['urn:p', 'urn:all', 'urn:x'].map((uri) => inner.getPrefixForNamespace(uri)),
    ['p', '', null],
  );
  assert.equal(inner.getNamespaceForPrefix('q'), null);
});
