// Tests of the browser version in a real browser. Both versions must have been built: presets release and web.
import assert from 'node:assert/strict';
import {execFileSync} from 'node:child_process';
import {mkdirSync, mkdtempSync, readFileSync, rmSync, writeFileSync} from 'node:fs';
import {tmpdir} from 'node:os';
import {join} from 'node:path';
import {fileURLToPath} from 'node:url';
import {pause} from './browser.mjs';
import {differences} from './pictures.mjs';
import {goThrough, handsOf} from './plays.mjs';
import {startAll} from './program.mjs';
import {serve} from './site.mjs';
import {WatchedPage, goAll, scriptsOf} from './watched.mjs';

const root = join(fileURLToPath(import.meta.url), '../../..');
const pictures = join(root, 'build/web/pictures');  // what the tests saw
mkdirSync(pictures, {recursive: true});

const given = [];
const site = await serve(join(root, 'build/web/site'), {
  '/greeting': (request, response) => response.end('hello'),
  '/echo': (request, response) => {
    response.writeHead(200);
    request.pipe(response);
  },
  '/silence': (request) => request.on('close', () => given.push('up')),
  '/sound.mp3': (request, response) => {
    response.writeHead(200, {'Content-Type': 'audio/mpeg'});
    response.end(readFileSync(join(root, 'tests/web/tone.mp3')));
  },
});

const {browser, program, server, toldBy, told} = await startAll();

async function show(sample, options) {
  const page = await browser.open(`${site.url}?sample=${sample}`, options);
  await page.ready();
  return page;
}

// Waits until the page shows what the desktop drew into NAME.png: small differences at edges only, and a few stray pixels.
async function looksLikeDesktop(page, name, stray = 5) {
  const there = readFileSync(join(pictures, `${name}.png`));
  for (const end = Date.now() + 60000;; await pause(500)) {
    const here = await page.screenshot(join(pictures, `${name}-web.png`));
    const {elsewhere, edges} = await differences(page, here, there);
    if (elsewhere < stray && edges < 0.01) return;
    assert.ok(Date.now() < end, `${name}: ${elsewhere} pixels differ by more than their neighbours explain`);
  }
}

async function repeatUntil(done, act = () => {}) {
  for (const end = Date.now() + 60000; !await done(); await pause(500)) {
    assert.ok(Date.now() < end, `waited in vain for ${done}`);
    await act();
  }
}

const tests = {
  async 'a sample looks like on the desktop'() {
    const samples = ['login', 'bars', 'drawing', 'dots', 'line', 'fractions', 'board'];
    execFileSync(join(root, 'build/release/sample-pictures'), [pictures, ...samples], {stdio: 'ignore'});
    for (const sample of samples) {
      const page = await show(sample);
      // Each graphics card smooths thin edges in space in its own way.
      await looksLikeDesktop(page, sample, {board: 1500, fractions: 10}[sample]);
      assert.deepEqual(page.errors, []);
    }
  },

  async 'keys, a phone\'s keyboard and pasted text write into a field'() {
    const field = [332, 240, 360, 60];
    const page = await show('login');
    const empty = await page.pixels(...field);
    await page.click(500, 270);
    await page.type('Ann 2x');
    await page.key('Backspace');
    await page.click(500, 700);
    const typed = await page.pixels(...field);
    assert.notEqual(typed, empty);

    const phone = await show('login', {touch: true});
    await phone.touch('touchStart', [500, 270]);
    await phone.touch('touchEnd');
    await phone.send('Input.imeSetComposition', {text: 'Am', selectionStart: 2, selectionEnd: 2});
    await phone.send('Input.imeSetComposition', {text: 'Ann', selectionStart: 3, selectionEnd: 3});
    await phone.send('Input.insertText', {text: 'Ann'});
    await phone.send('Input.insertText', {text: ' 2'});
    await phone.touch('touchStart', [500, 700]);
    await phone.touch('touchEnd');
    await phone.screenshot(join(pictures, 'phone.png'));
    assert.equal(await phone.pixels(...field), typed);

    // The keyboard is put away, after which some browsers have left the field and others have not.
    await phone.evaluate(`typing.addEventListener('focus', () => window.entered = (window.entered ?? 0) + 1)`);
    for (const putAway of ['typing.blur()', '0']) {
      await phone.touch('touchStart', [500, 270]);
      await phone.touch('touchEnd');
      await phone.evaluate(`${putAway}, window.entered = 0`);
      await phone.drawn();
      assert.equal(await phone.evaluate('entered'), 0);
      await phone.touch('touchStart', [500, 270]);
      await phone.touch('touchEnd');
      assert.equal(await phone.evaluate('entered'), 1);
    }
  },

  async 'a tile is dragged with the mouse and with a finger'() {
    const tile = [480, 670, 44, 44];  // without the corners, which show what lies beneath
    const blank = [490, 260, 44, 44];
    const from = [502, 692];
    const to = [520, 290];
    const finger = async (page) => {
      await page.touch('touchStart', from);
      await page.touch('touchMove', [510, 500]);
      await page.touch('touchMove', to);
      await page.touch('touchEnd');
    };
    const bothButtons = async (page) => {
      const send = (type, [x, y], button, buttons) =>
        page.send('Input.dispatchMouseEvent', {type, x, y, button, buttons, clickCount: 1});
      await page.move(...from);
      await send('mousePressed', from, 'left', 1);
      await send('mousePressed', from, 'right', 3);
      await send('mouseMoved', to, 'none', 3);
      await send('mouseReleased', to, 'left', 2);
      await send('mouseReleased', to, 'right', 0);
    };
    for (const drag of [(page) => page.drag(from, to), finger, bothButtons]) {
      const page = await show('tray', {touch: drag === finger});
      const picture = await page.pixels(...tile);
      await drag(page);
      await repeatUntil(async () => await page.pixels(...blank) === picture);  // it slides into place
      await page.screenshot(join(pictures, 'tray-dropped.png'));
      assert.notEqual(await page.pixels(...tile), picture);
    }
  },

  async 'what is drawn never waits for a graphics card, not even under what is dragged'() {
    const page = await browser.open('about:blank');
    await page.send('Page.addScriptToEvaluateOnNewDocument', {source: `{
      const read = CanvasRenderingContext2D.prototype.getImageData;
      window.reads = 0;
      CanvasRenderingContext2D.prototype.getImageData = function(...place) {
        ++reads;
        return read.apply(this, place);
      };
    }`});
    await page.send('Page.navigate', {url: `${site.url}?sample=tray`});
    await page.ready();
    await page.drag([502, 692], [520, 290]);
    await page.drawn();
    assert.equal(await page.evaluate('reads'), 0);
  },

  async 'the stage fits any window, sharp on a fine screen, and rests when nothing changes'() {
    const page = await show('machine', {width: 900, height: 500, scale: 2});
    assert.deepEqual(await page.evaluate(`[stage.width, stage.height]`), [1800, 1000]);
    const scale = 500 / 768;
    await page.click((900 - 1024 * scale) / 2 + 100 * scale, 40 * scale);
    await page.line(/^reply 200, 0: hello$/);
    await page.send('Emulation.setDeviceMetricsOverride', {width: 512, height: 600, deviceScaleFactor: 1, mobile: false});
    await page.until('stage.width === 512 && stage.height === 600');
    await page.click(50, 108 + 20);
    await page.line(/^reply 200, 0: hello$/);

    await page.evaluate(`
      window.calls = 0;
      for (const name of ['fill', 'stroke', 'drawImage', 'clearRect']) {
        const before = CanvasRenderingContext2D.prototype[name];
        CanvasRenderingContext2D.prototype[name] = function(...all) { ++calls; return before.apply(this, all); };
      }`);
    await repeatUntil(async () => await page.evaluate(`calls = 0, new Promise((done) => setTimeout(done, 500))
        .then(() => calls)`) === 0);
  },

  async 'servers answer, within limits, and can be given up'() {
    const page = await show('machine');
    const press = pressOn(page);
    await press('greeting');
    await page.line(/^reply 200, 0: hello$/);
    await press('form');
    await page.line(/^reply 200, 0: word=two\+%2B\+two$/);
    await press('too long');
    await page.line(/^reply 200, 2124: /);
    await press('no address');
    await page.line(/^reply 0, 2048: /);
    await press('given up');
    await repeatUntil(() => given.length);
    assert.equal(await page.evaluate(`{
      const exchange = {control: new AbortController()};
      exchanges.run(exchange, '/silence', {signal: exchange.control.signal}, 100, 0.3).then(() => exchange.reply.message);
    }`), 'No connection to the server.');
    assert.deepEqual(page.errors, []);
    await press('missing');
    await page.line(/^reply 404, 2032: /);
  },

  async 'texts are kept, pages opened and full screen left'() {
    const first = await show('machine');
    await first.line(/^PlugIn on /);
    const before = Number((await first.line(/^started before: /)).split(' ').pop());
    const page = await show('machine');
    await page.line(new RegExp(`^started before: ${before + 1}$`));

    const press = pressOn(page);
    await press('script');
    await page.line(/^no page$/);
    await press('full screen');
    await page.until('!!document.fullscreenElement');
    await page.evaluate('document.exitFullscreen()');
    await page.line(/^full screen left$/);
    await press('page');
    await page.line(/^page opened$/);
    assert.deepEqual(page.errors, []);
  },

  async 'sounds wait for the first gesture, play and can be stopped'() {
    const page = await show('machine');
    await page.evaluate(`fetch('/sound.mp3').then((reply) => reply.arrayBuffer()).then((bytes) => {
      const place = _malloc(bytes.byteLength);
      HEAPU8.set(new Uint8Array(bytes), place);
      _soundPlay(place, bytes.byteLength, 1, 1000);
    })`);
    await page.until('Object.values(sounds.playing).some((sound) => sound.buffer)');
    assert.equal(await page.evaluate('sounds.context.state'), 'suspended');
    const press = pressOn(page);
    await press('sound');
    await page.line(/^sound of 0\.5/);
    await page.until(`sounds.context.state === 'running'`);
    await page.until('Object.values(sounds.playing).filter((sound) => sound.source).length === 2');
    await page.line(/^sound over$/);
    await page.until('Object.values(sounds.playing).length === 1');

    await press('stream');
    await page.until('Object.values(sounds.playing).some((sound) => sound.element?.currentTime > 0)');
    await press('quiet');
    await page.until('Object.values(sounds.playing).length === 1');
    assert.deepEqual(page.errors, []);
  },

  async 'a pupil signs in'() {
    const page = await browser.open(`${program}/`);
    await page.ready();
    await repeatUntil(async () => await page.colour(660, 273) === '255,255,255');  // the form has appeared
    await page.click(500, 273);
    await page.type('100');
    await page.key('Tab');
    await page.type('mia');
    await page.key('Tab');
    await page.type('bricks');
    await page.key('Enter');
    await toldBy(/getStudentSignIn .*"mia"/);
    assert.deepEqual(page.errors, []);
  },

  async 'a solved task ends like on the desktop'() {
    const play = join(pictures, 'task.play');
    writeFileSync(play, `start taskID=5101
                         await shown trayPull
                         wait 7
                         drag tray 7 to blank 1
                         wait 0.6
                         click CheckBtn
                         await text "Score: 2 out of 2"
                         wait 3
                         picture ${pictures}/task.png 1024`);
    execFileSync(join(root, 'build/release/play'), [play], {stdio: 'ignore'});

    const page = await browser.open(`${program}/?taskID=5101`);
    await page.ready();
    await repeatUntil(async () => await page.colour(20, 650) === '246,231,201');  // the tray has risen
    await repeatUntil(async () => await page.colour(465, 548) === '123,192,67',  // the check button is there
                      () => page.drag([622, 680], [559, 255]));
    await page.click(512, 548);
    await looksLikeDesktop(page, 'task');
    assert.deepEqual(page.errors, []);
  },

  // Among them a mistyped password, a tray with tabs, two rows to fill, two answers one after the other, groups that are
  // copied by a button, jumps drawn on a line, bars that are cut and painted, and a grid that is pulled.
  async 'whole ways through the program go as on the desktop'() {
    const play = join(root, 'build/release/play');
    const tasks = handsOf('barsAtOnce', play, pictures).filter(({query}) => /5104|5109|5111/.test(query));
    const groups = handsOf('groupsAtOnce', play, pictures).filter(({query}) => /51003/.test(query));
    const grids = handsOf('grids', play, pictures).filter(({query}) => /50101/.test(query));
    const others = handsOf('cardsLinesAndParts', play, pictures);
    const ways = [...handsOf('signInAfterAMistake', play, pictures), ...groups, ...grids, ...others, ...tasks];
    assert.equal(ways.length, 10);
    ways.at(-1).finger = true;
    const pages = await Promise.all(ways.map((way) => goThrough(browser, program, way, looksLikeDesktop)));
    for (const page of pages) assert.deepEqual(page.errors, []);
  },

  async 'films stand and move as on the desktop'() {
    const [way] = handsOf('filmsOfANewPupil', join(root, 'build/release/play'), pictures);
    // Both smooth thin lines in their own way where these are scaled to odd sizes.
    const page = await goThrough(browser, program, way, (seen, name) => looksLikeDesktop(seen, name, 1000));
    const film = [192, 138, 640, 480];
    await page.click(82, 23);  // how to do it
    await pause(500);
    const first = await page.pixels(...film);
    await pause(500);
    assert.equal(await page.pixels(...film), first);
    await page.click(207, 633);  // play
    await repeatUntil(async () => await page.pixels(...film) !== first);
    assert.deepEqual(page.errors, []);
  },

  async 'a block leads back to the board'() {
    const [way] = handsOf('newBoard', join(root, 'build/release/play'), pictures);
    const page = await goThrough(browser, program, way, () => {});
    await toldBy(/setTaskBlockComplete .*"userID":4717[^]*getMasteryRound .*"userID":4717/);
    await pause(9000);  // until the piece stands at its place
    await page.screenshot(join(pictures, 'board-web.png'));
    assert.deepEqual(page.errors, []);
  },

  async 'an assessment goes on after the page was loaded anew, up to the board'() {
    const page = await browser.open(program, {newUser: true});
    const begin = async (account) => {
      await page.ready();
      await pause(4000);
      await page.click(512, account ? 273 : 337);  // the account is remembered
      for (const word of [account, 'sam', 'sprint'].filter(Boolean)) {
        await page.type(word);
        await page.key(word === 'sprint' ? 'Enter' : 'Tab');
      }
      await pause(4000);
      await page.click(512, 470);  // the offer
    };
    const next = () => page.click(966, 724);
    const answer = async () => {
      await page.click(512, 450);
      await pause(400);
      await next();
      await pause(3000);
    };
    await begin('100');
    await pause(9000);
    await page.click(512, 414);  // the green button
    await pause(20000);
    await page.click(21, 454);  // the play button
    await pause(3000);
    await next();
    await pause(2000);
    await next();
    await pause(5000);
    await answer();
    await toldBy(/"questionID":"5101"/);

    await page.send('Page.reload');
    await pause(1000);
    await begin();
    await pause(6000);
    await page.click(512, 414);
    await pause(7000);
    await repeatUntil(() => /"testDone":"1"/.test(told()), answer);
    await pause(3000);
    await page.click(511, 610);  // done
    await toldBy(/"testDone":"1"[^]*getCurrentGameBoard .*"userID":4722/);
    assert.deepEqual(page.errors, []);
  },

  async 'pupils go on where they were when the server was ended, also in the middle of a test'() {
    const folder = mkdtempSync(join(tmpdir(), 'orvanta-school-'));
    // The next task comes when the score is confirmed.
    const task = (points, answer, next) => ({query: '', script: `
        signin mia bricks
        await shown goButton
        wait 2
        expect text ${points}
        picture ${pictures}/kept-${points}.png
        click goButton
        await shown tray ${answer}
        wait 1
        drag tray ${answer} to blank 1
        click CheckBtn
        await call getStudentTask taskID=${next}`});
    const item = (lesson, question, next) => ({query: 'assessment', script: `
        click "Account #"
        type 100
        key Tab
        type joe
        key Tab
        type story
        click Reading
        click goButtonMC
        ${lesson}
        await text "${question}"
        click a
        click nextButton
        await text "${next}"`});
    const LESSON = `await text "pressing the Play button"
        wait 3
        click odAudBtn_first
        await text "you can hear some words"
        wait 4
        click odAudBtn
        wait 6
        click odAudBtn
        await text "Press the green button"
        click goButtonMC`;
    const days = [
      {end: 'SIGKILL', ways: [task(120, 6, 5123), item(LESSON, 'What color is the kite?', 'Who finds the kite?')]},
      {end: 'SIGTERM', ways: [task(122, 8, 5101), item('', 'Who finds the kite?', 'Why does Sam run up the hill?')]},
      {end: 'SIGTERM', ways: [task(124, 7, 5103)]},
    ];
    try {
      for (const {end, ways} of days) {
        const day = await startAll(join(folder, 'school.db'));
        try {
          assert.deepEqual(await goAll(day, ways, {folder: pictures}), []);
        } finally {
          day.server.kill(end);
          await day.browser.close();
        }
      }
    } finally {
      rmSync(folder, {recursive: true});
    }
  },

  // With the mouse and with a finger: an item of each sort, columns, lines of fractions and decimals.
  async 'what is asked is solved wherever it lies'() {
    const ways = ['assessmentOfAllKinds', 'columnsAndParts'].flatMap(
        (name) => scriptsOf(readFileSync(join(root, `tests/plays/${name}.play`), 'utf8')));
    assert.deepEqual(await goAll({browser, program}, ways, {folder: pictures}), []);
    const other = await startAll();  // where no pupil has been yet
    try {
      assert.deepEqual(await goAll(other, ways, {finger: true, folder: pictures}), []);
    } finally {
      await other.browser.close();
      other.server.kill();
    }
  },

  async 'the assessment program stands alone'() {
    const [way] = handsOf('readingTest', join(root, 'build/release/play'), pictures);
    const page = await goThrough(browser, program, way, looksLikeDesktop);
    await toldBy(/"answer":"c".*"questionID":"2003".*"username":"joe"/);
    assert.deepEqual(page.errors, []);
  },

  async 'a round is answered on the keyboard'() {
    const BEGUN = 'await text "Mastery Round Activated!"\n';
    const [{script}] = scriptsOf(readFileSync(join(root, 'tests/plays/newStageThenARound.play'), 'utf8'));
    const watched = await WatchedPage.open(browser, program);
    await watched.play(script.slice(0, script.indexOf(BEGUN)) + BEGUN);
    const {page, line} = watched;
    // Go is there at some time, and one question after the other takes a number that is right. However slow the machine
    // is, the round ends by itself.
    while (!line.heard(['setMasteryRoundScores'])) {
      await page.click(512, 699);
      for (let number = 0; number <= 10; ++number) {
        const digits = [...String(number)];
        for (const key of [...digits, ...digits.fill('Backspace')]) await page.key(key);
      }
    }
    assert.ok(line.heard(['setMasteryRoundScores', 'masteryRoundStatus=1']));
    assert.deepEqual(page.errors, []);
  },

  async 'a page that is closed still sends its score'() {
    const [{query, steps}] = handsOf('scoreWhileTheServerIsAway', join(root, 'build/release/play'), pictures);
    const away = steps.findIndex(({verb}) => verb === 'server');
    const solved = steps.findIndex(({verb}, at) => at > away && verb === 'release');
    const page = await goThrough(browser, program, {query, steps: steps.slice(0, solved + 1)}, () => {});
    await repeatUntil(() => page.errors.some((error) => error.includes('setTaskScore')));
    const scores = () => told().match(/setTaskScore .*"taskID":5122/g) ?? [];
    assert.deepEqual(scores(), []);
    await page.send('Fetch.disable');  // the server is back
    await page.close();
    await repeatUntil(() => scores().length);
    await pause(1000);
    assert.equal(scores().length, 1);
  },

  async 'a task that a page names waits for the sounds, which come behind the program'() {
    const page = await browser.open('about:blank');
    const hear = page.hear.bind(page);
    let sounds;
    page.hear = (method, params) => method === 'Fetch.requestPaused' ? sounds = params.requestId : hear(method, params);
    await page.send('Fetch.enable', {patterns: [{urlPattern: '*/sounds.data'}]});
    await page.send('Page.navigate', {url: `${program}/?taskID=5101`});
    await page.ready();
    const trayIsUp = async () => await page.colour(20, 650) === '246,231,201';
    await pause(6000);  // in which it would have come
    assert.ok(!await trayIsUp());
    await page.send('Fetch.continueRequest', {requestId: sounds});
    await repeatUntil(trayIsUp);
    assert.deepEqual(page.errors, []);
  },

  async 'a page that cannot load the program says so'() {
    const page = await browser.open('about:blank');
    await page.send('Network.enable');
    await page.send('Network.setBlockedURLs', {urls: ['*.wasm']});
    await page.send('Page.navigate', {url: `${site.url}?sample=login`});
    await page.until(`/load the page again/.test(document.getElementById('message')?.textContent)`);
    assert.ok(await page.evaluate(`!document.getElementById('loading').hidden`));
  },
};

const BUTTONS = ['greeting', 'form', 'too long', 'missing', 'no address', 'given up', 'sound', 'stream', 'quiet', 'page',
                 'script', 'full screen'];
function pressOn(page) {
  return (name) => page.click(100, 40 + 48 * BUTTONS.indexOf(name));
}

const LONGEST = 600;  // seconds that a test may take
function late() {
  return new Promise((_, failed) => setTimeout(failed, LONGEST * 1000, new Error(`not over after ${LONGEST} seconds`)).unref());
}

let passed = 0;
let failed = 0;
const wanted = process.argv[2] ?? '';
for (const [name, test] of Object.entries(tests)) {
  if (!name.includes(wanted)) continue;
  try {
    await Promise.race([test(), late()]);
    ++passed;
    console.log(`ok      ${name}`);
  } catch (error) {
    ++failed;
    console.log(`FAILED  ${name}\n${error.stack}`);
  }
  await browser.closePages();
}
await browser.close();
site.close();
server.kill();
console.log(`${passed} passed, ${failed} failed`);
process.exitCode = failed || !passed ? 1 : 0;
