// Creates the leaves of a view file's tree: texts, buttons, pictures, lists and tabs.
#include <algorithm>

#include "engine/interface/arrangements.h"
#include "engine/interface/maker_class.h"
#include "engine/interface/screen.h"
#include "engine/interface/tree.h"

using namespace theme;

namespace {
// Pairs a name that a view file can give as "style" with its look. `wraps` sets the usual number
// of lines in textLeaf: a style that doesn't wrap gets one line unless the options say "lines".
struct TextStyle {
  std::string_view name;
  Look look;
  bool wraps = false;
};
// The first entry is also the fallback for an unknown name in textLeaf, so putting another style
// before "huge" changes how such a text looks.
constexpr TextStyle textStyles[] = {{"huge", title(44, 52, brassLight)},
                                    {"title", title(30, 38)},
                                    {"heading", strong(24, 32, brassLight)},
                                    {"name", strong(26, 32)},
                                    {"text", text(24, 32), true},
                                    {"sentence", text(26, 38), true},
                                    {"note", text(24, 30, ash), true},
                                    {"second", text(24, 28, ash)},
                                    {"label", text(24, 32, ash)},
                                    {"small", strong(22, 24)},
                                    {"number", number(26, 32)},
                                    {"big", number(34, 42, brassLight)},
                                    {"time", number(24, 32, brassLight)},
                                    {"good", number(24, 32, good)},
                                    {"bad", strong(24, 32, bad)}};

struct Named {
  std::string_view name, means;
};
// Turns a field's `as` into the name of a text style. The names on the right must stand in
// textStyles, or textLeaf complains. A part that isn't listed, such as "cost", becomes "number"
// there.
constexpr Named styleByPart[] = {{"title", "name"}, {"second", "second"}, {"note", "note"},  {"letter", "text"},
                                 {"time", "time"},  {"when", "second"},   {"state", "label"}};
// Short words for the option "block". A word that isn't listed is taken as a class name itself, so
// "bar" and "Slider" lead to the same class. Type::find looks the names up at run time, so the
// compiler won't notice if a class is renamed and this table isn't.
constexpr Named blocks[] = {{"text", "Text"},  {"picture", "Image"}, {"button", "Button"},   {"bar", "Slider"},         {"cell", "Cell"},
                            {"cells", "Wrap"}, {"card", "HeroCard"}, {"stars", "Stars"},     {"figure", "FigurePlace"}, {"dot", "Badge"},
                            {"seal", "Seal"},  {"shield", "Shield"}, {"portrait", "Figure"}, {"level", "LevelBadge"},   {"tabs", "Tabs"},
                            {"place", "Flow"}, {"toggle", "Toggle"}};

// The result is a view into the table or `otherwise` itself. The string behind `otherwise` must
// therefore live as long as the result is used.
std::string_view meaningOf(std::span<const Named> all, std::string_view name, std::string_view otherwise) {
  const auto found = std::ranges::find(all, name, &Named::name);
  return found == all.end() ? otherwise : found->means;
}

// A missing or unknown word gives `otherwise` and no complaint, so a misspelt colour in a view
// file shows up as the usual colour.
Colour colourOf(const Json& word, Colour otherwise) {
  static constexpr std::pair<std::string_view, uint32_t> colours[] = {
      {"vellum", vellum}, {"ash", ash},        {"brass", brassLight}, {"good", good},     {"bad", bad},       {"red", 0xB23A30},
      {"blue", 0x3D6F9E}, {"green", 0x56804A}, {"purple", 0x79589A},  {"grey", 0x4B5A64}, {"amber", 0xB67932}};
  for (const auto& [name, colour] : colours)
    if (word == name) return colour;
  return otherwise;
}

// Returns null and creates nothing if the options name neither a symbol nor a picture, so callers
// needn't check first. The sign is a square of the given side.
Ref<Image> putSign(const Component& in, const Json& says, float side) {
  if (!says.has("symbol") && !says.has("picture")) return nullptr;
  const Ref<Image> sign = put<Image>(in, "sign");
  read(says["symbol"], sign->symbol);
  read(says["picture"], sign->picture);
  sign->wish.w = sign->wish.h = side;
  return sign;
}
}  // namespace

// Returns the widget class for a field: the view file's "block", or the field's own class if it is a widget, or the usual one for its kind.
const Type& Maker::widgetFor(const Field& field) {
  const Type* own = field.member ? componentOf(*field.member) : nullptr;
  const Json& says = field.hint;
  // An explicit block wins over the class of the member. If the name is unknown, or its class is
  // no Box, the choice falls through to the rules below; leaf is what reports the unknown name.
  if (const Type* block = says.has("block") ? Type::find(meaningOf(blocks, says["block"].str(), says["block"].str())) : nullptr)
    if (block->is(Described<Box>::type)) return *block;
  // A member declared as plain Box doesn't tell what to show, so it is left to the field's kind
  // and options.
  if (own && own != Described<Box>::type && own->is(Described<Box>::type)) return *own;
  switch (field.kind) {
    case Field::button:
    case Field::turn: return *Described<Button>::type;
    case Field::picture: return *Described<Image>::type;
    case Field::cells: return *Described<Wrap>::type;
    case Field::cell: return *Described<Cell>::type;
    case Field::tabs: return *Described<Tabs>::type;
    case Field::news: return *Described<Badge>::type;
    case Field::figure: return *Described<FigurePlace>::type;
    case Field::stars: return *Described<Stars>::type;
    default: break;
  }
  // The order decides when several options are present. "text" with "click" gives a Button, "text"
  // without it a Text. A symbol beside a text still gives a Text, because textLeaf puts the sign
  // in front; a symbol alone gives an Image.
  if (says.has("tabs")) return *Described<Tabs>::type;
  if (says.has("click") && (says.has("text") || says.has("symbol"))) return *Described<Button>::type;
  if (says.has("text") || says.has("heading") || says.has("note")) return *Described<Text>::type;
  return says.has("symbol") || says.has("picture") ? *Described<Image>::type : *Described<Flow>::type;
}

// Creates the object for a field and adds the more special of two classes: the member's own class
// if it derives from `wanted`, otherwise `wanted`. With a member of class Seal and a wanted Button
// the result is a Seal. Callers that need to know the real class must ask the box, not the type
// they passed.
Ref<Box> Maker::boxOf(const Component& in, Field& field, const Type& wanted) {
  const Type* own = field.member ? componentOf(*field.member) : nullptr;
  const bool widget = own && own->is(Described<Box>::type);
  // Two widget classes fit if either derives from the other. If neither does, the member could not
  // hold the box that is about to be created.
  if (widget && !wanted.is(own) && !own->is(&wanted))
    complain(*field.of, field.name, field.name + " is a " + shortName(*own) + " and can't be a " + shortName(wanted));
  const Ref<Box> made = cast<Box>(create(field.name, &in.object())->add(own && own->is(&wanted) ? *own : wanted));
  // Other steps find the box of a field through `made`; dressTabs, for instance, takes the panels
  // of its tabs from it.
  field.made = &made->object();
  field.used = true;
  return made;
}

// Creates one leaf and tells the layout in the returned Shape whether it wants the height, the
// width or stretching. Names with a special meaning come first, then widgetFor picks a class and
// the class picks the method that builds it.
Maker::Shape Maker::leaf(const Spot& spot, Field& field) {
  const Json& says = field.hint;
  // The special names below count only for entries without a field behind them. A real field
  // called "space" or "rule" is built like other fields.
  const bool fixed = field.kind == Field::none;
  // Takes up room along the direction of its parent: the height in a column, the width in a row.
  // With "h" in a column it no longer asks for the remaining height.
  if (fixed && field.name == "space")
    return {.box = boxOf(*spot.in, field, *Described<Box>::type),
            .tall = spot.way == Way::column && !says.has("h"),
            .wide = spot.way == Way::row};
  if (fixed && field.name == "rule") {
    const Ref<Ground> rule = cast<Ground>(boxOf(*spot.in, field, *Described<Ground>::type));
    rule->kit = "rule";
    rule->wish.h = 12;
    return {.box = rule, .wide = true, .stretches = true};
  }
  if (fixed && field.name == "becomes") {  // an arrow from the old to the new value, as in a StatLine
    const Ref<Symbol> arrow = cast<Symbol>(boxOf(*spot.in, field, *Described<Symbol>::type));
    arrow->symbol = "plain-arrow";
    // The same symbol is turned by 90 for a button that leads back, so -90 points the other way,
    // from the old value to the new one.
    arrow->turn = -90;
    arrow->top = arrow->bottom = good;
    arrow->wish.w = arrow->wish.h = 22;
    return {.box = arrow};
  }
  if (fixed && field.name == "close") {
    const Json& popup = spot.part->hint;  // the only button of a celebration says "Continue"
    // Both conditions are needed: a "light" popup with two buttons keeps "Close" and the usual
    // kind of button.
    const bool leadsOn = as<bool>(popup["light"]) && popup["buttons"].items().size() == 1;
    if (!says.has("text")) field.caption = leadsOn ? "Continue" : "Close";
    if (leadsOn) field.hint = merged(says, {{"kind", "gold"}});
    Spot plain = spot;
    // Without this, buttonLeaf could make the button gold because of its place. Here gold must
    // come from the options, which the line above sets if the button leads on.
    plain.gold = false;
    return buttonLeaf(plain, field, *Described<Button>::type);
  }
  if (says.has("block") && !Type::find(meaningOf(blocks, says["block"].str(), says["block"].str())))
    complain(*field.of, "block", "there is no block " + says["block"].text());

  const Type& type = widgetFor(field);
  // LevelBadge is kept out of textLeaf and goes to blockLeaf at the end. The tests use `is`, so
  // derived classes take the same path as their base, and buttonLeaf sorts out Seal, Shield and
  // the cards itself.
  if (type.is(Described<Text>::type) && !type.is(Described<LevelBadge>::type)) return textLeaf(spot, field, type);
  if (type.is(Described<Button>::type)) return buttonLeaf(spot, field, type);
  if (type.is(Described<ListView>::type)) return listLeaf(spot, field);
  if (type.is(Described<Tabs>::type)) return tabsLeaf(spot, field);
  if (type.is(Described<Toggle>::type) || type.is(Described<InputField>::type) || type.is(Described<Dropdown>::type))
    return controlLeaf(spot, field, type);
  return blockLeaf(spot, field, type);
}

// The option "text" is the text itself if it is fixed, and the caption if a field fills it.
Maker::Shape Maker::textLeaf(const Spot& spot, Field& field, const Type& type) {
  const Json& says = field.hint;
  const bool filled = field.kind == Field::text;
  // The first match wins. A filled field goes by its `as`, so "title" gives the style "name", even
  // if the options also have a "note". An explicit "style" below beats all of this.
  const std::string_view usual = says.has("heading") ? "heading"
                                 : filled            ? meaningOf(styleByPart, field.as, "number")
                                 : says.has("note")  ? "note"
                                                     : "text";
  const std::string name = as<std::string>(says["style"], std::string(usual));
  const TextStyle* style = std::ranges::find(textStyles, name, &TextStyle::name);
  if (style == std::end(textStyles)) {
    complain(*field.of, name, "there is no text style " + name);
    // Points to the first entry, so that `style` can be read below even after a complaint.
    style = textStyles;
  }
  // Fits a look to what lies behind the text. On paper, colours other than ash become ink,
  // including one chosen in the view file. On a picture, ash becomes vellum, the text face becomes
  // strong, and the outline is 3 above size 22 and 2 otherwise. If both flags are set, paper
  // decides.
  const auto onGround = [&](Look look) {
    if (spot.onPaper)
      look.colour = look.colour == Colour(ash) ? mix(Colour(inkPale), ink, .35f) : ink;  // pale ink is too weak for sentences
    if (spot.onPicture && look.face == Face::text) look.face = Face::strong;
    if (spot.onPicture && look.colour == Colour(ash)) look.colour = vellum;
    return spot.onPaper ? flat(look) : spot.onPicture ? outlined(look, look.size > 22 ? 3 : 2) : look;
  };

  // A caption, a symbol or a picture needs a line around the text. A text without them stands
  // directly in its parent.
  const bool captioned = filled && says.has("text"), led = captioned || says.has("symbol") || says.has("picture");
  const Ref<CaptionLine> line = led ? put<CaptionLine>(*spot.in, field.name + ".line") : nullptr;
  // In a left-aligned column outside a cell, the caption grows and the value is aligned to the far
  // end, so the values of several lines stand below each other.
  const bool spread = captioned && spot.way != Way::row && spot.align == 0 && !spot.inCell;
  if (line) {
    line->gap = 10;
    line->side = .5f;
    line->along = spot.align;
    line->shares = true;
    line->wish.minH = spread ? 40 : 0;
    // The sign is a little larger than the letters: 26 + 6 = 32 for "number". The caption never
    // exceeds size 24, so beside "big" with size 34 it gets 24, and beside "small" it gets 22.
    putSign(*line, says, style->look.size + 6);
    if (captioned)
      putText(*line, "caption", onGround(theme::text(std::min(24.f, style->look.size), 32, ash)), 1, 0, field.caption)->wish.grow = spread;
  }
  // The text is put into the line if there is one, but field.made still points to the text.
  // Whatever fills the field later reaches the text and not its wrapper.
  const Ref<Text> label = cast<Text>(boxOf(line ? *line : *spot.in, field, type));
  label->look = style->look;
  // The colour must be chosen before onGround runs, so that the chosen colour is fitted to the
  // ground too.
  label->look.colour = colourOf(says["colour"], style->look.colour);
  label->look = onGround(label->look);
  // One line for styles that don't wrap and for texts with a sign or caption. Otherwise 2 in a
  // cell and 0 elsewhere; both count as more than one line below, which makes the leaf wide. The
  // style "text" thus gives 2 in a cell, 0 on a page and 1 beside a symbol.
  label->lines = as<int>(says["lines"], !style->wraps || led ? 1 : spot.inCell ? 2 : 0);
  label->align = spread ? 1 : spot.align;
  label->look.even = label->lines != 1 && spot.align == .5f;
  // A filled field takes its first text from "says" alone, since "text" is its caption. A fixed
  // one reads the keys in this order, so a later key replaces an earlier one: "heading" wins over
  // "text".
  for (const char* key : {"says", "text", "heading", "note"})
    if (!filled || key == std::string_view("says")) read(says[key], label->text);
  if (line) line->leader = label;
  return {.box = line ? Ref<Box>(line) : Ref<Box>(label), .wide = label->lines != 1, .stretches = true};
}

// Returns the sign so that the caller can turn it. Its side is 54 percent of the button's, which
// makes 34.56 for a size of 64.
Ref<Symbol> Maker::makeRound(Button& button, std::string symbol, float size) {
  button.bare = true;
  button.ground = "seal";
  button.wish.w = button.wish.h = size;
  const Ref<Symbol> sign = hang(put<Symbol>(button, "sign"), hangAt(.5f, .5f), size * .54f, size * .54f);
  sign->symbol = std::move(symbol);
  return sign;
}

// Tests the class of the created button first and the options after that, because a Seal or Shield
// shows its caption and symbol by itself and needs no label from shapeButton.
Maker::Shape Maker::buttonLeaf(const Spot& spot, Field& field, const Type& type) {
  const Json& says = field.hint;
  const Ref<Button> button = cast<Button>(boxOf(*spot.in, field, type));
  const std::string symbol = as<std::string>(says["symbol"], field.symbol);
  if (const Ref<Seal> seal = cast<Seal>(button)) {
    seal->name = field.caption;
    seal->symbol = symbol;
  } else if (const Ref<Shield> shield = cast<Shield>(button)) {
    shield->name = field.caption;
    shield->symbol = symbol;
    shield->colour = colourOf(says["colour"], shield->colour);
  } else if (type.is(Described<HeroCard>::type) || type.is(Described<Pill>::type)) {
    button->blocksTouches = says.has("click") || field.click || !spot.pressable;  // otherwise a press goes to the cell around it
    field.optional = true;
  } else if (says["style"] == "round" || says["style"] == "left" || says["style"] == "right" || field.kind == Field::turn) {
    // A field of kind `turn` gets an arrow without naming a style; then its first word decides the
    // direction, so it needs at least one word. With the style "round" the button shows its own
    // symbol, unturned.
    const bool arrow = says["style"] != "round", back = says["style"] == "left" || (!says.has("style") && field.words[0] == "left");
    makeRound(*button, arrow ? "plain-arrow" : symbol, as<float>(says["size"], 64))->turn = !arrow ? 0 : back ? 90 : -90;
  } else {
    // The options decide first, then the place. In a gold spot, a field with `main` of 0 or more
    // becomes gold; otherwise a cell asks kindInCell and other places use "plain".
    button->kind = as<std::string>(says["kind"], spot.gold && field.main >= 0 ? "gold" : spot.inCell ? kindInCell(field) : "plain");
    // A gold button keeps its full size outside cells. In a large spot no button is small unless
    // the options ask for it.
    button->small = as<bool>(says["small"], !spot.large && (spot.inCell || button->kind != "gold"));
    button->side = button->along = .5f;
    button->gap = 10;
    putSign(*button, says, 32);
    shapeButton(*button, field.caption);
    // With a fixed width, the room at the sides is cut to 8 to leave more for the label. Without
    // one, buttons in cells get a common least width.
    if (says.has("w")) button->left = button->right = 8;
    else if (spot.inCell) button->wish.minW = 148;
    ownLabel(field, button->label);
  }
  return {.box = button};
}

// An input field or a choice with a caption becomes a line of a form.
Maker::Shape Maker::controlLeaf(const Spot& spot, Field& field, const Type& type) {
  const Json& says = field.hint;
  // A toggle carries its caption as its own label, so it returns before the line with a separate
  // caption is made.
  if (type.is(Described<Toggle>::type)) {
    const Ref<Toggle> toggle = cast<Toggle>(boxOf(*spot.in, field, type));
    toggle->slide = says["style"] == "switch";
    toggle->side = .5f;
    toggle->label = putText(*toggle, "text", spot.onPicture ? outlined(theme::text(), 3) : theme::text(), 1, 0, field.caption);
    ownLabel(field, toggle->label);
    return {.box = toggle};
  }
  const Ref<Flow> line = says.has("text") ? putRow(*spot.in, field.name + ".line", 20) : nullptr;
  if (line) {
    line->shares = true;
    // The fixed width lets the controls of several form lines start at the same place.
    putText(*line, "caption", theme::text(24, 28, ash), 2, 0, field.caption)->wish.w = 168;
  }
  const Ref<Box> made = boxOf(line ? *line : *spot.in, field, type);
  if (const Ref<InputField> input = cast<InputField>(made)) {
    read(says["most"], input->limit);
    read(says["wide"], input->wide);
    read(says["empty"], input->hint);
    // One line or none keeps the height the field already has. More lines add 32 each and 20 for
    // the edge: 3 lines give 3 * 32 + 20 = 116.
    if (const int lines = as<int>(says["lines"]); lines > 1) {
      input->lines = true;
      input->wish.h = float(lines) * 32 + 20;
    }
  }
  if (const Ref<Dropdown> pick = cast<Dropdown>(made)) pick->options = ::listOf<std::string>(says["options"]);
  if (line) {
    made->wish.grow = 1;
    line->leader = made;
  }
  return {.box = line ? Ref<Box>(line) : made, .wide = true, .stretches = true};
}

// Creates pictures, cells, bars, places, and every other block that draws itself. A block's own `wish` can ask for the whole line or for
// all the height that is left.
Maker::Shape Maker::blockLeaf(const Spot& spot, Field& field, const Type& type) {
  const Json& says = field.hint;
  const Ref<Box> box = boxOf(*spot.in, field, type);
  // The block's wishes must be read before they are reset below. From then on the Shape carries
  // them, and the layout that gets it decides about width and height.
  const bool whole = box->wish.across == -1;
  Shape made{.box = box, .tall = box->wish.grow > 0, .wide = whole, .stretches = whole};
  box->wish.across = -2;
  box->wish.grow = 0;
  // boxOf may have added a class derived from `type`, so the members are looked up in the class
  // that was really created.
  const Type& real = *Type::of(*box);
  // Copies each option to a member that goes by another name in the class, such as "text" to
  // "caption". Options for which the class has no such member are passed over here.
  for (const auto& [key, name] :
       {Named{"text", "caption"}, {"symbol", "symbol"}, {"picture", "picture"}, {"size", "side"}, {"kind", "kind"}})
    if (const Member* member = says.has(key) ? real.member(name) : nullptr) readMember(*member, real.from(box.get()), says[key]);
  // If the class has a member "side", the option "size" has just gone there, and the Shape isn't
  // marked as sized.
  made.sized = !real.member("side");

  if (const Ref<Image> image = cast<Image>(box)) {
    if (says.has("colour")) image->tint = colourOf(says["colour"], {});
    // A height without a width makes a picture as wide as its parent. Otherwise it starts as a
    // square, 32 for a symbol and 72 for a picture.
    if (says.has("h") && !says.has("w")) made.wide = made.stretches = true;  // a banner
    else box->wish.w = box->wish.h = says.has("symbol") ? 32 : 72;
  } else if (const Ref<Cell> cell = cast<Cell>(box)) {
    if (spot.inCell && spot.way == Way::row && !says.has("size")) cell->side = 72;
    if (says.has("symbol")) cell->state = Cell::empty;
  } else if (const Ref<Wrap> wrap = cast<Wrap>(box)) {
    wrap->gapX = wrap->gapY = as<float>(says["gap"], 12);
    wrap->along = spot.align;
    // "size" means the cells inside and not the Wrap, which is why `sized` is switched off below.
    wrap->cells = as<float>(says["size"], spot.inCell ? 72 : 96);
    made.stretches = true;
    made.sized = false;
  } else if (const Ref<Slider> slider = cast<Slider>(box)) {
    // A bar can be moved by the player only if an operation is named for it; otherwise it just
    // shows a value.
    slider->control = says.has("click");
    made.wide = made.stretches = true;
  } else if (cast<FigurePlace>(box) || cast<Figure>(box)) {
    made.tall = made.wide = made.stretches = true;
    if (const Ref<Figure> figure = cast<Figure>(box)) figure->sinks = spot.bottom ? cellsEnd - panelsEnd : 0;
  } else if (const Ref<Badge> badge = cast<Badge>(box)) badge->news = field.kind != Field::news;
  else if (&real == Described<Flow>::type) {
    // The test above asks for exactly Flow. A class derived from it keeps its own gap and
    // alignment.
    const Ref<Flow> place = cast<Flow>(box);
    place->gap = as<float>(says["gap"], spot.inCell ? 12 : 18);
    place->side = place->along = .5f;
  }
  return made;
}

// --- lists

const Type* Maker::cellTypeOf(const Field& list) {
  const FieldPart& part = *list.of;
  std::string name = as<std::string>(list.hint["cell"]);
  if (name.empty() && list.name == "tbView") name = cellOfList(*part.type);
  if (name.empty()) name = as<std::string>(part.hint["cell"]);
  // Keeps the prefix up to the last dot, so a class beside the part is tried before the bare name.
  // Without a dot, rfind gives npos, npos + 1 wraps to 0, and the prefix is empty.
  const std::string_view home = part.type->name.substr(0, part.type->name.rfind('.') + 1);
  for (const std::string& each : {std::string(home) + name, name})
    if (const Type* type = name.empty() ? nullptr : Type::find(each)) return type;
  complain(part, list.name, shortName(*part.type) + "." + list.name + (name.empty() ? " names no cell" : " has an unknown cell " + name));
  return nullptr;
}

// Builds the one cell that the list keeps as its pattern, as a part of its own below the list's
// part. If no class is found, the list stays without a cell.
void Maker::cellsOf(ListView& list, Field& field, bool grid) {
  const Type* type = cellTypeOf(field);
  if (!type) return;
  FieldPart& part = *addPart(*type, {}, field.of, nullptr);
  const Ref<Row> row =
      cast<Row>(create("cell", &list.object(), false)->add(type->is(Described<Row>::type) ? *type : *Described<Row>::type));
  part.object = list.cell = &row->object();
  cellContent(part, *row, grid);
  // Read after cellContent, so that wishes it sets count. A cell with a width leaves room for
  // several side by side; one without takes the whole line, so there is one per line, with a gap
  // of 12 if it is higher than 92 and 10 otherwise.
  if (row->wish.w) list.gap = list.gapX = 18;
  else {
    list.gap = row->wish.h > 92 ? 12 : 10;
    list.most = 1;
  }
}

Maker::Shape Maker::listLeaf(const Spot& spot, Field& field) {
  const Json& says = field.hint;
  const Ref<ListView> list = cast<ListView>(boxOf(*spot.in, field, *Described<ListView>::type));
  const bool sideways = list->sideways = as<bool>(says["sideways"]);
  // Must run before the options are read below, because it sets the gaps and `most` that "gap" and
  // "columns" then replace.
  cellsOf(*list, field, sideways || says.has("columns") || isGrid(*field.of));
  // An empty Wish stands in if cellsOf found no class, so the measurements below work without a
  // cell.
  const Wish cell = list->cell ? list->cell->box->wish : Wish();
  if (as<int>(says["columns"]) > 0) list->most = as<int>(says["columns"]);
  read(says["gap"], list->gap);
  read(says["gap"], list->gapX);
  // A sideways list is one cell high, whatever "columns" says, and takes its height from the cell.
  if (sideways) {
    list->most = 1;
    list->wish.h = cell.h;
  } else if (cell.w) list->before = 8;
  if (spot.bottom && !sideways) list->sinks = (cell.w ? cellsEnd : rowsEnd) - panelsEnd;
  list->nothing = putNothing(*list, sideways ? "" : as<std::string>(says["symbol"], "scroll-unfurled"),
                             as<std::string>(says["empty"], wordsTable()["nothing"]["text"].text()));
  // The message for an empty list starts hidden, so it doesn't show before the list has been
  // filled.
  list->nothing->object().setActive(false);
  return {.box = list, .tall = !sideways, .wide = true, .stretches = true};
}

// --- tabs

// Puts tabs at the side if they are in a row as high as the page. At the top of a page they hang from the bar, elsewhere they are chips.
Maker::Shape Maker::tabsLeaf(const Spot& spot, Field& field) {
  const Json& says = field.hint;
  const std::string style = as<std::string>(says["style"], spot.way == Way::row && spot.top && spot.bottom ? "side"
                                                           : spot.top                                      ? "top"
                                                                                                           : "chips");
  if (style != "side" && style != "top" && style != "chips") complain(*field.of, style, "tabs are side, top or chips");
  // The tabs stand inside a Scroll, and the Shape returns the Scroll. Sizes for the layout
  // therefore go to `scroll`, while field.made points to the tabs.
  const Ref<Scroll> scroll = put<Scroll>(*spot.in, field.name + ".scroll");
  const Ref<Tabs> tabs = cast<Tabs>(boxOf(*scroll, field, *Described<Tabs>::type));
  const bool side = style == "side";
  scroll->sideways = !side;
  scroll->leader = tabs;
  scroll->loose = true;
  tabs->style = style;
  tabs->along = spot.align;
  tabs->wish.grow = 1;
  tabs->setNames(::listOf<std::string>(says["tabs"]));
  if (side) {
    // The strip is wider by the page's margin and, at the left edge, starts that much earlier, so
    // the tabs keep their 184 beside it.
    scroll->wish.w = 184 + screen.side;
    scroll->wish.before = spot.left ? -screen.side : 0;
  }
  // Asking for "top" in the options isn't enough: the tabs move up to the bar only if they really
  // stand at the top of a column.
  if (style == "top" && spot.top && spot.way == Way::column) scroll->wish.before = theme::bar - 2 - contentTop;
  return {.box = scroll, .tall = side, .wide = !side, .stretches = !side};
}

// Gives each tab its panel, red dot and lock, and the argument for the operation that it calls.
void Maker::dressTabs(Field& field, Tabs& tabs) {
  const Json& says = field.hint;
  FieldPart& part = *field.of;
  // The names may be known before the tabs themselves exist; setting them again creates the tabs,
  // which the loop below relies on.
  if (!tabs.tab(0)) tabs.setNames(tabs.names);
  for (int i = 0; i < std::ssize(tabs.names); ++i) {
    Field& tab = extra(part, field.name + "." + ::text(i), Field::none);
    tab.made = &tabs.tab(i)->object();
    tab.hint = Json::members({});
    // One word for all tabs is numbered from 0: "dots" with "news" gives "news.0", "news.1" and so
    // on. A list names the dot of each tab instead, and is read in the loop below.
    if (says["dots"].plain()) tab.hint.set("dot", says["dots"].text() + "." + ::text(i));
    for (const auto& [all, one] : {Named{"dots", "dot"}, {"locks", "lock"}, {"with", "with"}})
      if (const Json& said = says[all][i]; said.plain()) tab.hint.set(one, said);
    // Without a list of arguments, the single tabs get no "click" of their own.
    if (!says["with"].isArray()) continue;
    tab.hint.set("click", says["click"]);
    // Chooses the tab first. The operation is called after that, and may refuse and choose another tab.
    kindOf<Event<>>.bind(&tabs.tab(i)->onClick, &tabs, *Described<Tabs>::type->operation("set", 1), i);
  }
  for (const Json& name : says["panels"].items()) {
    // Entries of the layout that have no field are searched first, then the part's fields. One
    // without a box doesn't count.
    const auto fixed = std::ranges::find_if(extras, [&](const Field& each) { return each.of == &part && name == each.name && each.made; });
    const Field* panel = fixed != extras.end() ? &*fixed : resolve(part, name.text());
    if (!name.isNull() && (!panel || !panel->made)) complain(part, name.text(), "no panel " + name.text() + " stands in the layout");
    // A tab without a panel still adds a null, since the place in `panels` must match the number
    // of the tab.
    tabs.panels.push_back(panel ? panel->made : nullptr);
  }
  tabs.showPanel(0);
}
