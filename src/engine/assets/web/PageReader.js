mergeInto(LibraryManager.library, {
  $webDecoder: {worker: null, pixels: {}},
  WebDecodePage__deps: ['$webDecoder'],
  WebDecodePage: function(id, packed, packedSize, size, width, height) {
    var decoder = webDecoder;
    if (!Module['decoder']) return false;
    if (!decoder.worker) {
      decoder.worker = new Worker(Module['decoder']);
      decoder.worker.onmessage = event => {
        var [id, pixels] = event.data;
        decoder.pixels[id] = pixels;
        _WebPageDecoded(id, pixels.length);
        delete decoder.pixels[id];
      };
    }
    var bytes = HEAPU8.slice(packed, packed + packedSize);
    decoder.worker.postMessage([id, bytes, size, width, height], [bytes.buffer]);
    return true;
  },
  WebCopyPixels__deps: ['$webDecoder'],
  WebCopyPixels: function(id, from, count, to) {
    HEAPU8.set(webDecoder.pixels[id].subarray(from, from + count), to);
  },
});
