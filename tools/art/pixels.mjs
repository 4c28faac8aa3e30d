// Pixel art. A picture is { w, h, px }, with 4 bytes in px for each pixel: red, green, blue, cover (alpha).
// The results are the same on every machine.
import { INK, rgb } from './canvas.mjs';

// The painters marked all parts in the owner's colour with these 19 pinks.
const PINKS = `3F0016 55002A 690039 7B0045 8C0051 9E005D B10069 C30074 D6007F EC008C
  EE3D96 EF5BA1 F172AC F287B6 F49AC1 F6ADCD F8C1D9 FAD5E5 FDE9F1`.split(/\s+/).map(rgb);
const MIDDLE = rgb('F49AC1');
const SIDES = { // middle, lightest, darkest
  own: ['B3261E', 'FFF0D8', '1A0000'].map(rgb),
  foe: ['3F5F86', 'E8F0FF', '05080F'].map(rgb),
};

// Replaces the pinks by the colours of a side. The middle pink becomes the side's middle colour; darker and lighter
// pinks move towards its darkest and lightest. Some pictures are slightly off, so differences up to 4 are accepted.
export function recolour(pic, side) {
  const grey = c => Math.floor((c[0] + c[1] + c[2]) / 3), ref = grey(MIDDLE), [middle, light, dark] = SIDES[side];
  const swapped = PINKS.map(m => {
    const g = grey(m), near = g <= ref ? g / ref : (255 - g) / (255 - ref), end = g <= ref ? dark : light;
    return middle.map((v, i) => Math.round(v * near + end[i] * (1 - near)));
  });
  const px = pic.px.slice();
  for (let i = 0; i < px.length; i += 4) {
    const r = px[i], g = px[i + 1], b = px[i + 2];
    if (r <= g || b <= g) continue; // not pink
    const n = PINKS.findIndex(m => Math.abs(m[0] - r) < 5 && Math.abs(m[1] - g) < 5 && Math.abs(m[2] - b) < 5);
    if (n >= 0) px.set(swapped[n], i);
  }
  return { ...pic, px };
}

// Removes the painted shadow, as the game draws a softer one. Painted ones are dark and half transparent, unlike anything
// else in the figures. In a few pictures they are solid, but have one of two colours. "shade" is the shadow's middle row,
// which shows where the ground is under a flying figure.
const SOLID_SHADOWS = [0x160034, 0x332A42];
export function dropShadow(pic, dark = 66) {
  const px = pic.px.slice(); let rows = 0, count = 0;
  for (let i = 0; i < px.length; i += 4) {
    const cover = px[i + 3], thin = cover < 180 && Math.max(px[i], px[i + 1], px[i + 2]) <= dark;
    const solid = i > px.length * .55 && SOLID_SHADOWS.includes(px[i] << 16 | px[i + 1] << 8 | px[i + 2]);
    if (!thin && !solid) continue;
    if (cover > 99) { rows += Math.floor(i / 4 / pic.w); count++; }
    px.fill(0, i, i + 4);
  }
  return { ...pic, px, shade: count > 30 ? rows / count : 0 };
}

// Enlarges a picture 4 times with smooth edges, by Hyllian's xBR rule. Every pixel E becomes a block of 4x4 in its
// colour. Then each of the four corners is checked for an edge that crosses it. For the lower right corner the
// neighbours have these names (for the other corners the drawing is turned):
//
//        B  C          "across" adds up how much the colours change in the direction from H to F,
//     D  E  F  F4      "along"  does the same in the direction from E to I.
//     G  H  I  I4      If they change less from H to F, an edge cuts the corner off: it is painted over
//        H5 I5         with the colour of F or H, whichever is nearer to E, in one of the SHAPES.
//
// Colours are multiplied by their cover before mixing, so that transparent pixels don't darken the edges.
// The outermost 2 pixels are only read, not enlarged: the result is (w - 4) * 4 wide.
const SHAPES = { // how much each pixel of the 4x4 block is painted over, in quarters, row by row
  faint: [0,0,0,0, 0,0,0,0, 0,0,0,0, 0,0,0,2],
  slant: [0,0,0,0, 0,0,0,0, 0,0,0,2, 0,0,2,4],
  flat:  [0,0,0,0, 0,0,0,0, 0,0,1,3, 1,3,4,4],
  steep: [0,0,0,1, 0,0,0,3, 0,0,1,4, 0,0,3,4],
  round: [0,0,0,1, 0,0,0,3, 0,0,1,4, 1,3,4,4],
};
export function enlarge({ w, h, px }) {
  const W = (w - 4) * 4, H = (h - 4) * 4, out = new Float32Array(W * H * 4), mixed = premultiply(px);
  const Y = new Float32Array(w * h), U = new Float32Array(w * h), V = new Float32Array(w * h); // brightness, two hues
  for (let e = 0, i = 0; e < w * h; e++, i += 4) {
    const r = px[i], g = px[i + 1], b = px[i + 2];
    Y[e] = .299 * r + .587 * g + .114 * b; U[e] = .5 * b - .169 * r - .331 * g; V[e] = .5 * r - .419 * g - .081 * b;
  }
  const seen = p => px[p * 4 + 3] > 0;
  const same = (p, q) => seen(p) === seen(q) && (!seen(p) || Y[p] === Y[q] && U[p] === U[q] && V[p] === V[q]);
  const like = (p, q) => seen(p) === seen(q) && (!seen(p)
    || Math.abs(Y[p] - Y[q]) <= 48 && Math.abs(U[p] - U[q]) <= 7 && Math.abs(V[p] - V[q]) <= 6);
  const diff = (p, q) => seen(p) !== seen(q) ? 1e6 : !seen(p) ? 0
    : 48 * Math.abs(Y[p] - Y[q]) + 7 * Math.abs(U[p] - U[q]) + 6 * Math.abs(V[p] - V[q]);

  for (let y = 2; y < h - 2; y++) for (let x = 2; x < w - 2; x++) {
    const E = y * w + x, block = (y - 2) * 4 * W + (x - 2) * 4;
    if (seen(E)) for (let v = 0; v < 4; v++) for (let u = 0; u < 4; u++) for (let k = 0; k < 4; k++)
      out[(block + v * W + u) * 4 + k] = mixed[E * 4 + k];
    for (let turn = 0; turn < 4; turn++) {
      const right = [1, -w, -1, w][turn], down = [w, 1, -w, -1][turn]; // directions for this corner
      const F = E + right, H = E + down;
      if (same(E, F) || same(E, H)) continue;
      const I = F + down, C = F - down, G = H - right, B = E - down, D = E - right;
      const F4 = F + right, I4 = I + right, H5 = H + down, I5 = I + down;
      const across = diff(E, C) + diff(E, G) + diff(I, H5) + diff(I, F4) + 4 * diff(H, F);
      const along = diff(H, D) + diff(H, I5) + diff(F, I4) + diff(F, B) + 4 * diff(E, I);
      if (across > along) continue;
      const clear = !like(F, B) && !like(H, D) || like(E, I) && !like(F, I4) && !like(H, I5) || like(E, G) || like(E, C);
      let shape = SHAPES.faint;
      if (across < along && clear) {
        const low = diff(F, G), high = diff(H, C);
        const flat = low * 2 <= high && !same(E, G) && !same(D, G);
        const steep = low >= high * 2 && !same(E, C) && !same(B, C);
        shape = flat && steep ? SHAPES.round : flat ? SHAPES.flat : steep ? SHAPES.steep : SHAPES.slant;
      }
      const colour = (diff(E, F) <= diff(E, H) ? F : H) * 4;
      const start = block + [0, 3 * W, 3 * W + 3, 3][turn], stepU = [1, -W, -1, W][turn], stepV = [W, 1, -W, -1][turn];
      for (let n = 0; n < 16; n++) if (shape[n]) {
        const o = (start + n % 4 * stepU + (n >> 2) * stepV) * 4;
        for (let k = 0; k < 4; k++) out[o + k] += (mixed[colour + k] - out[o + k]) * shape[n] / 4;
      }
    }
  }
  return { w: W, h: H, px: unmultiply(out) };
}

// Doubles soft pictures (fire, light), which have no edges to keep. Each new pixel mixes the four nearest of its
// row, then of its column (Mitchell's filter at a quarter step).
const WEIGHTS = [-.0234, .7821, .2561, -.0148];
export function double({ w, h, px }) {
  const pass = (from, w, h) => { // doubles the width, and swaps rows and columns
    const to = new Float32Array(from.length * 2);
    for (let y = 0; y < h; y++) for (let X = 0; X < w * 2; X++) for (let n = 0; n < 4; n++) {
      const x = (X >> 1) + (n - 1) * (X % 2 ? 1 : -1), i = (y * w + Math.min(w - 1, Math.max(0, x))) * 4;
      for (let k = 0; k < 4; k++) to[(X * h + y) * 4 + k] += from[i + k] * WEIGHTS[n];
    }
    return to;
  };
  return { w: w * 2, h: h * 2, px: unmultiply(pass(pass(premultiply(px), w, h), h, w * 2)) };
}

// Enlarges painted light (circles, flames), which is soft but has fine lines: doubles it twice, then sharpens it.
function paint(pic) {
  const big = double(double(pic)), { w, h, px } = big;
  const mean = (from, w, h) => { // of 7 pixels in a row; swaps rows and columns
    const to = new Float32Array(from.length);
    for (let y = 0; y < h; y++) for (let x = 0; x < w; x++) for (let n = -3; n < 4; n++) {
      const i = (y * w + Math.min(w - 1, Math.max(0, x + n))) * 4;
      for (let k = 0; k < 4; k++) to[(x * h + y) * 4 + k] += from[i + k] * (4 - Math.abs(n)) / 16;
    }
    return to;
  };
  const around = unmultiply(mean(mean(premultiply(px), w, h), h, w));
  for (let i = 0; i < px.length; i++) if (i % 4 < 3) px[i] += px[i] - around[i];
  return big;
}

// Enlarges buildings, trees and rocks. They are painted softly, and would look blurred beside the figures. So their solid
// parts get clearer colours and a dark outline, and are enlarged like figures. Their shadows stay soft.
const SOLID = 170;
function build(pic) {
  const all = double(double(cut(pic, [2, 2, pic.w - 2, pic.h - 2]))), body = enlarge(inked(pic));
  for (let i = 0; i < all.px.length; i += 4) {
    const over = body.px[i + 3] / 255, under = all.px[i + 3] / 255 * (1 - over), cover = over + under;
    if (over) for (let k = 0; k < 3; k++) all.px[i + k] = (body.px[i + k] * over + all.px[i + k] * under) / cover;
    all.px[i + 3] = cover * 255;
  }
  return all;
}
function inked({ w, h, px }) { // the outermost pixels are empty
  const to = new Uint8ClampedArray(px.length), isSolid = i => px[i + 3] >= SOLID;
  for (let y = 1; y < h - 1; y++) for (let x = 1; x < w - 1; x++) {
    const i = (y * w + x) * 4, beside = [i - 4, i + 4, i - w * 4, i + w * 4].filter(isSolid);
    if (!isSolid(i)) {
      if (beside.length) to.set([...rgb(INK), 255], i);
      continue;
    }
    for (let k = 0; k < 3; k++) {
      const mean = beside.reduce((sum, j) => sum + px[j + k], 0) / beside.length || px[i + k];
      to[i + k] = (px[i + k] * 1.5 - mean * .5 - 110) * 1.18 + 112;
    }
    to[i + 3] = 255;
  }
  return { w, h, px: to };
}

function premultiply(px) {
  const mixed = new Float32Array(px);
  for (let i = 0; i < px.length; i++) if (i % 4 < 3) mixed[i] *= px[i | 3] / 255;
  return mixed;
}
function unmultiply(mixed) {
  const px = new Uint8ClampedArray(mixed.length);
  for (let i = 0; i < px.length; i += 4) {
    const a = px[i + 3] = mixed[i + 3];
    if (a >= 1) for (let k = 0; k < 3; k++) px[i + k] = mixed[i + k] * 255 / a;
  }
  return px;
}

// Returns the part of a picture that isn't empty: left, top, right, bottom.
export function visible({ w, h, px }, least = 16) {
  let left = w, top = h, right = 0, bottom = 0;
  for (let y = 0; y < h; y++) for (let x = 0; x < w; x++) if (px[(y * w + x) * 4 + 3] >= least) {
    left = Math.min(left, x); right = Math.max(right, x + 1); top = Math.min(top, y); bottom = y + 1;
  }
  return right ? [left, top, right, bottom] : [0, 0, 1, 1];
}

// Returns a part of a picture. Whatever is outside the picture is empty.
export function cut(pic, [left, top, right, bottom]) {
  const to = { w: right - left, h: bottom - top, px: new Uint8Array((right - left) * (bottom - top) * 4) };
  paste(pic, to, -left, -top);
  return to;
}
export function paste(from, to, x0, y0) {
  const a = Math.max(0, -x0), b = Math.min(from.w, to.w - x0);
  for (let y = Math.max(0, -y0); y < Math.min(from.h, to.h - y0); y++) if (a < b)
    to.px.set(from.px.subarray((y * from.w + a) * 4, (y * from.w + b) * 4), ((y + y0) * to.w + x0 + a) * 4);
}

// Enlarges frames and puts them into one sheet, row by row, tall ones first. "anchor" returns the point of each
// picture that must stay in place (the feet, the middle). Each frame is cut to its visible part, with a rim of one
// old pixel. rects has for each frame: x, y, width and height in the sheet, and the anchor from the frame's corner.
const WAYS = {
  edges: { rim: 3, k: 4, grow: enlarge }, built: { rim: 3, k: 4, grow: build },
  soft: { rim: 1, k: 2, grow: double }, painted: { rim: 1, k: 4, grow: paint },
};
export function sheet(pics, anchor, way = 'edges') {
  const { rim, k, grow } = WAYS[way], frames = pics.map(pic => {
    const [left, top, right, bottom] = visible(pic), [x, y] = anchor(pic);
    const part = cut(pic, [left - rim, top - rim, right + rim, bottom + rim]);
    return { ...grow(part), at: [(x - left + 1) * k, (y - top + 1) * k].map(Math.round) };
  });
  const area = frames.reduce((sum, f) => sum + f.w * f.h, 0), rects = [];
  const width = Math.max(Math.min(2048, Math.ceil(Math.sqrt(area * 1.1))), ...frames.map(f => f.w));
  let x = 0, y = 0, row = 0;
  for (const f of [...frames].sort((a, b) => b.h - a.h)) {
    if (x + f.w > width) { x = 0; y += row; row = 0; }
    rects[frames.indexOf(f)] = [x, y, f.w, f.h, ...f.at];
    x += f.w; row = Math.max(row, f.h);
  }
  const all = { w: width, h: y + row, px: new Uint8Array(width * (y + row) * 4) };
  frames.forEach((f, n) => paste(f, all, rects[n][0], rects[n][1]));
  return { ...all, rects };
}
