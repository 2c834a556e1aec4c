// Sounds behind WebSound, known by numbers. A page may be silent until the first gesture; what was begun before it is
// then joined where it would be by now.
mergeInto(LibraryManager.library, {
  $sounds__postset: 'sounds.listen();',
  $sounds: {
    playing: {},  // number -> what play and stream keep below
    last: 0,
    context: null,

    listen: function() {
      if (typeof document === 'undefined') return;
      const wake = () => {
        if (document.hidden) return;
        if (sounds.context) sounds.context.resume().then(sounds.startAll);
        for (const sound of Object.values(sounds.playing)) {
          if (sound.element && sound.element.paused) sound.element.play().catch(() => {});
        }
      };
      for (const gesture of ['pointerdown', 'pointerup', 'keydown']) document.addEventListener(gesture, wake, true);
      // The program's clock stands still while the page is hidden.
      document.addEventListener('visibilitychange', () => {
        if (!document.hidden) return wake();
        if (sounds.context) sounds.context.suspend();
        for (const sound of Object.values(sounds.playing)) if (sound.element) sound.element.pause();
      });
    },

    startAll: function() {
      for (const sound of Object.values(sounds.playing)) {
        if (sound.buffer && !sound.source) sounds.start(sound);
      }
    },

    start: function(sound) {
      const context = sounds.context;
      if (context.state !== 'running') return;
      const late = (performance.now() - sound.begun) / 1000;
      const offset = late < 0.1 ? 0 : late;  // decoding takes a moment, which is nothing to make up for
      const left = sound.buffer.duration * sound.times - offset;
      if (left <= 0) {
        delete sounds.playing[sound.number];
        return;
      }
      sound.source = context.createBufferSource();
      sound.source.buffer = sound.buffer;
      sound.source.loop = sound.times > 1;
      sound.source.connect(sound.gain);
      sound.source.onended = () => {
        sound.gain.disconnect();
        delete sounds.playing[sound.number];
      };
      sound.source.start(0, offset % sound.buffer.duration);
      if (sound.times > 1) sound.source.stop(context.currentTime + left);
    },
  },

  soundPlay__deps: ['$sounds'],
  soundPlay: function(mp3, size, volume, times) {
    const context = sounds.context = sounds.context || new AudioContext();
    const number = ++sounds.last;
    const sound = {number, begun: performance.now(), times, gain: context.createGain()};
    sound.gain.gain.value = volume;
    sound.gain.connect(context.destination);
    sounds.playing[number] = sound;
    context.decodeAudioData(HEAPU8.slice(mp3, mp3 + size).buffer).then((buffer) => {
      if (!sounds.playing[number]) return;
      sound.buffer = buffer;
      sounds.start(sound);
    }, () => { delete sounds.playing[number]; });
    return number;
  },

  soundStream: function(url, volume, times) {
    const number = ++sounds.last;
    const element = new Audio(UTF8ToString(url));
    element.volume = volume;
    element.onended = () => {
      if (--times > 0) {
        element.play().catch(() => {});
      } else {
        delete sounds.playing[number];
      }
    };
    element.onerror = () => { delete sounds.playing[number]; };
    element.play().catch(() => {});  // the first gesture begins it
    sounds.playing[number] = {element};
    return number;
  },

  soundVolume: function(number, volume) {
    const sound = sounds.playing[number];
    if (!sound) return;
    if (sound.element) {
      sound.element.volume = volume;
    } else {
      sound.gain.gain.value = volume;
    }
  },

  soundStop: function(number) {
    const sound = sounds.playing[number];
    if (!sound) return;
    delete sounds.playing[number];
    if (sound.element) sound.element.pause();
    if (sound.source) sound.source.stop();
  },
});
