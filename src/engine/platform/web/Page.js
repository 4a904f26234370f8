mergeInto(LibraryManager.library, {
  $webScreenLock: {isWanted: false, held: null},
  WebKeepAwake__deps: ['$webScreenLock'],
  WebKeepAwake: function(awake) {
    var lock = webScreenLock;
    var request = () => {
      var isHeld = lock.held && !lock.held.released;
      if (!lock.isWanted || isHeld || document.hidden || !navigator.wakeLock) return;
      navigator.wakeLock.request('screen').then(held => {
        if (lock.held) lock.held.release();
        lock.held = held;
        if (!lock.isWanted) held.release();
      }, () => {});  // refused when the battery is low
    };
    // The browser releases it whenever the page is hidden, and may refuse it before the first touch.
    if (!lock.listens)
      for (var kind of ['visibilitychange', 'touchend', 'mouseup']) document.addEventListener(kind, request);
    lock.listens = true;
    lock.isWanted = awake;
    if (awake) return request();
    if (lock.held) lock.held.release();
    lock.held = null;
  },
  // The player reads in his own language that the game has stopped, and can start it again.
  WebShowError: function(text) {
    console.error(UTF8ToString(text));
    Module['stop']('crash');
  },
  WebOpenLink: function(address) { window.open(UTF8ToString(address), '_blank', 'noopener'); },
  // A browser without a share sheet downloads the picture.
  WebShare__deps: ['$FS', 'WebNoteShared'],
  WebShare: function(text, picturePath, link) {
    var post = {text: UTF8ToString(text), files: []}, path = UTF8ToString(picturePath);
    if (link = UTF8ToString(link)) post.url = link;
    if (path) {
      post.files.push(new File([FS.readFile(path)], document.title + '.png', {type: 'image/png'}));
      FS.unlink(path);  // or it would be kept with the progress
    }
    var report = result => {
      var place = allocateUTF8(result);
      _WebNoteShared(place);
      _free(place);
    };
    if (navigator.canShare && navigator.canShare(post))
      return navigator.share(post).then(() => report('Shared'), error => report(error.name));
    for (var file of post.files) {
      var download = document.createElement('a');
      download.href = URL.createObjectURL(file);
      download.download = file.name;
      download.click();
      setTimeout(URL.revokeObjectURL, 60e3, download.href);
    }
    report('Saved');
  },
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
    folder: '', hasFailed: false,
    areKept: true,
    kept: {},  // by path, when the file in the database was changed
    note: function(error) {
      if (error) console.error('the saves are not kept: ' + error);
      // Chromium has two more names for a full disk. Without `areKept` the game wouldn't save later, either.
      var isDiskFull = webSaves.areKept && /Quota|NO_SPACE|write blobs/.test(error);
      if (error && !webSaves.hasFailed) _WebSavesFailed(isDiskFull);
      webSaves.hasFailed = !!error;
    },
    // Returns when each file was changed, by its path.
    listFolder: function() {
      var changed = {};
      IDBFS.getLocalSet({mountpoint: webSaves.folder}, (error, {entries}) => {
        for (var path in entries) changed[path] = +entries[path].timestamp;
      });
      return changed;
    },
  },
  WebOpenSaves__deps: ['$FS', '$IDBFS', '$webSaves'],
  WebOpenSaves: function(folder) {
    // The game ends at once, since the host may take its time, and begins again with what is saved by then.
    var giveWay = () => {
      webSaves.areKept = false;
      Module['stop']('');
      location.reload();
    };
    // Some browsers keep a page that was left, and wake it as it was. Others may have played on since.
    addEventListener('pageshow', event => { if (event.persisted) giveWay(); });
    folder = webSaves.folder = UTF8ToString(folder);
    // Emscripten's own function keeps the contents of each file that another one replaces.
    var rename = FS.rename;
    FS.rename = (from, to) => {
      var replaced = FS.analyzePath(to).object;
      rename(from, to);
      if (replaced && replaced != FS.lookupPath(to).node) FS.destroyNode(replaced);
    };
    var open = isAlone => {
      FS.mkdir(folder);
      FS.mount(IDBFS, {}, folder);
      if (!isAlone) return _WebSavesOpened(false);
      if (!window.indexedDB) {
        webSaves.areKept = false;
        _WebSavesOpened(true);
        return webSaves.note('the browser has no database');
      }
      var read = attemptsLeft => FS.syncfs(true, error => {
        if (error && attemptsLeft) return setTimeout(read, 300, attemptsLeft - 1);
        webSaves.areKept = !error;  // what couldn't be read may hold more progress than the game
        webSaves.kept = webSaves.listFolder();
        _WebSavesOpened(true);
        webSaves.note(error);
      });
      read(2);
    };
    if (navigator.locks) {
      // Held until the tab is closed.
      return navigator.locks.request('saves', {ifAvailable: true}, lock => {
        open(!!lock);
        return lock && new Promise(() => {});
      }).catch(() => open(true));  // refused where the browser may keep nothing
    }
    if (!window.BroadcastChannel) return open(true);  // an old browser can't tell of another tab
    // A page that came over plain HTTP has no locks, but the tab that plays can answer it. One that the
    // browser has put to sleep answers too late, and then the other one plays on.
    var tabs = new BroadcastChannel('saves'), kPatience = 1000;
    var noAnswer = setTimeout(() => {
      tabs.onmessage = ({data}) => {
        if (!data.startedAt) return;
        if (Date.now() - data.startedAt < kPatience) return tabs.postMessage({});
        giveWay();
      };
      open(true);
    }, kPatience);
    tabs.onmessage = () => {
      tabs.close();
      clearTimeout(noAnswer);
      open(false);
    };
    tabs.postMessage({startedAt: Date.now()});
  },
  // The page may end with the event that calls this, and what it has asked of the database until then
  // is still done. So nothing here waits for an answer.
  WebKeepSaves__deps: ['$FS', '$IDBFS', '$webSaves'],
  WebKeepSaves: function(isSecondAttempt) {
    if (!webSaves.areKept) return;
    // Emscripten loses variables that are taken out of an object.
    var folder = webSaves.folder, kept = webSaves.kept, note = webSaves.note, files = webSaves.listFolder();
    var changed = Object.keys(files).filter(path => files[path] != kept[path]);
    var removed = Object.keys(kept).filter(path => !(path in files));
    if (!changed.length && !removed.length) return;
    IDBFS.getDB(folder, (error, database) => {  // calls back at once when it is open
      try {
        var writing = database.transaction([IDBFS.DB_STORE_NAME], 'readwrite');
      } catch (closed) {  // some browsers close it in the background
        delete IDBFS.dbs[folder];
        return isSecondAttempt ? note(error || closed) : _WebKeepSaves(true);
      }
      var store = writing.objectStore(IDBFS.DB_STORE_NAME);
      for (var path of changed) IDBFS.loadLocalEntry(path, (error, entry) => store.put(entry, path));
      for (var path of removed) store.delete(path);
      writing.oncomplete = () => note(null);
      writing.onabort = () => {
        for (var path of [...changed, ...removed]) webSaves.kept[path] = 0;  // for the next time
        note(writing.error);
      };
      if (writing.commit) writing.commit();
      webSaves.kept = files;
    });
  },
});
