mergeInto(LibraryManager.library, {
  WebDecodePage: function(id, packed, packedSize, size, width, height) {
    var worker = Module['decoder'], kPiece = 2 << 20;
    if (!worker) return false;
    worker.onmessage = event => {
      var [id, pixels] = event.data, sent = 0;
      var sendPiece = () => {
        var piece = pixels.subarray(sent, sent + kPiece), place = _malloc(kPiece);
        sent += piece.length;
        HEAPU8.set(piece, place);
        _WebReceivePixels(id, place, piece.length, pixels.length - sent);
        _free(place);
        if (sent < pixels.length) setTimeout(sendPiece);
      };
      sendPiece();
    };
    var bytes = HEAPU8.slice(packed, packed + packedSize);
    worker.postMessage([id, bytes, size, width, height], [bytes.buffer]);
    return true;
  },
});
