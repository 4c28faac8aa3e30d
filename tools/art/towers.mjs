// Draws the towers that stand beside the wagon in a fight, as pixel art like the figures. The package's towers are too small.
import { Canvas, INK, IRON, pick, take } from './canvas.mjs';

const STONE = ['#211E1C', '#403C38', '#5F5A52', '#807A6E', '#A29B8B', '#C6BFAC'], PLASTER = ['#4A453E', '#7F786B', '#ABA392', '#D0C8B7', '#E9E3D5', '#F8F5EC'];
const SLATE = ['#131C36', '#20305A', '#344B80', '#5673A8', '#8CA8D0'], STRAW = ['#35230F', '#5F4320', '#8A6632', '#B18C4B', '#D6B673'];
const WOOD = ['#2A1A0F', '#4A2E1A', '#6B4626', '#8C5F38', '#B08450'], CLOTH = ['#D6CAAE', '#F1E8D2', '#FFFBEF'];
const FIRE = ['#B5561A', '#E08A2A', '#F6BE4E', '#FFE69A', '#FFFBE4'];
const MARBLE = ['#3A4058', '#666E8C', '#969DB8', '#BFC5D8', '#DEE2EE', '#F8FAFF'];
const FROST = ['#1C2836', '#34475A', '#566E84', '#8199AC', '#AFC4D2', '#DCEAF2'];
const grain = (a, b) => { const n = Math.sin(a * 127.1 + b * 311.7) * 43758.5; return n - Math.floor(n); }; // a random number from 0 to 1, always the same for a piece

// Draws a round wall or roof in the picture's middle. half(down): half its width; down is 0 at the top, 1 at the bottom.
// colour(across, row): across is -1 at the left edge, 1 at the right.
function round(c, top, bottom, half, colour) {
  for (let y = top - 4; y < bottom + 4; y++) for (let x = 0; x < c.w; x++) {
    const wide = half(Math.min(1, Math.max(0, (y - top) / (bottom - top)))), across = (x - (c.w >> 1)) / wide;
    const row = y - top - Math.sqrt(1 - across * across) * Math.min(4, wide / 4);
    if (row >= 0 && row < bottom - top) c.dot(x, y, colour(across, row)); // rows are curved, as it is seen from above
  }
}
const courses = (tones, light, high, wide, rough) => (across, row) => { // rows of stones, slates or straw, lit from the left
  const course = Math.floor(row / high), at = Math.asin(across) * wide + course % 2 * .5, piece = Math.floor(at), isJoint = row % high < 1 || at - piece < .13;
  return pick(tones, light - across * 1.4 - Math.max(0, across) * .6 + (grain(course, piece) - .5) * rough - (isJoint ? rough : row % high < 2 ? -.5 : 0));
};
function door(c, x, y, half, high) { // x, y: the middle of its foot
  for (let v = -high; v <= 0; v++) for (let u = -half - 1; u <= half + 1; u++) {
    const out = Math.hypot(u, Math.min(0, v + high - half - 1));
    if (out < half + 1.6) c.dot(x + u, y + v, out > half + .2 ? STONE[5] : v === -3 || v === 4 - high + half ? IRON[1] : u % 3 ? pick(WOOD, u < 0 ? 3 : 2) : WOOD[0]);
  }
}
function slit(c, x, y, w, h) { c.rect(x - 1, y - 1, w + 2, h + 2, STONE[4]); c.rect(x, y, w, h, INK); }

function lighthouse() {
  const c = new Canvas(65, 122), wall = courses(STONE, 3, 6, 3.1, 1.5);
  round(c, 56, 114, down => 16 + down * down * 4, wall);
  slit(c, 26, 68, 2, 8); slit(c, 39, 84, 2, 8);
  door(c, 28, 117, 5, 20);
  for (let y = 30; y < 54; y++) for (let x = 17; x < 48; x++) // the fire under the roof
    c.dot(x, y, pick(FIRE, 5 - Math.hypot((x - 32) / 1.5, y - 41) / 2.6 + (grain(x, y) - .5) * .5));
  for (const x of [15, 26, 37, 48]) { c.rect(x - 1, 28, 4, 24, INK); c.rect(x, 28, 2, 24, WOOD[x < 30 ? 4 : 2]); }
  round(c, 46, 56, () => 21, (across, row) => row > 8 ? STONE[0] : wall(across, row + 1));
  round(c, 2, 30, down => 1 + down * 23, courses(SLATE, 2.3, 4, 4, 1.3));
  c.outline();
  return c;
}

function sails(c, middle, hub, turn) {
  for (let arm = 0; arm < 4; arm++) {
    const angle = (turn + arm * 90) * Math.PI / 180, [sin, cos] = [Math.sin(angle), Math.cos(angle)];
    for (let y = 0; y < c.h; y++) for (let x = 0; x < c.w; x++) {
      const right = x - middle, up = hub - y, along = right * sin + up * cos, aside = right * cos - up * sin;
      if (along < 0 || along > 35) continue;
      if (Math.abs(aside) < 1) c.dot(x, y, WOOD[aside < 0 ? 4 : 2]);
      else if (along > 8 && aside > 0 && aside < 9) c.dot(x, y, aside > 8 || (along - 8) % 5.4 < 1 ? WOOD[3] : CLOTH[aside < 2.5 ? 0 : aside < 6 ? 2 : 1]);
    }
  }
  c.outline();
  for (let y = -3; y <= 3; y++) for (let x = -3; x <= 3; x++) {
    const out = Math.hypot(x, y);
    if (out < 3.5) c.dot(middle + x, hub + y, out > 2.4 ? INK : IRON[x + y < 0 ? 4 : 2]);
  }
}
function windmill() { // frames of a quarter turn
  const body = new Canvas(79, 100), all = Array.from({ length: 18 }, () => new Canvas(body.w, body.h));
  round(body, 40, 94, down => 15 + down * 7, courses(PLASTER, 3.6, 6, 3.1, .9));
  slit(body, 47, 62, 4, 6); slit(body, 29, 74, 4, 6);
  door(body, 41, 97, 5, 17);
  round(body, 18, 42, down => 18 * Math.sqrt(1 - (1 - down) ** 2 * .97), courses(STRAW, 2.4, 5, 5, 1.2));
  body.outline();
  all.forEach((c, n) => {
    sails(c, 39, 37, n * 5);
    for (let i = 0; i < c.px.length; i += 4) if (!c.px[i + 3]) c.px.set(body.px.subarray(i, i + 4), i);
  });
  return all;
}

function temple() {
  const c = new Canvas(67, 84), [middle, eaves, floor] = [33, 34, 70];
  for (let y = eaves; y < floor; y++) for (let x = 10; x < 57; x++) // a fire inside
    c.dot(x, y, pick(['#0B0F18', '#141B2A', '#3A2A22', '#8A4F1E', ...FIRE.slice(1)], 7 - Math.hypot((x - middle) / 1.1, (y - floor + 9) / 1.7) / 1.5));
  for (const left of [9, 23, 36, 50]) for (let y = eaves; y < floor; y++) {
    const isEnd = y < eaves + 3 || y > floor - 4;
    for (let x = isEnd ? -1 : 0; x < (isEnd ? 9 : 8); x++)
      c.dot(left + x, y, x === 7 && !isEnd ? INK : pick(MARBLE, 4.2 - x * .45 - (isEnd ? 0 : x % 2 * .9) - (y === eaves + 3 ? 2 : 0)));
  }
  for (let y = 0; y < 12; y++) for (let step = y >> 2, x = 7 - step * 2; x < c.w - 7 + step * 2; x++) {
    const along = x + step * 7, joint = along % 13 ? 0 : 1.2;
    c.dot(x, floor + y, pick(MARBLE, y % 4 ? 3 - (x > 46) * .6 - grain(Math.floor(along / 13), step) - joint : 5));
  }
  for (let y = 3; y < eaves; y++) for (let x = 4; x < c.w - 4; x++) { // the gable and the beam below it
    const out = Math.abs(x - middle), rim = (y - 3) * 1.3 - out;
    if (y > 26) c.dot(x, y, pick(MARBLE, y === 27 ? 5 : y === 33 ? 1 : y > 29 && x % 6 < 2 ? 1.6 : 3.4 - (x > 46) * .7));
    else if (rim >= 0) c.dot(x, y, pick(MARBLE, rim < 4 ? 4.6 - (x > middle) : rim < 5.4 ? .6 : 2.2));
  }
  for (let y = -7; y <= 7; y++) for (let x = -7; x <= 7; x++) { // a sun on the gable
    const out = Math.hypot(x, y), isRay = out < 7.2 && Math.abs(Math.sin(Math.atan2(y, x) * 4)) < .42;
    if (out < 4 || isRay) c.dot(middle + x, 18 + y, pick(FIRE, out < 4 ? 3.3 - (x + y) * .3 : 1.6));
  }
  c.outline();
  return c;
}

function monolith() {
  const c = new Canvas(49, 92), [middle, top, foot] = [24, 4, 86];
  for (let y = top; y < foot; y++) {
    const down = (y - top) / (foot - top), half = Math.min((y - top) * .62 + .5, 8 + down * 6), ridge = middle + 3 + Math.round(down * 3);
    for (let x = Math.ceil(middle - half); x <= middle + half; x++) {
      const chip = grain(Math.floor((x + y * .4) / 5), Math.floor((y - x * .5) / 7)) - .5, isTip = y < top + 13;
      c.dot(x, y, pick(FROST, (x < ridge ? 3.6 : 1.5) + chip * 1.5 + (isTip ? .7 : 0) + (x === ridge || x < middle - half + 1 ? 1 : 0) - (y === top + 13 ? 1.4 : 0)));
    }
  }
  for (const [colour, wide] of [['#2A6F96', 4], ['#C9F6FF', 2]]) for (let arm = 0; arm < 6; arm++) for (let out = 0; out <= 9; out++) { // a star of ice
    const x = middle - 1 + Math.sin(arm * Math.PI / 3) * out, y = 38 - Math.cos(arm * Math.PI / 3) * out;
    c.rect(x - wide / 2 + 1, y - wide / 2 + 1, wide, wide, colour);
  }
  for (const [x, y, wide, high] of [[11, 81, 8, 8], [38, 80, 8, 9], [25, 85, 9, 5]]) for (let v = -high; v <= high; v++) for (let u = -wide; u <= wide; u++) { // boulders
    const out = (u / wide) ** 2 + (v / high) ** 2, chip = grain(Math.floor((x + u + v) / 5), Math.floor((y + v) / 4)) - .5;
    if (out <= 1 && y + v < 90) c.dot(x + u, y + v, out > .8 && v < 0 ? INK : pick(FROST, 2.8 - u / wide * 1.2 - v / high * 1.6 + chip * 1.1));
  }
  c.outline();
  return c;
}

function cabin() {
  const c = new Canvas(79, 90), [left, right, eaves, floor] = [10, 69, 46, 88];
  take({ wood: WOOD, seed: 11 });
  for (let y = eaves; y < floor; y += 6) c.board(left, y, right - left, 6, y % 12 ? 3 : 2);
  for (const x of [left - 2, right - 4]) for (let y = eaves; y < floor; y += 6) { // the ends of the logs
    c.rect(x, y, 6, 6, INK); c.rect(x + 1, y, 5, 5, WOOD[4]); c.rect(x + 2, y + 1, 3, 3, WOOD[3]);
  }
  c.rect(47, 57, 14, 15, INK); c.rect(48, 58, 12, 13, WOOD[4]); // a lit window
  for (let v = 0; v < 9; v++) for (let u = 0; u < 8; u++) c.dot(50 + u, 60 + v, u === 4 || v === 4 ? WOOD[1] : pick(FIRE, 3.4 - v * .25));
  door(c, 28, floor - 1, 7, 27);
  for (let y = 10; y < 52; y++) for (let x = 0; x < c.w; x++) {
    const down = (y - 10) / 40, course = Math.floor((y - 10) / 5), piece = Math.floor(x / 6 + grain(course, 3)), isRagged = y > 49 && grain(x >> 1, 5) < .5;
    if (Math.abs(x - 39) > 28 + down * 9 || isRagged) continue;
    c.dot(x, y, pick(STRAW, 2.7 - (x - 39) / 50 + (grain(course, piece) - .5) * 1.5 - ((y - 10) % 5 ? 0 : 1.4) + (y < 13 ? 1.2 : 0) - (grain(x, course) > .8 ? .8 : 0)));
  }
  c.rect(49, 2, 14, 17, INK); // the chimney
  for (let y = 2; y < 18; y++) for (let x = 50; x < 62; x++) {
    const course = Math.floor((y - 4) / 5), isJoint = (y - 4) % 5 === 0 || (x + course * 3) % 6 === 0;
    c.dot(x, y, y < 4 ? STONE[5] : isJoint ? STONE[1] : STONE[x < 55 ? 4 : 3]);
  }
  c.outline();
  return c;
}

export const towers = {
  windmill, lighthouse: () => [lighthouse()], temple1: () => [temple()], monolith2: () => [monolith()], 'log-cabin3': () => [cabin()],
};
