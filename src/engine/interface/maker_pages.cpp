// Whole pages.
#include "engine/interface/maker_class.h"

#include <algorithm>

#include "engine/interface/screen.h"
#include "engine/interface/tree.h"

using namespace theme;

void Maker::bar(const Fields& all, bool list) {
  const Ref<Flow> bar = hang(putRow(*root, "bar", 12), hangWide(0), 0, theme::bar);
  bar->pad(screen.side - 12, 0, screen.side, 2);
  const Ref<Ground> ground = hang(put<Ground>(*bar, "ground"), hangFull());
  ground->tint = 0x1B252C;
  ground->tint2 = 0x10171C;
  ground->wish.behind = true;
  ground->stops = true;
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
  Field* heading = list && !hint.has("title") ? nullptr : titleOf(*controller, all);  // a page about one thing bears its name
  const Ref<Text> title = text(*bar, heading, theme::title(36, 44));
  title->wish.before = -8;
  if (!heading) title->object().name = "title";
  Strings called;
  for (const std::string& word : own)
    if (word != "controller" && word != "panel" && word != "ui" && word != "ctrl") called.push_back(word);
  if (!heading || !hint.has("title")) title->text = as<std::string>(hint["title"], captionOf(called));
  Field* count = nullptr;
  for (Field* field : all)
    if (field->free() && field->kind == Field::text && field->words.back() == "count") count = field;
  text(*bar, count, theme::text(24, 32, ash))->wish.before = 8;
  for (const Ref<Box>& box : line({.part = controller}, *bar, hint["bar"].items(), false)) box->wish.before = 8;
  Field* help = nullptr;
  for (Field* field : all)
    if (field->free() && field->kind == Field::button && field->words == Strings{"help"}) help = field;
  if (help || hint["help"].plain()) {
    Field& button = help ? *help : extra(*controller, "help", Field::none);
    button.hint = merged(button.hint, {{"style", "round"}, {"symbol", "help"}, {"size", 48}});
    buttonLeaf({.part = controller, .in = bar.get()}, button, *Described<Button>::type);
  }
  const Ref<Box> gap = put<Box>(*bar, "gap");
  gap->wish.grow = 1;
  gap->wish.h = 1;
  for (const Json& currency : controller->hint["spends"].items()) {
    const Ref<Pill> pill = put<Pill>(*bar, "spends_" + currency.text());
    pill->picture = as<std::string>(wordsTable()[currency.text()]["picture"]);
  }
}

Wall& Maker::emptyWall() {
  hang(put<Ground>(*root, "wall"), hangWide(1), 0, theme::wall)->kit = "wall";
  root->object().child("wall")->get<Ground>()->stops = true;
  return *hang(put<Wall>(*root, "on the wall"), {{0, 1}, {1, 1}, {0, 1}, screen.side, -12, screen.side}, 0, 64);
}

void Maker::fillWall(Wall& made, const Fields& acting, const Fields& others, const Fields& totals, const Fields& all) {
  const Ref<Wall> wall = &made;
  Fields right = acting, small = others;
  std::ranges::stable_sort(right, {}, &Field::main);
  while (right.size() > 3 || (right.size() > 1 && right.front()->main == 0 && right.back()->main > 0)) {
    small.push_back(right.front());
    right.erase(right.begin());
  }
  Field* coin = nullptr;
  for (Field* field : all)
    if (field->free() && field->as == "coin") coin = field;
  for (Field* field : totals) {
    const std::string known = wordsTable()[field->words.back()]["picture"].text();  // a currency's
    if (field->as == "cost" && (coin || !known.empty())) {
      const Ref<Flow> price = putRow(*wall, field->name + ".price", 8);
      picture(*price, std::exchange(coin, nullptr), 36)->picture = known;
      text(*price, field, number(26, 32));
      wall->totals.push_back(price);
    } else wall->totals.push_back(value(*wall, *field, number(26, 32)));
  }
  for (Field* field : small) wall->small.push_back(button(*wall, *field, "plain", true));
  for (Field* field : right)
    wall->right.push_back(
        button(*wall, *field, as<std::string>(field->hint["kind"], field == right.back() && field->main >= 0 ? "gold" : "plain"), false));
  wall->more = putButton(*wall, "more", as<std::string>(wordsTable()["more"]["text"], "More"), "plain", true);
  kindOf<Event<>>.bind(&wall->more->onClick, wall.get(), *Described<Wall>::type->operation("toggleMore", 0), {});
}

// An object holds what is named after it: "refreshCont" the fields that begin with "refresh".
Maker::Fields Maker::held(const Fields& all) {
  // a search field's button stands beside it
  const size_t least = std::ranges::any_of(all, [](const Field* field) { return field->free() && field->kind == Field::input; }) ? 1 : 2;
  Fields held;
  for (const Field* holder : all) {
    if (holder->kind != Field::object || holder->words.size() != 1 || holder->marks()) continue;
    Fields same;
    for (Field* field : all)
      if (field->free() && (field->kind == Field::text || field->kind == Field::button) && field->words[0] == holder->words[0])
        same.push_back(field);
    if (same.size() < least) continue;
    for (Field* field : same) {
      field->used = true;
      held.push_back(field);
    }
  }
  return held;
}

// Over the list: a search field, figures at the left, small buttons at the right.
void Maker::strip(const Component& in, Field* input, const Fields& held) {
  if (held.empty() && !input) return;
  const Ref<Wrap> strip = put<Wrap>(in, "strip");
  strip->gapX = input ? 8 : 24;
  if (input) {
    const Ref<Box> field = control(*strip, *input);
    field->wish.grow = 1;
    field->wish.minW = 120;
  }
  for (Field* field : held)
    if (field->kind == Field::text) value(*strip, *field, number(24, 32));
  if (!input) {
    const Ref<Box> gap = put<Box>(*strip, "gap");
    gap->wish.grow = 1;
    gap->wish.h = 1;
  }
  for (Field* field : held) {
    if (field->kind != Field::button) continue;
    if (field->words.size() > 1 && !field->hint.has("text")) field->caption = captionOf({field->words.begin() + 1, field->words.end()});
    button(*strip, *field, "plain", true);
  }
}

void Maker::listOf(const Component& in, Field& field, const Fields* beside, bool grid, float wide) {
  const Type* type = componentOf(*field.member);
  const Ref<SceneObject> object = create(field.name, &in.object());
  const Ref<Component> made = type->is(Described<ListView>::type) ? object->add(*type) : object->add(*Described<ListView>::type);
  const Ref<ListView> list = cast<ListView>(made);
  field.made = object;
  field.used = true;
  list->wish.grow = 1;
  cellsOf(*list, field, beside, grid, wide);
  list->nothing =
      putNothing(*in.object().parent()->box, field.symbol, as<std::string>(field.hint["empty"], wordsTable()["nothing"]["text"].text()));
  list->nothing->object().setActive(false);
}

// A holder hides what is named after it; the label of a mark, its time.
void Maker::leaders(const Fields& all) {
  for (Field* holder : all) {
    if (holder->kind != Field::object || holder->marks() || holder->made) continue;
    Ref<Box> lead;
    for (const Field* field : all) {
      const Ref<Box> box = field->made ? field->made->box : nullptr;
      if (field->kind == Field::object || !box || box->leader ||
          (field->words[0] != holder->words[0] && field->words.back() != holder->words.back()))
        continue;
      if (!lead) lead = hang(widget<Box>(*root, holder), {});
      box->leader = lead;
    }
  }
}

// A page's parts: "...Info" and "...Detail" tell of the chosen thing; any other that can be closed is a popup; the rest belong
// to the page, and their fields stand where the part was declared.
void Maker::sortParts(Fields& all, bool list, std::vector<FieldPart*>& details) {
  for (size_t i = 0; i < all.size(); ++i) {
    Field* field = all[i];
    if (field->kind != Field::part || !field->free()) continue;
    const Type& type = *componentOf(*field->member);
    if (standsAbove(*controller, type)) continue;
    const std::string called = lower(field->name);
    const bool tells = list && (called.find("info") != std::string::npos || called.find("detail") != std::string::npos);
    const bool closes = std::ranges::any_of(
        type.members(), [](const Member& member) { return member.operation && member.name.find("lose") != std::string::npos; });
    const bool over = isPopup(*field) || (closes && !tells && field->hint["kind"] != "part" && !hasLayout(*field));
    if (over) {
      field->used = true;
      popups.push_back(field);
    }
    if (over || hasLayout(*field)) continue;
    FieldPart* part = &partOf(*field);
    if (tells) {
      details.push_back(part);
      continue;
    }
    const Fields inner = fieldsOf(*part);
    all.insert(all.begin() + long(i) + 1, inner.begin(), inner.end());
    i += inner.size();
  }
}

// The hero himself, between the buttons that turn to his neighbours.
void Maker::figure(const Component& in, Field& field, const Fields& turns) {
  const Ref<Figure> made = widget<Figure>(in, &field);
  made->wish.w = 680;
  for (Field* turn : turns) {
    const bool back = turn->words[0] == "left";
    const Ref<Button> arrow = hang(button(*made, *turn, "plain", true), hangAt(back ? 0 : 1, .5f), 72, 72);
    arrow->bare = true;
    arrow->ground = "seal";
    arrow->pad(0, 0, 0, 0);
    arrow->label->text = "";
    const Ref<Symbol> sign = hang(put<Symbol>(*arrow, "sign"), hangAt(.5f, .5f), 36, 36);
    sign->symbol = "plain-arrow";
    sign->turn = back ? 90 : -90;
  }
}

static Ref<Flow> pageColumn(const Component& content, std::string name) {
  const Ref<Flow> column = putColumn(content, std::move(name), 16);
  column->wish.grow = 1;
  column->bottom = 26;
  return column;
}

void Maker::detail(const Component& content, FieldPart& part, const Fields& fields, float tall) {
  const Ref<Flow> place = pageColumn(content, std::string(part.member->name));
  part.object = &place->object();
  const bool paper = std::ranges::any_of(fields, [](const Field* field) { return field->as == "letter"; });
  (paper ? letter(*place, fields, tall) : body(*place, fields, {}))->wish.grow = 1;
  leaders(fields);
}

// A page without a list tells of one thing.
void Maker::story(const Component& content, const Fields& all, bool besideFigure) {
  Field* heading = controller->hint.has("title") ? nullptr : first(all, Field::text, "title");
  if (heading) heading->used = false;  // it goes into the bar
  const bool kept = heading && std::exchange(heading->owner, "bar") == "";
  const Ref<Flow> place = pageColumn(content, "body");
  const Ref<Box> made = body(*place, all, {.head = !besideFigure, .alone = !besideFigure});
  if (besideFigure || made->wish.maxW > 1e5) made->wish.grow = 1;
  if (kept) heading->owner.clear();
}

bool Maker::isGrid(const FieldPart& part) {
  for (const Type* type = part.type; type; type = *type->base)
    if (shortName(*type).starts_with("Grid")) return true;
  return as<bool>(part.hint["grid"]);
}

void Maker::page() {
  const Ref<Ground> ground = hang(put<Ground>(*root, "ground"), hangFull());
  ground->backdrop = as<std::string>(controller->hint["ground"], "page-plain");
  ground->wish.behind = true;
  ground->stops = true;
  if (controller->hint.has("layout")) return laidPage();

  Fields all = ownFields(*controller), right, small, totals, corner;
  Field* const list = first(all, Field::list);
  std::vector<FieldPart*> details;
  sortParts(all, list, details);
  const bool detailed = !details.empty();
  std::vector<Fields> told;
  for (FieldPart* part : details) told.push_back(fieldsOf(*part));
  for (const Fields& fields : told)
    for (Field* field : fields)
      if (field->kind == Field::button && field->free()) {
        right.push_back(field);
        field->used = true;
      }

  Field* const tabs = first(all, Field::tabs);
  const bool sideTabs = tabs && pieces(tabs->hint["tabs"]).size() > 3;
  const float top = tabs && !sideTabs ? underTabs : contentTop, left = sideTabs ? screen.side + 208 : screen.side;
  Field* const hero = first(all, Field::figure);
  Fields turns;
  for (Field* field : all)
    if (field->free() && field->kind == Field::turn) turns.push_back(field);

  const Ref<Flow> content = hang(putRow(*root, "content", 24, -1), hangFull(left, top, screen.side, 720 - cellsEnd));
  if (hero) figure(*content, *hero, turns);
  else
    for (Field* turn : turns) {
      turn->caption = turn->words[0] == "left" ? "‹" : "›";
      turn->used = true;
      small.push_back(turn);
    }

  const bool grid = list && isGrid(*controller);
  Fields overList = list ? held(all) : Fields();
  for (Field* field : all) {
    if (!field->free()) continue;
    if (field->kind == Field::button) {
      field->used = true;
      (detailed ? small : right).push_back(field);
    } else if (field->as == "cost" && field->kind == Field::text) {
      field->used = true;
      totals.push_back(field);
    } else if (field->kind == Field::text && list && field->words.back() != "count") {
      field->used = true;
      (field->as == "time" && top > 100 ? corner : totals).push_back(field);
    }
  }

  if (list && totals.size() > 3) {  // too many for the wall
    const auto moved = std::ranges::stable_partition(totals, [](const Field* field) { return field->as == "cost"; });
    overList.insert(overList.end(), moved.begin(), moved.end());
    totals.erase(moved.begin(), moved.end());
  }

  if (list) {
    const Ref<Flow> column = putColumn(*content, "left", 16);
    column->bottom = grid ? 0.f : 14.f;  // text must not peep out between the teeth of the wall
    if (detailed) column->wish.w = grid ? 600 : 440;
    else column->wish.grow = 1;
    strip(*column, first(all, Field::input), overList);
    Fields shown;
    for (const Fields& fields : told) shown.insert(shown.end(), fields.begin(), fields.end());
    listOf(*column, *list, detailed ? &shown : nullptr, grid, detailed ? 440 : 1560 - left - screen.side);
  }
  for (size_t i = 0; i < details.size(); ++i) detail(*content, *details[i], told[i], rowsEnd - top);
  while (Field* part = list ? first(all, Field::part) : nullptr)  // one with a layout of its own
    if (!standsAbove(*controller, *componentOf(*part->member)))
      one({.part = controller, .in = pageColumn(*content, part->name + ".place").get()}, *part);
  if (!list) story(*content, all, hero);
  fillWall(emptyWall(), right, small, totals, all);
  if (tabs) {
    const Ref<Tabs> made = hang(widget<Tabs>(*root, tabs), hangAt(0, 0, sideTabs ? 0 : screen.side, sideTabs ? contentTop : 70));
    for (const Json& one : pieces(tabs->hint["tabs"])) made->names.push_back(one.text());
  }
  for (Field* field : corner) hang(value(*root, *field, number(24, 36)), {{1, 0}, {1, 0}, {1, 0}, -screen.side, 84});
  bar(all, list);
  leaders(all);
}
