// Reads and writes PNG files.
import fs from 'node:fs';
import zlib from 'node:zlib';

export function readPng(file) {
  const bytes = fs.readFileSync(file), data = [];
  let w, h, bits, type, palette, covers;
  for (let p = 8; p < bytes.length;) {
    const size = bytes.readUInt32BE(p), name = bytes.toString('latin1', p + 4, p + 8);
    const d = bytes.subarray(p + 8, p + 8 + size);
    if (name === 'IHDR') { w = d.readUInt32BE(0); h = d.readUInt32BE(4); bits = d[8]; type = d[9]; }
    if (name === 'PLTE') palette = d;
    if (name === 'tRNS') covers = d;
    if (name === 'IDAT') data.push(d);
    p += size + 12;
  }
  const raw = zlib.inflateSync(Buffer.concat(data)), parts = { 0: 1, 2: 3, 3: 1, 4: 2, 6: 4 }[type]; // channels, by the file's type of colour
  const step = Math.max(1, parts * bits >> 3), line = Math.ceil(w * parts * bits / 8), px = new Uint8Array(w * h * 4);
  let now = new Uint8Array(line), above = new Uint8Array(line);
  for (let y = 0, i = 0; y < h; y++) {
    const filter = raw[i++];
    for (let x = 0; x < line; x++) {
      const a = x < step ? 0 : now[x - step], b = above[x], c = x < step ? 0 : above[x - step];
      const pa = Math.abs(b - c), pb = Math.abs(a - c), pc = Math.abs(a + b - 2 * c);
      now[x] = raw[i++] + [0, a, b, a + b >> 1, pa <= pb && pa <= pc ? a : pb <= pc ? b : c][filter];
    }
    for (let x = 0; x < w; x++) {
      const o = (y * w + x) * 4, v = k => now[(x * parts + k) * bits >> 3];
      if (type === 3) {
        const n = v(0) >> 8 - bits - (x * bits & 7) & (1 << bits) - 1;
        px.set(palette.subarray(n * 3, n * 3 + 3), o); px[o + 3] = covers?.[n] ?? 255;
      } else {
        for (let k = 0; k < 3; k++) px[o + k] = v(parts < 3 ? 0 : k);
        px[o + 3] = parts % 2 ? 255 : v(parts - 1);
      }
    }
    [now, above] = [above, now];
  }
  return { w, h, px };
}

const CRC = new Int32Array(256).map((_, n) => {
  for (let k = 0; k < 8; k++) n = n & 1 ? n >>> 1 ^ 0xEDB88320 : n >>> 1;
  return n;
});
export function writePng(file, { w, h, px }, parts = 4) { // parts: 4 for colour and alpha, 2 for grey and alpha
  const chunk = (name, data) => {
    const c = Buffer.concat([Buffer.alloc(4), Buffer.from(name, 'latin1'), data, Buffer.alloc(4)]);
    let crc = -1; for (let i = 4; i < c.length - 4; i++) crc = crc >>> 8 ^ CRC[(crc ^ c[i]) & 255];
    c.writeUInt32BE(data.length); c.writeInt32BE(~crc, c.length - 4);
    return c;
  };
  const head = Buffer.from([0, 0, 0, 0, 0, 0, 0, 0, 8, parts === 4 ? 6 : 4, 0, 0, 0]);
  const raw = Buffer.alloc((w * parts + 1) * h);
  head.writeUInt32BE(w); head.writeUInt32BE(h, 4);
  for (let y = 0; y < h; y++) raw.set(px.subarray(y * w * parts, (y + 1) * w * parts), y * (w * parts + 1) + 1);
  fs.writeFileSync(file, Buffer.concat([Buffer.from('\x89PNG\r\n\x1a\n', 'latin1'),
    chunk('IHDR', head), chunk('IDAT', zlib.deflateSync(raw)), chunk('IEND', Buffer.alloc(0))]));
}
