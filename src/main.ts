// The entry point of the app's script: registers all classes, publishes the kernel and starts the application.
import records from 'all-classes';
import { logFailure } from './kernel/log';
import { publish } from './kernel/page';
import { startCodec } from './playerglobal/native/codec/startCodec';
import { startMembers, startWithPage } from './start/createStage';
import { startPhysics } from './start/startPhysics';

publish(records, startMembers);
// starts the codec and the physics while the page is still loading; `startKernel` waits for them and reports failures
startCodec().catch(logFailure);
startPhysics().catch(logFailure);
startWithPage();
