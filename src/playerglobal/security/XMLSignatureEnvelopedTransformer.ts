import { define, of, strict } from '../../kernel/asc';
import { ErrorManager } from '../native/errors/ErrorManager';
import { addUnbacked } from '../native/utils/surface';
import { XML } from '../xml/XML';

/** Removes the signature from a document that contains it, because the signature is only valid for the rest. */
export class XMLSignatureEnvelopedTransformer {
  transform(signature: XML, document: XML): XML {
    const enveloped = strict(signature, XML) ?? ErrorManager.typeError('Parameter signature must be non-null.', 2007);
    const copy = strict(document, XML)!.copy();
    const found = (of(copy.descendants('Signature')) as XML[]).filter((element) => enveloped.contains(element));
    for (const element of found) delete element.parent()?.children()[element.childIndex()];
    return copy;
  }
  static {
    addUnbacked(XMLSignatureEnvelopedTransformer.prototype, { failing: ['dummyFunction'] });
    define(this, 'flash.security::XMLSignatureEnvelopedTransformer');
  }
}
