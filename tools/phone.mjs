// Builds the phone app, which is the release in a Cordova project. `npm run phone -- android` (or ios, browser)
// prepares the project in phone/platforms/.
import { spawnSync } from 'node:child_process';
import fs from 'node:fs';
import { buildRelease, insertTags } from './app.mjs';

const [platform = 'android', ...options] = process.argv.slice(2);

await buildRelease('phone/www');
fs.copyFileSync('phone/index2.html', 'phone/www/index2.html');
insertTags('phone/www', '<script src="cordova.js"></script>');

function run(command, ...words) {
  const { status } = spawnSync(command, words, { cwd: 'phone', stdio: 'inherit' });
  if (status) process.exit(status);
}
const cordova = (...words) => run('node_modules/.bin/cordova', ...words, '--no-telemetry');
if (!fs.existsSync('phone/node_modules')) run('npm', 'ci', '--no-audit', '--no-fund');
if (!fs.existsSync(`phone/platforms/${platform}`)) cordova('platform', 'add', `cordova-${platform}`, '--nosave');
cordova('prepare', platform, ...options);
