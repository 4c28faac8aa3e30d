#!/usr/bin/env node
// Prepares all sounds, and all pictures except those of draw-kit.mjs. prepare.sh calls it if they are missing.
//
//   node art.mjs PACKAGE_DIR ICONS_JSON OUT_DIR [ONLY]
//
// PACKAGE_DIR  Debian's package wesnoth-1.16-data, unpacked with "dpkg -x FILE DIR", or "/" if installed
// ICONS_JSON   icons.json of the npm package @iconify-json/game-icons
// OUT_DIR      gets the pictures with index.json, and the sounds
// ONLY         an optional pattern: prepares only what matches, such as '^units/(spearman|knight)$|^items/'
//
// ImageMagick ("convert", "identify") stretches and tints painted pictures, and writes JPEG files. All cores are used.
import fs from 'node:fs';
import os from 'node:os';
import path from 'node:path';
import { execFile, execFileSync } from 'node:child_process';
import { Worker, isMainThread, parentPort, workerData } from 'node:worker_threads';
import { fileURLToPath } from 'node:url';
import { promisify } from 'node:util';
import { rgb } from './canvas.mjs';
import { dusk, dusks } from './dusks.mjs';
import { fight, fights } from './fights.mjs';
import { good, goods } from './goods.mjs';
import { ground, grounds } from './grounds.mjs';
import { hall, halls } from './halls.mjs';
import { gait } from './gaits.mjs';
import { focus } from './heads.mjs';
import { cut, dropShadow, enlarge, recolour, sheet, visible } from './pixels.mjs';
import { readPng, writePng } from './png.mjs';
import { prop, props } from './props.mjs';
import { lightUp } from './skills.mjs';
import { symbol } from './symbols.mjs';
import { towers } from './towers.mjs';
import { readUnits, stem } from './units.mjs';
import { worldMap } from './worldmap.mjs';

const SELF = fileURLToPath(import.meta.url);
const [PACKAGE = '', ICONS, OUT, ONLY = ''] = isMainThread ? process.argv.slice(2) : workerData;
const DATA = ['', 'usr/share/games/wesnoth/1.16'].map(d => path.join(PACKAGE, d, 'data/core'))
  .find(d => fs.existsSync(`${d}/images`));
const IMAGES = `${DATA}/images/`;


const GILDED = ['humans/marshal', 'humans/paladin', 'humans/mage-arch', 'humans/master-at-arms', 'elves/sorceress'];

function place(name) { // returns the path for an output, and makes its folder
  fs.mkdirSync(path.dirname(path.join(OUT, name)), { recursive: true });
  return path.join(OUT, name);
}
function write(name, pic, about = {}, parts = 4) { // writes a picture and returns its entry for the index
  const file = `${name}.png`;
  writePng(place(file), pic, parts);
  return { [name]: { file, size: [pic.w, pic.h], ...about } };
}

// Each function writes the pictures of a task and returns their index entries. Anchors are relative to a frame's upper left corner.
const KINDS = {
  // The sheets in own and in enemy colours have the same layout. The anchor is on the ground between the feet in the first picture. It is
  // the same place in all others, as the package centres all pictures of a unit alike.
  units(name, { from, moves, ...more }) {
    const aside = file => /horseman-se-die/.test(file) ? 11 : 0; // this picture is off centre
    const pics = from.map(file => ({ ...dropShadow(readPng(IMAGES + file)), aside: aside(file) }));
    const [first] = pics, low = visible(first, 128)[3]; let sum = 0, weight = 0;
    for (let i = 3; i < first.px.length; i += 4) { sum += first.px[i] * ((i >> 2) % first.w); weight += first.px[i]; }
    const x = sum / weight - (first.w >> 1), y = Math.max(low - 2, first.shade) - (first.h >> 1);
    const coloured = side => sheet(pics.map(pic => recolour(pic, side)), pic => [(pic.w >> 1) + x + pic.aside, (pic.h >> 1) + y]);

    const own = coloured('own'), [left, top, w, h, ...anchor] = own.rects[0], standing = cut(own, [left, top, left + w, top + h]);
    const about = { frames: own.rects, ...more, gait: gait(moves, standing, anchor) };
    const entries = {
      ...write(`units/${name}`, own, about),
      ...write(`figures/${name}`, standing, { frames: [[0, 0, w, h, ...anchor]] }),
    };
    const plain = pics.every(pic => !Buffer.compare(pic.px, recolour(pic, 'own').px)); // shows no team colour
    return { ...entries, ...plain ? { [`foes/${name}`]: entries[`units/${name}`] } : write(`foes/${name}`, coloured('foe'), about) };
  },

  // Items are square, with the thing in the middle. A glow fades out before the border.
  items(name, { from }) {
    const pic = recolour(dropShadow(readPng(IMAGES + from), 110), 'own'), [l, t, r, b] = visible(pic);
    const side = Math.max(r - l, b - t) + 6, x = l + r - side >> 1, y = t + b - side >> 1, soft = side / 6;
    const square = cut(pic, [x, y, x + side, y + side]);
    for (let v = 0; v < side; v++) for (let u = 0; u < side; u++) {
      const i = (v * side + u) * 4 + 3, rim = Math.min(u, v, side - 1 - u, side - 1 - v) - 2;
      if (square.px[i] < 190 && rim < soft) square.px[i] *= Math.max(0, rim) / soft;
    }
    return write(`items/${name}`, enlarge(square));
  },

  // Heaps are pyramids of one item. Large heaps have smaller pieces.
  heaps(name, { from, rows }) {
    const pic = recolour(dropShadow(readPng(IMAGES + from), 110), 'own'), box = visible(pic, 190), one = cut(pic, box), step = one.w * .7;
    const side = Math.round(one.w + step * (Math.max(rows, 3) - 1)) + 6, heap = { w: side, h: side, px: new Uint8Array(side * side * 4) };
    for (let row = rows; row--;) for (let n = rows - row; n--;) { // from the top down, so that each row covers the one above
      const left = Math.round((side - one.w) / 2 + (n - (rows - row - 1) / 2) * step), top = Math.round((side + step * .75 * (rows - 1) - one.h) / 2 - row * step * .75);
      for (let i = 0; i < one.px.length; i += 4) if (one.px[i + 3] >= 190) {
        const x = left + i / 4 % one.w, y = top + Math.floor(i / 4 / one.w);
        heap.px.set([one.px[i], one.px[i + 1], one.px[i + 2], 255], (y * side + x) * 4);
      }
    }
    return write(`items/${name}`, enlarge(heap));
  },

  // Buildings and rocks keep their painted shadows. The drawn towers have none. The anchor is the middle of the lower edge.
  scenery(name, { from, ms }) {
    const pics = from ? from.map(file => readPng(IMAGES + file)) : towers[name](), [l, , r, b] = visible(pics[0]);
    const way = !from ? 'edges' : /circle|summoning|rune|fire|flames|-lit|whirlpool/.test(name) ? 'painted' : 'built';
    const all = sheet(pics, () => [(l + r) / 2, b], way);
    return write(`scenery/${name}`, all, { frames: all.rects, ms });
  },

  // Arrows and stones have clear edges; fire and light are soft. The anchor is the middle. grown: how much larger than the package's picture.
  effects(name, { from, ms }) {
    const pics = from.map(file => readPng(IMAGES + file)); let thin = 0, count = 0;
    for (const { px } of pics) for (let i = 3; i < px.length; i += 4) if (px[i] > 15) { count++; thin += px[i] < 240; }
    const soft = thin > count / 4, all = sheet(pics, pic => [pic.w / 2, pic.h / 2], soft ? 'soft' : 'edges');
    return write(`effects/${name}`, all, { frames: all.rects, ms, grown: soft ? 2 : 4 });
  },

  portraits(name, { from }) {
    const pic = readPng(IMAGES + from), file = `portraits/${name}.png`;
    fs.copyFileSync(IMAGES + from, place(file));
    return { [`portraits/${name}`]: { file, size: [pic.w, pic.h], focus: focus(name, pic) } };
  },

  // Portraits tinted with gold in the light parts and bronze in the dark ones.
  gilded(name, { from }) {
    const pic = readPng(IMAGES + from), px = pic.px.slice(), GOLD = ['#140A04', '#5A3410', '#B27B2A', '#E9BE5E', '#FFF2C4'].map(rgb);
    for (let i = 0; i < px.length; i += 4) {
      const at = (px[i] * .3 + px[i + 1] * .59 + px[i + 2] * .11) / 255 * (GOLD.length - 1), n = Math.min(GOLD.length - 2, Math.floor(at));
      for (let c = 0; c < 3; c++) px[i + c] = px[i + c] * .25 + (GOLD[n][c] + (GOLD[n + 1][c] - GOLD[n][c]) * (at - n)) * .75;
    }
    return write(`portraits/${name}-gilded`, { ...pic, px }, { focus: focus(name, pic) });
  },

  maps(name) {
    const { w, h, px } = worldMap(IMAGES), file = `backdrops/${name}.jpg`;
    execFileSync('convert', ['-size', `${w}x${h}`, '-depth', '8', 'rgba:-', '-alpha', 'off', '-quality', '92', place(file)], { input: px });
    return { [`backdrops/${name}`]: { file, size: [w, h] } };
  },
  dusks(name) {
    const file = `backdrops/page-${name}.jpg`;
    return { [`backdrops/page-${name}`]: { file, size: dusk(IMAGES, name, place(file)) } };
  },
  grounds: name => write(`backdrops/ground-${name}`, ground(IMAGES, name)),
  fights(name) {
    const file = `fights/${name}.jpg`;
    return { [`fights/${name}`]: { file, size: fight(IMAGES, name, place(file)) } };
  },
  halls: name => write(`fights/hall-${name}`, hall(name)),
  props: name => write(`scenery/${name}`, prop(name)),

  symbols: (name, { d }) => write(`symbols/${name}`, symbol(d), {}, 2),
  goods: (name, { d }) => write(`goods/${name}`, good(name, d)),
};

// Writes the pictures of the kinds "skills" and "backdrops" with ImageMagick.
async function paint(list) {
  const run = promisify(execFile), skills = list.filter(t => t.kind === 'skills'), entries = {};
  if (skills.length) await lightUp(skills.map(t => IMAGES + t.from), place('skills/%d.jpg'));
  skills.forEach(({ name }, n) => {
    const file = `skills/${name}.jpg`;
    fs.renameSync(place(`skills/${n}.jpg`), place(file));
    entries[`skills/${name}`] = { file, size: [192, 192] };
  });
  for (const { name, from, change = [], type = 'jpg' } of list.filter(t => t.kind === 'backdrops')) {
    const file = `backdrops/${name}.${type}`;
    const { stdout } = await run('convert',
      [IMAGES + from, ...change, '-quality', '92', '-write', place(file), '-format', '%w %h', 'info:']);
    entries[`backdrops/${name}`] = { file, size: stdout.split(' ').map(Number) };
  }
  return entries;
}

function tasks() {
  const list = new Map();
  const add = (kind, name, more) => { // if a name comes twice, the first one counts
    if (!list.has(`${kind}/${name}`)) list.set(`${kind}/${name}`, { kind, name, ...more });
  };
  const files = dir => fs.readdirSync(IMAGES + dir, { recursive: true }).filter(f => f.endsWith('.png'))
    .map(f => `${dir}/${f}`).sort((a, b) => a.localeCompare(b, 'en', { numeric: true }));
  const bare = file => path.basename(file, '.png');
  const films = (kind, files, ms) => { // files whose names differ only in the last number are frames of one animation
    const groups = new Map();
    for (const file of files) groups.set(stem(file), [...groups.get(stem(file)) || [], file]);
    groups.forEach((from, name) => add(kind, path.basename(name), { from, ms }));
  };

  for (const { name, ...unit } of readUnits(DATA)) add('units', name, unit);
  for (const from of files('items')) if (!/-lit\d/.test(from)) add('items', bare(from), { from });
  for (const from of files('attacks')) if (!/blank/.test(from)) add('skills', bare(from), { from });
  for (const from of files('portraits')) add('portraits', from.slice(10, -4), { from });

  for (const rows of [1, 2, 3, 4, 5]) add('heaps', `rubies${rows}`, { from: 'items/ball-magenta.png', rows });
  for (const name of GILDED) add('gilded', name, { from: `portraits/${name}.png` });

  for (const name in towers) add('scenery', name, { ms: 110 });
  const moving = /windmill|fire\d|flames|mausoleum|-lit|-A\d/;
  const scenery = [...files('scenery'), ...files('items').filter(f => /-lit|statue|cage/.test(f)),
    ...files('terrain/village').filter(f => !/tile|night|snow|ruin|overlay/.test(f))];
  films('scenery', scenery.filter(f => moving.test(f)), 110);
  for (const from of scenery) if (!moving.test(from)) add('scenery', bare(from), { from: [from] });
  // Missiles need only the picture that points upwards: the game turns it.
  const flying = [...files('halo'), ...files('projectiles')].filter(f => !/-(ne|nw|s|se|sw)[-.\d]|stoat/.test(f));
  films('effects', flying, 60);

  const land = name => `story/landscape-${name}.jpg`;
  const sun = ['(', '-size', '1300x970', 'xc:#6E88A4', '(', '-define', 'gradient:extent=Ellipse', '-size', '1400x800', 'radial-gradient:#FFF4CC-#6E88A4',
    '-repage', '+40+200', ')', '-flatten', ')', '-compose', 'Multiply', '-composite', '-evaluate', 'Multiply', '1.55']; // sunlight on the hill
  add('backdrops', 'town', { from: land('castle'), change: sun });
  // The same picture below line 200 and without its sky, so that clouds can drift behind it.
  const noSky = ['(', '-clone', '0', '-fuzz', '20%', '-fill', 'magenta', '-draw', 'color 3,3 floodfill', '-draw', 'color 1200,3 floodfill',
    '-fuzz', '0', '-fill', 'white', '+opaque', 'magenta', '-fill', 'black', '-opaque', 'magenta', '-blur', '0x0.8', '-level', '40%,100%', ')'];
  add('backdrops', 'town-land', { from: land('castle'), type: 'png', change: ['(', '-clone', '0', ...sun, ')', ...noSky, '-delete', '0',
    '-alpha', 'off', '-compose', 'CopyOpacity', '-composite', '-crop', '1300x340+0+200', '+repage'] });
  add('backdrops', 'login', { from: land('castle') });
  add('backdrops', 'war-bridge', { from: land('bridge_sun') });
  add('backdrops', 'war-plain', { from: land('plain') });
  add('backdrops', 'war-battlefield', { from: land('battlefield_nohumans') });
  for (const name of ['coast', 'hills-01', 'mountains-01', 'mountains-03', 'mountains-04', 'mountains-05'])
    add('backdrops', `war-${name}`, { from: land(name) });

  add('maps', 'world', {});
  for (const name of dusks) add('dusks', name, {});
  for (const name of grounds) add('grounds', name, {});
  for (const name of fights) add('fights', name, {});
  for (const name of halls) add('halls', name, {});
  for (const name of props) add('props', name, {});

  const { icons } = JSON.parse(fs.readFileSync(ICONS));
  const outline = name => ({ d: / d="([^"]*)"/.exec(icons[name].body)[1] });
  for (const name in icons) add('symbols', name, outline(name));
  for (const [name, from] of goods) add('goods', name, outline(from));
  return [...list].filter(([key]) => new RegExp(ONLY).test(key)).map(([, task]) => task);
}

function copySounds() { // into one folder: sounds/gold.ogg
  for (const dir of [`${DATA}/../../sounds`, `${DATA}/sounds`])
    for (const file of fs.readdirSync(dir, { recursive: true })) if (/\.(ogg|wav)$/.test(file)) fs.copyFileSync(`${dir}/${file}`, place(`sounds/${path.basename(file)}`));
}

async function main() {
  const start = Date.now(), list = tasks(), entries = {}, frames = task => task.from?.length || 0;
  const left = list.filter(t => KINDS[t.kind]).sort((a, b) => frames(b) - frames(a)); // long ones first
  const crew = os.cpus().map(() => new Promise((done, fail) => {
    const worker = new Worker(SELF, { workerData: process.argv.slice(2) });
    const next = () => {
      const batch = left.splice(0, left[0]?.kind === 'symbols' ? 50 : 1);
      if (batch.length) worker.postMessage(batch); else done(worker.terminate());
    };
    worker.on('error', fail);
    worker.on('message', found => { Object.assign(entries, found); next(); });
    next();
  }));
  Object.assign(entries, await paint(list));
  await Promise.all(crew);
  copySounds();

  const lines = Object.keys(entries).sort().map(name => `${JSON.stringify(name)}: ${JSON.stringify(entries[name])}`);
  fs.writeFileSync(place('index.json'), `{\n${lines.join(',\n')}\n}\n`);
  console.log(`${lines.length} pictures in ${((Date.now() - start) / 1000).toFixed(1)} s`);
}

if (!isMainThread) {
  parentPort.on('message', batch => parentPort.postMessage(Object.assign({}, ...batch.map(({ kind, name, ...task }) => KINDS[kind](name, task)))));
} else if (OUT && DATA) await main();
else { console.error('node art.mjs PACKAGE_DIR ICONS_JSON OUT_DIR [ONLY]'); process.exitCode = 1; }
