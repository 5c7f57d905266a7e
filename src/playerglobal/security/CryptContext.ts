/*
 * Provides the interface of a signature checker whose real work belongs to native functions that
 * throw here. The static block builds most methods from tables: the names in `LOGGED` become
 * methods that convert their arguments and call their native counterpart, and those in `NATIVE`
 * fail directly. The written methods interpret native results or load data for the native side.
 * Downloads come in two forms: the asynchronous one hands its data over in event listeners, and
 * the synchronous one returns it, which requires the request to be marked before it is loaded.
 */
import { as, define, strict, toNumber, type uint } from '../../kernel/asc';
import { Event } from '../events/Event';
import { EventDispatcher } from '../events/EventDispatcher';
import { IOErrorEvent, SecurityErrorEvent } from '../events/statusEvents';
import { addUnbacked } from '../native/utils/surface';
import { URLRequest } from '../net/URLRequest';
import { URLRequestHeader } from '../net/URLRequestHeader';
import { URLRequestMethod } from '../net/URLRequestMethod';
import { URLStream } from '../net/URLStream';
import { ByteArray } from '../utils/ByteArray';
import { SignerTrustSettings } from './enumerations';
import { callWithErrorLog } from './errorLog';

const text = (value: unknown): string | null => as(value, String);
/**
 * Unlike `text`, this checks the class of the value and doesn't turn other values into a
 * `ByteArray`.
 */
const bytes = (value: unknown): ByteArray | null => strict(value, ByteArray);
/**
 * Methods that call a native function with an "i" in front of their name, such as `iVerifySigSync`, and throw an error
 * if the function has logged one. The values are converters for their arguments.
 */
const LOGGED = {
  VerifySigASync: [text, text, Boolean],
  VerifySigSync: [text, text, Boolean],
  setSignerCert: [text],
  setSignerCertDN: [text],
  addChainBuildingCertBase64: [text, Boolean],
  addChainBuildingCertRaw: [bytes, Boolean],
  addTimestampingRootRaw: [bytes],
  addCRLRevEvidenceBase64: [text],
  addCRLRevEvidenceRaw: [bytes],
} as const;
/**
 * The static block defines these names as failing members, and the interface below takes its types
 * from the same list, so a new name needs to be added only here.
 */
const NATIVE = [
  'verifyTimestamp',
  'HasValidVerifySession',
  'getDataTBVStatus',
  'getIDStatus',
  'getOverallStatus',
  'useSystemTrustStore',
  'getUseSystemTrustStore',
  'setRevCheckSetting',
  'getRevCheckSetting',
  'setTimestampRevCheckSetting',
  'getTimestampRevCheckSetting',
  'useCodeSigningValidationRules',
  'getSignerTrustFlags',
  'getPublicKey',
  'getSignerIDSummary',
  'getIDSummaryFromSigChain',
  'getLastError',
  'clearErrorLog',
  'getSignerExtendedKeyUsagesInternal',
  'returnDownloadDataToTransportLayer',
] as const;
/**
 * These are properties and not methods: reading them gives undefined instead of throwing an error.
 */
const PROPERTIES = ['signerCN', 'signerDN', 'signerValidEnd', 'verificationTime'] as const;
type LoggedName = keyof typeof LOGGED;
type Operations<N extends string> = Readonly<Record<N, (...values: unknown[]) => unknown>>;

/**
 * Merges with the class of the same name and tells the type checker about the members that the
 * static block adds at run time. For each name in `LOGGED` there are two: the public method and
 * the native function with the "i".
 */
export interface CryptContext
  extends Operations<LoggedName | `i${LoggedName}` | (typeof NATIVE)[number]>,
    Readonly<Record<(typeof PROPERTIES)[number], unknown>> {}
/** Would check signatures with a native library, and load the certificates for it. Web views have no such library. */
export class CryptContext extends EventDispatcher {
  static readonly STATUS_VALID: uint = 0;
  static readonly STATUS_INVALID: uint = 1;
  static readonly STATUS_UNKNOWN: uint = 2;
  static readonly STATUS_TROUBLE: uint = 3;
  static readonly REVCHECK_NEVER: uint = 0;
  static readonly REVCHECK_BEST_EFFORT: uint = 1;
  static readonly REVCHECK_REQUIRED_IF_AVAILABLE: uint = 2;
  static readonly REVCHECK_ALWAYSREQUIRED: uint = 3;
  /**
   * Each flag is a separate bit, so one number can hold several of them.
   */
  static readonly TRUSTFLAG_SIGNING: uint = 1;
  static readonly TRUSTFLAG_PLAYLISTSIGNING: uint = 16;
  static readonly TRUSTFLAG_CODESIGNING: uint = 256;
  /**
   * `declare` creates no field. The static block adds the function to the class itself.
   */
  declare static readonly setSynchronousFlag: (request: URLRequest) => void;

  getSignerTrustSettings(): string[] {
    // The status is requested only if there is a valid session. Without a session, or with a
    // status other than valid, no trust is reported.
    if (!this.HasValidVerifySession() || this.getOverallStatus() !== CryptContext.STATUS_VALID) return [];
    const flags = toNumber(this.getSignerTrustFlags());
    const settings: [flag: uint, setting: string][] = [
      [CryptContext.TRUSTFLAG_SIGNING, SignerTrustSettings.SIGNING],
      [CryptContext.TRUSTFLAG_PLAYLISTSIGNING, SignerTrustSettings.PLAYLIST_SIGNING],
      [CryptContext.TRUSTFLAG_CODESIGNING, SignerTrustSettings.CODE_SIGNING],
    ];
    // Keeps the settings whose bit is set, in the order of the table: 257 is 256 + 1 and gives the
    // settings for signing and code signing.
    return settings.filter(([flag]) => flags & flag).map(([, setting]) => setting);
  }
  getSignerExtendedKeyUsages(): unknown[] {
    const usages: unknown[] = [];
    // The native function returns its results by filling the array that it is given.
    this.getSignerExtendedKeyUsagesInternal(usages);
    return usages;
  }

  sendDownloadRequestASync(url: string): void {
    this.__load(new URLRequest(url));
  }
  postAndReceiveASync(url: string, contentType: string, data: ByteArray): void {
    this.__load(toPost(url, contentType, data));
  }
  /**
   * Either outcome ends in `returnDownloadDataToTransportLayer`, with the data on success and null
   * on an error. The listeners are added before `load`, so that no event can be missed.
   */
  __load(request: URLRequest): void {
    const stream = new URLStream();
    stream.addEventListener(Event.COMPLETE, this.onAsyncDownloadComplete);
    stream.addEventListener(IOErrorEvent.IO_ERROR, this.onAsyncDownloadError);
    stream.addEventListener(SecurityErrorEvent.SECURITY_ERROR, this.onAsyncDownloadError);
    stream.load(request);
  }
  onAsyncDownloadComplete(event: Event): void {
    this.returnDownloadDataToTransportLayer(readAll(event.target as URLStream));
  }
  onAsyncDownloadError(_event: Event): void {
    this.returnDownloadDataToTransportLayer(null);
  }

  sendDownloadRequestSync(url: string): ByteArray {
    return this.__loadSync(new URLRequest(url));
  }
  postAndReceiveSync(url: string, contentType: string, data: ByteArray): ByteArray {
    return this.__loadSync(toPost(url, contentType, data));
  }
  __loadSync(request: URLRequest): ByteArray {
    // This must come before `load`, because the data is read immediately afterwards, without
    // waiting for an event. The function is a failing member here, so the method throws before a
    // request is made.
    CryptContext.setSynchronousFlag(request);
    const stream = new URLStream();
    stream.addEventListener(IOErrorEvent.IO_ERROR, this.onSyncDownloadError);
    stream.addEventListener(SecurityErrorEvent.SECURITY_ERROR, this.onSyncDownloadError);
    stream.load(request);
    // Also runs after a failed download, and then returns the bytes that arrived, possibly none.
    return readAll(stream);
  }
  /** Does nothing, so that the data that was received before the error is used. */
  onSyncDownloadError(_event: Event): void {}
  static {
    const names = Object.keys(LOGGED) as LoggedName[];
    // `setSynchronousFlag` is static and goes on the class, while the other members go on the
    // prototype, where all instances share them.
    addUnbacked(CryptContext, { failing: ['setSynchronousFlag'] });
    addUnbacked(CryptContext.prototype, {
      absent: PROPERTIES,
      failing: [...NATIVE, ...names.map((name) => `i${name}`)],
    });
    for (const name of names)
      Object.defineProperty(CryptContext.prototype, name, {
        configurable: true,
        writable: true,
        // A normal function, because `this` must be the context on which the method is called. The
        // native result is dropped.
        value(this: CryptContext, ...given: unknown[]): void {
          // Goes through the converters and not the given arguments, so extra arguments are
          // ignored and missing ones are converted from undefined.
          // `addChainBuildingCertBase64('a')` therefore passes false as its second value.
          const values = LOGGED[name].map((convert, i) => convert(given[i]));
          // The native function is looked up inside the callback, so even the error thrown by
          // reading it occurs within `callWithErrorLog`.
          callWithErrorLog(this, () => this[`i${name}`](...values));
        },
      });
    define(this, 'flash.security::CryptContext');
  }
}

/**
 * Both forms of posting share this function, so they send the same request. The data must be a
 * `ByteArray`; it isn't converted from other types.
 */
function toPost(url: string, contentType: string, data: ByteArray): URLRequest {
  const request = new URLRequest(url);
  request.method = URLRequestMethod.POST;
  request.data = strict(data, ByteArray);
  request.requestHeaders = [new URLRequestHeader('Content-Type', contentType)];
  return request;
}
function readAll(stream: URLStream): ByteArray {
  const data = new ByteArray();
  // Without an offset and a length, `readBytes` copies all bytes that are available at this
  // moment, so it must be called only once loading has ended.
  stream.readBytes(data);
  return data;
}
