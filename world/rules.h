// What the server does with a request, written in content/world/rules/*.yaml as lines that begin with a verb:
//   Mail.GetPrize:
//     - row mail = user_mail[ask.id]
//     - require mail.status < 2 else "World/mailEmpty"
//     - grant mail.prizes
//     - set mail.status = 2
//     - reply reason = 1, awards.ok = 1
// A rule's parameters are in its head, "Mail.award(whom, title, content, prizes):". It knows no other names of its caller.
// Changed records (content/world/records/) go into the reply by themselves. In a timer, or for another player, there is no reply. There a
// push makes the game send a request:
//     - push api with api = "Mail.MyMails"
#pragma once
#include <map>

#include "engine/core/json.h"

namespace world {

// An expression, as a tree.
struct Term {
  // name: known everywhere; own: known in this rule; field: of the current row; row: "it", the row itself (world/names.h).
  enum Kind : uint8_t { value, name, own, field, row, member, item, call, object, all, any, no, sum, less, same, product } kind = value;
  bool isName() const { return kind >= name && kind <= row; }
  Json word;  // the value, the name or the operator; an object's keys
  std::vector<Term> parts;
};

struct Step {
  using Field = std::pair<std::string, Term>;  // "awards.ok" = 1
  std::string verb, name, source;              // source: the line as written, for error messages
  std::string file;
  int line = 0;
  Term term;
  std::map<std::string, Term, std::less<>> clauses;  // where, by, most, into, else, to, in, named
  std::vector<Field> fields;
  std::vector<Step> steps, otherwise;               // the lines below this one, and those below its "else"
  const Term* clause(std::string_view name) const;  // null: there is none
};

Term parseTerm(std::string_view text);  // parseTerm() and parseStep() throw std::invalid_argument
Step parseStep(std::string_view line);
bool holdsLines(const Step& step);  // "if", "each" and "as" do

// The lines below one head: a rule's own, or those of an "after".
struct Part {
  std::string file;
  int line = 0;
  std::vector<Step::Field> takes;  // its parameters and their defaults. Without a default: the parameter itself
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
