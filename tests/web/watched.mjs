// Plays a script in a browser as `play` does without one: the page itself says where things are and what is shown, so
// the script goes on when the page is there, however slow the machine is.
import {join} from 'node:path';
import {pause} from './browser.mjs';
import {mouse, openProgram, touch} from './plays.mjs';

const LONGEST_AWAIT = 120;  // seconds of the program
const STEPS = 8;            // of a drag
const TRAY = [80, 940];     // between its arrows

// The words of a line, as Script.cpp reads them; each keeps its quotes for the page.
const wordsOf = (line) => line.match(/(?:"[^"]*"|[^\s"#])+|#.*/g)?.filter((word) => !word.startsWith('#')) ?? [];
const bare = (word = '') => word.replaceAll('"', '');

export class WatchedPage {
  static async open(browser, program, options = {}) {
    const watched = new WatchedPage();
    const instead = {};
    for (const program of ['orvanta', 'assessment'])
      for (const part of ['js', 'wasm']) instead[`${program}.${part}`] = `watched.${part}`;
    Object.assign(watched, await openProgram(browser, program, {query: '', ...options, instead}));
    watched.finger = !!options.finger;
    watched.hand = watched.finger ? touch : mouse;
    await watched.page.evaluate(`{
      const tell = (text, ask) => {
        const place = allocateUTF8(text);
        const answer = ask(place);
        _free(place);
        return answer;
      };
      window.placeOf = (what) => tell(what, (place) => UTF8ToString(_watchedPlace(place)));
      window.showsText = (text) => tell(text, (place) => !!_watchedText(place));
    }`);
    return watched;
  }

  async play(script) {
    for (const line of script.split('\n')) {
      const words = wordsOf(line);
      if (!words.length) continue;
      try {
        await this.#step(words);
      } catch (error) {
        throw new Error(`${line}: ${error.message}\n${this.page.errors.join('\n')}`);
      }
    }
  }

  #held = 0;

  async #step([verb, ...words]) {
    const what = words.join(' ');
    const steps = {
      wait: () => this.#wait(Number(what)),
      type: () => this.page.type(bare(what)),
      key: () => this.page.key(what),
      press: async () => this.#press(await this.#place(what)),
      release: async () => this.#release(await this.#place(what)),
      // The tray is moved when a value is wanted.
      move: async () => /ArrowEnable/.test(what) || this.#move(await this.#place(what)),
      click: async () => {
        const place = await this.#place(what);
        await this.#press(place);
        await this.#release(place);
      },
      drag: () => this.#drag(what),
      signin: () => this.play(`await shown "Account #"\nwait 1\nclick "Account #"\ntype 100\nkey Tab\ntype ${words[0]}\n` +
                              `key Tab\ntype ${words[1]}\nkey Enter`),
      await: () => this.#await(words),
      expect: () => this.#await(words),  // what holds there at once may take a moment here
      server: () => words[0] === 'well' ? this.line.spoil('drop', 0) : this.line.spoil(...words),
      picture: () => this.page.screenshot(bare(words[0])),
    };
    if (!steps[verb]) throw new Error('a page cannot do this');
    await steps[verb]();
  }

  async #wait(seconds) {
    const end = await this.page.evaluate('time') + seconds;
    while (await this.page.evaluate('time') < end) await pause(10);
  }

  async #until(holds) {
    const end = await this.page.evaluate('time') + LONGEST_AWAIT;
    for (;; await pause(20)) {
      const found = await holds();
      if (found) return found;
      if (await this.page.evaluate('time') > end) throw new Error(`not within ${LONGEST_AWAIT} seconds`);
    }
  }

  #find = (what) => this.page.evaluate(`placeOf(${JSON.stringify(what)})`);
  async #place(what) {
    return (await this.#until(() => this.#find(what))).split(' ').map(Number);
  }

  async #await(words) {
    const wanted = words[0] !== 'no';
    const [kind, ...what] = wanted ? words : words.slice(1);
    const holds = {
      text: () => this.page.evaluate(`showsText(${JSON.stringify(bare(what[0]))})`),
      shown: async () => !!await this.#find(what.join(' ')) || what[0] === 'tray' && wanted && this.#hasMoved(),
      call: () => this.line.heard(what.map(bare)),
    };
    await this.#until(async () => await holds[kind]() === wanted);
  }

  // A tray that was moved shows other values than without a browser; what is wanted of it is looked for then.
  #hasMoved = async () => !!await this.#find('LeftArrowEnable');

  async #move(place) {
    await this.hand.move(this.page, place, this.#held);
  }
  async #press(place) {
    await this.#move(place);
    await this.hand.press(this.page, place, this.#held = 1);
  }
  async #release(place) {
    await this.hand.release(this.page, place, this.#held = 0);
  }
  // Moves a long tray, first to its end, until the value lies between the arrows. Slower than the rest: at full pace it
  // would be past before the pointer leaves the arrow.
  async #reach(value) {
    const TO_THE_END = 10;
    const pace = await this.page.evaluate('pace');
    await this.page.evaluate('pace = Math.min(pace, 1)');
    let tries = 0;
    await this.#until(async () => {
      const x = parseFloat(await this.#find(value));
      if (x >= TRAY[0] && x <= TRAY[1]) return true;
      const unseen = Number.isNaN(x);
      const back = unseen ? tries++ >= TO_THE_END : x < TRAY[0];
      const place = await this.#find(back ? 'LeftArrowEnable' : 'RightArrowEnable');
      if (!place) return !unseen;  // nothing further that way: a short tray is wider than between its arrows
      const arrow = place.split(' ').map(Number);
      await (this.finger ? this.#press(arrow) : this.#move(arrow));
      await this.#wait(unseen ? 0.4 : 0.1);
      await (this.finger ? this.#release(arrow) : this.#move([512, 200]));
      return false;
    });
    await this.page.evaluate(`pace = ${pace}`);
  }
  async #drag(what) {
    if (what.startsWith('tray ')) await this.#reach(what.split(' to ')[0]);
    const [from, to] = await Promise.all(what.split(' to ').map((end) => this.#place(end)));
    await this.#press(from);
    for (let i = 1; i <= STEPS; ++i) await this.#move(from.map((start, axis) => start + (to[axis] - start) * i / STEPS));
    await this.#release(to);
  }
}

// A file of scripts, one after the other: each begins with its start.
export function scriptsOf(text) {
  return text.replace(/^#.*\n/gm, '').split(/^(?=start\b)/m).filter((part) => part.trim()).map((part) => {
    const [, query, script] = /^(?:start *(.*)\n)?([^]*)$/.exec(part);
    return {query: (query ?? '').trim().replace(/ +/g, '&'), script};
  });
}

// Goes all ways, some at once, and tells in a line each what went wrong; `folder` gets a picture of it.
export async function goAll({browser, program}, ways, {finger = false, pace = 4, folder}) {
  const AT_ONCE = 4;
  const left = [...ways];
  const failed = [];
  const goOn = async () => {
    for (let way; way = left.shift();) {
      let watched;
      try {
        watched = await WatchedPage.open(browser, program, {query: way.query, finger, pace});
        await watched.play(way.script);
        if (watched.page.errors.length) throw new Error(watched.page.errors.join('\n'));
      } catch (error) {
        failed.push(`${way.query || 'start'}: ${error.message}`);
        await watched?.page.screenshot(join(folder, `failed-${failed.length}.png`)).catch(() => {});
      }
      await watched?.page.close();
    }
  };
  await Promise.all(Array.from({length: AT_ONCE}, goOn));
  return failed;
}
