mergeInto(LibraryManager.library, {
  $webSound: {context: null, timer: 0, until: 0},
  WebOpenSound__deps: ['$webSound'],
  WebOpenSound: function(rate) {
    var sound = webSound, kAhead = 0.1;  // seconds, in which no frame should take longer
    var mix = () => {
      if (!sound.context || sound.context.state != 'running') return;
      var now = sound.context.currentTime;
      sound.until = Math.max(sound.until, now + 0.01);
      var missing = Math.round((now + kAhead - sound.until) * rate);
      if (missing > 0) _WebMixSound(missing);
    };
    // Browsers allow sound only from the first touch on, and none should be heard in the background.
    // A call or another application can also stop it, so each touch starts it again.
    sound.update = event => {
      if (!sound.context && event.type == 'visibilitychange') return;
      sound.context = sound.context || new AudioContext({sampleRate: rate});
      if (document.hidden) sound.context.suspend();
      else if (sound.context.state != 'running') sound.context.resume().catch(() => {});
    };
    for (var kind of ['touchend', 'mouseup', 'keydown', 'visibilitychange'])
      document.addEventListener(kind, sound.update, true);
    sound.timer = setInterval(mix, 25);
  },
  WebCloseSound__deps: ['$webSound'],
  WebCloseSound: function() {
    clearInterval(webSound.timer);
    for (var kind of ['touchend', 'mouseup', 'keydown', 'visibilitychange'])
      document.removeEventListener(kind, webSound.update, true);
    if (webSound.context) webSound.context.close();
    webSound.context = null;
  },
  WebPlaySound__deps: ['$webSound'],
  WebPlaySound: function(samples, frames) {
    var sound = webSound, context = sound.context, at = samples >> 2;
    var buffer = context.createBuffer(2, frames, context.sampleRate);
    var left = buffer.getChannelData(0), right = buffer.getChannelData(1);
    for (var i = 0; i < frames; ++i, at += 2) {
      left[i] = HEAPF32[at];
      right[i] = HEAPF32[at + 1];
    }
    var node = context.createBufferSource();
    node.buffer = buffer;
    node.connect(context.destination);
    node.start(sound.until);
    sound.until += frames / context.sampleRate;
  },
});
