#!/usr/bin/env node
// Writes licences.txt, which goes wherever the art goes: the artists, how their work was changed, its sources, and the licences.
// prepare.sh calls it.
//
//   node notices.mjs FIGURES_DIR MUSIC_DIR ICONS_DIR OUT_FILE
import fs from 'node:fs';
import path from 'node:path';
import { gunzipSync } from 'node:zlib';

const [FIGURES, MUSIC, ICONS, OUT] = process.argv.slice(2);
const read = (...place) => fs.readFileSync(path.join(...place), 'utf8');
const paperOf = (dir, name, paper) => path.join(dir, 'usr/share/doc', name, paper);

function about(dir, name) { // returns a Debian package's copyright and source
  const log = paperOf(dir, name, 'changelog.Debian.gz'); // may be missing in a container
  const version = fs.existsSync(log) ? gunzipSync(fs.readFileSync(log)).toString().match(/\(([^)]+)\)/)[1] : '';
  const copyright = read(paperOf(dir, name, 'copyright'));
  const source = copyright.match(/(?:^Source:|downloaded from) *(https?:\S+)/m)[1];
  return { copyright, source: `Source: ${source}, and the source package of Debian's ${name}${version && ` ${version}`}` };
}

// Returns the names on the credits' pages for artwork and sound, and all others whose comment mentions such work.
function artists(credits) {
  const names = [];
  for (const [, title, entries] of credits.matchAll(/\[about\]\s*title = _ ?"([^"]+)"([^]*?)\[\/about\]/g))
    for (const [, name, comment = ''] of entries.matchAll(/\[entry\]\s*name = "([^"]+)"(?:\s*comment = "([^"]*)")?/g))
      if (/^Artwork|^Sound/.test(title) || /\b(art|artist|artwork|graphics|icons?|images?|portraits?|sounds?|sprites?)\b/i.test(comment)) names.push(name);
  return [...new Set(names)].join(', ').replace(/(.{1,100}) /g, '$1\n');
}

const figures = about(FIGURES, 'wesnoth-1.16-data'), music = about(MUSIC, 'lordsawar-data');
const symbols = JSON.parse(read(ICONS, 'info.json'));
const licence = name => `\n${'='.repeat(78)}\n\n${read('/usr/share/common-licenses', name).trimEnd()}\n`;

fs.writeFileSync(`${OUT}.new`, `ARTISTS AND LICENCES

The pictures and sounds of Wallmarch were made from the work of the artists named here. All pictures were changed for it: cut out,
scaled, coloured, lit and put together by the scripts in tools/art of the game's own source. A picture that was put together from the
work of several of them stands under the GNU General Public License 3, or any later version.


FIGURES, PORTRAITS, BACKDROPS AND SOUNDS: The Battle for Wesnoth

GNU General Public License 2 or any later version, and for newer ones CC BY-SA 4.0: https://creativecommons.org/licenses/by-sa/4.0
${figures.source}

${artists(read(FIGURES, 'usr/share/games/wesnoth/1.16/data/core/about.cfg'))}


MUSIC: LordsAWar!

GNU General Public License 3 or any later version
${music.source}

${music.copyright.match(/^Files: \*\n([^]*?)\n\n/m)[1]}


SYMBOLS: ${symbols.name}, by Lorc, Delapouite and others

${symbols.license.title}: https://creativecommons.org/licenses/by/3.0
Source: ${symbols.author.url}
${licence('GPL-2')}${licence('GPL-3')}`);
fs.renameSync(`${OUT}.new`, OUT);
