/*
 * Keeps a player's tables and works out what a reply must say about them. Rules change `all`,
 * while `told` holds the tables as the game last received them; tell compares the two, adds the
 * differences to the reply and brings `told` up to date. toldAgain sets `told` back to an older
 * reply, so that the next tell sends the newer values once more. RecordKind steers this for each
 * table, and readRecordKinds checks these descriptions when they are read.
 */
#include "world/player.h"

#include <algorithm>
#include <stdexcept>

namespace world {

// A misspelt word, or a key or moment that names a field missing from "new", throws here, before a
// table can be used with it.
RecordKinds readRecordKinds(const Json& document) {
  const std::vector<std::string> words = split("key,new,gone,moments,changes,silent,shared,keeps,each");
  RecordKinds kinds;
  for (const auto& [table, about] : document.members()) {
    for (const auto& [word, value] : about.members())
      if (!std::ranges::count(words, word))
        throw std::runtime_error(format("world/records: {0} says \"{1}\": a table has only {2}", table, word, join(words, ", ")));
    if (const std::string key = about["key"].text(); !key.empty() && !about["new"].has(key))
      throw std::runtime_error(format("world/records: the key of {0} is \"{1}\", which isn't in \"new\"", table, key));
    for (const auto& [field, ahead] : about["moments"].members())
      if (!about["new"].has(field))
        throw std::runtime_error(format("world/records: {0} has no field \"{1}\", which its \"moments\" name", table, field));
    // The values follow the order of RecordKind's members. A shared table is made silent here, so
    // tell needs to check `silent` alone.
    kinds[table] = {about["key"].text(),
                    about["new"],
                    about["gone"],
                    about["moments"],
                    about["changes"].text(),
                    as<bool>(about["silent"]) || as<bool>(about["shared"]),
                    as<bool>(about["shared"]),
                    as<int>(about["keeps"]),
                    about.has("each") ? parseTerm(about["each"].text()) : Term()};
  }
  return kinds;
}

// Stops at the first misfit and names its path, such as "user.lv". Whole numbers fit an example
// that is int64 or real, but an int64 doesn't fit an int32 example. Each item of a list is held
// against the example's first item.
std::string misfit(const Json& value, const Json& example, const std::string& name) {
  if (example.isNull()) return "";
  std::string wrong;
  if (example.isObject() && value.isObject()) {
    for (const auto& [key, item] : value.members())
      if (wrong.empty())
        wrong = example.has(key) ? misfit(item, example[key], name + "." + key) : name + "." + key + " isn't read by the game";
    return wrong;
  }
  if (example.isArray() && value.isArray()) {
    for (const Json& item : value.items())
      if (wrong.empty()) wrong = misfit(item, example[0], name);
    return wrong;
  }
  const auto number = [](const Json& json) { return json.kind() == Json::int32 || json.kind() == Json::int64; };
  if (value.kind() == example.kind() || (number(value) && example.kind() == Json::int64) || (number(value) && example.kind() == Json::real))
    return "";
  return name + " is " + value.dump().substr(0, 60);
}

// Lists must agree in order, members needn't: with equal sizes, it is enough that each key of `a`
// is in `b` with a like value.
bool alike(const Json& a, const Json& b) {
  if (!a.isArray() && !a.isObject()) return a.same(b);
  if (a.kind() != b.kind() || a.size() != b.size()) return false;
  for (size_t i = 0; i < a.items().size(); ++i)
    if (!alike(a.items()[i], b.items()[i])) return false;
  for (const auto& [key, value] : a.members())
    if (const Json* other = b.find(key); !other || !alike(value, *other)) return false;
  return true;
}

static int placeOf(const Json& records, const std::string& key, const Json& value) {
  const std::string text = value.text();
  for (size_t i = 0; i < records.items().size(); ++i) {
    const Json& own = records.items()[i][key];
    if (own.kind() == value.kind() ? own.same(value) : own == text) return int(i);
  }
  return -1;
}

// With no values in `gone` the loop finds no difference, so the size at the end keeps every record
// from counting as deleted.
static bool isGone(const Json& record, const Json& gone) {
  for (const auto& [field, value] : gone.members())
    if (!alike(record[field], value)) return false;
  return gone.size();
}

Json Player::record(const RecordKinds& kinds, std::string_view table, const Json& key) const {
  const auto kind = kinds.find(table);
  return kind == kinds.end() ? Json() : all[table][placeOf(all[table], kind->second.key, key)];
}

// Throws if the table has no kind. The template is copied so that it stays as it was, and id and
// uid are filled in if it has these fields. A table without a key is replaced as a whole.
Json Player::add(const RecordKinds& kinds, const std::string& table, int id) {
  const RecordKind& kind = kinds.at(table);
  Json made = kind.made.copy();
  if (made.has("id")) made.set("id", id);
  if (made.has("uid")) made.set("uid", made["uid"].kind() == Json::string ? Json(text(uid)) : Json(uid));
  if (kind.key.empty()) {
    all.set(table, made);
    return made;
  }
  if (!all[table].isArray()) all.set(table, Json::list());
  Json records = all[table];
  records.add(made);
  return made;
}

// Compares whole records, not keys, and removes the first match alone. Nothing is written back to
// `all`, so this relies on `records` sharing its content.
void Player::remove(const std::string& table, const Json& record) {
  Json records = all[table];
  for (int i = 0; i < int(records.size()); ++i)
    if (alike(records[i], record)) return records.remove(i);
}

static Json changedFields(const Json& now, const Json& before) {
  Json changed = Json::members({});
  for (const auto& [field, value] : now.members())
    if (!alike(value, before[field])) changed.set(field, value.copy());
  return changed;
}

// Returns the changed records. Deleted ones have the values of RecordKind::gone.
static Json changedRecords(const Json& now, const Json& before, const RecordKind& kind) {
  Json changed = Json::list();
  for (int i = 0; i < int(now.size()); ++i) {
    const Json& record = now[i];
    // Records mostly keep their place, so the same index is tried before searching by key. A new
    // record is found in neither way and counts as changed.
    const bool inPlace = before[i][kind.key] == record[kind.key].text();
    if (!alike(record, inPlace ? before[i] : before[placeOf(before, kind.key, record[kind.key])])) changed.add(record.copy());
  }
  for (const Json& record : before.items()) {
    // Deletions are reported only for tables with `gone`. If that is {"num": 0}, a lost {"id": 7,
    // "num": 3} is sent as {"id": 7, "num": 0}.
    if (!kind.gone.size() || placeOf(now, kind.key, record[kind.key]) >= 0) continue;
    Json last = record.copy();
    for (const auto& [field, value] : kind.gone.members()) last.set(field, value);
    changed.add(last);
  }
  return changed;
}

void Player::tell(const RecordKinds& kinds, const Names& news, Json& reply, bool login) {
  for (const auto& [table, kind] : kinds) {
    // After a table was told once, its changes are sent only if `news` names it or the player logs
    // in.
    if (kind.silent || !all.has(table) || (!login && told.has(table) && !news.contains(table))) continue;
    Json now = all[table];
    const Json before = login ? Json() : told[table];
    if (kind.key.empty()) {
      const Json changed = changedFields(now, before);
      if (changed.size()) reply.set(login || kind.changes.empty() ? table : kind.changes, kind.changes.empty() ? now.copy() : changed);
    } else {
      // Goes backwards so that removing a record doesn't shift those still to be checked. It must
      // happen before the comparison, which then reports these records as deleted.
      for (int i = int(now.size()); i-- > 0;)
        if (isGone(now[i], kind.gone)) now.remove(i);
      const Json changed = changedRecords(now, before, kind);
      if (login || changed.size()) reply.set(table, changed);
    }
    // A copy, since later changes to `all` would otherwise show up in `told` as well and go
    // unnoticed.
    told.set(table, now.copy());
  }
}

// If `told` says 50 gold and the older reply said 30, `told` becomes 30 and the next tell sends 50
// again. The table joins `news` because tell would skip it otherwise. Records that `told` doesn't
// have are passed over.
void Player::toldAgain(const RecordKinds& kinds, Names& news, const Json& reply) {
  for (const auto& [table, kind] : kinds) {
    if (reply.has(table) || reply.has(kind.changes)) news.insert(table);
    for (const auto& [field, value] : reply[kind.changes].members()) Json(told[table]).set(field, value.copy());
    const Json records = told[table];
    for (const Json& record : reply[table].items())
      if (const int place = placeOf(records, kind.key, record[kind.key]); place >= 0)
        for (const auto& [field, value] : record.members()) Json(records[place]).set(field, value.copy());
  }
}

}  // namespace world
