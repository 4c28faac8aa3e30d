/*
 * Walks the parsed rules without running them and collects what can't work, such as unknown names,
 * fields, rows or goods. A Checker goes over the rules twice: first to learn which fields are
 * written and which tables callers pass, then to judge each part with that knowledge. bind() has
 * to come before a part's lines are looked at, as it notes the tables of their names. Problems go
 * through wrong(), which takes their place from `at`. The functions after the class use the same
 * walk to list what requests read and reply, and what goods rules mention.
 */
#include "world/checks.h"

#include <algorithm>
#include <set>

#include "world/names.h"
#include "world/turn.h"

namespace world {

namespace {

// A line comes before the lines within it, and both branches of an "if" are visited, whichever
// would run.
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

std::string rootOf(const std::string& path) { return path.substr(0, path.find('.')); }

void eachTerm(const Step& step, const std::function<void(const Term&)>& visit) {
  eachTerm(step.term, visit);
  for (const auto& [word, term] : step.clauses) eachTerm(term, visit);
  for (const auto& [field, term] : step.fields) eachTerm(term, visit);
}

// Serves for one run, over all rules or over a single line. The realm has to outlive it.
class Checker {
 public:
  explicit Checker(const Realm& realm) : realm(realm) {}

  // Two passes, as a rule can be called by one that comes later. In the first, `given` is still
  // empty, so a parameter that is merely passed on counts as unknown and makes the receiving
  // rule's parameter unknown too.
  void checkAll() {
    // With a name in it from the start, `known` is never empty here. checkRowNames() takes an
    // empty one to mean that the fields can't be judged.
    known = {"rank"};
    for (const auto& [table, kind] : realm.records)
      for (const auto& [field, value] : kind.made.members()) known.insert(field);
    // Kept apart from `given` until all callers are seen, as bind() would otherwise rely on the
    // first few.
    Tables handed;
    for (const auto& [name, rule] : realm.rules.all())
      for (const Part& part : rule) {
        bind(name, part);
        eachStep(part.steps, [&](const Step& step) {
          learn(step);
          // If a call of Pet.rise passes hero = user_hero[ask.id], and that table has a key,
          // "Pet.rise hero" gets the table user_hero. Another caller with a different table clears
          // it.
          for (const auto& [path, term] : step.fields)
            if (step.verb == "call" || step.verb == "timer") note(handed, step.name + " " + path, tableOf(term));
        });
      }
    given = handed;
    for (const auto& [name, rule] : realm.rules.all())
      for (const Part& part : rule) {
        own = namesOf(part);
        checkHead(name, rule, part);
        bind(name, part);
        eachStep(part.steps, [&](const Step& step) {
          at = &step;
          for (const std::string& name : namesOf(step)) checkOwn(name);
          check(step);
        });
        checkOrder(part.steps, givenTo(part));
      }
  }

  // Puts the line into a part without parameters, so that the methods for rules work on it.
  // checkOrder() isn't needed, as no line comes before this one.
  void checkAlone(const Step& line) {
    at = &line;
    if (holdsLines(line)) wrong("\"" + line.verb + "\" needs lines within it, and only a rule has those");
    const Part part{line.file, line.line, {}, {line}};
    own = namesOf(line);
    bind("", part);
    constexpr std::string_view naming[] = {"set", "list", "find", "rank"};  // other verbs may refuse, or change something
    // "set gold = 5" only defines a name that nothing reads, while "set user.gold = 5" writes to a
    // record.
    for (const std::string& name : own)
      if (std::ranges::count(naming, line.verb) && !isRead(name, part))
        wrong("\"" + name + "\" changes nothing, as this line doesn't use it: " +
              (line.verb == "set" ? "a field needs its record, such as user.gold" : "\"get\" shows what there is"));
    check(line);
  }
  std::vector<RuleProblem> problems;

 private:
  // Returns the table of a record or of rows. "": it isn't known.
  std::string tableOf(const Term& all) const {
    if (all.kind == Term::own) return bound.contains(all.word.str()) ? bound.at(all.word.str()) : "";
    if (all.kind == Term::item && all.parts[0].kind == Term::name) return isKeyed(all.parts[0].word.str()) ? tableOf(all.parts[0]) : "";
    // Here the member's word is the table itself: player(ask.id).user_mail has the table
    // user_mail. Any other member, such as mail.status, is a field and has none.
    if (all.kind == Term::member) return all.parts[0].kind == Term::call && all.parts[0].word == "player" ? all.word.str() : "";
    if (all.kind != Term::name) return "";
    return all.word == "players" ? "user" : all.word == "rights" ? "base_vip" : all.word.str();
  }

  using Tables = std::map<std::string, std::string>;
  // An entry that was cleared stays so, as a later table differs from it and clears it again. The
  // order of lines or callers therefore doesn't matter.
  static void note(Tables& tables, const std::string& name, const std::string& table) {
    if (const auto [known, isNew] = tables.emplace(name, table); known->second != table) known->second.clear();
  }

  // Notes to which table each name belongs. After "row mail = user_mail[ask.id]", "mail" has the fields of user_mail. A parameter belongs
  // to a table if all callers pass its records. A name with several meanings belongs to none.
  void bind(const std::string& rule, const Part& part) {
    bound = {{"result", ""}};
    for (const auto& [name, otherwise] : part.takes)
      if (const auto known = given.find(rule + " " + name); known != given.end()) bound[name] = known->second;
    eachStep(part.steps, [&](const Step& step) {
      for (const auto& [path, term] : step.fields)
        if (step.verb == "set" && path.find('.') == std::string::npos) note(bound, path, tableOf(term));
      // Two adds to different tables leave "added" without a table. The rows of a "rank" or of a
      // line with "into" have none either.
      if (step.verb == "add") note(bound, "added", step.name);
      else if (!step.name.empty()) note(bound, step.name, step.verb == "rank" || step.clause("into") ? "" : tableOf(step.term));
    });
  }

  // Notes the fields that rules write anywhere: rows of unknown origin may have them.
  void learn(const Step& step) {
    // In these lines a word without a dot is a parameter or a name of the rule, and would wrongly
    // pass as a column.
    const bool names = step.verb == "call" || step.verb == "timer" || step.verb == "set";
    for (const auto& [path, term] : step.fields)
      if (path.find('.') != std::string::npos) learnFields(path);
      else if (!names) known.insert(path);
    eachTerm(step, [&](const Term& term) {
      if (term.kind == Term::object)
        for (const Json& path : term.word.items()) learnFields(path.str());
    });
  }
  // The first of several words is the record and is left out: "mail.status" adds "status", "a.b.c"
  // adds "b" and "c", a lone "status" adds itself.
  void learnFields(const std::string& path) {
    const std::vector<std::string> words = split(path, '.');
    known.insert(words.begin() + (words.size() > 1), words.end());
  }

  // The parameters of "after Pet.rise(hero)" must be parameters of Pet.rise, or names that its lines define.
  void checkHead(const std::string& name, const Rule& rule, const Part& part) {
    // Stands in for a line, so that problems in the head get its place. It ends with this method,
    // so `at` has to be set again before the next report, as checkAll() does.
    Step head;
    head.file = part.file;
    head.line = part.line;
    at = &head;
    // Compares addresses, so `part` must be an element of the rule and not a copy.
    const bool isFirst = &part == &rule.front();
    if (name.ends_with(".waits") && !part.takes.empty()) wrong("nobody gives " + name + " anything");
    for (const auto& [each, otherwise] : part.takes) {
      checkOwn(each);
      eachTerm(otherwise, [&](const Term& term) { check(term); });
      if (!isFirst && !namesOf(rule.front()).contains(each)) wrong(name + " neither takes nor names \"" + each + "\"");
      // A parameter of the first part is also of use if a later part takes it: with "after
      // Pet.rise(hero)", Pet.rise needn't read hero itself. In a later part, only its own reading
      // counts.
      const auto reads = [&](const Part& other) { return &other == &part ? isRead(each, part) : isFirst && givenTo(other).contains(each); };
      if (std::none_of(rule.begin(), rule.end(), reads)) wrong("nobody reads \"" + each + "\": leave it out");
    }
  }
  static void eachOwn(const Term& whole, const std::function<void(const std::string& name)>& visit) {
    eachTerm(whole, [&](const Term& term) {
      if (term.kind == Term::own) visit(term.word.str());
    });
  }
  // Setting a field of the name counts as reading it, as mail.status = 1 needs the record. Setting
  // the name itself doesn't, nor does a parameter's use in its own default.
  static bool isRead(const std::string& name, const Part& part) {
    bool found = false;
    for (const auto& [each, otherwise] : part.takes)
      if (each != name) eachOwn(otherwise, [&](const std::string& other) { found |= other == name; });
    eachStep(part.steps, [&](const Step& step) {
      eachTerm(step, [&](const Term& term) { found |= term.kind == Term::own && term.word == name; });
      for (const auto& [path, term] : step.fields) found |= step.verb == "set" && path.starts_with(name + ".");
    });
    return found;
  }

  // Checks that each name is defined before it is read, on every way through the lines. Returns all names that are defined at the end.
  Names checkOrder(const std::vector<Step>& steps, Names said) {
    for (const Step& step : steps) {
      at = &step;
      // Adding the name also marks it as reported, so the lines that follow don't repeat the
      // problem.
      const auto read = [&](const std::string& name) {
        if (own.contains(name) && !isKnownEverywhere(realm, name) && said.insert(name).second)
          wrong("\"" + name + "\" isn't said on every way that leads here");
      };
      eachOwn(step.term, read);
      for (const auto& [clause, term] : step.clauses) eachOwn(term, read);
      // A value is read before its name counts as said. "set n = n + 1" thus needs an earlier n,
      // while the next field of the same line can use this one.
      for (const auto& [path, term] : step.fields) {
        eachOwn(term, read);
        if (step.verb == "set" && rootOf(path) != path) read(rootOf(path));
        if (step.verb == "set") said.insert(rootOf(path));
      }
      Names within = said;
      within.merge(namesOf(step));
      if (step.verb != "each") said = within;  // the lines of an "each" may never run
      const Names inner = checkOrder(step.steps, within), other = checkOrder(step.otherwise, within);
      // The lines of an "as" count as run, so their names stay known after it.
      if (step.verb == "as") said = inner;
      if (step.verb != "if") continue;
      // A branch that stops or refuses doesn't reach the next line, so the other one decides
      // alone. Otherwise a name has to be in both: if one says a and b, the other b and c, only b
      // is added.
      if (ends(step.steps)) said = other;
      else if (ends(step.otherwise)) said = inner;
      else std::ranges::set_intersection(inner, other, std::inserter(said, said.end()));
    }
    return said;
  }
  // Looks at the last line only. An empty branch counts as going on, and so does one that ends
  // with an "if", even if both its branches stop.
  static bool ends(const std::vector<Step>& steps) {
    return !steps.empty() && (steps.back().verb == "stop" || steps.back().verb == "refuse");
  }

  void checkOwn(const std::string& name) {
    if (isTable(name)) wrong("\"" + name + "\" is also a table: rename this, or the table if it is new");
    else if (name == "it" || isKnownEverywhere(realm, name)) wrong("\"" + name + "\" is known everywhere: give this another name");
  }
  void checkKnown(const std::string& name) {
    if (!isKnownEverywhere(realm, name))
      wrong("nothing here is called \"" + name +
            "\": a field needs its row, as in mail.status, and what a rule is given stands in its head");
  }

  void check(const Step& step) {
    at = &step;
    if (step.verb == "call" || step.verb == "timer")
      for (const std::string& why : misgiven(realm, step)) wrong(why);
    if (step.verb == "add" && !realm.records.contains(step.name)) wrong("there is no table \"" + step.name + "\"");
    if (const std::string table = tableOf(step.term); step.verb == "delete" && isAuthored(table))
      wrong("the rows of " + table + " can't be deleted, only records can");
    for (const auto& [path, term] : step.fields) {
      const std::vector<std::string> words = split(path, '.');
      // Only the first word is taken as a column of the new row; what follows it isn't checked.
      if (step.verb == "add") checkField(step.name, step.name, words[0]);
      // Only a request written out as a value can be looked up. Anything else passes the check
      // below.
      const std::string request = step.verb == "push" && step.name == "api" && term.kind == Term::value ? term.word.text() : "";
      const Rule* answer = realm.rules.find(request);
      if (!request.empty() && (!answer || !answer->front().takes.empty())) wrong("no rule answers " + request);
      if (step.verb == "set" && words.size() > 1) {
        const bool isOwn = own.contains(words[0]);
        if (!isOwn) checkKnown(words[0]);
        // Makes the term that the path's first word would be in an expression, so that written and
        // read fields find their table in the same way.
        const std::string table = tableOf({isOwn ? Term::own : Term::name, words[0], {}});
        checkField(words[0], table, words[1]);
        if (isAuthored(table) && !step.file.empty())  // a lever may change a price, to try it
          wrong("\"" + words[0] + "\" is a row of " + table + ", which everybody shares: change a copy, such as merged(" + words[0] + ")");
      }
    }
    eachTerm(step, [&](const Term& term) { check(term); });
    for (const auto& [clause, term] : step.clauses)
      if (isOfRows(step, clause)) checkRowNames(tableOf(step.term), term);
    if ((step.verb == "grant" || step.verb == "pay") && realm.chronicle.table("base_item"))
      eachTerm(step.term, [&](const Term& term) { checkGoods(term.word.text()); });
  }

  // Checks the names in a "where", "by" or "into" for rows of this table.
  void checkRowNames(const std::string& table, const Term& asked) {
    eachTerm(asked, [&](const Term& term) {
      const std::string& name = term.word.str();
      const bool isField = term.kind == Term::field;
      if ((term.kind == Term::own || term.kind == Term::name) && hasField(table, name)) wrong(twoMeanings(name));
      // Matters when the table is unknown: the name passes if a rule writes it somewhere or any
      // table has such a column. For a known table, checkField() below asks that table alone.
      const bool isKnown = known.empty() || known.contains(name) || realm.chronicle.isColumn(name);
      if (isField && !isTable(table) && !isKnown) wrong("no row has a \"" + name + "\"");
      if (isField) checkField(table, table, name);
    });
  }

  // Checks the codes in a text, such as "gold:5,i_1001:2". It can be incomplete, as in "gold:" + amount.
  void checkGoods(const std::string& words) {
    // In "gold:5" the code is "gold". A piece without a colon, such as "5", equals its code and is
    // skipped, as is ":5", which has no code.
    for (const std::string& piece : split(words))
      if (const std::string code = piece.substr(0, piece.find(':')); !code.empty() && code != piece && !canOwn(realm.chronicle, code))
        wrong("nobody can own \"" + code + "\"");
  }

  void check(const Term& term) {
    const std::string& word = term.word.str();
    if (term.kind == Term::name) checkKnown(word);
    if (term.kind == Term::call) {
      const Function* function = Function::find(word);
      const std::string why = function ? function->misgiven(term.parts.size()) : "there is no function \"" + word + "\"";
      if (!why.empty()) wrong(why);
    }
    if (term.kind == Term::item && term.parts[0].kind == Term::name) checkRow(term.parts[0].word.str(), term.parts[1]);
    if (term.kind != Term::member) return;
    // Looks through brackets: in user_mail[ask.id].status, the item's first part is user_mail,
    // whose table has to have the field. For mail.status it is mail itself.
    const Term& whole = term.parts[0].kind == Term::item ? term.parts[0].parts[0] : term.parts[0];
    checkField(whole.word.str(), tableOf(whole), word);
  }

  bool isTable(const std::string& name) const { return realm.records.contains(name) || realm.chronicle.table(name) || name == "constants"; }
  // A table that is also a kind of record or stands in realm.given doesn't count, so lines that
  // set or delete its rows pass.
  bool isAuthored(const std::string& table) const {
    return realm.chronicle.table(table) && !realm.records.contains(table) && !realm.given.has(table);
  }
  bool isKeyed(const std::string& table) const {
    const auto kind = realm.records.find(table);
    return kind == realm.records.end() ? isAuthored(table) : !kind->second.key.empty();
  }
  // If there is a kind of record by this name, it alone decides, even if the chronicle has columns
  // for the table.
  bool hasField(const std::string& table, const std::string& name) const {
    const auto kind = realm.records.find(table);
    if (kind != realm.records.end()) return kind->second.made.has(name) || kind->second.gone.has(name);
    // Chronicle::read() notes no columns for the constants it merges, so they are looked up by
    // themselves.
    return table == "constants" ? realm.given[table].has(name) : realm.chronicle.isColumnOf(table, name);
  }

  // Only an id written as a text is looked up; a number or an expression passes.
  void checkRow(const std::string& table, const Term& row) {
    const bool isNamed = row.kind == Term::value && row.word.kind() == Json::string;
    if (isNamed && isAuthored(table) && realm.chronicle.row(table, row.word).isNull())
      wrong(table + " has no row \"" + row.word.str() + "\"");
  }

  void checkField(const std::string& name, const std::string& table, const std::string& field) {
    if (isTable(table) && !hasField(table, field)) wrong(name + " has no field \"" + field + "\"");
  }

  // Reports each problem once: a line can be below several heads, and contain a name twice.
  void wrong(std::string text) {
    RuleProblem problem{at->file, at->line, std::move(text)};
    if (!std::ranges::count(problems, problem)) problems.push_back(std::move(problem));
  }

  const Realm& realm;
  Names known;   // fields of any row. Empty for a single line, as it takes all rules to know them
  Names own;     // parameters of the current rule, and names that its lines define
  Tables bound;  // by name: the table of the record or rows
  Tables given;  // by "RULE PARAMETER": the table, if all callers pass its records
  // the line or head that wrong() names; has to be set before each check
  const Step* at = nullptr;
};

}  // namespace

std::vector<RuleProblem> checkRules(const Realm& realm) {
  Checker checker(realm);
  checker.checkAll();
  return checker.problems;
}

std::vector<RuleProblem> checkLine(const Realm& realm, const Step& line) {
  Checker checker(realm);
  checker.checkAlone(line);
  return checker.problems;
}

bool calls(const Realm& realm, std::string_view name, std::string_view other) {
  bool found = false;
  if (const Rule* rule = realm.rules.find(name))
    for (const Part& part : *rule) eachStep(part.steps, [&](const Step& step) { found |= step.verb == "call" && step.name == other; });
  return found;
}

void eachLineOf(const Realm& realm, std::string_view name, const std::function<void(const Step&)>& visit, bool ofOneAsk) {
  // Each rule is visited once, so rules that call each other come to an end.
  std::set<std::string, std::less<>> known;
  const std::function<void(std::string_view)> look = [&](std::string_view each) {
    const Rule* rule = known.emplace(each).second ? realm.rules.find(each) : nullptr;
    for (size_t i = 0; rule && i < rule->size(); ++i)
      eachStep((*rule)[i].steps, [&](const Step& step) {
        visit(step);
        // A skipped call doesn't enter the rule in `known`, so another call without its own "ask"
        // still visits it.
        const bool hasOwnAsk = std::ranges::count(step.fields, "ask", &Step::Field::first);
        if (step.verb == "call" && !(ofOneAsk && hasOwnAsk)) look(step.name);
      });
  };
  look(name);
}

std::string wordsOf(const Realm& realm, std::string_view request) {
  std::set<std::string> taken, told;
  const auto take = [&](const Term& term) {
    if (term.kind == Term::member && term.parts[0].kind == Term::name && term.parts[0].word == "ask") taken.insert(term.word.str());
  };
  // Leaves out rules with another "ask", whose parameters aren't those of the request. The walk
  // for the replies below includes them, as what they reply counts all the same.
  eachLineOf(
      realm, request, [&](const Step& step) { eachTerm(step, take); }, true);

  const auto tell = [&](const std::string& path) { told.insert(path.substr(0, path.find('.'))); };
  // A refusal with an object replies its keys; one with a plain text adds none. `why` is null for
  // a line without "else".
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

// Visits all literal texts in an expression. taken: the text is a cost, or something that the player must own.
static void eachWord(const Term& term, bool taken, const std::function<void(const std::string&, bool)>& visit) {
  if (term.kind == Term::value && term.word.kind() == Json::string) visit(term.word.str(), taken);
  // Holds for everything below the call: in canPay("gold:5"), "gold:5" is a cost, even where the
  // line itself pays nothing.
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
      // 5 is the length of "user.". In user.soul = user.soul - 3, the sum's first part is the
      // member soul, so "soul:" is noted as a cost; with + it is an award. 3 + user.soul isn't
      // recognized, as its first part is no member.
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
