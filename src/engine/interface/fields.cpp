/*
 * Turns the members of a described class into a list of fields with a kind, words, a role, a
 * caption and, for buttons, an operation to call. readFields() is the way in: it picks a kind by
 * type, splits the name into words, lets understand() look them up, then ties labels and
 * operations to buttons. The table of words is shared by the whole program and is read at each
 * step, so useWords() has to come before the first class is read. Options in the view file are
 * applied after the table and so override it.
 */
#include "engine/interface/fields.h"

#include <algorithm>

#include "engine/core/bindings.h"
#include "engine/interface/box.h"
#include "engine/interface/tree.h"

using Strings = std::vector<std::string>;

// The table is made on first use, so code that runs before main() can reach it, too. Until
// useWords() fills it, it is empty and names stand for themselves.
static Json& table() {
  static Json words;
  return words;
}
void useWords(const Json& words) { table() = words; }
const Json& wordsTable() { return table(); }

static bool has(const Strings& all, std::string_view word) { return std::ranges::find(all, word) != all.end(); }
// False for an empty `a`. Asked in both directions, it tells whether two names have the same words
// in any order.
static bool within(const Strings& a, const Strings& b) {
  return !a.empty() && std::ranges::all_of(a, [&](const std::string& word) { return has(b, word); });
}

// --- names

Strings wordsOf(std::string_view name) {
  // These words tell what a widget is, not what it means. They are cut from both ends of a name
  // but not from its middle, and the last remaining word stays even if it is one of them:
  // "txt_btn" gives btn.
  static const Strings kinds{"m",     "txt",  "text",  "btn",  "button", "img",   "image",  "icon",  "spr",    "pic",
                             "obj",   "go",   "cont",  "tra",  "trans",  "rect",  "slider", "slide", "toggle", "tick",
                             "input", "drop", "cells", "cell", "lab",    "label", "tb",     "view"};
  const auto big = [](char c) { return c >= 'A' && c <= 'Z'; };
  const auto digit = [](char c) { return c >= '0' && c <= '9'; };
  Strings all;
  std::string word;
  // Ends the current word and leaves it empty for the next one. An empty word is skipped, so
  // "a__b" gives just a and b.
  const auto end = [&] {
    if (!word.empty()) all.push_back(lower(std::exchange(word, {})));
  };
  char last = '_';
  for (const char c : name) {
    if (c == '_') end();
    else {
      // A capital starts a word only after something that isn't a capital, so "getHP" gives get
      // and hp. The same goes for digits: "item12" gives item and 12. A letter after a digit stays
      // in its word: "2nd" is one word.
      if ((big(c) && !big(last)) || (digit(c) && !digit(last))) end();
      word += c;
    }
    last = c;
  }
  end();
  while (all.size() > 1 && has(kinds, all.front())) all.erase(all.begin());
  while (all.size() > 1 && has(kinds, all.back())) all.pop_back();
  // "OneKey" in a name means that something is done to everything at once, so the pair becomes the
  // single word "all". This has to come before the synonyms, which could change either half.
  for (size_t i = 0; i + 1 < all.size(); ++i)
    if (all[i] == "one" && all[i + 1] == "key") {
      all[i] = "all";
      all.erase(all.begin() + long(i) + 1);
    }
  // A synonym is put in whole and isn't split again, nor is it compared with the kinds above.
  for (std::string& each : all)
    if (const Json* same = table()["same"].find(each)) each = same->text();
  return all;
}

// Takes the words by value because it sorts them. A table entry for the whole name, with its words
// joined by spaces, comes before anything put together from single words.
std::string captionOf(Strings words, const Strings& without) {
  if (const Json& whole = table()[join(words, " ")]["text"]; !whole.isNull()) return whole.text();
  // Words with a weight are the verbs. The sort is stable, so the others keep their order: all,
  // apply becomes apply, all if only "apply" has `main`.
  std::ranges::stable_sort(words,
                           [](const std::string& a, const std::string& b) { return table()[a].has("main") > table()[b].has("main"); });
  Strings said;
  // Words in `without` are dropped because the view's name already says them. A name of one word
  // keeps it, or its caption would be empty. A word without a text in the table stands for itself.
  for (const std::string& word : words)
    if (words.size() == 1 || words == without || !has(without, word)) said.push_back(as<std::string>(table()[word]["text"], word));
  std::string caption = lower(join(said, " "));
  if (!caption.empty()) caption[0] = upper(caption.substr(0, 1))[0];
  return caption;
}

// Without a dot, rfind() gives npos, and npos + 1 wraps round to 0, so the whole name is returned.
std::string shortName(const Type& type) { return std::string(type.name.substr(type.name.rfind('.') + 1)); }

Field::Kind kindFor(const Type& type) {
  struct Name {
    std::string_view name;
    Field::Kind kind;
  };
  static constexpr Name names[] = {{"text", Field::text}, {"button", Field::button}, {"picture", Field::picture}, {"object", Field::object},
                                   {"bar", Field::bar},   {"toggle", Field::toggle}, {"input", Field::input},     {"pick", Field::pick},
                                   {"list", Field::list}, {"cells", Field::cells},   {"cell", Field::cell},       {"tabs", Field::tabs},
                                   {"news", Field::news}, {"figure", Field::figure}, {"stars", Field::stars},     {"none", Field::none}};
  // Goes from the class up through its bases, so the nearest entry decides. An entry whose kind
  // isn't among the names above is passed over, and the search goes on with the base.
  for (const Type* at = &type; at; at = *at->base)
    if (const Json* kind = table()["kinds"].find(shortName(*at)))
      for (const Name& each : names)
        if (*kind == each.name) return each.kind;
  // No entry for the class or its bases: a component is a part with fields of its own, while a
  // plain scene object is just an object.
  return type.component ? Field::part : Field::object;
}

// For an array, looks at the class of its items, so a list of buttons is treated like a button
// here.
const Type* componentOf(const Member& member) {
  const Kind* kind = member.kind && member.kind->item ? member.kind->item : member.kind;
  const Type* target = kind && kind->ref ? *kind->target : nullptr;
  return target && target->owned && (target->component || target == Described<SceneObject>::type) ? target : nullptr;
}

bool Field::isBlock() const {
  const Type* type = member ? componentOf(*member) : nullptr;
  return kind == object && type && type->is(Described<Box>::type) && type != Described<Box>::type && type != Described<Flow>::type;
}

bool hasWidgets(const Type& type) {
  if (!type.is(Described<Box>::type)) return std::ranges::any_of(type.members(), componentOf);
  return type.is(Described<Flow>::type) && std::ranges::count_if(type.members(), componentOf) > 1;  // every box has one, its `leader`
}

// --- operations

const Member* ownClick(const Type& type) {
  // The order of the names decides if a class has several of them. An operation that takes an
  // argument is passed over.
  for (const char* name : {"OnClick", "onClick", "OnClickThis", "OnClickCell", "onClickCell", "OnClickItem"})
    if (const Member* operation = type.operation(name, 0); operation && !operation->arguments) return operation;
  return nullptr;
}

static bool namedAfterClick(const Member& operation) { return lower(operation.name).starts_with("onclick"); }

// Returns the words of an operation's name: for "OnClickBtnIdSort", id and sort.
static Strings clickWords(const Member& operation) {
  const std::string low = lower(operation.name);
  // The third letter must be a capital for "on" to count as a prefix: "OnSort" gives sort, but
  // "Only" stays whole.
  const bool when = low.starts_with("on") && operation.name.size() > 2 && operation.name[2] != low[2];
  const std::string_view rest = operation.name.substr(namedAfterClick(operation) ? 7 : when ? 2 : 0);
  // Nothing is left of a bare "OnClick", which means a press on the cell itself. The word "this"
  // stands for that and keeps the result from being empty.
  return rest.empty() ? Strings{"this"} : wordsOf(rest);
}

// True for operations that run before or after a transition. They get no button.
static bool isHook(const Member& operation) {
  const std::string low = lower(operation.name);
  const bool when = low.find("before") != std::string::npos || low.find("after") != std::string::npos;
  return when && (low.find("enter") != std::string::npos || low.find("ent") != std::string::npos ||
                  low.find("leave") != std::string::npos || low.find("show") != std::string::npos || low.find("hide") != std::string::npos);
}

// --- meaning of fields and operations

static void understand(Field& field, const Strings& without) {
  for (const std::string& word : field.words) {  // the last word that means something decides
    const Json& means = table()[word];
    if (field.kind == Field::text && means.has("as")) field.as = means["as"].text();
    if ((field.kind == Field::picture || field.kind == Field::object) && !field.isBlock() && means.has("mark"))
      field.as = means["mark"] == "coin" ? "coin" : "mark " + means["mark"].text();
    if (field.kind == Field::button && means.has("main")) {
      const int weight = as<int>(means["main"]);
      // A negative weight beats a positive one, whatever their order. With weights 2, -1 and 3,
      // `main` becomes 2, then -1, and stays -1. Without negative weights the greatest counts.
      field.main = weight < 0 || field.main < 0 ? std::min(weight, field.main) : std::max(weight, field.main);
    }
    // Buttons are left out because captionOf() builds theirs from all their words, not just from
    // the last one with a text.
    if (field.kind != Field::part && field.kind != Field::button && means.has("text")) field.caption = means["text"].text();
    if (means.has("symbol")) field.symbol = means["symbol"].text();
  }
  if (field.caption.empty() || field.kind == Field::button) field.caption = captionOf(field.words, without);
  if (field.kind == Field::text && field.as.empty()) field.as = "value";
  if (field.kind == Field::news) field.as = "mark news";
  // From here on the view file has its say, after the table and the defaults.
  read(field.hint["as"], field.as);
  // Both the table and the file may use the short form. marks() tests for the prefix "mark", so it
  // is added after the file was read.
  if (field.as == "chosen" || field.as == "done" || field.as == "locked" || field.as == "news") field.as = "mark " + field.as;
  read(field.hint["text"], field.caption);
  read(field.hint["main"], field.main);
  read(field.hint["symbol"], field.symbol);
}

// The kind must be set before understand(), which reads weights for buttons only. An operation
// named just left or right becomes a turn.
void understandOperation(Field& button, const Member& operation, const Strings& without) {
  button.words = clickWords(operation);
  button.click = &operation;
  button.kind = button.words == Strings{"left"} || button.words == Strings{"right"} ? Field::turn : Field::button;
  understand(button, without);
}

// A text with the same name as a button or switch is its label. If there is only one button, so is "txt_btn".
static void findLabels(std::vector<Field>& all) {
  const auto buttons = std::ranges::count(all, Field::button, &Field::kind);
  for (Field& text : all)
    if (text.kind == Field::text && !text.placed)
      for (const Field& owner : all)
        if ((owner.kind == Field::button || owner.kind == Field::toggle) &&
            (text.words == owner.words || (buttons == 1 && owner.kind == Field::button && text.words.back() == "btn")))
          text.owner = owner.name;
}

using Operations = std::vector<const Member*>;

// Returns the operations that buttons may call. If the view file leaves out a button, its operation is left out, too.
static Operations operationsOf(const FieldPart& part) {
  // Leaves out hooks, operations that the file places elsewhere and those with `as: none`. The
  // last are also noted in `bindings`, if there is one.
  Operations all;
  for (const Member& member : part.type->members()) {
    const Json& said = part.said[member.name];
    if (!member.operation || isHook(member) || said.has("placed")) continue;
    if (said["as"] == "none") {
      if (bindings) bindings->leftOut.emplace(part.type, member.name);
      continue;
    }
    const Strings words = clickWords(member);
    // A member with `as: none` takes its operation with it: if "btnSort" is left out,
    // "OnClickSort" gets no button either. Here the words must have the same order.
    const bool left = std::ranges::any_of(part.type->members(), [&](const Member& field) {
      return !field.operation && part.said[field.name]["as"] == "none" && wordsOf(field.name) == words;
    });
    if (!left) all.push_back(&member);
  }
  return all;
}

static bool awaitsClick(const Field& field) { return (field.kind == Field::button || field.kind == Field::toggle) && !field.click; }

// Gives buttons the operations that the view file names. Several buttons may share one.
static void giveNamed(FieldPart& part, Operations& operations) {
  for (Field& field : part.fields) {
    if (!awaitsClick(field) || !field.hint.has("click")) continue;
    const std::string name = field.hint["click"].text();
    const auto named = std::ranges::find(operations, name, [](const Member* operation) { return operation->name; });
    if (named != operations.end()) {
      field.click = *named;
      // An operation that was given away leaves the list, so it gets no second button later. The
      // next button that names it finds it through the type instead.
      operations.erase(named);
    } else if (const Member* other = part.type->operation(name, 0)) field.click = other;
  }
}

// Gives buttons the operations with the same words, in any order: "btnGet" gets "OnClickGet".
static void giveByWords(FieldPart& part, Operations& operations) {
  // The test also does the work: it hands the operation to the first fitting button, and what was
  // handed out is erased. Buttons with a `click` in the file are passed over, even if giveNamed()
  // found nothing for them.
  std::erase_if(operations, [&](const Member* operation) {
    if (!namedAfterClick(*operation)) return false;
    const Strings words = clickWords(*operation);
    const auto same = std::ranges::find_if(part.fields, [&](const Field& field) {
      return awaitsClick(field) && !field.hint.has("click") && within(field.words, words) && within(words, field.words);
    });
    if (same != part.fields.end()) same->click = operation;
    return same != part.fields.end();
  });
}

// Finds an operation for each button. Any other operation gets a new button if the view file gives it a text, or if its name begins with
// "OnClick", it takes no argument and it doesn't leave the view.
static void findClicks(FieldPart& part, const Strings& without) {
  Operations operations = operationsOf(part);
  // Names from the file come first, so a likeness of words can't take an operation that the file
  // gives to another button.
  giveNamed(part, operations);
  giveByWords(part, operations);
  // wordsOf() leaves just "1" of "btn_1" and "btn" of "btn", hence the two tests.
  for (Field& field : part.fields)  // a button such as "btn_1" gets the words of its operation
    if (field.kind == Field::button && field.click && !field.hint.has("text") &&
        (field.words[0] == "btn" || (field.words[0][0] >= '0' && field.words[0][0] <= '9'))) {
      field.words = clickWords(*field.click);
      understand(field, without);
    }
  for (const Member* operation : operations) {
    Field field;
    field.words = clickWords(*operation);
    field.hint = part.said[operation->name];
    const bool own = namedAfterClick(*operation) && !operation->arguments;
    const bool leaves = std::ranges::any_of(field.words, [](const std::string& word) { return table()[word]["bar"] == "back"; });
    if (((!own || leaves) && !field.hint.has("text")) || field.words.back() == "cell" || field.words.back() == "this")
      continue;  // no button for it. "cell" and "this" mean a press on the cell itself
    field.name = operation->name;
    understandOperation(field, *operation, without);
    part.fields.push_back(std::move(field));
  }
}

// True for a reference that belongs to the widget from which the class is derived, such as a button's label. A view doesn't fill these.
static bool isWidgets(const Type& type, const Member& member) {
  // The name alone isn't enough: the base class must have the member, too. A "title" that the
  // class itself adds is still read as a field.
  return type.is(Described<Box>::type) &&
         has({"leader", "label", "group", "chosen", "done", "locked", "title", "face", "cell", "nothing", "panels"}, member.name) &&
         (*type.base)->member(member.name);
}

void readFields(FieldPart& part, const Strings& without) {
  // The options have to be gathered first, as the loop below and operationsOf() both read them.
  part.said = saidOfMembers(*part.type, part.hint);
  for (const Member& member : part.type->members()) {
    const Type* target = componentOf(member);
    if (!target || isWidgets(*part.type, member)) continue;
    Field field;
    field.name = member.name;
    field.member = &member;
    field.hint = part.said[member.name];
    field.placed = field.hint.has("placed");
    field.kind = kindFor(*target);
    field.words = wordsOf(member.name);
    // A placed field is kept even if the table says its kind is none, or the next line would drop
    // it.
    if (field.kind == Field::none && field.placed) field.kind = Field::object;
    if (field.kind == Field::none || field.hint["as"] == "none") continue;
    understand(field, without);
    part.fields.push_back(std::move(field));
  }
  // Labels come before operations because findClicks() may replace a button's words. "txt_1"
  // matches "btn_1" only while both still have the word 1. Buttons made for operations also don't
  // count as the "only one" then.
  findLabels(part.fields);
  findClicks(part, without);
  // Comes last, so that the buttons added by findClicks() point to their part, too.
  for (Field& field : part.fields) field.of = &part;
}
