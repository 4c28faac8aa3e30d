#!/usr/bin/env node
// A small example server: guests and accounts, the town, and letters with prizes. docs/wire.md explains each part.
//   node docs/realm.mjs [WEB WORLD ZONE]      starts it. The numbers are its ports: 6080, 6001 and 7006 if you leave them out
//   ./play --server http://127.0.0.1:6080     plays on it
import { createHash, randomUUID } from 'node:crypto';
import { readFileSync } from 'node:fs';
import { createServer as serveWeb } from 'node:http';
import { createServer as listen } from 'node:net';

const host = '127.0.0.1', [web, world, zone] = process.argv.length > 4 ? process.argv.slice(2).map(Number) : [6080, 6001, 7006];
const now = () => Math.floor(Date.now() / 1000);

// --- the web services

const accounts = []; // {openid, username, password, sessionkey, uid}
const enters = (account) => ({ uid: account.openid, sessionkey: account.sessionkey = randomUUID(), username: account.username });
const makes = (username, password) => accounts[accounts.push({ openid: `${accounts.length + 1}`, username, password }) - 1];
const named = (username) => accounts.find((account) => account.username === username);

const services = {
  'User2.register1': () => {
    const guest = makes(`guest${accounts.length + 1}`, randomUUID().slice(0, 8));
    return { ...enters(guest), password: guest.password, YK: 1 };
  },
  'User2.register': ({ username, password }) => (named(username) ? { err: 'This name is taken.', code: 1009 } : enters(makes(username, password))),
  'User2.login': ({ username, password }) => (named(username)?.password === password ? enters(named(username)) : { err: 'No, it is another one.', code: 1002 }),
};

const answers = {
  'firstApp.php': () => ({ code: '0', worldPort: world }),
  'GG.php': () => ({ code: 0, url: `http://${host}:${web}/files/`, tipUp: 0 }),
  'Orvel.php': (asked) => services[asked.api]?.(asked),
};

serveWeb((request, response) => {
  try {
    const { pathname, searchParams } = new URL(request.url, `http://${host}`);
    if (pathname.startsWith('/files/')) return response.end(readFileSync(new URL(`../build/content/${pathname.slice(7)}`, import.meta.url)));
    return response.end(JSON.stringify(answers[pathname.split('/').pop()]?.(Object.fromEntries(searchParams)) ?? {}));
  } catch (error) {
    console.error(error);
    return response.writeHead(404).end();
  }
}).listen(web, host);

// --- what players own

const players = new Map(); // by uid: {user, letters, replies, line}

function write(player, content, prizes = '') {
  player.letters.unshift({ id: player.letters.length + 1, sname: 'The realm', title: 'A letter', content, prizes, expirationTime: now() + 7 * 86400, status: 0 });
  if (player.line) send(player.line, { sigType: 'Mail_Get_Red' }, 'sig_boUser');
}

function create(uid, { name, roleId }) {
  const user = { uid, name, roleId, lv: 40, oldLv: 40, town: 1, teachID: 10, gold: 5000, spar: 25 };
  const player = { user, letters: [], replies: new Map() };
  players.set(uid, player);
  write(player, 'Here is something to begin with.', 'gold:100,spar:5');
  return player;
}

// --- requests: each is called with its parameters, the account and, once there is one, the player

const requests = {
  'World.servers': () => ({ servers: [{ id: 1, name: 'A small realm', ip: host, port: zone }] }),
  'World.enterZone': (_, account) => ({ uid: account.uid ??= 5000 + accounts.indexOf(account) }),
  'Main.test': (asked, { uid }, player) => {
    if (!player && !asked.roleId) return { newuser: 1 };
    const { user } = player ?? create(uid, asked);
    return { user, user_pet: [{ id: 1, uid, pid: user.roleId, lv: user.lv }] };
  },
  'Mail.MyMails': (_, account, { letters }) => ({ list: letters }),
  'Mail.GetPrize': ({ id }, account, player) => {
    const { user, letters } = player, letter = letters.find((each) => `${each.id}` === id);
    if (!letter?.prizes || letter.status === 2) return { user_tip: 'There is nothing in it.' };
    letter.status = 2;
    for (const [what, many] of letter.prizes.split(',').map((prize) => prize.split(':'))) user[what] += Number(many);
    write(player, 'Spend it well.');
    return { reason: 1, awards: { ok: 1 }, addWards: letter.prizes, updateUser: { gold: user.gold, spar: user.spar } };
  },
};

function answer(name, asked, line) {
  const account = accounts.find(({ openid, sessionkey }) => openid === asked.openid && sessionkey === asked.sessionkey);
  if (!account) return { syserr: 'You have logged in elsewhere.' };
  const player = players.get(account.uid);
  if (player && line.localPort === zone) player.line = line;
  if (player?.replies.has(asked.sig)) return player.replies.get(asked.sig); // the reply was lost: the same one is sent again, and nothing happens twice
  const reply = { ...requests[name]?.(asked, account, player), serverTime: now() };
  player?.replies.set(asked.sig, reply);
  if (player?.replies.size > 20) player.replies.delete(player.replies.keys().next().value);
  return reply;
}

// --- connections

const key = createHash('md5').update('410275' + 'march7').digest('hex'); // token and publicKey
const clear = (text) => Buffer.from(Buffer.from(text, 'base64').toString().replaceAll(key, ''), 'base64').toString();

function send(line, content, sig) {
  const payload = Buffer.from(JSON.stringify({ 0: 8, 1: content, SIG: sig })), head = Buffer.alloc(8);
  head.writeUInt32BE(10, 0);
  head.writeUInt32BE(payload.length, 4);
  line.write(Buffer.concat([head, payload]));
}

function hear(line, message) {
  const { A: name, P: parameters } = JSON.parse(message), asked = JSON.parse(clear(parameters));
  const reply = answer(clear(name), asked, line);
  if (!asked.no_callback) send(line, reply, asked.sig);
}

for (const port of [world, zone])
  listen((line) => {
    let bytes = Buffer.alloc(0);
    line.on('error', () => {}).on('data', (more) => {
      bytes = Buffer.concat([bytes, more]);
      try {
        for (let end; bytes.length >= 8 && bytes.length >= (end = 8 + bytes.readUInt32BE(4)); bytes = bytes.subarray(end)) hear(line, bytes.subarray(8, end));
      } catch (error) {
        console.error(error);
        line.destroy();
      }
    });
  }).listen(port, host);
