/*
 * Compares two states of a player's records, or of the shared ones, and words the differences so
 * that runs at different times can be compared. The realm's record kinds decide how: a table
 * without a key is one record, compared field by field, while one with a key has its records
 * matched by that key first. Both ways end in values(), which adds a phrase to the list found.
 * Timers are compared last. Ids, moments and the web address are left out or made relative, as
 * they differ between runs that do the same.
 */
#include "world/traces.h"

#include <algorithm>

#include "engine/io/hash.h"

namespace world {

namespace {

// A number counts as a moment if it is within 400 days of the realm's clock, read as seconds or as
// milliseconds. With the clock at 1700000000, both 1700000020 and 1700000020000 are moments, and 5
// is not.
bool isMoment(const Realm& realm, const Json& value) {
  constexpr int64_t farthest = 400 * 86400;
  const int64_t number = as<int64_t>(value);
  return std::abs(number - realm.now()) < farthest || std::abs(number / 1000 - realm.now()) < farthest;
}

// Ids are left out, as they depend on what was made before.
bool isId(std::string_view name) { return name == "id" || name == "ids" || name == "delId"; }

std::string worded(const Realm& realm, const Json& value) {
  std::vector<std::string> parts;
  for (const Json& item : value.items()) parts.push_back(worded(realm, item));
  for (const auto& [name, field] : value.members())
    if (!isId(name)) parts.push_back(name + " " + worded(realm, field));
  if (value.isArray()) return format("[{0}: {1}]", parts.size(), join(parts, "; "));
  if (value.isObject()) return "{" + join(parts, ", ") + "}";
  if (isMoment(realm, value)) {
    // Above twice the clock, the number must be milliseconds: 1700000020000 is more than
    // 3400000000, so it is divided by 1000 and gives "now +20".
    const int64_t number = as<int64_t>(value), ahead = (number > 2 * realm.now() ? number / 1000 : number) - realm.now();
    return ahead == 0 ? "now" : format("now {0}{1}", ahead < 0 ? "−" : "+", std::abs(ahead));
  }
  return replaced(replaced(value.text(), "\n", " "), realm.given["web"].text(), "/");  // the web address has another port each time
}

// Cuts a long text, and adds a checksum that shows any change of the rest.
std::string shortened(const std::string& text) {
  constexpr int longest = 200;
  return len16(text) <= longest ? text : format("{0}… {1}", cut16(text, 0, longest), crc32(text));
}

struct Comparison {
  const Realm& realm;
  std::vector<std::string> found = {};

  void values(const std::string& name, const Json& before, const Json& after) {
    if (before.same(after) || alike(before, after)) return;
    int64_t had = 0, has = 0;
    // Two plain numbers are shown by their difference, so 5 and then 3 gives "−2". Strings and
    // moments are shown by their new value, as a difference would say nothing.
    const bool isAmount = before.kind() != Json::string && after.kind() != Json::string && read(before, had) && read(after, has) &&
                          !isMoment(realm, before) && !isMoment(realm, after);
    found.push_back(isAmount ? format("{0} {1}{2}", name, has < had ? "−" : "+", std::abs(has - had))
                             : format("{0} = {1}", name, shortened(worded(realm, after))));
  }
  void fields(const std::string& record, const std::string& key, const Json& before, const Json& after) {
    // Goes through the newer record only, so a field that it no longer has isn't reported. The key
    // is skipped because named() has already put it into the record's name where it matters.
    for (const auto& [field, value] : after.members())
      if (field != key && field != "id" && field != "uid") values(record + "." + field, before[field], value);
  }
  void records(const std::string& table, const RecordKind& kind, const Json& before, const Json& after) {
    constexpr size_t many = 6;  // from so many new records on, only their number and a checksum are shown
    std::map<std::string, Json> old;
    for (const Json& record : before.items()) old[record[kind.key].text()] = record;
    const auto named = [&](const Json& record) {
      return kind.key == "id" || kind.key == "uid" ? table : format("{0}[{1}]", table, record[kind.key].text());
    };
    std::vector<Json> came;
    // extract() takes each matched record out of old, so what is left there after the loop has
    // been removed.
    for (const Json& record : after.items())
      if (const auto earlier = old.extract(record[kind.key].text())) fields(named(record), kind.key, earlier.mapped(), record);
      else came.push_back(record);
    if (!came.empty()) found.push_back(format("{0} +{1}", table, came.size()));
    // The checksum is made from worded() text, so other ids or a later clock don't change it.
    // Fewer records are compared with a new record of their kind, which shows just the fields that
    // differ from its defaults.
    if (came.size() >= many) found.back() += format(" ({0})", crc32(worded(realm, Json::list(came))));
    else
      for (const Json& record : came) fields(named(record), kind.key, kind.made, record);
    if (!old.empty()) found.push_back(format("{0} −{1}", table, old.size()));
  }
  void timers(const Json& before, const Json& after) {
    const auto standsIn = [](const Json& timers, const Json& timer) {
      return std::ranges::any_of(timers.items(), [&](const Json& other) { return alike(other, timer); });
    };
    // Timers have no key here, so one that was moved to another time can show up twice: as no
    // longer due, and as new.
    for (const Json& timer : before.items())
      if (!standsIn(after, timer)) found.push_back(timer["rule"].text() + " isn't due");
    for (const Json& timer : after.items())
      if (!standsIn(before, timer)) found.push_back(timer["rule"].text() + " = " + worded(realm, timer["at"]));
  }
};

}  // namespace

std::vector<std::string> traces(const Realm& realm, const Json& before, const Json& after) {
  Comparison comparison{realm};
  for (const auto& [table, value] : after.members()) {
    const auto kind = realm.records.find(table);
    if (kind == realm.records.end()) continue;
    if (kind->second.key.empty()) comparison.fields(table, "", before[table].isNull() ? kind->second.made : before[table], value);
    else comparison.records(table, kind->second, before[table], value);
  }
  comparison.timers(before["later"], after["later"]);
  return comparison.found;
}

std::vector<std::string> traces(const Realm& realm, const Json& reply) {
  std::vector<std::string> said;
  for (const auto& [name, value] : reply.members()) said.push_back(name + (isId(name) ? "" : " " + shortened(worded(realm, value))));
  return said;
}

}  // namespace world
