// The page's script: every class of the app, the kernel that gives the page its names, and the start.
import records from 'all-classes';
import { logFailure } from './kernel/log';
import { publish } from './kernel/page';
import { startCodec } from './playerglobal/native/codec/startCodec';
import { startMembers, startWithPage } from './start/createStage';

publish(records, startMembers);
startCodec().catch(logFailure); // now, while the page loads: the start waits for it, and tells of a failure
startWithPage();
