/*
 * Collects the settings of a peer-to-peer group as encoded options and joins them into one text of
 * hexadecimal digits that starts with G:. Setters and flag properties store each option in a slot
 * with the option's number, so the order of the calls doesn't matter there and a later call
 * replaces an earlier one. Multicast addresses and bootstrap peers are appended to strings
 * instead, and keep the order of the calls. Nothing is joined until a text is requested, so a
 * group can still be changed after its text was read.
 */
import { ArgumentError, as, define, type int, toNumber } from '../../kernel/asc';
import { generateRandomBytes } from '../crypto/generateRandomBytes';
import { encodeText } from '../native/utils/codePages';
import { sha256 } from '../native/utils/sha256';
import { bytesToHex, encodeIPMulticastAddress, textToHex, toOption, vlu } from './groupOptions';

// the numbers of the options in the text that describes a group
const PUBLISH_HASH = 5;
const POSTING_HASH = 7;
const BOOTSTRAP_PEER = 11;
/**
 * Used for the name and also for the random number that makeUnique adds.
 */
const GROUP_TAG = 14;
const PUBLISH_AUTHORIZATION = 21;
const POSTING_AUTHORIZATION = 23;
/**
 * This option is written in front of all others, so it has no slot in `__options`, where its
 * number would put it last.
 */
const VERSION = 127;
/** Boolean properties that each enable one option, with the number of that option. */
const FLAGS = {
  routingEnabled: 0,
  multicastEnabled: 1,
  objectReplicationEnabled: 2,
  postingEnabled: 3,
  serverChannelEnabled: 12,
  peerToPeerDisabled: 13,
  ipMulticastMemberUpdatesEnabled: 27,
} as const;
/**
 * Separates the ordered options from the multicast addresses and bootstrap peers.
 */
const END_OF_OPTIONS = '00';
const UNIQUE_BYTES = 32;

const toText = (value: unknown): string | null => as(value, String);

/**
 * The salt is readable in front of the digest, so whoever knows the password can compute the
 * digest again. The password pw with the salt s gives 73, followed by the SHA-256 digest of spw.
 */
const hashPassword = (password: string, salt: string): string =>
  textToHex(salt) + bytesToHex(sha256(encodeText(salt + password, 'utf-8')));

/** Creates the text that describes a peer-to-peer group: its name and what its members can do. */
export class GroupSpecifier {
  /**
   * The flags are only declared, because the static block defines accessors for them on the
   * prototype. Real fields would hide these accessors.
   */
  declare routingEnabled: boolean;
  declare multicastEnabled: boolean;
  declare objectReplicationEnabled: boolean;
  declare postingEnabled: boolean;
  declare serverChannelEnabled: boolean;
  declare peerToPeerDisabled: boolean;
  declare ipMulticastMemberUpdatesEnabled: boolean;
  /** The encoded options (hexadecimal digits) by their numbers. They are written in the order of these numbers. */
  readonly __options: string[] = [];
  /**
   * Indexed by option number like `__options`, but kept apart so that the group text can be given
   * away without the passwords. Unused slots are holes, which `join` writes as nothing.
   */
  readonly _authorizations: string[] = [];
  /**
   * The encoded name alone. makeUnique needs it to build the slot anew.
   */
  readonly __tag: string;
  __ipMulticastAddresses = '';
  __bootstrapPeers = '';
  _minGroupspecVersion: int = 1;
  constructor(name: string) {
    const text = toText(name);
    // Rejects null as well as the empty text.
    if (!text) throw new ArgumentError('Name can not be empty');
    this.__tag = toOption(GROUP_TAG, textToHex(text));
    this.__options[GROUP_TAG] = this.__tag;
  }
  get minGroupspecVersion(): int {
    return this._minGroupspecVersion;
  }
  set minGroupspecVersion(value: int) {
    // `| 0` makes a 32-bit integer and turns NaN into 0. Values below 1 then become 1, for which
    // no version option is written.
    this._minGroupspecVersion = Math.max(toNumber(value) | 0, 1);
  }
  /** Only members who know this password can publish. Without a password, all members can. */
  setPublishPassword(password: string | null = null, salt: string | null = null): void {
    this.__setPassword(PUBLISH_HASH, PUBLISH_AUTHORIZATION, toText(password), toText(salt));
  }
  setPostingPassword(password: string | null = null, salt: string | null = null): void {
    this.__setPassword(POSTING_HASH, POSTING_AUTHORIZATION, toText(password), toText(salt));
  }
  /**
   * Sets or clears both slots together, so that the digest in the group always matches the
   * password in the authorizations. A null or empty password clears them.
   */
  __setPassword(hash: int, authorization: int, password: string | null, salt: string | null): void {
    this.__options[hash] = password ? toOption(hash, hashPassword(password, salt ?? '')) : '';
    this._authorizations[authorization] = password ? toOption(authorization, textToHex(password)) : '';
  }
  /** Adds a random number, so that this group differs from all others with the same name. */
  makeUnique(): void {
    // Starts from the name alone, so that a second call replaces the random number instead of
    // adding another.
    this.__options[GROUP_TAG] = this.__tag + toOption(GROUP_TAG, bytesToHex(generateRandomBytes(UNIQUE_BYTES).__bytes));
  }
  addBootstrapPeer(peerID: string): void {
    // If the encoding throws, here or in addIPMulticastAddress, the assignment doesn't happen and
    // the earlier entries stay as they were.
    this.__bootstrapPeers += GroupSpecifier.encodeBootstrapPeerIDSpec(peerID);
  }
  addIPMulticastAddress(address: string, port: unknown = null, source: string | null = null): void {
    this.__ipMulticastAddresses += GroupSpecifier.encodeIPMulticastAddressSpec(address, port, source);
  }
  groupspecWithoutAuthorizations(): string {
    const version = this._minGroupspecVersion;
    // Version 1 is the default and is left out.
    const head = version > 1 ? toOption(VERSION, vlu(version)) : '';
    const options = this.__options.join('');
    return `G:${head}${options}${END_OF_OPTIONS}${this.__ipMulticastAddresses}${this.__bootstrapPeers}`;
  }
  groupspecWithAuthorizations(): string {
    return this.groupspecWithoutAuthorizations() + this.authorizations();
  }
  authorizations(): string {
    return this._authorizations.join('');
  }
  toString(): string {
    return this.groupspecWithAuthorizations();
  }
  static encodePublishAuthorization(password: string): string {
    return toOption(PUBLISH_AUTHORIZATION, textToHex(`${toText(password)}`));
  }
  static encodePostingAuthorization(password: string): string {
    return toOption(POSTING_AUTHORIZATION, textToHex(`${toText(password)}`));
  }
  /** `peerID` must be a hexadecimal number. */
  static encodeBootstrapPeerIDSpec(peerID: string): string {
    // The digits are used directly, without the conversion by textToHex that names and passwords
    // get.
    return toOption(BOOTSTRAP_PEER, `${toText(peerID)}`);
  }
  static encodeIPMulticastAddressSpec(address: string, port: unknown = null, source: string | null = null): string {
    return encodeIPMulticastAddress(toText(address), port, toText(source));
  }
  static maxSupportedGroupspecVersion(): int {
    return 2;
  }
  static {
    define(this, 'flash.net::GroupSpecifier');
    for (const [name, option] of Object.entries(FLAGS))
      Object.defineProperty(GroupSpecifier.prototype, name, {
        configurable: true,
        get(this: GroupSpecifier) {
          // Both a slot that was never set and one that was cleared with an empty text count as
          // false.
          return Boolean(this.__options[option]);
        },
        set(this: GroupSpecifier, value: unknown) {
          // A flag has no content, so routingEnabled is written as 0100: length 1, number 0.
          this.__options[option] = value ? toOption(option) : '';
        },
      });
  }
}
