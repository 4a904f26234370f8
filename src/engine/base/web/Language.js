mergeInto(LibraryManager.library, {
  WebMapCase: function(text, size, toUpper) {
    var from = UTF8ToString(text, size);
    return allocateUTF8(toUpper ? from.toUpperCase() : from.toLowerCase());
  },
  // In the order of Language::Category.
  WebCategoryOf: function(character) {
    var text = String.fromCodePoint(character);
    var kinds = [/\p{L}/u, /\p{M}/u, /\p{Nd}/u, /\p{N}/u, /[\p{P}\p{S}]/u];
    var found = kinds.findIndex(kind => kind.test(text));
    return found < 0 ? kinds.length : found;
  },
  $webOrder: {collator: null},
  WebCompare__deps: ['$webOrder'],
  WebCompare: function(a, b) {
    webOrder.collator = webOrder.collator || new Intl.Collator();
    return webOrder.collator.compare(UTF8ToString(a), UTF8ToString(b));
  },
  $webWords: {segmenter: null},
  WebWordStarts__deps: ['$webWords'],
  WebWordStarts: function(text, size, starts) {
    if (!Intl.Segmenter) return 0;
    webWords.segmenter = webWords.segmenter || new Intl.Segmenter('th', {granularity: 'word'});
    var letters = String.fromCodePoint(...HEAPU32.subarray(text >> 2, (text >> 2) + size));
    var parts = Array.from(webWords.segmenter.segment(letters));
    var words = parts.filter(part => part.isWordLike).map(part => part.index);  // others are punctuation
    HEAPU32.set(words, starts >> 2);
    return words.length;
  },
  // A browser may name a language that is none, such as "C".
  $webLocale: function() {
    try {
      return new Intl.Locale(navigator.language);
    } catch {
      return new Intl.Locale('en');
    }
  },
  WebSystemLanguage__deps: ['$webLocale'],
  WebSystemLanguage: function() { return allocateUTF8(webLocale().language); },
  WebSystemLanguageByName__deps: ['$webLocale'],
  WebSystemLanguageByName: function() {
    var names = new Intl.DisplayNames(['en'], {type: 'language'});
    return allocateUTF8(names.of(webLocale().language));
  },
  WebSystemCountry__deps: ['$webLocale'],
  WebSystemCountry: function() { return allocateUTF8(webLocale().maximize().region || ''); },
});
