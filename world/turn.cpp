/*
 * Evaluates the terms of rules and runs named rules for one player. A call by name finds the rule,
 * binds the parameters of each of its parts in `names` and runs the steps, whose values come from
 * value(), which walks the tree of a term recursively. Names, `ask`, the row and the depth are
 * state that a nested call replaces and puts back only when it returns normally; after an
 * exception, runPart() restores them if a `moment` is set. Json is a handle, so writing through a
 * local one changes the player's or the realm's own data.
 */
#include "world/turn.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <ranges>

#include "engine/core/log.h"
#include "world/checks.h"
#include "world/names.h"

namespace world {

Turn::Turn(Realm& realm, Player& player, Json account, Json ask)
    : realm(realm), player(player), account(std::move(account)), ask(std::move(ask)) {}

// Bots have no language: their texts are in that of the player who has sent the request.
std::string Turn::say(const Json& text) const { return realm.say(text, player.all.has("lang") ? player.all["lang"] : ask["lang"]); }

// The reason is copied, as all that the rule has built is undone. It is in the language of the request, even if the rule runs for another
// player.
void Turn::refuse(const Json& why) const {
  if (why.isObject()) throw Refusal{why.copy(), why.dump()};
  const std::string said = ask.has("lang") ? realm.say(why, ask["lang"]) : say(why);
  if (why == "World/noSpar") throw Refusal{{{"user_tip", said}, {"lacks", "spar"}}, why.text()};  // the game then offers the store
  throw Refusal{{{"user_tip", said}}, why.text()};
}

// --- natives and functions

template <class T> static std::map<std::string_view, const T*>& registered() {
  // A static inside a function is created at its first use, so natives and functions in other
  // files can register before main(), in whatever order those files are initialised.
  static std::map<std::string_view, const T*> all;
  return all;
}
template <class T> static const T* registeredAs(std::string_view name) {
  const auto found = registered<T>().find(name);
  return found == registered<T>().end() ? nullptr : found->second;
}

// "Dig.shuffle(times)" has 18 characters, 11 of them in the name, so the 5 from place 12 on are
// the parameters. Without a parenthesis, `takes` stays empty. The key points into `head`, which
// must therefore stay alive, as a string literal does.
Native::Native(const char* head, Json (*run)(Turn&, const Json&)) : run(run) {
  const std::string_view whole = head, name = whole.substr(0, whole.find('('));
  if (name != whole) takes = split(replaced(std::string(whole.substr(name.size() + 1, whole.size() - name.size() - 2)), " ", ""));
  registered<Native>()[name] = this;
}
const Native* Native::find(std::string_view name) { return registeredAs<Native>(name); }
Function::Function(const char* name, size_t least, Json (*run)(Turn&, Given), size_t most)
    : name(name), least(least), most(std::max(least, most)), run(run) {
  registered<Function>()[name] = this;
}
const Function* Function::find(std::string_view name) { return registeredAs<Function>(name); }
std::string Function::misgiven(size_t count) const {
  if (count >= least && count <= most) return "";
  const std::string takes = most == any ? format("at least {0}", least) : most > least ? format("{0} or {1}", least, most) : text(least);
  return format("{0}() takes {1} {2}, not {3}", name, takes, most == 1 || (most == any && least == 1) ? "value" : "values", count);
}

// --- records

Json Turn::records(const std::string& table) {
  const RecordKind& kind = realm.records.at(table);
  Json all = kind.shared ? realm.shared : player.all;
  // A missing table is created inside the data itself, so that records added to the returned list
  // are kept. A table without a key stays null.
  if (all[table].isNull() && !kind.key.empty()) all.set(table, Json::list());
  return all[table];
}

Json Turn::record(const std::string& table, const Json& key) {
  return realm.records.at(table).shared ? realm.commons().record(realm.records, table, key) : player.record(realm.records, table, key);
}

Json Turn::add(const std::string& table) {
  Player holder(player.uid, realm.records.at(table).shared ? realm.shared : player.all);
  return holder.add(realm.records, table, realm.nextId());
}

void Turn::forgetOldest(const std::string& table, const Json& latest) {
  const RecordKind& kind = realm.records.at(table);
  if (!kind.keeps) return;
  Json all = records(table);
  const Json group = valueFor(latest, kind.each);
  // Counts from the end, where the newest are. With `keeps` at 2 and a group at places 0, 2 and 3,
  // places 3 and 2 stay and place 0, the third, goes. Going backwards, a removal doesn't shift the
  // places still to be visited.
  for (int i = int(all.size()), known = 0; i-- > 0;)
    if (compared(valueFor(all[i], kind.each), group) == 0 && ++known > kind.keeps) all.remove(i);
}

// --- expressions

Json numberFrom(double value) { return value == std::floor(value) && std::abs(value) < 9e15 ? Json(int64_t(value)) : Json(value); }

double numberIn(const Json& value) {
  double number = 0;
  read(value, number);
  return number;
}

bool isTrue(const Json& value) {
  bool yes = false;
  return read(value, yes) ? yes : value.size() || !value.str().empty();
}

// Only the sign of the result counts. If one list begins with all of the other, the shorter comes
// first. Values are compared as numbers only if both can be read as such, otherwise as texts,
// where "10" comes before "9a".
int compared(const Json& a, const Json& b) {
  if (a.isArray() && b.isArray()) {
    for (int i = 0; i < int(std::min(a.size(), b.size())); ++i)
      if (const int order = compared(a[i], b[i])) return order;
    return int(a.size()) - int(b.size());
  }
  double x, y;
  if (read(a, x) && read(b, y)) return x < y ? -1 : x > y;
  return a.text().compare(b.text());
}

// Null counts as 0, so null + 5 is 5. If a side is no number, "+" joins the texts, so that "i_" +
// 5 gives "i_5", while "-" is an error.
static Json summed(const Json& a, const std::string& sign, const Json& b) {
  double x = 0, y = 0;
  const bool numbers = (a.isNull() || read(a, x)) && (b.isNull() || read(b, y));
  if (!numbers && sign == "-") throw std::invalid_argument(format("\"-\" needs numbers, not \"{0}\" and \"{1}\"", a.text(), b.text()));
  return numbers ? numberFrom(sign == "+" ? x + y : x - y) : Json(a.text() + b.text());
}

static Json multiplied(double a, const std::string& sign, double b) {
  if (sign == "*") return numberFrom(a * b);
  // Dividing by 0 gives 0 rather than an error or infinity. 6 / 2 is the integer 3, and 7 / 2 is
  // 3.5. The remainder has the sign of the dividend.
  return b == 0 ? Json(0) : numberFrom(sign == "/" ? a / b : std::fmod(a, b));
}

Json Turn::value(const Term& term) {
  const auto part = [&](size_t index) { return value(term.parts[index]); };
  switch (term.kind) {
    case Term::value: return term.word;
    case Term::name: return named(term.word.str());
    case Term::own: return own(term.word.str());
    case Term::field: return row[term.word.str()];
    case Term::row: return row;
    case Term::member: return part(0)[term.word.str()];
    case Term::item: return item(term);
    case Term::call: return call(term);
    case Term::object: return object(term);
    // The second part isn't calculated if the first decides, so a rule can test for something
    // before it uses it.
    case Term::all: return isTrue(part(0)) && isTrue(part(1));
    case Term::any: return isTrue(part(0)) || isTrue(part(1));
    case Term::no: return !isTrue(part(0));
    case Term::sum: return summed(part(0), term.word.str(), part(1));
    case Term::product: return multiplied(numberIn(part(0)), term.word.str(), numberIn(part(1)));
    // Serves both signs: for 3 != 4 the order isn't 0 and the sign isn't "==", and false == false
    // is true.
    case Term::same: return (compared(part(0), part(1)) == 0) == (term.word == "==");
    case Term::less: {
      const int order = compared(part(0), part(1));
      // Equal values fit only the signs of two characters, "<=" and ">=". Otherwise the first
      // character gives the direction.
      return order == 0 ? term.word.str().size() == 2 : (order < 0) == (term.word.str()[0] == '<');
    }
  }
  return {};
}

static Json allPlayers(Turn& turn) {
  Json all = Json::list();
  for (const auto& [uid, player] : turn.realm.players)
    if (player.all["user"].size()) all.add(turn.realm.touch(uid).all["user"]);
  return all;
}

// What the player's VIP level allows.
static Json rightsOf(Turn& turn) {
  const std::vector<Json> levels = turn.realm.chronicle.rowsWith("base_vip", "lv", turn.player.all["user"]["vip"]);
  return levels.empty() ? Json() : levels[0];
}

static const std::map<std::string_view, Json (*)(Turn&)> builtIn{{"now", [](Turn& turn) { return Json(turn.realm.now()); }},
                                                                 {"today", [](Turn& turn) { return Json(turn.realm.today()); }},
                                                                 {"tomorrow", [](Turn& turn) { return Json(turn.realm.midnight(1)); }},
                                                                 {"monday", [](Turn& turn) { return Json(turn.realm.monday()); }},
                                                                 {"nextMonday", [](Turn& turn) { return Json(turn.realm.nextMonday()); }},
                                                                 {"me", [](Turn& turn) { return Json(turn.player.uid); }},
                                                                 {"ask", [](Turn& turn) { return turn.ask; }},
                                                                 {"account", [](Turn& turn) { return turn.account; }},
                                                                 {"gained", [](Turn& turn) { return Json(addedUp(turn.gained)); }},
                                                                 {"shared", [](Turn& turn) { return turn.realm.shared; }},
                                                                 {"nothing", [](Turn&) { return Json(); }},
                                                                 {"players", allPlayers},
                                                                 {"rights", rightsOf},
                                                                 {"edition", [](Turn& turn) { return Json(turn.realm.chronicle.sum()); }}};

bool Turn::isBuiltIn(std::string_view name) { return builtIn.contains(name); }

Json Turn::own(const std::string& name) const {
  // A name that the current row also has as a field is refused, rather than silently given one of
  // its two meanings.
  if (row.has(name)) throw std::invalid_argument(twoMeanings(name));
  if (const Json* known = names.find(name)) return *known;
  throw std::invalid_argument("nobody has said yet what \"" + name + "\" is: a field needs its record, such as user.gold");
}

Json Turn::named(const std::string& name) {
  if (row.has(name)) throw std::invalid_argument(twoMeanings(name));
  // The first match counts: built-in names hide those given to the realm, then come tables of
  // records, and last the content's.
  if (const auto found = builtIn.find(name); found != builtIn.end()) return found->second(*this);
  if (realm.given.has(name)) return realm.given[name];
  if (realm.records.contains(name)) return records(name);
  if (const Json* table = realm.chronicle.table(name)) return *table;
  throw std::invalid_argument("nothing is called \"" + name + "\"");
}

// Returns a table's record by its key, a record's field by its name, or a list's item by its place.
Json Turn::item(const Term& term) {
  const Json key = value(term.parts[1]);
  // In a table with a key, the value in brackets is the key and not a place: 5 finds the record
  // whose key is 5, wherever it stands. Records without a key are found by place, below.
  if (term.parts[0].kind == Term::name) {
    const std::string& name = term.parts[0].word.str();
    if (realm.records.contains(name) && !realm.records.at(name).key.empty()) return record(name, key);
    if (realm.chronicle.table(name)) return realm.chronicle.row(name, key);
  }
  const Json whole = value(term.parts[0]);
  return whole.isObject() ? whole[key.text()] : whole[as<int>(key, -1)];
}

static const Function choice{"when", 3, nullptr};  // only the chosen value is calculated

Json Turn::call(const Term& term) {
  const std::string& name = term.word.str();
  const Function* function = Function::find(name);
  if (!function) throw std::invalid_argument("there is no function \"" + name + "\"");
  // The next line relies on this check when it reads the second or third part. It must also stay
  // ahead of run(), as `when` has no function to run.
  if (const std::string wrong = function->misgiven(term.parts.size()); !wrong.empty()) throw std::invalid_argument(wrong);
  if (function == &choice) return value(term.parts[isTrue(value(term.parts[0])) ? 1 : 2]);
  std::vector<Json> given;
  for (const Term& part : term.parts) given.push_back(value(part));
  return function->run(*this, given);
}

Json Turn::object(const Term& term) {
  Json made = Json::members({});
  for (size_t i = 0; i < term.parts.size(); ++i) setPath(made, split(term.word[int(i)].str(), '.'), value(term.parts[i]));
  return made;
}

Json Turn::valueFor(const Json& row, const Term& term) {
  // The variables are initialised in this order, so value() already sees the new row. The old one
  // is put back, as the caller may be in the middle of a row of its own.
  const Json outer = std::exchange(this->row, row), result = value(term);
  this->row = outer;
  return result;
}

void setPath(Json root, std::span<const std::string> path, const Json& value) {
  for (const std::string& step : path.first(path.size() - 1)) {
    // Anything but an object is overwritten: setting a.b to 1 where a is 5 turns a into an object
    // with b = 1. The path needs at least one step.
    if (!root[step].isObject()) root.set(step, Json::members({}));
    root = Json(root[step]);
  }
  root.set(path.back(), value);
}

// The lines of an "after" can set the rule's "result". A call in them sets that name, too, but mustn't change what the rule returns. So
// this second name keeps only what "set" lines have given.
static constexpr const char* ownResult = "result of its own lines";

void Turn::know(const std::string& name, const Json& value) {
  names.set(name, value);
  if (name == "result") names.set(ownResult, value);
}

void Turn::assign(const std::string& path, const Json& value) {
  const std::vector<std::string> words = split(path, '.');
  if (words.size() == 1) return know(path, value);
  // The rule's own names come before all others. What is found is changed in place, so a path that
  // begins with a record changes that record and not a copy.
  const Json* own = names.find(words[0]);
  const Json root = own ? *own : named(words[0]);
  if (!root.isObject()) throw std::invalid_argument("\"" + words[0] + "\" has no fields");
  setPath(root, std::span(words).subspan(1), value);
}

// --- rules

void Turn::run(const std::vector<Step>& steps) {
  // The flag is tested before each step, so a "stop" inside an "if" also ends the steps around it.
  for (const Step& step : steps)
    if (!stopped) run(step);
}

void Turn::runLine(Step line) {
  settleNames(realm, line);
  if (const std::vector<RuleProblem> wrong = checkLine(realm, line); !wrong.empty()) throw std::invalid_argument(wrong[0].text);
  names = Json::members({});
  run(line);
}

bool Turn::hasParts(std::string_view rule) {
  constexpr std::string_view kinds[] = {"Realm.start", "Main.records", "Main.grown", ".newDay", ".newWeek", ".newSeason", ".dayEnds"};
  return comesOrGoes(rule) || std::ranges::any_of(kinds, [&](std::string_view kind) { return rule.ends_with(kind); });
}

bool Turn::comesOrGoes(std::string_view rule) {
  constexpr std::string_view rules[] = {"Main.arrive", "Main.login", "Main.turn", "Main.here", "Main.away"};
  return std::ranges::count(rules, rule);
}

void Turn::runPart(const std::function<void()>& part, const Json& whose) {
  // In a request the exception passes through, so that the request fails as a whole.
  if (moment.empty()) return part();
  // A part that throws leaves nested calls before they have put back what they replaced. So the
  // turn's state is noted here and restored after a failure, while a success returns early and
  // keeps it.
  const Json known = names, asked = ask;
  const std::string had = gained;
  const size_t open = lines.size();
  const int deep = depth;
  try {
    return realm.transact(part);
  } catch (const Refusal& refusal) {
    // run(step) removes a line only when it succeeds, so `lines` still shows where the part was
    // refused. They may be shortened only after that.
    tellFault(place() + refusal.why, whose);
  } catch (const std::exception& error) {
    tellFault(withPlace(error), whose);
  }
  names = known;
  ask = asked;
  gained = had;
  row = {};
  lines.resize(open);
  depth = deep;
  stopped = false;
}

std::string withPlace(const std::exception& error) {
  const Fault* fault = dynamic_cast<const Fault*>(&error);
  return (fault ? fault->place : "") + error.what();
}

// Returns the place of the running line and, for each calling rule, that of the call.
std::string Turn::place() const {
  std::string all;
  int within = std::numeric_limits<int>::max();
  for (const auto& [line, deep] : std::views::reverse(lines)) {
    if (line->file.empty() || deep >= within) continue;  // no file: a typed lever
    within = deep;
    all += format(all.empty() ? "world/rules/{0}, line {1}" : ", called by {0}, line {1}", line->file, line->line);
  }
  return all.empty() ? "" : all + ": ";
}

// Logs an error once a day, even if it happens for many players.
void Turn::tellFault(const std::string& fault, const Json& whose) const {
  // exchange() returns the date of the last report and notes today's. The key doesn't contain the
  // player, so that the same fault for another one is the same entry.
  if (std::exchange(realm.faults[fault], realm.date()) == realm.date()) return;
  const std::string who = player.uid ? text(player.uid) : whose.isObject() ? whose["uid"].text() : whose.text();
  logError("world: " + std::string(moment) + (who.empty() ? "" : ", player " + who) + ": " + fault);
}

// Sets the parameters in the head to their given values or defaults.
void Turn::take(const Part& part, const Json& given) {
  // Goes in the order of the head, so a default can use the parameters before it.
  for (const auto& [name, otherwise] : part.takes) {
    const Json* known = given.find(name);
    names.set(name, known ? *known : value(otherwise));
  }
}

std::optional<Json> Turn::run(std::string_view name, const Json& given) {
  const Rule* rule = realm.rules.find(name);
  if (!rule) return {};
  // Endless recursion would overflow the stack, so the 21st call within calls fails, also when
  // several rules call each other in a circle.
  if (++depth > 20) throw std::invalid_argument(std::string(name) + " calls itself for ever");
  const std::string_view before = moment;
  if (comesOrGoes(name)) moment = name;
  const bool inParts = !moment.empty() && hasParts(name);
  const Json outside = names, asked = ask;
  if (given.has("ask")) ask = given["ask"];
  Json known = given, result;
  for (const Part& part : *rule) {
    names = {{"result", result}, {ownResult, result}};
    const auto happen = [&] { take(part, known), run(part.steps); };
    if (inParts) {
      const OwnDice dice(realm.chance, part.file);
      runPart(happen);
    } else happen();
    // A "stop" ends only the part that it is in; the parts after it still run.
    stopped = false;
    const bool isFirst = &part == &rule->front();
    // If the first part leaves the result 5 and a line of an "after" calls a rule that returns 7,
    // `result` is 7 there, but this reads 5. Had that line set the result to 7, this would read 7.
    result = names[isFirst ? "result" : ownResult];
    if (isFirst) known = names;  // "after NAME(hero)" can take any name that the rule knows
  }
  names = outside;
  ask = asked;
  moment = before;
  --depth;
  return result;
}

}  // namespace world
