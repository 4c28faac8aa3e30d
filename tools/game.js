// Shared by tools/days and tools/modes: reads the tables in content/, and builds, packs and drives the game.
const { execFileSync, spawn, spawnSync } = require('child_process');
const { closeSync, openSync, readFileSync, readSync, readdirSync, writeSync } = require('fs');
const { StringDecoder } = require('string_decoder');

if (process.argv.includes('--help')) { // prints the first comment of the script that was called
  console.log(readFileSync(process.argv[1], 'utf8').split('\n\n')[0].replace(/^#!.*\n/, '').replace(/^\/\/ ?/gm, ''));
  process.exit();
}
process.chdir(`${__dirname}/..`);
const files = ['tables', 'world'].flatMap((folder) => readdirSync(`content/${folder}`, { recursive: true }).map((file) => `content/${folder}/${file}`));
const numberOr = (text) => (/^-?\d+(\.\d+)?$/.test(text) ? Number(text) : text);

// Returns all rows of a table. Cells that look like numbers are numbers.
const tables = new Map();
function rows(name) {
  if (!tables.has(name))
    tables.set(name, files.filter((file) => file.endsWith(`/${name}.csv`)).flatMap((file) => {
      const lines = [[]];
      for (const [, quoted, plain, end] of `${readFileSync(file, 'utf8').trimEnd()}\n`.matchAll(/(?:"((?:[^"]|"")*)"|([^,\n]*))(,|\n)/g)) {
        lines.at(-1).push(numberOr(quoted?.replaceAll('""', '"') ?? plain));
        if (end === '\n') lines.push([]);
      }
      const [columns, ...cells] = lines.slice(0, -1);
      return cells.map((line) => Object.fromEntries(columns.map((column, at) => [column, line[at] ?? ''])));
    }));
  return tables.get(name);
}

// Returns a table's row by its id, or by other columns: find('base_pet_grade.quality.grade', 4, 2)
const indexes = new Map();
function find(place, ...key) {
  const [table, ...columns] = place.split('.');
  if (!indexes.has(place)) indexes.set(place, new Map(rows(table).map((row) => [(columns.length ? columns : ['id']).map((column) => row[column]).join(), row])));
  return indexes.get(place).get(key.join());
}

// Builds and packs what has changed, and returns the path of the game.
function built() {
  const steps = '. tools/setup.sh; { settle_in $played; install_missing; build $played wallmarch pack; $played/pack; } >&2; echo $played/wallmarch';
  const { status, stdout } = spawnSync('bash', ['-ec', steps], { encoding: 'utf8', stdio: ['ignore', 'pipe', 'inherit'] });
  if (status !== 0) process.exit(1); // the reason has been printed
  return stdout.trim();
}

// Runs a game and drives it by commands. The player is kept in `folder`.
class Game {
  constructor(folder, environment) {
    const pipe = (name) => { // opens both ends: a single one would wait for the other
      execFileSync('mkfifo', [`${folder}/${name}`]);
      const both = openSync(`${folder}/${name}`, 'r+'), ends = ['r', 'w'].map((way) => openSync(`${folder}/${name}`, way));
      closeSync(both);
      return ends;
    };
    const [heard, asks] = pipe('asks'), [answers, says] = pipe('says');
    spawn(built(), ['--headless', '--fast', '--no-tutorial', '--drive', '-'],
      { env: { ...process.env, ALSOFT_DRIVERS: 'null', WALLMARCH_DATA: folder, ...environment }, stdio: [heard, says, 'inherit'] });
    closeSync(heard), closeSync(says);
    Object.assign(this, { asks, answers, text: new StringDecoder(), rest: '' });
  }

  // Sends the commands and returns all lines of the answers. An unknown command at the end shows where they are complete.
  ask(...commands) {
    writeSync(this.asks, [...commands, 'END\n'].join('\n'));
    const lines = [], piece = Buffer.alloc(65536);
    while (!lines.at(-1)?.endsWith('unknown command END')) {
      const length = readSync(this.answers, piece);
      if (!length) throw new Error(`the game has ended at "${commands[0]}"`);
      const parts = (this.rest + this.text.write(piece.subarray(0, length))).split('\n');
      this.rest = parts.pop();
      lines.push(...parts);
    }
    return lines.slice(0, -1);
  }

  end() { writeSync(this.asks, 'quit\n'); while (readSync(this.answers, Buffer.alloc(65536))); }
}

module.exports = { rows, find, built, Game };
