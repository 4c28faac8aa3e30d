// Splits the outline of a symbol (an SVG path) into short straight lines, and calls "line" for each.
function outline(d, line) {
  let x = 0, y = 0, startX = 0, startY = 0, handle = [];
  const to = (X, Y) => { line(x, y, X, Y); x = X; y = Y; };
  const curve = (x1, y1, x2, y2, X, Y) => {
    const x0 = x, y0 = y;
    const mix = (t, a, b, c, d) => (1 - t) ** 3 * a + 3 * (1 - t) ** 2 * t * b + 3 * (1 - t) * t * t * c + t ** 3 * d;
    for (let n = 1; n <= 12; n++) to(mix(n / 12, x0, x1, x2, X), mix(n / 12, y0, y1, y2, Y));
  };
  const square = (qx, qy, X, Y) =>
    curve(x + (qx - x) * 2 / 3, y + (qy - y) * 2 / 3, X + (qx - X) * 2 / 3, Y + (qy - Y) * 2 / 3, X, Y);
  const arc = (rx, ry, tilt, large, sweep, X, Y) => { // scales the ellipse to a circle of radius 1
    const c = Math.cos(tilt * Math.PI / 180), s = Math.sin(tilt * Math.PI / 180), x0 = x, y0 = y;
    let dx = ((X - x) * c + (Y - y) * s) / rx / 2, dy = ((Y - y) * c - (X - x) * s) / ry / 2; // half the distance
    const half = Math.hypot(dx, dy); if (!half) return;
    if (half > 1) { rx *= half; ry *= half; dx /= half; dy /= half; }
    const off = Math.sqrt(Math.max(0, 1 / Math.min(1, half) ** 2 - 1)) * (large === sweep ? -1 : 1);
    const mx = -dy * off, my = dx * off, from = Math.atan2(-dy - my, -dx - mx);
    let angle = Math.atan2(dy - my, dx - mx) - from;
    if (sweep && angle < 0) angle += 2 * Math.PI;
    if (!sweep && angle > 0) angle -= 2 * Math.PI;
    for (let n = 1; n < 24; n++) {
      const p = (Math.cos(from + angle * n / 24) + dx + mx) * rx, q = (Math.sin(from + angle * n / 24) + dy + my) * ry;
      to(x0 + p * c - q * s, y0 + p * s + q * c);
    }
    to(X, Y);
  };
  const COUNT = { M: 2, L: 2, H: 1, V: 1, C: 6, S: 4, Q: 4, T: 2, A: 7 };
  for (const [, letter, rest] of d.matchAll(/([a-z])([^a-z]*)/gi)) {
    const kind = letter.toUpperCase(), numbers = (rest.match(/-?(\d+\.?\d*|\.\d+)/g) || []).map(Number);
    if (kind === 'Z') { to(startX, startY); handle = []; }
    for (let i = 0; i < numbers.length; i += COUNT[kind]) {
      const v = numbers.slice(i, i + COUNT[kind]);
      if (letter !== kind) { // relative to the current point
        if (kind === 'A') { v[5] += x; v[6] += y; } else v.forEach((n, k) => { v[k] += kind === 'V' || k % 2 ? y : x; });
      }
      if (kind === 'S' || kind === 'T') // continues the last curve smoothly
        v.unshift(...handle[0] === { S: 'C', T: 'Q' }[kind] ? [2 * x - handle[1], 2 * y - handle[2]] : [x, y]);
      handle = 'CS'.includes(kind) ? ['C', v[2], v[3]] : 'QT'.includes(kind) ? ['Q', v[0], v[1]] : [];
      if (kind === 'M' && !i) { to(startX, startY); [x, y] = [startX, startY] = v; }
      else if (kind === 'M' || kind === 'L') to(...v);
      else if (kind === 'H') to(v[0], y);
      else if (kind === 'V') to(x, v[0]);
      else if (kind === 'A') arc(...v);
      else (v.length === 6 ? curve : square)(...v);
    }
  }
  to(startX, startY);
}

// Draws a symbol in white. Its outline is in a square of 512 units. In each row that a line of the outline crosses, the area
// to the line's right is added, or subtracted if the line leads upwards. The sum along a row from the left is the cover.
export function symbol(d, size = 128) {
  const sum = new Float32Array(size * (size + 2)), scale = size / 512, px = new Uint8Array(size * size * 2).fill(255);
  outline(d, (...ends) => {
    let [x0, y0, x1, y1] = ends.map(v => v * scale); const sign = y0 < y1 ? 1 : -1;
    if (y0 === y1) return;
    if (sign < 0) [x0, y0, x1, y1] = [x1, y1, x0, y0];
    const at = y => Math.min(size, Math.max(0, x0 + (x1 - x0) * (y - y0) / (y1 - y0)));
    for (let row = Math.max(0, Math.floor(y0)); row < Math.min(size, y1); row++) {
      const a = Math.max(y0, row), b = Math.min(y1, row + 1);
      const left = Math.min(at(a), at(b)), right = Math.max(at(a), at(b));
      for (let cell = Math.floor(left); cell === Math.floor(left) || cell < right; cell++) {
        const p = Math.max(left, cell), q = Math.min(right, cell + 1), rest = (p + q) / 2 - cell;
        const part = sign * (b - a) * (right > left ? (q - p) / (right - left) : 1), i = row * (size + 2) + cell;
        sum[i] += part * (1 - rest); sum[i + 1] += part * rest;
      }
    }
  });
  for (let row = 0; row < size; row++) for (let col = 0, cover = 0; col < size; col++) {
    cover += sum[row * (size + 2) + col];
    px[(row * size + col) * 2 + 1] = Math.min(1, Math.abs(cover)) * 255 + .5;
  }
  return { w: size, h: size, px };
}
