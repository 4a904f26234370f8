// The browser's keyboard writes into a hidden field. What it writes there goes on to the game, and
// the field is emptied again but for a space on either side of the caret: without one, phones don't
// report that something is to be deleted.
mergeInto(LibraryManager.library, {
  $webText: {
    field: null,
    isWanted: false,
    top: 0, bottom: 0,  // of the game's caret, in points of the page
    copied: '',
    type: function(text, isComposed) {
      var place = allocateUTF8(text);
      _WebTypeText(place, isComposed);
      _free(place);
    },
    reset: function() {
      webText.field.value = '  ';
      webText.field.setSelectionRange(1, 1);
    },
    // Moves the page up while the keyboard would cover the caret.
    uncover: function() {
      var view = window.visualViewport, canvas = Module['canvas'];
      if (!view) return;
      var covered = webText.isWanted ? webText.bottom + 16 - view.offsetTop - view.height : 0;
      var shift = Math.max(0, Math.min(covered, webText.top));
      canvas.style.transform = shift ? 'translateY(' + -shift + 'px)' : '';
    },
  },
  WebListenForText__deps: ['$webText', 'WebTypeText', 'WebPressKey'],
  WebListenForText: function() {
    var field = webText.field = document.createElement('input');
    // A smaller font would make iPhones zoom in.
    field.style = 'position: fixed; left: 0; width: 1px; height: 1px; padding: 0; border: 0; ' +
                  'outline: 0; opacity: 0; font-size: 16px; pointer-events: none';
    for (var name of ['autocomplete', 'autocorrect', 'autocapitalize'])
      field.setAttribute(name, 'off');
    field.spellcheck = false;
    document.body.appendChild(field);
    webText.reset();

    // In the order of Key.
    var keys = ['', 'ArrowLeft', 'ArrowRight', 'Home', 'End', 'Backspace', 'Delete', 'Tab', 'Enter',
                'a', 'c', 'p', 'v', 'x', 'Escape', ' '];
    var press = (name, event) => _WebPressKey(keys.indexOf(name), !!event.shiftKey,
                                              !!(event.ctrlKey || event.metaKey), !!event.altKey,
                                              !!event.repeat);
    var isComposing = false;
    field.addEventListener('compositionstart', () => { isComposing = true; });
    field.addEventListener('compositionupdate', event => webText.type(event.data, true));
    field.addEventListener('compositionend', event => {
      isComposing = false;
      webText.type(event.data, false);
      setTimeout(() => { if (!isComposing) webText.reset(); });
    });
    field.addEventListener('beforeinput', event => {
      if (isComposing || event.isComposing || event.inputType.startsWith('insertComposition')) return;
      if (event.inputType.startsWith('delete'))
        press(event.inputType.endsWith('Forward') ? 'Delete' : 'Backspace', {});
      else if (event.data)
        webText.type(event.data, false);
      event.preventDefault();
    });
    // Some keyboards can't be prevented from changing the field.
    field.addEventListener('input', () => { if (!isComposing) webText.reset(); });
    document.addEventListener('keydown', event => {
      if (!event.key) return;  // the browser has filled in a field
      var isShortcut = event.ctrlKey || event.metaKey;
      if (webText.isWanted) {
        // These arrive as text or as beforeinput, or belong to a list of an input method.
        var isText = event.key.length == 1 && !isShortcut;
        if (event.isComposing || isText || event.key == 'Backspace' || event.key == 'Delete') return;
      } else if (isShortcut || event.altKey) {
        return;  // the browser's own
      }
      var name = event.key.length == 1 ? event.key.toLowerCase() : event.key;
      if (name == 'v' || keys.indexOf(name) < 1) return;
      press(name, event);
      event.preventDefault();
    });
    field.addEventListener('paste', event => {
      webText.copied = event.clipboardData.getData('text/plain');
      press('v', {ctrlKey: true});
      event.preventDefault();
    });
    if (window.visualViewport)
      for (var kind of ['resize', 'scroll']) visualViewport.addEventListener(kind, webText.uncover);
  },
  WebStartText__deps: ['$webText'],
  WebStartText: function(left, top, height, isSecret) {
    var field = webText.field, view = window.visualViewport;
    webText.isWanted = true;
    webText.top = top;
    webText.bottom = top + height;
    // Input methods show their choices beside the field.
    field.style.left = left + 'px';
    field.style.top = top + 'px';
    // A phone may have the field in focus without a keyboard: the player closed it, or the focus came
    // without a touch. Then only a new focus during a touch opens it.
    var isTouch = window.event && ['touchend', 'mouseup'].includes(window.event.type);
    if (isTouch && (!view || view.height > innerHeight * 0.8)) field.blur();
    if (field.type != (isSecret ? 'password' : 'text')) {
      field.type = isSecret ? 'password' : 'text';
      webText.reset();
    }
    field.focus({preventScroll: true});
    webText.uncover();
  },
  WebStopText__deps: ['$webText'],
  WebStopText: function() {
    webText.isWanted = false;
    // The next touch may go to another field, for which the keyboard stays open.
    setTimeout(() => {
      if (webText.isWanted) return;
      webText.field.blur();
      webText.uncover();
    }, 300);
  },
  WebCopy__deps: ['$webText'],
  WebCopy: function(text) {
    webText.copied = UTF8ToString(text);
    if (navigator.clipboard) return navigator.clipboard.writeText(webText.copied).catch(console.warn);
    // A page that came over plain HTTP may only copy what is selected.
    var selected = document.createElement('textarea'), focused = document.activeElement;
    selected.value = webText.copied;
    document.body.appendChild(selected);
    selected.select();
    document.execCommand('copy');
    selected.remove();
    if (focused) focused.focus();
  },
  WebCopied__deps: ['$webText'],
  WebCopied: function() { return allocateUTF8(webText.copied); },
});
