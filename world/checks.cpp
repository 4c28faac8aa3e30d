#include "world/checks.h"

#include <algorithm>
#include <set>

#include "world/names.h"
#include "world/turn.h"

namespace world {

namespace {

void eachStep(const std::vector<Step>& steps, const std::function<void(const Step&)>& visit) {
  for (const Step& step : steps) {
    visit(step);
    eachStep(step.steps, visit);
    eachStep(step.otherwise, visit);
  }
}

void eachTerm(const Term& term, const std::function<void(const Term&)>& visit) {
  visit(term);
  for (const Term& part : term.parts) eachTerm(part, visit);
}

void eachTerm(const Step& step, const std::function<void(const Term&)>& visit) {
  eachTerm(step.term, visit);
  for (const auto& [word, term] : step.clauses) eachTerm(term, visit);
  for (const auto& [field, term] : step.fields) eachTerm(term, visit);
}

class Checker {
 public:
  explicit Checker(const Realm& realm) : realm(realm), rules(realm.rules.all()) {
    for (const auto& [table, kind] : realm.records)
      for (const auto& [field, value] : kind.made.members()) known.insert(field);
    for (const auto& [name, rule] : rules)
      for (const Part& part : rule) eachStep(part.steps, [&](const Step& step) { learn(step); });
    settleNames(realm, rules, [&](const Step& step, const std::string& why) { problems.push_back({step.file, step.line, why}); });
    for (const auto& [name, rule] : rules)
      for (const Part& part : rule) {
        own = namesOf(part);
        checkHead(name, part);
        bind(part.steps);
        eachStep(part.steps, [&](const Step& step) { check(step); });
      }
  }
  std::vector<RuleProblem> problems;

 private:
  // After "row mail = user_mail[ask.id]" a mail has the fields of that table. A name with several meanings in a rule has none here.
  void bind(const std::vector<Step>& steps) {
    static const std::set<std::string_view> single{"row", "find", "pick", "each"};
    bound.clear();
    eachStep(steps, [&](const Step& step) {
      const Term& whole = step.term.kind == Term::item ? step.term.parts[0] : step.term;
      const bool isRow = single.contains(step.verb) && whole.kind == Term::name && !step.clause("into");
      const std::string table = isRow ? whole.word.str() : "";
      if (!step.name.empty() && step.verb != "call" && step.verb != "timer" && step.verb != "push")
        if (const auto [known, isNew] = bound.emplace(step.name, table); known->second != table) known->second.clear();
      for (const auto& [path, term] : step.fields)
        if (step.verb == "set" && path.find('.') == std::string::npos) bound[path].clear();
    });
  }

  // Rows, records and replies lend their fields anywhere.
  void learn(const Step& step) {
    const bool names = step.verb == "call" || step.verb == "timer" || step.verb == "set";
    for (const auto& [path, term] : step.fields)
      if (path.find('.') != std::string::npos) learnFields(path);
      else if (!names) known.insert(path);
    eachTerm(step, [&](const Term& term) {
      if (term.kind == Term::object)
        for (const Json& path : term.word.items()) learnFields(path.str());
    });
  }
  void learnFields(const std::string& path) {
    const std::vector<std::string> words = split(path, '.');
    known.insert(words.begin() + (words.size() > 1), words.end());
  }

  // "after Pet.rise(hero)" takes what Pet.rise takes or names itself.
  void checkHead(const std::string& name, const Part& part) {
    Step head;
    head.file = part.file;
    head.line = part.line;
    at = &head;
    const Part& first = rules.at(name).front();
    for (const auto& [each, otherwise] : part.takes) {
      checkOwn(each);
      if (&part != &first && !namesOf(first).contains(each)) wrong(name + " neither takes nor names \"" + each + "\"");
    }
  }

  void checkOwn(const std::string& name) {
    if (isOfWorld(realm, name)) wrong("\"" + name + "\" is known everywhere: give this another name");
  }
  void checkWorlds(const std::string& name) {
    if (!isOfWorld(realm, name)) wrong("nothing here is called \"" + name + "\": what a rule is given stands in its head");
  }

  // Who calls a rule gives it what its head names, and nothing else.
  void checkGiven(const Step& step) {
    std::vector<std::string> takes;
    Names needed, given;
    for (const auto& [path, term] : step.fields) given.insert(path.substr(0, path.find('.')));
    if (step.verb == "call") given.erase("ask");
    if (const Native* native = Native::find(step.name)) {
      takes = native->takes;
      needed.insert(takes.begin(), takes.end());
    } else if (const auto rule = rules.find(step.name); rule != rules.end()) {
      for (const auto& [name, otherwise] : rule->second.front().takes) {
        takes.push_back(name);
        if (otherwise.kind == Term::own && otherwise.word == name) needed.insert(name);
      }
    } else return wrong("there is nothing to call \"" + step.name + "\"");
    const std::string head = step.name + "(" + join(takes, ", ") + ")";
    for (const std::string& name : needed)
      if (!given.contains(name)) wrong(head + " isn't given \"" + name + "\"");
    for (const std::string& name : given)
      if (!std::ranges::count(takes, name)) wrong(head + " takes no \"" + name + "\"");
  }

  void check(const Step& step) {
    at = &step;
    for (const std::string& name : namesOf(step)) checkOwn(name);
    if (step.verb == "call" || step.verb == "timer") checkGiven(step);
    if (step.verb == "add" && !realm.records.contains(step.name)) wrong("there is no table \"" + step.name + "\"");
    for (const auto& [path, term] : step.fields) {
      const std::vector<std::string> words = split(path, '.');
      if (step.verb == "add") checkField(step.name, words[0]);
      const std::string request = step.verb == "push" && step.name == "api" && term.kind == Term::value ? term.word.text() : "";
      if (!request.empty() && !realm.rules.find(request)) wrong("no rule answers " + request);
      if (step.verb == "set" && words.size() > 1) {
        if (!own.contains(words[0])) checkWorlds(words[0]);
        checkField(words[0], words[1]);
      }
    }
    eachTerm(step, [&](const Term& term) { check(term); });
    if ((step.verb == "grant" || step.verb == "pay") && realm.chronicle.table("base_item"))
      eachTerm(step.term, [&](const Term& term) { checkGoods(term.word.text()); });
  }

  // grant "gold:" + amount
  void checkGoods(const std::string& words) {
    for (const std::string& piece : split(words))
      if (const std::string code = piece.substr(0, piece.find(':')); !code.empty() && code != piece && !canOwn(realm.chronicle, code))
        wrong("nobody can own \"" + code + "\"");
  }

  void check(const Term& term) {
    const std::string& word = term.word.str();
    if (term.kind == Term::name) checkWorlds(word);
    if (term.kind == Term::field && !known.contains(word) && !realm.chronicle.isColumn(word)) wrong("no row has a \"" + word + "\"");
    if (term.kind == Term::call && word != "when" && !Function::find(word)) wrong("there is no function \"" + word + "\"");
    if (term.kind == Term::item && term.parts[0].kind == Term::name) checkRow(term.parts[0].word.str(), term.parts[1]);
    if (term.kind != Term::member) return;
    const Term& whole = term.parts[0].kind == Term::item ? term.parts[0].parts[0] : term.parts[0];
    if (whole.kind == Term::name || whole.kind == Term::own) checkField(whole.word.str(), word);
  }

  bool isTable(const std::string& name) const {
    return realm.chronicle.table(name) && !realm.records.contains(name) && !realm.given.has(name);
  }

  void checkRow(const std::string& name, const Term& row) {
    const bool isNamed = row.kind == Term::value && row.word.kind() == Json::string;
    if (isNamed && isTable(name) && realm.chronicle.row(name, row.word).isNull()) wrong(name + " has no row \"" + row.word.str() + "\"");
  }

  void checkField(const std::string& name, const std::string& field) {
    const auto row = bound.find(name);
    const std::string table = name == "rights" ? "base_vip" : row == bound.end() || row->second.empty() ? name : row->second;
    const auto kind = realm.records.find(table);
    const bool lacks = kind != realm.records.end() ? !kind->second.made.has(field) && !kind->second.gone.has(field)
                       : table == "constants"
                           ? !realm.given[table].has(field)
                           : (table != name || isTable(name)) && realm.chronicle.table(table) && !realm.chronicle.isColumnOf(table, field);
    if (lacks) wrong(name + " has no field \"" + field + "\"");
  }

  void wrong(std::string text) { problems.push_back({at->file, at->line, std::move(text)}); }

  const Realm& realm;
  AllRules rules;                            // whose names are settled anew, to hear what is wrong with them
  Names known{"rank"};                       // the fields of any row
  Names own;                                 // what the rule at hand takes and names
  std::map<std::string, std::string> bound;  // likewise, and the tables whose rows they are
  const Step* at = nullptr;
};

}  // namespace

std::vector<RuleProblem> checkRules(const Realm& realm) { return Checker(realm).problems; }

bool calls(const Realm& realm, std::string_view name, std::string_view other) {
  bool found = false;
  if (const Rule* rule = realm.rules.find(name))
    for (const Part& part : *rule) eachStep(part.steps, [&](const Step& step) { found |= step.verb == "call" && step.name == other; });
  return found;
}

void eachLineOf(const Realm& realm, std::string_view name, const std::function<void(const Step&)>& visit, bool ofOneAsk) {
  std::set<std::string, std::less<>> known;
  const std::function<void(std::string_view)> look = [&](std::string_view each) {
    const Rule* rule = known.emplace(each).second ? realm.rules.find(each) : nullptr;
    for (size_t i = 0; rule && i < rule->size(); ++i)
      eachStep((*rule)[i].steps, [&](const Step& step) {
        visit(step);
        const bool asksAnew = std::ranges::count(step.fields, "ask", &Step::Field::first);
        if (step.verb == "call" && !(ofOneAsk && asksAnew)) look(step.name);
      });
  };
  look(name);
}

std::string wordsOf(const Realm& realm, std::string_view request) {
  std::set<std::string> taken, told;
  const auto take = [&](const Term& term) {
    if (term.kind == Term::member && term.parts[0].kind == Term::name && term.parts[0].word == "ask") taken.insert(term.word.str());
  };
  eachLineOf(
      realm, request, [&](const Step& step) { eachTerm(step, take); }, true);

  const auto tell = [&](const std::string& path) { told.insert(path.substr(0, path.find('.'))); };
  const auto refuse = [&](const Term* why) {
    if (why && why->kind == Term::object)
      for (const Json& path : why->word.items()) tell(path.str());
  };
  eachLineOf(realm, request, [&](const Step& step) {
    for (const auto& [path, term] : step.fields)
      if (step.verb == "reply") tell(path);
    refuse(step.verb == "refuse" ? &step.term : step.clause("else"));
  });
  const auto listed = [](const std::set<std::string>& words) { return join({words.begin(), words.end()}, ", "); };
  return "(" + listed(taken) + ")" + (told.empty() ? "" : " → " + listed(told));
}

// All literal texts in a term. Those that he must own count as taken.
static void eachWord(const Term& term, bool taken, const std::function<void(const std::string&, bool)>& visit) {
  if (term.kind == Term::value && term.word.kind() == Json::string) visit(term.word.str(), taken);
  const bool owned = term.kind == Term::call && (term.word.str() == "canPay" || term.word.str() == "owned");
  for (const Term& part : term.parts) eachWord(part, taken || owned, visit);
}

std::vector<RuleGoods> goodsInRules(const Realm& realm) {
  std::vector<RuleGoods> all;
  const auto readStep = [&](const Step& step) {
    const auto note = [&](const std::string& word, bool taken) { all.push_back({step.file, step.line, taken, word}); };
    eachWord(step.term, step.verb == "pay", note);
    for (const auto& [word, term] : step.clauses)
      if (word != "else") eachWord(term, false, note);
    for (const auto& [field, term] : step.fields) {
      eachWord(term, false, note);
      const bool adds = step.verb == "set" && term.kind == Term::sum && field.starts_with("user.");  // user.soul = user.soul + …
      if (adds && term.parts[0].kind == Term::member && term.parts[0].word.str() == field.substr(5))
        note(field.substr(5) + ":", term.word.str() == "-");
    }
  };
  for (const auto& [name, rule] : realm.rules.all())
    if (!name.starts_with("Start."))
      for (const Part& part : rule) eachStep(part.steps, readStep);
  return all;
}

}  // namespace world
