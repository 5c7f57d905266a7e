// What tests of a whole run log is shown only where one of them fails: much of it is about errors that they cause on purpose.
import { format } from 'node:util';

const lines = [];
for (const name of ['log', 'info', 'warn', 'error']) console[name] = (...values) => lines.push(format(...values));
process.on('exit', (code) => {
  if (code) process.stderr.write(`${lines.join('\n')}\n`);
});
