// What the lines of rules do; docs/world.md describes them.
#include <algorithm>
#include <stdexcept>

#include "world/clock.h"

namespace world {

// Carries out a single line. Turn::run(step) makes one for each line and picks the method by the
// line's verb; the methods are const, as what they change lies behind `turn`. Verbs that work on
// rows share one path: fitting() filters, and chosen() then sorts, cuts and converts.
struct Verbs {
  Turn& turn;
  const Step& step;

  Json head() const { return turn.value(step.term); }
  // Calculated anew at each call, so a verb should ask for a clause once, and only when it needs
  // it.
  Json clause(const char* name, Json otherwise = {}) const { return step.clause(name) ? turn.value(*step.clause(name)) : otherwise; }
  [[noreturn]] void turnDown() const { turn.refuse(clause("else", "World/refused")); }
  Json fields() const {
    Json values = Json::members({});
    for (const auto& [field, term] : step.fields) setPath(values, split(field, '.'), turn.value(term));
    return values;
  }

  // --- choosing rows

  std::vector<Json> fitting() const {
    const Term* where = step.clause("where");
    std::vector<Json> all = where ? candidates(*where) : everyone();
    // The whole condition is tested again here, so candidates() may return too many rows, but must
    // not miss one.
    if (where) std::erase_if(all, [&](const Json& row) { return !isTrue(turn.valueFor(row, *where)); });
    return all;
  }
  std::vector<Json> everyone() const {
    const Json from = head();
    // A single record counts as a list of one, and null as no rows.
    return from.isArray() ? from.items() : from.isNull() ? std::vector<Json>() : std::vector<Json>{from};
  }
  // For a table of the content, "where column == X and …" looks only at the rows with that X.
  std::vector<Json> candidates(const Term& where) const {
    // Only the first condition can narrow the rows: in "a == 1 and b == 2" the leftmost part is a
    // == 1. It must compare a column with a value that can be calculated without a row, as
    // turn.value() runs here before there is one.
    const Term* first = &where;
    while (first->kind == Term::all) first = &first->parts[0];
    if (first->kind != Term::same || first->word != "==" || step.term.kind != Term::name) return everyone();
    const Chronicle& content = turn.realm.chronicle;
    const Term& left = first->parts[0];
    const std::string &table = step.term.word.str(), &column = left.word.str();
    const bool isColumn = left.kind == Term::field || (left.kind == Term::member && left.parts[0].kind == Term::row);
    if (!isColumn || !content.isColumnOf(table, column) || !isKnownBefore(first->parts[1])) return everyone();
    const Json value = turn.value(first->parts[1]);
    return value.plain() ? content.rowsWith(table, column, value) : everyone();
  }
  static bool isKnownBefore(const Term& term) {  // the same for all rows, so it can be calculated once
    // Calls are left out, as they could give another value each time. "row.x" is a member, but its
    // part is a row, which isn't in the list, so it fails, too.
    constexpr Term::Kind kinds[] = {Term::value, Term::name, Term::own, Term::member, Term::sum, Term::product};
    return std::ranges::count(kinds, term.kind) && std::ranges::all_of(term.parts, isKnownBefore);
  }
  void sort(std::vector<Json>& all, const Term& by) const {
    std::vector<std::pair<Json, Json>> sorted;
    // Each key is calculated once, not at each comparison. Rows with equal keys keep their order.
    for (const Json& row : all) sorted.emplace_back(turn.valueFor(row, by), row);
    std::ranges::stable_sort(sorted, [](const auto& a, const auto& b) { return compared(a.first, b.first) < 0; });
    for (size_t i = 0; i < all.size(); ++i) all[i] = sorted[i].second;
  }
  std::vector<Json> chosen() const {
    std::vector<Json> all = fitting();
    if (const Term* by = step.clause("by")) sort(all, *by);
    // Cut after sorting, but before "into" replaces the rows. A limit of −1 counts as 0, 2.9 as 2,
    // and one above the number of rows keeps them all.
    if (step.clause("most")) all.resize(std::min(all.size(), size_t(std::max(0., numberIn(clause("most"))))));
    if (const Term* into = step.clause("into"))
      for (Json& row : all) row = turn.valueFor(row, *into);
    return all;
  }

  void list() const { turn.know(step.name, Json::list(chosen())); }
  // Unlike row(), doesn't refuse the request when nothing fits.
  void find() const { turn.know(step.name, Json::list(chosen())[0]); }
  void row() const {
    const std::vector<Json> all = chosen();
    if (all.empty()) turnDown();
    turn.know(step.name, all[0]);
  }
  void pick() const {  // the greater the weight, the likelier
    const std::vector<Json> all = fitting();
    if (all.empty()) turnDown();
    std::vector<double> weights;
    // Here "by" is the weight, not an order, hence fitting() above. Weights 3 and 1 give chances
    // of 75% and 25%. The minimum keeps the sum above 0, which the distribution needs; if all are
    // 0, all are equally likely.
    for (const Json& row : all) weights.push_back(step.clause("by") ? std::max(1e-9, numberIn(turn.valueFor(row, *step.clause("by")))) : 1);
    if (all.size() == 1) return turn.know(step.name, all[0]);  // draws no random number, as only some standard libraries would
    turn.know(step.name, all[std::discrete_distribution<size_t>(weights.begin(), weights.end())(turn.realm.chance)]);
  }
  void rank() const {
    Json places = Json::list();
    for (const Json& row : chosen()) {
      // Copied, or "rank" would be written into the record itself. Equal rows get different
      // places, 1, 2, 3.
      Json place = row.copy();
      place.set("rank", int(places.size()) + 1);
      places.add(place);
    }
    turn.know(step.name, places);
  }

  // --- changing things

  void pay() const {
    const std::string costs = head().text();
    // turn.pay() refuses with a text of its own, so "else" can only have its say before it.
    if (step.clause("else") && !turn.canPay(costs)) turnDown();
    turn.pay(costs);
  }
  void grant() const { turn.grant(head().text()); }
  void set() const {
    // Assigned one by one, so a later field can use an earlier one.
    for (const auto& [path, term] : step.fields) turn.assign(path, turn.value(term));
  }
  void add() const {  // a new record, then known as "added"
    const Json values = fields();
    const auto kind = turn.realm.records.find(step.name);
    if (kind == turn.realm.records.end()) throw std::invalid_argument("there is no table \"" + step.name + "\"");
    const Json key = values[kind->second.key];
    if (!key.isNull() && !turn.record(step.name, key).isNull()) throw std::invalid_argument(step.name + " has " + key.text() + " already");
    Json record = turn.add(step.name);
    for (const auto& [field, value] : values.members()) record.set(field, value);
    // Must follow the fields, as they decide which group the record belongs to.
    turn.forgetOldest(step.name, record);
    turn.names.set("added", record);
  }
  void remove() const {
    // A row doesn't tell which table it is from, so all are searched. The rows are a vector of
    // their own, which the removals don't disturb.
    for (const Json& record : fitting())
      for (const auto& [table, kind] : turn.realm.records) {
        Json all = (kind.shared ? turn.realm.shared : turn.player.all)[table];
        const auto found = std::ranges::find_if(all.items(), [&](const Json& one) { return one.same(record); });
        if (found != all.items().end()) all.remove(int(found - all.items().begin()));
      }
  }

  // --- time

  void timer() const { Timers(turn).start(step.name, clause("named").text(), as<int64_t>(clause("in")), fields()); }
  void hasten() const { Timers(turn).hasten(head().text(), as<int64_t>(clause("by"))); }
  void cancel() const { Timers(turn).cancel(head().text()); }

  // --- replies and pushes

  void reply() const {
    for (const auto& [path, term] : step.fields) setPath(turn.reply, split(path, '.'), turn.value(term));
  }
  void push() const {
    // Copied, so that later changes to a record in it don't reach the waiting push.
    Json content = fields().copy();
    content.set("sigType", step.name);
    turn.realm.pushes.emplace_back(as<int>(clause("to", turn.player.uid)), content);
  }

  // --- conditions and calls

  void require() const {
    if (!isTrue(head())) turnDown();
  }
  void refuse() const { turn.refuse(head()); }
  void stop() const { turn.stopped = true; }
  void when() const { turn.run(isTrue(head()) ? step.steps : step.otherwise); }
  void each() const {
    // The rows are chosen before the first one runs, so changes made by the steps don't add or
    // skip any.
    for (const Json& item : chosen()) {
      if (turn.stopped) return;
      const auto once = [&] {
        turn.know(step.name, item);
        turn.run(step.steps);
      };
      if (turn.player.uid) once();
      else turn.runPart(once, item);  // without a player, as at midnight, an error in one row doesn't stop the others
    }
  }
  void call() const {
    const Native* native = Native::find(step.name);
    const std::optional<Json> result = native ? native->run(turn, fields()) : turn.run(step.name, fields());
    if (!result) throw std::invalid_argument("there is nothing to call \"" + step.name + "\"");
    // Not know(), which would also change what an "after" returns.
    turn.names.set("result", *result);
  }
  void actAs() const {  // the names stay, but "me", the tables and the purse are the other player's
    const int uid = as<int>(head());
    if (!turn.realm.players.contains(uid)) {
      if (turn.moment.empty()) turnDown();
      return;  // that player no longer exists
    }
    Turn other(turn.realm, turn.realm.touch(uid), {}, turn.ask);
    other.names = turn.names;
    // With the lines and the depth, errors name the whole chain of calls, and the limit on nested
    // calls also holds across players.
    other.lines = turn.lines;
    other.depth = turn.depth;
    other.moment = turn.moment;
    other.runPart([&] { other.run(step.steps); });
    // A "stop" for the other player ends the calling rule's part, too.
    turn.stopped = other.stopped;
  }
};

void Turn::run(const Step& step) {
  static const std::map<std::string_view, void (Verbs::*)() const> verbs{
      {"list", &Verbs::list},     {"find", &Verbs::find},     {"row", &Verbs::row},     {"pick", &Verbs::pick},
      {"rank", &Verbs::rank},     {"pay", &Verbs::pay},       {"grant", &Verbs::grant}, {"set", &Verbs::set},
      {"add", &Verbs::add},       {"delete", &Verbs::remove}, {"timer", &Verbs::timer}, {"hasten", &Verbs::hasten},
      {"cancel", &Verbs::cancel}, {"reply", &Verbs::reply},   {"push", &Verbs::push},   {"require", &Verbs::require},
      {"refuse", &Verbs::refuse}, {"stop", &Verbs::stop},     {"if", &Verbs::when},     {"each", &Verbs::each},
      {"call", &Verbs::call},     {"as", &Verbs::actAs}};
  lines.emplace_back(&step, depth);
  try {
    (Verbs{*this, step}.*verbs.at(step.verb))();
  } catch (const std::logic_error& error) {
    // A Fault is no logic_error, and a Refusal no std::exception, so both pass the outer lines
    // unchanged. An unknown verb ends here as well, as at() throws out_of_range.
    throw Fault(place(), "\"" + step.source + "\": " + error.what());  // the innermost line has the mistake
  }
  lines.pop_back();
}

}  // namespace world
