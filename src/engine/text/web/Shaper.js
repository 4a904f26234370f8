mergeInto(LibraryManager.library, {
  $webShaper: {
    loading: null,
    program: null,  // with a memory of its own
    // Copies bytes into that memory for the time of a call.
    lend: function(from, size, call) {
      var there = webShaper.program._malloc(size);
      webShaper.program.HEAPU8.set(HEAPU8.subarray(from, from + size), there);
      var result = call(there);
      webShaper.program._free(there);
      return result;
    },
    take: function(from, size, to) {
      HEAPU8.set(webShaper.program.HEAPU8.subarray(from, from + size), to);
    },
  },
  WebLoadShaper__deps: ['$webShaper'],
  WebLoadShaper: function() {
    webShaper.loading = webShaper.loading || Module['loadShaper']().then(program => {
      webShaper.program = program;
      _WebShaperLoaded();
    });
  },
  WebOpenFont__deps: ['$webShaper'],
  WebOpenFont: function(file, size) {
    return webShaper.lend(file, size, there => webShaper.program._OpenFont(there, size));
  },
  WebCloseFont__deps: ['$webShaper'],
  WebCloseFont: function(font) { webShaper.program._CloseFont(font); },
  WebShape__deps: ['$webShaper'],
  WebShape: function(font, letters, count) {
    return webShaper.lend(letters, count * 4, there => webShaper.program._Shape(font, there, count));
  },
  WebTakeGlyphs__deps: ['$webShaper'],
  WebTakeGlyphs: function(to, size) { webShaper.take(webShaper.program._Glyphs(), size, to); },
  WebFindLevels__deps: ['$webShaper'],
  WebFindLevels: function(text, size, levels) {
    webShaper.lend(text, size * 2, there => {
      webShaper.take(webShaper.program._FindLevels(there, size), size + 1, levels);
      webShaper.take(there, size * 2, text);
    });
  },
});
