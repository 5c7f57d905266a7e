// The page's script: every class of the app, then the kernel that gives the page its names.
import records from 'all-classes';
import { publish } from './kernel/page';

publish(records);
