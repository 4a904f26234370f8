// A phone's browser with the game's page in it.
import {execFileSync} from 'node:child_process';
import {mkdtempSync, rmSync} from 'node:fs';
import {tmpdir} from 'node:os';
import {join} from 'node:path';
import {chromium} from 'playwright-core';
import {readSave, writeSave} from './saves.js';

const width = 412, height = 892;  // of the page, in points
const unit = width / 1080;        // of the game's screen
const patience = 180;             // seconds, most of which a busy machine needs

// Runs before the page's own scripts, and counts what it costs.
function measure() {
  window.measured = {textures: new Map(), sound: null, asksToPersist: false, draws: 0, lock: null};
  ScreenOrientation.prototype.lock = async shape => { measured.lock = document.fullscreenElement && shape; };
  const gl = WebGLRenderingContext.prototype, {texImage2D, bindTexture, deleteTexture} = gl;
  let bound = null;
  gl.bindTexture = function(target, texture) {
    bound = texture;
    return bindTexture.call(this, target, texture);
  };
  gl.texImage2D = function(...values) {
    if (values.length === 9) measured.textures.set(bound, values[3] * values[4] * 4);
    return texImage2D.apply(this, values);
  };
  const {clear} = gl;
  gl.clear = function(bits) {
    ++measured.draws;
    return clear.call(this, bits);
  };
  window.AudioContext = class extends AudioContext {
    constructor(options) {
      super(options);
      measured.sound = this;
    }
  };
  const storage = StorageManager.prototype, {persist} = storage;
  storage.persist = function() {
    measured.asksToPersist = true;
    return persist.call(this);
  };
  addEventListener('webglcontextlost', () => measured.textures.clear(), true);
  gl.deleteTexture = function(texture) {
    measured.textures.delete(texture);
    return deleteTexture.call(this, texture);
  };
}

export class Phone {
  static async start(locale = 'en') {
    const phone = new Phone();
    phone.folder = mkdtempSync(join(tmpdir(), 'vale-phone-'));
    phone.context = await chromium.launchPersistentContext(phone.folder, {
      executablePath: execFileSync('which', ['chromium'], {encoding: 'utf8'}).trim(),
      args: ['--use-angle=swiftshader', '--enable-unsafe-swiftshader', '--ignore-gpu-blocklist'],
      viewport: {width, height}, deviceScaleFactor: 2, isMobile: true, hasTouch: true, locale,
    });
    phone.context.setDefaultTimeout(1000 * patience);
    await phone.context.addInitScript(measure);
    return phone;
  }

  async close() {
    await this.context.close();
    rmSync(this.folder, {recursive: true, force: true});
  }

  async open(address) {
    this.page = await this.context.newPage();
    this.devtools = await this.context.newCDPSession(this.page);
    await this.devtools.send('Performance.enable', {timeDomain: 'threadTicks'});
    this.log = [];
    this.page.on('console', message => this.log.push(message.text()));
    this.page.on('pageerror', error => this.log.push(`error: ${error}`));
    await this.page.goto(address);
  }

  // Has a quarter of this machine's speed, and a line of 20 Mbit/s.
  async openSlowly(address) {
    this.page = await this.context.newPage();
    this.devtools = await this.context.newCDPSession(this.page);
    await this.devtools.send('Emulation.setCPUThrottlingRate', {rate: 4});
    await this.limitLine(20);
    await this.page.goto(address, {waitUntil: 'commit'});
  }

  async limitLine(megabits) {
    const speed = megabits * 1e6 / 8;
    await this.devtools.send('Network.enable');
    await this.devtools.send('Network.emulateNetworkConditions',
      {offline: false, latency: 20, downloadThroughput: speed, uploadThroughput: speed});
  }

  async reload() {
    this.log.length = 0;
    await this.page.reload();
  }

  // A new screen can't be touched before its pictures are there.
  async untilSeen() {
    await this.wait(1);
    await this.page.waitForFunction(() => document.getElementById('waiting').hidden);
  }

  async untilLogin() {
    await this.untilLogged('OnLoadConfigs Completed');
    await this.page.waitForFunction(() => cover.hidden);
    await this.wait(1);
  }

  async enter(word) {
    await this.page.keyboard.type(word);
    await this.page.keyboard.press('Enter');
  }

  // Counts in units of the game's screen from its lower left corner, as the views do.
  async tap(x, y) {
    await this.page.touchscreen.tap(x * unit, height - y * unit);
  }

  async goBack() { await this.page.evaluate(() => history.back()); }

  // Waits until the game has logged this.
  async untilLogged(text) {
    for (let i = 0; i < patience * 10; ++i) {
      if (this.log.some(line => line.includes(text))) return;
      await this.wait(0.1);
    }
    throw new Error(`the page never logged "${text}", but\n${this.log.join('\n')}`);
  }

  // Returns how long the page's thread has been busy, in seconds.
  async busyTime() {
    const {metrics} = await this.devtools.send('Performance.getMetrics');
    return metrics.find(each => each.name === 'TaskDuration').value;
  }

  // Returns the bytes that the page takes, with its pictures and its other threads.
  async memory() {
    await this.devtools.send('HeapProfiler.collectGarbage');
    const {usedSize, backingStorageSize} = await this.devtools.send('Runtime.getHeapUsage');
    const size = () => HEAPU8.length;
    const threads = this.page.workers().map(each => each.evaluate(size).catch(() => 0));  // one may just have ended
    const programs = await Promise.all([this.page.evaluate(size), ...threads]);
    const pictures = await this.page.evaluate(() => [...measured.textures.values()]);
    return [usedSize, backingStorageSize, ...programs, ...pictures].reduce((a, b) => a + b);
  }

  // Returns how long the page's thread was busy with each frame meanwhile, in sorted milliseconds.
  // A frame that isn't complete when the tracing ends has no duration.
  async framesDuring(action) {
    const frames = [];
    const collect = ({value}) => {
      for (const {name, tdur} of value) if (name === 'FireAnimationFrame' && tdur) frames.push(tdur / 1000);
    };
    this.devtools.on('Tracing.dataCollected', collect);
    await this.devtools.send('Tracing.start', {transferMode: 'ReportEvents',
      traceConfig: {includedCategories: ['devtools.timeline'], excludedCategories: ['*']}});
    await action();
    const complete = new Promise(done => this.devtools.once('Tracing.tracingComplete', done));
    await this.devtools.send('Tracing.end');
    await complete;
    this.devtools.off('Tracing.dataCollected', collect);
    return frames.sort((a, b) => a - b);
  }

  wait(seconds) { return this.page.waitForTimeout(1000 * seconds); }

  async picture(path) { await this.page.screenshot({path}); }

  // Puts a file among the game's saves, which must not be open.
  async keep(address, name, text) {
    const page = await this.context.newPage();
    await page.goto(new URL('app.webmanifest', address).href);  // the game's files can only be written from there
    await page.evaluate(writeSave, [name, text]);
    await page.close();
  }

  // What the local server has saved in the browser, or nothing.
  async saved() { return this.page.evaluate(readSave, 'server.json').then(JSON.parse); }
}
