import { as, define, strict, trace, type uint } from '../../kernel/asc';
import { clipboard } from '../../kernel/clipboard';
import { addUnbacked } from '../native/utils/surface';
import { XML } from '../xml/XML';

interface HeapReport {
  jsHeapSizeLimit: number;
  totalJSHeapSize: number;
  usedJSHeapSize: number;
}
const NO_REPORT: HeapReport = { jsHeapSizeLimit: 0, totalJSHeapSize: 0, usedJSHeapSize: 0 };
/** Returns the memory use of the page in bytes. All values are 0 in web views that don't report it. */
const heap = (): HeapReport => (performance as Performance & { memory?: HeapReport }).memory ?? NO_REPORT;

/**
 * Provides memory use and access to the clipboard. `gc` does nothing, because programs can't start garbage collection.
 */
export class System {
  static get totalMemoryNumber(): number {
    return heap().totalJSHeapSize;
  }
  static get totalMemory(): uint {
    return System.totalMemoryNumber >>> 0;
  }
  static get freeMemory(): number {
    return Math.max(0, heap().jsHeapSizeLimit - System.totalMemoryNumber);
  }
  static get privateMemory(): number {
    return heap().usedJSHeapSize;
  }
  static setClipboard(text: string): void {
    const wasCopied = clipboard.setDataSync(clipboard.TEXT_FORMAT, as(text, String) ?? '');
    trace(`Copying text command was ${wasCopied ? 'successful' : 'unsuccessful'}`);
  }
  static disposeXML(xml: XML | null): void {
    strict(xml, XML)?.__dispose();
  }
  static {
    addUnbacked(this, {
      fixed: { ime: null, useCodePage: false },
      idle: { pause: [], resume: [], gc: [], exit: [], pauseForGCIfCollectionImminent: [Number] },
    });
    define(this, 'flash.system::System', { final: true });
  }
}
