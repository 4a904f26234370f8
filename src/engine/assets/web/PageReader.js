mergeInto(LibraryManager.library, {
  // Pixels take far more memory than packed pages, so few pages are decoded ahead of the GPU.
  $webPages: {
    waiting: [], decoded: 0,
    decodeNext: function() {
      var pages = webPages;
      for (; pages.decoded < 2 && pages.waiting.length; ++pages.decoded) {
        var page = pages.waiting.shift();
        Module['decoder'].postMessage(page, [page[1].buffer]);
      }
    },
    receive: function(event) {
      var [id, pixels] = event.data, sent = 0, kPiece = 4 << 20;  // bytes in each frame
      var sendPiece = () => {
        var piece = pixels.subarray(sent, sent + kPiece), place = _WebMakeRoomForPixels(id, pixels.length);
        HEAPU8.set(piece, place + sent);
        sent += piece.length;
        if (sent < pixels.length) return requestAnimationFrame(sendPiece);
        _WebReceivePixels(id);
        --webPages.decoded;
        webPages.decodeNext();
      };
      requestAnimationFrame(sendPiece);
    },
  },
  WebDecodePage__deps: ['$webPages'],
  WebDecodePage: function(id, packed, packedSize, size, width, height) {
    if (!Module['decoder']) return false;
    Module['decoder'].onmessage = webPages.receive;
    webPages.waiting.push([id, HEAPU8.slice(packed, packed + packedSize), size, width, height]);
    webPages.decodeNext();
    return true;
  },
});
