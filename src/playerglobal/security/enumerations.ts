/*
 * Defines sets of string constants for signatures and certificates. XMLSignatureValidator reports
 * its results as SignatureStatus values and uses a ReferencesValidationSetting to decide which
 * identity statuses are sufficient. Programs can compare or pass the plain strings, so changing
 * one changes behaviour.
 */
import { constants } from '../native/utils/surface';

/**
 * UNKNOWN is both the status before a check and the one for context codes that mean neither valid
 * nor invalid.
 */
export const SignatureStatus = constants('flash.security::SignatureStatus', {
  VALID: 'valid',
  INVALID: 'invalid',
  UNKNOWN: 'unknown',
});
/** How well the signer's identity must be confirmed before the signed data is checked. */
export const ReferencesValidationSetting = constants('flash.security::ReferencesValidationSetting', {
  VALID_IDENTITY: 'validIdentity',
  VALID_OR_UNKNOWN_IDENTITY: 'validOrUnknownIdentity',
  NEVER: 'never',
});
/**
 * The string of REQUIRED_IF_AVAILABLE contains "Info", unlike its key.
 */
export const RevocationCheckSettings = constants('flash.security::RevocationCheckSettings', {
  NEVER: 'never',
  BEST_EFFORT: 'bestEffort',
  REQUIRED_IF_AVAILABLE: 'requiredIfInfoAvailable',
  ALWAYS_REQUIRED: 'alwaysRequired',
});
export const SignerTrustSettings = constants('flash.security::SignerTrustSettings', {
  SIGNING: 'signing',
  CODE_SIGNING: 'codeSigning',
  PLAYLIST_SIGNING: 'playlistSigning',
});
export const CertificateStatus = constants('flash.security::CertificateStatus', {
  TRUSTED: 'trusted',
  UNKNOWN: 'unknown',
  INVALID: 'invalid',
  EXPIRED: 'expired',
  NOT_YET_VALID: 'notYetValid',
  PRINCIPAL_MISMATCH: 'principalMismatch',
  UNTRUSTED_SIGNERS: 'untrustedSigners',
  REVOKED: 'revoked',
  INVALID_CHAIN: 'invalidChain',
});
