// What the server does with a request, as lines of a few verbs in content/world/rules/*.yaml:
//   Mail.GetPrize:
//     - row mail = user_mail[ask.id]
//     - require mail.status < 2 else "World/mailFull"
//     - grant mail.prizes
//     - set mail.status = 2
//     - reply reason = 1, awards.ok = 1
// What a rule takes of whoever calls it stands in its head, "Mail.award(whom, title, prizes):"; it knows nothing else of him.
// The records that it changed (content/world/records/) go with the reply by themselves. Where nobody has asked, in a timer or for
// another player, a push makes the game ask:
//     - push api with api = "Mail.MyMails"
#pragma once
#include <map>

#include "engine/core/json.h"

namespace world {

// An expression: what it is, and what it is made of.
struct Term {
  // A name is something of the world's, the rule's own, a field of the row at hand, or "it", the row (world/names.h).
  enum Kind : uint8_t { value, name, own, field, row, member, item, call, object, all, any, no, sum, less, same, product } kind = value;
  bool isName() const { return kind >= name && kind <= row; }
  Json word;  // the value, the name or the sign; an object's keys
  std::vector<Term> parts;
};

struct Step {
  using Field = std::pair<std::string, Term>;  // "awards.ok" = 1
  std::string verb, name, source;              // source: the line, for whoever has to mend it
  std::string file;
  int line = 0;
  Term term;
  std::map<std::string, Term, std::less<>> clauses;  // where, by, most, into, else, to, in, named
  std::vector<Field> fields;
  std::vector<Step> steps, otherwise;               // of what holds lines; the other branch of "if"
  const Term* clause(std::string_view name) const;  // null: the line has none
};

Term parseTerm(std::string_view text);  // these throw std::invalid_argument
Step parseStep(std::string_view line);
bool holdsLines(const Step& step);  // "if", "each" and "as" do

// What stands under one head.
struct Part {
  std::string file;
  int line = 0;
  std::vector<Step::Field> takes;  // the names in its brackets, each with what it is where nobody gives it: itself, if somebody has to
  std::vector<Step> steps;
};

using Rule = std::vector<Part>;  // its own lines, then those of each "after NAME"
using AllRules = std::map<std::string, Rule, std::less<>>;

class Rules {
 public:
  void read(const std::string& folder);  // throws with file and line
  const Rule* find(std::string_view name) const;
  const AllRules& all() const { return rules; }
  AllRules& all() { return rules; }

 private:
  AllRules rules;
};

}  // namespace world
