// A real Chromium without a window, driven by its debugging protocol.
import {spawn} from 'node:child_process';
import {mkdtemp, rm, writeFile} from 'node:fs/promises';
import {tmpdir} from 'node:os';
import {join} from 'node:path';

const PATIENCE = 30000;  // milliseconds

export const pause = (milliseconds) => new Promise((done) => setTimeout(done, milliseconds));

export class Browser {
  static async start(more = []) {
    const browser = new Browser();
    browser.folder = await mkdtemp(join(tmpdir(), 'orvanta-browser-'));
    const flags = [
      '--headless', '--use-angle=swiftshader', '--enable-unsafe-swiftshader', '--no-first-run',
      '--disable-background-networking', '--disable-component-update', '--disable-sync', '--remote-debugging-pipe',
      `--user-data-dir=${browser.folder}`, ...more,
    ];
    if (process.getuid() === 0) flags.push('--no-sandbox');
    // It listens on the fourth and answers on the fifth of these.
    browser.process = spawn('chromium', flags, {stdio: ['ignore', 'ignore', 'ignore', 'pipe', 'pipe']});
    browser.over = new Promise((done) => browser.process.on('exit', done));
    let rest = '';
    browser.process.stdio[4].setEncoding('utf8').on('data', (text) => {
      const messages = (rest + text).split('\0');
      rest = messages.pop();
      for (const message of messages) browser.#hear(JSON.parse(message));
    });
    return browser;
  }

  #waiting = new Map();
  #pages = new Map();
  #last = 0;

  send(method, params = {}, sessionId = undefined) {
    const id = ++this.#last;
    this.process.stdio[3].write(JSON.stringify({id, method, params, sessionId}) + '\0');
    return new Promise((done, failed) => {
      const patience = setTimeout(() => failed(new Error(`${method}: no answer`)), PATIENCE);
      this.#waiting.set(id, {done, failed, method, patience});
    });
  }

  #hear({id, result, error, method, params, sessionId}) {
    if (id === undefined) return this.#pages.get(sessionId)?.hear(method, params);
    const {done, failed, method: asked, patience} = this.#waiting.get(id);
    clearTimeout(patience);
    this.#waiting.delete(id);
    if (error) {
      failed(new Error(`${asked}: ${error.message}`));
    } else {
      done(result);
    }
  }

  // A new user has a window of their own, and nothing kept from other pages.
  async open(url, {width = 1024, height = 768, scale = 1, touch = false, newUser = false} = {}) {
    const whose = newUser ? await this.send('Target.createBrowserContext') : {};
    const {targetId} = await this.send('Target.createTarget', {url: 'about:blank', newWindow: newUser, ...whose});
    const {sessionId} = await this.send('Target.attachToTarget', {targetId, flatten: true});
    const page = new Page((method, params) => this.send(method, params, sessionId));
    this.#pages.set(sessionId, page);
    for (const part of ['Page', 'Runtime', 'Log']) await page.send(`${part}.enable`);
    await page.send('Emulation.setDeviceMetricsOverride', {width, height, deviceScaleFactor: scale, mobile: false});
    if (touch) await page.send('Emulation.setTouchEmulationEnabled', {enabled: true});
    await page.send('Page.navigate', {url});
    await page.send('Page.bringToFront');
    return page;
  }

  async closePages() {
    for (const page of this.#pages.values()) await page.close();
    this.#pages.clear();
  }

  async close() {
    await this.send('Browser.close').catch(() => this.process.kill());
    await this.over;
    await rm(this.folder, {recursive: true, force: true, maxRetries: 5});
  }
}

const KEYS = {Backspace: 8, Tab: 9, Enter: 13, Escape: 27, End: 35, ArrowLeft: 37, ArrowRight: 39, Delete: 46};

class Page {
  errors = [];  // what the page complained of
  lines = [];   // the program's diagnostic output

  constructor(send) {
    this.send = send;
  }

  hear(method, params) {
    if (method === 'Runtime.exceptionThrown') {
      const {exception, text} = params.exceptionDetails;
      this.errors.push(exception?.description ?? text);
    } else if (method === 'Runtime.consoleAPICalled' && ['error', 'assert'].includes(params.type)) {
      this.errors.push(params.args.map((part) => part.value ?? part.description).join(' '));
    } else if (method === 'Runtime.consoleAPICalled') {
      this.lines.push(params.args.map((part) => part.value).join(' '));
    } else if (method === 'Log.entryAdded' && params.entry.level === 'error') {
      this.errors.push(`${params.entry.text} ${params.entry.url ?? ''}`);
    }
  }

  async close() {
    if (!this.closed) await this.send('Page.close');
    this.closed = true;
  }

  async evaluate(expression) {
    const {result, exceptionDetails} = await this.send(
        'Runtime.evaluate', {expression, awaitPromise: true, returnByValue: true, userGesture: false});
    if (exceptionDetails) throw new Error(exceptionDetails.exception?.description ?? exceptionDetails.text);
    return result.value;
  }

  async until(expression) {
    const end = Date.now() + PATIENCE;
    while (!await this.evaluate(expression)) {
      if (Date.now() > end) throw new Error(`waited in vain for ${expression}\n${this.errors.join('\n')}`);
      await pause(20);
    }
  }

  // Takes the first line of the program that fits, and all before it.
  async line(pattern) {
    const end = Date.now() + PATIENCE;
    for (;;) {
      const at = this.lines.findIndex((line) => pattern.test(line));
      if (at >= 0) return this.lines.splice(0, at + 1).pop();
      if (Date.now() > end) throw new Error(`no line fits ${pattern}:\n${this.lines.join('\n')}`);
      await pause(20);
    }
  }

  // Everything asked for so far is drawn.
  drawn() {
    return this.evaluate('new Promise((done) => requestAnimationFrame(() => requestAnimationFrame(done)))');
  }

  // The colour of the stage at a place, as '97,166,226'.
  colour(x, y) {
    return this.evaluate(`document.getElementById('stage').getContext('2d')
        .getImageData(${x}, ${y}, 1, 1).data.subarray(0, 3).join()`);
  }

  // A word that stands for what the stage shows in this rectangle, in pixels of the picture.
  async pixels(x, y, width, height) {
    await this.drawn();
    return this.evaluate(`document.getElementById('stage').getContext('2d')
        .getImageData(${x}, ${y}, ${width}, ${height}).data
        .reduce((sum, part) => (Math.imul(sum, 31) + part) | 0, 7).toString(16)`);
  }

  // The program has drawn and goes on by itself, which it does once all letters have come.
  async ready() {
    await this.until(`document.getElementById('loading')?.hidden && !!document.getElementById('stage')`);
    await this.evaluate('resources.letters.then(() => {})');
    await this.drawn();
  }

  async mouse(type, x, y, held = type === 'mouseReleased' ? 0 : 1) {
    const button = type === 'mouseMoved' && !held ? 'none' : 'left';
    await this.send('Input.dispatchMouseEvent', {type, x, y, button, buttons: held, clickCount: 1});
  }
  move(x, y, held = 0) {
    return this.mouse('mouseMoved', x, y, held);
  }
  async click(x, y) {
    await this.move(x, y);
    await this.mouse('mousePressed', x, y);
    await this.mouse('mouseReleased', x, y);
  }
  async drag(from, to) {
    await this.move(...from);
    await this.mouse('mousePressed', ...from);
    await this.move((from[0] + to[0]) / 2, (from[1] + to[1]) / 2, 1);
    await this.move(...to, 1);
    await this.mouse('mouseReleased', ...to);
  }
  touch(type, ...points) {
    return this.send('Input.dispatchTouchEvent', {type, touchPoints: points.map(([x, y]) => ({x, y}))});
  }

  async type(text) {
    for (const letter of text) {
      const key = {key: letter, text: letter, windowsVirtualKeyCode: letter.toUpperCase().charCodeAt(0)};
      await this.send('Input.dispatchKeyEvent', {type: 'keyDown', ...key});
      await this.send('Input.dispatchKeyEvent', {type: 'keyUp', ...key});
    }
  }
  async key(key) {
    const digit = /^[0-9]$/.test(key);
    const which = {key, code: digit ? `Digit${key}` : key, windowsVirtualKeyCode: digit ? key.charCodeAt() : KEYS[key]};
    for (const type of ['rawKeyDown', 'keyUp']) {
      await this.send('Input.dispatchKeyEvent', {type, ...which});
    }
  }

  async screenshot(file) {
    await this.drawn();
    const {data} = await this.send('Page.captureScreenshot', {format: 'png'});
    const png = Buffer.from(data, 'base64');
    if (file) await writeFile(file, png);
    return png;
  }
}
