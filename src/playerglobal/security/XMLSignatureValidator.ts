/*
 * Validates an XML signature in two stages: the crypt context checks the signature value over the
 * canonical SignedInfo, then the digests of the referenced data are compared here. Both verify()
 * and _verifySync() start with verifyCommon(), which fills the fields that the context's
 * verification receives, and end with validateReferences(), which settles the reference status.
 * While a check runs, m_isValidating is true, and the members that call throwIfValidating() refuse
 * to work. The context, canonicalizer, digest and transformer come from four construct members
 * that throw until a subclass provides them.
 */
import { ArgumentError, ASError, as, define, of, strict, toNumber, type uint } from '../../kernel/asc';
import { IllegalOperationError } from '../errors/errors';
import { Event } from '../events/Event';
import { EventDispatcher } from '../events/EventDispatcher';
import { ErrorEvent } from '../events/statusEvents';
import { addUnbacked } from '../native/utils/surface';
import { ByteArray } from '../utils/ByteArray';
import type { IDataInput } from '../utils/IDataInput';
import { Namespace } from '../xml/Namespace';
import { XML, type XMLList } from '../xml/XML';
import { AVMPlusDigest } from './AVMPlusDigest';
import { CryptContext } from './CryptContext';
import { ReferencesValidationSetting, SignatureStatus } from './enumerations';
import { IURIDereferencer } from './IURIDereferencer';
import type { XMLCanonicalizer } from './XMLCanonicalizer';
import type { XMLSignatureEnvelopedTransformer } from './XMLSignatureEnvelopedTransformer';

const { VALID, INVALID, UNKNOWN } = SignatureStatus;
/**
 * The signed data is only checked if the signer's identity has a sufficient status. The keys are the values of
 * `ReferencesValidationSetting`, the values are the sufficient statuses.
 */
const ACCEPTED: ReadonlyMap<string, readonly string[]> = new Map([
  [ReferencesValidationSetting.NEVER, []],
  [ReferencesValidationSetting.VALID_IDENTITY, [VALID]],
  [ReferencesValidationSetting.VALID_OR_UNKNOWN_IDENTITY, [VALID, UNKNOWN]],
]);
/**
 * Both texts replace whatever error occurs while key data is read, so callers see one message per
 * stage.
 */
const KEY_INFO = 'Encountered an error while parsing KeyInfo.X509Data ';
const SIGNER = "Encountered an error while parsing signer's certificate";

/**
 * The return type never lets this stand on the right of `??`, where it replaces a missing value
 * with an error.
 */
const fail = (message: string, id = 0): never => {
  throw new ASError(message, id);
};
/** Calls a function. If it throws an error, throws one with the given message instead. */
function withMessage<T>(message: string, step: () => T): T {
  try {
    return step();
  } catch {
    // The caught error is dropped together with its ID, so the new error has ID 0.
    return fail(message);
  }
}
const itemsOf = (list: XMLList): XML[] => of(list) as XML[];
const textsOf = (list: XMLList): string[] => itemsOf(list).map(String);
/**
 * Reads from the current position to the end and so uses up the input. A second call on the same
 * data would return an empty string.
 */
const readText = (data: IDataInput): string => data.readUTFBytes(data.bytesAvailable);
function toBytes(text: string): ByteArray {
  const bytes = new ByteArray();
  bytes.writeUTFBytes(text);
  // Writing leaves the position at the end. Without this reset, readText() would find no bytes
  // available.
  bytes.position = 0;
  return bytes;
}

/**
 * Would check the signature of an XML document, the identity of the signer and the signed data. This needs a native
 * library that web views don't have, so the constructor throws an error.
 */
export class XMLSignatureValidator extends EventDispatcher {
  static readonly isSupported = false;
  static readonly XML_DSIG_NS = new Namespace('http://www.w3.org/2000/09/xmldsig#');
  static readonly XML_XADES_NAMESPACE = 'http://uri.etsi.org/01903/v1.1.1#';
  static readonly XMLDIGESTMETHOD_SHA256 = 'http://www.w3.org/2001/04/xmlenc#sha256';
  static readonly XML_TRANSFORM_C14N = 'http://www.w3.org/TR/2001/REC-xml-c14n-20010315';
  static readonly XML_TRANSFORM_ENVELOPED_SIGNATURE = 'http://www.w3.org/2000/09/xmldsig#enveloped-signature';
  /**
   * The limit is inclusive: 20 transforms are processed, 21 raise an error.
   */
  static readonly MAX_NUM_TRANSFORMS: uint = 20;
  /**
   * The three error IDs mean an unknown setting (2004), a dereferencer that returned null (2007)
   * and a call during a running check (2037).
   */
  static readonly kInvalidParamError: uint = 2004;
  static readonly kNullPointerError: uint = 2007;
  static readonly kInvalidCallError: uint = 2037;
  static readonly VALID_IDENTITY = ReferencesValidationSetting.VALID_IDENTITY;
  static readonly VALID_OR_UNKNOWN_IDENTITY = ReferencesValidationSetting.VALID_OR_UNKNOWN_IDENTITY;
  static readonly NEVER = ReferencesValidationSetting.NEVER;

  /**
   * With `declare`, no own field is created that would hide the prototype's member. This is what
   * lets a subclass supply these functions on its own prototype.
   */
  declare readonly constructCryptContext: () => CryptContext;
  declare readonly constructXMLCanonicalizer: () => XMLCanonicalizer;
  declare readonly constructAVMPlusDigest: () => AVMPlusDigest;
  declare readonly constructEnvelopedTransformer: () => XMLSignatureEnvelopedTransformer;

  m_uriDereferencer: IURIDereferencer | null = null;
  m_isValidating = false;
  m_referencesValidationSetting: string = ReferencesValidationSetting.VALID_IDENTITY;
  readonly m_cryptContext: CryptContext;
  /**
   * Stays UNKNOWN until the digests have been checked, also when the signer's identity isn't
   * sufficient for checking them.
   */
  m_referenceStatus: string = UNKNOWN;
  m_signedDataString: string | null = null;
  m_sigValueString: string | null = null;
  /**
   * A time stamp counts only if its uri attribute equals one of these strings exactly, so
   * '#SignatureValue' doesn't match.
   */
  m_timestampUris: string[] = ['SignatureValue', '#PackageSignatureValue'];
  _ignoreCertTime = false;
  /**
   * Null until initStubProperties() is called. Getting or setting a stub property before that
   * throws an error.
   */
  stubProperties: Map<string | null, unknown> | null = null;
  constructor() {
    super();
    // Runs in the base constructor, so a subclass must provide the function on its prototype. Its
    // own instance fields don't exist yet at this point.
    this.m_cryptContext = this.constructCryptContext();
  }

  // settings

  get uriDereferencer(): IURIDereferencer | null {
    return this.m_uriDereferencer;
  }
  set uriDereferencer(value: IURIDereferencer | null) {
    const dereferencer = strict(value, IURIDereferencer);
    // Comes before the assignment, so a refused call leaves the previous dereferencer in place.
    this.throwIfValidating();
    this.m_uriDereferencer = dereferencer;
  }
  addCertificate(certificate: ByteArray, isTrusted: boolean): void {
    const bytes = strict(certificate, ByteArray);
    this.throwIfValidating();
    this.m_cryptContext.addChainBuildingCertRaw(bytes, Boolean(isTrusted));
  }
  get useSystemTrustStore(): boolean {
    return Boolean(this.m_cryptContext.getUseSystemTrustStore());
  }
  set useSystemTrustStore(value: boolean) {
    this.throwIfValidating();
    this.m_cryptContext.useSystemTrustStore(Boolean(value));
  }
  get revocationCheckSetting(): string | null {
    return as(this.m_cryptContext.getRevCheckSetting(), String);
  }
  set revocationCheckSetting(value: string | null) {
    const setting = as(value, String);
    this.throwIfValidating();
    this.m_cryptContext.setRevCheckSetting(setting);
  }
  get referencesValidationSetting(): string {
    return this.m_referencesValidationSetting;
  }
  set referencesValidationSetting(value: string) {
    const setting = as(value, String)!;
    this.throwIfValidating();
    // The keys of ACCEPTED double as the list of allowed settings. An unknown value throws before
    // anything has changed.
    if (!ACCEPTED.has(setting)) ASError.throwError(ArgumentError, XMLSignatureValidator.kInvalidParamError);
    // This setting also needs other rules in the context, so it goes through the method that
    // changes both. The other two only change the field.
    if (setting === ReferencesValidationSetting.VALID_OR_UNKNOWN_IDENTITY) this._setUseCodeSigningValidationRules();
    else this.m_referencesValidationSetting = setting;
  }
  _setUseCodeSigningValidationRules(): void {
    this.m_cryptContext.useCodeSigningValidationRules();
    this.m_referencesValidationSetting = ReferencesValidationSetting.VALID_OR_UNKNOWN_IDENTITY;
  }
  _setTimestampUris(uris: string[]): void {
    this.m_timestampUris = strict(uris, Array) as string[];
  }
  _addTimestampingRoot(certificate: ByteArray): void {
    this.m_cryptContext.addTimestampingRootRaw(certificate);
  }
  _setTimestampRevocationCheckSetting(value: string): void {
    const setting = as(value, String);
    this.throwIfValidating();
    this.m_cryptContext.setTimestampRevCheckSetting(setting);
  }
  getTimestampRevocationCheckSetting(): string | null {
    return as(this.m_cryptContext.getTimestampRevCheckSetting(), String);
  }
  _setIgnoreCertTime(value: boolean): void {
    this._ignoreCertTime = Boolean(value);
  }
  initStubProperties(): void {
    // Calling this again discards the properties that were set before.
    this.stubProperties = new Map();
  }
  setStubProperty(name: string, value: unknown): void {
    this.__stubs.set(as(name, String), value);
  }
  getStubProperty(name: string): unknown {
    return this.__stubs.get(as(name, String));
  }
  get __stubs(): Map<string | null, unknown> {
    return this.stubProperties ?? fail('There are no stub properties');
  }

  // results of a verification

  get referencesStatus(): string {
    this.throwIfValidating();
    return this.m_referenceStatus;
  }
  get digestStatus(): string {
    this.throwIfValidating();
    return this.cryptContextCodeToStatus(this.m_cryptContext.getDataTBVStatus());
  }
  get identityStatus(): string {
    this.throwIfValidating();
    return this.cryptContextCodeToStatus(this.m_cryptContext.getIDStatus());
  }
  /** VALID only if the signature, the signer's identity and the signed data were all checked and are valid. */
  get validityStatus(): string {
    this.throwIfValidating();
    // Wrong digests outweigh everything else, even a valid result from the context.
    if (this.m_referenceStatus === INVALID) return INVALID;
    const status = this.cryptContextCodeToStatus(this.m_cryptContext.getOverallStatus());
    // A valid signature is only as good as its references. If the setting is NEVER, the context
    // may report VALID, but the references stay UNKNOWN and so does the result.
    return status === VALID ? this.m_referenceStatus : status;
  }
  get signerTrustSettings(): unknown[] {
    this.throwIfValidating();
    return this.m_cryptContext.getSignerTrustSettings();
  }
  get signerExtendedKeyUsages(): unknown[] {
    this.throwIfValidating();
    return this.m_cryptContext.getSignerExtendedKeyUsages();
  }
  get signerCN(): unknown {
    return this.m_cryptContext.signerCN;
  }
  get signerDN(): unknown {
    return this.m_cryptContext.signerDN;
  }
  _getSignerValidEndTime(): unknown {
    return this.m_cryptContext.signerValidEnd;
  }
  _getVerificationTime(): unknown {
    return this.m_cryptContext.verificationTime;
  }
  _getSignerIDSummary(detail: uint): unknown {
    // The shift converts the number to an unsigned 32-bit integer, so -1 would become 4294967295.
    return this.m_cryptContext.getSignerIDSummary(toNumber(detail) >>> 0);
  }
  _guessSignerIDSummary(signature: XML, detail: uint): unknown {
    // Loads the certificates of this signature into the context first, because the summary is
    // taken from them. The signature itself isn't verified.
    this.readSigKeyInfo(signature);
    return this.m_cryptContext.getIDSummaryFromSigChain(toNumber(detail) >>> 0);
  }
  _getPublicKey(signature: XML): unknown {
    return withMessage(KEY_INFO, () =>
      this.m_cryptContext.getPublicKey(String(itemsOf(signature.KeyInfo.X509Data.X509Certificate)[0])),
    );
  }
  getCryptContext(): CryptContext {
    return this.m_cryptContext;
  }
  /**
   * Maps a numeric code of the context to a SignatureStatus. Codes other than the two known ones
   * count as UNKNOWN, never as VALID.
   */
  cryptContextCodeToStatus(code: unknown): string {
    const status = toNumber(code) >>> 0;
    if (status === CryptContext.STATUS_VALID) return VALID;
    return status === CryptContext.STATUS_INVALID ? INVALID : UNKNOWN;
  }
  throwIfValidating(): void {
    if (this.m_isValidating) ASError.throwError(IllegalOperationError, XMLSignatureValidator.kInvalidCallError);
  }

  // methods that verify a signature

  /** Starts to check a signature. Dispatches "complete" or "error" at the end. */
  verify(signature: XML): void {
    const element = strict(signature, XML)!;
    const context = this.m_cryptContext;
    // Must run once for each started check. If the listeners stayed on the context, the next check
    // would report its result twice.
    const end = (): void => {
      context.removeEventListener(Event.COMPLETE, onComplete);
      context.removeEventListener(ErrorEvent.ERROR, onError);
      this.m_isValidating = false;
    };
    const onComplete = (): void => {
      // "complete" only means that the check ran to its end. A wrong digest also leads here, and
      // listeners must read the status properties to learn the outcome.
      let result = new Event(Event.COMPLETE);
      try {
        // The context has finished by now, so its identity status is available to decide whether
        // the digests are checked.
        this.validateReferences(element);
      } catch (e) {
        // The error can't reach the caller of verify(), which has returned, so it becomes an
        // event. An error without an ID gets 0.
        const { message, errorID = 0 } = e as ASError;
        result = new ErrorEvent(ErrorEvent.ERROR, false, false, message, errorID);
      }
      // Comes before the dispatch, so that listeners can read the statuses or start the next
      // check. Otherwise both would throw error 2037.
      end();
      this.dispatchEvent(result);
    };
    const onError = (event: ErrorEvent): void => {
      end();
      // Passes on a copy, so listeners of this validator get an event of their own rather than the
      // one the context is dispatching.
      this.dispatchEvent(event.clone());
    };
    // outside of `try`, because the code in `catch` would end the check that is already running
    this.throwIfValidating();
    try {
      this.verifyCommon(element);
      // The listeners are added before the verification starts, so an event that the context
      // dispatches at once isn't missed.
      context.addEventListener(Event.COMPLETE, onComplete);
      context.addEventListener(ErrorEvent.ERROR, onError);
      context.VerifySigASync(this.m_sigValueString, this.m_signedDataString, this._ignoreCertTime);
    } catch (e) {
      // Covers errors thrown before the verification is under way, such as an unsupported
      // canonicalization method. Without it the validator would stay locked. Removing listeners
      // that weren't added yet does no harm.
      end();
      throw e;
    }
  }
  /**
   * Does the same work as verify() in one call. Errors go to the caller and no event is
   * dispatched.
   */
  _verifySync(signature: XML): void {
    // Must stay outside the `try`, because `finally` would clear the flag of a check that is
    // already running.
    this.throwIfValidating();
    try {
      this.verifyCommon(signature);
      this.m_cryptContext.VerifySigSync(this.m_sigValueString, this.m_signedDataString, this._ignoreCertTime);
      this.validateReferences(signature);
    } finally {
      this.m_isValidating = false;
    }
  }
  /**
   * Prepares everything that the context needs for either way of verifying. It sets m_isValidating
   * but never clears it, so each caller must do that, also after an error.
   */
  verifyCommon(signature: XML): void {
    this.throwIfValidating();
    this.m_isValidating = true;
    // Discards the result of an earlier check, which would otherwise remain if this one stops
    // before the digests.
    this.m_referenceStatus = UNKNOWN;
    const signedInfo = new XML(signature.SignedInfo);
    const method = String(signedInfo.CanonicalizationMethod['@Algorithm']);
    // The comparison is exact, so the variant that ends in "#WithComments" is rejected too.
    if (method !== XMLSignatureValidator.XML_TRANSFORM_C14N) fail(`Unsupported canonicalization method: ${method}`);
    this.readSigKeyInfo(signature);
    // The signature value was computed over the canonical text of SignedInfo, so this string must
    // be built the same way, byte for byte.
    this.m_signedDataString = this.constructXMLCanonicalizer().CanonicalizeXML(signedInfo);
    this.m_sigValueString = String(signature.SignatureValue);
    this.verifyTimestamp(signature);
  }
  /**
   * Hands the certificates and revocation lists of the signature to the context and then selects
   * the signer. The order matters for a signer given by name, whose certificate is among those
   * added first.
   */
  readSigKeyInfo(signature: XML): void {
    const context = this.m_cryptContext;
    const { X509Data: data } = signature.KeyInfo;
    const certificates = withMessage(KEY_INFO, () => {
      const texts = textsOf(data.X509Certificate);
      // The flag is the one that addCertificate() calls isTrusted. Certificates that arrive inside
      // the signature are added with false, so a signature can't vouch for itself.
      for (const certificate of texts) context.addChainBuildingCertBase64(certificate, false);
      for (const list of textsOf(data.X509CRL)) context.addCRLRevEvidenceBase64(list);
      return texts;
    });
    withMessage(SIGNER, () => {
      // At least one certificate is required, even if the signer is then selected by name. The
      // first one is the signer if there is no X509SubjectName.
      const certificate = certificates[0] ?? fail(SIGNER);
      const [name] = textsOf(data.X509SubjectName);
      if (name === undefined) context.setSignerCert(certificate);
      else context.setSignerCertDN(name);
    });
  }
  /** Verifies the time stamps of the signature, until one of them proves the time of signing (`verificationTime`). */
  verifyTimestamp(signature: XML): void {
    const [value] = itemsOf(signature.SignatureValue);
    // Without a signature value there is nothing that a time stamp could refer to.
    if (!value) return;
    // The stamped data is the whole element with its tags, for example
    // <SignatureValue>sig</SignatureValue>, and not just its text.
    const stamped = value.toXMLString();
    const { UnsignedSignatureProperties: properties } = signature.Object.QualifyingProperties.UnsignedProperties;
    for (const info of itemsOf(properties.SignatureTimeStamp.HashDataInfo)) {
      const tokens = textsOf(info.EncapsulatedTimeStamp);
      // Skips entries with no token, with several tokens, or for a URI that isn't in the list.
      // These aren't errors.
      if (tokens.length !== 1 || !this.m_timestampUris.includes(String(info['@uri']))) continue;
      // Each entry gets new bytes, because reading them for one entry moves the position to the
      // end.
      const data = this.applyTransforms(toBytes(stamped), info.Transforms.Transform, signature);
      this.m_cryptContext.verifyTimestamp(tokens[0], readText(data), this._ignoreCertTime);
      // The value 0 means that no time has been proven yet, so the next entry is tried.
      if (this.m_cryptContext.verificationTime !== 0) return;
    }
  }
  /** Converts data by several transforms. Each receives the result of the previous one. */
  applyTransforms(
    data: IDataInput,
    transforms: XMLList,
    signature: XML,
    canonicalizer: XMLCanonicalizer | null = null,
  ): IDataInput {
    const algorithms = itemsOf(transforms).map((transform) => String(transform['@Algorithm']));
    if (algorithms.length > XMLSignatureValidator.MAX_NUM_TRANSFORMS) fail('too many transforms to process');
    // Without transforms the data is returned as it is. It need not be XML and is never converted
    // to text here.
    if (!algorithms.length) return data;
    // verifyReferences() passes one canonicalizer for all its references. Other callers get a new
    // one, but only if there are transforms.
    const writer = canonicalizer ?? this.constructXMLCanonicalizer();
    // For <d><Signature/><x/></d>, the enveloped transform removes the signature and gives
    // <d><x></x></d>, and a following C14N step leaves that unchanged.
    return algorithms.reduce((input, algorithm) => {
      const isEnveloped = algorithm === XMLSignatureValidator.XML_TRANSFORM_ENVELOPED_SIGNATURE;
      if (!isEnveloped && algorithm !== XMLSignatureValidator.XML_TRANSFORM_C14N)
        fail(`unsupported XML transform: ${algorithm}`);
      const document = new XML(readText(input));
      const signed = isEnveloped ? this.constructEnvelopedTransformer().transform(signature, document) : document;
      // Both kinds of transform end with canonical text. It is returned as bytes at position 0,
      // ready for the next step or the digest.
      return toBytes(writer.CanonicalizeXML(signed));
    }, data);
  }
  /** Returns true if there is signed data and all of it has the digests that the signature contains. */
  verifyReferences(signature: XML): boolean {
    const references = itemsOf(signature.SignedInfo.Reference);
    this.m_referenceStatus = UNKNOWN;
    const canonicalizer = this.constructXMLCanonicalizer();
    // A signature without references signs no data, so it must not count as valid.
    let isValid = references.length > 0;
    // A wrong digest doesn't end the loop. The remaining references are still loaded, and an error
    // in one of them is still reported.
    for (const reference of references) {
      const digest = this.constructAVMPlusDigest();
      const method = String(reference.DigestMethod['@Algorithm']);
      // Checked before the data is requested, so the dereferencer isn't called for a digest that
      // can't be computed.
      if (method !== XMLSignatureValidator.XMLDIGESTMETHOD_SHA256) fail(`unsupported XML Digest algorithm: ${method}`);
      digest.Init(AVMPlusDigest.DIGESTMETHOD_SHA256);
      const source = this.m_uriDereferencer ?? fail('There is no dereferencer');
      const data = source.dereference(String(reference['@URI']));
      if (!data) fail('IURIDereferencer.dereference() returned null', XMLSignatureValidator.kNullPointerError);
      digest.Update(this.applyTransforms(data!, reference.Transforms.Transform, signature, canonicalizer));
      // FinishDigest() returns 0 if the computed digest equals the expected one.
      if (digest.FinishDigest(String(reference.DigestValue)) !== 0) isValid = false;
    }
    return isValid;
  }
  validateReferences(signature: XML): void {
    const identity = this.cryptContextCodeToStatus(this.m_cryptContext.getIDStatus());
    // Returning here keeps the UNKNOWN set by verifyCommon(). For NEVER the list is empty, so this
    // happens with every identity.
    if (!ACCEPTED.get(this.m_referencesValidationSetting)?.includes(identity)) return;
    let isValid = false;
    try {
      isValid = this.verifyReferences(signature);
    } finally {
      // Runs after errors too: isValid is still false then, so the status becomes INVALID while
      // the error goes on to the caller.
      this.m_referenceStatus = isValid ? VALID : INVALID;
    }
  }
  static {
    // Reading one of these members throws until a subclass provides it. The constructor reads the
    // first, so this class can't be instantiated by itself.
    addUnbacked(XMLSignatureValidator.prototype, {
      failing: [
        'constructCryptContext',
        'constructXMLCanonicalizer',
        'constructAVMPlusDigest',
        'constructEnvelopedTransformer',
      ],
    });
    define(this, 'flash.security::XMLSignatureValidator');
  }
}
