// Run in a page, and reach the game's saves in the browser's database.

export function writeSave([name, text]) {
  return new Promise((done, failed) => {
    const opened = indexedDB.open('/save', 21);
    opened.onupgradeneeded = () =>
      opened.result.createObjectStore('FILE_DATA').createIndex('timestamp', 'timestamp');
    opened.onerror = failed;
    opened.onsuccess = () => {
      const write = opened.result.transaction('FILE_DATA', 'readwrite');
      const contents = new TextEncoder().encode(text);
      write.objectStore('FILE_DATA').put({timestamp: new Date(), mode: 0o100600, contents}, `/save/${name}`);
      write.oncomplete = () => {
        opened.result.close();
        done();
      };
    };
  });
}

// Returns the text of the file, or "null".
export function readSave(name) {
  return new Promise(done => {
    const opened = indexedDB.open('/save');
    opened.onerror = () => done('null');
    opened.onsuccess = () => {
      const database = opened.result;
      if (!database.objectStoreNames.contains('FILE_DATA')) return done('null');
      const read = database.transaction('FILE_DATA').objectStore('FILE_DATA').get(`/save/${name}`);
      read.onsuccess = () => {
        database.close();
        done(read.result ? new TextDecoder().decode(read.result.contents) : 'null');
      };
    };
  });
}
