// The practice server with the browser version, and a browser that finds it.
import {spawn} from 'node:child_process';
import {readFileSync} from 'node:fs';
import {join} from 'node:path';
import {fileURLToPath} from 'node:url';
import {Browser, pause} from './browser.mjs';

const root = join(fileURLToPath(import.meta.url), '../../..');

// program is the address that its settings have; the browser is led to a server of this test. told() is what it wrote.
// school: the file that keeps what pupils do; without one all begin anew.
export async function startAll(school = '') {
  const options = ['--port', '0', '--web', join(root, 'build/web/site'), '--school', school];
  const server = spawn(join(root, 'build/release/practice-server'), options);
  let told = '';
  server.stdout.on('data', (text) => told += text);
  const toldBy = async (pattern) => {
    for (let tries = 0; !pattern.test(told); ++tries) {
      if (tries > 600) throw new Error(`the server never said ${pattern}:\n${told}`);
      await pause(50);
    }
    return pattern.exec(told);
  };
  const program = new URL(JSON.parse(readFileSync(join(root, 'settings.json'))).assetsPath).origin;
  const [, port] = await toldBy(/listens at http:\/\/127\.0\.0\.1:(\d+)/);
  const browser = await Browser.start([`--host-resolver-rules=MAP ${new URL(program).host} 127.0.0.1:${port}`]);
  return {browser, program, server, toldBy, told: () => told};
}
