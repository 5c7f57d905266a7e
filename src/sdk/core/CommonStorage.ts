// Data that all games of one portal share on this device.
import { SavedTree } from './SavedTree';
import { userIdOf } from './Storage';
import { shared } from './shared';

const tree = new SavedTree();
export const getUserId = (): string => userIdOf(tree);

export async function initializeAsync(): Promise<void> {
  tree.player = 'default';
  await tree.open(`VelmoraSDK/${shared.provider?.name}/Velmora.Common`, () => {
    const record = tree.getRecord();
    if (record) tree.adopt(record);
    tree.setValue('stats.numLaunches', tree.getInt('stats.numLaunches') + 1);
  });
}
