#include "world/turn.h"

#include <algorithm>
#include <chrono>
#include <cmath>
#include <stdexcept>

#include "engine/core/log.h"

int64_t Realm::now() const {
  return ahead + std::chrono::duration_cast<std::chrono::seconds>(std::chrono::system_clock::now().time_since_epoch()).count();
}

int Realm::nextId() {
  const int id = as<int>(shared["last"]) + 1;
  shared.set("last", id);
  return id;
}

void Realm::note(std::string what) {
  if (notes.size() > 500) notes.erase(notes.begin(), notes.begin() + 100);
  notes.push_back(std::move(what));
}

Turn::Turn(Realm& realm, Player& player, Json account, Json ask)
    : realm(realm), player(player), account(std::move(account)), ask(std::move(ask)) {}

void Turn::refuse(const Json& text) const { throw Refusal{{{"user_tip", say(text)}}}; }

// --- expressions

static Json numberFrom(double value) { return value == std::floor(value) && std::abs(value) < 9e15 ? Json(int64_t(value)) : Json(value); }

static double numberIn(const Json& value) {
  double number = 0;
  read(value, number);
  return number;
}

static bool isTrue(const Json& value) {
  bool yes = false;
  return read(value, yes) ? yes : value.size() || !value.str().empty();
}

static int compared(const Json& a, const Json& b) {
  double x, y;
  if (read(a, x) && read(b, y)) return x < y ? -1 : x > y;
  return a.text().compare(b.text());
}

static Json summed(const Json& a, const std::string& sign, const Json& b) {
  double x = 0, y = 0;
  const bool numbers = (a.isNull() || read(a, x)) && (b.isNull() || read(b, y));
  return numbers ? numberFrom(sign == "+" ? x + y : x - y) : Json(a.text() + b.text());
}

static Json multiplied(double a, const std::string& sign, double b) {
  if (sign == "*") return numberFrom(a * b);
  return b == 0 ? Json(0) : numberFrom(sign == "/" ? a / b : std::fmod(a, b));
}

Json Turn::value(const Term& term) {
  const auto part = [&](size_t index) { return value(term.parts[index]); };
  switch (term.kind) {
    case Term::value: return term.word;
    case Term::name: return named(term.word.str());
    case Term::member: return part(0)[term.word.str()];
    case Term::item: return item(term);
    case Term::call: return call(term);
    case Term::all: return isTrue(part(0)) && isTrue(part(1));
    case Term::any: return isTrue(part(0)) || isTrue(part(1));
    case Term::no: return !isTrue(part(0));
    case Term::sum: return summed(part(0), term.word.str(), part(1));
    case Term::product: return multiplied(numberIn(part(0)), term.word.str(), numberIn(part(1)));
    case Term::same: return (compared(part(0), part(1)) == 0) == (term.word == "==");
    case Term::less: {
      const int order = compared(part(0), part(1));
      return order == 0 ? term.word.str().size() == 2 : (order < 0) == (term.word.str()[0] == '<');
    }
  }
  return {};
}

Json Turn::named(const std::string& name) {
  for (size_t i = rows.size(); i-- > 0;)
    if (rows[i].has(name)) return rows[i][name];
  if (name == "it" && !rows.empty()) return rows.back();
  if (names.has(name)) return names[name];
  if (name == "now") return realm.now();
  if (name == "today") return realm.today();
  if (name == "me") return player.uid;
  if (name == "ask") return ask;
  if (name == "account") return account;
  if (name == "gained") return gained;
  if (name == "shared") return realm.shared;
  if (realm.given.has(name)) return realm.given[name];
  if (const auto kind = realm.records.find(name); kind != realm.records.end()) {
    if (player.all[name].isNull() && !kind->second.key.empty()) player.all.set(name, Json::list());
    return player.all[name];
  }
  if (const Json* table = realm.chronicle.table(name)) return *table;
  throw std::invalid_argument("nothing is called \"" + name + "\"");
}

// A table's record by its key, a list's item by its place.
Json Turn::item(const Term& term) {
  const Json key = value(term.parts[1]);
  if (term.parts[0].kind == Term::name && !names.has(term.parts[0].word.str())) {
    const std::string& name = term.parts[0].word.str();
    if (realm.records.contains(name)) return player.record(realm.records, name, key);
    if (realm.chronicle.table(name)) return realm.chronicle.row(name, key);
  }
  const Json whole = value(term.parts[0]);
  return whole.isObject() ? whole[key.text()] : whole[as<int>(key, -1)];
}

struct Function {
  const char* name;
  Json (*run)(Turn& turn, std::span<const Json> given);
};

static Json extreme(std::span<const Json> given, int sign) {
  Json best = given[0];
  for (const Json& other : given)
    if (compared(other, best) * sign > 0) best = other;
  return best;
}

static const Function functions[] = {
    {"count", [](Turn&, std::span<const Json> given) { return Json(int(pieces(given[0]).size())); }},
    {"min", [](Turn&, std::span<const Json> given) { return extreme(given, -1); }},
    {"max", [](Turn&, std::span<const Json> given) { return extreme(given, 1); }},
    {"floor", [](Turn&, std::span<const Json> given) { return numberFrom(std::floor(numberIn(given[0]))); }},
    {"ceil", [](Turn&, std::span<const Json> given) { return numberFrom(std::ceil(numberIn(given[0]))); }},
    {"random",
     [](Turn& turn, std::span<const Json> given) {  // both ends can come
       const int64_t least = int64_t(numberIn(given[0])), most = given.size() > 1 ? int64_t(numberIn(given[1])) : least;
       return Json(std::uniform_int_distribution<int64_t>(least, std::max(least, most))(turn.realm.chance));
     }},
    {"text",
     [](Turn& turn, std::span<const Json> given) {
       std::vector<std::string> arguments;
       for (const Json& piece : given.subspan(1)) arguments.push_back(piece.text());
       return Json(given.size() > 1 ? format(turn.say(given[0]), std::span<const std::string>(arguments)) : turn.say(given[0]));
     }},
    {"split",
     [](Turn&, std::span<const Json> given) {
       Json list = Json::list();
       for (const std::string& piece : split(given[0].text(), given.size() > 1 ? given[1].str()[0] : ',')) list.add(piece);
       return list;
     }},
    {"join",
     [](Turn&, std::span<const Json> given) {  // join(mails, "id"): the ids with commas
       std::vector<std::string> words;
       for (const Json& item : given[0].items()) words.push_back(given.size() > 1 ? item[given[1].str()].text() : item.text());
       return Json(join(words));
     }},
    {"length", [](Turn&, std::span<const Json> given) { return Json(int(len16(given[0].text()))); }},
    {"has",
     [](Turn&, std::span<const Json> given) {  // has("12,5", 5)
       return Json(std::ranges::any_of(pieces(given[0]), [&](const Json& piece) { return piece.text() == given[1].text(); }));
     }},
    {"sum",
     [](Turn&, std::span<const Json> given) {
       double all = 0;
       for (const Json& item : given[0].items()) all += numberIn(item[given[1].str()]);
       return numberFrom(all);
     }},
    {"with",
     [](Turn&, std::span<const Json> given) {  // with(lines, line, 50): one more, and of those the last fifty
       std::vector<Json> all = given[0].items();
       all.push_back(given[1]);
       if (const size_t most = given.size() > 2 ? size_t(numberIn(given[2])) : all.size(); all.size() > most)
         all.erase(all.begin(), all.end() - int(most));
       return Json::list(std::move(all));
     }},
    {"only",
     [](Turn&, std::span<const Json> given) {  // only(user, "uid,name,lv")
       Json some = Json::members({});
       for (const std::string& field : split(given[1].text())) some.set(field, given[0][field]);
       return some;
     }},
    {"levels",
     [](Turn&, std::span<const Json> given) {  // levels("1:101,102|2:201", 1): every skill at level 1, none put on
       std::vector<std::string> careers;
       for (const std::string& entry : split(given[0].text(), '|')) {
         const std::vector<std::string> parts = split(entry, ':');
         const size_t skills = parts.size() > 1 ? split(parts[1]).size() : 0;
         std::vector<std::string> worn(skills, "0");
         careers.push_back(parts[0] + ":" + join(std::vector(skills, given[1].text())) + (skills ? "#" + join(worn) : ""));
       }
       return Json(join(careers, "|"));
     }},
    {"list", [](Turn&, std::span<const Json> given) { return Json::list({given.begin(), given.end()}); }},
    {"json", [](Turn&, std::span<const Json> given) { return given[0].str().empty() ? Json::members({}) : Json::parse(given[0].str()); }},
    {"words", [](Turn&, std::span<const Json> given) { return Json(given[0].dump()); }},  // a document as text
    {"owned", [](Turn& turn, std::span<const Json> given) { return Json(turn.owned(given[0].text())); }},
    {"player",
     [](Turn& turn, std::span<const Json> given) {  // another player's document
       const auto found = turn.realm.players.find(as<int>(given[0]));
       return found == turn.realm.players.end() ? Json() : found->second.all;
     }},
};

Json Turn::call(const Term& term) {
  const Function* function = std::ranges::find(functions, term.word.str(), &Function::name);
  if (function == std::end(functions)) throw std::invalid_argument("there is no function \"" + term.word.str() + "\"");
  std::vector<Json> given;
  for (const Term& part : term.parts) given.push_back(value(part));
  if (given.empty() && term.word != "list") throw std::invalid_argument(term.word.str() + "() is given nothing");
  return function->run(*this, given);
}

// --- lines

// "awards.ok": what isn't there yet is made.
static void setPath(Json root, const std::vector<std::string>& path, size_t from, const Json& value) {
  for (; from + 1 < path.size(); ++from) {
    if (!root[path[from]].isObject()) root.set(path[from], Json::members({}));
    root = Json(root[path[from]]);
  }
  root.set(path[from], value);
}

void Turn::assign(const std::string& path, const Json& value) {
  const std::vector<std::string> words = split(path, '.');
  if (words.size() == 1) return names.set(path, value);
  const Json root = named(words[0]);
  if (!root.isObject()) throw std::invalid_argument("\"" + words[0] + "\" has no fields");
  setPath(root, words, 1, value);
}

std::vector<Json> Turn::chosen(const Step& step) {
  const auto forRow = [&](const Json& row, const Term& term) {
    rows.push_back(row);
    const Json result = value(term);
    rows.pop_back();
    return result;
  };
  const Json from = value(step.term);
  const Term *where = step.clause("where"), *by = step.clause("by"), *most = step.clause("most");
  std::vector<Json> all;
  for (const Json& row : from.isArray() ? from.items() : from.isNull() ? std::vector<Json>() : std::vector<Json>{from})
    if (!where || isTrue(forRow(row, *where))) all.push_back(row);
  if (by && step.verb != "pick") {
    std::vector<std::pair<Json, Json>> sorted;
    for (const Json& row : all) sorted.emplace_back(forRow(row, *by), row);
    std::ranges::stable_sort(sorted, [](const auto& a, const auto& b) { return compared(a.first, b.first) < 0; });
    for (size_t i = 0; i < all.size(); ++i) all[i] = sorted[i].second;
  }
  if (step.verb == "pick" && !all.empty()) {  // the greater the weight, the likelier
    double whole = 0;
    std::vector<double> upTo;
    for (const Json& row : all) upTo.push_back(whole += by ? numberIn(forRow(row, *by)) : 1);
    const double at = std::uniform_real_distribution<>(0, whole)(realm.chance);
    all = {all[std::min(size_t(std::ranges::upper_bound(upTo, at) - upTo.begin()), all.size() - 1)]};
  }
  if (most) all.resize(std::min(all.size(), size_t(numberIn(value(*most)))));
  return all;
}

struct Verbs {
  static Json otherwise(Turn& turn, const Step& step) {
    const Term* word = step.clause("else");
    return word ? turn.value(*word) : Json("World/refused");
  }
  static void require(Turn& turn, const Step& step) {
    if (!isTrue(turn.value(step.term))) turn.refuse(otherwise(turn, step));
  }
  static void pay(Turn& turn, const Step& step) { turn.pay(turn.value(step.term).text()); }
  static void grant(Turn& turn, const Step& step) { turn.grant(turn.value(step.term).text()); }
  static void set(Turn& turn, const Step& step) {
    for (const auto& [path, term] : step.fields) turn.assign(path, turn.value(term));
  }
  static Json fields(Turn& turn, const Step& step) {
    Json values = Json::members({});
    for (const auto& [field, term] : step.fields) values.set(field, turn.value(term));
    return values;
  }
  static void add(Turn& turn, const Step& step) {  // a new record, then known as "added"
    const Json values = fields(turn, step);
    const auto kind = turn.realm.records.find(step.name);
    if (kind == turn.realm.records.end()) throw std::invalid_argument("there is no table \"" + step.name + "\"");
    const Json key = values[kind->second.key];
    if (!key.isNull() && !turn.player.record(turn.realm.records, step.name, key).isNull())
      throw std::invalid_argument(step.name + " has " + key.text() + " already");
    const Json record = turn.player.add(turn.realm.records, step.name, turn.realm.nextId());
    for (const auto& [field, value] : values.members()) Json(record).set(field, value);
    turn.names.set("added", record);
  }
  static void remove(Turn& turn, const Step& step) {
    const Json record = turn.value(step.term);
    for (const auto& [table, kind] : turn.realm.records) turn.player.remove(table, record);
  }
  static void row(Turn& turn, const Step& step) {
    const std::vector<Json> all = turn.chosen(step);
    if (all.empty()) turn.refuse(otherwise(turn, step));
    turn.names.set(step.name, all[0]);
  }
  static void list(Turn& turn, const Step& step) { turn.names.set(step.name, Json::list(turn.chosen(step))); }
  static void timer(Turn& turn, const Step& step) {
    const Json with = fields(turn, step);
    if (!turn.player.all["later"].isArray()) turn.player.all.set("later", Json::list());
    const int64_t at = turn.realm.now() + as<int64_t>(turn.value(step.clauses.at("in")));
    Json(turn.player.all["later"]).add({{"at", at}, {"rule", step.name}, {"with", with}});
  }
  static void reply(Turn& turn, const Step& step) {
    for (const auto& [path, term] : step.fields) setPath(turn.reply, split(path, '.'), 0, turn.value(term));
  }
  static void push(Turn& turn, const Step& step) {
    Json content{{"sigType", step.name}};
    for (const auto& [path, term] : step.fields) setPath(content, split(path, '.'), 0, turn.value(term));
    const Term* to = step.clause("to");
    turn.realm.pushes.emplace_back(to ? as<int>(turn.value(*to)) : turn.player.uid, content);
  }
  static void call(Turn& turn, const Step& step) {  // what it calls "result" is known here as well
    Json inside = Json::members(turn.names.members());
    inside.remove("result");
    for (const auto& [field, term] : step.fields) inside.set(field, turn.value(term));
    std::swap(inside, turn.names);
    if (const Native native = findNative(step.name)) native(turn);
    else if (!turn.run(step.name)) throw std::invalid_argument("there is nothing to call \"" + step.name + "\"");
    std::swap(inside, turn.names);
    turn.names.set("result", inside["result"]);
  }
  static void when(Turn& turn, const Step& step) { turn.run(isTrue(turn.value(step.term)) ? step.steps : step.otherwise); }
  static void each(Turn& turn, const Step& step) {
    for (const Json& item : turn.chosen(step)) {
      turn.names.set(step.name, item);
      turn.run(step.steps);
    }
  }
};

static const std::pair<const char*, void (*)(Turn&, const Step&)> verbs[] = {
    {"require", Verbs::require}, {"pay", Verbs::pay},   {"grant", Verbs::grant}, {"set", Verbs::set},  {"add", Verbs::add},
    {"delete", Verbs::remove},   {"row", Verbs::row},   {"list", Verbs::list},   {"pick", Verbs::row}, {"timer", Verbs::timer},
    {"reply", Verbs::reply},     {"push", Verbs::push}, {"call", Verbs::call},   {"if", Verbs::when},  {"each", Verbs::each}};

void Turn::run(const Step& step) {
  try {
    std::ranges::find(verbs, step.verb, [](const auto& verb) { return std::string_view(verb.first); })->second(*this, step);
  } catch (const std::invalid_argument& error) {
    throw std::runtime_error("\"" + step.source + "\": " + error.what());  // the innermost line is the one to mend
  }
}

void Turn::run(const std::vector<Step>& steps) {
  for (const Step& step : steps) run(step);
}

bool Turn::run(std::string_view rule) {
  const std::vector<Step>* steps = realm.rules.find(rule);
  if (!steps) return false;
  if (++depth > 20) throw std::runtime_error(std::string(rule) + " calls itself for ever");
  run(*steps);
  --depth;
  return true;
}
