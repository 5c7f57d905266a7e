// Prints what tests log only if one of them fails. Much of it is about errors that the tests cause on purpose.
import { format } from 'node:util';

const lines = [];
for (const name of ['log', 'info', 'warn', 'error']) console[name] = (...values) => lines.push(format(...values));
process.on('exit', (code) => {
  if (code) process.stderr.write(`${lines.join('\n')}\n`);
});
