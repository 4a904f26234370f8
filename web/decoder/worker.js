// Begins the decoder's program, which the page sends. The page's first such thread also compiles the game.
var takeProgram, program = new Promise(done => { takeProgram = done; });
var Module = {instantiateWasm: (imports, done) => {
  program.then(compiled => WebAssembly.instantiate(compiled, imports)).then(done);
  return {};
}};
var started = new Promise(done => { Module.onRuntimeInitialized = done; });
onunhandledrejection = event => postMessage(String(event.reason));

// Compiles the game while it comes, and passes its bytes on, since the page goes on where the connection breaks.
// Ends with the compiled game, or with false.
async function compile(address) {
  var reply = await fetch(address), reader = reply.clone().body.getReader();
  postMessage({status: reply.status, headers: {'Content-Type': reply.headers.get('Content-Type')}});
  var compiling = WebAssembly.compileStreaming(reply).catch(() => false);  // some hosts send a wrong type
  var pieces = [], passedAt = Date.now();
  var pass = async () => {
    var bytes = new Uint8Array(await new Blob(pieces).arrayBuffer());
    postMessage(bytes, [bytes.buffer]);
    pieces = [];
    passedAt = Date.now();
  };
  try {
    for (var piece; !(piece = await reader.read()).done;) {
      pieces.push(piece.value);
      if (Date.now() - passedAt > 500) await pass();  // each piece for itself would keep the page busy
    }
  } finally {
    await pass();
  }
  postMessage(await compiling);
}

onmessage = async event => {
  if (event.data instanceof WebAssembly.Module) return takeProgram(event.data);
  if (typeof event.data == 'string') return compile(event.data);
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
