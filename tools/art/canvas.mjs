// Draws pixel art as coarse as the package's figures, so that it can be enlarged like them. A material is a list of colours, dark to light.

export const INK = '#150E0A', IRON = ['#2A3137', '#48545C', '#6F7E87', '#A3B1B7', '#D5DFE0'];

let wood, seed;
export function take(look) { ({ wood, seed } = look); } // sets the wood and the random seed for what is drawn next
export const chance = () => { seed = (seed * 1103515245 + 12345) & 0x7fffffff; return seed / 0x7fffffff; };
const tone = n => wood[Math.min(4, Math.max(1, n))];
export const pick = (tones, n) => tones[Math.min(tones.length - 1, Math.max(0, Math.round(n)))]; // the colour nearest to place n of the list
export const rgb = hex => [-6, -4, -2].map(i => parseInt(hex.slice(i, i + 2 || undefined), 16)); // with or without its #

export class Canvas {
  constructor(w, h) { Object.assign(this, { w, h, px: new Uint8Array(w * h * 4) }); }
  inside(x, y) { return x >= 0 && y >= 0 && x < this.w && y < this.h; }
  dot(x, y, colour) {
    [x, y] = [Math.round(x), Math.round(y)];
    if (this.inside(x, y)) this.px.set([...rgb(colour), 255], (y * this.w + x) * 4);
  }
  rect(x, y, w, h, colour) { for (let j = 0; j < h; j++) for (let i = 0; i < w; i++) this.dot(x + i, y + j, colour); }
  outline() { // draws a dark line around everything
    const solid = (x, y) => this.inside(x, y) && this.px[(y * this.w + x) * 4 + 3], edge = [];
    for (let y = 0; y < this.h; y++) for (let x = 0; x < this.w; x++)
      if (!solid(x, y) && (solid(x - 1, y) || solid(x + 1, y) || solid(x, y - 1) || solid(x, y + 1))) edge.push([x, y]);
    edge.forEach(([x, y]) => this.dot(x, y, INK));
  }
  board(x, y, w, h, n) { // horizontal, with grain, lit from above
    this.rect(x, y, w, h, wood[n]);
    this.rect(x, y, w, 1, tone(n + 1));
    this.rect(x, y + h - 2, w, 1, tone(n - 1)); this.rect(x, y + h - 1, w, 1, wood[0]);
    for (let k = 0; k < w * h / 40; k++) {
      const gx = x + chance() * w, gy = y + 1 + Math.floor(chance() * (h - 3)), length = 4 + chance() * 12;
      for (let i = 0; i < length && gx + i < x + w; i++)
        this.dot(gx + i, gy, tone(chance() < .5 ? n - 1 : chance() < .4 ? n + 1 : n));
    }
  }
  post(x, y, w, h, n) { // vertical, lit from the left
    this.rect(x, y, w, h, wood[n]); this.rect(x, y, 1, h, tone(n + 1)); this.rect(x + w - 1, y, 1, h, wood[0]);
    for (let k = 0; k < w * h / 34; k++) {
      const gx = x + 1 + Math.floor(chance() * (w - 2)), gy = y + chance() * h, length = 3 + chance() * 8;
      for (let i = 0; i < length && gy + i < y + h; i++) this.dot(gx, gy + i, tone(n - 1));
    }
    this.rect(x, y, w, 1, wood[4]);
  }
  stake(x, y, w, h, n) { // a sharpened post
    this.post(x, y, w, h, n);
    for (let j = 0; j < 6; j++) for (let i = 0; i < Math.floor((5 - j) * w / 12); i++)
      for (const at of [x + i, x + w - 1 - i]) this.px[((y + j) * this.w + at) * 4 + 3] = 0;
  }
  band(x, y, w, h, metal = IRON) { // a metal band with rivets
    const flat = w > h;
    this.rect(x, y, w, h, metal[1]);
    this.rect(x, y, flat ? w : 1, flat ? 1 : h, metal[3]);
    this.rect(flat ? x : x + w - 1, flat ? y + h - 1 : y, flat ? w : 1, flat ? 1 : h, metal[0]);
    if (flat) for (let i = x + 3; i < x + w - 2; i += 12) this.dot(i, y + 1, metal[4]);
    else for (let i = y + 3; i < y + h - 2; i += 8) this.dot(x + 1, i, metal[4]);
  }
  shield(cx, cy, r, a, b) { // round and in quarters, with a metal rim and centre
    for (let y = -r - 1; y <= r + 1; y++) for (let x = -r - 1; x <= r + 1; x++) {
      const d = Math.hypot(x, y), light = -(x + y) / r, quarter = (x < 0) !== (y < 0) ? a : b;
      let colour = quarter[light > .5 ? 2 : light > -.5 ? 1 : 0];
      if (d > r - 1.6) colour = IRON[light > .3 ? 4 : light > -.6 ? 2 : 1];
      if (d < 2.6) colour = IRON[light > 0 ? 4 : 2];
      if (d <= r + 1) this.dot(cx + x, cy + y, d > r ? INK : colour);
    }
  }
  banner(x, y, w, h, { cloth, trim }) { // waving, with a notch at the end and a tower on it
    for (let i = 0; i < w; i++) for (let j = 0; j < h; j++) {
      const wave = Math.sin(i / 7 + .6) * 2.4 * (i / w + .25), light = Math.cos(i / 7 + .6);
      const hem = j < 2 || j > h - 3, notch = Math.abs(j - h / 2) / (h / 2);
      const colour = hem ? trim[light > .3 ? 2 : 1] : cloth[light > .35 ? 2 : light > -.5 ? 1 : 0];
      if (i <= w - 8 + 8 * notch) this.dot(x + i, y + wave + j, colour);
    }
    const left = x + Math.floor(w * .42) - 5, up = y + Math.floor(h / 2) - 6;
    ['x.x.x', 'xxxxx', '.xxx.', '.xxx.', '.x.x.', 'xxxxx'].forEach((line, j) => [...line].forEach((c, i) => {
      if (c === 'x') this.rect(left + i * 2, up + j * 2, 2, 2, trim[2]);
    }));
  }
}

export function wheel(r) {
  const size = r * 2 + 5, m = r + 2, c = new Canvas(size, size);
  const each = colour => { // colours each pixel by its distance from the hub and the light there
    for (let y = 0; y < size; y++) for (let x = 0; x < size; x++) {
      const found = colour(Math.hypot(x - m, y - m), 2 * m - x - y);
      if (found) c.dot(x, y, found);
    }
  };
  each((d, light) => { // iron tyre, wooden rim
    const l = light / (d + 1);
    if (d > r || d <= r - 7) return null;
    if (d > r - 2.2) return IRON[l > .5 ? 3 : l > -.3 ? 2 : 1];
    return d < r - 6 ? wood[1] : wood[l > .6 ? 4 : l > -.2 ? 3 : 2];
  });
  for (let k = 0; k < 8; k++) for (let d = 4; d < r - 6; d += .4) for (const t of [-1.4, -.7, 0, .7, 1.4]) { // spokes
    const cos = Math.cos(k * Math.PI / 4 + .2), sin = Math.sin(k * Math.PI / 4 + .2);
    c.dot(m + cos * d - sin * t, m + sin * d + cos * t, wood[t < -1 ? 3 : t > 1 ? 1 : 2]);
  }
  each((d, light) => d <= 5.4 && IRON[d < 1.8 ? 4 : light > 1 ? 3 : light > -3 ? 2 : 1]); // hub
  c.outline();
  return c;
}
