#include "world/names.h"

#include <algorithm>

#include "world/turn.h"

namespace world {

Names namesOf(const Step& line) {
  constexpr std::string_view naming[] = {"list", "find", "row", "pick", "rank", "each"};
  Names names;
  if (std::ranges::count(naming, line.verb)) names.insert(line.name);
  if (line.verb == "add") names.insert("added");
  for (const auto& [path, term] : line.fields)
    if (line.verb == "set" && path.find('.') == std::string::npos) names.insert(path);
  return names;
}

static void learn(Names& names, const std::vector<Step>& steps) {
  for (const Step& step : steps) {
    names.merge(namesOf(step));
    learn(names, step.steps);
    learn(names, step.otherwise);
  }
}

Names namesOf(const Part& part) {
  Names names{"result"};
  for (const auto& [name, otherwise] : part.takes) names.insert(name);
  learn(names, part.steps);
  return names;
}

bool isOfWorld(const Realm& realm, std::string_view name) {
  return Turn::isBuiltIn(name) || realm.given.has(name) || realm.records.contains(name) || realm.chronicle.table(name);
}

namespace {

class Settler {
 public:
  Settler(const Realm& realm, const Names& own, const Misnamed& wrong) : realm(realm), own(own), wrong(wrong) {}

  void settle(std::vector<Step>& steps) {
    for (Step& step : steps) settle(step);
  }
  void settle(Step& step) {
    constexpr std::string_view asking[] = {"list", "find", "row", "pick", "rank", "each", "delete"}, ofRows[] = {"where", "by", "into"};
    at = &step;
    table = tableOf(step.term);
    settle(step.term, false);
    for (auto& [path, term] : step.fields) settle(term, false);
    for (auto& [clause, term] : step.clauses) settle(term, std::ranges::count(asking, step.verb) && std::ranges::count(ofRows, clause));
    settle(step.steps);
    settle(step.otherwise);
  }
  void settle(Term& term, bool ofRow) {
    for (Term& part : term.parts) settle(part, ofRow);
    if (term.isName()) term.kind = meaning(term.word.str(), ofRow);
  }

 private:
  // Whose rows a line asks, as far as its words tell.
  std::string tableOf(const Term& all) const {
    const Term& whole = all.kind == Term::item ? all.parts[0] : all;
    if (whole.kind == Term::member && whole.parts[0].kind == Term::call && whole.parts[0].word == "player") return whole.word.str();
    if (whole.kind != Term::name || own.contains(whole.word.str())) return "";
    return whole.word == "players" ? "user" : whole.word.str();
  }
  bool hasField(const std::string& name) const {
    const auto kind = realm.records.find(table);
    return kind == realm.records.end() ? realm.chronicle.isColumnOf(table, name)
                                       : kind->second.made.has(name) || kind->second.gone.has(name);
  }
  Term::Kind meaning(const std::string& name, bool ofRow) const {
    if (name == "it") return ofRow ? Term::row : Term::name;
    const bool isOwn = own.contains(name), isWorlds = isOfWorld(realm, name);
    if (ofRow && (isOwn || isWorlds) && wrong && hasField(name))
      wrong(*at, format("\"{0}\" could be two things: write it.{0} for the field of {1}, or give the other another name", name, table));
    if (isOwn) return Term::own;
    return ofRow && (!isWorlds || hasField(name)) ? Term::field : Term::name;
  }

  const Realm& realm;
  const Names& own;
  const Misnamed& wrong;
  const Step* at = nullptr;
  std::string table;
};

}  // namespace

void settleNames(const Realm& realm, AllRules& rules, const Misnamed& wrong) {
  for (auto& [title, rule] : rules)
    for (Part& part : rule) {
      const Names own = namesOf(part);
      Settler settler(realm, own, wrong);
      for (auto& [name, otherwise] : part.takes) settler.settle(otherwise, false);
      settler.settle(part.steps);
    }
}

void settleNames(const Realm& realm, Step& line) {
  Part alone{{}, 0, {}, {line}};
  Settler(realm, namesOf(alone), {}).settle(line);
}

}  // namespace world
