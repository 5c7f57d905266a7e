/*
 * Tests the signature classes with fakes in place of the native library. Context, Digest and
 * Validator supply the missing functions, Documents plays the dereferencer, and small functions
 * build signatures as XML text. The fake context never finishes a verification by itself, so tests
 * dispatch "complete" on it to run the digest stage. Calls of the fake native functions are
 * collected in the shared array `said`.
 */
import assert from 'node:assert/strict';
import { createHash } from 'node:crypto';
import { test } from 'node:test';
import { back } from '../../../tools/testing/fakes/back';
import { define } from '../../kernel/asc';
import { Event } from '../events/Event';
import type { ErrorEvent } from '../events/statusEvents';
import { ByteArray } from '../utils/ByteArray';
import type { IDataInput } from '../utils/IDataInput';
import { XML, XMLList } from '../xml/XML';
import { AVMPlusDigest } from './AVMPlusDigest';
import { CryptContext } from './CryptContext';
import { X500DistinguishedName, X509Certificate } from './certificates';
import { IURIDereferencer } from './IURIDereferencer';
import { XMLCanonicalizer } from './XMLCanonicalizer';
import { XMLSignatureEnvelopedTransformer } from './XMLSignatureEnvelopedTransformer';
import { XMLSignatureValidator } from './XMLSignatureValidator';

const { XML_TRANSFORM_C14N: C14N, XML_TRANSFORM_ENVELOPED_SIGNATURE: ENVELOPED } = XMLSignatureValidator;
const SHA256 = XMLSignatureValidator.XMLDIGESTMETHOD_SHA256;

test('without a native library, methods check their arguments and then throw', () => {
  assert.equal(XMLSignatureValidator.isSupported, false);
  const context = new CryptContext();
  const digest = new AVMPlusDigest();
  for (const call of [
    () => new XMLSignatureValidator(),
    () => context.setSignerCert('x'),
    () => context.getSignerTrustSettings(),
    () => context.sendDownloadRequestSync('x'),
    () => digest.Init(1),
    () => digest.FinishDigest('x'),
  ])
    assert.throws(call, TypeError, String(call));
  // The argument is checked before the native function is needed, so this message appears instead
  // of the TypeError that Init(1) causes.
  assert.throws(() => digest.Init(-1), { message: 'Unrecognized digest method' });
  assert.equal(context.signerCN, undefined);
  assert.deepEqual([Reflect.get(new X509Certificate(), 'version'), new X500DistinguishedName().toString()], [0, null]);
});

test('empty elements get an end tag, and nothing else changes', () => {
  const writer = new XMLCanonicalizer();
  // The less obvious cases are a "/>" inside a quoted attribute, which must not end the tag, a
  // space before the slash, which is kept, and tags within comments and CDATA, which aren't
  // elements.
  const cases = [
    ['<a/>', '<a></a>'],
    ['<a b="1"/><c/>', '<a b="1"></a><c></c>'],
    ['<a />', '<a ></a>'],
    ['<a\n b="x>/>"/>', '<a\n b="x>/>"></a>'],
    ['<a>(x</a><b/>', '<a>(x</a><b></b>'],
    ['<!-- <a/> --><![CDATA[<b/>]]>&lt;c/&gt;', '<!-- <a/> --><![CDATA[<b/>]]>&lt;c/&gt;'],
  ];
  for (const [from, to] of cases) assert.equal(writer.CanonicalizeString(from!), to);
  assert.equal(writer.CanonicalizeXMLList(new XMLList('<a><b/></a>')), '<a><b></b></a>');
  // CanonicalizeXML() reads c14nTransform, which has no implementation here, while the other two
  // methods only expand tags.
  assert.throws(() => writer.CanonicalizeXML(new XML('<a/>')), TypeError);
  // The call above threw while pretty printing was off, so this shows that the setting is restored
  // after an error.
  assert.equal(XML.prettyPrinting, true);
});

test('a signature is removed from a copy of its document', () => {
  const document = new XML('<d><Signature id="1"/><x><Signature id="1"/></x><Signature id="2"/></d>');
  // Line breaks and indentation before tags are removed, so the comparisons don't depend on pretty
  // printing.
  const transform = (signature: string) =>
    new XMLSignatureEnvelopedTransformer().transform(new XML(signature), document).toXMLString().replace(/\s+</g, '<');
  // Each signature equal to the given one is removed, at both depths. The one with another id
  // stays.
  assert.equal(transform('<Signature id="1"/>'), '<d><x/><Signature id="2"/></d>');
  // No signature equals this one without an id, so the copy is the same as the document.
  assert.equal(transform('<Signature/>'), document.toXMLString().replace(/\s+</g, '<'));
  // Counts only the direct children, ids 1 and 2. Both are still there, because the transformer
  // works on a copy.
  assert.equal(document.Signature.length(), 2);
  assert.throws(() => new XMLSignatureEnvelopedTransformer().transform(null!, new XML('<d/>')), { id: 2007 });
});

/** The calls of native functions, each with its name and arguments. */
const said: unknown[][] = [];
/**
 * Makes a function that records its name and arguments and returns undefined, so it only suits
 * functions whose result isn't used.
 */
const tell =
  (name: string) =>
  (...values: unknown[]) =>
    void said.push([name, ...values]);
/** Replaces the native functions: every signature is valid. */
class Context extends CryptContext {
  /**
   * The code that the context reports for the signer's identity: 0 is read as valid, 2 as unknown.
   */
  identity = 0;
  static {
    // The verification is only recorded and has no result of its own, which leaves the check
    // running until a test dispatches an event.
    const told = ['iVerifySigASync', 'isetSignerCert', 'isetSignerCertDN', 'iaddChainBuildingCertBase64'];
    back(Context.prototype, {
      ...Object.fromEntries([...told, 'verifyTimestamp'].map((name) => [name, tell(name)])),
      clearErrorLog() {},
      // Null means that the error log is empty, which callWithErrorLog() takes as success.
      getLastError: () => null,
      verificationTime: 0,
      getOverallStatus: () => 0,
      getIDStatus() {
        return this.identity;
      },
    });
    define(this, 'security.test::Context');
  }
}
/**
 * Computes real SHA-256 digests with Node, so the tests compare actual values. One instance serves
 * one reference, since Update() replaces the text.
 */
class Digest extends AVMPlusDigest {
  text = '';
  override Init(): void {}
  override Update(data: IDataInput): number {
    this.text = data.readUTFBytes(data.bytesAvailable);
    return 0;
  }
  override FinishDigest(expected: string): number {
    // Returns 0 for equal digests and 1 otherwise, as verifyReferences() expects.
    return Number(sha256(this.text) !== expected);
  }
}
const sha256 = (text: string) => createHash('sha256').update(text).digest('base64');
class Validator extends XMLSignatureValidator {
  readonly results: string[] = [];
  static {
    // The functions must be on the prototype, because the base constructor already calls
    // constructCryptContext().
    back(Validator.prototype, {
      constructCryptContext: () => new Context(),
      constructAVMPlusDigest: () => new Digest(),
      constructEnvelopedTransformer: () => new XMLSignatureEnvelopedTransformer(),
      constructXMLCanonicalizer: () =>
        back(new XMLCanonicalizer(), {
          // Only expands empty tags, which is enough for documents without other differences. It
          // is a method and not an arrow function because it needs `this`.
          c14nTransform(text: string) {
            return this.expandEmptyXMLTags(text);
          },
        }),
    });
    define(this, 'security.test::Validator');
  }
}
class Documents {
  /**
   * Records the requested URIs, so that a test can show that nothing was loaded.
   */
  asked: string[] = [];
  constructor(readonly text: string | null) {}
  dereference(uri: string): IDataInput | null {
    this.asked.push(uri);
    if (this.text === null) return null;
    const bytes = new ByteArray();
    bytes.writeUTFBytes(this.text);
    bytes.position = 0;
    return bytes;
  }
  static {
    // Declares the interface at run time, because the setter of uriDereferencer checks the type of
    // its value.
    define(this, 'security.test::Documents', { implements: [IURIDereferencer] });
  }
}
const transforms = (...algorithms: string[]) =>
  `<Transforms>${algorithms.map((a) => `<Transform Algorithm="${a}"/>`).join('')}</Transforms>`;
const reference = (digest: string, inner = '', method = SHA256) =>
  `<Reference URI="a">${inner}<DigestMethod Algorithm="${method}"/><DigestValue>${digest}</DigestValue></Reference>`;
/**
 * Builds a complete signature with one certificate and the signature value "sig". Neither is real,
 * which is enough because the fake context accepts everything.
 */
const signature = (references: string, method = C14N, others = '') =>
  new XML(`<Signature><SignedInfo><CanonicalizationMethod Algorithm="${method}"/>${references}</SignedInfo>
    <SignatureValue>sig</SignatureValue><KeyInfo><X509Data><X509Certificate>cert</X509Certificate></X509Data></KeyInfo>
    ${others}</Signature>`);
function start(documents: Documents, setting = 'validIdentity'): Validator {
  const validator = new Validator();
  validator.uriDereferencer = documents;
  validator.referencesValidationSetting = setting;
  const keep = (e: unknown) => {
    // A plain "complete" event has no text, so its entry has two spaces, as in "complete  0".
    const { type, text = '', errorID = 0 } = e as Partial<ErrorEvent>;
    validator.results.push([type, text, errorID].join(' ').trim());
  };
  validator.addEventListener('complete', keep);
  validator.addEventListener('error', keep);
  return validator;
}
function verify(signed: XML, documents: Documents, setting?: string): Validator {
  const validator = start(documents, setting);
  validator.verify(signed);
  // The check is still running here, because the fake context hasn't reported anything.
  assert.throws(() => validator.digestStatus, { errorID: 2037 });
  // The second call must fail without ending the first check, which the next assertion confirms.
  assert.throws(() => validator.verify(signed), { errorID: 2037 });
  assert.equal(validator.m_isValidating, true);
  // Stands in for the end of the native verification and triggers the digest checks within this
  // call.
  validator.getCryptContext().dispatchEvent(new Event('complete'));
  return validator;
}

test('signed data is checked by its digests', () => {
  const good = reference(sha256('data'));
  // The first transform turns <a/> into <a></a> and the others leave that unchanged, so one digest
  // fits any number of transforms above zero. With 20 the limit is reached, with 21 exceeded.
  const many = (n: number) => reference(sha256('<a></a>'), transforms(...Array(n).fill(C14N)));
  // A wrong digest still gives "complete", and only the status shows it. Missing data and bad
  // transforms give "error", and the status is invalid as well.
  const cases: [references: string, text: string | null, results: string[], status: string][] = [
    [good, 'data', ['complete  0'], 'valid'],
    [good + reference('other'), 'data', ['complete  0'], 'invalid'],
    ['', 'data', ['complete  0'], 'invalid'],
    [good, null, ['error IURIDereferencer.dereference() returned null 2007'], 'invalid'],
    [many(20), '<a/>', ['complete  0'], 'valid'],
    [many(21), '<a/>', ['error too many transforms to process 0'], 'invalid'],
    [reference('', transforms('x')), '<a/>', ['error unsupported XML transform: x 0'], 'invalid'],
  ];
  for (const [references, text, results, status] of cases) {
    const validator = verify(signature(references), new Documents(text));
    assert.deepEqual([validator.results, validator.referencesStatus], [results, status]);
    assert.equal(validator.validityStatus, status);
  }
  const foreign = new Documents('data');
  assert.equal(
    verify(signature(reference('', '', 'sha1')), foreign).results[0],
    'error unsupported XML Digest algorithm: sha1 0',
  );
  // The digest method is rejected before any data is requested.
  assert.deepEqual(foreign.asked, []);

  const signed = signature(reference(sha256('<d><x></x></d>'), transforms(ENVELOPED, C14N)));
  // The document contains the signature itself. Once that is removed, <d><x/></d> remains, whose
  // canonical form <d><x></x></d> is what the digest was made from.
  const enclosing = new Documents(`<d>${signed.toXMLString()}<x/></d>`);
  assert.equal(verify(signed, enclosing).referencesStatus, 'valid');
  // The context reports a valid signature, but with "never" the digests aren't checked, so the
  // overall status can't be valid.
  assert.equal(verify(signature(good), new Documents('data'), 'never').validityStatus, 'unknown');
});

test('a validator can verify several times, and rejects unsupported signatures and settings', () => {
  const validator = start(new Documents('data'));
  const signed = signature(reference(sha256('data')));
  for (const n of [1, 2]) {
    validator.verify(signed);
    validator.getCryptContext().dispatchEvent(new Event('complete'));
    // Exactly one more result per round shows that the listeners of the previous check were
    // removed from the context.
    assert.equal(validator.results.length, n);
  }
  assert.throws(() => validator.verify(signature('', `${C14N}#WithComments`)), {
    message: `Unsupported canonicalization method: ${C14N}#WithComments`,
  });
  // The error was thrown by verify() itself, and the validator must be free for the next check
  // afterwards.
  assert.equal(validator.m_isValidating, false);
  // Replaces the certificate with a subject name. A name alone isn't sufficient, because there is
  // no certificate that it could select.
  const named = new XML(
    String(signed.toXMLString()).replace(
      /<X509Certificate>.*<\/X509Certificate>/,
      '<X509SubjectName>n</X509SubjectName>',
    ),
  );
  assert.throws(() => validator.verify(named), { message: "Encountered an error while parsing signer's certificate" });
  assert.throws(
    () => {
      validator.referencesValidationSetting = 'validOrUnknown';
    },
    { errorID: 2004 },
  );
  // With an unknown identity and the setting "validIdentity", the digest isn't compared although
  // it would match, so the status stays unknown.
  (validator.getCryptContext() as Context).identity = 2;
  validator.verify(signed);
  validator.getCryptContext().dispatchEvent(new Event('complete'));
  assert.equal(validator.referencesStatus, 'unknown');
});

test('only the time stamps of the signature value are verified', () => {
  const stamp = (uri: string, ...tokens: string[]) =>
    `<HashDataInfo uri="${uri}">${tokens.map((t) => `<EncapsulatedTimeStamp>${t}</EncapsulatedTimeStamp>`).join('')}</HashDataInfo>`;
  // The first entry has a URI that isn't in the list and the second has two tokens, so both are
  // skipped. Only "d" and "e" remain.
  const stamps = [
    stamp('#SignatureValue', 'a'),
    stamp('SignatureValue', 'b', 'c'),
    stamp('SignatureValue', 'd'),
    stamp('#PackageSignatureValue', 'e'),
  ];
  const nest = [
    'Object',
    'QualifyingProperties',
    'UnsignedProperties',
    'UnsignedSignatureProperties',
    'SignatureTimeStamp',
  ];
  // Wraps from the last name to the first, so Object becomes the outermost element.
  const others = nest.reduceRight((inner, name) => `<${name}>${inner}</${name}>`, stamps.join(''));
  // The array is shared by all tests, and the earlier ones have recorded calls too.
  said.length = 0;
  // No "complete" is needed, because time stamps are verified before the context starts on the
  // signature.
  start(new Documents('')).verify(signature('', C14N, others));
  const value = '<SignatureValue>sig</SignatureValue>';
  // Both stamps are tried because the fake verificationTime stays 0. A proven time would have
  // ended the search after "d".
  assert.deepEqual(
    said.filter(([name]) => name === 'verifyTimestamp'),
    [
      ['verifyTimestamp', 'd', value, false],
      ['verifyTimestamp', 'e', value, false],
    ],
  );
  assert.deepEqual(
    said.filter(([name]) => name === 'isetSignerCert'),
    [['isetSignerCert', 'cert']],
  );
});
