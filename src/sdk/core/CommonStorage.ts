// Data that all games of one portal share on this device.
import { SavedTree } from './SavedTree';
import { userIdOf } from './Storage';

const tree = new SavedTree();
export const getUserId = (): string => userIdOf(tree);

export async function initializeAsync(portal: string): Promise<void> {
  tree.player = 'default';
  await tree.open(`VelmoraSDK/${portal}/Velmora.Common`, () => {
    const record = tree.getRecord();
    if (record) tree.adopt(record);
    tree.setValue('stats.numLaunches', tree.getInt('stats.numLaunches') + 1);
  });
}
