#include "world/clock.h"

#include <algorithm>
#include <set>

#include "engine/core/log.h"

namespace world {

Timers::Timers(Turn& turn) : turn(turn) {
  Json holder = turn.player.uid ? turn.player.all : turn.realm.shared;
  if (!holder["later"].isArray()) holder.set("later", Json::list());
  all = holder["later"];
}

int Timers::placeOf(const std::string& name) const {
  for (int i = 0; i < int(all.size()) && !name.empty(); ++i)
    if (all[i]["name"] == name) return i;
  return -1;
}

void Timers::start(const std::string& rule, const std::string& name, int64_t seconds, const Json& with) {
  cancel(name);
  all.add({{"at", turn.realm.now() + seconds}, {"in", seconds}, {"rule", rule}, {"name", name}, {"with", with.copy()}});
}

void Timers::hasten(const std::string& name, int64_t seconds) {
  Json timer = all[placeOf(name)];
  if (timer.isNull()) return;
  timer.set("at", as<int64_t>(timer["at"]) - seconds);
  if (left(name) > 0) return;
  cancel(name);
  turn.run(timer["rule"].str(), timer["with"]);
}

void Timers::cancel(const std::string& name) {
  if (const int place = placeOf(name); place >= 0) all.remove(place);
}

int64_t Timers::left(const std::string& name) const {
  return std::max<int64_t>(0, as<int64_t>(all[placeOf(name)]["at"]) - turn.realm.now());
}

static const Function timeLeft{"left", 1, [](Turn& turn, Given given) { return Json(Timers(turn).left(given[0].text())); }};

void happen(Realm& realm, int uid, std::string_view rule, const Json& with) {
  const OwnDice dice(realm.chance, rule);
  try {
    realm.transact([&] {
      Player nobody;
      Turn turn(realm, uid ? realm.touch(uid) : nobody, {}, {{"lang", realm.shared["lang"]}});
      if (!uid || Turn::hasParts(rule)) turn.moment = rule;
      turn.run(rule, with);
    });
  } catch (const Refusal&) {  // the rule found that there is nothing to do
  } catch (const std::exception& error) {
    logError("world: " + std::string(rule) + ": " + withPlace(error));
  }
}

// --- days

// Corrects times that were noted while the machine's clock was days ahead: none stays further ahead than its field allows. If a field
// allows only the past, the start of a later day becomes the start of today.
static void bringBack(const Realm& realm, Json record, const Json& moments) {
  for (const auto& [field, most] : moments.members()) {
    const int64_t moment = as<int64_t>(record[field]), latest = realm.now() + as<int64_t>(most);
    if (moment > latest) record.set(field, most == 0 && dayBegins(dayOf(moment)) == moment ? dayBegins(dayOf(realm.now())) : latest);
  }
}

static void bringBackAll(const Realm& realm, Json tables, bool shared) {
  for (const auto& [table, kind] : realm.records) {
    if (kind.shared != shared || !kind.moments.size() || !tables.has(table)) continue;
    const Json held = tables[table];
    for (const Json& record : held.isArray() ? held.items() : std::vector{held}) bringBack(realm, record, kind.moments);
  }
  for (const Json& timer : tables["later"].items()) bringBack(realm, timer, {{"at", timer["in"]}});
}

static void noteTime(Realm& realm) {
  constexpr int64_t often = 60;
  const int64_t now = realm.now(), seen = as<int64_t>(realm.shared["clock"]);
  // The time is saved once a minute, but a new day immediately, so that it begins only once.
  if (now >= seen && now < seen + often && dayOf(now) == dayOf(seen)) return;
  realm.transact([&] {
    realm.shared.set("clock", now);
    if (now > seen) return;
    bringBackAll(realm, realm.shared, true);
    if (as<int64_t>(realm.shared["day"]) > now) realm.beginDay(realm.begun(dayOf(now)), dayOf(now));
    if (as<int64_t>(realm.shared["week"]) > now) realm.shared.set("week", realm.monday());
    for (const auto& [uid, player] : realm.players) bringBackAll(realm, realm.touch(uid).all, false);
  });
}

// Notes in the document when the current week began. True: an earlier week was noted there.
static bool turned(Json document, const char* field, int64_t now) {
  const int64_t before = as<int64_t>(document[field], now);
  document.set(field, now);
  return before < now;
}

namespace {

// The next thing to run: a midnight, or a timer of a player or of the realm (uid 0).
struct Due {
  int64_t at;
  int uid = 0, place = 0;
  Json timers = {};  // null: a midnight
};

}  // namespace

static Due nextDue(const Realm& realm) {
  Due next{dayBegins(realm.dateOf(as<int64_t>(realm.shared["day"])) + 1)};
  const auto look = [&](int uid, const Json& timers) {
    for (int i = 0; i < int(timers.size()); ++i)
      if (const int64_t at = as<int64_t>(timers[i]["at"]); at < next.at) next = {at, uid, i, timers};
  };
  look(0, realm.shared["later"]);
  for (const auto& [uid, player] : realm.players) look(uid, player.all["later"]);
  return next;
}

static void turnDay(Realm& realm) {
  const int64_t date = realm.date(), before = as<int64_t>(realm.shared["day"]);
  realm.beginDay(std::max(dayBegins(date), before + 1), date);  // after a change of time zone, two days can begin at the same moment
  happen(realm, 0, "Realm.newDay");
  if (turned(realm.shared, "week", realm.monday())) happen(realm, 0, "Realm.newWeek");
  happen(realm, 0, "Bot.newDay");
}

// Removes pushes that repeat an earlier one, as every missed day may send the same.
static void tellOnce(Realm& realm, size_t known) {
  auto& pushes = realm.pushes;
  for (size_t i = known; i < pushes.size();) {
    const auto isSame = [&](const auto& other) { return other.first == pushes[i].first && alike(other.second, pushes[i].second); };
    if (std::any_of(pushes.begin(), pushes.begin() + int(i), isSame)) pushes.erase(pushes.begin() + int(i));
    else ++i;
  }
}

bool catchUp(Realm& realm) {
  noteTime(realm);
  const int64_t present = realm.now();
  if (!realm.shared.has("midnights")) {  // a new realm, or an older one that hasn't noted dates
    const int64_t opened = as<int64_t>(realm.shared["opened"]), today = as<int64_t>(realm.shared["day"], realm.today());
    const int64_t monday = as<int64_t>(realm.shared["week"], realm.monday());
    for (const int64_t midnight : {std::min(opened, monday), std::max(opened, monday), today})
      realm.beginDay(midnight, likelyDateOf(midnight));
    realm.shared.set("week", monday);
  }
  // Only the last year is made up for: if the clock was once wrong, decades may be missing.
  if (const int64_t yearAgo = dayBegins(dayOf(present) - 366); as<int64_t>(realm.shared["day"]) < yearAgo)
    realm.beginDay(yearAgo, dayOf(present) - 366);
  std::set<std::string> ran;
  bool isMidnight = false;
  for (Due next = nextDue(realm); next.at <= present && !isMidnight; next = nextDue(realm)) {
    const size_t pushed = realm.pushes.size();
    Json timer = next.timers[next.place];
    isMidnight = timer.isNull();
    if (!isMidnight && !ran.insert(text(next.uid) + timer["rule"].str() + " " + timer["name"].str()).second) {
      timer.set("at", present + 1);  // it has started itself again: missed runs of such a timer aren't made up for
      continue;
    }
    realm.lived = next.at;
    if (isMidnight) turnDay(realm);
    else {
      next.timers.remove(next.place);
      happen(realm, next.uid, timer["rule"].str(), timer["with"]);
    }
    realm.lived = 0;
    tellOnce(realm, pushed);
  }
  return isMidnight;
}

void catchUpPlayer(Realm& realm, int uid) {
  const Json all = realm.players.at(uid).all;
  if (!all["user"].size()) return;
  if (as<int64_t>(all["user"]["actionDay"]) < realm.today()) {
    happen(realm, uid, "Main.newDay");
    Json(all["user"]).set("actionDay", realm.today());  // even if a part has failed: no day begins twice for a player
  }
  if (turned(all, "week", realm.monday())) happen(realm, uid, "Main.newWeek");
}

}  // namespace world
