#include "world/checks.h"

#include <set>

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
  explicit Checker(const Realm& realm) : realm(realm) {
    for (const auto& [table, kind] : realm.records)
      for (const auto& [field, value] : kind.made.members()) known.insert(field);
    eachPart(
        [&](const std::string& rule, const std::vector<Step>& steps) { eachStep(steps, [&](const Step& step) { learn(rule, step); }); });
    handDown();
    eachPart([&](const std::string& rule, const std::vector<Step>& steps) {
      own = &names[rule];
      bind(steps);
      eachStep(steps, [&](const Step& step) { check(step); });
    });
  }
  std::vector<RuleProblem> problems;

 private:
  void eachPart(const std::function<void(const std::string&, const std::vector<Step>&)>& visit) const {
    for (const auto& [name, rule] : realm.rules.all())
      for (const std::vector<Step>& steps : rule) visit(name, steps);
  }

  // After "row mail = user_mail[ask.id]" a mail has the fields of that table. A name with several meanings in a rule has none here.
  void bind(const std::vector<Step>& steps) {
    static const std::set<std::string_view> single{"row", "find", "pick", "each"};
    bound.clear();
    eachStep(steps, [&](const Step& step) {
      const Term& whole = step.term.kind == Term::item ? step.term.parts[0] : step.term;
      const bool isRow = single.contains(step.verb) && whole.kind == Term::name && !own->contains(whole.word.str()) && !step.clause("into");
      const std::string table = isRow ? whole.word.str() : "";
      if (!step.name.empty() && step.verb != "call" && step.verb != "timer" && step.verb != "push")
        if (const auto [known, isNew] = bound.emplace(step.name, table); known->second != table) known->second.clear();
      for (const auto& [path, term] : step.fields)
        if (step.verb == "set" && path.find('.') == std::string::npos) bound[path].clear();
    });
  }

  // What a rule names is known there and in what it calls, never in who has called it. Rows, records and replies lend their fields
  // anywhere.
  void learn(const std::string& rule, const Step& step) {
    static const std::set<std::string_view> speakOfOthers{"call", "timer", "push", "add"};
    const bool hands = step.verb == "call" || step.verb == "timer";
    if (!speakOfOthers.contains(step.verb)) names[rule].insert(step.name);
    if (step.verb == "call") calls.emplace(rule, step.name);
    for (const auto& [path, term] : step.fields)
      if (path.find('.') != std::string::npos) learnFields(path);
      else if (hands) names[step.name].insert(path);
      else if (step.verb == "set") names[rule].insert(path);
      else known.insert(path);
    eachTerm(step, [&](const Term& term) {
      if (term.kind == Term::object)
        for (const Json& path : term.word.items()) learnFields(path.str());
    });
  }
  void learnFields(const std::string& path) {
    const std::vector<std::string> words = split(path, '.');
    known.insert(words.begin() + (words.size() > 1), words.end());
  }
  void handDown() {
    for (bool isMore = true; std::exchange(isMore, false);)
      for (const auto& [caller, called] : calls) {
        std::set<std::string>& his = names[called];
        const size_t before = his.size();
        his.insert(names[caller].begin(), names[caller].end());
        isMore |= his.size() != before;
      }
  }

  void check(const Step& step) {
    at = &step;
    const bool names = step.verb == "call" || step.verb == "timer";
    if (names && !realm.rules.find(step.name) && !Native::find(step.name)) wrong("there is nothing to call \"" + step.name + "\"");
    if (step.verb == "add" && !realm.records.contains(step.name)) wrong("there is no table \"" + step.name + "\"");
    for (const auto& [path, term] : step.fields) {
      const std::vector<std::string> words = split(path, '.');
      if (step.verb == "add") checkField(step.name, words[0]);
      const std::string request = step.verb == "push" && step.name == "api" && term.kind == Term::value ? term.word.text() : "";
      if (!request.empty() && !realm.rules.find(request)) wrong("no rule answers " + request);
      if (step.verb == "set" && words.size() > 1) {
        checkName(words[0]);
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
    if (term.kind == Term::name) checkName(word);
    if (term.kind == Term::call && word != "when" && !Function::find(word)) wrong("there is no function \"" + word + "\"");
    if (term.kind == Term::item && term.parts[0].kind == Term::name) checkRow(term.parts[0].word.str(), term.parts[1]);
    if (term.kind != Term::member) return;
    const Term& whole = term.parts[0].kind == Term::item ? term.parts[0].parts[0] : term.parts[0];
    if (whole.kind == Term::name) checkField(whole.word.str(), word);
  }

  void checkName(const std::string& name) {
    if (known.contains(name) || own->contains(name) || Turn::isBuiltIn(name) || realm.given.has(name) || realm.records.contains(name))
      return;
    if (!realm.chronicle.table(name) && !realm.chronicle.isColumn(name)) wrong("nothing is called \"" + name + "\"");
  }

  // Not where the rule itself names something so.
  bool isTable(const std::string& name) const {
    return realm.chronicle.table(name) && !own->contains(name) && !realm.records.contains(name) && !realm.given.has(name);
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
  std::set<std::string> known{"result", "added", "rank", "hero", "got"};
  std::map<std::string, std::set<std::string>> names{{"Start.hero", {"many"}}};  // by rule; a lever gives that one
  std::set<std::pair<std::string, std::string>> calls;                           // who calls whom
  const std::set<std::string>* own = nullptr;                                    // those of the rule at hand
  std::map<std::string, std::string> bound;                                      // likewise, and the tables whose rows they are
  const Step* at = nullptr;
};

}  // namespace

std::vector<RuleProblem> checkRules(const Realm& realm) { return Checker(realm).problems; }

bool calls(const Realm& realm, std::string_view name, std::string_view other) {
  bool found = false;
  if (const Rule* rule = realm.rules.find(name))
    for (const std::vector<Step>& steps : *rule)
      eachStep(steps, [&](const Step& step) { found |= step.verb == "call" && step.name == other; });
  return found;
}

void eachLineOf(const Realm& realm, std::string_view name, const std::function<void(const Step&)>& visit) {
  std::set<std::string, std::less<>> known;
  const std::function<void(std::string_view)> look = [&](std::string_view each) {
    const Rule* rule = known.emplace(each).second ? realm.rules.find(each) : nullptr;
    for (size_t i = 0; rule && i < rule->size(); ++i)
      eachStep((*rule)[i], [&](const Step& step) {
        visit(step);
        if (step.verb == "call") look(step.name);
      });
  };
  look(name);
}

std::string wordsOf(const Realm& realm, std::string_view request) {
  std::set<std::string> taken, told;
  eachLineOf(realm, request, [&](const Step& step) {
    eachTerm(step, [&](const Term& term) {
      if (term.kind == Term::member && term.parts[0].kind == Term::name && term.parts[0].word == "ask") taken.insert(term.word.str());
    });
    for (const auto& [path, term] : step.fields)
      if (step.verb == "reply") told.insert(path.substr(0, path.find('.')));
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
      for (const std::vector<Step>& steps : rule) eachStep(steps, readStep);
  return all;
}

}  // namespace world
