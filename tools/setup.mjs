// Prepares each npm command: checks the version of Node and installs the packages. package.json lets Node run this file
// before the command's own file, so only Node's modules can be imported here.
import { spawnSync } from 'node:child_process';
import fs from 'node:fs';

/**
 * Ends the command with a message that says what to do.
 * @returns {never}
 */
export function fail(message) {
  console.error(message);
  process.exit(1);
}

if (Number.parseInt(process.versions.node, 10) < 20)
  fail(`This is Node ${process.versions.node}, but the project needs version 20 or newer: https://nodejs.org`);

// installs the packages of package-lock.json, unless they are installed already
const packages = fs.readFileSync('package-lock.json', 'utf8');
const installed = 'node_modules/.installed-lock.json'; // a copy of the file by which the packages were installed
if (!fs.existsSync(installed) || fs.readFileSync(installed, 'utf8') !== packages) {
  console.log('Installing packages …');
  const { status } = spawnSync('npm ci --no-audit --no-fund', { stdio: 'inherit', shell: true });
  if (status !== 0) fail('npm could not install the packages. It needs a connection to its registry. Then try again.');
  fs.writeFileSync(installed, packages);
}
