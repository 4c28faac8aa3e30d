#!/usr/bin/env node
// Draws the interface textures, the logo and the war wagon, and writes kit.json.
//
//   node draw-kit.mjs OUT_DIR [BROWSER]
//
// BROWSER turns the vector drawings into pictures: any Chromium, by default "chromium". The logos need the fonts
// Vollkorn and Noto Serif CJK. No picture here comes from a package.
import fs from 'node:fs';
import os from 'node:os';
import path from 'node:path';
import { execFileSync } from 'node:child_process';
import { pathToFileURL } from 'node:url';
import { cut, enlarge } from './pixels.mjs';
import { readPng, writePng } from './png.mjs';
import { wagons } from './wagons.mjs';

const [OUT, BROWSER = 'chromium'] = process.argv.slice(2);
if (!OUT) { console.error('node draw-kit.mjs OUT_DIR [BROWSER]'); process.exit(1); }
fs.mkdirSync(OUT, { recursive: true });

const NIGHT = '#0B1116', PANEL = '#1E2930', ROW = '#2A3841', EDGE = '#3D4D58', VELLUM = '#F3E9D2', ASH = '#AEB8B8';
const BRASS = '#D9AC55', BRASS_LIGHT = '#F6DA94', BRASS_DARK = '#7D5722';
const CLOTH = '#A5332B', CLOTH_LIGHT = '#C64E3E', CLOTH_DARK = '#671B1A';

// --- textures
// Each texture is a stack of parts, drawn in units of 2 pixels. Fields in kit.json:
// slice: borders (left, top, right, bottom) that are never stretched. tint: drawn white, coloured by the game.
// out: how far it reaches beyond its box, in the same order. tile: repeated sideways.

const kit = {}, drawings = [];
function add(name, w, h, { size = [w, h], slice = null, tint = false, ...more }, ...parts) {
  kit[name] = { file: `${name}.png`, size, slice, tint, ...more };
  drawings.push({ name, w, h, svg: parts.flat().join('') });
}
const all = n => [n, n, n, n], sides = n => [n, 0, n, 0];

const fill = (colour, opacity = 1) => `fill="${colour}" fill-opacity="${opacity}"`;
const line = (colour, width = 1, opacity = 1) =>
  `fill="none" stroke="${colour}" stroke-width="${width}" stroke-opacity="${opacity}" stroke-linejoin="round"`;
const both = (colour, rim, width) => `fill="${colour}" stroke="${rim}" stroke-width="${width}" stroke-linejoin="round"`;
const box = (x, y, w, h, r, look) => `<rect x="${x}" y="${y}" width="${w}" height="${h}" rx="${r}" ${look}/>`;
const disc = (x, y, r, look) => `<circle cx="${x}" cy="${y}" r="${r}" ${look}/>`;
const shape = (d, look) => `<path d="${d}" ${look}/>`;
const stop = ([at, colour, opacity = 1]) => `<stop offset="${at}" stop-color="${colour}" stop-opacity="${opacity}"/>`;
const down = (id, ...stops) => `<linearGradient id="${id}" x2="0" y2="1">${stops.map(stop).join('')}</linearGradient>`;
const across = (id, ...stops) => `<linearGradient id="${id}">${stops.map(stop).join('')}</linearGradient>`;
const round = (id, ...stops) => `<radialGradient id="${id}">${stops.map(stop).join('')}</radialGradient>`;

// Outlines: a rectangle with corners cut inwards by a quarter circle, and a shield.
const plaque = (x, y, w, h, r) => `M${x + r},${y}h${w - 2 * r}a${r},${r} 0 0 0 ${r},${r}v${h - 2 * r}`
  + `a${r},${r} 0 0 0 ${-r},${r}h${2 * r - w}a${r},${r} 0 0 0 ${-r},${-r}v${2 * r - h}a${r},${r} 0 0 0 ${r},${-r}Z`;
const heater = (x, y, w, h) => `M${x},${y}h${w}v${h * .42}`
  + `c0,${h * .32} ${-w * .28},${h * .48} ${-w / 2},${h * .58}`
  + `c${-w * .22},${-h * .1} ${-w / 2},${-h * .26} ${-w / 2},${-h * .58}Z`;

// Surfaces
add('panel', 48, 48, { slice: all(12) },
  box(1, 1, 46, 46, 7, fill(NIGHT, .55)),
  box(2, 2, 44, 44, 6, fill(PANEL, .94)),
  box(2.5, 2.5, 43, 43, 5.5, line(EDGE, 1, .75)));
add('row', 48, 48, { slice: all(12) },
  box(1, 1, 46, 46, 7, fill(ROW)),
  box(1.5, 1.5, 45, 45, 6.5, line(EDGE)));
add('row-on', 48, 48, { slice: all(12) },
  box(1, 1, 46, 46, 7, fill('#4A2A29')),
  box(2, 2, 44, 44, 6, line(BRASS, 2)));
add('field', 48, 52, { slice: all(12) },
  box(0, 0, 48, 52, 7, fill(NIGHT, .68)),
  box(.75, .75, 46.5, 50.5, 6.4, line(EDGE, 1.5)),
  shape('M7,2.6H41', line('#000', 2, .5)));
add('tip', 48, 48, { slice: all(12) },
  box(0, 0, 48, 48, 8, fill(NIGHT, .9)),
  box(1, 1, 46, 46, 7, line(BRASS, 1.2, .55)));
add('frame', 96, 96, { slice: all(32) },
  shape(plaque(2, 2, 92, 92, 16), fill(NIGHT)),
  shape(plaque(4, 4, 88, 88, 15), fill(PANEL)),
  shape(plaque(4, 4, 88, 88, 15), line(BRASS_DARK, 3)),
  shape(plaque(4, 4, 88, 88, 15), line(BRASS, 1.6)),
  shape(plaque(10, 10, 76, 76, 13), line(BRASS, 1, .32)),
  [[9, 9], [87, 9], [9, 87], [87, 87]].map(([x, y]) => // studs
    disc(x, y, 5.4, fill(NIGHT)) + disc(x, y, 3.8, fill(BRASS)) + disc(x - .9, y - 1, 1.6, fill(BRASS_LIGHT))));
add('paper', 64, 64, { slice: all(22) },
  shape(plaque(1, 1, 62, 62, 9), fill('#5B4526')),
  shape(plaque(2, 2, 60, 60, 9), fill('#E9DBBB')),
  shape(plaque(7, 7, 50, 50, 8), line('#A98B57', 1, .55)));
add('shadow', 96, 96, { slice: all(40), out: [14, 14, 14, 26] },
  '<filter id="soft" x="-50%" y="-50%" width="200%" height="200%"><feGaussianBlur stdDeviation="8"/></filter>',
  box(24, 24, 48, 48, 6, 'filter="url(#soft)"'));

// Buttons, large and small
const BUTTONS = { // top, bottom, edge, light line, hair line
  gold:  ['#F3D084', '#C58D3A', '#6F4A1A', '#FFF3CF', '#5A3A10'],
  plain: ['#475863', '#303F49', '#18222A', '#8CA0AB', '#C9D6DB'],
  red:   ['#BF473B', '#8A2823', '#451211', '#F09A86', '#FFD9C9'],
  off:   ['#2B363E', '#252F36', '#161E24', '#46545D', '#7C8A91'],
};
for (const [name, [top, bottom, edge, light, hair]] of Object.entries(BUTTONS)) for (const h of [64, 52])
  add(`btn-${name}${h === 52 ? '-s' : ''}`, 96, h, { slice: sides(14) },
    down('face', [0, top], [1, bottom]),
    shape(plaque(1, 1, 94, h - 1, 8), fill(NIGHT)),
    shape(plaque(2, 2, 92, h - 5, 8), fill(edge)),
    shape(plaque(3.5, 3.5, 89, h - 9, 7.4), fill('url(#face)')),
    shape('M12,4.6H84', line(light, 1.6, .75)),
    shape(plaque(7.5, 7.5, 81, h - 17, 6.5), line(hair, 1, .26)));

// Cloth: the chosen tab at the side and on top, the title
add('tab-side', 128, 60, {},
  down('cloth', [0, CLOTH_LIGHT], [.5, CLOTH], [1, '#862722']),
  shape('M0,2H126L114,30L126,58H0Z', fill(NIGHT, .7)),
  shape('M0,3H122L110,29L122,55H0Z', fill('url(#cloth)')),
  shape('M0,7.5H115L105.6,29L115,50.5H0', line(BRASS, 1.5, .85)));
add('tab-top', 96, 60, {},
  down('cloth', [0, '#862722'], [.35, CLOTH], [1, CLOTH_LIGHT]),
  shape('M2,0H94V50L48,59.5L2,50Z', fill(NIGHT, .7)),
  shape('M4,0H92V47L48,56L4,47Z', fill('url(#cloth)')),
  shape('M8.5,0V43.5L48,51.5L87.5,43.5V0', line(BRASS, 1.5, .85)));
add('ribbon', 160, 60, { slice: sides(44) },
  down('cloth', [0, CLOTH_LIGHT], [.5, CLOTH], [1, '#862722']),
  shape('M2,14H40V58H2L14,36Z M158,14H120V58H158L146,36Z', fill(CLOTH_DARK)),
  shape('M26,50L40,58V50Z M134,50L120,58V50Z', fill('#3A0D0D')),
  shape('M25,1H135V51H25Z', fill(NIGHT, .6)),
  shape('M26,2H134V50H26Z', fill('url(#cloth)')),
  shape('M26,6.5H134M26,45.5H134', line(BRASS, 1.5, .9)));

// Cells and bars
add('cell-line', 48, 48, { slice: all(12), tint: true },
  down('light', [0, '#fff'], [1, '#b9b9b9']),
  box(1, 1, 46, 46, 7.5, line('#101010', 2)),
  box(3.2, 3.2, 41.6, 41.6, 5.6, line('url(#light)', 2.8)),
  box(5.2, 5.2, 37.6, 37.6, 4, line('#101010', 1.2, .6)));
add('cell-fill', 48, 48, { slice: all(12), tint: true },
  box(1, 1, 46, 46, 7.5, fill('#fff')));
add('sel', 56, 56, { slice: all(14), out: all(7) },
  box(2, 2, 52, 52, 11, line(NIGHT, 3)),
  box(3.5, 3.5, 49, 49, 10, line(BRASS_LIGHT, 3.4)),
  shape('M2,18V10a8,8 0 0 1 8,-8H18 M38,2H46a8,8 0 0 1 8,8V18', line('#FFF3D6', 3)),
  shape('M54,38V46a8,8 0 0 1 -8,8H38 M18,54H10a8,8 0 0 1 -8,-8V38', line('#FFF3D6', 3)));
add('bar', 40, 20, { slice: all(6) },
  box(0, 0, 40, 20, 6, fill(NIGHT)),
  box(.75, .75, 38.5, 18.5, 5.4, line(EDGE, 1.5)));
add('bar-fill', 24, 14, { slice: all(4), tint: true },
  down('light', [0, '#fff'], [.45, '#d8d8d8'], [.5, '#c0c0c0'], [1, '#9a9a9a']),
  box(0, 0, 24, 14, 3.5, fill('url(#light)')),
  shape('M3,2H21', line('#fff', 1.4)));
add('chip', 48, 44, { slice: all(21) },
  box(0, 0, 48, 44, 22, fill(NIGHT, .78)),
  box(.75, .75, 46.5, 42.5, 21.2, line(EDGE, 1.5)));
add('rule', 128, 12, {},
  across('left', [0, BRASS, 0], [.42, BRASS, .8]),
  across('right', [.58, BRASS, .8], [1, BRASS, 0]),
  box(0, 5.4, 55, 1.4, 0, fill('url(#left)')),
  box(73, 5.4, 55, 1.4, 0, fill('url(#right)')),
  shape('M64,1.6L68.6,6L64,10.4L59.4,6Z', fill(BRASS)));

// Red dots
add('dot', 24, 24, {},
  down('red', [0, '#FF6A55'], [1, '#CF2A22']),
  disc(12, 12, 11.5, fill(NIGHT)),
  disc(12, 12, 9.4, fill('#FFF1E0')),
  disc(12, 12, 7.8, fill('url(#red)')));
add('pill', 32, 28, { slice: sides(14) },
  down('red', [0, '#F25F4A'], [1, '#C52A22']),
  box(0, 0, 32, 28, 14, fill(NIGHT)),
  box(2, 2, 28, 24, 12, fill('#FFF1E0')),
  box(3.6, 3.6, 24.8, 20.8, 10.4, fill('url(#red)')));

// Stars of ten facets, light and dark in turn
for (const [name, light, dark] of [['star', '#FBE3A0', '#DFA23C'], ['star-off', '#44525C', '#34414A']]) {
  const corner = n => {
    const angle = (n - 2.5) * Math.PI / 5, r = n % 2 ? 9.66 : 21;
    return `${(24 + Math.cos(angle) * r).toFixed(2)},${(25.5 + Math.sin(angle) * r).toFixed(2)}`;
  };
  const turns = Array.from({ length: 10 }, (_, n) => n), colour = n => n % 2 ? light : dark;
  add(name, 48, 48, {},
    shape(`M${turns.map(corner).join('L')}Z`, both(NIGHT, NIGHT, 6)),
    turns.map(n => shape(`M24,25.5L${corner(n)}L${corner(n + 1)}Z`, both(colour(n), colour(n), .3))));
}

// Shields, the level badge, the seal
add('shield', 88, 96, { tint: true },
  down('light', [0, '#fff'], [1, '#b4b4b4']),
  across('half', [.5, '#000', 0], [.5, '#000', .2]),
  shape(heater(4, 5, 80, 88), fill('url(#light)')),
  shape(heater(4, 5, 80, 88), fill('url(#half)')));
add('shield-rim', 88, 96, {},
  down('brass', [0, BRASS_LIGHT], [.5, BRASS], [1, '#8F6428']),
  shape(heater(4, 5, 80, 88), line(NIGHT, 7)),
  shape(heater(4, 5, 80, 88), line('url(#brass)', 3.6)),
  shape(heater(8.5, 9.5, 71, 78.5), line(NIGHT, 1.2, .35)));
add('badge', 40, 44, {},
  down('brass', [0, BRASS_LIGHT], [1, '#9A6D2C']),
  shape(heater(2, 3, 36, 38), both(NIGHT, NIGHT, 4)),
  shape(heater(3, 4, 34, 36), both(CLOTH_DARK, 'url(#brass)', 2.4)));
add('seal', 72, 72, {},
  down('brass', [0, BRASS_LIGHT], [.5, BRASS], [1, '#8F6428']),
  down('face', [0, '#3A4954'], [1, '#1C262D']),
  disc(36, 36, 35, fill(NIGHT)),
  disc(36, 36, 31.5, both('url(#face)', 'url(#brass)', 3)),
  disc(36, 36, 27, line('#000', 1, .35)));

// The window's icon: a wall on wheels
add('icon', 64, 64, {},
  down('brass', [0, BRASS_LIGHT], [.5, BRASS], [1, '#8F6428']),
  down('cloth', [0, CLOTH_LIGHT], [1, '#862722']),
  shape(heater(5, 4, 54, 55), both(NIGHT, NIGHT, 8)),
  shape(heater(5, 4, 54, 55), both('url(#cloth)', 'url(#brass)', 4)),
  shape('M15,39V16h8v6h5v-6h8v6h5v-6h8V39Z', both(VELLUM, NIGHT, 2.4)),
  shape('M15,30.5H49M26,22.5v8M38,22.5v8M20,31v8M32,31v8M44,31v8', line(NIGHT, 1.2, .45)),
  [22, 42].map(x => disc(x, 41, 6.2, both(BRASS, NIGHT, 2.4)) + disc(x, 41, 1.8, fill(NIGHT))));

// Switches
add('check', 40, 40, {},
  box(0, 0, 40, 40, 7, fill(NIGHT)),
  box(1, 1, 38, 38, 6, line(BRASS, 2)));
add('check-on', 40, 40, {},
  box(0, 0, 40, 40, 7, fill(NIGHT)),
  box(1, 1, 38, 38, 6, both(CLOTH, BRASS, 2)),
  shape('M10,20.5L17.5,28L31,12.5', `${line(VELLUM, 4.6)} stroke-linecap="round"`));
add('switch', 76, 40, {},
  box(0, 0, 76, 40, 20, fill(NIGHT)),
  box(1, 1, 74, 38, 19, both('#26323A', EDGE, 2)),
  disc(20, 20, 14, fill('#8C9AA1')),
  disc(20, 19, 12, fill(ASH)));
add('switch-on', 76, 40, {},
  box(0, 0, 76, 40, 20, fill(NIGHT)),
  box(1, 1, 74, 38, 19, both(CLOTH, BRASS, 2)),
  disc(56, 20, 14, fill(BRASS_DARK)),
  disc(56, 19, 12, fill(BRASS_LIGHT)));

// Light, and the soft shadow under figures and buildings
add('glow', 128, 128, { tint: true },
  round('light', [0, '#fff'], [.25, '#fff', .72], [.5, '#fff', .32], [.75, '#fff', .09], [1, '#fff', 0]),
  box(0, 0, 128, 128, 0, fill('url(#light)')));
add('shade', 64, 24, {},
  round('dark', [0, '#000', .8], [.5, '#000', .7], [.8, '#000', .36], [1, '#000', 0]),
  box(0, 0, 64, 24, 0, fill('url(#dark)')));
add('beam', 64, 256, {},
  down('light', [0, BRASS_LIGHT, 0], [.12, BRASS_LIGHT, .9], [1, BRASS_LIGHT, 0]),
  shape('M30,0H34L60,256H4Z', fill('url(#light)')));

// The wall at the foot of a page, behind its buttons
const rows = [22, 46, 70, 94, 118], battlement = 'M0,22H24V4H72V22H96';
add('wall', 96, 136, { size: [72, 102], tile: true },
  down('stone', [0, '#2C3942'], [.25, '#202B33'], [1, '#121A20']),
  shape(`${battlement}V136H0Z`, fill('url(#stone)')),
  shape(rows.map((y, n) => `M0,${y + .5}H96` + (n % 2 ? [0, 48, 96] : [24, 72]).map(x => `M${x + .5},${y}v24`).join(''))
    .join('') + 'M48.5,8V22', line(NIGHT, 1.4, .38)),
  shape(rows.map(y => `M0,${y + 2}H96`).join(''), line('#8FA3AD', 1.2, .07)),
  shape(battlement, line(NIGHT, 5)),
  shape(battlement, line('#71848F', 1.8)));

// The logos, one for each name of the game: brass letters on a red wall
const teeth = Array.from({ length: 17 }, (_, n) => `V${n % 2 ? 196 : 180}h40`).join('');
const logo = (name, word, font) => {
  const letters = (y, look) => `<text x="400" y="${y}" text-anchor="middle" ${font} ${look}>${word}</text>`;
  add(name, 800, 220, { size: [640, 176] },
    down('gold', [.2, '#FFF3CF'], [.52, '#F0CB7E'], [.56, '#D59C45'], [.8, '#A87330']),
    down('cloth', [0, CLOTH_LIGHT], [1, '#862722']),
    shape(`M60,196${teeth}V212H60Z`, both(NIGHT, NIGHT, 12)),
    shape(`M60,196${teeth}V212H60Z`, both('url(#cloth)', BRASS, 2.4)),
    letters(156, both(NIGHT, NIGHT, 22)),
    letters(151, both('#6F4A1A', '#6F4A1A', 9)),
    letters(149, both('url(#gold)', '#FFF3CF', 1)));
};
logo('logo', 'WALLMARCH', 'font-family="Vollkorn" font-weight="900" font-size="112" letter-spacing="1"');
logo('logo-zh-CN', '长城行军',
  'font-family="Noto Serif CJK SC" font-weight="700" font-size="128" letter-spacing="30" dx="15" dy="-11" stroke-linejoin="round"');

// Puts all drawings on one page, takes a picture of it in the browser, and cuts that apart.
let left = 0, top = 0, row = 0;
for (const d of drawings) {
  if (left + d.w > 1000) { left = 0; top += row + 4; row = 0; }
  Object.assign(d, { left, top }); left += d.w + 4; row = Math.max(row, d.h);
}
const work = fs.mkdtempSync(path.join(os.tmpdir(), 'kit-')), page = path.join(work, 'kit.html');
const shot = path.join(work, 'kit.png');
fs.writeFileSync(page, '<meta charset="utf8"><body style="margin:0">' + drawings.map(({ name, w, h, svg, left, top }) =>
  `<svg style="position:absolute;left:${left}px;top:${top}px" width="${w}" height="${h}">`
  + svg.replace(/id="|url\(#/g, `$&${name}-`) + '</svg>').join(''));
execFileSync(BROWSER, ['--headless', '--no-sandbox', '--disable-gpu', `--user-data-dir=${work}`, '--hide-scrollbars',
  '--default-background-color=00000000', '--force-device-scale-factor=2', `--window-size=1000,${top + row}`,
  `--screenshot=${shot}`, pathToFileURL(page).href], { stdio: 'ignore' });
const picture = readPng(shot);
for (const { name, w, h, left, top } of drawings)
  writePng(path.join(OUT, `${name}.png`), cut(picture, [left, top, left + w, top + h].map(v => v * 2)));
fs.rmSync(work, { recursive: true, force: true });

// --- the war wagon: pixel art, enlarged like the figures

for (const [name, pic] of wagons()) {
  writePng(path.join(OUT, `${name}.png`), enlarge(cut(pic, [-2, -2, pic.w + 2, pic.h + 2])));
  kit[name] = { file: `${name}.png`, size: [pic.w, pic.h].map(v => Math.round(v * 1.8)), slice: null, tint: false };
}
const lines = Object.entries(kit).map(([name, entry]) => `${JSON.stringify(name)}: ${JSON.stringify(entry)}`);
fs.writeFileSync(path.join(OUT, 'kit.json'), `{\n${lines.join(',\n')}\n}\n`);
