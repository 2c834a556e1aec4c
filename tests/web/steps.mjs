// node tests/web/steps.mjs FILE [finger] [slowly] [WORDS OF A START]: does in a browser what was done in the plays without
// one, four times as fast as a pupil; timed items and slow machines want it slowly.
//   PLAYED_STEPS=FILE build/release/tests-plays --gtest_filter=...   writes the file
import {readFileSync} from 'node:fs';
import {dirname} from 'node:path';
import {startAll} from './program.mjs';
import {goAll, scriptsOf} from './watched.mjs';

const [file, ...words] = process.argv.slice(2);
const hears = (word) => words[0] === word && !!words.shift();
const finger = hears('finger');
const pace = hears('slowly') ? 1 : 4;
const ways = scriptsOf(readFileSync(file, 'utf8')).filter(({query}) => query.includes(words.join('&')));
const all = await startAll();
const failed = await goAll(all, ways, {finger, pace, folder: dirname(file)});
await all.browser.close();
all.server.kill();
console.log([...failed, `${ways.length} ways, ${failed.length} failed`].join('\n'));
process.exitCode = failed.length ? 1 : 0;
