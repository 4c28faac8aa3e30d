import fs from 'node:fs';
import path from 'node:path';

// Reads the frames, sounds and attacks of all units from the package (data: its folder data/core). A tag such as [attack_anim] has lines like
//   image="units/orcs/grunt-attack-[1~5].png:[100*3,50,75]"        (files and milliseconds)
// Most of them come from macros: {NAME argument (argument) "argument"}.
export function readUnits(data) {
  const macros = new Map();
  const files = dir => fs.readdirSync(dir, { recursive: true }).filter(f => f.endsWith('.cfg')).sort()
    .map(f => path.join(dir, f));
  const clean = text => text.replace(/^[ \t]*#.*$|[ \t]#[ \t].*$/gm, '');
  const load = file => { // stores the macros of a file and returns the rest
    const text = fs.readFileSync(file, 'utf8').replace(/^[ \t]*#ifdef __UNUSED__[^]*?#endif/gm, '');
    return clean(text.replace(/^[ \t]*#define (\S+)(.*)\n([^]*?)#enddef/gm, (_, name, wants, body) => {
      const spare = []; // optional arguments with their default values
      body = body.replace(/^[ \t]*#arg (\S+).*\n([^]*?)#endarg/gm, (_, n, value) => {
        spare.push([n, value.trim()]);
        return '';
      });
      macros.set(name, { wants: wants.trim().split(/\s+/), spare, body: clean(body) });
      return '';
    }));
  };

  const expand = (text, known = {}) => {
    let out = '', i = 0;
    for (let from; (from = text.indexOf('{', i)) >= 0; i++) {
      out += text.slice(i, from);
      const words = ['']; let depth = 0, quoted = false;
      for (i = from + 1; i < text.length && (depth || quoted || text[i] !== '}'); i++) {
        const c = text[i];
        if (c === '"') quoted = !quoted;
        if (!quoted) depth += '{('.includes(c) ? 1 : '})'.includes(c) ? -1 : 0;
        if (/\s/.test(c) && !depth && !quoted) words.push(''); else words[words.length - 1] += c;
      }
      const [name, ...rest] = words.filter(w => w), macro = macros.get(name);
      if (name in known) { out += known[name]; continue; }
      if (!macro) continue;
      const args = rest.map(w => expand(w, known).replace(/^\(([^]*)\)$|^"([^]*)"$/, '$1$2'));
      const inner = Object.fromEntries(macro.wants.map((w, n) => [w, args[n] ?? '']));
      for (const [n, value] of macro.spare) {
        const given = args.find(a => a.startsWith(`${n}=`));
        inner[n] = given ? given.slice(n.length + 1) : expand(value, inner);
      }
      out += expand(macro.body, inner);
    }
    return out + text.slice(i);
  };

  const parse = text => { // returns a tree of { tag, is: its lines, has: the tags inside }
    const open = [{ tag: '', is: {}, has: [] }];
    const parts = /\[(\/?)\+?([a-z_0-9]+)\]|([a-z_0-9,]+)\s*=((?:"(?:[^"]|"")*"|[^"\n])*)/gi;
    for (const [, end, tag, key, value] of text.matchAll(parts)) {
      const top = open[open.length - 1], node = { tag, is: {}, has: [] };
      if (key) top.is[key] = value.replace(/^\s*_|"/g, '').trim();
      else if (!end) { top.has.push(node); open.push(node); }
      else if (open.length > 1) open.pop();
    }
    return open[0];
  };
  const inside = node => node.has.flatMap(n => [n, ...inside(n)]);

  // "a-[1~3,2].png:[50*3,99],b.png:40" becomes [a-1.png, 50], [a-2.png, 50], [a-3.png, 50], [a-2.png, 99], [b.png, 40]
  const list = text => text.split(',').flatMap(part => {
    const [what, times = 1] = part.trim().split('*'), [, a, b] = /^(\d+)~(\d+)$/.exec(what) || [];
    const count = a ? Array.from({ length: Math.abs(b - a) + 1 }, (_, n) => +a + Math.sign(b - a) * n) : [what];
    return Array(+times).fill(count.map(n => `${n}`.padStart(a?.[0] === '0' ? a.length : 0, '0'))).flat();
  });
  const frames = text => (text.match(/(?:\[[^\]]*\]|\([^)]*\)|[^,[(])+/g) || []).flatMap(part => {
    const bits = part.split(/\[(.*?)\]/).map((bit, n) => n % 2 ? list(bit) : [bit]);
    return Array.from({ length: Math.max(...bits.map(b => b.length)) }, (_, n) => {
      const [, file, ms] = /^\s*([^~:]*)[^:]*:?(\d*)/.exec(bits.map(b => b[Math.min(n, b.length - 1)]).join(''));
      return [file, +ms];
    });
  });

  // The frames of an animation, seen from the side, with a hit that lands. Separate pictures of shadows are left out.
  const fits = ({ is }) => (!is.direction || /\bse\b/.test(is.direction)) && (!is.hits || /hit|yes/.test(is.hits));
  const usable = ([file]) => /^units.*png$/.test(file) && !/shadow\.|mask\.|bottom\d/.test(file)
    && fs.existsSync(`${data}/images/${file}`);
  const film = node => {
    let chosen = false;
    return node.has.flatMap(part => {
      if (part.tag === 'if') chosen = false;
      if (part.tag === 'if' || part.tag === 'else') return !chosen && fits(part) ? (chosen = true, film(part)) : [];
      const found = part.tag === 'frame' && part.is.image ? frames(part.is.image) : [];
      return found.map(([file, ms]) => [file, ms || Math.round(part.is.duration / found.length) || 110]).filter(usable);
    });
  };

  // sound: the first of a list, by the name that the game uses. soundOf: that of an animation, for a hit that lands.
  const sound = text => {
    const file = text && frames(text)[0]?.[0].trim();
    return file && fs.existsSync(`${data}/sounds/${file}`) ? `sounds/${file.replace(/\.\w+$/, '')}` : undefined;
  };
  const soundOf = node => [node, ...inside(node)].flatMap(({ is }) => [is.sound, is.attack_sound_sound]).map(sound)
    .find(name => name && !/miss/.test(name.replace('missile', '')));

  const STATES = {
    standing_anim: 'stand', idle_anim: 'idle', movement_anim: 'move', defend: 'defend', death: 'die',
    leading_anim: 'lead', healing_anim: 'heal',
  };
  const units = [];
  const add = (name, node, parent = node) => {
    const picture = node.is.image?.replace(/~[^]*/, '');
    if (!picture || !usable([picture])) return;
    const attacks = parent.has.filter(n => n.tag === 'attack').map(({ is }) => ({
      name: is.name, range: is.range, type: is.type,
      skill: /^attacks\/(?!blank)(.*?)\.png/.exec(is.icon || `attacks/${is.name}.png`)?.[1],
    }));
    const sounds = { dieSound: sound(node.is.die_sound || parent.is.die_sound) };
    const best = {}; // for each state, the animation with the most pictures; none if that is only the standing picture
    const offer = (state, part) => {
      const found = film(part), kinds = new Set(found.map(([file]) => file));
      if (kinds.size === 1 && kinds.has(picture)) return;
      if (kinds.size > (best[state]?.kinds || 0)) best[state] = { kinds: kinds.size, found, part };
    };
    for (const part of node.has) if (fits(part) && !part.is.terrain_type && !part.is.submerge) {
      if (STATES[part.tag]) offer(STATES[part.tag], part);
      if (part.tag === 'defend') sounds.hitSound ??= soundOf(part);
      if (part.tag === 'attack_anim') attacks.forEach((attack, n) => {
        const wants = part.has.find(p => p.tag === 'filter_attack')?.is || {};
        if (!['name', 'range', 'type'].every(k => !wants[k] || wants[k].split(',').includes(attack[k]))) return;
        offer(`attack${n ? n + 1 : ''}`, part);
        sounds[attack.range === 'ranged' ? 'shotSound' : 'attackSound'] ??= soundOf(part);
        const shots = inside(part).filter(p => p.tag === 'missile_frame').map(p => p.is.image || p.is.halo);
        const shot = shots.find(file => /^(projectiles|halo)/.test(file));
        if (shot) attack.shot ??= path.basename(stem(frames(shot)[0][0])).replace(/-(ne|nw|s|se|sw)$/, '-n');
      });
    }
    if (best.move?.kinds === 1) delete best.move; // one picture of a leap isn't a walk: the game moves the legs instead
    const from = [...new Set([picture, ...Object.values(best).flatMap(b => b.found.map(([file]) => file))])];
    const play = { stand: [[0, 110]] };
    const portrait = /^portraits\/(.*)\.png/.exec(node.is.profile || parent.is.profile)?.[1];
    for (const state in best)
      play[state] = best[state].found.map(([file, ms]) => [from.indexOf(file), ms < 20 ? 60 : ms]);
    const blows = {}; // milliseconds from the start of an attack to its hit
    for (const state in best) if (state.startsWith('attack')) {
      const { part } = best[state], lead = -part.is.start_time, length = play[state].reduce((sum, [, ms]) => sum + ms, 0);
      if (lead > 0 && lead <= length) blows[state] = lead;
    }
    const kind = key => node.is[key] || parent.is[key];
    units.push({ name, from, play, blows, portrait, attacks, ...sounds, moves: play.move ? undefined : `${name} ${kind('race')} ${kind('movement_type')}` });
  };

  const slug = text => text.toLowerCase().replace(/[^a-z0-9]+/g, '-');
  files(`${data}/macros`).forEach(load);
  for (const file of files(`${data}/units`)) {
    const common = new Map(macros); // macros of a unit's file are valid only there
    for (const unit of parse(expand(load(file))).has) if (unit.tag === 'unit_type') {
      add(slug(unit.is.id), unit);
      for (const other of unit.has) {
        if (other.tag === 'female') add(slug(`${unit.is.id} female`), other, unit);
        if (other.tag === 'variation') add(slug(`${unit.is.id} ${other.is.variation_id}`), other, unit);
      }
    }
    macros.clear(); common.forEach((value, key) => macros.set(key, value));
  }
  return units;
}
// Returns a file's name without the number of its frame.
export function stem(file) { return file.replace(/[-A]*\d*(pct)?\.png.*$/, ''); }
