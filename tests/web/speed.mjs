// node tests/web/speed.mjs [WORDS OF A SCENE]: milliseconds a frame in a browser whose pages are slowed four times, and
// until the first picture. Both versions must have been built, as for the tests.
import {mkdirSync} from 'node:fs';
import {join} from 'node:path';
import {fileURLToPath} from 'node:url';
import {goThrough, handsOfScript} from './plays.mjs';
import {startAll} from './program.mjs';

const SLOWED = 4;
const root = join(fileURLToPath(import.meta.url), '../../..');
const folder = join(root, 'build/web/speed');
mkdirSync(folder, {recursive: true});

// Around a place, a little further each time.
const circling = (x, y, wide, high) => Array.from({length: 120}, (_, step) => {
  const angle = step / 12;
  return `move ${Math.round(x + wide * Math.sin(angle))} ${Math.round(y + high * Math.cos(angle))}\nwait 0.025`;
}).join('\n');

const BARS = 'start taskID=5119\nwait 8';
const GRID = 'start taskID=2627\nwait 8\ndrag ExpandWidthButton to 800 150\nwait 0.5\npress ExpandHeightButton';
const put = (tab, value) => `click ${tab}\nwait 0.8\ndrag tray ${value} to blank 1\nwait 0.8`;

// Each with the way to where it becomes busy.
const scenes = {
  'tasks come and go': [
    'signin mia bricks\nawait shown goButton\nwait 1.5',
    ['click goButton\nawait shown tray 10\nwait 1\ndrag tray 10 to blank 1\nwait 0.5\ndrag tray 3 to blank 1',
     'await shown CheckBtn\nclick CheckBtn\nawait shown tray 9\nwait 1'].join('\n'),
  ],
  'dragging a bar': [`${BARS}\npress tray 5 bars`, circling(512, 320, 200, 120)],
  'dragging a hundred': [`${BARS}\nclick 100s\nwait 1\npress tray 300`, circling(512, 320, 200, 120)],
  'pulling a grid': [GRID, circling(512, 350, 0, 150)],
  'sliding a tray': [BARS, 'click 1000s\nwait 1\nclick 100s\nwait 1\nclick 1000s\nwait 1\nclick 1s\nwait 1'],
  'checking 645 + 478 = 1123': [
    [BARS, put('1000s', 1000), put('100s', 100), put('10s', 20), put('1s', 3)].join('\n'), 'click CheckBtn\nwait 14'],
};

// Seconds that the processor has spent on all pages; what else runs on the machine adds little to it.
async function spent(browser) {
  const {processInfo} = await browser.send('SystemInfo.getProcessInfo');
  return processInfo.filter(({type}) => type === 'renderer').reduce((sum, {cpuTime}) => sum + cpuTime, 0);
}

// Runs in the page: notes each frame's begin, and how long the program was busy with it.
function watch() {
  const frame = _pageFrame;
  window.frames = [];
  _pageFrame = (window_, seconds) => {
    const begin = performance.now();
    frame(window_, seconds);
    frames.push([begin, performance.now() - begin]);
  };
}

const part = (numbers, share) => numbers.sort((a, b) => a - b)[Math.floor(share * (numbers.length - 1))].toFixed(1);
const columns = (name, ...values) => console.log(name.padEnd(28), ...values.map((value) => String(value).padStart(8)));

async function measure(name, [way, measured]) {
  const file = name.replace(/\W+/g, '-');
  const script = `${way}\npicture ${folder}/from.png 64\n${measured}\npicture ${folder}/to.png 64`;
  const [hands] = handsOfScript(file, script, join(root, 'build/release/play'), folder);
  let before;
  let after;
  const page = await goThrough(browser, program, hands, async (seen, place) => {
    if (place === 'from') {
      await seen.evaluate(`(${watch})()`);
      await seen.send('Emulation.setCPUThrottlingRate', {rate: SLOWED});
      before = await spent(browser);
    } else {
      after = await spent(browser);
      await seen.screenshot(join(folder, `${file}.png`));
    }
  });
  const frames = await page.evaluate('frames');
  const gaps = frames.slice(1).map(([begin], at) => begin - frames[at][0]);
  const busy = frames.map(([, time]) => time);
  const processor = (after - before) * 1000 / frames.length;
  columns(name, ...[0.5, 0.95, 1].map((share) => part(gaps, share)), ...[0.5, 0.95, 1].map((share) => part(busy, share)),
          processor.toFixed(1), frames.length);
  await page.close();
}

// Runs in the page: notes when the program has drawn.
function watchBegin() {
  window.begun = new Promise((done) => {
    const look = () => {
      if (document.getElementById('stage')) setTimeout(() => done(performance.now())); else requestAnimationFrame(look);
    };
    new MutationObserver((changes, observer) => {
      if (!document.getElementById('loading')?.hidden) return;
      observer.disconnect();
      requestAnimationFrame(look);
    }).observe(document, {subtree: true, attributeFilter: ['hidden']});
  });
}

async function measureBegin(name, megabits) {
  const TIMES = 9;
  const times = [];
  while (times.length < TIMES) {
    const page = await browser.open('about:blank', {newUser: true});
    await page.send('Emulation.setCPUThrottlingRate', {rate: SLOWED});
    await page.send('Network.enable');
    const speed = megabits * 125000 || -1;  // bytes a second, or no limit
    await page.send('Network.emulateNetworkConditions',
                    {offline: false, latency: 0, downloadThroughput: speed, uploadThroughput: speed});
    await page.send('Page.addScriptToEvaluateOnNewDocument', {source: `(${watchBegin})()`});
    await page.send('Page.navigate', {url: `${program}/`});
    times.push(await page.evaluate('begun'));
    await page.close();
  }
  columns(name, ...[0.5, 0.95, 1].map((share) => part(times, share)));
}

const {browser, program, server} = await startAll();
const begins = {'first picture': 0, 'first picture, 20 Mbit/s': 20};
columns('ms between frames', 'median', '95th', 'worst', 'busy', '95th', 'worst', 'cpu', 'frames');
for (const [name, megabits] of Object.entries(begins)) {
  if (name.includes(process.argv[2] ?? '')) await measureBegin(name, megabits);
}
for (const [name, scene] of Object.entries(scenes)) {
  if (name.includes(process.argv[2] ?? '')) await measure(name, scene);
}
await browser.close();
server.kill();
