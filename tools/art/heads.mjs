import { visible } from './pixels.mjs';

// Places of heads that focus() would miss because of weapons, wings or tails, in per cent of width and height.
const HEADS = Object.fromEntries(`humans/mage-arch+female 42 27, elves/captain 58 24, dwarves/gryphon-rider 62 22,
  orcs/sovereign 52 46, orcs/ruler 40 33, orcs/ruler-2 44 27, wolves/wolf-chewing 72 54, wolves/wolf-dark 47 42,
  drakes/blademaster 42 42, drakes/burner 66 40, drakes/clasher 52 39, drakes/enforcer 54 36, drakes/fighter 55 43,
  drakes/glider 70 46, drakes/inferno 42 47, monsters/bat 60 48, monsters/bat-dread 56 30, monsters/bat-red 53 42,
  monsters/big-icemonax 75 66, monsters/small-icemonax 75 66, monsters/crocodile 70 60, monsters/falcon 62 50,
  monsters/giant-rat 64 52, monsters/gryphon 58 28, monsters/scarab 60 55, monsters/scorpion 47 62,
  monsters/scorpion-elder 50 55, monsters/scorpion-rock 50 50, monsters/scuttler 50 60, monsters/sea-serpent 68 55,
  monsters/water-serpent 53 27, monsters/yeti 51 41, undead/skeleton 64 27, undead/draug-2 73 33, undead/wraith 55 27,
  undead/zombie-bat 50 50, undead/zombie-drake 58 22, undead/zombie-falcon 62 20, undead/zombie-gryphon 56 27,
  undead/zombie-rat 72 65, undead/zombie-scorpion 47 58, undead/zombie-serpent 72 64, undead/zombie-spider 44 50,
  undead/zombie-troll 47 38, undead/zombie-wolf 78 40, undead/zombie-wose 55 50, woses/ancient-wose 45 55,
  woses/wose 47 60`.split(',').map(entry => entry.trim().split(' ')).map(([name, x, y]) => [name, [x / 100, y / 100]]));

// Returns the place of the head, as a share of the picture's width and height. Every crop is centred on it. The body's
// middle line is where most pixels are. The head is the highest part that is wide enough and near that line.
export function focus(name, { w, h, px }) {
  if (HEADS[name]) return HEADS[name];
  const solid = (x, y) => x < w && px[(y * w + x) * 4 + 3] > 150, [, top, , bottom] = visible({ w, h, px }, 151);
  const stretches = (y, least) => { // the middles of a row's painted parts
    const found = []; let from = -1;
    for (let x = 0; x <= w; x++) {
      if (solid(x, y) && from < 0) from = x;
      if (!solid(x, y) && from >= 0) { if (x - from >= least) found.push((x + from) / 2); from = -1; }
    }
    return found;
  };
  let sum = 0, weight = 0;
  for (let x = 0; x < w; x++) {
    let n = 0; for (let y = Math.floor(top + (bottom - top) * .3); y < bottom; y++) n += solid(x, y);
    sum += n * n * x; weight += n * n;
  }
  const middle = sum / weight; let y = top, x;
  while (x === undefined && y < top + (bottom - top) * .6)
    x = stretches(y++, w * .085).find(m => Math.abs(m - middle) < w * .24);
  let at = x ?? middle, total = 0, rows = 0; // follows the head down to the middle of the face
  for (let v = y; v < y + h * .14; v++) {
    const near = stretches(v, w * .06).sort((a, b) => Math.abs(a - at) - Math.abs(b - at))[0];
    if (Math.abs(near - at) < w * .12) { at = at * .8 + near * .2; total += at; rows++; }
  }
  return [(rows ? total / rows : at) / w, (y + h * .12) / h].map(v => +v.toFixed(3));
}
