// Certificates and the names in them. They stay empty, because no platform here can read certificates.
import { surfaceClass } from '../native/utils/surface';

/**
 * Used for toString below, which therefore returns null instead of a string.
 */
const nothing = [[], null] as const;
export const X500DistinguishedName = surfaceClass('flash.security::X500DistinguishedName', {
  fixed: {
    commonName: null,
    countryName: null,
    localityName: null,
    organizationalUnitName: null,
    organizationName: null,
    stateOrProvinceName: null,
  },
  idle: { toString: nothing },
});
/**
 * Issuer and subject are null too, not empty X500DistinguishedName objects, so code that reads a
 * name must check for null first. Only version has a value other than null, the number 0.
 */
export const X509Certificate = surfaceClass('flash.security::X509Certificate', {
  fixed: {
    encoded: null,
    issuer: null,
    issuerUniqueID: null,
    serialNumber: null,
    signatureAlgorithmOID: null,
    signatureAlgorithmParams: null,
    subject: null,
    subjectPublicKey: null,
    subjectPublicKeyAlgorithmOID: null,
    subjectUniqueID: null,
    validNotAfter: null,
    validNotBefore: null,
    version: 0,
  },
});
