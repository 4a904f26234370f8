// Begins the decoder's program. The page's first such thread also compiles the game.
var Module = {locateFile: () => location.href.replace(/js$/, 'wasm')};
var started = new Promise(done => { Module.onRuntimeInitialized = done; });
onunhandledrejection = () => postMessage('TypeError');  // the decoder couldn't be loaded

// Says when the game begins to come. Answers with the compiled game, the status 404, or the name of the error.
async function compile(address) {
  try {
    var reply = await fetch(address);
    if (reply.status == 404) return 404;
    if (reply.ok) postMessage(200);
    return await WebAssembly.compileStreaming(reply);
  } catch (error) {
    return error.name;
  }
}

onmessage = async event => {
  if (typeof event.data == 'string') {
    var compiled = await compile(event.data);
    await started;
    onunhandledrejection = null;
    return postMessage(compiled);
  }
  await started;
  var [id, packed, size, width, height] = event.data;
  var place = _malloc(packed.length);
  HEAPU8.set(packed, place);
  var at = _DecodePage(place, packed.length, size, width, height);
  _free(place);
  var pixels = at ? HEAPU8.slice(at, at + width * height * 4) : new Uint8Array();
  _DropPixels();  // else the next page would need new memory, which is never given back
  postMessage([id, pixels, width, HEAPU8.length], [pixels.buffer]);
};
