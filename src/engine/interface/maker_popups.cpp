// Creates popups.
#include "engine/interface/maker_class.h"

#include <algorithm>
#include <array>

using namespace theme;

// "light: true" makes it a celebration: rays behind it, a large title, and the buttons below the frame.
void Maker::popup(FieldPart& part, Box& over) {
  const Ref<Ground> dim = hang(put<Ground>(over, "dim"), hangFull());
  const bool light = as<bool>(part.hint["light"]);
  // Both tints are equal, so the layer is one flat colour. A celebration darkens the screen more,
  // .74 instead of .66.
  dim->tint = dim->tint2 = Colour(0x070B0E, light ? .74f : .66f);
  dim->stops = true;
  dim->object().add<TouchEvents>();
  // The box that holds the frame: the whole popup, or for a celebration a centred column where the
  // buttons can follow the frame.
  Ref<Box> stand = &over;
  if (light) {
    stand = hang(putColumn(over, "stand", 28, .5f), hangAt(.5f, .5f, 0, 12));
    const Ref<Beams> beams = hang(put<Beams>(*stand, "light"), {{.5f, 0}, {.5f, 0}, {.5f, .5f}, 0, 24}, 1700, 1700);
    beams->wish.behind = true;
  }
  const Ref<Flow> frame = putColumn(*stand, "frame");
  // In a celebration the column already places the frame, so it is hung only when it stands
  // directly in the popup.
  if (!light) hang(frame, hangAt(.5f, .5f));
  frame->ground = "frame";
  frame->pad(48, light ? 76 : 64, 48, light ? 44 : 32);
  frame->wish.maxH = 648;
  const Ref<Ground> shadow = hang(put<Ground>(*frame, "shadow"), hangFull());
  shadow->kit = "shadow";
  shadow->alpha = .8f;
  shadow->wish.behind = true;
  laidPopup(part, *frame, light ? *stand : *frame, light);
  const Json& opens = part.hint["opens"];
  const bool passes = opens == "passing" || std::ranges::any_of(opens.items(), [](const Json& word) { return word == "passing"; });
  // This must come after laidPopup, because leadsOut searches the buttons that laidPopup has
  // created.
  if (light || passes || leadsOut(part, over)) return;
  const Ref<Button> cross = hang(put<Button>(*frame, "close"), hangAt(1, 0, 14, -14));
  cross->wish.hang.pivot = {1, 0};
  makeRound(*cross, "cross-mark", 52);
}

// True if one of the buttons closes the popup, judging by its name, caption or operation.
bool Maker::leadsOut(const FieldPart& part, const Box& popup) const {
  // Ignores case and accepts the word anywhere in the name, so "btnCancelTrade" counts as a way
  // out.
  const auto leads = [](std::string_view name) {
    const std::string word = lower(name);
    return std::ranges::any_of(std::array{"close", "cancel", "back"}, [&](const char* way) { return word.find(way) != std::string::npos; });
  };
  // extras also holds fields of other parts, so the owner is compared. A field without a made
  // button doesn't count.
  const auto leadsBy = [&](const Field& field) {
    const bool isButton = field.of == &part && field.made && field.made->get<Button>();
    return isButton && (leads(field.caption) || leads(field.hint["click"].text()) || (field.click && leads(field.click->name)));
  };
  return std::ranges::any_of(popup.object().allBelow<Button>(), [&](const Ref<Button>& button) { return leads(button->object().name); }) ||
         std::ranges::any_of(part.fields, leadsBy) || std::ranges::any_of(extras, leadsBy);
}

void Maker::ribbon(const Component& frame, Field* title, const Json& hint, bool light) {
  if (!title && !hint.has("title")) return;
  // Needs the frame's w, which laidPopup sets before it calls this. With the usual 740 the ribbon
  // gets 540, or 454 in a celebration.
  const float wide = std::clamp(frame.object().box->wish.w - (light ? 286 : 200), 320.f, 600.f);
  const Ref<Ground> ribbon = hang(put<Ground>(frame, "ribbon"), hangAt(.5f, 0, 0, light ? -14 : -22), wide, light ? 74 : 60);
  ribbon->kit = "ribbon";
  ribbon->wish.hang.pivot = {.5f, 0};
  const Look look = light ? theme::title(44, 52, vellum, 0x4A1010) : theme::title(32, 40, vellum, 0x4A1010);
  const Ref<Text> label = hang(text(*ribbon, title, look, 1, .5f), hangWide(0, 44, light ? 4 : 5, 44));
  // A title that is just the name of the title field isn't written out as text, so the label is
  // left to the field.
  if (!title || hint["title"] != title->name) label->text = as<std::string>(hint["title"]);
}

// Creates the buttons of a popup whose file doesn't list them, the main one last. Up to 4 are large, more become a menu of small ones.
void Maker::answers(const Component& in, Fields buttons, bool light) {
  // The sort is stable: buttons with an equal main keep their order, and the last one is the one
  // that can turn golden below.
  std::ranges::stable_sort(buttons, {}, &Field::main);
  const bool menu = buttons.size() > 4;
  const Ref<Grid> grid = put<Grid>(in, "buttons");
  grid->gapX = menu ? 16 : 24;
  grid->gapY = 12;
  grid->spread = false;
  // Five buttons are a menu with up to three in a line. Four make two lines of two.
  grid->most = menu ? 3 : 2;
  grid->wish.across = .5f;
  grid->wish.before = light ? 0 : 32;
  for (Field* field : buttons) {
    const Ref<Button> made =
        button(*grid, *field, as<std::string>(field->hint["kind"], field == buttons.back() && !menu ? "gold" : "plain"), menu);
    made->wish.minW = menu ? 170 : 200;
    if (menu) made->wish.maxW = 170;
  }
  // Without any button a normal popup gets this one. Its name satisfies leadsOut, so popup adds no
  // cross as well.
  if (buttons.empty() && !light) putButton(*grid, "close", wordsTable()["close"]["text"].text(), "plain")->wish.minW = 200;
}
