// Plays the page in build/web by taps on a phone's screen. Positions are those of the views.
import assert from 'node:assert/strict';
import {spawn} from 'node:child_process';
import {mkdtempSync, readFileSync, readdirSync, rmSync, statSync} from 'node:fs';
import {tmpdir} from 'node:os';
import {dirname, join} from 'node:path';
import {fileURLToPath} from 'node:url';
import {Network} from './network.js';
import {Phone} from './phone.js';

const root = join(dirname(fileURLToPath(import.meta.url)), '../..');
const started = [];

// Starts a program, and returns what of its output fits the pattern.
async function start(command, options, pattern) {
  const program = spawn(command, options, {cwd: root, detached: true, stdio: ['ignore', 'pipe', 'pipe'],
    env: {...process.env, SDL_VIDEODRIVER: 'x11', SDL_AUDIODRIVER: 'dummy'}});
  started.push(program);
  let printed = '';
  return new Promise((found, failed) => {
    const read = text => {
      const match = pattern.exec(printed += text);
      if (match) found(match);
    };
    program.stdout.on('data', read);
    program.stderr.on('data', read);
    program.on('exit', () => failed(new Error(`${command} ended early: ${printed}`)));
  });
}

async function servePage(...options) {
  return (await start('web/serve', ['--port', '0', ...options], /http:\S+/))[0];
}

async function logIn(phone, words) {
  await phone.untilLogged('OnLoadConfigs Completed');
  await phone.wait(1);
  for (const word of words) {
    await phone.page.keyboard.type(word);
    await phone.page.keyboard.press('Enter');
  }
}

// Taps these places in turn until the saved player is as expected, and returns that player.
async function tapUntil(phone, places, readSave, isExpected) {
  const end = Date.now() + 240e3;
  while (Date.now() < end) {
    for (const [x, y] of places) {
      await phone.tap(x, y);
      await phone.wait(0.25);
    }
    const isPlayer = ([key, data]) => key.startsWith('Player ') && data.IsRoleInit;
    const [, player] = Object.entries(await readSave() || {}).find(isPlayer) || [];
    if (player && isExpected(player)) return player;
  }
  await phone.picture(join(root, 'build/web-failure.png'));
  assert.fail(`the player never got there; see build/web-failure.png. The page logged:\n${phone.log.join('\n')}`);
}

const opening = [818, 161];  // skips the story, strikes, and makes the character
// Wearing a weaker piece asks for a confirmation.
const strikeAndWear = [[738, 322], [781, 182], [752, 1029]], quest = [949, 865];
const staminaOf = player => player.GameData.Asserts[10003];
const gemsOf = player => player.GameData.Asserts[10002] || 0;
const wornBy = player => Object.keys(player.GameData.Equipments).length;

async function playAndReload(phone) {
  const save = () => phone.saved();
  await logIn(phone, ['rowan', 'secret']);
  await tapUntil(phone, [opening], save, () => true);
  const before = await tapUntil(phone, [...strikeAndWear, quest], save, player => gemsOf(player) > 0);
  assert(wornBy(before) > 0);

  await phone.reload();
  await logIn(phone, ['secret']);
  const after = await tapUntil(phone, strikeAndWear, save, player => staminaOf(player) < staminaOf(before));
  assert.equal(after.Name, before.Name);
  assert(wornBy(after) >= wornBy(before));
}

// With no screen left to close, Back would leave the page.
async function closeSettingsWithBack(phone) {
  await phone.tap(327, 2092);
  await phone.wait(2);
  await phone.page.evaluate(() => history.back());
  await phone.wait(2);
  assert(await phone.page.evaluate(() => !Module._WebGoBack()), 'a screen is still open');
}

async function survivePictureLoss(phone) {
  const sizeOfPicture = async () => (await phone.page.screenshot()).length;
  const before = await sizeOfPicture();
  await phone.page.evaluate(async () => {
    const loss = Module.canvas.getContext('webgl').getExtension('WEBGL_lose_context');
    loss.loseContext();
    await new Promise(done => setTimeout(done, 500));
    loss.restoreContext();
  });
  await phone.wait(3);
  assert(await sizeOfPicture() > before / 2, 'the picture is gone');
}

async function refuseSecondTab(phone, address) {
  const tab = await phone.context.newPage();
  await tab.goto(address);
  await tab.getByText('already running').waitFor();
  await tab.close();
}

// Apart from the frames, these depend on the build and not on the machine.
async function keepToLimits(phone) {
  const site = join(root, 'build/web');
  const sum = sizes => [...sizes].reduce((total, size) => total + size, 0);
  const figures = await phone.page.evaluate(() => ({
    stages: [1, 2].map(last => files.filter(file => file.stage <= last).map(file => file.size)),
    memory: [HEAPU8.length, ...measured.textures.values(), ...[...inMemory.values()].map(bytes => bytes.length)],
    frames: measured.frames.sort((a, b) => a - b),
  }));
  const code = readdirSync(site).filter(name => name.endsWith('.br')).map(name => statSync(join(site, name)).size);
  console.log(`Median frame: ${figures.frames[figures.frames.length >> 1].toFixed(2)} ms`);
  for (const [what, sizes, limit] of [['code', code, 2], ['files before the login', figures.stages[0], 6],
    ['files before the main scene', figures.stages[1], 12], ['memory', figures.memory, 150]]) {
    console.log(`${what}: ${(sum(sizes) / 1e6).toFixed(2)} of ${limit} MB`);
    assert(sum(sizes) <= limit * 1e6, what);
  }
}

async function playOnAnotherServer() {
  const folder = mkdtempSync(join(tmpdir(), 'vale-server-'));
  const [, port] = await start('xvfb-run', ['--auto-servernum', 'build/vale', '--save', folder, '--script',
    'web/test/server.txt'], /Login http:\/\/127\.0\.0\.1:(\d+)/);
  const save = () => JSON.parse(readFileSync(join(folder, 'server.json'), 'utf8'));
  const network = await Network.to(port);
  const phone = await Phone.start();
  try {
    await phone.open(await servePage('--account', `http://127.0.0.1:${network.port}/`));
    await logIn(phone, ['willow', 'secret']);
    await tapUntil(phone, [opening], save, () => true);
    const before = await tapUntil(phone, strikeAndWear, save, player => wornBy(player) > 0);
    network.cut();
    await phone.wait(3);
    network.restore();
    await tapUntil(phone, [...strikeAndWear, quest], save, player => staminaOf(player) < staminaOf(before));
  } finally {
    await phone.close();
    network.close();
    rmSync(folder, {recursive: true, force: true});
  }
}

try {
  const address = await servePage();
  const phone = await Phone.start();
  try {
    await phone.open(address);
    await playAndReload(phone);
    await closeSettingsWithBack(phone);
    await survivePictureLoss(phone);
    await refuseSecondTab(phone, address);
    await keepToLimits(phone);
  } finally {
    await phone.close();
  }
  await playOnAnotherServer();
} catch (error) {
  console.error(error.message);
  process.exitCode = 1;
} finally {
  for (const program of started) {
    program.removeAllListeners('exit');
    try { process.kill(-program.pid); } catch {}  // it may have ended by itself
  }
  process.exit();
}
