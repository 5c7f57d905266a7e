// Builds the phone app, which is the release in a Cordova project. `npm run phone -- android` (or ios, browser)
// prepares the project in phone/platforms/.
import { spawnSync } from 'node:child_process';
import fs from 'node:fs';
import { buildRelease, insertTags } from './app.mjs';

const [platform = 'android', ...options] = process.argv.slice(2);

await buildRelease('phone/www');
fs.copyFileSync('phone/index2.html', 'phone/www/index2.html');
insertTags('phone/www', '<script src="cordova.js"></script>');

/** Runs a program in phone/, and ends with its exit code if it fails. */
function run(command, words, options = {}) {
  const { status } = spawnSync(command, words, { cwd: 'phone', stdio: 'inherit', ...options });
  if (status !== 0) process.exit(status ?? 1);
}
const cordova = (...words) => run(process.execPath, ['node_modules/cordova/bin/cordova', ...words, '--no-telemetry']);
// npm is a batch file on Windows, which only a shell can start
if (!fs.existsSync('phone/node_modules')) run('npm ci --no-audit --no-fund', [], { shell: true });
if (!fs.existsSync(`phone/platforms/${platform}`)) cordova('platform', 'add', `cordova-${platform}`, '--nosave');
cordova('prepare', platform, ...options);
console.log(`The project is ready. To start the app: cd phone && npx cordova run ${platform}`);
