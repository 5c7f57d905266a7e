// Encodes the options of a peer-to-peer group as hexadecimal digits. Each option starts with its length.
import { ArgumentError, ASRangeError, type int, toNumber } from '../../kernel/asc';
import { encodeText } from '../native/utils/codePages';

const IP_MULTICAST_ADDRESS = 10;
/** Matches the parts of an IPv6 address. All other characters are ignored. */
const TOKENS = /::|[:[\]]|\d+(?:\.\d+){3}|[\da-f]+/gi;
const ADDRESS_DIGITS = 32;
/** The number of hexadecimal digits in front of an IPv4 address that is part of an IPv6 address. */
const PREFIX_DIGITS = 24;
const PORT_DIGITS = 4;

const invalid = () => new ArgumentError('Invalid address');

/** Converts a number to exactly this many hexadecimal digits. Throws an error if it is too large. */
function toHex(value: number, digits: int): string {
  const text = (value >>> 0).toString(16).padStart(digits, '0');
  if (value < 0 || text.length > digits) throw new ASRangeError();
  return text;
}
const hexByte = (value: number): string => toHex(value, 2);
export const bytesToHex = (bytes: Uint8Array): string => Array.from(bytes, hexByte).join('');
export const textToHex = (text: string): string => bytesToHex(encodeText(text, 'utf-8'));

/**
 * Encodes a number with as many bytes as it needs. Each byte has seven bits of the number. The top bit is set in all
 * but the last byte.
 */
export function vlu(value: int): string {
  let text = hexByte(value & 127);
  for (let rest = value >>> 7; rest; rest >>>= 7) text = hexByte((rest & 127) | 128) + text;
  return text;
}
/**
 * Encodes an option as hexadecimal digits: the number of bytes that follow, the number of the option, and `value`. If
 * `value` has an odd number of digits, the number of bytes is rounded down.
 */
export function toOption(option: int, value = ''): string {
  const text = vlu(option) + value;
  return vlu(text.length / 2) + text;
}

const isGiven = (port: unknown): boolean => port !== null && port !== undefined;
const quadToHex = (quad: string): string => quad.split('.').map(Number).map(hexByte).join('');

/** Encodes an IPv4 address and its port. If `port` is missing, the address must end with it, as in "224.0.0.1:80". */
function inet_ptohex4(address: string, port: unknown): string {
  const [bracketed, plain] = isGiven(port)
    ? [/\[(\d+(?:\.\d+){3})\]/, /(\d+(?:\.\d+){3})/]
    : [/\[(\d+(?:\.\d+){3})\]:(\d+)/, /(\d+(?:\.\d+){3}):(\d+)/];
  const [, quad, ownPort] = address.match(bracketed) ?? address.match(plain) ?? [];
  if (!quad) throw invalid();
  return quadToHex(quad) + toHex(ownPort ? Number(ownPort) : toNumber(port) | 0, PORT_DIGITS);
}

function inet_ptohex6(address: string, port: unknown): string {
  let head = '';
  let tail = '';
  let ownPort: string | null = null;
  let isAddress = true;
  let hasColon = false;
  let hasGap = false;
  for (const token of address.match(TOKENS) ?? []) {
    if (token === ']') isAddress = false;
    else if (token === '::' || token === ':') {
      if (token === '::' && hasGap) throw new ASRangeError();
      hasColon = true;
      hasGap ||= token === '::';
    } else if (token === '[') continue;
    else if (!isAddress) {
      if (port || ownPort !== null) throw invalid();
      ownPort = token;
    } else if (token.includes('.')) {
      if (!hasGap && head.length !== PREFIX_DIGITS) throw invalid();
      tail += quadToHex(token);
      isAddress = false;
    } else {
      const group = toHex(Number.parseInt(token, 16), 4);
      if (hasGap) tail += group;
      else head += group;
    }
  }
  if (!hasColon || (ownPort === null && !isGiven(port))) throw invalid();
  if (head.length + tail.length > ADDRESS_DIGITS) throw new ASRangeError();
  const number = ownPort === null ? toNumber(port) | 0 : Number(ownPort) | 0;
  return head.padEnd(ADDRESS_DIGITS - tail.length, '0') + tail + toHex(number, PORT_DIGITS);
}

/** Encodes an address from which a group receives data. If `source` is given, only data of this sender is accepted. */
export function encodeIPMulticastAddress(address: string | null, port: unknown, source: string | null): string {
  let toHexOfFamily = inet_ptohex6;
  let text: string;
  try {
    text = inet_ptohex6(`${address}`, port);
  } catch {
    toHexOfFamily = inet_ptohex4;
    text = inet_ptohex4(`${address}`, port);
  }
  return toOption(IP_MULTICAST_ADDRESS, source ? text + toHexOfFamily(source, 0).slice(0, -PORT_DIGITS) : text);
}
