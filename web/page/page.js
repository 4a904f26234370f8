'use strict';
// Starts the game as soon as the files of the first stage are there. The others follow while the
// player logs in and plays. All stay in the browser's cache; in memory are only those that the game
// has read lately.

// Written by the build: the name and size of each program's files, and those of the package with their stage.
const {game, decoder, shaper, files} = BUILD;

const mostAtStart = 16 << 20, mostLater = 4 << 20;  // bytes of files in memory
const largestKept = 4 << 20;  // a larger file, which holds the fonts for rare characters, is never loaded whole
const largestWhole = 512 << 10;  // of a larger file only the parts that the game reads are loaded at once
const partSize = 256 << 10;
const stageOfSounds = 2, lastStage = 4;
const picturesOfLogin = 1100 << 10;  // bytes, about: the bar counts them before the game asks for them
const mostBacks = 10;  // without a touch between them
const patienceToLeave = 3;  // seconds for the second Back

// Some players let the browser keep nothing.
function openNotes() {
  try {
    return localStorage;
  } catch {
    return {};
  }
}

const notes = openNotes();
const isChinese = (notes.language || navigator.language).startsWith('zh');
if (isChinese) for (const file of files) if (/^(texts-zh|fonts-cjk)-/.test(file.name)) file.stage = 1;
const texts = {
  secondTab: isChinese ? '游戏已在另一个标签页中运行。请关闭它，然后点击此处。' :
                         'The game is already running in another tab. Close it there, then tap here.',
  noConnection: isChinese ? '网络连接中断，正在重试……' : 'There is no connection. Trying again…',
  newVersion: isChinese ? '游戏已更新，请点击此处继续。' : 'The game has been updated. Tap here to go on.',
  crash: isChinese ? '游戏意外停止，请点击此处重新开始。' : 'The game has stopped. Tap here to start it again.',
  oldBrowser: isChinese ? '此浏览器无法运行游戏，请更新浏览器。' : 'This browser can’t run the game. Please update it.',
  noGraphics: isChinese ? '浏览器无法绘制游戏画面。请关闭其他标签页或重启浏览器，然后点击此处。' :
                          'The browser can’t draw the game. Close other tabs or restart it, then tap here.',
  sideways: isChinese ? '请将手机竖过来。' : 'Please hold your phone upright.',
};
const cover = document.getElementById('cover');
const message = document.getElementById('message');
const bar = document.getElementById('bar');
const waiting = document.getElementById('waiting');
const sideways = document.getElementById('sideways');
sideways.textContent = texts.sideways;

let isStopped = false;

// The page can't go on until it is loaded anew, for which the player taps on the text. Without a text it is
// already loading.
function stop(text) {
  isStopped = true;
  message.textContent = text;
  cover.hidden = false;
  bar.hidden = true;
  if (text) document.onpointerdown = () => location.reload();  // a click may come from the touch that led here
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
  const most = stage < lastStage ? mostAtStart : mostLater;
  let total = 0;
  for (const each of inMemory.values()) total += each.length;
  for (const [oldest, each] of inMemory) {
    if (total <= most || oldest === name) break;
    total -= each.length;
    inMemory.delete(oldest);
  }
  return bytes;
}

// The game can't wait for this part of a file, so it stays in memory from when the file has come.
function keepPart(name, start, size) {
  const file = files.find(each => each.name === name), whole = inMemory.get(name);
  if (!file || file.size > largestKept) return;
  file.parts = file.parts || new Map();
  file.parts.set(start, {start, size, isKept: true, bytes: whole && whole.slice(start, start + size)});
}

let stage = 1;
let isPaused = false;
let isMissingFile = false;  // that the game has read before it came with its stage
let hasDrawn = false;       // the game, its first picture
let isPlaying = false;      // since the first touch or key
for (const kind of ['pointerdown', 'keydown']) addEventListener(kind, () => { isPlaying = true; }, {once: true});

// A Wi-Fi that asks for a login may answer with its own page in place of any file.
function checkReply(address, status, type) {
  if (status === 404) stop(texts.newVersion);
  if (status !== 200 && status !== 206 || /html/.test(type)) throw new Error(`${address}: ${status} ${type}`);
}

// The game can't wait for a file that it reads. From the browser's cache it takes some milliseconds.
function loadAtOnce({name, stage}, start = 0, end) {
  if (stage <= lastStage) isMissingFile = true;
  const request = new XMLHttpRequest();
  request.open('GET', 'package/' + name, false);
  request.overrideMimeType('text/plain; charset=x-user-defined');  // leaves every byte as it is
  if (end) request.setRequestHeader('Range', `bytes=${start}-${end - 1}`);
  request.send();
  checkReply(name, request.status, request.getResponseHeader('Content-Type'));
  // A host may ignore the range and send the whole file.
  const text = request.status === 206 ? request.responseText : request.responseText.slice(start, end);
  const bytes = new Uint8Array(text.length);
  for (let i = 0; i < bytes.length; ++i) bytes[i] = text.charCodeAt(i);
  return bytes;
}

// Copies a part of a file into `target`.
function readFile(file, start, target) {
  const {name, size, parts} = file;
  const part = parts && parts.get(start);
  if (part && part.bytes && part.size === target.length) return target.set(part.bytes);
  const whole = findInMemory(name) || size <= largestWhole && keepInMemory(name, loadAtOnce(file));
  if (whole) return target.set(whole.subarray(start, start + target.length));
  for (let done = 0; done < target.length;) {
    const first = Math.floor((start + done) / partSize) * partSize, key = `${name}:${first}`;
    const bytes = findInMemory(key) || keepInMemory(key, loadAtOnce(file, first, first + partSize));
    const part = bytes.subarray(start + done - first).subarray(0, target.length - done);
    target.set(part, done);
    done += part.length;
  }
}

const pause = seconds => new Promise(done => setTimeout(done, 1000 * seconds));

const coming = new Set();  // names of files that the game waits for

const lost = new Set();  // requests that have failed, until something comes again
let running = 0;         // requests

// During the game a lost connection only matters to who waits for a file.
function showConnection() {
  if (!isStopped) message.textContent = lost.size && (!cover.hidden || coming.size) ? texts.noConnection : '';
}

// Repeats a request until it succeeds. It calls `noteBytes` whenever something comes.
async function untilConnected(request) {
  const noteBytes = () => {
    awaitBytes();
    lost.delete(request);
    showConnection();
  };
  for (;; await pause(2)) {
    try {
      if (!running++) awaitBytes();
      const result = await request(noteBytes);
      noteBytes();
      return result;
    } catch (error) {
      console.warn(error);
      if (isStopped) return new Promise(() => {});
      lost.add(request);
      showConnection();
    } finally {
      --running;
    }
  }
}

const awaited = [];  // files, or parts of them, that the first picture waits for

function showProgress() {
  const sum = (all, key) => all.reduce((total, each) => total + (each[key] || 0), 0);
  const now = files.filter(file => hasDrawn ? file.stage === stage : file.stage <= stageOfSounds);
  let size = sum(now, 'size'), received = sum(now, 'received');
  if (!hasDrawn) {
    size += Math.max(sum(awaited, 'size'), picturesOfLogin);
    received += sum(awaited, 'received');
  }
  bar.style.width = 100 * received / size + '%';
}

let requests = new AbortController(), silence = 0;

// A lost connection may stay silent for ever, so after ten seconds without any bytes all requests
// fail and are sent again.
function awaitBytes() {
  clearTimeout(silence);
  silence = setTimeout(() => {
    silence = setTimeout(endRequests, 1000);  // while the game stood still, some may have come
  }, 10e3);
}

function endRequests() {
  requests.abort(new Error('nothing comes'));
  requests = new AbortController();
  if (running) awaitBytes();
}

const ask = (address, headers) => fetch(address, {signal: requests.signal, headers});

// Returns the bytes of a file, or of a part that begins at its `start`. A download that breaks off goes on where
// it ended.
function receive(address, part, askForWhole = ask) {
  const {start = 0, size} = part, bytes = new Uint8Array(size);
  part.received = 0;
  return untilConnected(async noteBytes => {
    if (part.received === size) return bytes;  // the connection broke after the last one
    const isWhole = !('start' in part) && !part.received;  // some browsers keep only what comes whole
    const range = `bytes=${start + part.received}-${start + size - 1}`;
    const reply = await (isWhole ? askForWhole(address) : ask(address, {Range: range}));
    checkReply(address, reply.status, reply.headers.get('Content-Type'));
    const reader = reply.body.getReader();
    // A host may ignore the range and send the whole file.
    let place = reply.status === 206 ? part.received : -start;
    for (let piece; !(piece = await reader.read()).done; place += piece.value.length) {
      noteBytes();
      if (place >= size) continue;
      const wanted = piece.value.subarray(Math.max(-place, 0), size - place), at = Math.max(place, 0);
      bytes.set(wanted, at);
      part.received = Math.max(part.received, at + wanted.length);
      showProgress();
      if (!waiting.hidden) Module._WebAwaitPictures();
    }
    if (part.received < size) throw new Error(`${address} is incomplete`);
    return bytes;
  });
}

const receiveFile = (file, part = file) => receive('package/' + file.name, part);
const receiveProgram = file => receive(file.name, file);

const loading = new Map();  // promises of bytes, by name

function load(file) {
  if (!loading.has(file.name)) {
    loading.set(file.name, receiveFile(file).then(bytes => {
      for (const [start, part] of file.parts || []) {
        if (part.isKept) part.bytes = bytes.slice(start, start + part.size);
        else file.parts.delete(start);
      }
      return bytes;
    }).finally(() => loading.delete(file.name)));
  }
  return loading.get(file.name);
}

// Returns whether the game can read this part of a file without waiting. If not, it comes soon.
function hasPart(name, start, size) {
  const file = files.find(each => each.name === name);
  if (!file || inMemory.has(name)) return true;  // others lie among the saves
  const parts = file.parts = file.parts || new Map(), part = parts.get(start) || {start, size};
  if (part.bytes) return true;
  if (name.startsWith('music-') && (coming.size || !waiting.hidden)) return false;  // it can wait longest
  // Who is new here waits only for what he sees of a file. Later it comes whole, as some browsers keep no parts.
  // While a file is loading, browsers keep another request for a part of it waiting until the whole has come.
  const comesAlone = file.size > largestKept || !notes.hasFiles && !loading.has(name) && 2 * size < file.size;
  const key = comesAlone ? `${name}:${start}` : name;
  if (!coming.has(key)) {
    coming.add(key);
    if (!hasDrawn) awaited.push(comesAlone ? part : file);
    const arrival = comesAlone ? receiveFile(file, part).then(bytes => parts.set(start, Object.assign(part, {bytes}))) :
                                 load(file).then(bytes => keepInMemory(name, bytes));
    arrival.then(() => coming.delete(key));
  }
  return false;
}

async function loadStage(number) {
  stage = number;
  showProgress();
  const missing = files.filter(file => file.stage === number);
  const loadNext = async () => {
    for (let file; (file = missing.shift());) {
      while (coming.size) await pause(0.1);
      if (file.received === file.size) continue;
      const bytes = await load(file);
      if (number < lastStage) keepInMemory(file.name, bytes);
    }
  };
  // Once the game runs, most of the line is left for what it waits for.
  await Promise.all(Array.from({length: number === 1 ? 4 : 1}, loadNext));
}

// Each Back takes an entry from the browser's history. Browsers skip an entry that was added without a
// touch, or without one since the last, so each touch adds a single one.
let place = history.state || 0;  // in the history, counted from the page's first entry
let returning = 0;  // while the next Back leaves, a timer that ends this

function addToHistory() {
  // An entry would take the place of those to which the page returns.
  if (place < mostBacks && !returning) history.pushState(++place, '');
}

// Back closes the topmost screen of the game. With none to close the game says that the next one leaves: for a
// while, or until a screen opens, the page stands at its first entry, where Back is the browser's own.
function goBack(from) {
  if (Module._WebGoBack()) return;
  if (place) history.go(-place);
  place = 0;
  const end = performance.now() + 1000 * patienceToLeave;
  clearInterval(returning);
  returning = setInterval(() => {
    if (!place && !Module._WebNeedsBack() && performance.now() < end) return;
    clearInterval(returning);
    returning = 0;
    if (!place) history.go(from);
  }, 50);
}

function followHistory() {
  const from = place;
  place = history.state || 0;
  if (place < from) goBack(from);
}

const isPhone = () => matchMedia('(pointer: coarse)').matches && Math.min(screen.width, screen.height) < 600;

// The page's own shape doesn't tell: a keyboard makes it wider than high.
function isSideways() {
  if (screen.orientation) return screen.orientation.type.startsWith('landscape');
  return Math.abs(window.orientation) === 90;
}

function askToTurn() { sideways.hidden = !isPhone() || !isSideways(); }

// A phone's browser hides its bars only during a touch, and its Back first brings them back. Only a full
// screen can be kept upright.
async function fillScreen() {
  const page = document.documentElement;
  if (document.fullscreenElement || !page.requestFullscreen || !matchMedia('(pointer: coarse)').matches) return;
  try {
    await page.requestFullscreen({navigationUI: 'hide'});
    if (isPhone()) await screen.orientation.lock('portrait');
  } catch {}  // refused, and the player may turn the phone
}

// Otherwise some browsers delete the saves after a week without a visit. Others ask the player, who should
// know by then what is to be kept.
function askToKeepSaves() {
  if (!navigator.storage || !navigator.storage.persist || !Module._WebHasCharacter()) return;
  removeEventListener('pointerup', askToKeepSaves);
  navigator.storage.persist();
}

function listen() {
  addEventListener('pointerup', addToHistory);
  addEventListener('pointerup', askToKeepSaves);
  addEventListener('popstate', followHistory);
  addEventListener('touchend', fillScreen);
  for (const kind of ['resize', 'orientationchange']) addEventListener(kind, askToTurn);
  askToTurn();
  document.addEventListener('fullscreenchange', () => {
    if (!document.fullscreenElement && !document.hidden) goBack(place);
  });
  addEventListener('contextmenu', event => event.preventDefault());
  addEventListener('gesturestart', event => event.preventDefault());  // zooms on iPhones
  addEventListener('error', () => { if (Module._WebHasCrashed()) stop(texts.crash); });
}

let decoderScript, decoderProgram;

// The thread needs nothing from the host, which may be out of reach by then.
function startDecoder() {
  const worker = new Worker(decoderScript);
  decoderProgram.then(program => worker.postMessage(program));
  return worker;
}

// Lets a thread ask for a program, compile it while it comes, and pass its bytes on. Returns the reply. A program that
// the thread couldn't compile comes all the same.
const askThread = (worker, file, noteCompiled) => new Promise((answer, refuse) => {
  const {signal} = requests;
  let pieces;
  const body = new ReadableStream({start: controller => { pieces = controller; }});
  const end = error => {
    worker.terminate();
    refuse(error);
    pieces.error(error);
  };
  signal.onabort = () => { if (file.received < file.size) end(signal.reason); };  // else it still compiles
  worker.onerror = end;
  worker.onmessage = ({data}) => {
    if (data.status) return answer(new Response(body, data));
    if (data instanceof Uint8Array) return pieces.enqueue(data);
    if (typeof data === 'string') return end(new Error(data));
    if (data) noteCompiled(data);
    else worker.terminate();
    pieces.close();
  };
  worker.postMessage(new URL(file.name, location).href);
});

// Returns the game, and the thread that will decode pictures if it was that one that has compiled the game. Where its
// connection breaks, this thread asks for the rest.
async function compileGame() {
  if (!window.WebAssembly || !WebAssembly.compileStreaming) throw new Error('oldBrowser');
  decoderProgram = receiveProgram(decoder.wasm).then(bytes => WebAssembly.compile(bytes));
  decoderScript = URL.createObjectURL(new Blob([await receiveProgram(decoder.js)], {type: 'text/javascript'}));
  let worker, compiled;
  const bytes = await receive(game.wasm.name, game.wasm, () => {
    worker = startDecoder();
    return askThread(worker, game.wasm, program => { compiled = program; });
  });
  if (compiled) return [compiled, worker];
  try {
    return [await WebAssembly.compile(bytes)];
  } catch (error) {
    throw new Error(error.name === 'CompileError' ? 'oldBrowser' : error.name);
  }
}

async function loadScript(file) {
  const script = document.createElement('script');
  script.textContent = new TextDecoder().decode(await receiveProgram(file));
  document.body.append(script);
}

async function loadShaper() {
  await loadScript(shaper.js);
  return startShaper({wasmBinary: await receiveProgram(shaper.wasm)});
}

// Only a host that says that there is no such file serves the game with its local server.
function loadSettings() {
  return untilConnected(async () => {
    const reply = await ask('settings.json');
    if (reply.status === 404) return {};
    checkReply('settings.json', reply.status, reply.headers.get('Content-Type'));
    return reply.json();
  });
}

async function start() {
  const compiling = compileGame();
  const parts = Promise.all([compiling, loadSettings()]);
  parts.catch(fail);
  window.Module = {
    canvas: document.getElementById('canvas'),
    instantiateWasm: (imports, done) => {
      parts.then(async ([[compiled, worker], {account = ''}]) => {
        Module.decoder = worker;
        Module.account = account;
        done(await WebAssembly.instantiate(compiled, imports), compiled);
      }).catch(fail);
      return {};
    },
    files, hasPart, keepPart, readFile, startDecoder, loadShaper,
    noteLanguage: language => { notes.language = language; },
    // The game pauses when the player is faster than the files.
    isLoading: () => {
      if (isStopped) return !document.hidden;  // the game still saves when the page ends
      const isLoading = isMissingFile && stage < lastStage && !document.hidden;
      if (hasDrawn && isLoading !== isPaused) cover.hidden = !isLoading;
      if (!hasDrawn || isPaused && !isLoading) Module._WebAwaitPictures();
      else if (lost.size) Module._WebStopAwaitingPictures();
      return isPaused = isLoading;
    },
    // A unit is that of the game's screen, in pixels of the canvas.
    showWaiting: (isWaiting, unit) => {
      const {clientWidth, width} = Module.canvas;
      waiting.style.setProperty('--unit', `${unit * clientWidth / width}px`);
      waiting.hidden = !isWaiting;
    },
    stop: reason => stop(texts[reason]),
  };
  const isPrepared = new Promise(done => { Module.notePrepared = done; });
  Module.canvas.addEventListener('drawn', () => {
    hasDrawn = true;
    bar.hidden = true;
    cover.hidden = !isStopped;
  });
  const firstStage = loadStage(1);
  Promise.all([compiling, firstStage]).then(loadOthers, () => {});  // `parts` reports an error
  await Promise.all([loadScript(game.js), isPrepared, firstStage]);
  Module._WebStart();
  listen();
}

async function loadOthers() {
  await loadStage(stageOfSounds);  // while the game starts, which leaves the line free
  // Other files would delay the first picture, and who only looks at the login needs none.
  while ((!cover.hidden || !isPlaying) && !isMissingFile) await pause(0.05);
  await pause(1);  // what the touch leads to comes first
  bar.hidden = false;
  await loadStage(3);
  notes.hasFiles = true;
  await loadStage(lastStage);
  bar.hidden = true;
}

function fail(error) {
  console.error(error);
  stop(texts[error.message] || texts.crash);
}

start().catch(fail);
