import { define, type uint } from '../../../../../kernel/asc';
import { recordOf, UI16, UI32 } from '../layout';
import type { SWFData } from '../SWFData';
import { copyFields, flagsOf, setFlags } from './records';

/**
 * A point of a volume envelope: the volumes of both channels at a position in the sound. `pos44` is the position in
 * samples at 44.1 kHz. A level of 32768 is full volume.
 */
export const SWFSoundEnvelope = recordOf(
  'flash.__native.format.swf.data::SWFSoundEnvelope',
  { pos44: UI32, leftLevel: UI16, rightLevel: UI16 },
  () => '[SWFSoundEnvelope]',
);
export type SWFSoundEnvelope = InstanceType<typeof SWFSoundEnvelope>;

const FLAGS = {
  syncStop: 32,
  syncNoMultiple: 16,
  hasEnvelope: 8,
  hasLoops: 4,
  hasOutPoint: 2,
  hasInPoint: 1,
};

/**
 * How a sound that a frame or a button starts is played. `publish` sets the flag of each value that isn't 0, such as
 * `hasLoops` for `loopCount`.
 */
export class SWFSoundInfo {
  syncStop = false;
  syncNoMultiple = false;
  hasEnvelope = false;
  hasLoops = false;
  hasOutPoint = false;
  hasInPoint = false;
  inPoint: uint = 0;
  outPoint: uint = 0;
  loopCount: uint = 0;
  envelopeRecords: SWFSoundEnvelope[] = [];
  constructor(data: SWFData | null = null) {
    if (data) this.parse(data);
  }
  parse(data: SWFData): void {
    setFlags(this, FLAGS, data.readUI8());
    if (this.hasInPoint) this.inPoint = data.readUI32();
    if (this.hasOutPoint) this.outPoint = data.readUI32();
    if (this.hasLoops) this.loopCount = data.readUI16();
    if (this.hasEnvelope) this.envelopeRecords = data.readList(data.readUI8(), () => new SWFSoundEnvelope(data));
  }
  publish(data: SWFData): void {
    const { inPoint, outPoint, loopCount, envelopeRecords } = this;
    this.hasInPoint ||= inPoint > 0;
    this.hasOutPoint ||= outPoint > 0;
    this.hasLoops ||= loopCount > 0;
    this.hasEnvelope ||= envelopeRecords.length > 0;
    data.writeUI8(flagsOf(this, FLAGS));
    if (this.hasInPoint) data.writeUI32(inPoint);
    if (this.hasOutPoint) data.writeUI32(outPoint);
    if (this.hasLoops) data.writeNumber(2, loopCount);
    if (!this.hasEnvelope) return;
    data.writeNumber(1, envelopeRecords.length);
    for (const record of envelopeRecords) record.publish(data);
  }
  clone(): SWFSoundInfo {
    return copyFields(this, new SWFSoundInfo());
  }
  toString(): string {
    return '[SWFSoundInfo]';
  }
  static {
    define(this, 'flash.__native.format.swf.data::SWFSoundInfo', { plain: true });
  }
}
