// Items that the package has no picture of: a symbol in the colours of its material, lit from the upper left, with a dark rim.
import { rgb } from './canvas.mjs';
import { symbol } from './symbols.mjs';

const MATERIALS = [ // light colour, dark colour, and the symbols; "green-dust=powder" draws the symbol "powder" as an item green-dust
  ['#F7ECCB', '#A98A55', 'folded-paper card-draw ticket treasure-map scroll-unfurled tied-scroll quill quill-ink truce'],
  ['#F4F1E6', '#8F958F', 'flying-flag robe'],
  ['#F4C68C', '#A0652F', 'broom planks wooden-crate wooden-sign bow-arrow siege-ram knot'],
  ['#F2BC7C', '#A4683A', 'locked-chest book-pile hooded-figure meal bread chicken-leg leather-vest leather-boot'],
  ['#F6E6BE', '#B98A4E', 'hunting-horn horse-head'],
  ['#E2EBEF', '#71858F', 'broadsword gladius flat-hammer gear-hammer chest-armor trench-spade skeleton-key fishing-lure checked-shield ' +
    'chain-mail breastplate metal-boot'],
  ['#FFE08A', '#B07A1E', 'ring ringing-bell token jeweled-chalice gem-necklace ribbon-medal hawk-emblem honeycomb wheat open-treasure-chest queen-crown'],
  ['#F27560', '#922520', 'wax-seal glass-heart clay-brick vertical-banner dragon-shield mineral-heart shut-rose rose'],
  ['#FFE27A', '#D2481C', 'torch burning-embers candle-flame'],
  ['#B7D76A', '#4A7A2C', 'oak-leaf green-dust=powder crystal-eye'],
  ['#DCDFD8', '#7B817E', 'stone-block stone-wall rune-stone tower-flag powder'],
  ['#A8F0FF', '#3A6FC4', 'crystal-growth floating-crystal falling-star comet-spark whirlwind stone-sphere'],
  ['#D9B4FF', '#6A3FB0', 'magic-swirl star-swirl crystal-cluster'],
  ['#FFC3D6', '#A8406A', 'flowers flower-pot'],
];
const SIZE = 144, THING = 134, RIM = 3, INK = [18, 12, 10];

const GOODS = Object.fromEntries(MATERIALS.flatMap(([light, dark, names]) => names.split(' ').map(name => {
  const [good, from = good] = name.split('=');
  return [good, { from, light: shares(light), dark: shares(dark) }];
})));
function shares(hex) { return rgb(hex).map(value => value / 255); }

function blurred(from, sigma) {
  const reach = Math.ceil(sigma * 2.5), weights = Array.from({ length: reach * 2 + 1 }, (_, n) => Math.exp(-((n - reach) ** 2) / 2 / sigma ** 2));
  const all = weights.reduce((a, b) => a + b), pass = source => { // blurs the rows, and swaps rows and columns
    const to = new Float32Array(SIZE * SIZE);
    for (let y = 0; y < SIZE; y++) for (let x = 0; x < SIZE; x++) {
      let sum = 0;
      for (let n = Math.max(-reach, -x); n <= Math.min(reach, SIZE - 1 - x); n++) sum += source[y * SIZE + x + n] * weights[n + reach];
      to[x * SIZE + y] = sum / all;
    }
    return to;
  };
  return pass(pass(from));
}
function widened(from, by) {
  const to = from.slice(), reach = Math.ceil(by);
  for (let v = -reach; v <= reach; v++) for (let u = -reach; u <= reach; u++) {
    const part = Math.min(1, by + .5 - Math.hypot(u, v));
    if (part > 0) for (let i = Math.max(0, -(v * SIZE + u)); i < Math.min(from.length, from.length - v * SIZE - u); i++) {
      const cover = from[i + v * SIZE + u] * part;
      if (cover > to[i]) to[i] = cover;
    }
  }
  return to;
}

export const goods = Object.entries(GOODS).map(([name, { from }]) => [name, from]); // [item, symbol]
export function good(name, outline) {
  const { light, dark } = GOODS[name], drawn = symbol(outline, THING), cover = new Float32Array(SIZE * SIZE), edge = (SIZE - THING) / 2;
  for (let y = 0; y < THING; y++) for (let x = 0; x < THING; x++) cover[(y + edge) * SIZE + x + edge] = drawn.px[(y * THING + x) * 2 + 1] / 255;
  const rim = widened(cover, RIM), fine = blurred(cover, 1.9), whole = blurred(rim, 8), px = new Uint8ClampedArray(SIZE * SIZE * 4);
  for (let y = 1; y < SIZE - 1; y++) for (let x = 1; x < SIZE - 1; x++) {
    const i = y * SIZE + x, slope = step => (fine[i + step] - fine[i - step]) * 3.2 + (whole[i + step] - whole[i - step]) * 7;
    const across = slope(1), down = slope(SIZE); // the light comes from the upper left
    const lit = (.66 + .56 * (across + down)) / Math.hypot(across, down, 1), shine = Math.min(1, Math.max(0, .1 + .78 * lit));
    for (let c = 0; c < 3; c++) {
      const base = light[c] + (dark[c] - light[c]) * y / SIZE, made = shine < .5 ? 2 * base * shine : 1 - 2 * (1 - base) * (1 - shine);
      px[i * 4 + c] = INK[c] + (made * 255 - INK[c]) * cover[i];
    }
    px[i * 4 + 3] = rim[i] * 255;
  }
  return { w: SIZE, h: SIZE, px };
}
