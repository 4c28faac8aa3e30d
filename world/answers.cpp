/*
 * Turns a request of the game into its reply. answer() opens a transaction and calls answerTo(),
 * which checks the signature, the session and the tables, and gives a repeated request its old
 * reply; a new one goes on to play(). That brings the world up to the present, runs the rule in a
 * transaction of its own, and adds the player's changed records. The member `told` leads back from
 * play() to answer(), which clears that player's news only after the outer transaction has
 * succeeded.
 */
#include "world/answers.h"

#include <algorithm>
#include <cmath>

#include "engine/core/log.h"
#include "engine/io/device.h"
#include "net/ports.h"
#include "net/signature.h"
#include "world/accounts.h"
#include "world/clock.h"
#include "world/reds.h"
#include "world/trying.h"

namespace world {

// Whether the game sends this request by itself, at moments that no tour can know.
static bool isAutomatic(const Request& request) {
  constexpr std::string_view names[] = {"OnApp.onAppHold", "Main.turn", "Action.renew", "TipModule.getData",
                                        "Ride.hatchEnd",   "W.P",       "W.A",          "W.B"};
  return request.parameters.has("no_callback") || request.parameters.has("checkRed") || std::ranges::count(names, request.name);
}

// Whether the reply is a refusal. The game reads only its reason, so changed records wait for the next reply.
static bool isRefusal(const Json& reply) {
  constexpr std::string_view keys[] = {"err", "err1", "user_tip", "otherTables", "syserr"};
  return std::ranges::any_of(keys, [&](std::string_view key) { return reply.has(key); });
}

static bool isWalking(const Request& request) { return request.name.starts_with("W."); }

static bool isPart(const Json& value) {
  // True for a value that is held as a real number, even a whole one, and for others whose number
  // has a fraction: 1.5 differs from its floor, 1.
  const double number = numberIn(value);
  return value.kind() == Json::real || number != std::floor(number);
}

// Whether a changed record has a fraction where the game reads a whole number.
static bool keepsParts(Realm& realm, int uid) {
  for (const std::string& table : realm.newsOf(uid)) {
    const auto kind = realm.records.find(table);
    if (kind == realm.records.end() || kind->second.silent) continue;
    const Json held = realm.players.at(uid).all[table];
    for (const Json& record : held.isArray() ? held.items() : std::vector{held})
      for (const auto& [field, value] : record.members())
        if (isPart(value) && misfit(value, kind->second.made[field], field).size()) return true;
  }
  return false;
}

std::string whyShutOut(const Realm& realm, const std::string& version, const Json& language) {
  const std::string own = device().version();
  return version == own ? "" : format(realm.say("World/otherVersion", language), version, own);
}

Answers::Answers(Realm& realm, Json examples, std::string signingKey)
    : realm(realm), examples(std::move(examples)), signingKey(std::move(signingKey)) {}

std::vector<std::string> Answers::takeDeeds(int uid) {
  // deeds[uid] creates the entry if there is none, and play() takes notes only for players with an
  // entry. So the first call returns nothing and begins the notes.
  if (uid) return std::exchange(deeds[uid], {});
  deeds.clear();
  return {};
}

Json Answers::answer(const Request& request, bool zone) {
  Json reply;
  told = 0;
  try {
    realm.transact([&] { reply = answerTo(request, zone); });
    // Comes after the transaction: if that fails, the news stays for a later reply. A refusal
    // leaves `told` at 0, so its news stays as well.
    if (told) realm.newsOf(told).clear();
  } catch (const Unkept&) {
    // The reply may tell of changes that weren't kept, so it is thrown away.
    reply = Json::members({});
    if (!isAutomatic(request)) reply.set("err", realm.say("World/unkept", request.parameters["lang"]));
  }
  return reply;
}

Json Answers::answerTo(const Request& request, bool zone) {
  const Json& asked = request.parameters;
  realm.shared.set("lang", asked["lang"]);
  realm.note(request.name);
  if (signP(asked, signingKey) != asked["signP"].text()) return {{"err", realm.say("World/signature", asked["lang"])}};

  const Json account = accountOf(realm, asked);
  const auto found = realm.players.find(as<int>(asked["uid"]));
  // A valid session isn't enough: the account's entry for this zone has to name the very player
  // that `uid` asks for.
  const bool isTheirs = found != realm.players.end() && account["zones"][asked["zoneid"].text()] == found->first;
  if (account.isNull() || (zone && !isTheirs))
    return asked.has("no_callback") ? Json() : Json{{"syserr", realm.say("World/session", asked["lang"])}};
  if (const int tables = as<int>(asked["tables"]); tables && tables != realm.chronicle.sum()) {
    if (asked.has("no_callback")) return {};
    // "otherTables" makes the game restart. That helps only a game of the server's version, and game 1.1.0 doesn't know the key. So other
    // versions get a text.
    const std::string why = whyShutOut(realm, asked["clientVersion"].text(), asked["lang"]);
    if (why.empty()) return {{"otherTables", 1}};
    return isAutomatic(request) ? Json::members({}) : Json{{"err", why}};
  }
  if (!failure.empty() && !(failsPlayer && isAutomatic(request))) return {{"err", std::exchange(failure, "")}};
  // The order matters: insert() comes last, so a request that the game sends by itself isn't noted
  // as refused.
  if (!firstFailure.empty() && !isAutomatic(request) && failed.insert(request.name).second) return {{"err", firstFailure}};

  // If a reply was lost, the same request comes again. It gets the same reply, and does nothing.
  const std::string sig = asked["sig"].text();
  if (!zone) {
    const std::string openid = account["openid"].text();
    // Outside a zone only the last request of each open id is remembered; another `sig` replaces
    // it.
    if (outside[openid][0] != sig) outside.set(openid, Json::list({sig, play(0, account, request)}));
    return outside[openid][1];
  }
  Player& player = found->second;
  const int tongue = as<int>(asked["lang"], 2);  // the player's language, saved for letters and timers
  // -1 stands for a language that isn't saved yet, so the first request saves it; later ones write
  // only a change.
  if (as<int>(player.all["lang"], -1) != tongue) player.all.set("lang", tongue);
  for (const Json& old : player.all["replies"].items()) {
    if (old[0] != sig) continue;
    const Json reply = Json::parse(old[1].str());
    player.toldAgain(realm.records, realm.newsOf(player.uid), reply);
    return reply;
  }
  const Json reply = play(player.uid, account, request);
  if (asked.has("no_callback")) return reply;  // the game never repeats these requests, so their replies aren't kept
  if (!player.all["replies"].isArray()) player.all.set("replies", Json::list());
  Json replies = player.all["replies"];
  replies.add(Json::list({sig, reply.dump()}));
  // With the 21st reply the oldest goes, so a repeated request is recognized among the last 20.
  if (replies.size() > 20) replies.remove(0);
  return reply;
}

Json Answers::play(int uid, const Json& account, const Request& request) {
  // Repeats until catchUp() has nothing left to do, so that the rule finds the world as it is now.
  while (catchUp(realm)) {}
  if (uid) catchUpPlayer(realm, uid);
  if (const auto noted = deeds.find(uid); noted != deeds.end() && !isAutomatic(request))
    if (const std::string change = surely(realm, uid, account, request); !change.empty())
      noted->second.push_back(request.name + ": " + change);
  Json reply;
  bool login = false;
  const OwnDice dice(realm.chance, request.name);
  try {
    // The exceptions are caught outside this transaction but inside that of answer(). So a refusal
    // or an error ends only the rule, and the request still gets a reply with the server's time.
    realm.transact([&] {
      Player nobody;
      Turn turn(realm, uid ? realm.touch(uid) : nobody, account, request.parameters);
      if (!turn.run(request.name)) logError("world: nothing answers " + request.name);
      const auto asksForPart = [](const Json::Pair& parameter) { return parameter.first != "clientVersion" && isPart(parameter.second); };
      // Refuses a request if two things come together: a parameter has a fraction, such as 0.5,
      // and a changed record now holds one where the game reads a whole number. clientVersion is
      // left out, as a version can look like a fraction.
      if (uid && std::ranges::any_of(request.parameters.members(), asksForPart) && keepsParts(realm, uid)) turn.refuse("World/refused");
      // Taken before Main.answered runs on a Turn of its own, so what that puts into its own reply
      // isn't sent.
      reply = turn.reply.copy();
      login = turn.login;
      if (turn.player.all["user"].size() && !isWalking(request)) Turn(realm, turn.player, account, request.parameters).run("Main.answered");
    });
  } catch (const Refusal& refusal) {
    reply = refusal.reply.copy();
  } catch (const std::exception& error) {
    reply = {{"err", realm.say("World/broken", request.parameters["lang"])}};
    logError("world: " + request.name + ": " + withPlace(error));
  }
  reply.set("serverTime", realm.now());
  reply.set("dayZero", realm.today());
  reply.set("timezone", zoneHours(realm.now()));
  if (uid && !isRefusal(reply)) {
    // Sets `told` on the way, which lets answer() clear the news afterwards.
    realm.players.at(told = uid).tell(realm.records, realm.newsOf(uid), reply, login);
    const bool tellsAll = login || request.name == "Main.turn";  // an earlier reply with red dots may have been lost
    tellReds(realm.players.at(uid), reply, tellsAll);
    if (tellsAll) realm.players.at(uid).all.set("dayTold", realm.today());
  }
  check(request.name, reply);
  return reply;
}

// Logs what the game can't read in a reply, as it would look like a fault of the game.
void Answers::check(const std::string& request, const Json& reply) const {
  for (const auto& [key, value] : reply.members()) {
    const auto kind =
        std::ranges::find_if(realm.records, [&](const auto& kind) { return kind.first == key || kind.second.changes == key; });
    Json example = examples[request].has(key) ? examples[request][key] : examples[key];
    const bool isNamesake = examples[request].has(key) && !isReplyKey(key);  // a player card's "fight" is a number, not the record "fight"
    if (kind != realm.records.end() && !isNamesake) {
      // The example of a record is put together from `made` and `gone`. It is a copy, as the
      // fields set here mustn't get into the record's definition.
      example = kind->second.made.copy();
      for (const auto& [field, gone] : kind->second.gone.members()) example.set(field, gone);
      if (value.isArray()) example = Json::list({example});
      if (!isReplyKey(key))
        logError("world: nobody in the game takes " + key +
                 ": it needs a port whose PORT line has the key, or \"silent\" in content/world/records/");
    } else if (!examples[request].has(key) && !examples.has(key)) {
      logError("world: the reply to " + request + " carries " + key + ", of which content/world/replies/ has no example");
      continue;
    }
    if (const std::string wrong = misfit(value, example, key); !wrong.empty())
      logError("world: the reply to " + request + " doesn't fit: " + wrong);
  }
}

}  // namespace world
