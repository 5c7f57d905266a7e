// The page's script: every class of the app, the kernel that gives the page its names, and the start.
import records from 'all-classes';
import { logFailure } from './kernel/log';
import { publish } from './kernel/page';
import { startCodec } from './playerglobal/native/codec/startCodec';
import { startMembers, startWithPage } from './start/createStage';
import { startPhysics } from './start/startPhysics';

publish(records, startMembers);
// now, while the page loads: the start waits for both, and tells of a failure
startCodec().catch(logFailure);
startPhysics().catch(logFailure);
startWithPage();
