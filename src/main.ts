// The page's script.
import { classInfo as records } from 'all-classes';
import * as asc from './kernel/asc';

for (const [name, record] of Object.entries(records)) asc.classInfo.set(name, record);
Object.assign(globalThis, asc.packages, { asc });
