mergeInto(LibraryManager.library, {
  WebMapCase: function(text, size, toUpper) {
    var from = UTF8ToString(text, size);
    return allocateUTF8(toUpper ? from.toUpperCase() : from.toLowerCase());
  },
  // In the order of Language::Category.
  WebCategoryOf: function(character) {
    var text = String.fromCodePoint(character);
    var found = [/\p{L}/u, /\p{Nd}/u, /\p{N}/u, /[\p{P}\p{S}]/u].findIndex(kind => kind.test(text));
    return found < 0 ? 4 : found;
  },
  $webOrder: {collator: null},
  WebCompare__deps: ['$webOrder'],
  WebCompare: function(a, b) {
    webOrder.collator = webOrder.collator || new Intl.Collator();
    return webOrder.collator.compare(UTF8ToString(a), UTF8ToString(b));
  },
  WebSystemLanguage: function() { return allocateUTF8(new Intl.Locale(navigator.language).language); },
  WebSystemLanguageByName: function() {
    var names = new Intl.DisplayNames(['en'], {type: 'language'});
    return allocateUTF8(names.of(new Intl.Locale(navigator.language).language));
  },
  WebSystemCountry: function() {
    return allocateUTF8(new Intl.Locale(navigator.language).maximize().region || '');
  },
});
