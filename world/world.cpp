#include "world/world.h"

#include <algorithm>
#include <atomic>
#include <list>
#include <mutex>
#include <set>
#include <thread>

#include "engine/core/log.h"
#include "engine/io/authored.h"
#include "engine/io/files.h"
#include "framework/GlobalData.h"
#include "net/codec.h"
#include "net/signature.h"
#include "world/accounts.h"

namespace {

struct Line {
  std::unique_ptr<TcpLink> link;
  FrameReader reader;
  bool zone;    // of the chosen zone, not of the world
  int uid = 0;  // who speaks on it
};

struct Parcel {
  double at;
  std::weak_ptr<Line> to;
  std::string bytes;
};

// What the levers do to the next replies.
struct Mishaps {
  double delay = 0;
  int delayed = 0, dropped = 0, doubled = 0;
  std::string error, closed;  // the next request fails; nobody may play
};

HttpAnswer page(std::string body, std::string type = "application/json") {
  HttpAnswer answer;
  answer.body = std::move(body);
  answer.type = std::move(type);
  return answer;
}

double seconds() { return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count(); }

}  // namespace

struct World::Deep {
  explicit Deep(WorldOptions given);
  ~Deep();

  void work();
  void hear(const std::shared_ptr<Line>& line, const Json& message);
  Json answer(Line& line, const Request& request);
  Json play(Player& player, const Json& account, const Request& request);
  void check(const std::string& request, const Json& reply);
  void send(const std::shared_ptr<Line>& line, const Json& message);
  void push(int uid, const Json& content);
  void runTimers();
  void serveWeb();
  HttpAnswer order(const HttpCall& call);
  void load();
  void settle();
  void save();
  std::string lever(const std::string& word, const std::string& rest);
  std::string log();

  WorldOptions options;
  Scrambling scrambling;
  Realm realm;
  Json examples;  // of what replies carry beside records
  HttpServer web;
  TcpServer worldPort, zonePort;
  std::vector<std::shared_ptr<Line>> lines;
  std::list<Parcel> parcels;
  Mishaps mishaps;
  std::set<std::string> unknown;    // requests that no rule answers, told once
  std::vector<std::string> happened;
  std::map<std::string, std::string> saved;  // file -> what lies there
  int latest = 0;                   // whom a lever is for
  double tick = 0;
  bool touched = true;              // something has changed since it was saved

  std::mutex lock;                  // whoever holds it may touch all of this
  std::atomic<bool> ended = false;
  std::thread thread;
};

World::Deep::Deep(WorldOptions given)
    : options(std::move(given)), scrambling{options.token, options.publicKey}, web(options.webPort, options.address),
      worldPort(options.worldPort, options.address), zonePort(options.zonePort, options.address) {
  realm.chronicle.read(options.content);
  const std::string folder = options.content + "/world/";
  realm.rules.read(folder + "rules");
  realm.records = readRecordKinds(parseYaml(readFile(folder + "records.yaml")));
  examples = parseYaml(readFile(folder + "replies.yaml"));
  realm.given = {{"constants", parseYaml(readFile(folder + "constants.yaml"))}, {"zoneAddress", options.address}, {"zonePort", zonePort.port()}, {"web", web.url()}};
  realm.push = [this](int uid, const Json& content) { push(uid, content); };
  load();
  settle();
  serveWeb();
  thread = std::thread([this] {
    while (!ended) {
      {
        const std::lock_guard hold(lock);
        guarded("world", [&] { work(); });
      }
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
  });
}

World::Deep::~Deep() {
  ended = true;
  thread.join();
  guarded("world, saving", [&] { save(); });
}

void World::Deep::work() {
  web.serve();
  for (const bool zone : {false, true})
    while (std::unique_ptr<TcpLink> link = (zone ? zonePort : worldPort).accept()) lines.push_back(std::make_shared<Line>(std::move(link), FrameReader(1 << 20), zone));
  for (const std::shared_ptr<Line>& line : std::vector(lines)) {
    std::vector<Json> messages;
    bool gone = false;
    while (std::optional<TcpNews> news = line->link->next()) {
      if (news->kind == TcpNews::closed || news->kind == TcpNews::failed) gone = true;
      if (news->kind != TcpNews::bytes) continue;
      try {
        line->reader.read(news->text, messages);
      } catch (const std::length_error&) {
        gone = true;
      }
    }
    for (const Json& message : messages) guarded("world", [&] { hear(line, message); });
    if (gone) std::erase(lines, line);
  }
  for (auto parcel = parcels.begin(); parcel != parcels.end();) {
    if (parcel->at > seconds()) {
      ++parcel;
      continue;
    }
    if (const std::shared_ptr<Line> line = parcel->to.lock()) line->link->send(parcel->bytes);
    parcel = parcels.erase(parcel);
  }
  if (seconds() < tick) return;
  tick = seconds() + 1;
  runTimers();
  save();
}

// --- requests

void World::Deep::hear(const std::shared_ptr<Line>& line, const Json& message) {
  const Request request = requestFrom(message, scrambling);
  const Json reply = answer(*line, request);
  if (reply.isNull()) return;
  if (mishaps.dropped > 0) return void(--mishaps.dropped);
  const Json envelope{{"0", 8}, {"1", reply}, {"SIG", request.parameters["sig"]}};
  send(line, envelope);
  if (mishaps.doubled > 0) --mishaps.doubled, send(line, envelope);
}

Json World::Deep::answer(Line& line, const Request& request) {
  const Json& asked = request.parameters;
  realm.shared.set("lang", asked["lang"]);
  touched = true;
  if (signP(asked, options.signingKey) != asked["signP"].text()) {
    happened.push_back(request.name + " has a wrong signature");
    return {{"err", realm.say("World/signature", asked["lang"])}};
  }
  const Json account = accountOf(realm, asked);
  const int uid = as<int>(asked["uid"]);
  const auto player = realm.players.find(uid);
  const bool his = line.zone ? player != realm.players.end() && account["zones"][asked["zoneid"].text()] == uid : true;
  if (account.isNull() || !his) {
    // Pollers and farewells don't wait for an answer, nor does anybody read one.
    return asked.has("no_callback") ? Json() : Json{{"syserr", realm.say("World/session", asked["lang"])}};
  }
  if (!mishaps.error.empty()) return {{"err", std::exchange(mishaps.error, "")}};

  // The same request again, as its answer got lost: it is answered as before and does nothing.
  const std::string sig = asked["sig"].text();
  for (const Json& old : account["replies"].items()) {
    if (old[0] != sig) continue;
    const Json reply = Json::parse(old[1].str());
    if (line.zone) player->second.toldAgain(realm.records, reply);
    return reply;
  }
  Player nobody;
  Player& who = line.zone ? player->second : nobody;
  if (line.zone) line.uid = latest = uid;
  const Json reply = play(who, account, request);
  Json replies = Json::list(account["replies"].items());
  replies.add(Json::list({sig, reply.dump()}));
  if (replies.size() > 20) replies.remove(0);
  Json(account).set("replies", replies);
  return reply;
}

Json World::Deep::play(Player& player, const Json& account, const Request& request) {
  const Json before = player.all.copy(), accountBefore = account.copy();
  Turn turn(realm, player, account, request.parameters);
  happened.push_back(request.name);
  if (happened.size() > 500) happened.erase(happened.begin(), happened.begin() + 100);
  const auto undo = [&] {
    player.all = before;
    for (const auto& [field, value] : accountBefore.members()) Json(account).set(field, value);
  };
  try {
    if (!turn.run(request.name) && unknown.insert(request.name).second) logInfo("world: nothing answers " + request.name + " yet");
  } catch (const Refusal& refusal) {
    undo();
    turn.reply = refusal.reply;
    turn.login = false;
  } catch (const std::exception& error) {
    undo();
    logError("world: " + request.name + ": " + error.what());
    turn.reply = {{"err", turn.say("World/broken")}};
  }
  Json reply = turn.reply.copy();
  reply.set("serverTime", realm.now());
  if (player.uid) player.tell(realm.records, reply, turn.login);
  check(request.name, reply);
  return reply;
}

// A reply that the game can't read hides a fault of ours, so it is told here.
void World::Deep::check(const std::string& request, const Json& reply) {
  for (const auto& [key, value] : reply.members()) {
    const Json* example = examples[request].find(key);
    if (!example) example = examples.find(key);
    std::string wrong;
    const auto kind = std::ranges::find_if(realm.records, [&](const auto& kind) { return kind.first == key || kind.second.changes == key; });
    if (kind != realm.records.end()) {
      Json made = kind->second.made.copy();
      for (const auto& [field, gone] : kind->second.gone.members()) made.set(field, gone);
      wrong = misfit(value, value.isArray() ? Json::list({made}) : made, key);
    } else if (example) wrong = misfit(value, *example, key);
    else wrong = key + " isn't read by the game";
    if (!wrong.empty()) logError("world: the reply to " + request + " doesn't fit: " + wrong);
  }
}

void World::Deep::send(const std::shared_ptr<Line>& line, const Json& message) {
  const bool late = mishaps.delayed > 0;
  if (late) --mishaps.delayed;
  if (late || !parcels.empty()) parcels.push_back({seconds() + (late ? mishaps.delay : 0), line, framed(message.dump())});  // what comes later stays behind
  else line->link->send(framed(message.dump()));
}

void World::Deep::push(int uid, const Json& content) {
  const Json message{{"0", 8}, {"1", content}, {"SIG", "sig_boUser"}};
  for (const std::shared_ptr<Line>& line : lines)
    if (line->zone && line->uid && (line->uid == uid || (uid <= 0 && line->uid != -uid))) send(line, message);
}

void World::Deep::runTimers() {
  for (auto& [uid, player] : realm.players) {
    const Json later = player.all["later"];
    for (int i = 0; i < int(later.size());) {
      const Json timer = later[i];
      if (as<int64_t>(timer["at"]) > realm.now()) {
        ++i;
        continue;
      }
      Json(later).remove(i);
      touched = true;
      Turn turn(realm, player, {}, {});
      turn.names = timer["with"].copy();
      guarded("world, a timer", [&] { turn.run(timer["rule"].str()); });
    }
  }
}

// --- the web services

void World::Deep::serveWeb() {
  const auto json = [](const Json& reply) { return page(reply.dump()); };
  web.on("/quillan2/gm/editor/firstApp.php", [this, json](const HttpCall&) {
    if (!mishaps.closed.empty()) return json({{"code", "1"}, {"msg", mishaps.closed}});
    return json({{"code", "0"}, {"accountChg", "1"}, {"loadTxt", "1"}});
  });
  web.on("/quillan2/cdn/GG.php", [this, json](const HttpCall&) { return json({{"code", 0}, {"url", web.url("/bundles/")}, {"tipUp", 0}}); });
  web.on("/auth/amfphp/Services/Orvel.php", [this, json](const HttpCall& call) { return touched = true, json(answerAccount(realm, call)); });
  web.on("/agreement.html", [this](const HttpCall&) {
    return page("<!doctype html><meta charset=utf-8><p>" + realm.say("World/agreement", realm.shared["lang"]), "text/html");
  });
  web.on("/quillan2/payment/GenOrder.php", [this](const HttpCall& call) { return order(call); });
  for (const char* path : {"/quillan2/cdn/Log.php", "/quillan2/recordx/PointLog.php", "/quillan2/payment/GetRemoteNotification.php", "/quillan2/payment/GenAd.php"})
    web.on(path, [this, path, json](const HttpCall& call) {
      happened.push_back(std::string(path) + " " + call.body.substr(0, 200));
      return json(Json::members({}));
    });
  if (!options.bundles.empty()) web.folder("/bundles/", options.bundles);
}

// A purchase begins: what is to be bought is noted, and credited when the store says that it was paid.
HttpAnswer World::Deep::order(const HttpCall& call) {
  const auto player = realm.players.find(as<int>(Json(call["uid"])));
  const auto account = player == realm.players.end() ? realm.accounts.end() : realm.accounts.find(player->second.all["openid"].text());
  if (account == realm.accounts.end() || !isKey(account->second, "worldSession", call["sessionkey"])) return page(R"({"err":"session","msg":"session"})");
  const std::string id = text(realm.nextId());
  Json order = player->second.add(realm.records, "orders", 0);
  for (const auto& [field, value] : order.members()) order.set(field, call[field]);
  order.set("id", id);
  touched = true;
  return page(Json{{"id", id}}.dump());
}

// --- what stays when it ends

void World::Deep::load() {
  if (options.saves.empty()) return;
  const auto each = [&](const std::string& kind, const std::function<void(const std::string&, Json)>& take) {
    for (const std::string& file : listFiles(options.saves + "/" + kind)) {
      const std::string path = kind + "/" + file;
      guarded(path.c_str(), [&] { take(file.substr(0, file.size() - 5), Json::parse(saved[path] = readFile(options.saves + "/" + path))); });
    }
  };
  each("players", [&](const std::string& uid, Json all) { realm.players[as<int>(Json(uid))] = Player(as<int>(Json(uid)), all); });
  each("accounts", [&](const std::string& openid, Json account) { realm.accounts[openid] = account; });
  each("shared", [&](const std::string&, Json shared) { realm.shared = shared; });
}

// Those who live here without being played.
void World::Deep::settle() {
  for (const Json& bot : realm.chronicle.table("bots")->items()) {
    const int uid = as<int>(bot["id"]);
    if (realm.players.contains(uid)) continue;
    Turn turn(realm, realm.players[uid] = Player(uid), {}, {});
    turn.names = bot.copy();
    turn.run("Bot.begin");
  }
}

void World::Deep::save() {
  if (options.saves.empty() || !std::exchange(touched, false)) return;
  const auto write = [&](const std::string& path, const Json& document) {
    const std::string bytes = document.dump();
    if (saved[path] == bytes) return;
    writeFile(options.saves + "/" + path, bytes, true);
    saved[path] = bytes;
  };
  for (const auto& [uid, player] : realm.players) write("players/" + text(uid) + ".json", player.all);
  for (const auto& [openid, account] : realm.accounts) write("accounts/" + openid + ".json", account);
  write("shared/shared.json", realm.shared);
}

// --- levers

std::string World::Deep::lever(const std::string& word, const std::string& rest) {
  touched = true;
  const std::vector<std::string> words = split(rest, ' ');
  const auto number = [&](size_t index, double otherwise) { return index < words.size() ? as<double>(Json(words[index]), otherwise) : otherwise; };
  if (word == "time") realm.ahead += int64_t(number(0, 0)), runTimers();
  else if (word == "delay") mishaps.delay = number(0, 1), mishaps.delayed = int(number(1, 1));
  else if (word == "drop") mishaps.dropped = int(number(0, 1));
  else if (word == "duplicate") mishaps.doubled = int(number(0, 1));
  else if (word == "error") mishaps.error = rest.empty() ? realm.say("World/broken", realm.shared["lang"]) : rest;
  else if (word == "maintenance") mishaps.closed = rest;
  else if (word == "close") lines.clear();
  else if (word == "log") return log();
  else if (word == "player") {
    for (const auto& [uid, player] : realm.players)
      if (player.all["user"]["name"] == rest || text(uid) == rest) return latest = uid, "ok";
    return "nobody is called " + rest;
  } else {  // a line of a rule: give i_5:2, set user.lv = 30, push Mail_Get_Red, call Mail.send with title = "Hello"
    const auto player = realm.players.find(latest);
    if (player == realm.players.end()) return "nobody has played yet";
    Turn turn(realm, player->second, {}, {{"lang", realm.shared["lang"]}});
    if (word == "give") turn.grant(rest);
    else if (word == "get") return turn.value(parseTerm(rest)).dump();
    else turn.run(parseStep(word + " " + rest));
  }
  return "ok";
}

std::string World::Deep::log() {
  const std::vector<std::string> all = std::exchange(happened, {});
  return join(all, "\n");
}

// --- from outside

World::World() = default;
World::~World() = default;
void World::start(WorldOptions options) {
  const Ref<GlobalData> settings = GlobalData::I();  // the game's own, unless told otherwise
  if (options.signingKey.empty()) options.signingKey = settings->k4signP;
  if (options.token.empty()) options.token = settings->token, options.publicKey = settings->publicKey;
  deep.reset();
  deep = std::make_unique<Deep>(std::move(options));
}
void World::stop() { deep.reset(); }
std::string World::url(std::string_view path) const { return deep->web.url(path); }
int World::worldPort() const { return deep->worldPort.port(); }
int World::zonePort() const { return deep->zonePort.port(); }

std::string World::command(std::string_view line) {
  const std::lock_guard hold(deep->lock);
  const std::string word(line.substr(0, line.find(' ')));
  try {
    return deep->lever(word, std::string(trimmed(line.substr(word.size()))));
  } catch (const Refusal& refusal) {
    return refusal.reply["user_tip"].text();
  } catch (const std::exception& error) {
    return error.what();
  }
}
