// Draws the war wagon in all its hulls: bare timber, with shields, with iron plates, with more of them and brass bands, painted.
import { Canvas, IRON, take, wheel } from './canvas.mjs';

const SIDES = {
  own: {
    seed: 7, pole: '#835833', wood: ['#4A2E1A', '#6B4626', '#835833', '#9C6D41', '#BA8A57'],
    cloth: ['#7A1A18', '#B23A30', '#DB6450'], trim: ['#B79F74', '#E6D3A6', '#FFF2CF'],
  },
  foe: {
    seed: 19, pole: '#4A2E1A', wood: ['#261E1C', '#3E322D', '#52433B', '#67564B', '#837061'],
    cloth: ['#1E2E44', '#3B5878', '#6A8CB0'], trim: ['#3A3F45', '#6A737A', '#98A3A8'],
  },
};
const PLATES = ['#242D34', '#3C4952', '#526470', '#6B808D', '#8FA5B1'], BRASS = ['#5A3A12', '#966A24', '#BE9039', '#E6BE6A', '#FFF0B8'];
const painted = boards => ({ tower: boards, deck: boards, skirt: boards });
const HULLS = {
  timber: { bare: true }, '': {}, iron: { skirt: PLATES }, brass: { skirt: PLATES, tower: PLATES, bands: BRASS },
  green: { ...painted(['#172B1D', '#27482E', '#38633F', '#507F55', '#83A97F']), bands: BRASS },
  blue: { ...painted(['#16243A', '#25405F', '#365A82', '#5079A2', '#86A9C8']), bands: BRASS },
  gold: painted(['#5E3C10', '#946A20', '#C49634', '#E8C05C', '#FFE9A4']),
};

// The part behind the crew: the banner and the far battlements.
function behind(look) {
  const back = new Canvas(264, 206), { wood } = look;
  take(look);
  back.rect(22, 4, 3, 80, look.pole); back.rect(22, 4, 1, 80, wood[4]); back.rect(21, 1, 5, 4, '#E6BE6A');
  back.banner(25, 7, 50, 26, look);
  for (let x = 18; x < 88; x += 18) back.post(x, 66, 12, 20, 1);
  back.rect(16, 74, 72, 14, wood[1]); back.rect(16, 74, 72, 1, wood[2]);
  for (let x = 96; x < 240; x += 22) back.post(x, 104, 14, 20, 1);
  back.rect(86, 112, 156, 16, wood[1]); back.rect(86, 112, 156, 1, wood[2]);
  back.outline();
  return back;
}

// The part in front of the crew: the rear tower with arrow slits, the deck, the skirt, the ram, a step and three shields.
function before(look, { bare, tower, deck, skirt, bands, foe }) {
  const front = new Canvas(264, 206), { wood } = look, band = (...place) => front.band(...place, bands);
  const boards = (of, tones, draw) => { if (of) take({ ...look, wood: of }); tones.forEach(draw); if (of) take({ ...look, seed: look.seed + 1 }); };
  take(look);
  for (let x = 13; foe && x < 90; x += 8) front.stake(x, 76 + x % 3 * 2, 8, 22, 2 + x % 2);
  for (let k = 0; !foe && k < 4; k++) {
    front.post(14 + k * 20, 80, 7, 16, 2 + k % 2); front.post(21 + k * 20, 80, 7, 16, 2);
  }
  boards(tower, [3, 2, 3, 2, 2, 3], (n, j) => front.board(12, 94 + j * 8, 80, 8, n));
  band(12, 93, 80, 3); band(12, 94, 4, 46); band(88, 94, 4, 46);
  for (const x of [34, 64]) {
    front.rect(x, 106, 4, 16, '#0E0906'); front.rect(x - 3, 112, 10, 4, '#0E0906');
    front.rect(x - 1, 105, 6, 1, (tower || wood)[4]);
  }
  for (let x = 94; foe && x < 238; x += 8) front.stake(x, 114 + x % 3 * 2, 8, 22, 2 + (x >> 3) % 2);
  for (let k = 0; !foe && k < 6; k++) {
    front.post(98 + k * 24, 118, 8, 16, 2 + k % 2); front.post(106 + k * 24, 118, 8, 16, 3 - k % 2);
  }
  boards(deck, [3, 2, 3, 2, 2], (n, j) => front.board(92, 132 + j * 8, 150 - Math.max(0, j - 2) * 6, 8, n));
  band(92, 131, 150, 3);
  boards(skirt, [2, 3, 2, 1], (n, j) => front.board(12, 140 + j * 8, 228 - j * 3, 8, n));
  band(12, 139, 230, 3); band(12, 169, 216, 3);
  for (const x of [12, 88, 164, 236]) band(x, 132, 4, x === 236 ? 26 : 38);
  for (let i = 0; i < 20; i++) for (let j = -Math.round(5 - i * .22); j <= 5 - i * .22; j++)
    front.dot(242 + i, 150 + j, IRON[j < -1 ? 4 : j < 1 ? 3 : j < 3 ? 2 : 1]);
  band(240, 143, 4, 15);
  band(154, 172, 3, 13); band(175, 172, 3, 13); front.board(150, 184, 32, 6, 3); // a step between the wheels, for one more hero
  front.outline();
  for (const x of bare ? [] : [106, 154, 202]) front.shield(x, 131, 9, look.cloth, look.trim);
  return front;
}

export function* wagons() { // yields each part's name in the kit, and its picture
  for (const side in SIDES) {
    yield [`wagon-${side}-back`, behind(SIDES[side])];
    for (const [name, hull] of Object.entries(HULLS))
      yield [`wagon-${side}-front${name && `-${name}`}`, before(SIDES[side], { ...hull, foe: side === 'foe' })];
    yield [`wagon-${side}-wheel`, wheel(22)];
  }
}
