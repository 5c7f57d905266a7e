/*
 * Checks names of classes, lookup of definitions and lists of members against real classes of the
 * library and small ones defined here. The records of the library's classes are registered once
 * before the tests, as descriptions are built from them and not from the classes. Tests that
 * define their own classes register the records themselves, under names starting with "test::".
 * Some tests cover related functions of the kernel, such as `In`, and the content of the records.
 */
import assert from 'node:assert/strict';
import { before, test } from 'node:test';
import records from 'class-records';
import {
  ArgumentError,
  ASDate,
  ASError,
  as,
  Class,
  classInfo,
  className,
  define,
  defineInterface,
  getClassInfo,
  In,
} from '../../kernel/asc';
import { IOError, SQLError } from '../errors/errors';
import { TransformGestureEvent } from '../events/gestures';
import { IEventDispatcher } from '../events/IEventDispatcher';
import { NumberFormatter } from '../globalization/NumberFormatter';
import { FilmByteArray } from '../native/symbols/FilmByteArray';
import { ApplicationDomain } from '../system/ApplicationDomain';
import { Dictionary } from './Dictionary';
import {
  describeTypeJSON,
  FLASH10_FLAGS,
  getDefinitionByName,
  getQualifiedClassName,
  getQualifiedSuperclassName,
  INCLUDE_BASES,
  INCLUDE_PRIVATES,
  INCLUDE_VARIABLES,
  pureClassName,
  USE_ITRAITS,
} from './reflection';

before(() => {
  for (const name in records) classInfo.set(name, records[name]!);
});

test('names of the classes of values, and of their base classes', () => {
  // Only numbers that a conversion to a 32-bit integer leaves unchanged are "int". 2147483648
  // would become -2147483648, so it is a "Number", as are 5.5 and NaN.
  const names = [5, 5.5, Number.NaN, 2147483648, null, undefined, Math, [], {}, 'x', true, () => 1, new Dictionary()];
  assert.deepEqual(names.map(getQualifiedClassName), [
    'int',
    'Number',
    'Number',
    'Number',
    'null',
    'void',
    'Math',
    'Array',
    'Object',
    'String',
    'Boolean',
    'Function',
    'flash.utils::Dictionary',
  ]);
  assert.equal(getQualifiedClassName(Dictionary), 'flash.utils::Dictionary');
  // The list mixes classes and objects, and both give the name of the base class. `FilmByteArray`
  // shares its public name with its base class `ByteArray`, so that one is skipped and the result
  // is "Object".
  const values = [Object, Dictionary, new IOError(), new ASError(), new FilmByteArray(), null];
  assert.deepEqual(values.map(getQualifiedSuperclassName), [null, 'Object', 'Error', 'Object', 'Object', null]);
});

test('definitions are found by both forms of their name; unknown names throw an error', () => {
  for (const name of ['flash.utils::Dictionary', 'flash.utils.Dictionary'])
    assert.equal(getDefinitionByName(name), Dictionary);
  // `IOError` extends the registered `Error` class directly, so the prototype above its own must
  // be the one that the lookup finds.
  assert.equal((getDefinitionByName('Error') as typeof IOError).prototype, Object.getPrototypeOf(IOError.prototype));
  assert.equal(getDefinitionByName('flash.utils.getQualifiedClassName'), getQualifiedClassName);
  assert.equal(as(getDefinitionByName('flash.events::IEventDispatcher'), Class), IEventDispatcher);
  assert.equal(getQualifiedClassName(IEventDispatcher), 'flash.events::IEventDispatcher');
  assert.throws(
    () => getDefinitionByName('no.such::Thing'),
    (e: InstanceType<typeof ArgumentError>) =>
      e instanceof ArgumentError &&
      e.errorID === 1065 &&
      e.message === 'Error #1065: Variable no.such::Thing is not defined.',
  );
  // Null is not turned into the text "null" but refused with an error of its own.
  assert.throws(() => getDefinitionByName(null as unknown as string), { message: /1507/ });
  // A newly created domain answers an unknown name with null, whereas the lookup in the current
  // domain has thrown an error above.
  const own = new ApplicationDomain();
  assert.equal(own.getDefinition('no.such::Thing'), null);
  assert.equal(own.parentDomain, ApplicationDomain.currentDomain);
  assert.equal(ApplicationDomain.currentDomain.__clone().parentDomain, null);
});

test('descriptions of classes and objects list the members that the source code declares', () => {
  const c = describeTypeJSON(SQLError, FLASH10_FLAGS);
  // A class counts as final and dynamic regardless of its record, since these flags then describe
  // the class object and not its instances.
  assert.ok(c?.isStatic && c.isFinal && c.isDynamic);
  assert.deepEqual(c?.traits?.bases, ['Class', 'Object']);
  // `prototype` is added after the accessors from the records were collected, so it comes last.
  assert.equal(c?.traits?.accessors?.[c.traits.accessors.length - 1]?.name, 'prototype');
  assert.ok(
    c?.traits?.methods?.some((m) => m.name === 'throwError'),
    'static methods of the base class are listed',
  );
  const instance = describeTypeJSON(new SQLError('open'), FLASH10_FLAGS);
  assert.deepEqual(instance?.traits?.bases, ['Error', 'Object']);
  assert.deepEqual(instance?.traits?.constructor?.[0], { type: 'String', optional: false });
  assert.deepEqual(instance?.traits?.variables?.map((v) => [v.name, v.type, v.access]).slice(0, 3), [
    ['operation', 'String', 'readonly'],
    ['details', 'String', 'readonly'],
    ['detailID', 'int', 'readonly'],
  ]);
  // Inherited members are listed too, and name the base class that declares them.
  assert.ok(instance?.traits?.methods?.some((m) => m.name === 'getStackTrace' && m.declaredBy === 'Error'));
  assert.ok(
    instance?.traits?.variables?.some((v) => v.name === 'message'),
    '`message` is listed, so that it is stored with an error',
  );
  assert.ok(
    describeTypeJSON(new NumberFormatter('en'), FLASH10_FLAGS)?.traits?.accessors?.some(
      (a) => a.name === 'fractionalDigits',
    ),
    'members of a base class that is not registered are listed',
  );
  // Another object of the same class with the same flags returns the identical cached description,
  // not just an equal one.
  assert.equal(describeTypeJSON(new SQLError('x'), FLASH10_FLAGS), instance);
  // `INCLUDE_TRAITS` is missing here, so only the private members are described and `traits` is
  // not set at all.
  const inner = describeTypeJSON(Dictionary, INCLUDE_BASES | INCLUDE_VARIABLES | INCLUDE_PRIVATES | USE_ITRAITS);
  assert.ok(inner?.privates?.variables?.some((v) => v.name === '__weakKeys') && !inner.traits);
  assert.equal(describeTypeJSON(new ASDate(), FLASH10_FLAGS)?.name, 'Date');
  // Null has no instances to describe, so `USE_ITRAITS` gives null. Without that flag, undefined
  // gets the same description as null.
  assert.equal(describeTypeJSON(null, USE_ITRAITS), null);
  assert.equal(describeTypeJSON(undefined, 0)?.name, 'null');
});

test('interfaces of base classes are listed before those of the class itself', () => {
  const [A, B, C] = ['A', 'B', 'C'].map((n) => defineInterface<object>(`test::${n}`));
  class Base {
    static {
      define(this, 'test::Base', { implements: [C!] });
    }
  }
  class Derived extends Base {
    static {
      define(this, 'test::Derived', { implements: [A, B] as NonNullable<typeof A>[] });
    }
  }
  // Records can also be registered as JSON text, not only as objects.
  classInfo.set('test::Base', '{"n":"test::Base","in":["test::C"],"bs":["Object"],"fa":{"tr":{"c":null}}}');
  classInfo.set(
    'test::Derived',
    '{"n":"test::Derived","in":["test::A","test::B"],"bs":["test::Base"],"fa":{"tr":{"c":null}}}',
  );
  // The walk goes from the class to its bases and puts each interface in front: first A, then B,
  // A, and with the base class C, B, A. This also reverses the order within `Derived`.
  assert.deepEqual(describeTypeJSON(new Derived(), FLASH10_FLAGS)?.traits?.interfaces, [
    'test::C',
    'test::B',
    'test::A',
  ]);
});

test('the types of members and parameters have the same names as the classes of their values', () => {
  class Holder {
    static {
      define(this, 'test::Holder');
    }
  }
  // The record uses the internal name of the class. Both the variable and the constructor
  // parameter must come out with the public name, the one that `getQualifiedClassName` returns for
  // a value.
  const t = className(FilmByteArray)!;
  const v = [{ n: 'bytes', b: 'test::Holder', a: 'readwrite' as const, t }];
  classInfo.set('test::Holder', { n: 'test::Holder', bs: ['Object'], fa: { tr: { c: [{ t }], v } } });
  const traits = describeTypeJSON(new Holder(), FLASH10_FLAGS)?.traits;
  const name = getQualifiedClassName(new FilmByteArray());
  assert.equal(name, 'flash.utils::ByteArray');
  assert.deepEqual([traits?.variables?.[0]?.type, traits?.constructor?.[0]?.type], [name, name]);
});

test('`for…in` loops list only dynamic members', () => {
  const e = new SQLError('open') as SQLError & Record<string, unknown>;
  e.mine = 1;
  // Only the member added from outside is listed, not the declared fields, although these are
  // stored in the same object.
  assert.deepEqual([In(e), In(new TransformGestureEvent('gestureZoom'))], [['mine'], []]);
  class Base {
    static readonly ONE: string = 'one';
    /**
     * `declare` creates no field in the object. The value comes from `defaults` until something is
     * assigned.
     */
    declare _late: number;
    static {
      define(this, 'test.loops::Base', { defaults: { _late: 0 } });
    }
  }
  class Derived extends Base {
    static readonly TWO = 'two';
    static {
      define(this, 'test.loops::Derived');
    }
  }
  const derived = new Derived();
  // The assignment must not make the declared member appear in loops.
  derived._late = 1;
  // Static members are listed for the class that declares them, but `ONE` of the base class is
  // not.
  assert.deepEqual([In(derived), In(Derived)], [[], ['TWO']]);
  Object.assign(Base.prototype, { added: 1 });
  assert.deepEqual(In(derived), ['added'], 'a member that was added to the prototype is listed');
  assert.deepEqual(
    In({ toString: 1, constructor: 2 }),
    ['toString', 'constructor'],
    'names of built-in members are listed if an object defines them',
  );
  const list = [1, 2, 3];
  // The list of an array's keys follows later changes: the array grows from three to five elements
  // and then loses one, so four keys are expected at the end.
  const keys = In(list);
  list.push(4, 5);
  list.splice(0, 1);
  assert.deepEqual(keys, ['0', '1', '2', '3']);
});

test('`pureClassName` removes the hash of a film', () => {
  // The prefix has the form of a film's hash: two underscores and 32 characters.
  const key = `__${'a'.repeat(32)}`;
  for (const [name, pure] of [
    [`${key}.com.x::Button`, 'com.x::Button'],
    [`${key}::transitioner`, 'transitioner'],
    [`${key}.__internal.flash.utils::getTimer`, 'flash.utils::getTimer'],
    ['flash.display::Sprite', 'flash.display::Sprite'],
  ])
    assert.equal(pureClassName(name), pure);
  // Null stays null and is not converted to text.
  assert.equal(as(pureClassName(null), String), null);
});

test('class records contain the public names of types, not those in the source code', () => {
  const xml = getClassInfo('XML')?.fa?.tr.m;
  assert.equal(xml?.find((m) => m.n === 'nodeKind')?.r, 'String');
  const node = getClassInfo('flash.xml::XMLNode')?.fa?.tr.a;
  assert.equal(node?.find((m) => m.n === 'attributes')?.t, 'Object');
  const scene = getClassInfo('flash.display::MovieClip')?.fa?.tr.a?.find((m) => m.n === 'currentScene');
  assert.equal(scene?.t, 'flash.display::Scene', 'the file imports this class, not another one with the same name');
  assert.deepEqual(
    getClassInfo('flash.net::registerClassAlias')?.fa?.tr.c?.map((p) => p.t),
    ['String', 'Class'],
  );
  // The second check makes sure that no record was stored under a missing name, which would turn
  // into the key "undefined".
  assert.ok(getClassInfo('flash.__native.format.swf.tags::ITag') && !('undefined' in records));
});
