mergeInto(LibraryManager.library, {
  WebFillRandom: function(bytes, size) {
    crypto.getRandomValues(HEAPU8.subarray(bytes, bytes + size));
  },
});
