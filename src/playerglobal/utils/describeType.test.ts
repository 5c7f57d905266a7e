/*
 * Compares the XML that `describeType` builds with the expected text, for an object, its class and
 * null. The members come from a handwritten record that is registered before the tests run, not
 * from the class `Crate` itself. The last test runs a query on the result.
 */
import assert from 'node:assert/strict';
import { before, test } from 'node:test';
import { type ClassRecord, classInfo, define, type int } from '../../kernel/asc';
import type { XML } from '../xml/XML';
import { describeType } from './describeType';

class Crate {
  static readonly SIZE = 40;
  life: int = 3;
  constructor(public label = '') {}
  hit(_n: int, _hard = false): void {}
  static {
    define(this, 'test.describe::Crate');
  }
}
/**
 * `tr` at the top holds the static members, and `fa.tr` those of the objects. A change to `Crate`
 * shows up in the description only if it is also made here.
 */
const record: ClassRecord = {
  t: 'class',
  n: 'test.describe::Crate',
  bs: ['Object'],
  fa: {
    tr: {
      c: [{ t: 'String', o: 1 }],
      v: [{ n: 'life', b: 'test.describe::Crate', a: 'readwrite', t: 'int' }],
      m: [{ n: 'hit', b: 'test.describe::Crate', r: 'void', p: [{ t: 'int' }, { t: 'Boolean', o: 1 }] }],
      d: [{ n: 'Event', c: 'name="broken"', v: [{ k: 'name', v: 'broken' }] }],
    },
  },
  tr: { v: [{ n: 'SIZE', b: 'test.describe::Crate', a: 'readonly', t: 'Number' }] },
};
before(() => classInfo.set('test.describe::Crate', record));

const INSTANCE = `  <extendsClass type="Object"/>
  <constructor>
    <parameter index="1" type="String" optional="true"/>
  </constructor>
  <variable name="life" type="int"/>
  <method name="hit" declaredBy="test.describe::Crate" returnType="void">
    <parameter index="1" type="int" optional="false"/>
    <parameter index="2" type="Boolean" optional="true"/>
  </method>
  <metadata name="Event">
    <arg key="name" value="broken"/>
  </metadata>`;
/**
 * The factory repeats the members of the object one level deeper, so each line is indented by two
 * more spaces.
 */
const FACTORY = `  <factory type="test.describe::Crate">
${INSTANCE.replace(/^/gm, '  ')}
  </factory>`;

test('describing an object, its class, and null', () => {
  assert.equal(
    describeType(new Crate()).toXMLString(),
    `<type name="test.describe::Crate" base="Object" isDynamic="false" isFinal="false" isStatic="false">
${INSTANCE}
${FACTORY}
</type>`,
  );
  // A class is described as an object of `Class`. `SIZE` is read-only and so becomes a `constant`,
  // while `prototype` is not in the record but added by `describeTypeJSON`.
  assert.equal(
    describeType(Crate).toXMLString(),
    `<type name="test.describe::Crate" base="Class" isDynamic="true" isFinal="true" isStatic="true">
  <extendsClass type="Class"/>
  <extendsClass type="Object"/>
  <constant name="SIZE" type="Number"/>
  <accessor name="prototype" access="readonly" type="*" declaredBy="Class"/>
${FACTORY}
</type>`,
  );
  // Null has no base class and no factory, so the element stays without children.
  assert.equal(
    describeType(null).toXMLString(),
    '<type name="null" isDynamic="false" isFinal="true" isStatic="false"/>',
  );
});

test('the description can be queried like any XML', () => {
  const type = describeType(Crate);
  const names = type.factory.method.__filter((m: XML) => String(m['@returnType']) === 'void')['@name'];
  assert.equal(String(names), 'hit');
});
