// What the page may cost.
import assert from 'node:assert/strict';
import {readdirSync, statSync} from 'node:fs';
import {join} from 'node:path';
import {Phone} from './phone.js';
import {root} from './programs.js';

const sum = sizes => [...sizes].reduce((total, size) => total + size, 0);

// Processor times are up to twice as long on a busy machine.
const busy = 2;

function keepWithin(limit, unit, what, value, tolerance = 1) {
  const text = `${what}: ${value.toFixed(2)} of ${limit} ${unit}`;
  console.log(text);
  assert(value <= limit * tolerance, text);
}

export async function startsQuickly(phone) {
  keepWithin(1.5, 's', 'Start', await phone.busyTime(), busy);
}

export async function startsQuicklyOnSlowPhone(address) {
  const phone = await Phone.start();
  try {
    await phone.openSlowly(address);
    const start = await phone.page.waitForFunction(() => cover.hidden && performance.now());
    keepWithin(5, 's', 'Start on a slow phone', await start.jsonValue() / 1000, busy);
  } finally {
    await phone.close();
  }
}

// On a slow line most of the time before the login goes into the files of the package.
export async function loadsLittleBeforeLogin(address) {
  for (const [locale, limit] of [['en', 2.5], ['zh', 3]]) {
    const phone = await Phone.start(locale);
    try {
      await phone.open(address);
      const loaded = await phone.page.waitForFunction(() => cover.hidden && performance.getEntriesByType('resource')
        .filter(each => each.name.includes('/package/')).map(each => each.transferSize));
      keepWithin(limit, 'MB', `Files before the login (${locale})`, sum(await loaded.jsonValue()) / 1e6);
    } finally {
      await phone.close();
    }
  }
}

export async function staysSmall(phone) {
  const site = join(root, 'build/web');
  // Few players need the shaper, which is loaded on demand, and the notices are only for readers.
  const isLoaded = name => name.endsWith('.br') && !/^(shaper|NOTICES)/.test(name);
  const code = readdirSync(site).filter(isLoaded).map(name => statSync(join(site, name)).size);
  keepWithin(2, 'MB', 'Code', sum(code) / 1e6);
  const mainScene = await phone.page.evaluate(() => files.filter(file => file.stage < lastStage).map(file => file.size));
  keepWithin(12, 'MB', 'Files before the main scene', sum(mainScene) / 1e6);
  keepWithin(150, 'MB', 'Memory', await phone.memory() / 1e6);
}

export function drawsSmoothly(frames) {
  keepWithin(1.5, 'ms', 'Median frame', frames[frames.length >> 1], busy);
  keepWithin(50, 'ms', 'Longest frame', frames.at(-1), busy);
}

// An idle phone stays cool: what hasn't changed isn't drawn.
export async function restsOnStillScreen(phone) {
  const countDraws = () => phone.page.evaluate(() => measured.draws);
  let before, after = await countDraws();
  for (let i = 0; i < 30 && after !== before; ++i) {
    before = after;
    await phone.wait(1);
    after = await countDraws();
  }
  assert.equal(after, before, 'a still screen is drawn again and again');
}
