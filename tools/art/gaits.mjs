// Movement of units without painted pictures of walking. The game cuts the standing picture at the hips and moves the columns below:
//   hips: their height above the ground; swing: how far a leg moves
//   legs: [[left, right, phase of the step from 0 to 1]], relative to the anchor. Gaps between legs are cloth or a belly, and bend.
//   wings: the part above this height beats like wings
const WAYS = [ // by name, race and kind of movement; the first match counts
  [/mechanical/, null],
  [/fly|glide|float|spirit/, 'fly'],
  [/naga|swimmer|deepsea|treefolk/, 'crawl'],
  [/mounted|horse|wolf|rodent|scuttle|monster (mountain|orcish|grue)|undead mountain/, 'trot'],
  [/./, 'step'],
];
const BESIDE = { general: .72 }; // the general's blade hangs down to the foot: a cut this far to the right leaves it whole
const WHEN = { step: [0, .5], trot: [0, .5, .25, .75], crawl: [0, .25, .5, .75] };

export function gait(moves, { w, h, px }, [x, y]) {
  const way = moves && WAYS.find(([kinds]) => kinds.test(moves))[1];
  if (!way) return undefined;
  if (way === 'fly') return { wings: Math.round(y * .45) };
  const solid = (u, v) => v >= 0 && v < h && px[(v * w + u) * 4 + 3] > 128;

  const feet = []; // all that touches the ground: [left, right, number of pixels]
  for (let u = 0; u < w; u++) {
    let n = 0; for (let v = Math.round(y * .86); v < y + 6; v++) n += solid(u, v);
    if (n < 2) continue;
    const last = feet.at(-1);
    if (last && u - last[1] < 4) { last[1] = u; last[2] += n; } else feet.push([u, u, n]);
  }
  const most = Math.max(...feet.map(foot => foot[2])), ends = [0, w];
  const between = (a, b) => Math.round((a[1] + b[0]) / 2);
  if (way === 'step') { // a staff or a blade at the side isn't a leg
    while (feet.length > 1 && feet[0][2] < most * .36) ends[0] = between(feet.shift(), feet[0]);
    while (feet.length > 1 && feet.at(-1)[2] < most * .36) ends[1] = between(feet.at(-2), feet.pop());
  }
  const gaps = feet.slice(1).map((foot, n) => between(feet[n], foot)), open = way !== 'crawl' && gaps.length > 0;
  const isOneFoot = way === 'step' && !open && feet[0][1] - feet[0][0] < y * .3, when = isOneFoot ? [0] : WHEN[way];
  const above = u => { let v = Math.round(y) - 4; while (v > 0 && !solid(u, v)) v--; return y - v; }; // height of the gap between the legs
  const hips = Math.round(Math.min(y * .34, Math.max(y * (open ? .2 : .3), ...open ? gaps.map(above) : [])));

  const cuts = open ? gaps.slice(0, when.length - 1) : []; // splits the widest column where its lower edge is highest, until there are enough
  while (cuts.length < when.length - 1) {
    const edges = [feet[0][0], ...cuts, feet.at(-1)[1]], widths = edges.slice(1).map((edge, n) => edge - edges[n]);
    const n = widths.indexOf(Math.max(...widths)), middle = Math.round((edges[n] + edges[n + 1]) / 2); let best = middle;
    const hem = u => { let v = h - 1; while (v > 0 && !solid(u, v)) v--; return v; };
    for (let off = 1; off < widths[n] * .2; off++) for (const u of [middle - off, middle + off]) if (hem(u) < hem(best) - 2) best = u;
    const [name] = moves.split(' ');
    cuts.push(BESIDE[name] ? Math.round(edges[n] + widths[n] * BESIDE[name]) : best);
    cuts.sort((a, b) => a - b);
  }
  const edges = [ends[0], ...cuts, ends[1]], cloth = Math.round(y * (way === 'crawl' ? .08 : .05));
  const legs = when.map((at, n) => [edges[n] + (n && !gaps.includes(edges[n]) ? cloth : 0) - x, edges[n + 1] - (n + 1 < when.length && !gaps.includes(edges[n + 1]) ? cloth : 0) - x, at]);
  return { hips, swing: Math.round(hips * (way === 'crawl' ? .25 : open ? .45 : .38)), legs };
}
