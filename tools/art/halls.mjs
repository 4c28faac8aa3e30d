// Backdrops of fights under the mountain: a stone wall with pillars, and the floor in front of it.
import { Canvas, chance, rgb, take } from './canvas.mjs';
import { double } from './pixels.mjs';

const W = 650, H = 485, FLOOR = 362, BAY = 130; // FLOOR: the row where the floor begins. BAY: the distance between pillars
const HALLS = {
  outer: { stone: ['#1B2026', '#2E363E', '#414B55', '#55616C', '#6F7C87'], light: [[1, .78, .5], .95], cloth: ['#5E1B18', '#8E2B24', '#B9473A'], trim: '#D9AC55' },
  inner: { stone: ['#231A17', '#3A2C26', '#514038', '#6A564A', '#8A7361'], light: [[1, .7, .38], 1.1], cloth: ['#15383A', '#1F5654', '#35807A'], trim: '#E9C46A' },
};
export const halls = Object.keys(HALLS);
const noise = (x, y) => { const n = Math.sin(x * 127.1 + y * 311.7) * 43758.5453; return n - Math.floor(n); };

export function hall(kind) {
  const { stone, light, cloth, trim } = HALLS[kind], tones = stone.map(rgb), c = new Canvas(W, H);
  take({ wood: stone, seed: 11 });
  const dot = (x, y, tone, lit = 1) => { // tone: a place in the stones' colours; lit: the light on it
    const n = Math.max(0, Math.min(tones.length - 1.001, tone)), i = Math.floor(n), at = (y * W + x) * 4;
    for (let k = 0; k < 3; k++) c.px[at + k] = Math.min(255, (tones[i][k] + (tones[i + 1][k] - tones[i][k]) * (n - i)) * (Array.isArray(lit) ? lit[k] : lit));
    c.px[at + 3] = 255;
  };
  // Returns the light at a place. There is a lamp between each two pillars.
  const glow = (x, y) => {
    const off = Math.abs((x + BAY / 2) % BAY - BAY / 2), near = Math.exp(-((off / 58) ** 2) - ((y - FLOOR + 62) / 95) ** 2);
    const shade = .34 + .3 * Math.min(1, y / FLOOR);
    return light[0].map(part => shade + near * light[1] * part);
  };
  for (let y = 0; y < FLOOR; y++) for (let x = 0; x < W; x++) {
    const row = Math.floor(y / 18), wide = 34, at = x + (row % 2) * 17 + noise(row, 3) * 8, block = Math.floor(at / wide);
    const u = at - block * wide, v = y % 18, joint = u < 1.2 || v < 1, edge = v < 2.2 || u < 2.4 ? .7 : v > 16 || u > wide - 1.4 ? -.6 : 0;
    dot(x, y, joint ? .1 : 1.5 + noise(block, row) * .9 + edge + (noise(x, y) - .5) * .45, glow(x, y));
  }
  for (let y = FLOOR; y < H; y++) { // flagstones are larger near the viewer
    const depth = (y - FLOOR + 26) / 26, row = Math.floor(16 / depth * 1.0), next = Math.floor(16 / ((y - FLOOR + 27) / 26));
    for (let x = 0; x < W; x++) {
      const across = (x - W / 2) / depth / 24 + (row % 2) * .5 + 100, flag = Math.floor(across), u = across - flag;
      const joint = row !== next || (depth > 1.7 && u * depth * 24 < 1);
      const far = Math.min(1, (y - FLOOR) / 60), here = glow(x, FLOOR - 20), even = glow(BAY * .2, FLOOR - 20); // near the viewer the light is even
      const before = here.map((part, k) => (part * (1 - far) + even[k] * far) * (1 - (y - FLOOR) / 300));
      dot(x, y, joint ? .4 : 2 + noise(flag, row) * .8 + (noise(x, y) - .5) * .35, before);
    }
  }
  for (let bay = 0; bay <= W / BAY; bay++) {
    const middle = bay * BAY + BAY / 2; // the pillars
    for (let y = 0; y < FLOOR + 9; y++) {
      const foot = FLOOR + 9 - y, half = foot < 8 ? 21 : foot < 14 ? 18 : 14;
      for (let x = Math.round(middle - half); x < middle + half; x++) if (x >= 0 && x < W) {
        const round = (x - middle) / half, drum = foot % 44 < 1 || foot === 8 || foot === 14;
        dot(x, y, drum ? .3 : 3.2 - round * round * 2.3 - (round > .2 ? .4 : 0) + (noise(x, y) - .5) * .5, glow(x, y).map(part => part + .12));
      }
    }
    const left = bay * BAY - 13; // cloth between them
    for (let y = 196; y < 292; y++) for (let x = left; x < left + 26; x++) if (x >= 0 && x < W) {
      const u = x - left, tip = Math.abs(u - 13) * .8, fold = Math.sin(u / 3.4) * .5 + .5;
      if (y > 281 + tip - 10) continue;
      const hem = u < 2 || u > 23 || y < 199 || y > 276 + tip - 10, colour = rgb(hem ? trim : cloth[Math.min(2, Math.floor(fold * 3))]), lit = glow(x, y);
      for (let k = 0; k < 3; k++) c.px[(y * W + x) * 4 + k] = Math.min(255, colour[k] * (lit[k] * .62 + .14));
    }
  }
  return double(c);
}
