mergeInto(LibraryManager.library, {
  WebReportPicture: function() { Module['canvas'].dispatchEvent(new Event('drawn')); },
});
