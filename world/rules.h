// What the server does with a request, as lines of a few verbs in content/world/rules/*.yaml:
//   Mail.GetPrize:
//     - row mail = user_mail[ask.id]
//     - require mail.status < 2 else "World/mailFull"
//     - grant mail.prizes
//     - set mail.status = 2
//     - reply reason = 1, awards.ok = 1
// The records that it changed (content/world/records/) go with the reply by themselves. Where nobody has asked, in a timer or for
// another player, a push makes the game ask:
//     - push api with api = "Mail.MyMails"
#pragma once
#include <map>

#include "engine/core/json.h"

namespace world {

// An expression: what it is, and what it is made of.
struct Term {
  enum Kind : uint8_t { value, name, member, item, call, object, all, any, no, sum, less, same, product } kind = value;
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
  std::vector<Step> steps, otherwise;               // of "if" and "each"
  const Term* clause(std::string_view name) const;  // null: the line has none
};

Term parseTerm(std::string_view text);  // these throw std::invalid_argument
Step parseStep(std::string_view line);

using Rule = std::vector<std::vector<Step>>;  // its own lines, then those of each "after NAME"

class Rules {
 public:
  void read(const std::string& folder);  // throws with file and line
  const Rule* find(std::string_view name) const;
  const std::map<std::string, Rule, std::less<>>& all() const { return rules; }

 private:
  std::map<std::string, Rule, std::less<>> rules;
};

}  // namespace world
