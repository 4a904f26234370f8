// A phone's browser with the game's page in it.
import {execFileSync} from 'node:child_process';
import {mkdtempSync, rmSync} from 'node:fs';
import {tmpdir} from 'node:os';
import {join} from 'node:path';
import {chromium} from 'playwright-core';

const width = 412, height = 892;  // of the page, in points
const unit = width / 1080;        // of the game's screen

// Runs before the page's own scripts, and counts what it costs.
function measure() {
  window.measured = {frames: [], textures: new Map()};
  const request = window.requestAnimationFrame.bind(window);
  window.requestAnimationFrame = frame => request(time => {
    const start = performance.now();
    frame(time);
    measured.frames.push(performance.now() - start);
  });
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
  addEventListener('webglcontextlost', () => measured.textures.clear(), true);
  gl.deleteTexture = function(texture) {
    measured.textures.delete(texture);
    return deleteTexture.call(this, texture);
  };
}

export class Phone {
  static async start() {
    const phone = new Phone();
    phone.folder = mkdtempSync(join(tmpdir(), 'vale-phone-'));
    phone.context = await chromium.launchPersistentContext(phone.folder, {
      executablePath: execFileSync('which', ['chromium'], {encoding: 'utf8'}).trim(),
      args: ['--use-angle=swiftshader', '--enable-unsafe-swiftshader', '--ignore-gpu-blocklist'],
      viewport: {width, height}, deviceScaleFactor: 2, isMobile: true, hasTouch: true,
    });
    await phone.context.addInitScript(measure);
    return phone;
  }

  async close() {
    await this.context.close();
    rmSync(this.folder, {recursive: true, force: true});
  }

  async open(address) {
    this.page = await this.context.newPage();
    this.log = [];
    this.page.on('console', message => this.log.push(message.text()));
    this.page.on('pageerror', error => this.log.push(`error: ${error}`));
    await this.page.goto(address);
  }

  async reload() {
    this.log.length = 0;
    await this.page.reload();
  }

  // Counts in units of the game's screen from its lower left corner, as the views do.
  async tap(x, y) {
    await this.page.touchscreen.tap(x * unit, height - y * unit);
  }

  // Waits until the game has logged this.
  async untilLogged(text) {
    for (let i = 0; i < 300; ++i) {
      if (this.log.some(line => line.includes(text))) return;
      await this.wait(0.1);
    }
    throw new Error(`the page never logged "${text}", but\n${this.log.join('\n')}`);
  }

  wait(seconds) { return this.page.waitForTimeout(1000 * seconds); }

  async picture(path) { await this.page.screenshot({path}); }

  // What the local server has saved in the browser, or nothing.
  async saved() {
    const text = await this.page.evaluate(() => new Promise(done => {
      const opened = indexedDB.open('/save');
      opened.onerror = () => done(null);
      opened.onsuccess = () => {
        const database = opened.result;
        if (!database.objectStoreNames.contains('FILE_DATA')) return done(null);
        const read = database.transaction('FILE_DATA').objectStore('FILE_DATA').get('/save/server.json');
        read.onsuccess = () => {
          database.close();
          done(read.result ? new TextDecoder().decode(read.result.contents) : null);
        };
      };
    }));
    return text ? JSON.parse(text) : null;
  }
}
