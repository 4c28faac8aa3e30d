// Backdrops of pages: paintings turned into dark land at dusk, one for each area of the game. They are small, as the game stretches them softly.
import { execFileSync } from 'node:child_process';

// The painting, and the part shown: left edge, top edge and width in per cent of the painting's width; then its gamma, by default .8 (less
// is darker). "flop" mirrors it.
const DUSKS = {
  castle: ['landscape-castle', [0, 4, 100]],
  watch: ['landscape-castle', [30, 3, 62]],
  road: ['landscape-castle', [8, 5, 84], 'flop'],
  keep: ['landscape-hills-02', [37, 2, 62, .55]],
  bridge: ['landscape-bridge_sun', [0, 7, 100]],
  river: ['landscape-bridge', [25, 9, 75]],
  plain: ['landscape-plain', [0, 5, 100]],
  heath: ['landscape-plain', [25, 12, 75], 'flop'],
  battlefield: ['landscape-battlefield_nohumans', [0, 3, 100]],
  pass: ['landscape-battlefield_nohumans', [0, 6, 60, .6], 'flop'],
  coast: ['landscape-coast', [30, 4, 70]],
  'hills-01': ['landscape-hills-01', [0, 6, 100]],
  valley: ['landscape-hills-01', [10, 3, 75], 'flop'],
  'mountains-01': ['landscape-mountains-01', [0, 4, 100, .65]],
  slope: ['landscape-mountains-02', [0, 9, 100]],
  'mountains-03': ['landscape-mountains-03', [0, 6, 100]],
  lake: ['landscape-mountains-03', [37, 5, 62], 'flop'],
  'mountains-04': ['landscape-mountains-04', [0, 1, 100]],
  tower: ['landscape-mountains-04', [40, 17, 50, .6]],
  'mountains-05': ['landscape-mountains-05', [0, 9, 100]],
  crag: ['landscape-mountains-05', [25, 2, 75], 'flop'],
  pool: ['swamp-01', [0, 6, 100]],
};
const W = 160, H = 90;
const SHADES = ['#0A1015', '#131D24', '#22313C', '#3B4B55', '#4A4A47', '#6A5A43']; // from the dark land to the glow above it

export const dusks = Object.keys(DUSKS);
export function dusk(images, name, file) {
  const [painting, [left, top, wide, dark = .8], turned] = DUSKS[name], k = W / wide, part = (...list) => ['(', ...list, ')'];
  execFileSync('convert', ['-define', 'jpeg:size=640x480', `${images}story/${painting}.jpg`, '-resize', `${Math.round(k * 100)}x`,
    '-crop', `${W}x${H}+${Math.round(left * k)}+${Math.round(top * k)}`, '+repage', ...turned ? ['-flop'] : [],
    '-colorspace', 'Gray', '-normalize', '-gamma', dark, '-colorspace', 'sRGB', '-type', 'TrueColor',
    // Brightest at the horizon, darker above and below.
    ...part('-size', `${W}x${H * .4}`, 'gradient:#A8A8A8-white', '-size', `${W}x${H * .6}`, 'gradient:white-#8C8C8C', '-append'),
    '-compose', 'Multiply', '-composite', '+level', '14%,88%',
    ...part('-size', '1x1', ...SHADES.map(shade => `xc:${shade}`), '+append', '-filter', 'Cubic', '-resize', '256x1!'), '-clut',
    ...part('-define', 'gradient:extent=Ellipse', '-size', `${W * 1.5}x${H * 1.8 - 2}`, 'radial-gradient:white-#7C8288', '-gravity', 'center', '-crop', `${W}x${H}+0+0`, '+repage'),
    '-compose', 'Multiply', '-composite', '-type', 'TrueColor', '-quality', '95', file]);
  return [W, H];
}
