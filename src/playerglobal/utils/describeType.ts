// Implements `describeType`, which describes classes as XML.
import { ASError, defineFunctions, logFailure, type uint } from '../../kernel/asc';
import { XML } from '../xml/XML';
import {
  describeTypeJSON,
  FLASH10_FLAGS,
  type MemberDescription,
  type MetadataDescription,
  type ParameterDescription,
  type TraitsDescription,
  USE_ITRAITS,
} from './reflection';

// empty XML elements, which are copied to build a description
export const typeXml = new XML('<type/>');
export const factoryXml = new XML('<factory/>');
export const extendsXml = new XML('<extendsClass/>');
export const implementsXml = new XML('<implementsInterface/>');
export const constructorXml = new XML('<constructor/>');
export const constantXml = new XML('<constant/>');
export const variableXml = new XML('<variable/>');
export const accessorXml = new XML('<accessor/>');
export const methodXml = new XML('<method/>');
export const parameterXml = new XML('<parameter/>');
export const metadataXml = new XML('<metadata/>');
export const argXml = new XML('<arg/>');

type Attributes = Record<string, unknown>;
/**
 * Attributes are written in the order of the object's keys, so the order in the literals of the
 * callers determines the order in the XML text.
 */
function setAttributes(element: XML, attributes: Attributes): XML {
  for (const name in attributes) element.__setAttribute(name, attributes[name]);
  return element;
}
/**
 * Appends a copy of an empty element and returns it. Callers can go on filling the returned
 * element, as it is already part of the tree. The template itself must stay empty, since later
 * descriptions copy it too.
 */
function add(to: XML, template: XML, attributes: Attributes = {}): XML {
  const element = setAttributes(template.copy(), attributes);
  to.__record.__insert([element.__record], null);
  return element;
}

/**
 * Describes a value as XML. For an object, lists the members of its class. For a class, lists its static members, and
 * those of its objects in the element `factory`.
 */
export function describeType(value: unknown, flags: uint = FLASH10_FLAGS): XML {
  // Created outside the `try` block, so that after a failure the caller still gets an element,
  // with whatever was added until then.
  const element = typeXml.copy();
  try {
    const description = describeTypeJSON(value, flags);
    // The error doesn't reach the caller: it is caught below and logged, and the result is an
    // empty `type` element.
    if (!description) throw new ASError('can not describeTypeJSON');
    const { name, isDynamic, isFinal, isStatic, traits } = description;
    const [base] = traits?.bases ?? [];
    // `base` is left out if there is no base class, as for null. Otherwise it is the nearest one,
    // which is the first in the list.
    setAttributes(element, { name, ...(base === undefined ? {} : { base }), isDynamic, isFinal, isStatic });
    describeTraits(element, traits);
    // For a class, the added flag switches from static members to those of its objects. For an
    // object, it changes nothing, so its members appear twice: directly and in `factory`. For null
    // there is no second description. The shift makes the result of `|` unsigned again.
    const factory = describeTypeJSON(value, (flags | USE_ITRAITS) >>> 0);
    if (factory) describeTraits(add(element, factoryXml, { type: factory.name }), factory.traits);
  } catch (e) {
    logFailure(e);
  }
  return element;
}

export function describeTraits(element: XML, traits: TraitsDescription | null | undefined): void {
  if (!traits) return;
  for (const type of traits.bases ?? []) add(element, extendsXml, { type });
  for (const type of traits.interfaces ?? []) add(element, implementsXml, { type });
  // The check for an array is necessary: if the description has no own `constructor`, reading it
  // returns the function `Object`, which every plain object inherits. An empty list still creates
  // the element.
  if (Array.isArray(traits.constructor)) describeParams(add(element, constructorXml), traits.constructor);
  for (const member of traits.variables ?? []) {
    const { name, type, access } = member;
    // Read-only variables become `constant`, the others `variable`. The access itself is not
    // written, unlike for accessors.
    finish(add(element, access === 'readonly' ? constantXml : variableXml, { name, type }), member);
  }
  for (const member of traits.accessors ?? []) {
    const { name, access, type, declaredBy } = member;
    finish(add(element, accessorXml, { name, access, type, declaredBy }), member);
  }
  for (const member of traits.methods ?? []) {
    const { name, declaredBy, returnType, parameters } = member;
    const method = add(element, methodXml, { name, declaredBy, returnType });
    // Parameters are added before `finish` adds the metadata, which puts them first among the
    // children of the method.
    describeParams(method, parameters);
    finish(method, member);
  }
  describeMetadata(element, traits.metadata);
}
export function describeParams(element: XML, parameters: readonly ParameterDescription[] | null | undefined): void {
  parameters?.forEach(({ type, optional }, i) => {
    // Parameters are counted from 1 in the XML.
    add(element, parameterXml, { index: i + 1, type, optional });
  });
}
export function describeMetadata(element: XML, metadata: readonly MetadataDescription[] | null): void {
  for (const { name, value } of metadata ?? []) {
    const tag = add(element, metadataXml, { name });
    for (const { key, value: text } of value) add(tag, argXml, { key, value: text });
  }
}
/**
 * Adds what all kinds of members have in common. A missing, null or empty `uri` creates no
 * attribute.
 */
export function finish(element: XML, member: MemberDescription): void {
  if (member.uri) setAttributes(element, { uri: member.uri });
  describeMetadata(element, member.metadata);
}

defineFunctions('avmplus', { describeType, describeTraits, describeParams, describeMetadata, finish });
defineFunctions('avmplus', {
  typeXml,
  factoryXml,
  extendsXml,
  implementsXml,
  constructorXml,
  constantXml,
  variableXml,
  accessorXml,
  methodXml,
  parameterXml,
  metadataXml,
  argXml,
});
defineFunctions('flash.utils', { describeType });
