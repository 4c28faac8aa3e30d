/*
 * Turns rules written in YAML into steps and terms, without running them. Rules::read goes through
 * the files; for each title it has parseHead read the name and parameters, and RuleFile walk the
 * lines, nested ones included. Each line goes to parseStep, which looks up its verb in `shapes`
 * and lets a Parser read the expressions. Whatever isn't understood throws, and Rules::read adds
 * the file and, where known, the line. Rules may add to rules of other files, so whether each one
 * exists is checked only at the end.
 */
#include "world/rules.h"

#include <algorithm>
#include <set>
#include <stdexcept>

#include "engine/io/authored.h"
#include "engine/io/files.h"

namespace world {

// --- expressions

namespace {

// A recursive descent parser that looks one word ahead: `word` and `kind` describe the first word
// not yet used, and each method leaves them at the one after its own part. From loosest to
// tightest bind "or", "and", "not", comparisons, sums, products, then minus, members and items. It
// only views the text, which must outlive it.
class Parser {
 public:
  explicit Parser(std::string_view text) : text(text) { next(); }

  std::string word;  // the current word
  enum { end, name, number, quoted, sign } kind = end;

  // Quoted words never match, so the text "or" in quotes can't be taken for the operator.
  bool is(std::string_view what) const { return word == what && (kind == sign || kind == name); }
  bool take(std::string_view what) { return is(what) && (next(), true); }
  void need(std::string_view what) {
    if (!take(what))
      throw std::invalid_argument("\"" + std::string(what) + "\" is missing " + (kind == end ? "at the end" : "before \"" + word + "\""));
  }
  std::string takeName() {
    if (kind != name) throw std::invalid_argument("a name is missing " + (kind == end ? "at the end" : "before \"" + word + "\""));
    const std::string taken = word;
    next();
    return taken;
  }
  std::string takePath() {  // such as Mail.GetPrize or awards.ok
    std::string path = takeName();
    while (take(".")) path += "." + takeName();
    return path;
  }

  Term term() { return either(); }
  std::vector<Step::Field> fields() {
    std::vector<Step::Field> all;
    do {
      const std::string path = takePath();
      // A path with a dot has no short form: "reply awards.ok" fails, as "=" is missing.
      const bool isShort = !is("=") && path.find('.') == std::string::npos;  // "reply mail" is "reply mail = mail"
      if (!isShort) need("=");
      all.emplace_back(path, isShort ? Term{Term::name, path, {}} : term());
    } while (take(","));
    return all;
  }

  void next() {
    while (at < text.size() && text[at] == ' ') ++at;
    const size_t from = at;
    const auto letter = [&](size_t i) { return i < text.size() && (isalnum(uint8_t(text[i])) || text[i] == '_'); };
    if (at == text.size()) kind = end;
    else if (text[at] == '"' || text[at] == '\'') {
      // A quote ends at the next mark of its own kind and there are no escapes, so a text with
      // double quotes in it must stand in single ones. The word is kept without its marks, hence
      // the early return.
      at = text.find(text[at], at + 1);
      if (at == std::string_view::npos) throw std::invalid_argument("a quote that never ends");
      kind = quoted;
      word = text.substr(from + 1, at++ - from - 1);
      return;
    } else if (isdigit(uint8_t(text[at]))) {
      while (letter(at) || (at < text.size() && text[at] == '.')) ++at;
      kind = number;
    } else if (letter(at)) {
      while (letter(at)) ++at;
      kind = name;
    } else {
      // Only "<=", ">=", "!=" and "==" are read as one sign of two characters. Any other character
      // is a sign by itself, even an unknown one, and is refused later by whoever doesn't expect
      // it.
      at += at + 1 < text.size() && text[at + 1] == '=' && std::string_view("<>!=").find(text[at]) != std::string_view::npos ? 2 : 1;
      kind = sign;
    }
    word = text.substr(from, at - from);
  }

 private:
  static Term made(Term::Kind kind, Json word, std::vector<Term> parts) { return {kind, std::move(word), std::move(parts)}; }

  Term either() {
    // Looping, not recursing, groups from the left: "a or b or c" becomes (a or b) or c. In sums
    // and products this matters, as 9 - 3 - 2 must be 4 and not 8.
    Term left = both();
    while (take("or")) left = made(Term::any, {}, {left, both()});
    return left;
  }
  Term both() {
    Term left = comparison();
    while (take("and")) left = made(Term::all, {}, {left, comparison()});
    return left;
  }
  Term comparison() {
    // "not" covers a whole comparison but no "and": "not a == b and c" is (not (a == b)) and c.
    if (take("not")) return made(Term::no, {}, {comparison()});
    Term left = sum();
    // Comparisons don't chain: in "a < b < c" the second "<" is left over, and `finished` refuses
    // it. "==" and "!=" become Term::same, the other four Term::less; the sign in the term's word
    // tells them apart.
    for (const char* sign : {"==", "!=", "<=", ">=", "<", ">"})
      if (take(sign)) return made(sign[1] == '=' && sign[0] != '<' && sign[0] != '>' ? Term::same : Term::less, sign, {left, sum()});
    return left;
  }
  Term sum() {
    Term left = product();
    while (is("+") || is("-")) {
      // The sign is copied first, because next() overwrites `word`.
      const std::string sign = word;
      next();
      left = made(Term::sum, sign, {left, product()});
    }
    return left;
  }
  Term product() {
    Term left = single();
    while (is("*") || is("/") || is("%")) {
      const std::string sign = word;
      next();
      left = made(Term::product, sign, {left, single()});
    }
    return left;
  }
  Term object() {  // {uid, name = user.name}
    // Names go to `word` and their terms to `parts`, at the same index: {uid, name = user.name}
    // has the names uid and name, and the parts uid and user.name. The empty {} is handled apart,
    // as fields() needs at least one name.
    Term made{Term::object, Json::list(), {}};
    for (const auto& [path, term] : is("}") ? std::vector<Step::Field>() : fields()) {
      made.word.add(path);
      made.parts.push_back(term);
    }
    need("}");
    return made;
  }
  Term single() {
    Term made;
    // A minus is a subtraction from 0. The inner call has already read what follows the operand,
    // so -a.b is 0 - (a.b), and -2 * 3 is (0 - 2) * 3.
    if (take("-")) return Parser::made(Term::sum, "-", {Term{Term::value, 0, {}}, single()});
    if (take("(")) {
      made = either();
      need(")");
    } else if (take("{")) {
      made = object();
    } else if (kind == number) {
      // The dot decides the type: 5 is a whole number, 5.0 a double.
      made.word = word.find('.') == std::string::npos ? Json(as<int64_t>(Json(word))) : Json(as<double>(Json(word)));
      next();
    } else if (kind == quoted) {
      made.word = word;
      next();
    } else if (is("true") || is("false")) {
      made.word = word == "true";
      next();
    } else {
      made = {Term::name, takeName(), {}};
      // Only a plain name can be called. In "a.b(x)" the bracket comes after a member, stays
      // unread and is refused.
      if (take("(")) {
        made.kind = Term::call;
        while (!take(")")) {
          made.parts.push_back(either());
          if (!is(")")) need(",");
        }
      }
    }
    // Each suffix wraps what was read so far: a.b[2].c is member c of item 2 of member b of a.
    // After a dot there must be a name, so a.1 is refused and a[1] is the way to write it.
    for (;;) {
      if (take(".")) made = Parser::made(Term::member, takeName(), {made});
      else if (take("[")) {
        made = Parser::made(Term::item, {}, {made, either()});
        need("]");
      } else return made;
    }
  }

  std::string_view text;
  size_t at = 0;
};

}  // namespace

// Call this after the last part of a text. Without it "a b" would pass as "a", and the rest would
// be lost silently.
static void finished(const Parser& parser) {
  if (parser.kind != Parser::end) throw std::invalid_argument("\"" + parser.word + "\" isn't understood here");
}

Term parseTerm(std::string_view text) {
  Parser parser(text);
  Term term = parser.term();
  finished(parser);
  return term;
}

// --- heads

namespace {
struct Head {
  bool follows;  // "after …"
  std::vector<std::string> rules = {};
  std::vector<Step::Field> takes = {};
};
}  // namespace

// Reads a head: Mail.award(whom, title, prizes = ""), or after Skill.learn, Skill.forget(hero)
static Head parseHead(std::string_view title) {
  constexpr std::string_view after = "after ";
  Head head{title.starts_with(after)};
  Parser parser(head.follows ? title.substr(after.size()) : title);
  // Only a head with "after" may name several rules; elsewhere the comma is left over and refused.
  do head.rules.push_back(parser.takePath());
  while (head.follows && parser.take(","));
  if (parser.take("(")) {
    // A parameter without "=" comes out as a term that is its own name, so `whom` has the term
    // whom, while prizes has the text after its "=". Empty brackets are refused: a rule without
    // parameters is written without them.
    head.takes = parser.fields();
    parser.need(")");
  }
  finished(parser);
  return head;
}

// --- lines

// What follows a verb. head: an expression, "name = expression", "name in expression", a name, "field = expression, …", or nothing.
// clauses: may follow after that, each once. needs: the clause that must not be missing.
struct LineShape {
  const char* verb;
  enum Head { term, named, each, name, fields, bare } head;
  const char* clauses = "";
  const char* needs = "";
};
// Clauses are separated by spaces, as parseStep splits them there. "with" goes only to verbs whose
// head is a name: it fills the same `fields` as a head of fields, and would overwrite them.
constexpr LineShape shapes[] = {{"require", LineShape::term, "else"},
                                {"refuse", LineShape::term},
                                {"pay", LineShape::term, "else"},
                                {"grant", LineShape::term},
                                {"set", LineShape::fields},
                                {"add", LineShape::name, "with"},
                                {"delete", LineShape::term, "where"},
                                {"row", LineShape::named, "where by into else"},
                                {"find", LineShape::named, "where by into"},
                                {"list", LineShape::named, "where by most into"},
                                {"rank", LineShape::named, "where by most into"},
                                {"pick", LineShape::named, "where by else"},
                                {"each", LineShape::each, "where by most into"},
                                {"if", LineShape::term},
                                {"as", LineShape::term},
                                {"stop", LineShape::bare},
                                {"call", LineShape::name, "with"},
                                {"reply", LineShape::fields},
                                {"push", LineShape::name, "to with"},
                                {"timer", LineShape::name, "in named with", "in"},
                                {"hasten", LineShape::term, "by", "by"},
                                {"cancel", LineShape::term}};

// Returns null if the line has no such clause. The pointer leads into this step and lasts no
// longer than it.
const Term* Step::clause(std::string_view name) const {
  const auto found = clauses.find(name);
  return found == clauses.end() ? nullptr : &found->second;
}

Step parseStep(std::string_view line) {
  Parser parser(line);
  Step step;
  step.source = line;
  step.verb = parser.takeName();
  const LineShape* shape = std::ranges::find(shapes, step.verb, &LineShape::verb);
  if (shape == std::end(shapes)) throw std::invalid_argument("there is no verb \"" + step.verb + "\"");
  if (shape->head == LineShape::name) step.name = parser.takePath();
  if (shape->head == LineShape::named || shape->head == LineShape::each) {
    step.name = parser.takeName();
    parser.need(shape->head == LineShape::named ? "=" : "in");
  }
  if (shape->head == LineShape::fields) step.fields = parser.fields();
  else if (shape->head != LineShape::name && shape->head != LineShape::bare) step.term = parser.term();
  // Clauses are struck off as they are met, so a second one of the same name is refused and what
  // remains is what is absent. "timer Mail.send in 60 with uid" strikes "in" and "with" and leaves
  // "named"; as "in" is gone, the need is met.
  std::vector<std::string> clauses = split(shape->clauses, ' ');
  while (parser.kind == Parser::name) {
    const std::string clause = parser.takeName();
    if (!std::erase(clauses, clause))
      throw std::invalid_argument(
          format("\"{0}\" isn't understood here: {1} may follow", clause, clauses.empty() ? "nothing" : "only " + join(clauses, ", ")));
    if (clause == "with") step.fields = parser.fields();
    else step.clauses[clause] = parser.term();
  }
  finished(parser);
  if (std::ranges::count(clauses, shape->needs)) throw std::invalid_argument(format("\"{0}\" needs \"{1}\"", step.verb, shape->needs));
  return step;
}

bool holdsLines(const Step& step) { return step.verb == "if" || step.verb == "each" || step.verb == "as"; }

namespace {
// Reads the lines of one file. `at` isn't restored after nested lines, so when something throws it
// still points to the innermost line, and Rules::read can look up its number in `lines`.
struct RuleFile {
  std::string name;
  std::map<std::string, int> lines = {};
  std::string at = {};  // the path of the line that is being read, such as "Mail.send.2"

  // Reads a list of lines. Each is a text, or an object {"if mail.status < 2": [lines], "else": [lines]}.
  std::vector<Step> steps(const Json& all, const std::string& path) {
    // Null counts as an empty list, which is what an "if" without an "else" gives.
    if (!all.isNull() && !all.isArray()) {
      at = path;
      throw std::invalid_argument("lines begin with a dash, as in \"- stop\"");
    }
    std::vector<Step> steps;
    for (int i = 0; i < int(all.size()); ++i) {
      // `here` keeps this line's path, since reading the lines within it changes `at`. Paths must
      // be built just as parseYaml builds them, or `lines` finds no number.
      const std::string here = at = path + "." + text(i);
      const std::string head = all[i].isObject() ? all[i].members().at(0).first : all[i].text();
      Step& step = steps.emplace_back(parseStep(head));
      step.file = name;
      step.line = lines[here];
      checkWithin(step, all[i]);
      step.steps = this->steps(all[i][head], here + "." + head);
      step.otherwise = this->steps(all[i]["else"], here + ".else");
    }
    return steps;
  }

  // Refuses colons and keys that don't belong to the verb, as YAML allows them after any line.
  static void checkWithin(const Step& step, const Json& line) {
    // The first key is the line itself and its value the lines within it; "else" can only be a
    // later key.
    const bool hasLines = line.isObject() && line.members()[0].second.size();
    if (holdsLines(step) && !hasLines)
      throw std::invalid_argument("\"" + step.verb + "\" needs a colon at its end and lines within it, each with a dash");
    if (!holdsLines(step) && line.isObject())
      throw std::invalid_argument("\"" + step.verb + "\" takes no colon at its end and no lines within it");
    for (size_t i = 1; i < line.members().size(); ++i)
      if (const std::string& key = line.members()[i].first; step.verb != "if" || key != "else")
        throw std::invalid_argument("\"" + key +
                                    "\" isn't understood here: only an \"if\" has an \"else\", and a further \"if\" is a line within that");
  }
};
}  // namespace

void Rules::read(const std::string& folder) {
  std::set<std::string> told;
  for (const std::string& name : authoredFiles(folder, ".yaml")) {
    RuleFile file{name};
    try {
      for (const auto& [title, lines] : parseYaml(readFile(folder + "/" + name), &file.lines).members()) {
        file.at = title;
        const Head head = parseHead(title);
        // Checking the first name is enough, as a head without "after" has just one.
        if (!head.follows && !told.insert(head.rules[0]).second) throw std::invalid_argument(head.rules[0] + " is told twice");
        const Part part{name, file.lines[title], head.takes, file.steps(lines, title)};
        for (const std::string& each : head.rules) {
          Rule& rule = rules[each];
          // The rule's own part goes to the front and additions to the back, whichever file is
          // read first. If a.yaml holds "after Skill.learn" and b.yaml Skill.learn itself, the
          // order is still b's part, then a's.
          rule.insert(head.follows ? rule.end() : rule.begin(), part);
        }
      }
    } catch (const std::exception& error) {
      // `at` is still empty if the file couldn't be read or parsed, so no line is added to that
      // message.
      throw std::runtime_error(folder + "/" + name + (file.at.empty() ? ", " : ", line " + ::text(file.lines[file.at]) + ": ") +
                               error.what());
    }
  }
  // A title that is in `rules` but not in `told` has only additions. `rule[0]` exists, as entries
  // are made only when a part is inserted.
  for (const auto& [title, rule] : rules)
    if (!told.contains(title))
      throw std::runtime_error(format("{0}/{1}, line {2}: there is no rule {3}", folder, rule[0].file, rule[0].line, title));
}

// Returns null for an unknown name; otherwise the pointer leads into `rules`.
const Rule* Rules::find(std::string_view name) const {
  const auto found = rules.find(name);
  return found == rules.end() ? nullptr : &found->second;
}

}  // namespace world
