// Backdrops of fights: painted landscapes, soft and pale in the distance, with light on the lane and dusk around it. They are duller than the
// figures, which have to stand out.
import { execFileSync } from 'node:child_process';
import { rgb } from './canvas.mjs';

// lane: the row where fighters stand, from "lift" in battle/backgrounds.csv. haze: the colour of the distance. light: the colour of the lane,
// which fades to dusk at the borders. over: a part to paint over, see cover().
const LANDS = {
  'war-bridge': { from: 'bridge_sun', lane: 795, haze: '#C9D3D2', light: '#FFF3D2', dusk: '#8E96A6' },
  'war-hills-01': { from: 'hills-01', lane: 781, haze: '#C4D2C8', light: '#FAFAE0', dusk: '#8A989E' },
  'war-battlefield': { from: 'battlefield_nohumans', lane: 607, haze: '#B4BECB', light: '#F3EEDF', dusk: '#868FA6' },
  'war-coast': { from: 'coast', lane: 673, haze: '#BAC8D0', light: '#FFF2D8', dusk: '#848FA2', over: [236, 170, 250, 195, -236] },
  'war-mountains-03': { from: 'mountains-03', lane: 767, haze: '#C6BFC4', light: '#FFEBD0', dusk: '#8A8CA2' },
  'war-mountains-04': { from: 'mountains-04', lane: 767, haze: '#B7C6D6', light: '#FFF4D6', dusk: '#8890A6' },
  'war-mountains-05': { from: 'mountains-05', lane: 715, haze: '#C79A86', light: '#FFE0BC', dusk: '#8C7686' },
  'war-plain': { from: 'plain', lane: 729, haze: '#CFC8B8', light: '#FFF0D0', dusk: '#8C8C9C' },
};
export const fights = Object.keys(LANDS);

const brightness = (px, i) => px[i] * .3 + px[i + 1] * .59 + px[i + 2] * .11;
const within = n => Math.max(0, Math.min(1, n));

// Returns the picture blurred: three times, each pixel becomes the mean of those beside it in its row, then in its column.
function soften(px, w, h, reach) {
  let from = Float32Array.from(px), to = new Float32Array(px.length);
  const pass = (lines, line, length, step) => {
    for (let n = 0; n < lines; n++) for (let c = 0; c < 3; c++) {
      const at = i => n * line + Math.max(0, Math.min(length - 1, i)) * step + c;
      let sum = 0;
      for (let i = -reach; i <= reach; i++) sum += from[at(i)];
      for (let i = 0; i < length; i++) { to[at(i)] = sum / (reach * 2 + 1); sum += from[at(i + reach + 1)] - from[at(i - reach)]; }
    }
    [from, to] = [to, from];
  };
  for (let times = 3; times--;) { pass(h, w * 3, w, 3); pass(w, 3, h, w * 3); }
  return from;
}

// Covers the area [x, y, w, h] with the part of the picture that is `aside` pixels to its right.
function cover(px, width, [x, y, w, h, aside]) {
  const old = px.slice(), edge = 24;
  for (let v = 0; v < h; v++) for (let u = 0; u < w; u++) {
    const much = within(Math.min(u, v, w - 1 - u, h - 1 - v) / edge), at = ((y + v) * width + x + u) * 3;
    for (let c = 0; c < 3; c++) px[at + c] += (old[at + aside * 3 + c] - px[at + c]) * much;
  }
}

const contrast = Array.from({ length: 1025 }, (_, i) => { // makes dark parts darker and light ones lighter
  const curve = n => 1 / (1 + Math.exp(2.2 * (.48 - n)));
  return (curve(i / 1024) - curve(0)) / (curve(1) - curve(0)) * 255;
});

export function fight(images, name, file) {
  const land = LANDS[name], [haze, light, dusk] = [land.haze, land.light, land.dusk].map(rgb), source = `${images}story/landscape-${land.from}.jpg`;
  const [w, h] = execFileSync('identify', ['-format', '%w %h', source]).toString().split(' ').map(Number);
  const px = execFileSync('convert', [source, '-depth', '8', 'rgb:-'], { maxBuffer: w * h * 3 + 1 });
  if (land.over) cover(px, w, land.over);
  const soft = soften(px, w, h, 2);
  for (let y = 0, i = 0; y < h; y++) {
    const far = within((land.lane - 70 - y) / 230), down = ((y - land.lane + 50) / 450) ** 2;
    for (let x = 0; x < w; x++, i += 3) {
      const grey = brightness(soft, i) * .27, near = brightness(px, i) * .15, dark = Math.min(1, Math.sqrt(((x / w - .5) / .65) ** 2 + down));
      for (let c = 0; c < 3; c++) {
        const here = px[i + c] * .85 + near, air = soft[i + c] * .43 + grey + haze[c] * .3, lit = light[c] + (dusk[c] - light[c]) * dark;
        px[i + c] = contrast[Math.min(1024, Math.round((here + (air - here) * far) * lit * (1.42 * 1024 / 255 / 255)))];
      }
    }
  }
  execFileSync('convert', ['-size', `${w}x${h}`, '-depth', '8', 'rgb:-', '-quality', '90', file], { input: px });
  return [w, h];
}
