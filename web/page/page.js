'use strict';
// Starts the game as soon as the files of the first stage are there. The others follow while the
// player logs in and plays. All stay in the browser's cache; in memory are only those that the game
// has read lately.

// Written by the build: the names of the programs, and the name, size and stage of the package's files.
const {game, decoder, files} = BUILD;

const mostInMemory = 24 << 20;
const largestWhole = 4 << 20;  // of a larger file only the parts that the game reads are loaded
const partSize = 256 << 10;
const lastStage = 3;

const isChinese = navigator.language.startsWith('zh');
const texts = {
  secondTab: isChinese ? '游戏已在另一个标签页中运行。' : 'The game is already running in another tab.',
  noConnection: isChinese ? '网络连接中断，正在重试……' : 'There is no connection. Trying again…',
  newVersion: isChinese ? '游戏已更新，请重新打开页面。' : 'The game has been updated. Please open the page again.',
  oldBrowser: isChinese ? '此浏览器无法运行游戏，请更新浏览器。' : 'This browser can’t run the game. Please update it.',
};
const cover = document.getElementById('cover');
const message = document.getElementById('message');
const bar = document.getElementById('bar');

function showMessage(text) {
  message.textContent = text;
  cover.hidden = false;
}

const inMemory = new Map();  // bytes by name, the least recently read first

function findInMemory(name) {
  const bytes = inMemory.get(name);
  inMemory.delete(name);
  if (bytes) inMemory.set(name, bytes);
  return bytes;
}

function keepInMemory(name, bytes) {
  inMemory.set(name, bytes);
  let total = 0;
  for (const each of inMemory.values()) total += each.length;
  for (const [oldest, each] of inMemory) {
    if (total <= mostInMemory) break;
    total -= each.length;
    inMemory.delete(oldest);
  }
  return bytes;
}

let stage = 1;
let isPaused = false;
let isMissingFile = false;  // that the game has read before its stage was complete

// The game can't wait for a file that it reads. From the browser's cache it takes some milliseconds.
function loadAtOnce(name, range) {
  isMissingFile = stage < lastStage;
  const request = new XMLHttpRequest();
  request.open('GET', 'package/' + name, false);
  request.overrideMimeType('text/plain; charset=x-user-defined');  // leaves every byte as it is
  if (range) request.setRequestHeader('Range', 'bytes=' + range);
  request.send();
  if (request.status !== 200 && request.status !== 206) throw new Error(`${name}: ${request.status}`);
  const text = request.responseText, bytes = new Uint8Array(text.length);
  for (let i = 0; i < bytes.length; ++i) bytes[i] = text.charCodeAt(i);
  return bytes;
}

// Copies a part of a file into `target`.
function readFile({name, size}, start, target) {
  if (size <= largestWhole) {
    const bytes = findInMemory(name) || keepInMemory(name, loadAtOnce(name));
    return target.set(bytes.subarray(start, start + target.length));
  }
  for (let done = 0; done < target.length;) {
    const first = Math.floor((start + done) / partSize) * partSize, key = `${name}:${first}`;
    const bytes = findInMemory(key) ||
        keepInMemory(key, loadAtOnce(name, `${first}-${first + partSize - 1}`));
    const part = bytes.subarray(start + done - first).subarray(0, target.length - done);
    target.set(part, done);
    done += part.length;
  }
}

const pause = seconds => new Promise(done => setTimeout(done, 1000 * seconds));

// Tries until the file is there.
async function load(address, onProgress = () => {}) {
  for (;; await pause(2)) {
    try {
      const reply = await fetch(address);
      if (reply.status === 404) break;
      if (!reply.ok) throw new Error(reply.status);
      const pieces = [], reader = reply.body.getReader();
      for (let piece; !(piece = await reader.read()).done;) {
        pieces.push(piece.value);
        onProgress(piece.value.length);
      }
      if (message.textContent === texts.noConnection) message.textContent = '';
      return new Uint8Array(await new Blob(pieces).arrayBuffer());
    } catch (error) {
      console.warn(`${address}: ${error}`);
      message.textContent = texts.noConnection;
    }
  }
  message.textContent = texts.newVersion;
  return new Promise(() => {});
}

const coming = new Set();  // names of files that the game waits for

function hasFile(name) {
  if (inMemory.has(name)) return true;
  if (!coming.has(name)) {
    coming.add(name);
    load('package/' + name).then(bytes => {
      keepInMemory(name, bytes);
      coming.delete(name);
    });
  }
  return false;
}

async function loadStage(number) {
  stage = number;
  const waiting = files.filter(file => file.stage === number);
  const total = waiting.reduce((sum, file) => sum + file.size, 0);
  let received = 0;
  const onProgress = size => { bar.style.width = 100 * (received += size) / total + '%'; };
  const loadNext = async () => {
    for (let file; (file = waiting.shift());) {
      const bytes = await load('package/' + file.name, onProgress);
      if (number < lastStage) keepInMemory(file.name, bytes);
    }
  };
  await Promise.all([loadNext(), loadNext(), loadNext(), loadNext()]);
}

// Back closes the topmost screen of the game. With none open it leaves the page.
function goBack() {
  if (Module._WebGoBack()) history.pushState(null, '');
  else history.back();
}

// A phone's browser hides its bars only during a touch, and its Back first brings them back.
function fillScreen() {
  const page = document.documentElement;
  if (!document.fullscreenElement && page.requestFullscreen && matchMedia('(pointer: coarse)').matches)
    page.requestFullscreen({navigationUI: 'hide'}).catch(() => {});
}

function listen() {
  history.pushState(null, '');
  addEventListener('popstate', goBack);
  addEventListener('touchend', fillScreen);
  document.addEventListener('fullscreenchange', () => {
    if (!document.fullscreenElement && !document.hidden) Module._WebGoBack();
  });
  addEventListener('contextmenu', event => event.preventDefault());
  addEventListener('gesturestart', event => event.preventDefault());  // zooms on iPhones
}

async function start() {
  const settings = fetch('settings.json').then(reply => reply.json()).catch(() => ({}));
  const code = WebAssembly.compileStreaming(fetch(game + '.wasm'));
  await loadStage(1);
  const compiled = await code;
  window.Module = {
    canvas: document.getElementById('canvas'),
    account: (await settings).account || '',
    instantiateWasm: (imports, done) => {
      WebAssembly.instantiate(compiled, imports).then(instance => done(instance, compiled));
      return {};
    },
    decoder: decoder + '.js',
    files, hasFile, readFile,
    // The game pauses when the player is faster than the files.
    isLoading: () => {
      const isLoading = isMissingFile && stage < lastStage;
      if (isLoading !== isPaused) cover.hidden = !isLoading;
      return isPaused = isLoading;
    },
    showGame: () => {
      cover.hidden = true;
      listen();
    },
    refuseSecondTab: () => showMessage(texts.secondTab),
  };
  const script = document.createElement('script');
  script.src = game + '.js';
  document.body.append(script);
  await loadStage(2);
  bar.hidden = true;
  await loadStage(lastStage);
}

start().catch(error => {
  console.error(error);
  showMessage(texts.oldBrowser);
});
