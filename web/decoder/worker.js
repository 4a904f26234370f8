// Begins the decoder's program. The same thread first compiles the game.
var Module = {locateFile: () => location.href.replace(/js$/, 'wasm')};
var started = new Promise(done => { Module.onRuntimeInitialized = done; });

onmessage = async event => {
  if (typeof event.data == 'string')
    return postMessage(await WebAssembly.compileStreaming(fetch(event.data)).catch(error => error.name));
  await started;
  var [id, packed, size, width, height] = event.data;
  var place = _malloc(packed.length);
  HEAPU8.set(packed, place);
  var at = _DecodePage(place, packed.length, size, width, height);
  _free(place);
  var pixels = at ? HEAPU8.slice(at, at + width * height * 4) : new Uint8Array();
  postMessage([id, pixels], [pixels.buffer]);
};
