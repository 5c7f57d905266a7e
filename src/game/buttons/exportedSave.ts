// Exports all campaigns to a file and imports them, for example on another device.
import { logFailure } from '../../kernel/asc';
import { ByteArray, Event, FileReference, IOErrorEvent } from '../../playerglobal/flash';
import { playSlot } from '../campaign/campaigns';
import { changeWithoutSaving, isSavedRecord, refreshRecord, type SavedRecord } from '../campaign/savedRecord';
import { showSaveNotice } from '../game/saveNotice';
import { Config } from '../general/Config';
import { screen } from '../general/screen';

const HEADER = `${Config.EXPORTEDSAVEFILENAME}save`;
/** The file that the player is choosing, or that is being read. */
let file: FileReference | null = null;

export function exportSaveFile(): void {
  const bytes = new ByteArray();
  bytes.writeUTF(HEADER);
  bytes.writeObject(refreshRecord());
  bytes.compress();
  new FileReference().save(bytes, `${Config.EXPORTEDSAVEFILENAME}.sav`);
}

/**
 * Replaces all campaigns by those of a file. They are only stored the next time that the game is saved. If the game is
 * restarted before, the old campaigns are back.
 */
export function importSaveFile(): void {
  const chosen = new FileReference();
  file = chosen;
  chosen.addEventListener(Event.SELECT, () => {
    screen.root?.popup?.gotoAndStop('uploading');
    chosen.load();
  });
  chosen.addEventListener(Event.COMPLETE, () => finish(chosen, recordIn(chosen.data as ByteArray)));
  chosen.addEventListener(IOErrorEvent.IO_ERROR, () => finish(chosen, null));
  chosen.browse();
}
function recordIn(data: ByteArray): Partial<SavedRecord> | null {
  try {
    data.uncompress();
    if (data.readUTF() !== HEADER) return null;
    const record = data.readObject();
    return isSavedRecord(record) ? record : null;
  } catch (e) {
    logFailure(e);
    return null;
  }
}
function finish(read: FileReference, record: Partial<SavedRecord> | null): void {
  const popup = screen.root?.popup;
  // the player may have closed the popup or chosen another file meanwhile
  if (read !== file || popup?.currentLabel !== 'uploading') return;
  file = null;
  if (record) {
    changeWithoutSaving(record);
    playSlot();
  }
  popup.gotoAndStop('chooseSlot');
  if (!record) showSaveNotice('This file holds no saved games.');
}
