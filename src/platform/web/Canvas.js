// The browser's 2D canvas behind Image and Canvas. Pictures are known by numbers.
// In these files no destructuring, spreading or Map: the linker's optimizer loses them without a word.
mergeInto(LibraryManager.library, {
  $pictures: {
    contexts: {},  // number -> 2D context
    spareLayers: [],
    last: 0,

    // All are drawn by the processor. Only small parts change from frame to frame; a graphics card would have to be waited
    // for whenever a glow is made of a picture's pixels.
    make: function(width, height) {
      const canvas = document.createElement('canvas');
      canvas.width = width;
      canvas.height = height;
      pictures.contexts[++pictures.last] = canvas.getContext('2d', {willReadFrequently: true});
      return pictures.last;
    },

    colour: (rgba) => '#' + (rgba >>> 0).toString(16).padStart(8, '0'),

    // gradient: x0, y0, x1, y1, number of stops, then place and colour of each
    paint: function(context, rgba, gradient) {
      if (!gradient) return pictures.colour(rgba);
      const at = gradient >> 3;
      const result = context.createLinearGradient(HEAPF64[at], HEAPF64[at + 1], HEAPF64[at + 2], HEAPF64[at + 3]);
      for (let stop = 0; stop < HEAPF64[at + 4]; ++stop) {
        result.addColorStop(HEAPF64[at + 5 + 2 * stop], pictures.colour(HEAPF64[at + 6 + 2 * stop]));
      }
      return result;
    },

    // Reads the steps of a Path where they lie: 56 bytes each, the kind first, then three points.
    trace: function(context, steps, count) {
      context.beginPath();
      for (let step = steps; step < steps + count * 56; step += 56) {
        const at = step >> 3;
        switch (HEAPU8[step]) {
          case 0: context.moveTo(HEAPF64[at + 5], HEAPF64[at + 6]); break;
          case 1: context.lineTo(HEAPF64[at + 5], HEAPF64[at + 6]); break;
          case 2:
            context.bezierCurveTo(HEAPF64[at + 1], HEAPF64[at + 2], HEAPF64[at + 3], HEAPF64[at + 4],
                                  HEAPF64[at + 5], HEAPF64[at + 6]);
            break;
          default: context.closePath();
        }
      }
    },
  },

  pictureMake__deps: ['$pictures'],
  pictureMake: function(width, height) {
    return pictures.make(width, height);
  },
  pictureDrop: function(number) {
    const canvas = pictures.contexts[number].canvas;
    canvas.width = canvas.height = 0;  // frees its pixels at once
    delete pictures.contexts[number];
  },

  pictureRead: function(number, rgba) {
    const context = pictures.contexts[number];
    HEAPU8.set(context.getImageData(0, 0, context.canvas.width, context.canvas.height).data, rgba);
  },
  pictureWrite: function(number, rgba) {
    const context = pictures.contexts[number];
    const width = context.canvas.width;
    const bytes = new Uint8ClampedArray(HEAPU8.buffer, rgba, width * context.canvas.height * 4);
    context.putImageData(new ImageData(bytes, width), 0, 0);
  },
  // The bytes, to be freed by the caller.
  picturePng__deps: ['$pictures', 'malloc'],
  picturePng: function(number, size) {
    const file = atob(pictures.contexts[number].canvas.toDataURL('image/png').split(',')[1]);
    const bytes = _malloc(file.length);
    for (let at = 0; at < file.length; ++at) HEAPU8[bytes + at] = file.charCodeAt(at);
    HEAP32[size >> 2] = file.length;
    return bytes;
  },

  // A transparent picture of at least this size, to be given back.
  layerTake: function(width, height) {
    const number = pictures.spareLayers.pop() || pictures.make(width, height);
    const context = pictures.contexts[number];
    const canvas = context.canvas;
    if (canvas.width < width || canvas.height < height) {
      canvas.width = Math.max(canvas.width, width);
      canvas.height = Math.max(canvas.height, height);
    } else {
      context.setTransform(1, 0, 0, 1, 0, 0);
      context.clearRect(0, 0, width, height);
    }
    return number;
  },
  layerGiveBack: function(number) {
    pictures.spareLayers.push(number);
  },

  canvasSave: function(number) {
    pictures.contexts[number].save();
  },
  canvasRestore: function(number) {
    pictures.contexts[number].restore();
  },
  canvasTransform: function(number, a, b, c, d, tx, ty) {
    pictures.contexts[number].setTransform(a, b, c, d, tx, ty);
  },
  canvasClip: function(number, x, y, width, height) {
    const context = pictures.contexts[number];
    context.beginPath();
    context.rect(x, y, width, height);
    context.clip();
  },
  canvasClear: function(number, x, y, width, height) {
    pictures.contexts[number].clearRect(x, y, width, height);
  },

  canvasFill: function(number, steps, count, rgba, gradient) {
    const context = pictures.contexts[number];
    pictures.trace(context, steps, count);
    context.fillStyle = pictures.paint(context, rgba, gradient);
    context.fill();
  },
  canvasStroke: function(number, steps, count, rgba, gradient, width, round, dashes, dashCount) {
    const context = pictures.contexts[number];
    pictures.trace(context, steps, count);
    context.strokeStyle = pictures.paint(context, rgba, gradient);
    context.lineWidth = width;
    context.lineCap = round ? 'round' : 'butt';
    context.lineJoin = round ? 'round' : 'miter';
    context.setLineDash(HEAPF64.subarray(dashes >> 3, (dashes >> 3) + dashCount));
    context.stroke();
  },
  canvasDraw: function(number, source, x, y, width, height, fromX, fromY, fromWidth, fromHeight, alpha, smooth) {
    const context = pictures.contexts[number];
    context.globalAlpha = alpha;
    context.imageSmoothingEnabled = smooth;
    context.drawImage(pictures.contexts[source].canvas, fromX, fromY, fromWidth, fromHeight, x, y, width, height);
    context.globalAlpha = 1;
  },
});
