// Pictures that the package lacks: the carts of a caravan, one for each value of its load, the doors of a vault, crystals and a cloak.
import { Canvas, INK, IRON, chance, pick, take, wheel } from './canvas.mjs';
import { cut, enlarge } from './pixels.mjs';

const WOOD = ['#4A2E1A', '#6B4626', '#835833', '#9C6D41', '#BA8A57'], STONE = ['#22282E', '#3A434C', '#4E5964', '#66727D', '#8996A3'];
const CLOTHS = [ // cloths of the carts, cheapest first
  ['#6E6249', '#A4946F', '#CDBF97', '#EFE5C4'], ['#24482A', '#3D7443', '#63A05F', '#9CCB8A'], ['#1E3A5C', '#37638F', '#5F92C0', '#A2C8E6'],
  ['#43265E', '#6C4392', '#966BC0', '#C9A6E6'], ['#7A4A12', '#BE7F22', '#E9B24A', '#FBE29A']];

function cart(cloth) {
  const c = new Canvas(122, 78), [left, right, top, hem] = [12, 96, 4, 46];
  for (let x = left - 3; x <= right + 3; x++) { // the cloth hangs over hoops and bulges at both ends
    const along = (x - left) / (right - left) * 4, sag = 1 - Math.abs(along % 1 * 2 - 1), end = Math.min(x - left + 3, right + 3 - x);
    const from = top + sag * 2 + Math.max(0, 9 - end) ** 2 / 7, fold = along % 1 < .06 ? -1 : along % 1 < .14 ? .6 : 0;
    for (let y = Math.round(from); y < hem + (end > 3 ? 0 : end - 4); y++) {
      const down = (y - from) / (hem - from), light = 3.2 - down * 3 + fold + (chance() - .5) * .3;
      c.dot(x, y, y > hem - 4 ? pick(cloth, y === hem - 4 ? 3 : 1 - down % 1) : pick(cloth, light));
    }
  }
  [3, 2, 1].forEach((n, j) => c.board(8, hem + j * 7, 92, 7, n));
  c.band(8, hem - 1, 92, 3);
  for (const x of [8, 52, 97]) c.band(x, hem, 3, 20);
  c.post(1, hem - 2, 9, 18, 2); c.band(1, hem + 2, 9, 2); c.band(1, hem + 10, 9, 2); // a barrel at the back
  c.board(97, hem + 3, 12, 4, 3); c.board(100, hem + 13, 22, 4, 2); // the seat, the shaft
  c.outline();
  return c;
}

const DOOR = { w: 112, h: 160, pillar: 18, spring: 54 };
const middle = DOOR.w / 2, inner = middle - DOOR.pillar; // the arch's middle and inner radius
const isOpening = (x, y) => y < DOOR.spring ? Math.hypot(x + .5 - middle, y - DOOR.spring) < inner : Math.abs(x + .5 - middle) < inner;

function stone(c, x, y, tone, edge) { // edge: -1 in a joint, 1 on a lit edge
  c.dot(x, y, pick(STONE, edge < 0 ? 0 : tone + edge + (chance() - .5) * 1.3));
}
function frame(c) {
  const tones = Array.from({ length: 40 }, () => 2 + chance() * .9);
  for (let y = 0; y < DOOR.h; y++) for (let x = 0; x < DOOR.w; x++) {
    const across = x + .5 - middle, up = DOOR.spring - y;
    if (isOpening(x, y)) continue;
    if (up > 0) { // the arch's stones
      const reach = Math.hypot(across, up), turn = Math.atan2(up, across) / Math.PI * 9;
      if (reach < middle) stone(c, x, y, tones[Math.floor(turn)], turn % 1 * reach < 4 || reach < inner + 1 ? -1 : reach > middle - 2 ? 1 : 0);
      continue;
    }
    const row = Math.floor(-up / 15), down = -up % 15, side = across > 0 ? 1 : 0, inward = x % (DOOR.w - DOOR.pillar);
    stone(c, x, y, tones[10 + row * 2 + side], down === 14 || inward === 17 ? -1 : down === 0 || inward === 0 ? 1 : 0);
  }
}
function through(c, other) { // copies the other picture into the opening
  for (let y = 0; y < DOOR.h; y++) for (let x = 0; x < DOOR.w; x++) {
    const i = (y * DOOR.w + x) * 4;
    if (isOpening(x, y) && other.px[i + 3]) c.px.set(other.px.subarray(i, i + 4), i);
  }
}
function dark(c, tones) {
  for (let y = 0; y < DOOR.h; y++) for (let x = 0; x < DOOR.w; x++)
    if (isOpening(x, y)) c.dot(x, y, pick(tones, y / DOOR.h * tones.length - .5 + (chance() - .5) * .8));
}
function planks(onto, standing) { // standing: how much is left of each plank
  const c = new Canvas(DOOR.w, DOOR.h);
  standing.forEach((part, n) => {
    const x = DOOR.pillar + n * 13 - 1, until = Math.round(part * DOOR.h);
    c.post(x, 0, 13, until, 2 + n % 2);
    if (part < 1) for (let i = 0; i < 13; i++) for (let y = until - Math.round(chance() * 12); y < until; y++) c.px[(y * c.w + x + i) * 4 + 3] = 0;
  });
  through(onto, c);
}
const DOORS = {
  shut(c) {
    planks(c, [1, 1, 1, 1, 1, 1]);
    c.band(DOOR.pillar, 62, 76, 7); c.band(DOOR.pillar, 126, 76, 7);
    for (let turn = 0; turn < 6.3; turn += .05) for (const r of [7, 8, 9]) c.dot(78 + Math.cos(turn) * r, 98 + Math.sin(turn) * r, IRON[r === 8 ? 4 : 1]);
    c.band(74, 86, 9, 5);
  },
  broken(c) {
    dark(c, ['#07090C', '#0B0F13', '#12181D', '#1A2228']);
    planks(c, [.46, .3, .14, .1, .22, .38]);
    for (const [x, y, w] of [[20, 150, 30], [46, 154, 26], [66, 147, 24]]) c.board(x, y, w, 5, 2);
    c.band(DOOR.pillar, 62, 12, 6);
  },
  stairs(c) {
    dark(c, ['#FFF3C8', '#F8DD98', '#E3B865', '#B58742', '#7D5A2E']);
    for (let step = 0; step < 8; step++) { // lighter towards the top
      const y = DOOR.h - 13 * (step + 1), x = DOOR.pillar + step * 3, w = DOOR.w - 2 * x;
      for (let v = 0; v < 13; v++) for (let u = 0; u < w; u++)
        c.dot(x + u, y + v, pick(['#3A3026', '#574939', '#7A6850', '#A08C6C', '#CDB88E', '#F1DFB2'], (v < 4 ? 2.4 : .6) + step * .36 + (chance() - .5) * .7));
      c.rect(x, y + 4, w, 1, INK);
    }
  },
};
function door(kind) {
  const c = new Canvas(DOOR.w, DOOR.h), behind = new Canvas(DOOR.w, DOOR.h);
  DOORS[kind](behind);
  frame(c);
  through(c, behind);
  c.outline();
  return c;
}

const CRYSTAL = ['#123B5E', '#1F6A94', '#3E9CC4', '#7FD0E6', '#D8F7FF'];
function crystals() { // a tall one between two leaning ones
  const c = new Canvas(40, 33);
  for (const [foot, lean, half, top] of [[11, -.25, 4.5, 11], [29, .25, 4.5, 13], [20, 0, 6.5, 1]])
    for (let y = top; y < 31; y++) {
      const wide = Math.min(half, (y - top + 1) * .9, (31 - y) * 1.6 + 2), middle = foot + (31 - y) * lean;
      for (let x = Math.ceil(middle - wide); x <= middle + wide; x++) {
        const across = (x - middle) / wide, tip = y - top < half;
        c.dot(x, y, pick(CRYSTAL, across < -.35 ? 2 + tip : across < .3 ? 3 + tip - (y > 24) : across < .8 ? 1 : 0));
      }
    }
  c.outline();
  return c;
}

function cloak() { // worn on the back, from shoulders to heels
  const c = new Canvas(46, 46), top = 3, hem = 41, cloth = ['#0E2A1C', '#16442B', '#1F6238', '#35834C', '#5FA968'];
  for (let y = top; y <= hem; y++) {
    const down = (y - top) / (hem - top), half = 6 + 12 * Math.sqrt(down), middle = 23 - down * down * 3; // blown back a little
    for (let x = Math.round(middle - half); x <= middle + half; x++) {
      const across = (x - middle) / half, fold = Math.sin(across * 8 + down * 1.6);
      const low = hem - 2 + Math.round(Math.cos(across * 8 + 1.6) * 1.4) - Math.abs(across) ** 3 * 3;
      if (y <= low) c.dot(x, y, pick(cloth, 2.1 + fold * 1.1 - across * .9 - down * .5 + (chance() - .5) * .3 + (y > low - 1.5)));
    }
  }
  c.outline();
  return c;
}

const PROPS = { 'cart-wheel': () => wheel(19), crystals, cloak };
CLOTHS.forEach((cloth, n) => { PROPS[`cart${n + 1}`] = () => cart(cloth); });
for (const kind in DOORS) PROPS[`vault-${kind}`] = () => door(kind);

export const props = Object.keys(PROPS);
export function prop(name) {
  take({ wood: WOOD, seed: 7 });
  const { w, h, px } = PROPS[name]();
  return enlarge(cut({ w, h, px }, [-2, -2, w + 2, h + 2]));
}
