// What the page may cost. Only what is the same on each machine must keep within its limit.
import assert from 'node:assert/strict';
import {readdirSync, statSync} from 'node:fs';
import {join} from 'node:path';
import {root} from './programs.js';

const sum = sizes => [...sizes].reduce((total, size) => total + size, 0);

function tell(limit, unit, what, value) {
  console.log(`${what}: ${value.toFixed(2)} of ${limit} ${unit}${value > limit ? ', TOO MUCH' : ''}`);
}

function keepWithin(limit, unit, what, value) {
  tell(limit, unit, what, value);
  assert(value <= limit, what);
}

export async function startsQuickly(phone) {
  tell(1.5, 's', 'Start', await phone.busyTime());
}

export async function staysSmall(phone) {
  const site = join(root, 'build/web');
  const code = readdirSync(site).filter(name => name.endsWith('.br')).map(name => statSync(join(site, name)).size);
  keepWithin(2, 'MB', 'Code', sum(code) / 1e6);
  const [login, mainScene, memory] = await phone.page.evaluate(() => [
    ...[1, 2].map(last => files.filter(file => file.stage <= last).map(file => file.size)),
    [HEAPU8.length, ...measured.textures.values(), ...[...inMemory.values()].map(bytes => bytes.length)],
  ]);
  keepWithin(6, 'MB', 'Files before the login', sum(login) / 1e6);
  keepWithin(12, 'MB', 'Files before the main scene', sum(mainScene) / 1e6);
  tell(150, 'MB', 'Memory', sum(memory) / 1e6);
}

export function drawsSmoothly(frames) {
  tell(1.5, 'ms', 'Median frame', frames[frames.length >> 1]);
  tell(50, 'ms', 'Longest frame', frames.at(-1));
}
