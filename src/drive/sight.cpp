// Finds things by their path, and reads them.
#include <algorithm>

#include "drive/looking.h"
#include "engine/interface/screen.h"
#include "engine/io/localisation.h"
#include "engine/scene/loop.h"
#include "ui/views/places.h"

// --- paths

Drive::Place Drive::find(const std::string& path) {
  const auto [object, component] = findPlace(path);
  return {object, component};
}

// Throws instead of returning an empty place, so callers may use the object at once. Only the
// object is checked, not the component.
Drive::Place Drive::there(const std::string& path) {
  const Place place = find(path);
  if (!place.object) throw std::runtime_error(path + " isn't there");
  return place;
}

// --- reading

static std::string withoutMarkup(const std::string& text) {
  std::string out;
  // A < without a later > is kept as plain text. Of the tags, exactly <br> leaves a space:
  // "a<br>b<b>c</b>" becomes "a bc". As i = end stops on the >, the loop's own step goes past it.
  for (size_t i = 0; i < text.size(); ++i) {
    const size_t end = text[i] == '<' ? text.find('>', i) : std::string::npos;
    if (end == std::string::npos) out += text[i];
    else {
      out += text.substr(i, end - i) == "<br" ? " " : "";
      i = end;
    }
  }
  return out;
}

// Walks depth first, so an object's own words come before those of its children. A hidden object
// or box ends the walk there, and everything below it stays out of the answer.
static void gatherText(const SceneObject& object, std::vector<std::string>& to) {
  if (!object.activeSelf() || (object.box && !object.box->shown())) return;
  for (const Ref<Component>& component : object.all()) {
    const Type* type = Type::of(*component);
    if (!type || !component->enabled()) continue;
    for (const char* name : {"text", "name", "amount", "count", "time"})
      if (const Member* member = type->member(name); member && member->kind && object.box && component.get() == object.box)
        if (const std::string words = member->kind->write(*member->kind, member->in(type->from(component.get()))).text(); !words.empty())
          to.push_back(withoutMarkup(words));
    // A box that can put itself into words adds them after its named fields.
    if (const Member* costs = type->operation("inWords", 0); costs && component.get() == object.box)
      if (const std::string words = costs->call(*component).text(); !words.empty()) to.push_back(words);
  }
  for (const SceneObject* child : object.children()) gatherText(*child, to);
}

// Writes one line per object, indented by two spaces per level: the name, then its component types
// with their telling fields in braces.
static void describe(std::string& out, const SceneObject& object, int depth, bool fields) {
  out += std::string(size_t(depth) * 2, ' ') + object.name + (object.activeSelf() ? "" : " (hidden)");
  for (const Ref<Component>& component : object.all()) {
    const Type* type = Type::of(*component);
    // "behaviour.Task" is shortened to "Task". Without a dot, rfind gives npos, and npos + 1 is 0,
    // so the whole name stays.
    out += " " + (type ? std::string(type->name.substr(type->name.rfind('.') + 1)) : "?");
    if (!type) continue;
    std::vector<std::string> said;
    for (const Member& member : type->members()) {
      if (!member.kind || member.kind->ref || member.kind->bind) continue;
      const Json value = member.kind->write(*member.kind, member.in(type->from(component.get())));
      const bool telling = member.name == "text" || member.name == "now" || member.name == "picture" || member.name == "value" || fields;
      // Empty, zero and false values are left out, so a field that doesn't appear may still exist.
      if (telling && value.plain() && value.text() != "" && !(value == 0) && value.text() != "false")
        said.push_back(std::string(member.name) + ": " + value.dump());
    }
    if (!said.empty()) out += "{" + join(said, ", ") + "}";
  }
  out += "\n";
  // The depth limit cuts off deeper levels without a note. Children get false, so only the object
  // that was asked for lists all its plain fields.
  if (depth < 12)
    for (const SceneObject* child : object.children()) describe(out, *child, depth + 1, false);
}

std::string Drive::textOf(const std::string& path) {
  std::vector<std::string> all;
  gatherText(*there(path).object, all);
  return replaced(join(all, " "), "\n", " ");  // an answer is one line
}

std::string Drive::tree(const std::string& path) {
  std::string out;
  if (path.empty())
    for (const SceneObject* root : loop.roots()) describe(out, *root, 0, false);
  else describe(out, *there(path).object, 0, true);
  // Cuts the last line break. If there are no roots, the size minus 1 wraps round to the largest
  // number, and substr still returns an empty text.
  return out.substr(0, out.size() - 1);
}

// --- touch points and flaws

// Returns the middle if that can be touched, else another point that can.
std::optional<Vec2> Drive::touchPoint(const Box& box) {
  const Rect all = seenAt(box);
  // The middle values come first, so the first try is the centre, then the left and right of the
  // middle row, then the rows at .1 and .9.
  for (const float y : {.5f, .1f, .9f})
    for (const float x : {.5f, .1f, .9f}) {
      const Vec2 at{all.x + all.w * x, all.y + all.h * y};
      // A point outside the screen counts as not touchable, without asking what lies there.
      const Ref<Box> top = Rect{0, 0, display->painter.screen.x, display->painter.screen.y}.has(at) ? screen.hit(at) : nullptr;
      // The hit may be a part inside the box, or something further up that contains the box.
      // Anything else covers it.
      if (top && (top->object().below(box.object()) || box.object().below(top->object()))) return at;
    }
  return std::nullopt;
}

// Looks for three small Latin letters in a row, so "max" counts, but "km" and "HP" don't.
static bool hasEnglishWord(const std::string& said) {
  int small = 0;
  for (const char c : said)
    if ((small = c >= 'a' && c <= 'z' ? small + 1 : 0) == 3) return true;
  return false;
}

// Counts a comma with a space only if a Chinese character follows, as 0x4E00 starts that block in
// Unicode. Moving at by 2 also keeps the search from finding the same comma again.
static bool hasEnglishComma(const std::string& said) {
  for (size_t at = 0; (at = said.find(", ", at)) != said.npos;)
    if (nextCharacter(said, at += 2) >= 0x4E00) return true;
  return false;
}

// Returns what is wrong with a text, or null. Ignores players' own texts, which may have any language and length.
static const char* flawOf(const Text& text, bool isFree) {
  if (text.plain || text.object().tag == "said") return nullptr;
  if (text.cut()) return "is cut";
  const Vec2 size = text.laid().size;
  const Rect seen = seenAt(text);
  if (size.x > text.at.w + 2 || size.y > text.at.h + 12) return "is larger than its box";
  if (!isFree && (seen.x < -2 || seen.x + size.x > display->painter.screen.x + 2 || seen.y + size.y > display->painter.screen.y + 12))
    return "lies outside the screen";
  if (!termLanguage().starts_with("zh")) return nullptr;
  // The markup has to go first, or the letters in a tag's name would count as an English word.
  const std::string said = withoutMarkup(text.text);
  if (hasEnglishWord(said)) return "is English";
  if (hasEnglishComma(said)) return "has an English comma";
  return nullptr;
}

static void gatherFlaws(const SceneObject& object, bool isFree, std::vector<std::string>& to) {
  if (!object.activeSelf() || (object.box && (!object.box->shown() || object.box->alpha == 0))) return;
  if (const auto* text = dynamic_cast<const Text*>(object.box))
    if (const char* flaw = flawOf(*text, isFree)) to.push_back(object.path() + " " + flaw + ": " + withoutMarkup(text->text));
  // Set after the object's own text was checked, so the freedom to leave the screen holds for what
  // is below it, not for itself.
  isFree = isFree || mayLeaveScreen(object);
  for (const SceneObject* child : object.children()) gatherFlaws(*child, isFree, to);
}

std::vector<std::string> Drive::flaws() {
  std::vector<std::string> all;
  // The checks compare places and sizes, so the layout has to be up to date before they start.
  screen.layout();
  for (const SceneObject* root : loop.roots()) gatherFlaws(*root, false, all);
  return all;
}
