/*
 * Runs each change to players, accounts and shared tables as a transaction, and counts days and
 * ids for them. A transaction fills one journal, from which the ledger finds the changed rows;
 * these are checked, handed to `keep`, and only then accepted. Players and accounts made on the
 * way leave a function in `newcomers` that removes them if the change fails. While a journal is
 * open, "now" is the moment the transaction began, and dates rest on the midnights noted in
 * `shared`.
 */
#include "world/realm.h"

#include <ranges>
#include <unordered_map>

#include "world/names.h"

namespace world {

void Realm::read(const std::string& content) {
  chronicle.read(content);
  rules.read(content + "/world/rules");
  records = readRecordKinds(readMerged(content + "/world/records"));
  given = {{"constants", readMerged(content + "/world/constants")}, {"zoneAddress", ""}, {"zonePort", 0}, {"web", ""}, {"start", Json()}};
  settleNames(*this);
}

// Throws if a rule has written a field that its table doesn't have, as the field's name must be wrong.
static void checkFields(const RecordKinds& kinds, const std::vector<Ledger::Row>& rows, const std::vector<Journal::Change>& changes) {
  // A change carries only its document, so its table is found by the address of the document's
  // members. Objects nested in a row have other addresses and aren't checked.
  std::unordered_map<const void*, const std::string*> tables;
  for (const Ledger::Row& row : rows)
    if (row.value && row.value->isObject() && kinds.contains(row.table->name)) tables[&row.value->members()] = &row.table->name;
  for (const Journal::Change& change : changes) {
    if (change.kind != Journal::Change::added || change.name.empty()) continue;
    const auto table = tables.find(&change.document.members());
    if (table == tables.end()) continue;
    const RecordKind& kind = kinds.at(*table->second);
    if (!kind.made.has(change.name) && !kind.gone.has(change.name))
      throw std::runtime_error(*table->second + " has no field \"" + change.name + "\"");
  }
}

void Realm::transact(const std::function<void()>& change) {
  const bool isOutermost = !journal;
  if (isOutermost) {
    moment = wallTime();
    journal.emplace();
  }
  // A nested call writes to the outermost one's journal. These marks let its failure undo just its
  // own part, while what came before stays.
  const size_t changes = journal->changes().size(), pushed = pushes.size(), came = newcomers.size();
  try {
    // `begin` runs inside the transaction and `hasBegun` is set only after success, so if this one
    // fails, the next runs `begin` again.
    if (isOutermost && !hasBegun && begin) begin();
    change();
    if (isOutermost) {
      const std::vector<Ledger::Row>& rows = ledger.changed(journal->changes());
      checkFields(records, rows, journal->changes());
      if (keep && !rows.empty()) keep(rows);
      ledger.accept(journal->changes());
    }
  } catch (...) {
    journal->undo(changes);
    pushes.resize(pushed);
    for (; newcomers.size() > came; newcomers.pop_back()) newcomers.back()();
    if (isOutermost) journal.reset();
    throw;
  }
  if (isOutermost) {
    journal.reset();
    newcomers.clear();
    hasBegun = true;
  }
}

Player& Realm::touch(int uid) {
  const auto [place, isNew] = players.try_emplace(uid, uid);
  if (isNew) {
    const std::string name = "players/" + text(uid);
    ledger.open(name, place->second.all);
    // The table is closed before the player is erased, as the ledger was opened on the player's
    // own data.
    newcomers.push_back([this, uid, name] { ledger.close(name), players.erase(uid); });
  }
  return place->second;
}

Json Realm::makeAccount(const std::string& openid, Json account) {
  const std::string name = "accounts/" + openid;
  ledger.open(name, accounts[openid] = account);
  newcomers.push_back([this, openid, name] { ledger.close(name), accounts.erase(openid); });
  return account;
}

Ledger::Names& Realm::newsOf(int uid) {
  return ledger.newsOf(uid ? "players/" + text(uid) : "shared",
                       journal ? std::span(journal->changes()) : std::span<const Journal::Change>());
}

int64_t Realm::now() const { return lived ? lived : clock.at(double(ahead) + (journal ? moment : wallTime())); }

// If the clock falls back behind the last day that was begun, that day still counts as today.
int64_t Realm::date() const { return std::max(dayOf(now()), dateOf(as<int64_t>(shared["day"]))); }

// A day keeps the beginning that was noted, even if the machine has moved to another time zone.
int64_t Realm::begun(int64_t date) const {
  for (const Json& noted : std::views::reverse(shared["midnights"].items()))
    if (as<int64_t>(noted[1]) == date) return as<int64_t>(noted[0]);
  return dayBegins(date);
}

// A midnight that wasn't noted is counted from the nearest noted one of the same time zone.
int64_t Realm::dateOf(int64_t midnight) const {
  // A distance must be whole days, give or take an hour. A midnight 255600 seconds after a noted
  // one gives (255600 + 43200) / 86400 = 3 days and is 3600 short of them, which still passes. Two
  // hours off would be skipped as another time zone.
  constexpr int64_t day = 86400, summerTime = 3600;
  int64_t date = likelyDateOf(midnight), nearest = INT64_MAX;
  for (const Json& noted : std::views::reverse(shared["midnights"].items())) {
    if (nearest == 0) break;
    const int64_t later = midnight - as<int64_t>(noted[0]), distance = std::abs(later), days = (distance + day / 2) / day;
    if (distance >= nearest || std::abs(distance - days * day) > summerTime) continue;
    nearest = distance;
    date = as<int64_t>(noted[1]) + (later < 0 ? -days : days);
  }
  return date;
}

void Realm::beginDay(int64_t midnight, int64_t date) {
  constexpr int most = 60;
  shared.set("day", midnight);
  if (!shared["midnights"].isArray()) shared.set("midnights", Json::list());
  // `noted` shares its content with `shared`, so it isn't set again after the edits. Dates in it
  // only rise: beginning a day again replaces its entry.
  Json noted = shared["midnights"];
  while (noted.size() && as<int64_t>(noted[int(noted.size()) - 1][1]) >= date) noted.remove(int(noted.size()) - 1);
  noted.add(Json::list({midnight, date}));
  if (noted.size() > most) noted.remove(noted[0][0].same(shared["opened"]) ? 1 : 0);  // the first day stays, as seasons are counted from it
}

// Returns a new number, which no player or account has even if "last" is lost. Numbers up to 1000 are for bots.
int Realm::nextId() {
  // With "last" at 1000 and no players this gives 1001, or 1002 if there is an account "1001".
  int id = std::max({1000, as<int>(shared["last"]), players.empty() ? 0 : players.rbegin()->first}) + 1;
  while (accounts.contains(text(id))) ++id;
  shared.set("last", id);
  return id;
}

void Realm::note(std::string what) {
  if (notes.size() > 500) notes.erase(notes.begin(), notes.begin() + 100);
  notes.push_back(std::move(what));
}

}  // namespace world
