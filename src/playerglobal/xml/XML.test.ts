/*
 * Tests `XML` and `XMLList` from the outside: source text is parsed, read or changed through
 * properties and methods, and mostly compared as XML code again. Property names select children,
 * "@" selects attributes, ".." selects descendants and numbers select items of a list. The parser
 * and printer settings are static members of `XML` and so shared by the tests, which is why code
 * that changes them restores them afterwards.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { bind, equality__V, is, of, to } from '../../kernel/asc';
import { Namespace } from './Namespace';
import { QName } from './QName';
import { XML, XMLList } from './XML';

const xml = (text: string): XML => new XML(text);
/** Returns the XML code without indentation. */
const flat = (value: XML | XMLList): string => {
  // The setting belongs to the class, so it must be switched on again before other tests compare
  // indented text.
  XML.prettyPrinting = false;
  const text = value.toXMLString();
  XML.prettyPrinting = true;
  return text;
};
/**
 * Builds a validator for `assert.throws`. A string must equal the whole message, and a regular
 * expression only has to match it. Without `id`, the error must not have one either.
 */
const failure = (message: string | RegExp, id?: number) => (e: { message: string; id?: unknown }) => {
  if (typeof message === 'string') assert.equal(e.message, message);
  else assert.match(e.message, message);
  assert.equal(e.id, id);
  // `assert.throws` accepts the error only if the validator returns true.
  return true;
};

const ORDER = `<order id="123456" timestamp="Mon Mar 10 2003 16:03:25 GMT-0800 (PST)">
  <customer id="123"><firstname>John</firstname><lastname>Doe</lastname><address>123 Foobar Ave.</address></customer>
  <item><description>Big Screen Television</description><price>1299.99</price><quantity>1</quantity></item>
  <item><description>DVD Player</description><price>399.99</price><quantity>2</quantity></item>
</order>`;
const EMPLOYEES = `<employees>
  <employee id="1"><name>Joe</name><age>20</age></employee>
  <employee id="2"><name>Sue</name><age>30</age></employee>
</employees>`;

test('examples of ECMA-357: reading content', () => {
  const order = xml(ORDER);
  assert.equal(`${order.customer.firstname} ${order.customer.lastname}`, 'John Doe');
  assert.equal(String(order['@id']), '123456');
  assert.equal(order['*'].length(), 3);
  assert.equal(order['@*'].length(), 2);
  // The operators convert each list to a number through its text, here 1299.99 * 1.
  assert.equal(order.item[0].price * order.item[0].quantity, 1299.99);
  // A list of several elements converts to its XML code, whereas a single element with only text
  // converts to that text.
  assert.equal(String(order.item.description), order.item.description.toXMLString());
  assert.equal(
    order.item.description.toXMLString(),
    '<description>Big Screen Television</description>\n<description>DVD Player</description>',
  );
  const e = xml(EMPLOYEES);
  assert.equal(e.employee.name.toXMLString(), '<name>Joe</name>\n<name>Sue</name>');
  assert.equal(String(e['..name'][1]), 'Sue');
  // The texts of the two attributes "1" and "2" are joined without a separator.
  assert.equal(String(e['..@id']), '12');
  assert.equal(String(e.employee.__filter((one: XML) => Number(one['@id']) === 2).name), 'Sue');
  assert.equal(String(e.employee.__filter((one: XML) => one.age > 25)['@id']), '2');
  assert.deepEqual(
    of(e.employee).map((one) => String((one as XML).age)),
    ['20', '30'],
  );
});

test('examples of ECMA-357: changing content', () => {
  const order = xml(ORDER);
  order['@id'] = 123;
  order.customer.name = 'Fred Jones';
  order.customer.hobby = 'shopping';
  // The index equals the length, so the node is added after the last item: two items become three,
  // and with the customer there are four children.
  order.item[order.item.length()] = xml('<item><description>Catapult</description></item>');
  assert.equal(String(order['@id']), '123');
  assert.equal(order.customer.name.toXMLString(), '<name>Fred Jones</name>');
  assert.deepEqual([order.item.length(), order.children().length()], [3, 4]);
  assert.throws(
    () => {
      order.item.name = 'x';
    },
    failure('Assignment to lists with more than one item is not supported.', 1089),
  );
  // `order.customer` is a list, but with its one item it passes the deletion on to the node.
  delete order.customer.address;
  delete order.customer['@id'];
  // The list contains the prices of several items. Deleting index 0 removes that price from its
  // own parent, the first item.
  delete order.item.price[0];
  assert.equal(
    flat(order.customer.copy()),
    '<customer><firstname>John</firstname><lastname>Doe</lastname><name>Fred Jones</name><hobby>shopping</hobby></customer>',
  );
  assert.equal(
    flat(order.item[0]),
    '<item><description>Big Screen Television</description><quantity>1</quantity></item>',
  );
  delete order.item;
  assert.equal(order.children().length(), 1);

  const e = xml(EMPLOYEES);
  // The filtered list refers to the original nodes, so the new child shows up in `e`.
  e.employee.__filter((one: XML) => String(one.name) === 'Joe').appendChild(xml('<hobby>snorkeling</hobby>'));
  e.employee[0].insertChildAfter(e.employee[0].name[0], xml('<state>WA</state>'));
  e.employee[0].prependChild(xml('<prefix>Mr.</prefix>'));
  assert.equal(
    flat(e.employee[0]),
    '<employee id="1"><prefix>Mr.</prefix><name>Joe</name><state>WA</state><age>20</age><hobby>snorkeling</hobby></employee>',
  );
  // Replaces the children only. The attribute `id` stays.
  e.employee[1].setChildren(new XMLList('<a/><b/>'));
  assert.equal(flat(e.employee[1]), '<employee id="2"><a/><b/></employee>');
  const sum = xml('<name>Fred</name>').__plus(xml('<age>28</age>')) as XMLList;
  assert.equal(sum.toXMLString(), '<name>Fred</name>\n<age>28</age>');
});

test('examples of ECMA-357: namespaces', () => {
  const text = `<soap:Envelope xmlns:soap="http://schemas.xmlsoap.org/soap/envelope/" soap:encodingStyle="http://schemas.xmlsoap.org/soap/encoding/">
  <soap:Body>
    <m:GetLastTradePrice xmlns:m="http://mycompany.com/stocks">
      <symbol>DIS</symbol>
    </m:GetLastTradePrice>
  </soap:Body>
</soap:Envelope>`;
  const message = xml(text);
  // The source is indented by two spaces like the printed code, so the texts can be compared
  // without `flat`.
  assert.equal(message.toXMLString(), text);
  // A URI like this isn't a valid name, so the namespace has no prefix. The attribute is still
  // found, by its URI.
  const soap = new Namespace('http://schemas.xmlsoap.org/soap/envelope/');
  assert.equal(
    String(message.attribute(new QName(soap, 'encodingStyle'))),
    'http://schemas.xmlsoap.org/soap/encoding/',
  );
  // A name without a namespace also finds elements that have one: `Body` and `GetLastTradePrice`
  // are in two different namespaces.
  const body = message.Body;
  body.GetLastTradePrice.symbol = 'MYCO';
  assert.equal(String(message['..symbol']), 'MYCO');
  assert.deepEqual([message.namespace()?.prefix, message.namespace()?.uri], ['soap', soap.uri]);
  // The prefix is declared on the envelope, and the body inherits it.
  assert.equal(String(body.namespace('soap')), soap.uri);
  assert.equal(message.name()?.toString(), `${soap.uri}::Envelope`);
  // a copied element declares the prefixes that it needs
  assert.equal(
    flat(body.copy()),
    `<soap:Body xmlns:soap="${soap.uri}"><m:GetLastTradePrice xmlns:m="http://mycompany.com/stocks"><symbol>MYCO</symbol></m:GetLastTradePrice></soap:Body>`,
  );
  const plain = xml('<a b="1"><c/></a>');
  plain.setNamespace(new Namespace('p', 'urn:p'));
  plain['@b'].setNamespace(new Namespace('q', 'urn:q'));
  // The child `c` isn't affected by the namespace of its parent, and the one of the attribute is
  // declared on the element.
  assert.equal(flat(plain), '<p:a q:b="1" xmlns:p="urn:p" xmlns:q="urn:q"><c/></p:a>');
  assert.ok(xml(flat(plain)).contains(plain));
  plain.removeNamespace(new Namespace('q', 'urn:q'));
  assert.equal(plain.inScopeNamespaces().length, 2, 'a namespace that is in use is not removed');
  // an attribute never redefines a prefix that its element uses
  const clash = xml('<x xmlns:p="urn:1"><p:a/></x>');
  clash.a['@b'] = 1;
  // Gives the attribute the prefix "p" for "urn:2", although its element already uses "p" for
  // "urn:1". The printed code has to use a new prefix, "ns1", for the attribute.
  clash.a['@b'].setName(new QName(new Namespace('p', 'urn:2'), 'b'));
  assert.equal(flat(clash), '<x xmlns:p="urn:1"><p:a xmlns:ns1="urn:2" ns1:b="1"/></x>');
  // The prefix "xml" is predefined in XML, so no declaration is written for it.
  clash['@xml:lang'] = 'en';
  clash['@xmlns:q'] = 'urn:q';
  assert.match(flat(clash), /^<x xmlns:p="urn:1" xml:lang="en" xmlns:q="urn:q">/);
});

test('missing content is an empty list, which converts to "" and 0', () => {
  const level = xml('<level><ground_info ground1y="363.1"/></level>');
  assert.equal(String(level.layer_1_7['@data']), '');
  assert.equal(Number(level.ground_info['@groundtype']), 0);
  assert.equal(Number(level.ground_info['@ground1y']), 363.1);
  assert.equal(level.nothing.length(), 0);
  // A single node acts like a list of one item: index 0 is the node itself, and index 1 is
  // undefined.
  assert.equal(level[0], level);
  assert.equal(level[1], undefined);
  // An empty list equals null under the loose comparison, but a list with an item doesn't.
  assert.ok(equality__V(level.nothing, null) && !equality__V(level.ground_info, null));
  assert.ok('ground_info' in level && '@ground1y' in level.ground_info && !('nothing' in level));
  // Deleting something that doesn't exist must succeed quietly. In strict mode, `delete` throws if
  // a proxy reports failure.
  delete level.nothing;
});

test('`name` and `text` are children until they are called', () => {
  const one = xml('<one><name>Bob</name><length/><length/></one>');
  assert.equal(String(one.name), 'Bob');
  // The same property gives the child when it is read and the name of the node when it is called.
  assert.equal(String(one.name()), 'one');
  assert.equal(String(xml('<a>x<b/>y</a>').text()), 'xy');
  assert.equal((one as unknown as { name: XMLList }).name.length(), 1);
  assert.equal(one.length(), 1, '`length` is the method, not the child elements');
  // A missing name is an empty list and not undefined, so the message of the error names
  // `XMLList`.
  assert.throws(() => one.missing(), failure('XMLList is not a function'));
  const { children } = one;
  assert.equal(children().length(), 3, 'a method that is read as a value is bound to its node');
  const list = one.children();
  assert.equal(bind({}, list), list);
  assert.ok(is(one, XML) && is(list, XMLList) && to(one, XML) === one);
});

test('reading the same property returns the same list until its content changes', () => {
  const x = xml('<x><a/><b/></x>');
  // The changes run in this order on the same document, so each starts from what the previous ones
  // left. For example, "rename through the shared name" turns the only `b` into an `a`.
  const changes: Record<string, () => void> = {
    write: () => {
      x.b.c = 1;
    },
    append: () => x.appendChild(xml('<a/>')),
    'a node below': () => x.b.c[0].setChildren(xml('<d/>')),
    // The first child is an `a` until now, so it has to disappear from `x.a`.
    rename: () => x['*'][0].setLocalName('z'),
    'rename through the shared name': () => {
      // No method of the node is called here. The setter of `QName` counts the edit in
      // `edits.count` and `edits.names`.
      x.b.name().localName = 'a';
    },
    'append to the list': () => {
      x.a[x.a.length()] = 'new';
    },
    'append a node to the list': () => {
      // The new node contains a `c`, so the list of descendants has to change as well as `x.a`.
      x.a[x.a.length()] = xml('<a><c/></a>');
    },
    'append a node of another name to the list': () => {
      x.a[x.a.length()] = xml('<e><c/></e>');
    },
    'append one that the list has': () => {
      x.a[x.a.length()] = x.a[0];
    },
    'append an attribute': () => {
      x.a[x.a.length()] = xml('<f a="1"/>')['@a'];
    },
    'remove from the list': () => {
      delete x.a[2];
    },
  };
  for (const [change, make] of Object.entries(changes)) {
    // Reads both lists before the change, so that an outdated list would be noticed afterwards.
    const [before, deep] = [x.a, x['..c']];
    assert.ok(x.a === before && x['..c'] === deep);
    make();
    // The key of the entry is the message, so a failure tells which change left an outdated list.
    assert.equal(flat(x.a), flat(x.elements('a')), change);
    assert.equal(flat(x['..c']), flat(x.descendants('c')), change);
  }
  const { a } = x;
  // An attribute or new text changes neither which nodes are called `a` nor their order, so the
  // same list object may be returned.
  x.a[0]['@id'] = 1;
  x.a[0] = 'text';
  assert.equal(x.a, a, 'changes within the nodes of a list keep it cached');
  assert.equal(x.a.length(), 3);
  assert.equal(x.b.length(), 0);
});

test('assigned text is escaped, and assigned nodes replace the old ones', () => {
  const x = xml('<x><a/><b/><a/></x>');
  // There are two `a` elements. The first takes the text and the second is removed.
  x.a = '1 < 2';
  x.b['@t'] = '"<\n';
  assert.equal(flat(x), '<x><a>1 &lt; 2</a><b t="&quot;&lt;&#xA;"/></x>');
  assert.equal(String(xml(flat(x)).a), '1 < 2');
  // An attribute is assigned by its text. In an element, the quote and the line break no longer
  // need escaping, but "<" does.
  x.a = x.b['@t'];
  assert.equal(flat(x.a), '<a>"&lt;\n</a>');
  // The two new nodes take the place of the old `a`, so they come before `b`.
  x.a = new XMLList('<a>1</a><a>2</a>');
  assert.equal(flat(x), '<x><a>1</a><a>2</a><b t="&quot;&lt;&#xA;"/></x>');
  x.a[1] = '2 < 3';
  x.b['@t'][0] = 4;
  x.a[0] = x.b['@t'];
  assert.equal(flat(x), '<x><a>4</a><a>2 &lt; 3</a><b t="4"/></x>');
  x['*'] = xml('<c/>');
  assert.equal(flat(x), '<x><c/></x>');
  assert.throws(
    () => {
      x[0] = 1;
    },
    failure('Assignment to indexed XML is not allowed.', 1087),
  );
  // A node inside itself would make the tree endless, so each way of adding `x` below itself must
  // be refused before anything is changed.
  assert.throws(() => x.c.appendChild(x), failure('cannot assign parent xml as child'));
  assert.throws(() => x.setChildren(x), failure('cannot assign parent xml as child'));
  assert.throws(() => Object.assign(x, { '*': x }), failure('cannot assign parent xml as child'));
  assert.equal(flat(x), '<x><c/></x>', 'failed assignments change nothing');
});

test('malformed or too deeply nested XML throws an error', () => {
  // A depth of 1000 must work. A depth of 100,000 must end in an ordinary parser error with a
  // message.
  const nested = (depth: number) => `${'<a>'.repeat(depth)}x${'</a>'.repeat(depth)}`;
  assert.equal(flat(xml(nested(1000))), nested(1000));
  assert.throws(() => xml(nested(100_000)), failure(/nested too deeply/, 1090));
  // Among the cases are wrong or missing end tags, two roots, a repeated attribute, an undeclared
  // prefix and an unknown entity.
  for (const text of [
    '<a><b></a>',
    '<a>',
    '<a/><b/>',
    '<a b=1/>',
    '<a b="1" b="2"/>',
    '<p:a/>',
    '<a>&nope;</a>',
    '<a/>x',
    '<',
  ])
    assert.throws(() => xml(text), failure(/^XML parser failure: ./, 1090), text);
  assert.throws(() => new XMLList('<a>'), failure(/^XML parser failure: ./, 1090));
  // A name can't begin with a digit.
  assert.throws(() => xml('<a/>').elements('1'), failure('invalid element name'));
});

test('texts, CDATA sections, comments and processing instructions are parsed as the settings say', () => {
  // Pairs each source with its kind and text. Text without any element keeps "&amp;" as it was
  // written, and a lone comment becomes an empty text because comments are ignored by default.
  assert.deepEqual(
    ['', '5 &amp; 6', ' <![CDATA[a<b]]>', '<!-- c -->', '<a />'].map((t) => [xml(t).nodeKind(), String(xml(t))]),
    [
      ['text', ''],
      ['text', '5 &amp; 6'],
      ['text', 'a<b'],
      ['text', ''],
      ['element', ''],
    ],
  );
  assert.equal(String(xml('<a />').name()), 'a');
  assert.equal(String(new XML(xml('a & b'))), 'a & b');
  assert.equal(xml('<!--1--><a/><!--2-->').nodeKind(), 'element');
  const mixed = xml('<a> one <![CDATA[<two>]]> &amp; <b/> </a>');
  assert.equal(mixed.children().length(), 3);
  // White space at the edges of texts is dropped and the CDATA section stays as it is, while "&"
  // is escaped again.
  assert.equal(flat(mixed), '<a>one<![CDATA[<two>]]>&amp;<b/></a>');
  // Escaped brackets are plain characters and don't start a CDATA section.
  assert.equal(String(xml('<a>&lt;![CDATA[x]]&gt;</a>')), '<![CDATA[x]]>');
  // From here on, comments, instructions and white space are kept by the parser, until the default
  // settings are restored below.
  XML.setSettings({ ignoreComments: false, ignoreProcessingInstructions: false, ignoreWhitespace: false });
  const all = xml('<a> <!--c--><?go now?>x</a>');
  assert.equal(flat(all), '<a> <!--c--><?go now?>x</a>');
  // Only the texts " " and "x" count. The comment and the instruction add nothing.
  assert.equal(String(all), ' x');
  assert.equal(all.processingInstructions('go').length(), 1);
  assert.equal(xml('<!-- c -->').toXMLString(), '<!-- c -->');
  XML.setSettings(XML.defaultSettings());
  // The text that consists of a space is gone, but the comment and the instruction that were
  // already parsed stay.
  assert.equal(flat(all.normalize()), '<a><!--c--><?go now?>x</a>');
});

test('a level that is converted to text and parsed again is the same', () => {
  const columns = Array.from({ length: 60 }, (_, i) => `<layer_1_${i} data="${i},0,4"/>`).join('');
  const level = xml(
    `<?xml version="1.0"?><!DOCTYPE level><level><map_info mapname="A &amp; B" mapdescription="&lt;go&gt;&#10;"/>${columns}</level>`,
  );
  const again = xml(level.toXMLString());
  assert.ok(again.contains(level));
  assert.equal(again.toXMLString(), level.toXMLString());
  assert.match(level.toXMLString(), /^<level>\n {2}<map_info [^\n]+\/>\n {2}<layer_1_0 data="0,0,4"\/>\n/);
  // The line break must be written as a character reference, because a parser turns a literal one
  // in an attribute into a space.
  assert.equal(String(again.map_info['@mapdescription']), '<go>\n');
  assert.equal(String(again.layer_1_59['@data']), '59,0,4');
});

test('nodes can be moved within a document and into another one', () => {
  // Strips the brackets, slashes and the root's name, which leaves the names of the children, such
  // as "bac". This works only for children without content whose names don't contain "x".
  const order = (x: XML): string => flat(x).replace(/[<>/x]/g, '');
  const x = xml('<x><a/><b/><c/></x>');
  x.insertChildAfter(x.b[0], x.a[0]);
  assert.equal(order(x), 'bac');
  x.insertChildBefore(x.b[0], x.c[0]);
  assert.equal(order(x), 'cba');
  // With null as the reference, "before" puts the node at the end and "after" puts it at the
  // start: "cba" becomes "bac" and then "abc".
  x.insertChildBefore(null, x.c[0]);
  x.insertChildAfter(null, x.a[0]);
  assert.equal(order(x), 'abc');
  const y = xml('<x><d/></x>');
  // Appending a node that has a parent moves it, so `x` loses its `b`.
  y.appendChild(x.b);
  assert.deepEqual([order(x), order(y)], ['ac', 'db']);
  assert.deepEqual([y.b.parent(), y.parent(), y.none.parent()], [y, undefined, undefined]);
  x['@of'] = 'word';
  // An attribute can't be a child, so its text goes into a new element, which here gets the name
  // of the last child, `b`.
  y.appendChild(x['@of']);
  assert.equal(flat(y), '<x><d/><b/><b>word</b></x>');
  assert.equal(String(x['@of']), 'word', 'the attribute is copied, not moved');
  y.replace('d', xml('<e/>'));
  assert.equal(flat(y), '<x><e/><b/><b>word</b></x>');
  assert.deepEqual([y.e.childIndex(), y.b[1].childIndex(), y.childIndex()], [0, 2, -1]);
});

test('a moved node may already be a child, or be part of the node that it replaces', () => {
  // Each entry has the expected children and the move that leads to them. An attribute as the
  // reference isn't a child, so nothing moves, and a node that is listed twice ends up once, at
  // its last position.
  const moves: [after: string, move: (x: XML) => void][] = [
    ['<a/><b><d/></b><c/>', (x) => x.insertChildBefore(x.b[0], x.b[0])],
    ['<b><d/></b><a/><c/>', (x) => x.insertChildBefore(x.a[0], x.b[0])],
    ['<a/><b><d/></b><c/>', (x) => x.insertChildAfter(x['@id'][0], x.c[0])],
    ['<a/><b><d/></b><c/>', (x) => x.insertChildBefore(x['@id'][0], x.a[0])],
    ['<a/><b><d/></b><c/>', (x) => x.setChildren(x.children())],
    ['<a/><c/>', (x) => x.setChildren(x.c.__plus(x.a.__plus(x.c)))],
    ['<d/>', (x) => x.setChildren(x.b.d)],
    ['<a/><d/><c/>', (x) => Object.assign(x, { b: x.b.d })],
    ['<c/><b><d/></b>', (x) => Object.assign(x, { a: x.c })],
    ['<b><d/></b>', (x) => Object.assign(x, { '*': x.b })],
  ];
  for (const [after, move] of moves) {
    const x = xml('<x id="1"><a/><b><d/></b><c/></x>');
    move(x);
    assert.equal(flat(x), `<x id="1">${after}</x>`, String(move));
    // The printed code doesn't show a wrong parent, so it is checked separately.
    for (const child of of(x.children())) assert.equal((child as XML).parent(), x, String(move));
  }
});

test('moving a node out of a disposed element removes no other node', () => {
  const into = xml('<x id="1"><kept/></x>');
  // Takes the nodes before the element is disposed, because they can't be reached through it
  // afterwards.
  const [moved, id] = [into.kept[0], into['@id'][0]];
  into.__dispose();
  into.appendChild(xml('<new/>'));
  into['@name'] = 'n';
  // `moved` was the first child of `into`, where `<new/>` is now. Removing by the old position
  // would delete the wrong node.
  const other = xml('<x/>').appendChild(moved).appendChild(id);
  assert.deepEqual([flat(into), flat(other)], ['<x name="n"><new/></x>', '<x><kept/><kept>1</kept></x>']);
});

test('moving and removing many nodes takes linear time', () => {
  const many = (): XML => xml(`<x>${'<a/>'.repeat(100_000)}</x>`);
  const [from, into] = [many(), many()];
  const start = process.cpuUsage(); // only counts this process, because others may keep the machine busy
  // Moves 100,000 nodes at once. Searching or shifting the old siblings for each of them would
  // take billions of steps.
  into.setChildren(from.children());
  into.__dispose();
  // The time is in microseconds, so the limit is one second.
  assert.ok(process.cpuUsage(start).user < 1e6);
});

test('a promise is resolved with a node or a list', async () => {
  const x = xml('<x/>');
  // `await` looks for a method `then` on the value. Although unknown names give lists, this one
  // must not look like a function, or the promise would try to call it.
  assert.equal(await Promise.resolve(x), x);
  assert.equal((await Promise.resolve(x.item)).length(), 0);
});

test('lists can be read and changed by index, and with one node they work like the node', () => {
  const list = new XMLList('<a n="1"/><b/><c/>');
  assert.equal(list.child('1').toXMLString(), '<b/>');
  assert.equal(list.child('5').length(), 0);
  assert.equal(new XMLList(list).length(), 3);
  assert.throws(() => list.appendChild('x'), failure('appendChild can only be called on an XMLList with one item.'));
  assert.throws(() => list.nodeKind(), failure('The nodeKind method only works on lists containing one item.', 1086));
  // With several items there is no single text to work on, so these methods return -1, null and
  // NaN.
  assert.deepEqual([list.charCodeAt(0), list.trim(), list.toFixed()], [-1, null, Number.NaN]);
  const word = xml('<w>Hello</w>');
  assert.deepEqual([word.lastIndexOf('l'), word.toUpperCase(), xml('<n>2.345</n>').toFixed(1)], [3, 'HELLO', 2.3]);
  // A negative index replaces the first item, and one past the end appends: `z b c`, then `z b c
  // y`. Deleting index 1 then removes `b`.
  list[-1] = xml('<z/>');
  list[9] = xml('<y/>');
  delete list[1];
  assert.equal(flat(list), '<z/>\n<c/>\n<y/>');
  // The empty list adds nothing, and the number becomes a text.
  assert.equal(String(XMLList.from('<a/>', xml('<b/>').children(), 5)), '<a/>\n5');
  const x = xml('<x><item/><other/></x>');
  // The new element gets the name of the list and is inserted after its last item, before `other`.
  x.item[1] = 'new';
  assert.equal(flat(x), '<x><item/><item>new</item><other/></x>');
  assert.ok(1 in x.item && !(2 in x.item));
});
