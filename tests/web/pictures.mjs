// Compares pictures inside the browser, which can read them.

// Runs in the page. Counts the pixels whose colour lies outside of what the other picture shows in the pixel's direct
// neighbourhood (both ways), and gives the part of all pixels that differ at all to the eye.
async function compare(here, there, ground) {
  const read = async (data) => {
    const image = new Image();
    image.src = `data:image/png;base64,${data}`;
    await image.decode();
    const canvas = new OffscreenCanvas(image.width, image.height);
    const context = canvas.getContext('2d');
    context.fillStyle = ground;
    context.fillRect(0, 0, image.width, image.height);
    context.drawImage(image, 0, 0);
    return context.getImageData(0, 0, image.width, image.height);
  };
  const SLIGHT = 24;
  const [a, b] = [await read(here), await read(there)];
  const {width, height} = a;
  if (b.width !== width || b.height !== height) return {elsewhere: width * height, edges: 1};

  const explained = (one, other, x, y, part) => {
    const value = one.data[(y * width + x) * 4 + part];
    let least = 255, most = 0;
    for (let row = Math.max(y - 1, 0); row <= Math.min(y + 1, height - 1); ++row) {
      for (let column = Math.max(x - 1, 0); column <= Math.min(x + 1, width - 1); ++column) {
        const near = other.data[(row * width + column) * 4 + part];
        least = Math.min(least, near);
        most = Math.max(most, near);
      }
    }
    return value >= least - SLIGHT && value <= most + SLIGHT;
  };

  let elsewhere = 0, edges = 0;
  for (let y = 0; y < height; ++y) {
    for (let x = 0; x < width; ++x) {
      const at = (y * width + x) * 4;
      const parts = [0, 1, 2].filter((part) => Math.abs(a.data[at + part] - b.data[at + part]) > SLIGHT);
      if (!parts.length) continue;
      ++edges;
      if (!parts.every((part) => explained(a, b, x, y, part) && explained(b, a, x, y, part))) ++elsewhere;
    }
  }
  return {elsewhere, edges: edges / (width * height)};
}

export function differences(page, here, there, ground = '#eaf4fc') {
  const pngs = [here, there].map((png) => JSON.stringify(png.toString('base64')));
  return page.evaluate(`(${compare})(${pngs}, ${JSON.stringify(ground)})`);
}
