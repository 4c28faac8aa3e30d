// Paints the world map with terrain tiles: from west to east the sea, meadows, woods, dry land and snow.
// The places in ROAD and SITES are those of the buildings in content/views/siege/CityFight.yaml.
import { readPng } from './png.mjs';

const W = 3200, H = 516;
const ROAD = [[330, 400], [520, 400], [860, 390], [1220, 405], [1640, 390], [1790, 180], [1950, 400], [2200, 180], [2360, 400], [2520, 190],
  [2760, 400], [2900, 180], [3070, 380]];
const SITES = [...ROAD.slice(1), [130, 310], [470, 140], [760, 130], [1050, 145], [1330, 135], [1590, 150], [2160, 410]];
const LANDS = [[0, 'grass/green'], [1500, 'grass/semi-dry'], [2080, 'sand/desert'], [2660, 'frozen/snow']]; // each from this x on
const GROWTH = [ // from this x on: the plants of the lowland, and the mountains
  [0, 'forest/deciduous-summer', 'mountains/basic'], [1000, 'forest/pine', 'mountains/basic'],
  [1500, 'forest/deciduous-fall', 'mountains/basic'], [2080, 'forest/tropical/palm-desert', 'mountains/dry'],
  [2660, 'forest/snow-forest', 'mountains/snow']];

function dice(x, y) { // a random number from 0 to 1, always the same for a place
  const n = Math.sin(x * 127.1 + y * 311.7) * 43758.5453;
  return n - Math.floor(n);
}
const mix = (a, b, t) => a + (b - a) * t;
const ramp = (value, from, to) => Math.min(1, Math.max(0, (value - from) / (to - from)));
function swell(x, y, size) {
  const u = Math.floor(x / size), v = Math.floor(y / size), ease = t => t * t * (3 - 2 * t), s = ease(x / size - u), t = ease(y / size - v);
  return mix(mix(dice(u, v), dice(u + 1, v), s), mix(dice(u, v + 1), dice(u + 1, v + 1), s), t) - .5;
}
const rough = (x, y) => swell(x, y, 110) + swell(x, y, 37) / 2.5 + swell(x, y, 11) / 7;

function offRoad(x, y) {
  return Math.min(...ROAD.slice(1).map(([bx, by], i) => {
    const [ax, ay] = ROAD[i], along = ramp((x - ax) * (bx - ax) + (y - ay) * (by - ay), 0, (bx - ax) ** 2 + (by - ay) ** 2);
    return Math.hypot(x - mix(ax, bx, along), y - mix(ay, by, along));
  }));
}
function inland(x, y) { // distance from the water; negative in the water
  const coast = Math.max(x - 310, 92 - Math.hypot((x - 130) * .9, (y - 310) * 1.1)) + rough(x, y) * 50;
  return Math.min(coast, Math.abs(x - 1470 - 34 * Math.sin(y / 70) + rough(y, x) * 14) - 15);
}

function stamp(onto, pic, x, y, foot = 1000) { // foot: how far below its middle it has faded into the ground
  for (let v = 0; v < pic.h; v++) for (let u = 0; u < pic.w; u++) {
    const tx = Math.round(x) - (pic.w >> 1) + u, ty = Math.round(y) - (pic.h >> 1) + v, from = (v * pic.w + u) * 4;
    if (tx < 0 || ty < 0 || tx >= W || ty >= H) continue;
    const to = (ty * W + tx) * 4, cover = pic.px[from + 3] / 255 * ramp(ty - y + rough(tx * 3, ty * 3) * 14, foot - 4, foot - 22);
    for (let c = 0; c < 3; c++) onto[to + c] = mix(onto[to + c], pic.px[from + c], cover);
  }
}

export function worldMap(images) {
  const known = new Map(), read = name => known.get(name) || known.set(name, readPng(`${images}terrain/${name}.png`)).get(name);
  const variant = (name, x, y) => read(name + ['', '2', '3'][Math.floor(dice(x, y) * 3)]);
  const ground = (name, tile = variant) => {
    const px = new Uint8Array(W * H * 4);
    for (let x = 0; x < W + 54; x += 54) for (let y = x % 108 ? -36 : 0; y < H + 72; y += 72) stamp(px, tile(name, x, y), x, y);
    return px;
  };
  const lands = LANDS.map(([from, name]) => [from, ground(name)]), beach = ground('sand/beach'), road = ground('flat/dirt');
  const sea = ground('water/coast-tropical-A01', read), px = new Uint8Array(W * H * 4).fill(255);

  for (let y = 0; y < H; y++) for (let x = 0; x < W; x++) {
    const dry = inland(x, y), wobble = rough(x, y), light = 1 + swell(x + 900, y, 170) * .22;
    const layers = [...lands.map(([from, land]) => [land, from ? ramp(x + wobble * 120, from - 50, from + 50) : 1]), [beach, ramp(dry, 13, 4)],
      [sea, ramp(dry, 1, -4)], [road, x > 330 ? ramp(offRoad(x + wobble * 26, y + wobble * 26), 12, 6) * .9 : 0]];
    for (let i = (y * W + x) * 4, c = 0; c < 3; c++, i++)
      px[i] = Math.min(255, layers.reduce((below, [layer, part]) => mix(below, layer[i], part), 0) * light * (1 - ramp(dry, -10, -130) * .3));
  }

  for (let y = 0; y < H + 30; y += 30) for (let column = 0; column < W; column += 50) {
    const x = column + dice(column, y) * 40, height = swell(x, y + 700, 150) + ramp(y, 90, 0) * .4;
    if (inland(x, y) < 56 || offRoad(x, y) < 58 || SITES.some(([sx, sy]) => Math.hypot(x - sx, (y - sy) * 1.1) < 118)) continue;
    const [, trees, peaks] = GROWTH.findLast(([from]) => from <= x);
    if (height > .3 && y % 60 === 0) stamp(px, variant(peaks, x, y), x, y, 36);
    else if (height < .3 && swell(x + 300, y, 120) > .02) stamp(px, variant(trees, x, y), x, y);
  }
  return { w: W, h: H, px };
}
