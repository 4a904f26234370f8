// Begins the decoder's program.
var Module = {locateFile: () => location.href.replace(/js$/, 'wasm')};
var started = new Promise(done => { Module.onRuntimeInitialized = done; });

onmessage = async event => {
  await started;
  var [id, packed, size, width, height] = event.data;
  var place = _malloc(packed.length);
  HEAPU8.set(packed, place);
  var at = _DecodePage(place, packed.length, size, width, height);
  _free(place);
  var pixels = at ? HEAPU8.slice(at, at + width * height * 4) : new Uint8Array();
  postMessage([id, pixels], [pixels.buffer]);
};
