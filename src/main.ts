// The page's script: every class of the app, the kernel that gives the page its names, and the start of the codec module.
import records from 'all-classes';
import { logFailure } from './kernel/log';
import { publish } from './kernel/page';
import { startCodec } from './playerglobal/native/codec/startCodec';

publish(records);
startCodec().catch(logFailure);
