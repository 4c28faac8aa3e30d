// Functions for the expressions of rules. docs/world.md lists these and those of other files.
#include <algorithm>
#include <cmath>

#include "engine/core/letters.h"
#include "engine/draw/markup.h"
#include "world/turn.h"

namespace world {

// --- numbers

static Json extreme(Given given, int sign) {
  // With sign -1 the order is reversed, so the "largest" element is the smallest value: min(3, 7)
  // takes 7 as less than 3 and gives 3. Of equal values, the first is returned. The result can be
  // dereferenced because both functions need at least one argument.
  return *std::ranges::max_element(given, [&](const Json& a, const Json& b) { return compared(a, b) * sign < 0; });
}

// Fractions are cut off first: random(1.9, 3.9) gives 1, 2 or 3. If the second number is lower,
// only the first is possible: random(5, 3) leaves one choice, 5.
static Json randomWhole(Turn& turn, Given given) {  // both ends are possible
  const int64_t least = int64_t(numberIn(given[0])), most = int64_t(numberIn(given[1]));
  // The comparison leaves room for the + 1. With a difference of exactly UINT32_MAX, the number of
  // choices would wrap to 0 in 32 bits, so such ranges use the 64-bit distribution.
  if (most - least < UINT32_MAX) return least + turn.realm.chance.below(uint32_t(std::max(least, most) - least + 1));
  return std::uniform_int_distribution<int64_t>(least, most)(turn.realm.chance);
}

// Adds the items themselves or, with a second argument, that field of each item: records whose
// "count" is 2 and 3 give 5.
static Json sumOf(Turn&, Given given) {
  double all = 0;
  for (const Json& item : pieces(given[0])) all += numberIn(given.size() > 1 ? item[given[1].str()] : item);
  return numberFrom(all);
}

// The number after a name is how many arguments the function needs, which is why the code reads
// given[0] or given[1] unchecked. A last entry permits more, and those are read only after a look
// at given.size().
static const Function numbers[] = {
    {"min", 1, [](Turn&, Given given) { return extreme(given, -1); }, Function::any},
    {"max", 1, [](Turn&, Given given) { return extreme(given, 1); }, Function::any},
    {"floor", 1, [](Turn&, Given given) { return numberFrom(std::floor(numberIn(given[0]))); }},
    {"ceil", 1, [](Turn&, Given given) { return numberFrom(std::ceil(numberIn(given[0]))); }},
    {"round", 1, [](Turn&, Given given) { return numberFrom(std::round(numberIn(given[0]))); }},
    {"abs", 1, [](Turn&, Given given) { return numberFrom(std::abs(numberIn(given[0]))); }},
    {"pow", 2, [](Turn&, Given given) { return numberFrom(std::pow(numberIn(given[0]), numberIn(given[1]))); }},
    {"number", 1, [](Turn&, Given given) { return numberFrom(numberIn(given[0])); }},
    {"random", 2, randomWhole},
    {"sum", 1, sumOf, 2}};

// --- texts

static std::vector<std::string> textsOf(Given given) {
  std::vector<std::string> all;
  for (const Json& piece : given) all.push_back(piece.text());
  return all;
}

// The first argument selects the text, the others fill it in. Without others, format() is skipped,
// so the text stays exactly as say() returns it.
static Json said(Turn& turn, Given given) {
  const std::vector<std::string> arguments = textsOf(given.subspan(1));
  return arguments.empty() ? turn.say(given[0]) : format(turn.say(given[0]), std::span<const std::string>(arguments));
}

// Only the first character of the second argument separates: with ";,", the text "a;b,c" becomes
// "a" and "b,c".
static Json splitText(Turn&, Given given) {
  Json list = Json::list();
  for (const std::string& piece : split(given[0].text(), given.size() > 1 ? given[1].str()[0] : ',')) list.add(piece);
  return list;
}

// With a field name, records are reduced to that field first: records with the ids 3 and 5 give
// "3,5".
static Json joinedFields(Turn&, Given given) {
  std::vector<std::string> words;
  for (const Json& item : pieces(given[0])) words.push_back(given.size() > 1 ? item[given[1].str()].text() : item.text());
  return join(words);
}

// levels("1:101,102|2:201", 1) is "1:1,1#0,0|2:1#0": for each career, all its skills are at level 1, and none is equipped.
static Json skillLevels(Turn&, Given given) {
  std::vector<std::string> careers;
  for (const std::string& entry : split(given[0].text(), '|')) {
    const std::vector<std::string> parts = split(entry, ':');
    // Only the number of skills matters; their own ids are dropped. "1:101,102" has two, hence
    // "1:1,1#0,0". A career without skills, such as "3", becomes "3:" and gets no "#" part.
    const size_t skills = parts.size() > 1 ? split(parts[1]).size() : 0;
    const std::vector<std::string> worn(skills, "0");
    careers.push_back(parts[0] + ":" + join(std::vector(skills, given[1].text())) + (skills ? "#" + join(worn) : ""));
  }
  return join(careers, "|");
}

// "glue" joins the items of one list with a given separator, whereas "concat" joins its own
// arguments with none. "contains" ignores case, as both sides are lowered. "json" turns an empty
// text into an empty document instead of parsing it.
static const Function texts[] = {
    {"text", 1, said, Function::any},
    {"split", 1, splitText, 2},
    {"join", 1, joinedFields, 2},
    {"glue", 2, [](Turn&, Given given) { return Json(join(textsOf(pieces(given[0])), given[1].text())); }},
    {"concat", 1, [](Turn&, Given given) { return Json(join(textsOf(given), "")); }, Function::any},
    {"length", 1, [](Turn&, Given given) { return Json(int(len16(given[0].text()))); }},
    {"contains", 2, [](Turn&, Given given) { return Json(lower(given[0].text()).find(lower(given[1].text())) != std::string::npos); }},
    {"blank", 1, [](Turn&, Given given) { return Json(isBlank(given[0].text())); }},
    {"tidied", 1, [](Turn&, Given given) { return Json(tidied(given[0].text())); }},
    {"sameName", 2, [](Turn&, Given given) { return Json(sameName(given[0].text(), given[1].text())); }},
    {"namesLike", 2, [](Turn&, Given given) { return Json(namesLike(given[0].text(), given[1].text())); }},
    {"levels", 2, skillLevels},
    {"json", 1, [](Turn&, Given given) { return given[0].str().empty() ? Json::members({}) : Json::parse(given[0].str()); }},
    {"words", 1, [](Turn&, Given given) { return Json(given[0].dump()); }}};

// --- lists and documents

static int placeIn(const Json& list, const Json& item) {
  // Items are compared by their text, so the number 7 is found by "7". The first match counts,
  // from 0; without a match the place is -1, which "has" turns into false.
  const std::vector<Json> all = pieces(list);
  const auto found = std::ranges::find(all, item.text(), &Json::text);
  return found == all.end() ? -1 : int(found - all.begin());
}

// Appends to a new list. A third argument limits its length by dropping from the front, so the
// latest items stay: with([1, 2, 3], 4, 3) is [2, 3, 4].
static Json withOneMore(Turn&, Given given) {
  std::vector<Json> all = pieces(given[0]);
  all.push_back(given[1]);
  if (const size_t most = given.size() > 2 ? size_t(numberIn(given[2])) : all.size(); all.size() > most)
    all.erase(all.begin(), all.end() - int(most));
  return Json::list(std::move(all));
}

// Removes every match, not just the first. Plain items are compared by text, lists and documents
// by content.
static Json without(Turn&, Given given) {
  std::vector<Json> all = pieces(given[0]);
  std::erase_if(all, [&](const Json& item) { return item.plain() ? item.text() == given[1].text() : alike(item, given[1]); });
  return Json::list(std::move(all));
}

// For a document the second argument is a field, otherwise a place in the list, counted from 0.
// The change is made in a new document or list, so the given one keeps its old value and the
// caller has to store the result.
static Json withChanged(Turn& turn, Given given) {
  if (given[0].isObject()) {
    Json changed = given[0].copy();
    changed.set(given[1].text(), given[2]);
    return changed;
  }
  std::vector<Json> all = pieces(given[0]);
  // Something that isn't a number becomes -1 and is refused like a place past the end. refuse()
  // must not return, as the place is used as an index right after.
  const int place = as<int>(given[1], -1);
  if (place < 0 || place >= int(all.size())) turn.refuse("World/refused");  // the place can come from a request
  all[size_t(place)] = given[2];
  return Json::list(std::move(all));
}

static Json rangeOf(Turn& turn, Given given) {
  const int64_t first = int64_t(numberIn(given[0])), last = int64_t(numberIn(given[1]));
  // Checked before anything is built, so that a rule can't fill the memory: range(0, 10000) gives
  // 10001 numbers, range(0, 10001) is refused. If the last number is below the first, the list is
  // empty.
  if (last - first > 10000) turn.refuse("World/refused");
  Json all = Json::list();
  for (int64_t i = first; i <= last; ++i) all.add(i);
  return all;
}

// Draws from the realm's generator, as "random" does, and leaves the order of the given list
// alone.
static Json shuffled(Turn& turn, Given given) {
  std::vector<Json> all = pieces(given[0]);
  turn.realm.chance.shuffle(all);
  return Json::list(std::move(all));
}

static Json onlyFields(Turn&, Given given) {
  Json some = Json::members({});
  for (const std::string& field : split(given[1].text())) some.set(field, given[0][field]);
  return some;
}

// The first argument decides whether the result is a list or a document. Lists are appended in
// order; in documents a later field replaces an earlier one: {a: 1, b: 2} and {b: 3} give {a: 1,
// b: 3}.
static Json merged(Turn&, Given given) {
  Json all = given[0].isArray() ? Json::list() : Json::members({});
  for (const Json& one : given) {
    for (const Json& item : one.items()) all.add(item);
    for (const auto& [field, value] : one.members()) all.set(field, value.copy());
  }
  return all;
}

static const Function lists[] = {{"list", 0,
                                  [](Turn&, Given given) {
                                    return Json::list({given.begin(), given.end()});
                                  },
                                  Function::any},
                                 {"count", 1, [](Turn&, Given given) { return Json(int(pieces(given[0]).size())); }},
                                 {"has", 2, [](Turn&, Given given) { return Json(placeIn(given[0], given[1]) >= 0); }},
                                 {"place", 2, [](Turn&, Given given) { return Json(placeIn(given[0], given[1])); }},
                                 {"with", 2, withOneMore, 3},
                                 {"without", 2, without},
                                 {"put", 3, withChanged},
                                 {"range", 2, rangeOf},
                                 {"shuffled", 1, shuffled},
                                 {"only", 2, onlyFields},
                                 {"merged", 1, merged, Function::any}};

// --- players and what they own

static Json awardTimes(Turn&, Given given) {
  std::vector<std::string> all;
  for (const std::string& entry : split(given[0].text())) {
    const std::vector<std::string> parts = split(entry, ':');
    const double count = parts.size() > 1 ? numberIn(parts[1]) : 1;
    // Each entry is rounded down by itself, and one without a count counts as 1: "101:3,102" times
    // 1.5 is "101:4,102:1". An entry that falls to 0 stays in the text.
    all.push_back(parts.at(0) + ":" + numberFrom(std::floor(count * numberIn(given[1]))).text());
  }
  return join(all);
}

std::string addedUp(std::string_view awards) {
  // A vector instead of a map keeps the codes in the order in which they first appear: "5:2,7,5:3"
  // becomes "5:5,7:1".
  std::vector<std::pair<std::string, double>> sums;
  for (const std::string& entry : split(awards)) {
    const std::vector<std::string> parts = split(entry, ':');
    const auto known = std::ranges::find(sums, parts.at(0), &std::pair<std::string, double>::first);
    (known == sums.end() ? sums.emplace_back(parts[0], 0) : *known).second += parts.size() > 1 ? numberIn(parts[1]) : 1;
  }
  std::vector<std::string> all;
  for (const auto& [code, count] : sums) all.push_back(code + ":" + numberFrom(count).text());
  return join(all);
}

// Returns the other player's own document, not a copy, or null if the realm has no player with
// this number.
static Json otherPlayer(Turn& turn, Given given) {
  const int uid = as<int>(given[0]);
  return turn.realm.players.contains(uid) ? turn.realm.touch(uid).all : Json();
}

static const Function belongings[] = {{"owned", 1, [](Turn& turn, Given given) { return Json(turn.owned(given[0].text())); }},
                                      {"canPay", 1, [](Turn& turn, Given given) { return Json(turn.canPay(given[0].text())); }},
                                      {"times", 2, awardTimes},
                                      {"addedUp", 1, [](Turn&, Given given) { return Json(addedUp(given[0].text())); }},
                                      {"player", 1, otherPlayer}};

}  // namespace world
