/*
 * Decides what each bare name in the parsed rules stands for and writes the answer into Term::kind
 * in place. The parameters of a part and the names that its lines define are first gathered into
 * one set; a second walk then checks each Term::name against that set and against what the realm
 * knows. misgiven recognises a needed parameter by its settled default, so settleNames has to run
 * over the realm before it.
 */
#include "world/names.h"

#include <algorithm>

#include "world/turn.h"

namespace world {

// A field of a "set" line defines a name if its path has no dot: "total" does, "user.gold"
// doesn't.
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
  // Both branches are searched, so a name defined in one of them, or further down, is known in the
  // whole part.
  for (const Step& step : steps) {
    names.merge(namesOf(step));
    learn(names, step.steps);
    learn(names, step.otherwise);
  }
}

Names givenTo(const Part& part) {
  Names names{"result"};
  for (const auto& [name, otherwise] : part.takes) names.insert(name);
  return names;
}

Names namesOf(const Part& part) {
  Names names = givenTo(part);
  learn(names, part.steps);
  return names;
}

bool isKnownEverywhere(const Realm& realm, std::string_view name) {
  return Turn::isBuiltIn(name) || realm.given.has(name) || realm.records.contains(name) || realm.chronicle.table(name);
}

bool isOfRows(const Step& line, std::string_view clause) {
  constexpr std::string_view asking[] = {"list", "find", "row", "pick", "rank", "each", "delete"}, ofRows[] = {"where", "by", "into"};
  return std::ranges::count(asking, line.verb) && std::ranges::count(ofRows, clause);
}

std::string twoMeanings(const std::string& name) {
  return format("\"{0}\" could be two things: write it.{0} for the row's field, or give the other another name", name);
}

// --- finding out what names mean

static void settle(const Realm& realm, const Names& own, Term& term, bool ofRow) {
  for (Term& part : term.parts) settle(realm, own, part, ofRow);
  if (term.kind != Term::name) return;
  const std::string& name = term.word.str();
  // The order decides: "it" is the row, then the part's own names win over fields of the row. A
  // name known everywhere stays Term::name.
  if (ofRow && name == "it") term.kind = Term::row;
  else if (own.contains(name)) term.kind = Term::own;
  else if (ofRow && !isKnownEverywhere(realm, name)) term.kind = Term::field;
}

static void settle(const Realm& realm, const Names& own, Step& step) {
  settle(realm, own, step.term, false);
  for (auto& [path, term] : step.fields) settle(realm, own, term, false);
  for (auto& [clause, term] : step.clauses) settle(realm, own, term, isOfRows(step, clause));
  for (Step& inner : step.steps) settle(realm, own, inner);
  for (Step& inner : step.otherwise) settle(realm, own, inner);
}

void settleNames(Realm& realm) {
  for (auto& [table, kind] : realm.records) settle(realm, {}, kind.each, true);
  for (auto& [title, rule] : realm.rules.all())
    for (Part& part : rule) {
      // The set is made anew for each part, so parts of one rule don't see each other's names.
      const Names own = namesOf(part);
      for (auto& [name, otherwise] : part.takes) settle(realm, own, otherwise, false);
      for (Step& step : part.steps) settle(realm, own, step);
    }
}

void settleNames(const Realm& realm, Step& line) { settle(realm, namesOf(line), line); }

// --- parameters

std::vector<std::string> misgiven(const Realm& realm, const Step& line) {
  std::vector<std::string> takes, lacking;
  Names given;
  // "hero.lv" and "hero.pid" both stand for the parameter "hero", which the set keeps once.
  for (const auto& [path, term] : line.fields) given.insert(path.substr(0, path.find('.')));
  if (line.verb == "call") given.erase("ask");
  const Native* native = Native::find(line.name);
  const Rule* rule = realm.rules.find(line.name);
  if (!native && !rule) return {"there is nothing to call \"" + line.name + "\""};
  // Names that are taken leave `given`, so what remains there at the end is what the rule doesn't
  // take.
  const auto take = [&](const std::string& name, bool isNeeded) {
    takes.push_back(name);
    if (!given.erase(name) && isNeeded) lacking.push_back(name);
  };
  // A native goes before a rule of the same name and needs all its parameters. A rule's parameter
  // is needed if its default is merely its own name.
  if (native)
    for (const std::string& name : native->takes) take(name, true);
  else
    for (const auto& [name, otherwise] : rule->front().takes) take(name, otherwise.kind == Term::own && otherwise.word == name);
  const std::string head = line.name + "(" + join(takes, ", ") + ")";
  std::vector<std::string> wrong;
  if (!lacking.empty()) wrong.push_back(head + " isn't given " + join(lacking, ", "));
  if (!given.empty()) wrong.push_back(head + " takes no " + join({given.begin(), given.end()}, ", "));
  return wrong;
}

}  // namespace world
