mergeInto(LibraryManager.library, {
  $webPages: {
    waiting: [], sent: [],  // for the decoder, and the numbers of those that it has
    decoded: {},            // until the GPU has them, by their number
    memory: 0,              // of the decoder
    timer: 0,
    // Pixels take far more memory than packed pages, so few pages are decoded at a time.
    decodeNext: function() {
      var pages = webPages;
      while (pages.sent.length < 2 && pages.waiting.length) {
        var page = pages.waiting.shift();
        pages.sent.push(page[0]);
        Module['decoder'].postMessage(page, [page[1].buffer]);
      }
      if (pages.sent.length) return;
      // The decoder's memory, too, only grows, so after large pages a new one takes its place.
      if (pages.memory > 8 << 20) pages.timer = setTimeout(pages.renew, 300);
      else pages.timer = setTimeout(pages.stop, 3000);
    },
    renew: function() {
      webPages.stop();
      webPages.start();
      webPages.timer = setTimeout(webPages.stop, 3000);
    },
    start: function() {
      clearTimeout(webPages.timer);
      var decoder = Module['decoder'] = Module['decoder'] || Module['startDecoder']();
      decoder.onmessage = webPages.receive;
      decoder.onerror = webPages.fail;
    },
    stop: function() {
      clearTimeout(webPages.timer);
      Module['decoder'].terminate();
      Module['decoder'] = null;
      webPages.memory = 0;
    },
    receive: function(event) {
      if (typeof event.data == 'string') return webPages.fail();
      var [id, bytes, width, memory] = event.data;
      webPages.memory = memory;
      if (bytes.length) webPages.decoded[id] = {bytes: bytes, width: width};
      webPages.sent.splice(webPages.sent.indexOf(id), 1);
      _WebFinishPage(id);
      webPages.decodeNext();
    },
    // Without a decoder the game decodes the pages itself.
    fail: function() {
      var ids = [...webPages.sent, ...webPages.waiting.map(page => page[0])];
      webPages.sent = [];
      webPages.waiting = [];
      webPages.stop();
      ids.forEach(id => _WebFinishPage(id));
    },
  },
  WebDecodePage__deps: ['$webPages'],
  WebDecodePage: function(id, packed, packedSize, size, width, height) {
    webPages.start();
    webPages.waiting.push([id, HEAPU8.slice(packed, packed + packedSize), size, width, height]);
    webPages.decodeNext();
  },
  WebHasPixels__deps: ['$webPages'],
  WebHasPixels: function(id) { return id in webPages.decoded; },
  WebSendRows__deps: ['$GL', '$webPages'],
  WebSendRows: function(id, first, count) {
    var page = webPages.decoded[id], row = page.width * 4;
    GLctx.texSubImage2D(GLctx.TEXTURE_2D, 0, 0, first, page.width, count, GLctx.RGBA,
                        GLctx.UNSIGNED_BYTE, page.bytes.subarray(first * row, (first + count) * row));
  },
  WebDropPixels__deps: ['$webPages'],
  WebDropPixels: function(id) {
    var page = webPages.decoded[id];
    delete webPages.decoded[id];
    // Otherwise the browser may keep them for a while.
    if (page && page.bytes.buffer.transfer) page.bytes.buffer.transfer(0);
  },
});
