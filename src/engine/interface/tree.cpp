/*
 * Brings the entries of a view file's tree into one form and gathers from them what the file says
 * about each member of a class. TreeNode splits an entry into a head and its options, and
 * arrangementOf finds the array that holds its children. Gatherer uses both to walk the trees, and
 * merged to add each finding to the earlier ones, where the later one wins. The lists of words
 * come first because they also decide whether the first key of an entry is a keyword or the name
 * of a member.
 */
#include "engine/interface/tree.h"

#include <algorithm>

#include "engine/interface/fields.h"

// The order counts: if an entry has arrays under two of these words, arrangementOf returns the one
// that is earlier here.
static constexpr std::string_view arrangements[] = {"row", "column", "grid", "wrap", "panel", "paper", "over", "at", "scroll", "carousel"};
static constexpr std::string_view literals[] = {"text", "heading", "note", "symbol", "picture"};
static constexpr std::string_view nodeKeys[] = {
    "w",      "h",      "size",  "grow",   "before", "align", "valign", "gap",   "pad",    "pin",      "shift",   "xy",    "around",
    "hidden", "name",   "block", "style",  "lines",  "says",  "as",     "main",  "kind",   "small",    "label",   "click", "with",
    "dot",    "dots",   "lock",  "locks",  "count",  "each",  "set",    "add",   "cell",   "columns",  "even",    "empty", "tabs",
    "panels", "ground", "most",  "colour", "path",   "links", "look",   "shown", "placed", "sideways", "options", "wall",  "wide"};
static constexpr std::string_view fileKeys[] = {"class", "kind",  "title",    "spends", "tabs",   "grid",  "ground",  "cell",
                                                "scene", "view",  "layout",   "light",  "unseen", "wall",  "buttons", "bar",
                                                "help",  "zh_CN", "set",      "add",    "look",   "w",     "h",       "click",
                                                "pad",   "dot",   "packaged", "parts",  "opens",  "hides", "keeps"};

static bool among(std::span<const std::string_view> all, std::string_view word) { return std::ranges::find(all, word) != all.end(); }

bool isNodeKey(std::string_view key) { return among(nodeKeys, key) || among(arrangements, key) || among(literals, key); }
bool isFileKey(std::string_view key) { return among(fileKeys, key); }

bool mayBe(std::string_view key, const Json& value) {
  static constexpr std::pair<std::string_view, std::string_view> choices[] = {
      {"align", "start left middle centre end right fill"},
      {"valign", "start top middle centre end bottom fill"},
      {"pin", "top-left top top-right left middle right bottom-left bottom bottom-right fill"},
      {"look", "row tile plain"},
      {"colour", "vellum ash brass good bad red blue green purple grey amber"}};
  // A key without a list, or a value that isn't plain, passes. For "look", "tile" gives true and
  // "tiles" false, as whole words are compared.
  for (const auto& [name, words] : choices)
    if (key == name && value.plain()) return std::ranges::count(split(words, ' '), value.text());
  return true;
}

std::string arrangementOf(const Json& says) {
  for (const std::string_view word : arrangements)
    if (says[word].isArray()) return std::string(word);
  return {};
}

// The result has the keys of both. Where both have an object, these are merged in turn; otherwise
// the value from above replaces the other: {"a": {"x": 1, "y": 2}} below {"a": {"y": 3}} gives
// {"a": {"x": 1, "y": 3}}. A layout is a tree, not a set of options, so it is replaced as a whole.
Json merged(const Json& below, const Json& above) {
  Json all = Json::members(below.members());
  for (const auto& [key, value] : above.members())
    all.set(key, value.isObject() && all[key].isObject() && key != "layout" ? merged(all[key], value) : value);
  return all;
}

TreeNode::TreeNode(const Json& written, const Type* in) : says(Json::members({})) {
  if (written.isArray()) says.set("column", written);
  else if (written.plain()) head = written.text();
  if (written.members().empty()) return;

  // The first key decides what the entry is, so the order in which an entry is written has a
  // meaning. {"text": "Hi"} is a literal and gets no head; {"buy": "Hi"} gets the head "buy" and
  // the options {"text": "Hi"}.
  const auto& [key, value] = written.members().front();
  says = merged(written, {});
  if (value.plain() && among(literals, key)) return;
  if (value.isArray() && (among(arrangements, key) || key == "tabs")) {
    // These three words can also be the name of a field. If the class has such a component, the
    // word becomes the head, and the children stay under the same key in says.
    const Member* member = in && (key == "carousel" || key == "scroll" || key == "tabs") ? in->member(key) : nullptr;
    if (member && componentOf(*member)) head = key;
    return;
  }
  head = key;
  says.remove(key);
  // The options beside the head win over those inside its value: {"buy": {"w": 80}, "w": 90} gives
  // a width of 90.
  says = merged(value.isArray() ? Json{{"column", value}} : value.plain() ? Json{{"text", value}} : value, says);
}

namespace {
// Collects the options by member name in `said`. Names that the class doesn't have are skipped by
// place(), so a head may be anything.
class Gatherer {
 public:
  explicit Gatherer(const Type& type) : type(type) {}
  Json said = Json::members({});

  void note(const std::string& name, const Json& more) { said.set(name, merged(said[name], more)); }
  // Marks a member as placed. For "part.field" the field is marked inside the options of the part
  // as well; for "array.2", whose kind has an item, the mark stays on the array. Of a longer path,
  // the first two names count.
  void place(const std::string& path) {
    const size_t dot = path.find('.');
    const Json placed{{"placed", true}};
    const std::string name = path.substr(0, dot), inner = dot == std::string::npos ? "" : path.substr(dot + 1);
    const Member* member = type.member(name);
    if (!member) return;
    note(name, placed);
    if (!inner.empty() && member->kind && !member->kind->item) note(name, Json::members({{inner.substr(0, inner.find('.')), placed}}));
  }
  // Options can name members, too, such as the label of a button. Those members are shown by that
  // entry and need no entry of their own.
  void claims(const Json& says) {
    for (const char* key : {"click", "dot", "dots", "label"})
      for (const Json& name : pieces(says[key])) place(name.text());
    for (const Json& one : says["each"].items()) claims(one);
  }
  void visit(const Json& written) {
    const TreeNode node(written, &type);
    place(node.head);
    const Member* member = type.member(node.head);
    // A click on a field is kept among the field's options. An operation is skipped here, since it
    // is what a click calls.
    if (member && !member->operation && node.says.has("click")) note(node.head, {{"click", node.says["click"]}});
    claims(node.says);
    const Type* target = member ? componentOf(*member) : nullptr;
    if (target && kindFor(*target) == Field::part && hasWidgets(*target) && !node.says.has("block")) return;  // below are the part's names
    for (const Json& child : node.says[arrangementOf(node.says)].items()) visit(child);
  }

 private:
  const Type& type;
};
}  // namespace

// The options written at the members go in first, so that a "placed" from the later steps wins
// over one written there.
Json saidOfMembers(const Type& type, const Json& file) {
  Gatherer gatherer(type);
  for (const auto& [name, says] : file.members())
    if (says.isObject() && type.member(name) && name != "layout") gatherer.note(name, says);
  for (const auto& [name, says] : file.members())
    if (says.isObject() && type.member(name))
      for (const char* key : {"dot", "dots", "label"})
        for (const Json& other : pieces(says[key])) gatherer.place(other.text());
  if (file.has("layout")) gatherer.visit(file["layout"]);
  for (const char* key : {"wall", "buttons", "bar"})
    for (const Json& written : file[key].items()) gatherer.visit(written);
  // These names count as placed although they stand in no tree.
  for (const Json& name : file["unseen"].items()) gatherer.place(name.text());
  for (const char* key : {"title", "click", "dot"})
    if (file[key].plain()) gatherer.place(file[key].text());
  return gatherer.said;
}
