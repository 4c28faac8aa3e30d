// Grounds made of terrain tiles: earth, walls, floors and a road. Their edges match, so the game can repeat them.
import { double } from './pixels.mjs';
import { readPng } from './png.mjs';

const GROUNDS = { // size: columns and rows of tiles; from: files, one of which is chosen at random for each place
  earth: { size: [8, 5], from: ['', 2, 3, 4, 5, 6].map(n => `cave/earthy-floor${n}`) },
  gravel: { size: [8, 5], from: [1, 2, 3, 4, 5, 6, 7].map(n => `cave/path${n}`) },
  masonry: { size: [8, 4], from: ['', 2, 3].map(n => `cave/flagstones-dark${n}`) },
  flagstones: { size: [8, 3], from: ['', 2, 3, 4, 5, 6].map(n => `interior/stone-ancient${n}`) },
  road: { size: [12, 4], from: ['', 2, 3, 4, 5, 6, 7].map(n => `flat/dirt${n}`), verge: ['', 2, 3].map(n => `grass/semi-dry${n}`) },
};

function dice(x, y) { // a random number from 0 to 1, always the same for a place
  const n = Math.sin(x * 127.1 + y * 311.7) * 43758.5453;
  return n - Math.floor(n);
}
function lay(images, from, columns, rows) { // columns has to be even, as every second one is half a tile lower
  const w = columns * 54, h = rows * 72, px = new Uint8Array(w * h * 4).fill(255), tiles = from.map(name => readPng(`${images}terrain/${name}.png`));
  for (let column = 0; column < columns; column++) for (let row = 0; row < rows; row++) {
    const tile = tiles[Math.floor(dice(column + 1, row + 1) * tiles.length)];
    for (let v = 0; v < 72; v++) for (let u = 0; u < 72; u++) {
      const x = (column * 54 + u) % w, y = (row * 72 + column % 2 * 36 + v) % h, at = (v * 72 + u) * 4;
      if (tile.px[at + 3] > 127) px.set(tile.px.subarray(at, at + 3), (y * w + x) * 4);
    }
  }
  return { w, h, px };
}

export const grounds = Object.keys(GROUNDS);
export function ground(images, name) {
  const { size: [columns, rows], from, verge } = GROUNDS[name], pic = lay(images, from, columns, rows);
  if (verge) { // grass along its upper side
    const grass = lay(images, verge, columns, rows);
    for (let x = 0; x < pic.w; x++) {
      const edge = 26 + 7 * Math.sin(x / pic.w * 2 * Math.PI * 5) + 4 * Math.sin(x / pic.w * 2 * Math.PI * 13);
      for (let y = 0; y < edge + dice(x, 1) * 9; y++) for (let i = (y * pic.w + x) * 4, c = 0; c < 3; c++) pic.px[i + c] = grass.px[i + c];
    }
  }
  return double(pic);
}
