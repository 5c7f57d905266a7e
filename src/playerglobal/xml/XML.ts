// The types of XML nodes and lists. Their content is accessed by name: `x.item`, `x['@id']`, `x['..tag']`, `list[0]`.
import { E4XList } from './E4XList';
import { E4XNode } from './E4XNode';
import type { TextOperations } from './textOperations';

// biome-ignore lint/suspicious/noExplicitAny: content has no declared type
type Content = { [name: string]: any };
export type XML = E4XNode & TextOperations & Content;
export type XMLList = E4XList & TextOperations & Content;

type Constructor<C, T> = Omit<C, 'prototype'> & { new (value?: unknown): T; readonly prototype: T };
export const XML = E4XNode as unknown as Constructor<typeof E4XNode, XML>;
export const XMLList = E4XList as unknown as Constructor<typeof E4XList, XMLList>;
