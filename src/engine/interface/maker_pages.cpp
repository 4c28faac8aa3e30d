// Creates pages.
#include "engine/interface/maker_class.h"

#include <algorithm>

#include "engine/interface/screen.h"
#include "engine/interface/tree.h"

using namespace theme;

// Fills the bar from left to right: back button, title, count, the options' own entries, help, a
// gap that grows, and the currencies. The order of the calls is the order on the screen.
void Maker::bar(const Fields& all) {
  const Ref<Flow> bar = hang(putRow(*root, "bar", 12), hangWide(0), 0, theme::bar);
  bar->pad(screen.side - 12, 0, screen.side, 2);
  const Ref<Ground> ground = hang(put<Ground>(*bar, "ground"), hangFull());
  ground->tint = 0x1B252C;
  ground->tint2 = 0x10171C;
  ground->wish.behind = true;
  ground->stops = true;
  // The two lines lie one below the other: the first gets 68 and 70 - 68 = 2, the second 70 and 70
  // - 70 = 0.
  for (const auto& [top, colour] : {std::pair{68.f, 0x7D5F31u}, {70.f, night}}) {
    const Ref<Ground> line = hang(put<Ground>(*ground, "line"), hangFull(0, top, 0, 70 - top));
    line->tint = line->tint2 = colour;
  }
  const Ref<Button> back = put<Button>(*bar, "back");
  back->bare = true;
  back->along = back->side = .5f;
  back->wish.w = back->wish.h = 72;
  const Ref<Symbol> arrow = put<Symbol>(*back, "arrow");
  arrow->symbol = "plain-arrow";
  arrow->turn = 90;
  arrow->wish.w = arrow->wish.h = 40;

  const Json& hint = controller->hint;
  Field* heading = titleOf(*controller, all);  // a page about one thing shows its name
  const Ref<Text> title = text(*bar, heading, theme::title(36, 44));
  title->wish.before = -8;
  if (!heading) title->object().name = "title";
  Strings called;
  // Drops the words that only tell the kind of class, so that own words such as "hero", "ui",
  // "controller" leave "hero" for the title.
  for (const std::string& word : own)
    if (word != "controller" && word != "panel" && word != "ui" && word != "ctrl") called.push_back(word);
  // Sets the title from the options or the class's words. If a field fills the title and the
  // options have one too, the text is left alone.
  if (!heading || !hint.has("title")) title->text = as<std::string>(hint["title"], captionOf(called));
  Field* count = nullptr;
  // The loop doesn't stop at the first match, so the last free field ending in "count" is shown.
  for (Field* field : all)
    if (field->free() && field->kind == Field::text && field->words.back() == "count") count = field;
  text(*bar, count, theme::text(24, 32, ash))->wish.before = 8;
  for (const Ref<Box>& box : line({.part = controller}, *bar, hint["bar"].items(), false)) box->wish.before = 8;
  Field* help = nullptr;
  for (Field* field : all)
    if (field->free() && field->kind == Field::button && field->words == Strings{"help"}) help = field;
  // The button appears for a field called exactly "help" or for a plain "help" in the options,
  // which then gets an entry of its own.
  if (help || hint["help"].plain()) {
    Field& button = help ? *help : extra(*controller, "help", Field::none);
    // These options lead buttonLeaf to its round button, with a sign of 48 * .54 = 25.92.
    button.hint = merged(button.hint, {{"style", "round"}, {"symbol", "help"}, {"size", 48}});
    buttonLeaf({.part = controller, .in = bar.get()}, button, *Described<Button>::type);
  }
  const Ref<Box> gap = put<Box>(*bar, "gap");
  // Takes the free width and so pushes the currencies to the right end.
  gap->wish.grow = 1;
  gap->wish.h = 1;
  for (const Json& currency : controller->hint["spends"].items()) {
    const Ref<Pill> pill = put<Pill>(*bar, "spends_" + currency.text());
    pill->picture = as<std::string>(wordsTable()[currency.text()]["picture"]);
  }
}

// Returns the wall without content. fillWall adds the buttons and totals later, when the fields
// for them are known.
Wall& Maker::emptyWall() {
  hang(put<Ground>(*root, "wall"), hangWide(1), 0, theme::wall)->kit = "wall";
  root->object().child("wall")->get<Ground>()->stops = true;
  return *hang(put<Wall>(*root, "on the wall"), {{0, 1}, {1, 1}, {0, 1}, screen.side, -12, screen.side}, 0, 64);
}

void Maker::fillWall(Wall& made, const Fields& acting, const Fields& others, const Fields& totals, const Fields& all) {
  const Ref<Wall> wall = &made;
  Fields right = acting, small = others;
  // Puts the most important button last. Buttons with the same `main` keep their order.
  std::ranges::stable_sort(right, {}, &Field::main);
  // Leaves at most three large buttons and moves the least important to the small ones. Those with
  // 0 also give way to one above 0: 0, 0, 1 leaves just the 1, while 0, 0, 0 stays. The test for
  // more than one keeps the last button in place.
  while (right.size() > 3 || (right.size() > 1 && right.front()->main == 0 && right.back()->main > 0)) {
    small.push_back(right.front());
    right.erase(right.begin());
  }
  Field* coin = nullptr;
  for (Field* field : all)
    if (field->free() && field->as == "coin") coin = field;
  for (Field* field : totals) {
    const std::string known = wordsTable()[field->words.back()]["picture"].text();  // the currency's picture, if it has one
    if (field->as == "cost" && (coin || !known.empty())) {
      const Ref<Flow> price = putRow(*wall, field->name + ".price", 8);
      // The exchange gives the coin field to the first price and null to later ones, so it isn't
      // placed twice. Later costs get a picture only if their currency has one in the table.
      picture(*price, std::exchange(coin, nullptr), 36)->picture = known;
      text(*price, field, number(26, 32));
      wall->totals.push_back(price);
    } else wall->totals.push_back(value(*wall, *field, number(26, 32)));
  }
  for (Field* field : small) wall->small.push_back(button(*wall, *field, "plain", true));
  // Only the last button can turn gold by itself, and only with `main` of 0 or more; "kind" in the
  // options goes first.
  for (Field* field : right)
    wall->right.push_back(
        button(*wall, *field, as<std::string>(field->hint["kind"], field == right.back() && field->main >= 0 ? "gold" : "plain"), false));
  wall->more = putButton(*wall, "more", as<std::string>(wordsTable()["more"]["text"], "More"), "plain", true);
  kindOf<Event<>>.bind(&wall->more->onClick, wall.get(), *Described<Wall>::type->operation("toggleMore", 0), {});
}

// Goes through the class and its bases, so a class derived from a "Grid..." class counts too. If
// no name fits, the option "grid" decides.
bool Maker::isGrid(const FieldPart& part) {
  for (const Type* type = part.type; type; type = *type->base)
    if (shortName(*type).starts_with("Grid")) return true;
  return as<bool>(part.hint["grid"]);
}

// Puts the backdrop behind the page before laidPage adds the content.
void Maker::page() {
  const Ref<Ground> ground = hang(put<Ground>(*root, "ground"), hangFull());
  ground->backdrop = as<std::string>(controller->hint["ground"], "page-plain");
  ground->wish.behind = true;
  ground->stops = true;
  laidPage();
}
