// Goes the ways of tests/plays in a browser: `play FILE HANDS` notes what a user's hands do and when, and a page gets
// the same. Trays in random order are none of its business, for places are all it knows.
import {execFileSync} from 'node:child_process';
import {readFileSync, writeFileSync} from 'node:fs';
import {basename, join} from 'node:path';
import {pause} from './browser.mjs';

// An mp3 of silence. All sounds that `play` hears take 0.4 s. A first frame that tells how much of the last one is
// surplus, then come empty ones.
const silence = (seconds) => {
  const SAMPLES = seconds * 24000;
  const frames = Math.ceil(SAMPLES / 576);
  const mp3 = Buffer.alloc(48 * (frames + 1));
  for (let i = 0; i <= frames; ++i) mp3.writeUInt32BE(0xFFF324C4, 48 * i);
  mp3.write('Info', 13);
  mp3.write('LAME', 21);
  mp3.writeUInt16BE(frames * 576 - SAMPLES, 43);
  return mp3.toString('base64');
};

// A call as the practice server tells of it: the assessment's are forms that name their function.
function callOf(url, body) {
  const name = basename(new URL(url).pathname);
  if (!name.endsWith('.php')) return {name, ...JSON.parse(body)};
  const form = Object.fromEntries(new URLSearchParams(body));
  return {name: form.sendRequest, ...form};
}

// Between a page and its server: answers for the sounds, and drops as many requests as it is told to.
export class Line {
  // instead: files that the page gets in place of others.
  static async of(page, instead = {}, soundLength = 0.4) {
    const line = new Line();
    line.#instead = Object.entries(instead);
    line.#sound = silence(soundLength);
    const hear = page.hear.bind(page);
    page.hear = (method, params) => {
      if (method !== 'Fetch.requestPaused') return hear(method, params);
      const [verb, more] = line.#answer(params.request);
      page.send(`Fetch.${verb}`, {requestId: params.requestId, ...more}).catch(() => {});
    };
    await page.send('Fetch.enable', {patterns: [{urlPattern: '*'}]});
    return line;
  }

  #instead;
  #sound;
  #calls = [];
  #drops = 0;
  #part = '';
  spoil(fault, times = '1', part = '') {
    if (fault !== 'drop') throw new Error(`a page's server cannot be ${fault}`);
    [this.#drops, this.#part] = [Number(times), part];
  }

  // Did the page call FUNCTION [member=value...] [times N]?
  heard([name, ...more]) {
    const times = more.includes('times') ? Number(more.at(-1)) : undefined;
    const members = more.filter((word) => word.includes('=')).map((word) => /^([^=]*)=(.*)$/s.exec(word));
    const count = this.#calls.filter((call) => call.name === name &&
        members.every(([, member, value]) => String(call[member] ?? '') === value)).length;
    return times === undefined ? count > 0 : count === times;
  }

  #answer({url, postData}) {
    if (postData) this.#calls.push(callOf(url, postData));
    if (this.#drops > 0 && url.includes(this.#part)) {
      --this.#drops;
      return ['failRequest', {errorReason: 'ConnectionClosed'}];
    }
    const other = this.#instead.find(([name]) => url.includes(`/${name}`));
    if (other) return ['continueRequest', {url: url.replace(...other)}];
    if (!url.includes('.mp3')) return ['continueRequest', {}];
    const responseHeaders = [{name: 'Content-Type', value: 'audio/mpeg'}];
    return ['fulfillRequest', {responseCode: 200, responseHeaders, body: this.#sound}];
  }
}

// Plays tests/plays/NAME.play without a window and saves a picture, NAME-1.png and so on, a little after each text that
// it awaits. Gives what the hands did, one way for each start: {query, steps}.
export function handsOf(name, play, pictures) {
  let count = 0;
  const told = readFileSync(new URL(`../plays/${name}.play`, import.meta.url), 'utf8');
  const script = told.replace(
      /^await text .*$/gm, (line) => `${line}\nwait 3\npicture ${pictures}/${name}-${++count}.png`);
  return handsOfScript(name, script, play, pictures);
}

// The same of any script.
export function handsOfScript(name, script, play, pictures) {
  const file = join(pictures, name);
  writeFileSync(`${file}.play`, script);
  execFileSync(play, [`${file}.play`, `${file}.hands`], {stdio: 'ignore'});
  const ways = [];
  for (const line of readFileSync(`${file}.hands`, 'utf8').trim().split('\n')) {
    const [, time, verb, rest] = /^(\S+) (\S+) ?(.*)$/.exec(line);
    if (verb === 'start') {
      ways.push({query: rest, steps: []});
    } else {
      ways.at(-1).steps.push({time: Number(time), verb, rest});
    }
  }
  return ways;
}

export const mouse = {
  press: (page, place) => page.mouse('mousePressed', ...place),
  move: (page, place, held) => page.move(...place, held),
  release: (page, place) => page.mouse('mouseReleased', ...place),
};
export const touch = {
  press: (page, place) => page.touch('touchStart', place),
  move: (page, place, held) => held && page.touch('touchMove', place),
  release: (page) => page.touch('touchEnd'),
};

// A page with the program, and its line to the server. pace: how much faster than a clock the program's time goes.
export async function openProgram(browser, program, {query, finger = false, pace = 1, instead}) {
  const page = await browser.open('about:blank', {newUser: true, touch: finger});
  await page.send('Emulation.setFocusEmulationEnabled', {enabled: true});
  const line = await Line.of(page, instead, 0.4 / pace);
  await page.send('Page.navigate', {url: `${program}/${query && `?${query}`}`});
  await page.ready();
  // The program's own time, which falls behind when the machine is busy.
  await page.evaluate(`{
    const frame = _pageFrame;
    window.time = 0;
    // Faster only as long as its frames stay short: a long one moves what a hand wants to stop.
    window.pace = ${pace};
    const quick = (seconds) => Math.min(seconds * pace, Math.max(seconds, 0.08));
    // It stands still while a server is asked: where the hands were noted, replies took no time.
    _pageFrame = (window_, seconds) => {
      const passed = Object.keys(exchanges.running).length ? 0 : quick(seconds);
      time += passed;
      frame(window_, passed);
    };
  }`);
  return {page, line};
}

// Does the same in a page, with the mouse or a finger. look(page, name) is called where there is a picture to compare.
export async function goThrough(browser, program, {query, steps, finger}, look) {
  const {page, line} = await openProgram(browser, program, {query, finger});
  const hand = finger ? touch : mouse;
  let held = 0;
  const acts = {
    move: (place) => hand.move(page, place.split(' ').map(Number), held),
    press: (place) => hand.press(page, place.split(' ').map(Number), held = 1),
    release: (place) => hand.release(page, place.split(' ').map(Number), held = 0),
    key: (name) => page.key(name),
    type: (text) => page.type(text),
    picture: (file) => look(page, basename(file, '.png')),
    server: (what) => line.spoil(...what.split(' ')),
  };
  let late = 0.3;  // grows with each delay: a user waits as long after a step that was slow
  for (const {time, verb, rest} of steps) {
    for (let left; (left = time + late - await page.evaluate('time')) > 0;) await pause(Math.max(left * 900, 5));
    late = Math.max(late, await page.evaluate('time') - time);
    if (!acts[verb]) throw new Error(`a page knows no ${verb}`);
    await acts[verb](rest);
  }
  return page;
}
