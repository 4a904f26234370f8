mergeInto(LibraryManager.library, {
  $webFetches: {},  // what stops each, by its id
  WebFetch__deps: ['$webFetches'],
  WebFetch: function(id, url, body, size, type) {
    var stop = webFetches[id] = new AbortController(), options = {signal: stop.signal};
    type = UTF8ToString(type);
    if (type) {
      options.method = 'POST';
      options.headers = {'Content-Type': type};
      options.body = HEAPU8.slice(body, body + size);
    }
    var receive = async () => {
      var reply = await fetch(UTF8ToString(url), options), reader = reply.body.getReader();
      var pieces = [], received = 0;
      for (var piece; !(piece = await reader.read()).done;) {
        pieces.push(piece.value);
        _WebFetchProgress(id, received += piece.value.length);
      }
      var place = _malloc(received || 1), at = place;
      for (piece of pieces) {
        HEAPU8.set(piece, at);
        at += piece.length;
      }
      _WebFetchDone(id, reply.status, place, received);
    };
    receive().catch(error => {
      if (!stop.signal.aborted) _WebFetchDone(id, 0, _malloc(1), 0);
    });
  },
  WebStopFetch__deps: ['$webFetches'],
  WebStopFetch: function(id) {
    if (webFetches[id]) webFetches[id].abort();
    delete webFetches[id];
  },
  WebIsOnline: function() { return navigator.onLine; },
});
