#include "world/world.h"

#include <algorithm>
#include <atomic>
#include <chrono>
#include <cmath>
#include <list>
#include <mutex>
#include <thread>

#include "assets/makers.h"
#include "engine/core/clock.h"
#include "engine/core/letters.h"
#include "engine/core/log.h"
#include "engine/io/authored.h"
#include "engine/io/files.h"
#include "engine/io/hash.h"
#include "framework/GlobalData.h"
#include "world/accounts.h"
#include "world/answers.h"
#include "world/clock.h"
#include "world/nextversion.h"
#include "world/saves.h"
#include "world/trying.h"

using namespace world;

namespace {

// Real time, even if a drive moves the game's clock faster.
double machineTime() { return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count(); }

struct Line {
  std::unique_ptr<TcpLink> link;
  FrameReader reader;
  bool zone;            // true: a connection to the zone's port, otherwise to the world's
  int uid = 0;          // the player, once a request has proved who it is
  std::string session;  // the session that has proved it
  int64_t bytesSent = 0;
  double heardAt = machineTime(), askedAt = 0;  // 0: not asked since the game last sent something
  void send(const std::string& frame) {
    bytesSent += int64_t(frame.size());
    link->send(frame);
  }
};

struct Parcel {
  double at;
  std::weak_ptr<Line> to;
  std::string bytes;
};

// What levers do to the next replies and to logins.
struct Mishaps {
  double delay = 0;
  int delayed = 0, dropped = 0, doubled = 0;
  std::string closed;  // why nobody can log in; "": everybody can
};

std::string pushed(const Json& content) {
  const bool walking = content["sigType"] == "SR" || content["sigType"] == "SL";  // steps in the town are sent under these names
  return framed(Json{{"0", 8}, {"1", content}, {"SIG", walking ? content["sigType"].text() : "sig_boUser"}}.dump());
}

HttpAnswer page(std::string body, std::string type = "application/json") {
  HttpAnswer answer;
  answer.body = std::move(body);
  answer.type = std::move(type);
  return answer;
}

}  // namespace

struct World::Deep {
  explicit Deep(WorldOptions given);
  ~Deep();

  void work();
  double rest() const;
  bool listen(const std::shared_ptr<Line>& line);
  bool sleeps(Line& line);
  void loseSleepers();
  bool missesDay(int uid) const;
  bool hasLord(int uid) const;
  void deliver();
  void hear(const std::shared_ptr<Line>& line, const Json& message);
  void send(const std::shared_ptr<Line>& line, const Json& message);
  void lose(const std::shared_ptr<Line>& line);
  void leave(Line& line);
  void leaveOldDevices();
  Json ownerOf(int uid) const;
  void sendPushes();
  bool happens(const std::function<void()>& change);
  void runTimers();
  void settle();
  std::string unfit() const;
  std::string toldUnfit;  // the reason that was logged last
  void serveWeb();
  HttpAnswer keeping(const std::function<HttpAnswer()>& answer);
  HttpAnswer order(const HttpCall& call);
  HttpAnswer adOrder(const HttpCall& call);
  std::string lever(const std::string& word, const std::string& rest);
  int called(const std::string& who) const;
  std::string choose(const std::string& who);
  std::string runLine(const std::string& word, const std::string& rest);

  WorldOptions options;
  const std::shared_ptr<Bell> bell = std::make_shared<Bell>();  // rings when there is something to do
  Scrambling scrambling;
  Realm realm;
  std::unique_ptr<Answers> answers;
  world::Saves saves;
  HttpServer web;
  TcpServer worldPort, zonePort;
  std::vector<std::shared_ptr<Line>> lines;
  std::list<Parcel> parcels;
  Mishaps mishaps;
  int latest = 0;                     // the player for whom levers act
  bool isChosen = false;              // then other players' requests don't change `latest`
  std::map<int, Belongings> counted;  // by player: purse and bag after the last lever
  double tick = 0;                    // the second in which timers last ran
  int ticks = 0;

  std::mutex lock;  // for all members above
  std::atomic<bool> ended = false;
  std::thread thread;
  std::shared_ptr<void> clock;
};

World::Deep::Deep(WorldOptions given)
    : options(std::move(given)),
      scrambling{options.token, options.publicKey},
      saves(options.saves),
      web(options.webPort, options.address, bell),
      worldPort(options.worldPort, options.address, bell),
      zonePort(options.zonePort, options.address, bell) {
  const std::string folder = options.content + "/world/";
  realm.read(options.content);
  if (const std::string why = unfit(); !why.empty()) throw std::runtime_error(why);
  realm.given.set("zoneAddress", options.address);
  realm.given.set("zonePort", zonePort.port());
  realm.given.set("web", web.url());
  realm.given.set("start", {{"level", options.level}, {"veteran", options.veteran}, {"tutorial", options.tutorial}});
  Json examples = readMerged(folder + "replies"), told = Json::members(realm.given["constants"].members());
  for (const auto& [name, value] : examples["baseInit"].members()) told.set(name, value);
  examples.set("baseInit", told);  // a login sends all constants
  answers = std::make_unique<Answers>(realm, examples, options.signingKey);
  saves.load(realm);
  realm.clock.begin(as<int64_t>(realm.shared["clock"]));
  realm.begin = [this] { settle(); };
  happens([] {});
  serveWeb();
  clock = whenClockMoves([bell = bell] { bell->ring(); });
  thread = std::thread([this] {
    for (double seconds = 0; !ended; bell->wait(seconds)) {
      const std::lock_guard hold(lock);
      guarded("world", [&] { work(); });
      seconds = rest();
    }
  });
}

World::Deep::~Deep() {
  ended = true;
  bell->ring();
  thread.join();
}

void World::Deep::work() {
  web.serve();
  for (const bool zone : {false, true})
    while (std::unique_ptr<TcpLink> link = (zone ? zonePort : worldPort).accept())
      lines.push_back(std::make_shared<Line>(std::move(link), FrameReader(1 << 20), zone));
  for (const std::shared_ptr<Line>& line : std::vector(lines))
    if (!listen(line)) lose(line);
  deliver();
  if (tick == std::floor(wallTime())) return;
  tick = std::floor(wallTime());
  runTimers();
  loseSleepers();
  if (++ticks % 5 == 0) saves.settle();
}

// Returns how many seconds the thread can sleep if nothing rings its bell.
double World::Deep::rest() const {
  double next = std::floor(wallTime()) + 1 - wallTime();
  for (const Parcel& parcel : parcels) next = std::min(next, parcel.at - wallTime());
  return next;
}

// Makes a change as a transaction. False: it can't be saved, so nothing has changed.
bool World::Deep::happens(const std::function<void()>& change) {
  try {
    realm.transact(change);
    return true;
  } catch (const Unkept&) {
    return false;
  }
}

// --- connections

// Handles all that has arrived. False: the connection has ended.
bool World::Deep::listen(const std::shared_ptr<Line>& line) {
  std::vector<Json> messages;
  bool open = true;
  while (std::optional<TcpNews> news = line->link->next()) {
    if (news->kind == TcpNews::closed || news->kind == TcpNews::failed) open = false;
    if (news->kind != TcpNews::bytes) continue;
    line->heardAt = machineTime();
    line->askedAt = 0;
    try {
      line->reader.read(news->text, messages);
    } catch (const std::length_error&) {
      open = false;
    }
  }
  for (const Json& message : messages) guarded("world", [&] { hear(line, message); });
  return open;
}

// Whether the phone sleeps, which leaves its connection open. An idle game can be silent for two minutes, so the server asks it first.
bool World::Deep::sleeps(Line& line) {
  constexpr double silence = 60, patience = 30;
  const double now = machineTime();
  if (!line.uid || now < line.heardAt + silence) return false;
  if (line.askedAt) return now >= line.askedAt + patience;
  line.askedAt = now;
  realm.pushes.emplace_back(line.uid, Json{{"sigType", "api"}, {"api", "OnApp.onAppHold"}});
  sendPushes();
  return false;
}

void World::Deep::loseSleepers() {
  for (const std::shared_ptr<Line>& line : std::vector(lines))
    if (sleeps(*line)) lose(line);
}

void World::Deep::lose(const std::shared_ptr<Line>& line) {
  std::erase(lines, line);
  leave(*line);
}

void World::Deep::leave(Line& line) {
  const int uid = std::exchange(line.uid, 0);
  if (!uid || std::ranges::any_of(lines, [&](const auto& other) { return other->uid == uid; })) return;
  happens([&] { happen(realm, uid, "Main.away"); });
  sendPushes();
}

Json World::Deep::ownerOf(int uid) const {
  const auto player = realm.players.find(uid);
  const auto account = player == realm.players.end() ? realm.accounts.end() : realm.accounts.find(player->second.all["openid"].text());
  return account == realm.accounts.end() ? Json() : account->second;
}

// After a login on another device, the old one gets no more pushes. The last one makes it send a request, and the reply says why.
void World::Deep::leaveOldDevices() {
  for (const std::shared_ptr<Line>& line : std::vector(lines)) {
    if (!line->uid || ownerOf(line->uid)["session"] == line->session) continue;
    line->send(pushed({{"sigType", "api"}, {"api", "OnApp.onAppHold"}}));
    leave(*line);
  }
}

// Sends the replies that the lever "delay" has held back, when their time has come.
void World::Deep::deliver() {
  std::erase_if(parcels, [](const Parcel& parcel) {
    if (parcel.at > wallTime()) return false;
    if (const std::shared_ptr<Line> line = parcel.to.lock()) line->send(parcel.bytes);
    return true;
  });
}

// Whether a day has begun without the game noticing, as its connection was dead.
bool World::Deep::missesDay(int uid) const {
  const auto player = realm.players.find(uid);
  return player != realm.players.end() && player->second.all.has("dayTold") && player->second.all["dayTold"] != realm.today();
}

void World::Deep::hear(const std::shared_ptr<Line>& line, const Json& message) {
  const Request request = requestFrom(message, scrambling);
  const Json reply = answers->answer(request, line->zone);
  // Pushes for a player go only to connections that have proved their session. Only then a reply has one of these keys.
  if (line->zone && (reply.has("serverTime") || reply.has("otherTables"))) {
    const bool isBack = !std::exchange(line->uid, as<int>(request.parameters["uid"]));
    line->session = ownerOf(line->uid)["session"].text();
    if (isBack && missesDay(line->uid)) realm.pushes.emplace_back(line->uid, Json{{"sigType", "api"}, {"api", "Main.turn"}});
    if (!isChosen) latest = line->uid;
  }
  if (mishaps.dropped > 0) --mishaps.dropped;
  else if (!reply.isNull()) {
    const Json envelope{{"0", 8}, {"1", reply}, {"SIG", request.parameters["sig"]}};
    send(line, envelope);
    if (mishaps.doubled > 0) {
      --mishaps.doubled;
      send(line, envelope);
    }
  }
  sendPushes();
}

void World::Deep::send(const std::shared_ptr<Line>& line, const Json& message) {
  if (mishaps.delayed > 0) {
    --mishaps.delayed;
    parcels.push_back({wallTime() + mishaps.delay, line, framed(message.dump())});
  } else line->send(framed(message.dump()));
}

// Whether the player has created a lord. Before that, the game gets no pushes that go to everybody.
bool World::Deep::hasLord(int uid) const {
  const auto player = realm.players.find(uid);
  return player != realm.players.end() && player->second.all["user"].size();
}

// Call this after the reply: the game then knows the records that the pushes are about.
void World::Deep::sendPushes() {
  for (const auto& [uid, content] : std::exchange(realm.pushes, {})) {
    const std::string frame = pushed(content);
    for (const std::shared_ptr<Line>& line : lines)
      if (line->uid && (line->uid == uid || (uid <= 0 && line->uid != -uid && hasLord(line->uid)))) line->send(frame);
  }
}

void World::Deep::runTimers() {
  for (bool isBehind = true; isBehind && happens([&] { isBehind = catchUp(realm); });) {}
  sendPushes();
}

// Prepares the realm at each start: names a new one, adds missing bots, and restores players whose `user` record was lost.
void World::Deep::settle() {
  if (!realm.shared.has("opened")) realm.shared.set("opened", realm.today());
  if (!realm.shared.has("name")) {  // games know the realm by this, whatever its address is
    realm.shared.set("name", hex(randomBytes(16)));
    realm.shared.set("isOlder", !realm.accounts.empty());
  }
  for (const Json& bot : realm.chronicle.table("bots")->items())
    if (const int uid = as<int>(bot["id"]); !realm.players.contains(uid)) happen(realm, uid, "Bot.begin", bot);
  for (const auto& [uid, player] : realm.players)
    if (player.all["user_pet"].size() && !player.all["user"].size()) happen(realm, uid, "Main.recall");
  happen(realm, 0, "Realm.start");
  realm.pushes.clear();
}

// --- the web services

// Returns why nobody can play with the packed files, or "". They may have been packed again since the server started, or by somebody else.
std::string World::Deep::unfit() const {
  if (options.bundles.empty()) return "";
  const auto packed = [&](const char* name) {
    const std::string file = options.bundles + name;
    return isFile(file) ? readFile(file) : "";
  };
  const std::string tables = packed("/tables.txt"), maker = base64(makerOf(versionIn(packed("/Android/version.txt"))));
  if (tables.empty() || maker.empty()) return "What the game fetches isn't packed, or only in part. Type build/play/pack";
  if (tables != text(realm.chronicle.sum()))
    return "The packed tables are others than the realm's, and players would read other prices than they pay. "
           "Type ninja -C build/play world pack && build/play/pack, and start it again";
  const std::string known = options.saves + "/makers";
  if (!options.hosted || options.saves.empty() || onceWritten(known, maker) == maker) return "";
  return "The files bear another makers' key than before, and players would be asked about it. Type build/play/pack where " +
         ownMakersKey() + " is the old one. If that is lost, delete " + known;
}

void World::Deep::serveWeb() {
  const auto json = [](const Json& reply) { return page(reply.dump()); };
  web.on("/quillan2/gm/editor/firstApp.php", [this, json](const HttpCall&) {
    if (!mishaps.closed.empty()) return json({{"code", "1"}, {"msg", mishaps.closed}});
    return json({{"code", "0"},
                 {"accountChg", "1"},
                 {"loadTxt", "1"},
                 {"realm", realm.shared["name"]},
                 {"isOlder", realm.shared["isOlder"]},
                 {"worldPort", worldPort.port()}});
  });
  web.on("/quillan2/cdn/GG.php", [this, json](const HttpCall& call) {
    const std::string unfit = this->unfit();
    if (std::exchange(toldUnfit, unfit) != unfit && !unfit.empty()) logWarning("world: nobody can enter. " + unfit);
    // Unfit files are reported first. If they were packed for a newer version while this server runs, whyShutOut() would tell that
    // version's players to install the old one.
    const std::string why = unfit.empty() ? whyShutOut(realm, call["version"], Json(call["lang"]))
                                          : realm.say(options.hosted ? "World/unfit" : "World/unfitHere", Json(call["lang"]));
    if (!why.empty()) return json({{"code", 0}, {"tipUp", 2}, {"content", why}});
    return json({{"code", 0}, {"url", web.url("/bundles/")}, {"tipUp", 0}});
  });
  web.on("/auth/amfphp/Services/Orvel.php", [this, json](const HttpCall& call) {
    const HttpAnswer answer = keeping([&] { return json(answerAccount(realm, call)); });
    leaveOldDevices();
    return answer;
  });
  web.on("/agreement.html", [this](const HttpCall&) {
    return page("<!doctype html><meta charset=utf-8><p>" + replaced(realm.say("World/agreement", realm.shared["lang"]), "\n", "<p>"),
                "text/html");
  });
  web.on("/quillan2/payment/GenOrder.php", [this](const HttpCall& call) { return keeping([&] { return order(call); }); });
  web.on("/quillan2/payment/GenAd.php", [this](const HttpCall& call) { return keeping([&] { return adOrder(call); }); });
  for (const char* path : {"/quillan2/cdn/Log.php", "/quillan2/recordx/PointLog.php", "/quillan2/payment/GetRemoteNotification.php"})
    web.on(path, [this, path, json](const HttpCall& call) {
      realm.note(std::string(path) + " " + call.body.substr(0, 200));
      return json(Json::members({}));
    });
  if (!options.bundles.empty()) web.folder("/bundles/", options.bundles);
}

// Returns the answer when its changes are saved. Otherwise it returns an error that has the keys of each web service.
HttpAnswer World::Deep::keeping(const std::function<HttpAnswer()>& answer) {
  HttpAnswer given;
  if (happens([&] { given = answer(); })) return given;
  const std::string why = realm.say("World/unkept", realm.shared["lang"]);
  constexpr int isBeingRepaired = 1016;  // a code of the account service
  given = page(Json{{"err", why}, {"msg", why}, {"code", isBeingRepaired}, {"err_code", 1}}.dump());
  given.status = 503;
  return given;
}

// Notes an order when a purchase begins, and marks it as paid when the store says so.
HttpAnswer World::Deep::order(const HttpCall& call) {
  if (const std::string paid(call["paid"]); !paid.empty()) {  // the store reports a payment
    for (auto& [uid, player] : realm.players)
      if (Json order = player.record(realm.records, "orders", paid); !order.isNull()) {
        order.set("paid", 1);
        if (order["session"] != ownerOf(uid)["worldSession"].text())  // ordered on another device: the current one fetches it
          realm.pushes.emplace_back(uid, Json{{"sigType", "api"}, {"api", "Main.afterLogin"}});
        return page("{}");
      }
    return page(R"({"err":"order","msg":"order"})");
  }
  const auto player = realm.players.find(as<int>(Json(call["uid"])));
  const Json account = player == realm.players.end() ? Json() : ownerOf(player->first);
  if (!isKey(account, "worldSession", call["sessionkey"])) {
    const std::string why = realm.say("World/session", player == realm.players.end() ? Json() : player->second.all["lang"]);
    return page(Json{{"err", "session"}, {"msg", why}}.dump());
  }
  try {
    Turn(realm, player->second, account, {{"lang", player->second.all["lang"]}}).run("Recharge.order", {{"wanted", call["fpid"]}});
  } catch (const Refusal& refusal) {
    return page(Json{{"err", "order"}, {"msg", refusal.reply["user_tip"]}}.dump());
  }
  const std::string id = text(realm.nextId());
  Json order = player->second.add(realm.records, "orders", 0);
  for (const auto& [field, value] : order.members()) order.set(field, call[field]);
  order.set("id", id);
  order.set("paid", 0);
  order.set("session", account["worldSession"]);
  return page(Json{{"id", id}}.dump());
}

// Notes an order when an advertisement begins. It is good for one reward, and gives nothing by itself.
HttpAnswer World::Deep::adOrder(const HttpCall& call) {
  const auto player = realm.players.find(as<int>(Json(call["uid"])));
  if (player == realm.players.end()) return page(R"({"err_code":1})");
  const std::string id = text(realm.nextId());
  Json order = player->second.add(realm.records, "ad_orders", 0);
  order.set("id", id);
  order.set("extra", call["ad_extra"]);
  return page(Json{{"id", id}}.dump());
}

// --- levers

std::string World::Deep::lever(const std::string& word, const std::string& rest) {
  const std::vector<std::string> words = split(rest, ' ');
  const auto number = [&](size_t index, double value) {
    if (const size_t most = word == "delay" ? 2 : 1; words.size() > most)
      throw std::runtime_error(
          format("{0} takes {1}: \"{2}\" isn't understood here", word, most == 1 ? "one number" : "two numbers", words[most]));
    if (index < words.size() && !read(Json(words[index]), value)) throw std::runtime_error(words[index] + " is no number");
    return value;
  };
  if (word == "time") {
    realm.ahead += int64_t(number(0, 0));
    runTimers();
  } else if (word == "delay") {
    mishaps.delay = number(0, 1);
    mishaps.delayed = int(number(1, 1));
  } else if (word == "drop") mishaps.dropped = int(number(0, 1));
  else if (word == "duplicate") mishaps.doubled = int(number(0, 1));
  else if (word == "error") answers->failNext(rest.empty() ? realm.say("World/broken", realm.shared["lang"]) : rest, !rest.empty());
  else if (word == "busy") answers->failFirst(rest);
  else if (word == "maintenance") mishaps.closed = rest;
  else if (word == "missing") web.missing = rest;
  else if (word == "changed") web.instead = rest.empty() ? std::map<std::string, std::string>() : nextVersion(options.bundles, rest);
  else if (word == "seed") realm.chance.seed(unsigned(number(0, 0)));
  else if (word == "close") {
    for (const std::shared_ptr<Line>& line : std::vector(lines)) lose(line);
  } else if (word == "silent") {
    for (const std::shared_ptr<Line>& line : lines)
      if (line->uid == latest) (line->askedAt ? line->askedAt : line->heardAt) -= number(0, 60);
    loseSleepers();
  } else if (word == "log") return join(std::exchange(realm.notes, {}), "\n");
  else if (word == "deeds") return join(answers->takeDeeds(int(number(0, latest))), "\n");
  else if (word == "player") return choose(rest);
  else if (word == "code") return codeFor(realm, realm.players.at(called(rest)).all["openid"].text());
  else return runLine(word, rest);
  return "ok";
}

// Finds a player by name or number. Names come first, as a player can be called by another's number.
int World::Deep::called(const std::string& who) const {
  std::vector<int> all;
  std::vector<std::string> told;
  for (const auto& [uid, player] : realm.players)
    if (const Json user = player.all["user"]; user.size() && sameName(user["name"].text(), who)) {
      const auto account = realm.accounts.find(player.all["openid"].text());
      if (options.hosted && account == realm.accounts.end()) continue;  // a bot
      const std::string plays = account == realm.accounts.end() ? "nobody" : account->second["name"].text();
      all.push_back(uid);
      told.push_back(format("{0} ({1}, here {2} hours ago)", uid, plays, (realm.now() - as<int64_t>(user["timeLogin"])) / 3600));
    }
  if (options.hosted && all.size() > 1) throw std::runtime_error(join(told, ", ") + " are called " + who + ": type a number");
  const int uid = all.empty() ? as<int>(Json(who)) : all[0];
  if (!realm.players.contains(uid)) throw std::runtime_error("no lord is called " + who);
  return uid;
}

std::string World::Deep::choose(const std::string& who) {
  latest = called(who);
  isChosen = options.hosted;
  return isChosen ? realm.players.at(latest).all["user"]["name"].text() + ", " + text(latest) : "ok";
}

// Runs a line of a rule, or one of the levers try, leaves, balance, give and get.
std::string World::Deep::runLine(const std::string& word, const std::string& rest) {
  if (!realm.players.contains(latest)) throw std::runtime_error("nobody has played yet");
  std::string answer = "ok";
  if (word == "try") return tried(realm, latest, rest);
  if (word == "leaves") return leaves(realm, latest, rest);
  if (word == "balance") return balance(realm, latest, counted[latest]);
  realm.transact([&] {
    Turn turn(realm, realm.touch(latest), {}, {{"lang", realm.shared["lang"]}});
    if (word == "give") turn.grant(rest);
    else if (word == "get") {
      Step reply;
      reply.verb = "reply";
      reply.source = word + " " + rest;
      reply.fields = {{"value", parseTerm(rest)}};
      turn.runLine(reply);
      answer = turn.reply["value"].dump();
    } else turn.runLine(parseStep(word + " " + rest));
  });
  if (word != "get") balance(realm, latest, counted[latest]);
  sendPushes();
  return answer;
}

// --- World

World::World() = default;
World::~World() = default;
void World::start(WorldOptions options) {
  const Ref<GlobalData> settings = GlobalData::I();  // used for options that are empty
  if (options.signingKey.empty()) options.signingKey = settings->k4signP;
  if (options.token.empty()) {
    options.token = settings->token;
    options.publicKey = settings->publicKey;
  }
  deep.reset();
  deep = std::make_unique<Deep>(std::move(options));
}
void World::stop() { deep.reset(); }
std::string World::url(std::string_view path) const { return deep->web.url(path); }
int World::worldPort() const { return deep->worldPort.port(); }
int World::zonePort() const { return deep->zonePort.port(); }
size_t World::accounts() const {
  const std::lock_guard hold(deep->lock);
  return deep->realm.accounts.size();
}

bool World::isOpen() const { return bool(deep); }
bool World::answersAtOnce() const {
  const std::lock_guard hold(deep->lock);
  return deep->mishaps.delayed <= 0 && deep->mishaps.dropped <= 0 && deep->parcels.empty();
}

bool World::isQuiet(int uid, int64_t bytesReceived) const {
  const std::lock_guard hold(deep->lock);
  if (deep->tick != std::floor(wallTime())) return false;
  const auto isTheirs = [&](const auto& line) { return line->uid == uid; };
  return std::ranges::none_of(deep->lines, isTheirs) || std::ranges::any_of(deep->lines, [&](const auto& line) {
           return (isTheirs(line) || !line->uid) && line->bytesSent == bytesReceived;
         });
}

std::string World::command(std::string_view line) {
  if (!deep) throw std::runtime_error("the server is elsewhere and takes no commands");
  const std::lock_guard hold(deep->lock);
  deep->bell->ring();  // the lever may leave something to deliver
  const std::string word(line.substr(0, line.find(' ')));
  try {
    return deep->lever(word, std::string(trimmed(line.substr(word.size()))));
  } catch (const Refusal& refusal) {
    throw std::runtime_error(refusal.reply.has("user_tip") ? refusal.reply["user_tip"].text() : refusal.reply.dump());
  } catch (const Fault& fault) {
    throw std::runtime_error(withPlace(fault));
  }
}

bool World::changesRecords(std::string_view line) {
  constexpr std::string_view words[] = {"give", "grant", "pay", "set", "add", "delete", "call", "time", "hasten"};
  return std::ranges::count(words, line.substr(0, line.find(' ')));
}
