// Pictures of skills: weapons on black get a muted light behind them, with a colour for each kind. Bright pictures get less of it.
import { execFile } from 'node:child_process';
import { readPng } from './png.mjs';

const LIGHTS = [ // the first match counts
  [/shield|net|web|whip|bolas|chak|tentacle|ink|water|ice|pincer/, [40, 108, 108]],
  [/axe|hammer|mace|club|morning|cleaver|hatchet|pick|^ram|rock|mud|torch|stick|quarter|tekko/, [142, 76, 30]],
  [/staff|magic|dark|shadow|undead|zombie|faerie|curse|wail|gaze|skeletal|yeti|scythe|sickle|nightmare/, [92, 62, 144]],
  [/bow|spear|javelin|sling|ballista|blowgun|thrown|thorn|entangle|wose|trident|trishula|pitchfork|pike/, [56, 108, 50]],
  [/sword|saber|scimitar|blade|dagger|lance|glaive|halberd|light/, [44, 92, 142]],
  [/./, [136, 50, 42]], // claws, fangs and fists
];
const CUT = 5, SIDE = 50; // cuts off the painted border

function lit(pic, [, light]) {
  const bright = new Float32Array(SIDE * SIDE), px = Buffer.alloc(SIDE * SIDE * 3), at = (x, y) => ((y + CUT) * pic.w + x + CUT) * 4;
  for (let y = 0; y < SIDE; y++) for (let x = 0; x < SIDE; x++) {
    const i = at(x, y); bright[y * SIDE + x] = Math.max(pic.px[i], pic.px[i + 1], pic.px[i + 2]) * pic.px[i + 3] / 65025;
  }
  for (let y = 0; y < SIDE; y++) for (let x = 0; x < SIDE; x++) {
    let around = 0, count = 0; // so that dark spots in a weapon stay dark
    for (let v = Math.max(0, y - 2); v <= Math.min(SIDE - 1, y + 2); v++) for (let u = Math.max(0, x - 2); u <= Math.min(SIDE - 1, x + 2); u++) {
      around += bright[v * SIDE + u]; count++;
    }
    const free = Math.max(0, 1 - 3.2 * Math.max(bright[y * SIDE + x], around / count));
    const glow = free * (1 - .72 * Math.min(1, Math.hypot(x - SIDE / 2, y - SIDE / 2) / 34)), i = at(x, y), cover = pic.px[i + 3] / 255;
    for (let c = 0; c < 3; c++) px[(y * SIDE + x) * 3 + c] = Math.min(255, pic.px[i + c] * cover + light[c] * glow + [5, 8, 11][c] * (1 - cover));
  }
  return px;
}

// Writes the pictures of all skills. ImageMagick enlarges them in one go, as tiles of one long picture. "file" is their name, with %d for a number.
export function lightUp(files, file) {
  const tiles = files.map(from => lit(readPng(from), LIGHTS.find(([kind]) => kind.test(from.replace(/.*\//, '')))));
  return new Promise((done, fail) => {
    const run = execFile('convert', ['-size', `${SIDE}x${SIDE * files.length}`, '-depth', '8', 'rgb:-', '-crop', `${SIDE}x${SIDE}`, '+repage',
      '-filter', 'Mitchell', '-resize', '192x192', '-unsharp', '0x1.2+0.7+0.01', '-quality', '90', file], error => error ? fail(error) : done());
    run.stdin.end(Buffer.concat(tiles));
  });
}
