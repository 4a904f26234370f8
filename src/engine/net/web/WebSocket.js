mergeInto(LibraryManager.library, {
  $webSockets: {},
  WebOpenSocket__deps: ['$webSockets'],
  WebOpenSocket: function(id, url) {
    var close = (code, reason) => {
      var place = allocateUTF8(reason);
      _WebSocketClosed(id, code, place);
      _free(place);
      delete webSockets[id];
    };
    try {
      var socket = webSockets[id] = new WebSocket(UTF8ToString(url));
    } catch (error) {
      return close(1006, '' + error);  // such as "ws:" on a page that came by "https:"
    }
    socket.binaryType = 'arraybuffer';
    socket.onopen = () => _WebSocketOpened(id);
    socket.onmessage = event => {
      var text = typeof event.data == 'string';
      var bytes = text ? new TextEncoder().encode(event.data) : new Uint8Array(event.data);
      var place = _malloc(bytes.length || 1);
      HEAPU8.set(bytes, place);
      _WebSocketReceived(id, place, bytes.length);
    };
    socket.onclose = event => close(event.code, event.reason);
  },
  WebSendToSocket__deps: ['$webSockets'],
  WebSendToSocket: function(id, bytes, size) {
    if (webSockets[id]) webSockets[id].send(HEAPU8.slice(bytes, bytes + size));
  },
  WebCloseSocket__deps: ['$webSockets'],
  WebCloseSocket: function(id, code, reason) {
    var socket = webSockets[id];
    if (!socket) return;
    // A page may give no other codes than these.
    if (code == 1000 || code >= 3000) socket.close(code, UTF8ToString(reason));
    else socket.close();
  },
});
