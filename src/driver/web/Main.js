// What the program asks of web/page/page.js.
mergeInto(LibraryManager.library, {
  // Shows the package's files in a folder, and reads them when the game does.
  WebMountPackage__deps: ['$FS'],
  WebMountPackage: function(folder) {
    folder = UTF8ToString(folder);
    FS.mkdir(folder);
    for (let file of Module['files']) {
      let node = FS.create(folder + '/' + file.name, 0o444);
      node.usedBytes = file.size;
      node.stream_ops = Object.assign({}, node.stream_ops, {
        read: function(stream, buffer, offset, length, position) {
          length = Math.max(0, Math.min(length, file.size - position));
          if (!length) return 0;
          try {
            Module['readFile'](file, position, buffer.subarray(offset, offset + length));
          } catch (error) {
            console.error(error);
            throw new FS.ErrnoError(29);  // EIO
          }
          return length;
        },
      });
    }
  },
  WebHasPart: function(file, start, size) { return Module['hasPart'](UTF8ToString(file), start, size); },
  WebKeepPart: function(file, start, size) { Module['keepPart'](UTF8ToString(file), start, size); },
  WebAccountService: function() { return allocateUTF8(Module['account']); },
  WebIsLoading: function() { return Module['isLoading'](); },
  WebNotePrepared: function() { Module['notePrepared'](); },
  WebShowWaiting: function(isWaiting, unit) { Module['showWaiting'](isWaiting, unit); },
  WebNoteLanguage: function(locale) { Module['noteLanguage'](UTF8ToString(locale)); },
  WebStop: function(reason) { Module['stop'](UTF8ToString(reason)); },
});
