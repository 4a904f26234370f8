mergeInto(LibraryManager.library, {
  $webScreenLock: {isWanted: false, held: null},
  WebKeepAwake__deps: ['$webScreenLock'],
  WebKeepAwake: function(awake) {
    var lock = webScreenLock;
    var request = () => {
      if (!lock.isWanted || document.hidden || !navigator.wakeLock) return;
      navigator.wakeLock.request('screen').then(held => {
        if (lock.held) lock.held.release();
        lock.held = held;
        if (!lock.isWanted) held.release();
      }, () => {});  // refused when the battery is low
    };
    // The browser releases it whenever the page is hidden.
    if (!lock.listens) document.addEventListener('visibilitychange', request);
    lock.listens = true;
    lock.isWanted = awake;
    if (awake) return request();
    if (lock.held) lock.held.release();
    lock.held = null;
  },
  WebShowError: function(text) {
    var box = document.createElement('p');
    box.textContent = UTF8ToString(text);
    box.setAttribute('role', 'alert');
    box.style = 'position: fixed; inset: 0; margin: 0; padding: 30vh 10vw; text-align: center; ' +
                'font: 18px sans-serif; color: #fff; background: #101018';
    document.body.appendChild(box);
  },
  WebOpenLink: function(address) { window.open(UTF8ToString(address), '_blank', 'noopener'); },
  WebUnsafeEdge: function(top) {
    var probe = document.createElement('div');
    probe.style = 'position: fixed; height: env(safe-area-inset-' + (top ? 'top' : 'bottom') + ', 0px)';
    document.body.appendChild(probe);
    var height = probe.getBoundingClientRect().height;
    probe.remove();
    return height;
  },

  // Saves lie in memory, with a copy in the browser's database.
  $webSaves: {
    isBusy: false, isChanged: false, hasFailed: false,
    note: function(error) {
      if (error) console.error('the saves are not kept: ' + error);
      if (error && !webSaves.hasFailed) _WebSavesFailed();
      webSaves.hasFailed = !!error;
    },
  },
  WebOpenSaves__deps: ['$FS', '$IDBFS', '$webSaves'],
  WebOpenSaves: function(folder) {
    folder = UTF8ToString(folder);
    var open = isAlone => {
      FS.mkdir(folder);
      FS.mount(IDBFS, {}, folder);
      if (!isAlone) return _WebSavesOpened(false);
      // Otherwise some browsers delete the saves after a week without a visit.
      if (navigator.storage && navigator.storage.persist) navigator.storage.persist();
      FS.syncfs(true, error => {
        _WebSavesOpened(true);
        webSaves.note(error);
      });
    };
    if (navigator.locks) {
      // Held until the tab is closed.
      return navigator.locks.request('saves', {ifAvailable: true}, lock => {
        open(!!lock);
        return lock && new Promise(() => {});
      });
    }
    // A page that came over plain HTTP has no locks, but the tab that plays can answer it.
    var tabs = new BroadcastChannel('saves');
    var noAnswer = setTimeout(() => {
      tabs.onmessage = () => tabs.postMessage('running');
      open(true);
    }, 1000);
    tabs.onmessage = () => {
      tabs.close();
      clearTimeout(noAnswer);
      open(false);
    };
    tabs.postMessage('started');
  },
  WebKeepSaves__deps: ['$FS', '$webSaves'],
  WebKeepSaves: function() {
    webSaves.isChanged = true;
    if (webSaves.isBusy) return;
    webSaves.isBusy = true;
    webSaves.isChanged = false;
    FS.syncfs(false, error => {
      webSaves.isBusy = false;
      webSaves.note(error);
      if (webSaves.isChanged && !error) _WebKeepSaves();
    });
  },
});
