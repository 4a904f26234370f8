// Browsers in windows of their own, which are driven by their makers' protocols and touched like any
// other program's. Only the browser's own Back skips entries that a page has added to the history.
import assert from 'node:assert/strict';
import {execFileSync, spawn} from 'node:child_process';
import {existsSync, mkdtempSync, readFileSync, rmSync, writeFileSync} from 'node:fs';
import {connect} from 'node:net';
import {tmpdir} from 'node:os';
import {join} from 'node:path';
import {setTimeout as wait} from 'node:timers/promises';
import {chromium} from 'playwright-core';
import {findPlayer, staminaOf, strikeEggUntil} from './player.js';
import {makeVeteransSaves, servePage} from './programs.js';
import {faults, pass, relay} from './relay.js';
import {readSave, writeSave} from './saves.js';

const makeFolder = () => mkdtempSync(join(tmpdir(), 'vale-browser-'));

// Returns a host that gives the page's files after `delay` milliseconds.
async function serveLate(page) {
  const host = {delay: 0};
  host.address = await relay(page, async (...answer) => {
    await wait(host.delay);
    pass(...answer);
  });
  return host;
}

async function until(isDone, seconds = 60) {
  for (const end = Date.now() + 1000 * seconds; Date.now() < end;) {
    if (await isDone()) return;
    await wait(100);
  }
  throw new Error(`never came: ${isDone}`);
}

// Marionette's packets are JSON with its length before it.
class Marionette {
  constructor(port) {
    this.socket = connect(port, '127.0.0.1');
    this.socket.on('data', bytes => this.receive(bytes));
    this.received = Buffer.alloc(0);
    this.waiting = new Map();
    this.sent = 0;
  }

  receive(bytes) {
    this.received = Buffer.concat([this.received, bytes]);
    for (;;) {
      const start = this.received.indexOf(':') + 1, end = start + Number(this.received.subarray(0, start - 1));
      if (!start || this.received.length < end) return;
      const packet = JSON.parse(this.received.subarray(start, end));
      this.received = this.received.subarray(end);
      if (Array.isArray(packet)) this.waiting.get(packet[1])(packet);  // the first is a greeting
    }
  }

  async send(command, values = {}) {
    const id = ++this.sent, packet = Buffer.from(JSON.stringify([0, id, command, values]));
    this.socket.write(`${packet.length}:`);
    this.socket.write(packet);
    const [,, error, result] = await new Promise(done => this.waiting.set(id, done));
    if (error) throw new Error(`${command}: ${error.message}`);
    return result;
  }
}

// Each returns how to drive the browser; `top` is the height of its bars above the page.
async function startFirefox() {
  const folder = makeFolder(), portFile = join(folder, 'MarionetteActivePort');
  writeFileSync(join(folder, 'user.js'), 'user_pref("marionette.port", 0);\n');
  const program = spawn('firefox-esr', ['--marionette', '--no-remote', '--kiosk', '--profile', folder], {stdio: 'ignore'});
  await until(() => existsSync(portFile));
  const browser = new Marionette(Number(readFileSync(portFile)));
  const {capabilities} = await browser.send('WebDriver:NewSession');
  return {
    name: `Firefox ${capabilities.browserVersion}`,
    open: url => browser.send('WebDriver:Navigate', {url}),
    run: async (script, args) => (await browser.send('WebDriver:ExecuteScript', {script, args})).value,
    takePicture: async () => (await browser.send('WebDriver:TakeScreenshot', {full: false})).value,
    goBack: () => useWindow('key', 'alt+Left'),
    close: async () => {
      const hasEnded = new Promise(done => program.on('exit', done));
      await browser.send('Marionette:Quit');
      await hasEnded;
      browser.socket.destroy();
      rmSync(folder, {recursive: true, force: true});
    },
  };
}

async function startWebKit() {
  const port = 20000 + process.pid % 10000;
  const driver = spawn('WebKitWebDriver', [`--port=${port}`], {stdio: 'ignore', detached: true});
  const send = async (method, path, values) => {
    const reply = await fetch(`http://127.0.0.1:${port}${path}`, {method, body: values && JSON.stringify(values)});
    const {value} = await reply.json();
    if (!reply.ok) throw new Error(`${path}: ${value.message}`);
    return value;
  };
  await until(() => send('GET', '/status').catch(() => false));
  const {sessionId, capabilities} = await send('POST', '/session', {capabilities: {}});
  const session = `/session/${sessionId}`;
  return {
    name: `WebKitGTK ${capabilities.browserVersion}`,
    open: url => send('POST', `${session}/url`, {url}),
    run: (script, args) => send('POST', `${session}/execute/sync`, {script, args}),
    takePicture: () => send('GET', `${session}/screenshot`),
    goBack: () => useWindow('mousemove', 18, 18, 'click', 1),  // the button, as the browser has no key for it
    close: async () => {
      await send('DELETE', session);
      process.kill(-driver.pid);  // a browser whose page has crashed outlives its driver
    },
  };
}

async function startChromium() {
  const folder = makeFolder();
  const context = await chromium.launchPersistentContext(folder, {headless: false, viewport: null,
    executablePath: '/usr/bin/chromium', args: ['--kiosk', '--use-angle=swiftshader', '--enable-unsafe-swiftshader']});
  const [page] = context.pages();
  return {
    name: `Chromium ${context.browser()?.version() ?? ''}`,
    open: url => page.goto(url),
    run: (script, args) => page.evaluate(([script, args]) => new Function(script).apply(null, args), [script, args]),
    takePicture: async () => (await page.screenshot()).toString('base64'),
    goBack: () => useWindow('key', 'alt+Left'),
    close: async () => {
      await context.close();
      rmSync(folder, {recursive: true, force: true});
    },
  };
}

const useWindow = (...orders) => execFileSync('xdotool', orders.map(String), {encoding: 'utf8'}).trim();

const width = 500, height = 1082;  // of the page; no browser makes a narrower window
const unit = width / 1080;         // of the game's screen

// A phone in the hands of a player, as `Phone` is.
class Window {
  log = [];

  static async open(startBrowser) {
    const window = new Window(), browser = window.browser = await startBrowser();
    const id = useWindow('search', '--onlyvisible', '--name', '.').split('\n')[0];
    window.top = await browser.run('return outerHeight - innerHeight', []);  // the browser's bars
    useWindow('windowmove', id, 0, 0, 'windowsize', id, width, height + window.top, 'windowfocus', id);
    return window;
  }

  evaluate(action, value) {
    return this.browser.run('return window.eval(arguments[0])', [`(${action})(${JSON.stringify(value)})`]);
  }

  tap(x, y) { useWindow('mousemove', x * unit, this.top + height - y * unit, 'click', 1); }
  wait(seconds) { return wait(1000 * seconds); }
  saved() { return this.evaluate(readSave, 'server.json').then(JSON.parse); }
  async picture(path) { writeFileSync(path, await this.browser.takePicture(), 'base64'); }
  close() { return this.browser.close(); }
}

const settingsButton = [328, 2089];

// Back closes one screen after the other. In the main scene it asks first, and the next one leaves.
async function leavesByBack(window, addressBefore) {
  const goBack = async () => {
    window.browser.goBack();
    await window.wait(1.5);
    return window.evaluate(() => [location.href, history.state]);
  };
  const address = await window.evaluate(() => location.href);
  window.tap(...settingsButton);
  await window.wait(2);
  const place = await window.evaluate(() => history.state);
  let reached = await goBack();
  assert.deepEqual(reached, [address, place - 1]);
  while (reached[1] !== null) reached = await goBack();  // offers and news open by themselves
  assert.equal(reached[0], address);
  assert.equal((await goBack())[0], addressBefore);
}

// Some browsers keep a page that one leaves, and Back wakes it as it was. It must not save what it holds over
// what others have saved since.
async function keepsNewerSave(window, host, elsewhere, saves) {
  const newer = JSON.parse(new Map(saves).get('server.json')), many = 100000;
  findPlayer(newer).GameData.Asserts[10003] = many;
  await window.evaluate(() => addEventListener('pageshow', () => {
    FS.writeFile('/save/server.json', FS.readFile('/save/server.json'));  // as after anything that happens
    const {put} = IDBObjectStore.prototype;
    IDBObjectStore.prototype.put = function(...values) {
      localStorage.hasOldSaved = true;
      return put.apply(this, values);
    };
  }));
  await window.browser.open(elsewhere);
  await window.evaluate(writeSave, ['server.json', JSON.stringify(newer)]);
  host.delay = 3000;
  await window.evaluate(() => { history.back(); });
  await window.wait(5);
  host.delay = 0;
  assert(!await window.evaluate(() => localStorage.hasOldSaved), 'an old page has saved');
  await strikeEggUntil(window, () => window.saved(), player => {
    assert(staminaOf(player) > many / 2, 'an old page has replaced a newer save');
    return staminaOf(player) < many;
  });
}

// Each file that the page asks for fails once. It must ask again for all of them, and the player stays with his
// account service.
async function startsDespite(fault, window, account) {
  const asked = new Map();  // how often, by the file's address
  const address = await relay(await servePage('--account', account), (answer, reply, file) => {
    const isBrowsersOwn = /^\/(icon.*|app.webmanifest)?$/.test(file);
    if (!isBrowsersOwn) asked.set(file, (asked.get(file) || 0) + 1);
    (asked.get(file) === 1 ? faults[fault] : pass)(answer, reply);
  });
  await window.browser.open(address);
  await until(() => window.evaluate(() => cover.hidden), 180);
  await until(() => [...asked.values()].every(times => times > 1));
  assert.equal(await window.evaluate(() => Module.account), account);
  console.log(`started in ${window.browser.name} though ${fault} met each of ${asked.size} files`);
}

async function play(startBrowser, host, saves) {
  const window = await Window.open(startBrowser);
  try {
    const {address} = host, picture = new URL('icon-192.png', address).href;  // the saves can be written while the game isn't open
    await window.browser.open(picture);
    for (const save of saves) await window.evaluate(writeSave, save);
    const before = staminaOf(findPlayer(await window.saved()));
    await window.browser.open(address);
    // The button that starts the game lies where the forge does.
    await strikeEggUntil(window, () => window.saved(), player => staminaOf(player) < before);
    await keepsNewerSave(window, host, picture, saves);
    await leavesByBack(window, picture);
    for (const fault in faults) await startsDespite(fault, window, picture);
    console.log(`played in ${window.browser.name}`);
  } finally {
    await window.close();
  }
}

// The software renderer sometimes crashes WebKitGTK's page. A script that runs then has no result.
const crash = /page crash|Could not parse script result/;

async function playUnlessCrashed(...all) {
  for (let crashes = 0; ; ++crashes) {
    try {
      return await play(...all);
    } catch (error) {
      if (crashes === 3 || !crash.test(error.message)) throw error;
      console.log('The browser has crashed, and starts again');
    }
  }
}

try {
  const host = await serveLate(await servePage()), saves = makeVeteransSaves();
  for (const startBrowser of [startFirefox, startWebKit, startChromium])
    await playUnlessCrashed(startBrowser, host, saves);
} catch (error) {
  console.error(error);
  process.exitCode = 1;
} finally {
  process.exit();
}
