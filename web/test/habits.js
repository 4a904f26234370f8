// What a player expects of anything on a phone.
import assert from 'node:assert/strict';
import {findPlayer, logInAgain, strikeOnce} from './player.js';
import {faults, pass, relay} from './relay.js';
import {readSave} from './saves.js';

// For the page this is as if the player went to another application, or came back.
async function setHidden(phone, isHidden) {
  await phone.page.evaluate(isHidden => {
    Object.defineProperty(document, 'hidden', {value: isHidden, configurable: true});
    Object.defineProperty(document, 'visibilityState', {value: isHidden ? 'hidden' : 'visible', configurable: true});
    document.dispatchEvent(new Event('visibilitychange'));
  }, isHidden);
  await phone.wait(0.3);
}

export async function canBeInstalled(phone) {
  const {installabilityErrors} = await phone.devtools.send('Page.getInstallabilityErrors');
  assert.deepEqual(installabilityErrors, []);
}

// Some browsers ask the player, who should know by then what is to be kept.
export const hasAskedToKeepProgress = phone => phone.page.evaluate(() => measured.asksToPersist);

// Whoever plays on after the game has said that the next Back leaves is told so once more.
export async function leavesOnlyAfterWarning(phone) {
  const address = phone.page.url(), settingsButton = [328, 2089];
  const goBack = async () => {
    await phone.goBack();
    await phone.wait(0.7);
    return phone.page.evaluate(() => history.state);
  };
  while (await goBack() !== null);
  await phone.tap(...settingsButton);
  await phone.wait(1);
  assert.notEqual(await goBack(), null, 'the settings have not opened');
  await goBack();
  assert.equal(phone.page.url(), address);
}

// A host may send a whole file where the page asks for a part.
export async function readsPartsFromAnyHost(phone) {
  await phone.page.route('**/package/*', route => {
    const {range, ...headers} = route.request().headers();
    return route.continue({headers});
  });
  assert(await phone.page.evaluate(async () => {
    const {name, size} = files.find(file => file.size > largestWhole);
    const whole = new Uint8Array(await (await fetch('package/' + name)).arrayBuffer());
    const part = new Uint8Array(1000), start = size - part.length;
    inMemory.clear();
    readFile({name, size}, start, part);
    return part.every((byte, i) => byte === whole[start + i]);
  }), 'a part of a file has other bytes');
  await phone.page.unroute('**/package/*');
}

// Where the connection breaks, the page asks for the rest. A host may send the whole file again.
export async function continuesBrokenDownload(phone) {
  for (const obeysRange of [true, false]) {
    const asked = [];
    await phone.page.route('**/package/kit-*', async route => {
      const {range, ...headers} = route.request().headers();
      asked.push(range);
      if (asked.length > 1) return route.continue(obeysRange ? {} : {headers});
      const body = await (await route.fetch()).body();
      await route.fulfill({body: body.subarray(0, 1000)});
    });
    const size = await phone.page.evaluate(async () => {
      const kit = files.find(file => file.name.startsWith('kit-')), received = await receiveFile(kit);
      const whole = new Uint8Array(await (await fetch('package/' + kit.name)).arrayBuffer());
      return received.every((byte, i) => byte === whole[i]) && kit.size;
    });
    assert.deepEqual(asked, [undefined, `bytes=1000-${size - 1}`, undefined]);
    await phone.page.unroute('**/package/kit-*');
  }
}

// A newcomer's screen asks for parts of files, some of which are already loading.
export async function asksForNothingTwice(phone) {
  const asked = [];
  await phone.page.route('**/package/kit-*', route => {
    asked.push(route.request().headers().range);
    return route.continue();
  });
  await phone.page.evaluate(async () => {
    const kit = files.find(file => file.name.startsWith('kit-'));
    inMemory.delete(kit.name);
    const whole = load(kit);
    hasPart(kit.name, 1, 1000);
    await whole;
  });
  await phone.page.waitForFunction(() => !coming.size);
  assert.deepEqual(asked, [undefined]);
  await phone.page.unroute('**/package/kit-*');
}

// When the page is hidden the game saves once more, and the page may end at once.
export async function keepsLastSave(phone) {
  await phone.page.evaluate(() => document.addEventListener('visibilitychange', () => {
    localStorage.lastSave = FS.readFile('/save/server.json', {encoding: 'utf8'});
  }));
  await strikeOnce(phone);
  const address = phone.page.url();
  await phone.page.goto(new URL('app.webmanifest', address).href);
  const saved = await phone.saved();
  assert.deepEqual(saved, JSON.parse(await phone.page.evaluate(() => localStorage.lastSave)));
  phone.log.length = 0;
  await phone.page.goto(address);
}

// The text field is elsewhere on a turned phone. One held sideways has only a strip for the game, but one
// whose keyboard leaves a page wider than high is held well.
export async function canBeTurnedWhileTyping(phone) {
  const {width, height} = phone.page.viewportSize();
  const asksToTurn = () => phone.page.evaluate(() => !sideways.hidden);
  await phone.page.setViewportSize({width: height, height: width});
  await phone.wait(2);
  assert.equal(await phone.page.evaluate(() => Module.canvas.getBoundingClientRect().top), 0);
  assert(await asksToTurn());
  await phone.devtools.send('Emulation.setDeviceMetricsOverride', {width, height: width / 2, deviceScaleFactor: 2,
    mobile: true, screenOrientation: {type: 'portraitPrimary', angle: 0}});
  await phone.wait(1);
  assert(!await asksToTurn());
  await phone.devtools.send('Emulation.clearDeviceMetricsOverride');
  await phone.page.setViewportSize({width, height});
}

// A letter from a font for rare characters comes later, as pictures do. The game stands still for what isn't fetched.
export async function playsOnWhileLetterComes(phone) {
  await phone.page.keyboard.insertText('한');
  await phone.wait(2);
  const kinds = await phone.page.waitForFunction(() => {
    const asked = performance.getEntriesByType('resource').filter(each => each.name.includes('/fonts-fallback-'));
    return !coming.size && asked.length && asked.map(each => each.initiatorType);
  });
  assert.deepEqual([...new Set(await kinds.jsonValue())], ['fetch'], 'the game stands still for a letter');
  await phone.page.keyboard.press('Backspace');
}

export async function staysUprightInFullScreen(phone) {
  assert.equal(await phone.page.evaluate(() => measured.lock), 'portrait');
}

export async function tellsOfLostConnection(phone) {
  await phone.devtools.send('Network.clearBrowserCache');
  await phone.context.setOffline(true);
  await phone.page.evaluate(() => {
    inMemory.clear();
    hasPart(files.find(file => file.name.startsWith('music-')).name, -1);
  });
  const notice = phone.page.getByText('There is no connection');
  await notice.waitFor();
  await phone.context.setOffline(false);
  await notice.waitFor({state: 'hidden'});
}

// The keyboard leaves only the upper part of the page to see. After the turn, the game's next frame
// tells where the text is.
export async function showsTextAboveKeyboard(phone) {
  const untilMoved = (height, isMoved) => phone.page.waitForFunction(([height, isMoved]) => {
    Object.defineProperty(visualViewport, 'height', {value: innerHeight - height, configurable: true});
    visualViewport.dispatchEvent(new Event('resize'));
    return Module.canvas.getBoundingClientRect().top < 0 === isMoved;
  }, [height, isMoved]);
  await untilMoved(600, true);
  await untilMoved(0, false);
}

export async function neitherZoomsNorSelects(phone) {
  await phone.devtools.send('Input.synthesizePinchGesture', {x: 200, y: 300, scaleFactor: 2});
  await phone.devtools.send('Input.synthesizeTapGesture', {x: 200, y: 300, duration: 800});
  assert.deepEqual(await phone.page.evaluate(() => [visualViewport.scale, `${getSelection()}`]), [1, '']);
}

export async function isSilentInBackground(phone) {
  const stateOfSound = () => phone.page.evaluate(() => measured.sound && measured.sound.state);
  assert.equal(await stateOfSound(), 'running');
  await setHidden(phone, true);
  assert.equal(await stateOfSound(), 'suspended');
  await setHidden(phone, false);
  assert.equal(await stateOfSound(), 'running');
}

export async function survivesLostPictures(phone) {
  const sizeOfPicture = async () => (await phone.page.screenshot()).length;
  const before = await sizeOfPicture();
  await phone.page.evaluate(async () => {
    const loss = Module.canvas.getContext('webgl').getExtension('WEBGL_lose_context');
    loss.loseContext();
    await new Promise(done => setTimeout(done, 500));
    loss.restoreContext();
  });
  await phone.wait(3);
  await phone.untilSeen();
  assert(await sizeOfPicture() > before / 2, 'the picture is gone');
}

export async function refusesSecondTab(phone, address) {
  const tab = await phone.context.newPage();
  await tab.goto(address);
  await tab.getByText('already running').waitFor();
  await tab.close();
}

export async function tellsOfMissingGraphics(phone, address) {
  const tab = await phone.context.newPage();
  await tab.addInitScript(() => { HTMLCanvasElement.prototype.getContext = () => null; });
  await tab.goto(address);
  await tab.getByText('can’t draw the game').waitFor();
  await tab.close();
}

export async function startsAgainAfterCrash(phone) {
  const before = findPlayer(await phone.saved());
  await phone.page.evaluate(() => {
    WebGLRenderingContext.prototype.clear = () => { throw new Error('a crash'); };
  });
  const message = phone.page.getByText('has stopped');
  await message.waitFor();
  phone.log.length = 0;
  await message.tap();
  await phone.untilLogged('OnLoadConfigs Completed');
  assert.equal(findPlayer(await phone.saved()).Name, before.Name);
}

export async function playsWhereNothingIsKept(phone, address) {
  const tab = await phone.context.newPage();
  await tab.addInitScript(() => {
    LockManager.prototype.request = async () => { throw new Error('refused'); };
    IDBFactory.prototype.open = () => { throw new Error('refused'); };
    Object.defineProperty(window, 'localStorage', {get: () => { throw new Error('refused'); }});
  });
  await tab.goto(address);
  await tab.waitForFunction(() => cover.hidden);
  await tab.close();
}

// A database that can't be opened now and then may hold far more than the new game that begins without it.
export async function leavesWhatItCouldNotRead(phone, address) {
  const tab = await phone.context.newPage();
  await tab.addInitScript(() => {
    const {open} = IDBFactory.prototype;
    // A version that is too old is an error.
    IDBFactory.prototype.open = function(name) { return open.call(this, name, window.isReadable ? undefined : 1); };
  });
  await tab.goto(address);
  await tab.waitForFunction(() => cover.hidden);
  await tab.evaluate(() => { window.isReadable = true; });
  await tab.waitForTimeout(4000);  // the game saves every three seconds
  assert(findPlayer(JSON.parse(await tab.evaluate(readSave, 'server.json'))), 'a new game has replaced the saved one');
  await tab.close();
}

// Safari 15.2 can't tell of a second tab, and some browsers name no real language.
export async function startsInOddBrowsers(phone, address) {
  const tab = await phone.context.newPage();
  await tab.addInitScript(() => {
    Object.defineProperty(navigator, 'language', {value: 'C'});
    Object.defineProperty(navigator, 'locks', {value: undefined});
    delete window.BroadcastChannel;
  });
  await tab.goto(address);
  await tab.waitForFunction(() => cover.hidden);
  await tab.close();
}

// Their pictures come later.
// The hourglass may come just before a touch that is meant for what the player has seen.
export async function canBeTouchedBelowHourglass(phone) {
  const hit = await phone.page.evaluate(() => {
    waiting.hidden = false;
    const {id} = document.elementFromPoint(innerWidth / 2, innerHeight / 2);
    waiting.hidden = true;
    return id;
  });
  assert.equal(hit, 'canvas');
}

export async function opensScreensWithoutConnection(phone, address) {
  await phone.open(address);
  await phone.untilLogin();
  await phone.page.route('**/package/*', route => route.abort());
  await logInAgain(phone);
  const secondsOfWaiting = await phone.page.evaluate(async () => {
    let count = 0;
    for (let i = 0; i < 80; ++i) {
      await pause(0.1);
      count += !waiting.hidden;
    }
    return count / 10;
  });
  assert(secondsOfWaiting < 2, `the main scene opened after ${secondsOfWaiting} s`);
  assert(await phone.page.evaluate(() => lost.size), 'the main scene had all of its pictures');
  await phone.page.close();
}

// It falls silent in the middle of the page itself, whose script stands at the end, and gives programs a wrong type.
export async function startsFromPoorHost(phone, address) {
  let asked = 0;
  const host = await relay(address, (answer, reply, file) => {
    if (file.endsWith('.wasm')) answer.headers['content-type'] = 'application/octet-stream';
    (file === '/' && !asked++ ? faults['a silence'] : pass)(answer, reply);
  });
  const tab = await phone.context.newPage(), warnings = [];
  tab.on('console', message => { if (message.type() === 'warning') warnings.push(message.text()); });
  await tab.goto(host, {waitUntil: 'commit'});
  await tab.waitForFunction(() => window.cover && cover.hidden);
  assert(!warnings.some(text => text.includes('MIME')), 'the page asked again for a program that had come');
  await tab.close();
}

export async function showsNoIncompleteLogin(phone, address) {
  const tab = await phone.context.newPage();
  let isLost = true;
  await tab.route(/kit-/, route => isLost ? route.abort() : route.continue());
  await tab.goto(address);
  await tab.waitForFunction(() => !waiting.hidden);
  await tab.waitForTimeout(11000);  // during the game, pictures are left out by then
  assert(!await tab.evaluate(() => cover.hidden));
  isLost = false;
  await tab.waitForFunction(() => cover.hidden);
  await tab.close();
}

// A page that came over plain HTTP from another machine has no locks.
export async function refusesSecondTabWithoutLocks(phone, address) {
  const remote = address.replace('localhost', '0.0.0.0'), tab = await phone.context.newPage();
  await tab.goto(remote);
  assert(await tab.evaluate(() => !navigator.locks));
  await tab.waitForFunction(() => cover.hidden);
  await refusesSecondTab(phone, remote);
  // One that has slept gives way. The host may take its time to answer, and until then nothing would be saved.
  await tab.evaluate(() => {
    addEventListener('pagehide', () => { localStorage.hadStopped = isStopped; });
    new BroadcastChannel('saves').postMessage({startedAt: 1});
  });
  const hadStopped = await tab.waitForFunction(() => localStorage.hadStopped);
  assert.equal(await hadStopped.jsonValue(), 'true');
  await tab.close();
}

export async function staysClearOfNotch(phone) {
  await phone.devtools.send('Emulation.setSafeAreaInsetsOverride', {insets: {top: 47, bottom: 34}});
  await phone.reload();
  await phone.untilLogged('safeArea:x=0,y=89.');
}
