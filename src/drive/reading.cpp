// Reads a picture: texts, the names of images, and states such as "locked".
#include "drive/reading.h"

#include <algorithm>
#include <set>

#include "battle/manager/InGameManager_Base.h"
#include "battle/session/GameInfo.h"
#include "drive/wording.h"
#include "engine/interface/list.h"
#include "engine/interface/meters.h"
#include "engine/interface/reading.h"
#include "engine/interface/screen.h"
#include "stage/persons/PersonModel.h"
#include "ui/effects/WorldPointToRectangleController.h"

namespace {

// Turns what is drawn into lines of words. While frames are drawn, WordReader hears which boxes
// begin and end and which texts and pictures they draw. It keeps the open boxes on a stack and
// hangs a finished one into its parent, so that a tree of Said grows under page. Looks adds the
// states and marks that have no text. lines() flattens the tree and passes it through steady
// unless a fight with a seed is loaded. The frames must run while the reader lives and before
// lines() is called.
struct Said {  // a text, an image, or a box with its content
  std::string words = {}, state = {};
  Rect at;
  bool pressed = false, isList = false, isRow = false;
  std::vector<Said> parts = {};
  std::string name = {};
  const CountsTo* goal = nullptr;  // the text counts up or down to this
};

// True for fights with a seed: they always go the same way, so their numbers can be read, even in the result.
bool isKnownFight() { return GameInfo::isLoadFight() && GameInfo::hasSeed; }

// True for what comes and goes by itself: notices, and the damage and bars over fighters.
bool passes(const Said& part) {
  static constexpr std::string_view names[] = {"TipSys", "TipTitle", "Note", "NotePanel", "Film", "TipUI"};
  return std::ranges::find(names, part.name) != std::end(names) || (part.name == "Bars" && !isKnownFight());
}

// A box's look apart from its content: its state, and things that are drawn instead of written, such as stars.
struct Looks {
  std::vector<std::string> state, drawn;

  explicit Looks(const Box& box) {
    const auto part = [&](float of) { drawn.push_back(text(toInt(of * 100)) + "%"); };
    if (!box.interactable || box.grey) state.emplace_back("grey");
    if (box.alpha < .9f && (dynamic_cast<const Cell*>(&box) || dynamic_cast<const Image*>(&box))) state.emplace_back("faint");
    if (const auto* badge = dynamic_cast<const Badge*>(&box); badge && badge->news) drawn.emplace_back("•");
    if (const auto* button = dynamic_cast<const Button*>(&box); button && button->locked) state.emplace_back("locked");
    if (const auto* toggle = dynamic_cast<const Toggle*>(&box)) drawn.emplace_back(toggle->on ? "on" : "off");
    if (const auto* bar = dynamic_cast<const Slider*>(&box)) part(bar->part());
    if (const auto* bar = dynamic_cast<const ChestBar*>(&box)) part(bar->part());
    // A full image says nothing, and one filled to .25 gives "25%".
    if (const auto* image = dynamic_cast<const Image*>(&box); image && image->fill < 1) part(image->fill);
    if (const auto* stars = dynamic_cast<const Stars*>(&box)) drawn.push_back(text(stars->have) + "★");
    if (const auto* ground = dynamic_cast<const Ground*>(&box); ground && ground->kit == "star")
      drawn.emplace_back("★");  // in a fight's result
    if (const auto* card = dynamic_cast<const HeroCard*>(&box)) cell(card->state, card->quality, card->stars);
    if (const auto* thing = dynamic_cast<const Cell*>(&box)) cell(thing->state, thing->quality, thing->stars);
    // One mark that is set and on is enough for the word. Empty references in the lists are passed
    // over.
    if (const auto* row = dynamic_cast<const Row*>(&box))
      for (const auto& [marks, name] : {std::pair{&row->chosen, "chosen"}, {&row->done, "done"}, {&row->locked, "locked"}})
        if (std::ranges::any_of(*marks, [](const Ref<Box>& mark) { return mark && mark->on(); })) state.emplace_back(name);
    // The box itself doesn't know that it is chosen, so its Tabs parent is asked whether the
    // chosen tab is this very box.
    if (const auto* tabs = dynamic_cast<const Tabs*>(box.parentBox()); tabs && tabs->tab(tabs->chosen).get() == &box)
      state.emplace_back("chosen");
  }

  // look and quality are indexes into the two tables, so the tables must keep the order and length
  // of the enums. Empty entries add no word, and zero stars add no mark.
  void cell(Cell::State look, theme::Quality quality, int stars) {
    static constexpr const char* looks[] = {"", "empty", "locked", "taken", "chosen", "missing"};
    static constexpr const char* qualities[] = {"", "green", "blue", "purple", "orange", "red", ""};
    for (const char* word : {looks[look], qualities[int(quality)]})
      if (*word) state.emplace_back(word);
    if (stars) drawn.push_back(text(stars) + "★");
  }
};

// --- the whole screen

class WordReader : public ScreenReader {
 public:
  // The destructor sets screenReader to null instead of restoring an earlier reader, so the lives
  // of two readers mustn't overlap.
  explicit WordReader(std::initializer_list<std::string_view> without) : without(without) { screenReader = this; }
  ~WordReader() override { screenReader = nullptr; }

  void begins(const Box& box) override {
    // A new frame begins.
    if (open.empty() && !canvases.insert(&box).second) {
      // insert fails if this outermost box has already begun in the current frame. Starting the
      // page again here is what makes only the last frame count.
      page = {};
      canvases = {&box};
      coversWorld = false;
    }
    // A covering ground hides what was drawn before it. Finished parts go with the page and the
    // open boxes lose theirs, but the boxes stay on the stack because ends() will still pop them.
    if (covers(box)) {
      page = {};
      coversWorld = true;
      for (Said& below : open) below.parts.clear();
    }
    const Ref<TouchEvents> events = box.object().get<TouchEvents>();
    const bool pressed = box.takes(Touch::click) || (events && events->listens(Touch::click));
    // Rows may fill longer lines in write(), and a row with nothing but a red dot is dropped in
    // flat().
    const bool isRow = pressed || dynamic_cast<const ListView*>(box.parentBox());
    const Looks looks(box);
    open.push_back({{}, join(looks.state, " "), box.at, pressed, bool(dynamic_cast<const ListView*>(&box)), isRow, {}, box.object().name});
    // While a text counts, text() reads the words of its goal instead of the number of the moment.
    // The reading then doesn't depend on which frame was the last.
    open.back().goal = box.object().get<CountsTo>().get();
    // In a known fight the place can be compared too. It is the middle of the visible area: x 100
    // with width 40 gives 120.
    if (isKnownFight() && box.object().get<WorldPointToRectangleController>()) {
      const Rect now = seenAt(box);
      add(format("at {0} {1}:", toInt(now.x + now.w / 2), toInt(now.y + now.h / 2)), box.at);
    }
    for (const std::string& drawn : looks.drawn) add(drawn, box.at);
    // Only active children without a box are searched for a person, whose name then stands among
    // the parts of this box.
    for (const SceneObject* child : box.object().children())
      if (const Ref<PersonModel> person = child->box || !child->active() ? nullptr : child->getBelow<PersonModel>())
        add(figureName(*person), box.at);
    if (const auto* field = dynamic_cast<const InputField*>(&box)) text(field->text.empty() ? field->hint : field->text, {}, true, box.at);
    // A value outside the options is left out. The cast covers -1 too, since it becomes a huge
    // size_t.
    if (const auto* pick = dynamic_cast<const Dropdown*>(&box); pick && size_t(pick->value) < pick->options.size() && !pick->arrowOnly)
      text(pick->options[size_t(pick->value)], {}, true, box.at);
  }

  void ends() override {
    // The part is taken off the stack first, because it then goes to the box below it, or to the
    // page if none is open.
    Said part = std::move(open.back());
    open.pop_back();
    if (part.isList)  // in the order on the screen: cells are reused for other rows
      std::ranges::stable_sort(part.parts, {}, [](const Said& row) { return std::pair(row.at.y, row.at.x); });
    const bool isLeftOut = passes(part) || std::ranges::find(without, part.name) != without.end();
    // A box without parts is dropped here, so a state such as "grey" shows only along with some
    // content. Leaving out a named part leaves out all that is in it.
    if (!part.parts.empty() && !isLeftOut) (open.empty() ? page : open.back()).parts.push_back(std::move(part));
  }

  void text(std::string_view text, const Look& look, bool plain, Rect at) override {
    const std::string words = wordsOf(!open.empty() && open.back().goal ? open.back().goal->words : text, look, plain);
    const bool isDamage = !open.empty() && open.back().name == "txtDamage";  // it depends on the course of a fight
    add(isDamage && !isKnownFight() ? steady(words, true) : words, at);
  }

  void picture(std::string_view name, Colour tint, Rect at) override { add(pictureName(name, tint), at); }

  bool coversWorld = false;

  std::vector<std::string> lines() const {
    std::vector<std::string> all;
    write(page, all);
    const bool inFight = InGameManager_Base::IsValid() && !InGameManager_Base::I()->isGameEnd;
    if (!isKnownFight())
      for (std::string& line : all) line = steady(line, inFight);
    return all;
  }

  // Keeps a part on one line if it is short enough, and otherwise writes its state as a heading
  // and its parts one by one. A row of 200 bytes stays whole, while another box of 200 bytes is
  // split. A single text is never split, however long.
  static void write(const Said& part, std::vector<std::string>& to) {
    const std::string whole = flat(part);
    if (whole.empty()) return;
    if (whole.size() <= (part.isRow ? 240 : 110) || part.parts.empty()) return to.push_back(whole);
    if (!part.state.empty()) to.push_back(part.state + ":");
    for (const Said& each : part.parts) write(each, to);
  }

 private:
  // Words count only inside an open box, with a tint that isn't fully transparent, and where the
  // painter can see them.
  void add(std::string words, Rect at) {
    if (!words.empty() && !open.empty() && display->painter.now.tint.a && display->painter.seen(at))
      open.back().parts.push_back({.words = std::move(words), .at = at});
  }

  static bool covers(const Box& box) {
    const auto* ground = dynamic_cast<const Ground*>(&box);
    return ground && box.at.w >= display->painter.screen.x - 1 && box.at.h >= 719 && ground->tint.a > 100;
  }

  static std::string flat(const Said& part) {
    if (!part.words.empty()) return part.words;
    std::string all, last;
    int times = 0;
    // Holds a text back until a different one follows, so that repeats in a row can be counted: A,
    // A, B becomes "A×2  B".
    const auto put = [&](const std::string& next) {
      if (times && next == last) return void(++times);
      if (times) all += (all.empty() ? "" : "  ") + last + (times > 1 ? "×" + ::text(times) : "");
      last = next;
      times = 1;
    };
    int count = 0;
    for (const Said& each : part.parts)
      if (const std::string said = flat(each); !said.empty()) {
        put(said);
        ++count;
      }
    // The last text is still held back. The empty one pushes it out and is never written itself.
    put("");
    // Avoids double brackets when a button holds nothing but another button: "[Buy]" stays as it
    // is. With a state of its own the outer one shows: "[grey: [Buy]]". The count matters because
    // "[A]  [B]" also starts and ends with brackets.
    const bool inBrackets = count == 1 && all.starts_with('[') && all.ends_with(']');
    if (all.empty() || (part.isRow && all == "•")) return {};  // the red dot of a row may still show when the row doesn't
    if (!part.state.empty()) all = part.state + ": " + all;
    return part.pressed && (!inBrackets || !part.state.empty()) ? "[" + all + "]" : all;
  }

  Said page;
  std::vector<Said> open;
  std::set<const Box*> canvases;
  const std::vector<std::string_view> without;
};

}  // namespace

Lines statesOf(const Box& box) { return Looks(box).state; }

Lines readScreen(const std::function<void()>& frames, std::initializer_list<std::string_view> without) {
  WordReader reader(without);
  frames();
  return reader.lines();
}

Lines readPicture(const std::function<void()>& frames) {
  WordReader reader({});
  frames();
  Lines all = reader.lines();
  // The world is added only if no covering ground was drawn over it in the last frame.
  if (!reader.coversWorld) std::ranges::copy(readWorld(), std::back_inserter(all));
  return all;
}
