// The page around the program. It hands what it hears to the functions of WebWindow.cpp; places are in pixels of the
// screen. The elements it needs are #layers, #scene and #typing.
mergeInto(LibraryManager.library, {
  $page: {
    window: 0,      // the WebWindow that listens
    typing: false,  // the program waits for text
    touched: false,
    lifted: false,  // a finger, just now
    closed: false,  // the browser has left the hidden field, as when its keyboard is put away
    shown: null,   // the context of the upper layer
    // What the hidden field holds at rest: something to delete, for keyboards that only tell what became of the text.
    REST: '  ',

    layers: () => document.getElementById('layers'),
    field: () => document.getElementById('typing'),

    pointer: function(event) {
      const KINDS = {pointerdown: 0, pointermove: 1, pointerup: 2, pointerleave: 3, pointercancel: 3};
      const touch = event.pointerType === 'touch';
      let kind = KINDS[event.type];
      if (event.type === 'pointerleave' && touch) return;
      // A second button of the mouse comes and goes as a move.
      if (!touch && event.button === 0 && kind === 1) kind = event.buttons & 1 ? 0 : 2;
      if (!touch && (kind === 0 || kind === 2) && event.button !== 0) return;
      if (kind === 0) page.layers().setPointerCapture(event.pointerId);
      page.touched = touch && kind === 0;
      page.lifted = touch && kind === 2;
      if (kind === 0 || kind === 2) page.closed = false;
      _pagePointer(page.window, kind, touch ? event.pointerId : -1, event.clientX * devicePixelRatio,
                   event.clientY * devicePixelRatio, event.timeStamp / 1000);
      page.lifted = false;
    },

    wheel: function(event) {
      event.preventDefault();
      const PER_TURN = [100, 3, 1];  // in pixels, lines or pages
      _pageWheel(page.window, -event.deltaY / PER_TURN[event.deltaMode]);
    },

    // Keys that write into the hidden field are left to it; the browser keeps its own combinations.
    key: function(event) {
      const composing = event.isComposing || event.keyCode === 229;
      if (composing) return;
      const command = event.ctrlKey || event.metaKey;
      const named = event.key.length > 1 && !/^F\d/.test(event.key);
      if (named || (command && event.code === 'KeyA')) event.preventDefault();
      _pageKey(page.window, event.type === 'keydown', event.keyCode, event.shiftKey, command, event.repeat);
    },

    // Whatever way the text came, typed, composed or pasted: the difference is told.
    text: function() {
      const field = page.field();
      const before = page.written || page.REST;
      const now = field.value;
      let same = 0;
      while (same < before.length && same < now.length && before[same] === now[same]) ++same;
      const added = allocateUTF8(now.slice(same));
      _pageTyped(page.window, before.length - same, added);
      _free(added);
      page.written = now;
    },

    rest: function() {
      page.field().value = page.written = page.REST;
    },

    listen: function() {
      const layers = page.layers();
      for (const kind of ['pointerdown', 'pointermove', 'pointerup', 'pointerleave', 'pointercancel']) {
        layers.addEventListener(kind, page.pointer);
      }
      layers.addEventListener('wheel', page.wheel, {passive: false});
      // The hidden field keeps the keyboard, and nothing of the page is selected, dragged or offered in a menu.
      for (const kind of ['mousedown', 'contextmenu', 'dragstart']) {
        layers.addEventListener(kind, (event) => event.preventDefault());
      }
      addEventListener('keydown', page.key);
      addEventListener('keyup', page.key);
      const field = page.field();
      page.rest();
      field.addEventListener('input', (event) => {
        page.text();
        if (!event.isComposing) page.rest();
      });
      field.addEventListener('compositionend', page.rest);
      field.addEventListener('blur', () => { page.closed = page.typing; });
      document.addEventListener('fullscreenchange', () => {
        if (!document.fullscreenElement) _pageFullScreenLeft(page.window);
      });
      addEventListener('pagehide', () => _pageClosing(page.window));
      // The browser brings back a page that has been closed: its session is over.
      addEventListener('pageshow', (event) => {
        if (event.persisted) location.reload();
      });
    },
  },

  pageRun__deps: ['$page', '$resources', 'free'],
  pageRun: function(listener) {
    const LONGEST = 0.25;  // a page that was hidden goes on where it was
    page.window = listener;
    page.listen();
    let last = performance.now();
    const frame = (now) => {
      const seconds = Math.min(Math.max(now - last, 0) / 1000, LONGEST);
      last = now;
      _pageFrame(listener, seconds);
      requestAnimationFrame(frame);
    };
    // What is drawn already is shown before the program goes on, and before the browser looks for the field's letters.
    requestAnimationFrame(() => {
      page.field().hidden = false;
      resources.letters.then(() => requestAnimationFrame(frame), abort);
    });
  },

  pageSize: function(width, height) {
    HEAP32[width >> 2] = Math.round(innerWidth * devicePixelRatio);
    HEAP32[height >> 2] = Math.round(innerHeight * devicePixelRatio);
  },

  // The upper layer, as large as the window.
  pageLayer__deps: ['$page'],
  pageLayer: function(width, height) {
    const canvas = document.createElement('canvas');
    canvas.width = width;
    canvas.height = height;
    canvas.id = 'stage';
    const before = document.getElementById('stage');
    if (before) before.remove();
    page.layers().append(canvas);
    page.shown = canvas.getContext('2d');
  },

  // Shows a part of the picture there.
  pageShow__deps: ['$page'],
  pageShow: function(rgba, x, y, width, height) {
    const bytes = new Uint8ClampedArray(HEAPU8.buffer, rgba, width * height * 4);
    page.shown.putImageData(new ImageData(bytes, width), x, y);
  },

  pageScene: function(width, height) {
    const canvas = document.getElementById('scene');
    canvas.hidden = width === 0;
    if (canvas.hidden || (canvas.width === width && canvas.height === height)) return;
    canvas.width = width;
    canvas.height = height;
  },

  pageCursor: function(hand, hidden) {
    page.layers().style.cursor = hidden ? 'none' : hand ? 'pointer' : 'default';
  },

  // Some keyboards on the screen only come when the field is entered while a finger is being lifted.
  pageTyping: function(on) {
    const field = page.field();
    page.typing = on;
    // A keyboard that was put away may leave the field entered: only entering it anew brings it back.
    if (!on || page.lifted) field.blur();
    if (page.lifted) page.closed = false;
    const active = document.activeElement === field;
    if (on && !active && !page.touched && !page.closed) field.focus({preventScroll: true});
  },

  pageFullScreen: function(on) {
    const left = () => _pageFullScreenLeft(page.window);
    if (!on) {
      if (document.fullscreenElement) document.exitFullscreen();
    } else if (document.documentElement.requestFullscreen) {
      document.documentElement.requestFullscreen().catch(left);
    } else {
      setTimeout(left);
    }
  },

  // 0: address, 1: query, 2: family and version of the browser, 3: system, 4: its maker
  pageFact: function(which) {
    const agent = navigator.userAgent;
    const browser = /(Firefox|Edg|Chrome|Version)\/([\d.]+)/.exec(agent) || ['', 'Browser', '0'];
    const apple = /iPhone|iPad/.test(agent) || (navigator.platform === 'MacIntel' && navigator.maxTouchPoints > 1);
    // Large tablets call themselves a desktop's Linux.
    const android = /Android/.test(agent) || (/Linux/.test(navigator.platform) && navigator.maxTouchPoints > 1 &&
                                              matchMedia('(pointer: coarse)').matches);
    const system = apple ? 'iPhone OS' : android ? 'Android' : navigator.platform;
    const facts = [
      location.href, location.search.slice(1), `${system} ${browser[1] === 'Version' ? 'Safari' : browser[1]} ${browser[2]}`,
      system, system === 'Android' ? 'Android Linux' : navigator.vendor || 'Browser'
    ];
    return allocateUTF8(facts[which]);
  },

  pageOpen: function(url) {
    if (navigator.userActivation && !navigator.userActivation.isActive) return false;  // it would be held back
    open(UTF8ToString(url), '_blank', 'noopener,noreferrer');
    return true;
  },

  pageStored: function(name) {
    let text = null;
    try {
      text = localStorage.getItem(UTF8ToString(name));
    } catch (error) {
      console.warn('The local store cannot be read:', error.message);
    }
    return allocateUTF8(text || '');
  },

  pageKeep: function(name, text) {
    try {
      localStorage.setItem(UTF8ToString(name), UTF8ToString(text));
      return true;
    } catch (error) {
      return false;
    }
  },
});
