// Creates the boxes of a view file's tree: rows, columns, panels, grids, parts and cells.
#include <algorithm>

#include "engine/interface/arrangements.h"
#include "engine/interface/evenlines.h"
#include "engine/interface/maker_class.h"
#include "engine/interface/screen.h"
#include "engine/interface/taller.h"
#include "engine/interface/tree.h"

using namespace theme;

// --- alignment and position

static float shareOf(const Json& word, float otherwise) {
  // Returns the share of the free room before the box, from 0 to 1. "fill" gives -1, which callers
  // either pass on as "stretch" or cut off with max(0). Unknown or absent words give the caller's
  // default.
  if (word == "start" || word == "left" || word == "top") return 0;
  if (word == "middle" || word == "centre") return .5f;
  if (word == "end" || word == "right" || word == "bottom") return 1;
  return word == "fill" ? -1 : otherwise;
}

// Searches the pin for parts of words, each direction on its own: "topleft" gives 0 and 0,
// "bottom" gives .5 across and 1 down. Without a pin the box is centred, and the shift still
// applies.
static Hang pinned(const Json& says) {
  const std::string pin = says["pin"].text();
  const auto share = [&](const char* first, const char* last) {
    return pin.find(first) != std::string::npos ? 0 : pin.find(last) != std::string::npos ? 1 : .5f;
  };
  const Vec2 shift{as<float>(says["shift"][0]), as<float>(says["shift"][1])};
  return pin == "fill" ? hangFull() : hangAt(share("left", "right"), share("top", "bottom"), shift.x, shift.y);
}

static void padBy(Flow& flow, const Json& pad) {
  if (pad.isNull()) return;
  const std::vector<float> all = ::listOf<float>(pad);
  // Four numbers are taken as they stand. Otherwise the first and last count: [20, 8] becomes
  // pad(20, 8, 20, 8), and a single number goes to all sides.
  if (all.size() == 4) flow.pad(all[0], all[1], all[2], all[3]);
  else if (!all.empty()) flow.pad(all.front(), all.back(), all.front(), all.back());
}

// --- names of fields

static bool isIndex(const std::string& word) { return !word.empty() && word.find_first_not_of("0123456789") == std::string::npos; }

// Adds a field that the class doesn't have itself. Callers keep the address (array.items, lifted,
// popups), so the elements of extras must not move when more are added.
Field& Maker::extra(FieldPart& part, std::string name, Field::Kind kind) {
  Field& field = extras.emplace_back();
  field.name = std::move(name);
  field.kind = kind;
  field.of = &part;
  field.words = wordsOf(field.name);
  return field;
}

// Creates the items up to the index as well, so asking for "slots.2" first also makes "slots.0"
// and "slots.1". Each starts as a copy of the array's field. The copied list of items and the used
// flag must be reset, as they describe the array and not the item.
Field& Maker::itemOf(Field& array, size_t index) {
  array.used = true;
  while (array.items.size() <= index) {
    Field& item = extras.emplace_back(array);
    item.items.clear();
    item.index = int(array.items.size());
    item.used = false;
    item.name = array.name + "." + ::text(item.index);
    array.items.push_back(&item);
  }
  return *array.items[index];
}

// Returns the field for "txtName", "detail.btnGo" or "slots.2". For the name of an operation, adds a button.
Field* Maker::resolve(FieldPart& part, const std::string& path) {
  // Only the first dot splits the path. The rest is an index for an array, or is resolved again
  // within the inner part.
  const size_t dot = path.find('.');
  const std::string name = path.substr(0, dot), rest = dot == std::string::npos ? "" : path.substr(dot + 1);
  const auto found = std::ranges::find_if(part.fields, [&](const Field& field) { return field.member && field.name == name; });
  if (found == part.fields.end()) {
    // Operations are tried only when no field has the name, and only for a path without a dot. The
    // new button gets the click that the file would otherwise have to write, along with what the
    // part says about that name.
    const Member* operation = rest.empty() ? part.type->operation(name, 0) : nullptr;
    if (!operation) return nullptr;
    Field& button = extra(part, name, Field::button);
    button.hint = merged(part.said[name], {{"click", name}});
    understandOperation(button, *operation, own);
    return &button;
  }
  if (rest.empty()) return &*found;
  // Up to three digits are accepted, which limits an index to 999 and with it the number of items
  // that itemOf creates.
  if (found->member->kind->item) return isIndex(rest) && rest.size() < 4 ? &itemOf(*found, size_t(as<int>(Json(rest)))) : nullptr;
  return found->kind == Field::part ? resolve(partOf(*found), rest) : nullptr;
}

// Creates the inner part at its first use and returns the same one afterwards, so "detail.a" and
// "detail.b" share it. Once it exists, nested refuses to place the field as a whole.
FieldPart& Maker::partOf(Field& field) {
  field.used = true;
  if (!field.inner) field.inner = addPart(*componentOf(*field.member), field.hint, field.of, &field);
  return *field.inner;
}

// --- nodes

Maker::Shape Maker::node(const Spot& spot, const Json& written) {
  // Handles one entry of the tree: finds or creates its field, adds the options written here to
  // the field's hint, and then creates the box. A Shape without a box means that nothing was
  // placed, and callers must expect that.
  const TreeNode node(written, spot.part->type);
  FieldPart& part = *spot.part;
  Field* field = node.head.empty() ? nullptr : resolve(part, node.head);
  static constexpr std::string_view fixed[] = {"space", "rule", "close", "becomes"};
  // These words may stand in a tree without a field of that name. Any other unknown name is
  // reported and skipped.
  if (!field && !node.head.empty() && !std::ranges::count(fixed, node.head)) {
    complain(part, node.head, shortName(*part.type) + " has no " + node.head + " (is it in its DESCRIBE?)");
    return {};
  }
  if (!field) {
    const std::string arranged = arrangementOf(node.says), name = !node.head.empty()      ? node.head
                                                                  : !arranged.empty()     ? arranged
                                                                  : node.says.has("tabs") ? "tabs"
                                                                                          : "fixed";
    // Groups and fixed words need a field too, since the code below works on fields. An own "name"
    // counts first, then the head, the arrangement, "tabs" and finally "fixed".
    field = &extra(part, as<std::string>(node.says["name"], name), Field::none);
  }
  // A box can have only one place. An array also counts as placed once one of its items was named,
  // so "slots" after "slots.2" is reported.
  if (field->made || !field->items.empty()) {
    complain(part, node.head, node.head + " has two places");
    return {};
  }
  field->hint = merged(field->hint, node.says);
  // While a page's content is made, boxes for the wall are only noted with the place they would
  // have had. lift creates them later, when the wall exists.
  if (hasWall && as<bool>(node.says["wall"])) {
    field->used = true;
    lifted.emplace_back(field, spot.in);
    return {};
  }
  // An index below 0 means the array itself was named and not one of its items, so all its items
  // are created.
  return field->member && field->member->kind->item && field->index < 0 ? items(spot, *field) : one(spot, *field);
}

// Creates the items of an array, one after the other.
Maker::Shape Maker::items(const Spot& spot, Field& array) {
  const Json each = array.hint["each"];
  // Without a count, the length of "each" decides: three entries make three items.
  const int count = as<int>(array.hint["count"], int(each.size()));
  array.used = true;
  if (!count) complain(*array.of, array.name, array.name + " is an array: it needs a count or each");
  // Both halves go to the same place unless "around" splits them into a left and a right column.
  Spot sides[2] = {spot, spot};
  if (array.hint.has("around"))
    for (const int side : {0, 1}) {
      const Ref<Flow> column = hang(putColumn(*spot.in, side ? "right" : "left", 20, .5f), hangAt(float(side), 0, 0, 4));
      sides[side].in = column.get();
      sides[side].way = Way::column;
    }
  Shape all;
  for (int i = 0; i < count; ++i) {
    Field& item = itemOf(array, size_t(i));
    // An entry may be just a word: "Gold" is then read as {"text": "Gold"}. Every item also gets
    // the options of its array.
    item.hint = merged(array.hint, each[i].plain() ? Json{{"text", each[i]}} : each[i]);
    // The left half gets the odd one: of 5 items, 0 to 2 go left and 3 and 4 go right.
    const Shape made = one(sides[i >= (count + 1) / 2], item);
    all.tall |= made.tall;
    all.wide |= made.wide;
    all.stretches |= made.stretches;
  }
  return all;
}

// Creates the box of one field, as a part, a single widget or a group, and then fits it into its
// place. The order matters: fit needs the finished Shape to know whether the content wants to grow
// or stretch.
Maker::Shape Maker::one(const Spot& spot, Field& field) {
  const Json says = field.hint;
  read(says["text"], field.caption);
  read(says["main"], field.main);
  Spot own = spot;
  // "fill" would give -1 here, but the content needs a real position from 0 to 1. fit deals with
  // "fill" itself.
  own.align = std::max(0.f, shareOf(says["align"], spot.align));
  const bool part = isPart(field);
  if (!part) checkKeys(*field.of, says);
  Shape made = part ? nested(own, field) : arrangementOf(says).empty() ? leaf(own, field) : group(own, field);
  field.used = true;
  // Popups end here, for example: nested only queues them, so there is nothing to hide or fit.
  if (!made.box) return made;
  if (as<bool>(says["hidden"])) show(field.made, false);
  fit(own, made, says);
  return made;
}

// Sets how much room a box takes in its place. The file's options count more than the usual size.
void Maker::fit(const Spot& spot, Shape& made, const Json& says) {
  Wish& wish = made.box->wish;
  // "size" sets both w and h, but only for boxes marked as sized. w and h are read after it and
  // replace it.
  if (const Json& size = says["size"]; made.sized && !size.isNull()) wish.w = wish.h = as<float>(size);
  read(says["w"], wish.w);
  read(says["h"], wish.h);
  if (!spot.inCell && !spot.inPopup) {
    // Only values written in the file are adapted to a taller screen. Cells and popups keep
    // theirs. If taller() is a tenth of the room between contentTop and panelsEnd, a box wider
    // than the widest screen gets a tenth more w.
    if (says.has("h") && wish.h >= mostOfAPage) wish.h += taller();
    if (says.has("w") && wish.w > widestScreen) wish.w *= 1 + taller() / (panelsEnd - contentTop);  // a wide landscape keeps its shape
  }
  read(says["before"], wish.before);
  // A fixed w rules out growing and stretching. minW is cleared so that it can't overrule a
  // smaller w.
  if (wish.w) {
    made.wide = made.stretches = false;
    wish.minW = 0;
  }
  if (wish.h) made.tall = false;
  // This comes after the check of w, so "fill" turns stretching on again even for a box with a
  // fixed w.
  if (says["align"] == "fill") made.stretches = true;
  // A hung box is positioned by its hang. What follows is about its place among its neighbours.
  if (wish.hung) return;

  if (spot.way == Way::row) {
    // Without "grow" a wide box grows by 1 and any other by 0. made.wide then follows the result,
    // so "grow": 0 also keeps the row around it from counting as wide.
    wish.grow = as<float>(says["grow"], made.wide);
    made.wide = wish.grow > 0;
    if (made.tall || (made.letter && !wish.h)) wish.across = -1;
    else if (made.panel && !wish.h) wish.across = 0;  // only as high as its content
    // A column has already used "valign" for its own content in flow, so it isn't applied to the
    // box a second time.
    if (!made.holds) wish.across = shareOf(says["valign"], wish.across);
  } else if (spot.way == Way::column) {
    wish.grow = as<float>(says["grow"], made.tall);
    made.tall = wish.grow > 0;
    const Ref<Button> button = cast<Button>(made.box);
    // Buttons with a label are centred in a column that begins at the left, unless the file gives
    // them an "align".
    const bool centred = button && button->label && spot.align == 0 && !says.has("align");
    wish.across = made.stretches ? -1 : centred ? .5f : spot.align;
  } else if (says.has("xy")) {
    // xy is in percent of the box around it: [25, 50] puts the middle of this box a quarter across
    // and halfway down.
    const Vec2 share{as<float>(says["xy"][0]) / 100, as<float>(says["xy"][1]) / 100};
    hang(made.box, {share, share, {.5f, .5f}});
  } else if (says.has("pin") || (spot.way == Way::over && !spot.first)) {
    // In "over" the first box is the base and isn't hung unless it has a pin. Those after it lie
    // on top, centred if they have no pin.
    hang(made.box, pinned(says));
  } else if (made.stretches) wish.across = -1;
}

// --- rows, columns and other groups

// Creates the box for a group. If a field names the group, the field is that box. If its class doesn't allow that, the field goes behind
// the group and is its leader.
template <class T> Ref<T> Maker::holder(const Component& in, Field& field) {
  // Does the field's own class fit the box that the group needs? One box is enough if the field
  // has no class, if its class isn't a Box, or if one of the two types derives from the other. A
  // pressed Flow is created as a Button.
  const Type* own = field.member ? componentOf(*field.member) : nullptr;
  const bool pressed = field.hint.has("click") || field.kind == Field::button;
  const Type* wanted = pressed && std::is_same_v<T, Flow> ? Described<Button>::type : Described<T>::type;
  if (!own || !own->is(Described<Box>::type) || wanted->is(own) || own->is(wanted)) {
    const Ref<T> made = cast<T>(boxOf(in, field, *wanted));
    if (const Ref<Button> button = cast<Button>(made)) button->bare = true;
    return made;
  }
  const Ref<T> made = put<T>(in, field.name + ".group");
  // Two boxes are needed, for example for a picture with a column on it: the column becomes the
  // group and the picture fills it from behind. As its leader, the picture keeps the group in step
  // with the field.
  const Ref<Box> behind = hang(boxOf(*made, field, *own), hangFull());
  behind->wish.behind = true;
  made->leader = behind;
  if (const Ref<Button> button = cast<Button>(behind)) button->bare = true;
  if (const Ref<Image> image = cast<Image>(behind)) read(field.hint["picture"], image->picture);
  return made;
}

// Creates the entries of a group in order and sums up their Shapes, so that the group wants to
// grow or stretch if one of its children does. spot is a copy, so changes here don't reach the
// caller.
Maker::Shape Maker::children(Spot spot, Box& in, Way way, const Json& all) {
  const Spot around = spot;
  spot.in = &in;
  spot.way = way;
  // Gold is meant for the one entry that line or lift picked, so the boxes inside a group don't
  // inherit it.
  spot.gold = false;
  std::vector<Shape> made;
  Shape sum;
  for (const Json& written : all.items()) {
    spot.first = made.empty();
    const bool last = made.size() + 1 == all.size();
    // Tracks which boxes touch the edges of the page. In a column only the first keeps the top and
    // only the last keeps the bottom. In a row all keep both, but only the first keeps the left.
    spot.top = around.top && (way != Way::column || spot.first);
    spot.bottom = around.bottom && (way != Way::column || last);
    spot.left = around.left && (way != Way::row || spot.first);
    const Shape& one = made.emplace_back(node(spot, written));
    // The base alone decides how the whole stack grows. What follows it is lying on a picture.
    if (way == Way::over && spot.first) {
      sum = one;
      spot.onPicture = true;
    }
    if (way != Way::over) {
      sum.tall |= one.tall;
      sum.wide |= one.wide;
      sum.stretches |= one.stretches;
    }
  }
  if (way == Way::row && (sum.tall || (around.top && around.bottom)))  // columns begin at the top of a tall row
    for (const Shape& one : made)
      if (one.holds && !one.panel && !one.box->wish.h) one.box->wish.across = -1;
  sum.box = &in;
  return sum;
}

// Sets up a row, column, panel or paper and then creates its children. The look has to be settled
// first, because the children read from spot whether they are in a cell, on paper or at an edge.
Maker::Shape Maker::flow(Spot spot, Flow& box, const std::string& word, const Json& says) {
  const bool row = word == "row", panel = word == "panel" || word == "paper";
  box.shares = true;
  box.down = !row;
  // The usual gap of a row is 24 if it reaches from top to bottom of the page, 16 in a cell and
  // otherwise 12. For a column it is 4 in a cell, 8 in a panel and otherwise 16.
  box.gap = as<float>(says["gap"], row ? (spot.top && spot.bottom ? 24 : spot.inCell ? 16 : 12) : spot.inCell ? 4 : panel ? 8 : 16);
  box.ground = as<std::string>(says["ground"], panel ? word : "");
  if (!box.ground.empty()) {
    word == "paper" ? box.pad(34, 22, 34, 22) : panel ? box.pad(20, 16, 20, 16) : box.pad(16, 8, 16, 8);
    // The padding of a ground keeps the children away from the edges of the page.
    spot.top = spot.left = spot.bottom = spot.onPicture = false;
    spot.onPaper = word == "paper";
    if (panel && !says.has("align")) spot.align = 0;
  }
  padBy(box, says["pad"]);
  // side works across the direction of the flow and along works with it. So "valign" sets side in
  // a row but along in a column, where side stays -1 and each child has its own across.
  box.side = row ? shareOf(says["valign"], .5f) : -1;
  box.along = row ? spot.align : std::max(0.f, shareOf(says["valign"], spot.inCell ? .5f : 0));
  // The row has used the alignment for itself. Its children start again from 0.
  if (row) spot.align = 0;
  Shape made = children(spot, box, row ? Way::row : Way::column, says[word]);
  // A column counts as wide even with narrow content, a row only if one of its children is wide.
  made.wide |= !row;
  made.stretches = true;
  made.holds = !row;
  made.panel = word == "panel";
  made.letter = word == "paper";
  made.sized = true;
  return made;
}

Maker::Shape Maker::scroll(Spot spot, Field& field) {
  const Ref<Scroll> box = holder<Scroll>(*spot.in, field);
  const bool sideways = box->sideways = as<bool>(field.hint["sideways"]);
  read(field.hint["most"], box->wish.maxH);
  const Ref<Flow> inner = put<Flow>(*box, "content");
  inner->wish.grow = 1;
  spot.top = spot.left = spot.bottom = false;
  const char* word = sideways ? "row" : "column";
  Json says = merged(field.hint, {});
  // flow looks for its children under its own word, so the list under "scroll" is handed over as a
  // "row" or "column".
  says.set(word, field.hint["scroll"]);
  const Shape content = flow(spot, *inner, word, says);
  // A scroll that runs down takes all the height it can get, unless "most" limits it. A sideways
  // one is only tall if its content is.
  return {.box = box, .tall = content.tall || !(sideways || field.hint.has("most")), .wide = true, .stretches = true};
}

// Picks the box for the arrangement's word. The special cases return early, and what is left at
// the end is treated as a grid.
Maker::Shape Maker::group(Spot spot, Field& field) {
  const Json says = field.hint;
  const std::string word = arrangementOf(says);
  if (word == "scroll") return scroll(spot, field);
  // leaf creates the button with its label, and the children are then added to that same box.
  if (field.kind == Field::button && says.has("text")) {  // a normal button, with more beside its label
    const Shape made = leaf(spot, field);
    spot.onPicture = true;
    children(spot, *made.box, Way::row, says[word]);
    return made;
  }
  if (word == "over") {
    Shape made = children(spot, *holder<Overlay>(*spot.in, field), Way::over, says[word]);
    // These came from the base and would make fit treat the whole stack as a column, panel or
    // paper.
    made.holds = made.panel = made.letter = false;
    made.sized = true;
    return made;
  }
  if (word == "row" || word == "column" || word == "panel" || word == "paper") {
    const Ref<Flow> box = holder<Flow>(*spot.in, field);
    Shape made = flow(spot, *box, word, says);
    // A pressed column without a ground should not take up a whole row, so it doesn't count as
    // wide.
    if (cast<Button>(box) && box->ground.empty() && !made.tall && word == "column") made.wide = false;
    return made;
  }
  // The groups below place their children on their own, so these no longer count as being at the
  // page's edge.
  spot.top = spot.left = spot.bottom = false;
  if (word == "at") {
    const Ref<MapBox> map = holder<MapBox>(*spot.in, field);
    read(says["picture"], map->picture);
    read(says["path"], map->path);
    map->links = ::listOf<int>(says["links"]);
    spot.onPicture = true;
    spot.align = .5f;
    // Way::loose leaves the children without grow or a position in a line. On the map they are
    // placed by "xy".
    children(spot, *map, Way::loose, says[word]);
    return {.box = map, .tall = true, .wide = true, .stretches = true};
  }
  if (word == "carousel") {
    const Shape pages = children(spot, *holder<Carousel>(*spot.in, field), Way::loose, says[word]);
    return {.box = pages.box, .tall = pages.tall, .wide = true, .stretches = true};
  }
  if (word == "wrap") {
    const Ref<Wrap> wrap = as<bool>(says["even"]) ? Ref<Wrap>(holder<EvenLines>(*spot.in, field)) : holder<Wrap>(*spot.in, field);
    wrap->gapX = wrap->gapY = as<float>(says["gap"], 12);
    wrap->along = spot.align;
    children(spot, *wrap, Way::loose, says[word]);
    return {.box = wrap, .wide = true, .stretches = true};
  }
  const Ref<Grid> grid = holder<Grid>(*spot.in, field);
  const Shape cells = children(spot, *grid, Way::loose, says[word]);
  grid->spread = false;
  // Columns share the room only if the file gives their number and the cells want to stretch. The
  // gaps are then 24 and 12 instead of 18 both ways.
  grid->shares = cells.stretches && says.has("columns");
  grid->gapX = as<float>(says["gap"], grid->shares ? 24 : 18);
  grid->gapY = as<float>(says["gap"], grid->shares ? 12 : 18);
  read(says["columns"], grid->most);
  // Without "columns" the grid takes the whole width. With them it does so only if they share it.
  return {.box = grid, .wide = grid->shares || !says.has("columns"), .stretches = grid->shares};
}

// --- parts and cells

bool Maker::isPart(const Field& field) {
  // Tells whether a field is laid out from fields of its own. hasLayout may only be asked after
  // the check of type, because it uses the field's member and class without testing them.
  const Type* type = field.member ? componentOf(*field.member) : nullptr;
  if (!type || field.hint.has("block") || type == Described<SceneObject>::type) return false;
  return hasLayout(field) || (field.kind == Field::part && (hasWidgets(*type) || field.hint.has("layout")));
}
bool Maker::hasLayout(const Field& field) { return field.hint.has("layout") || fileOf(*componentOf(*field.member)).has("layout"); }

// Creates a part: a field whose class has fields of its own. Its layout comes from this tree or from its own file.
Maker::Shape Maker::nested(Spot spot, Field& field) {
  const Type& type = *componentOf(*field.member);
  // The inner part already exists if the tree named one of its fields before, as in
  // "detail.btnGo". The limit on depth stops a class that contains itself from being laid out
  // without end.
  if (field.inner || depthOf(*field.of) > 8) {
    complain(*field.of, field.name, field.name + " is named both as a whole and by its fields, or stands in itself");
    return {};
  }
  const Json says = field.hint;
  Json file = merged(says, {});
  if (const std::string word = arrangementOf(says); !word.empty()) {
    // An arrangement written in the tree around this part becomes the part's layout. From
    // {"column": [...], "gap": 8, "w": 300} the layout gets the column and the gap, while w stays
    // with the part. Moved keys are removed so that, for example, the padding isn't applied twice.
    Json tree = Json::members({{word, says[word]}});
    for (const char* key : {"gap", "pad", "align", "valign", "columns", "ground", "picture", "path", "links", "sideways"})
      if (says.has(key)) {
        tree.set(key, says[key]);
        file.remove(key);
      }
    file.set("layout", tree);
  }
  for (const char* key : {"click", "dot", "set", "add"}) file.remove(key);  // these belong to the class around it
  FieldPart& part = *(field.inner = addPart(type, file, field.of, &field));
  if (part.hint["kind"] == "popup") {
    // A popup takes no room in the tree. It is queued, and the empty Shape makes one stop before
    // fitting it.
    field.used = true;
    popups.push_back(&field);
    return Shape();
  }

  const Json& look = part.hint["look"];
  // A part that can be pressed or has a look becomes a Row. The click is looked up in says too,
  // because it was just removed from the part's own hint.
  const bool isRow = says.has("click") || part.hint.has("click") || ownClick(type) || look == "row" || look == "tile" || look == "plain";
  const Type& wanted = type.is(Described<Flow>::type) ? type : isRow ? *Described<Row>::type : *Described<Flow>::type;
  const Ref<Flow> box = cast<Flow>(create(field.name, &spot.in->object())->add(wanted));
  if (type.is(Described<Box>::type) && !type.is(Described<Flow>::type))
    complain(*field.of, field.name, shortName(type) + " is a widget of its own and can't have a layout");
  // Links the field, the part and the new object before the content is created.
  field.made = part.object = &box->object();
  return content(spot, part, *box, as<std::string>(look, "plain"));
}

// Fills the box of a part or a cell. look: row, tile or plain (without a background).
Maker::Shape Maker::content(Spot spot, FieldPart& part, Flow& box, const std::string& look) {
  const Ref<Row> row = cast<Row>(Ref<Flow>(&box));
  if (row) {
    row->plain = look == "plain";
    // A plain row counts as a tile as well, which decides where marks puts the red dot.
    row->tile = look != "row";
    spot.inCell |= !row->plain;
    spot.pressable = true;
  } else if (const Ref<Button> button = cast<Button>(Ref<Flow>(&box))) button->bare = spot.pressable = true;
  if (look == "row") {
    box.pad(16, 8, 16, 8);
    spot.align = 0;
  }
  if (look == "tile") {
    box.pad(12, 12, 12, 12);
    spot.align = .5f;
  }
  // Every look but "plain" has a background, so the content is no longer on the page's edge, on a
  // picture or on paper.
  if (look != "plain") spot.top = spot.left = spot.bottom = spot.onPicture = spot.onPaper = false;
  padBy(box, part.hint["pad"]);
  box.down = box.shares = true;
  box.along = .5f;
  spot.part = &part;
  spot.in = &box;
  spot.way = Way::column;
  spot.gold = false;

  Shape made;
  // Without a layout the part can still show its first list. If it has none either, the box stays
  // empty but is returned all the same.
  if (part.hint.has("layout")) made = node(spot, part.hint["layout"]);
  else if (Field* list = first(ownFields(part), Field::list)) {  // the part is nothing but a list
    // The part's options for its list are passed on, since no tree names the list and could give
    // them.
    for (const char* key : {"cell", "empty", "symbol", "columns", "gap", "sideways"})
      if (part.hint[key].plain()) list->hint = merged(list->hint, {{key, part.hint[key]}});
    made = one(spot, *list);
  }
  // Lets the content fill the height of the box, so that its own alignment works there. A fixed h
  // is left alone.
  if (made.box && !made.box->wish.h && (made.holds || made.tall || cast<Flow>(made.box) || cast<Overlay>(made.box)))
    made.box->wish.grow = 1;
  if (made.box && made.box->wish.across >= 0 && look == "plain") made.box->wish.across = .5f;
  // "done" and "locked" need a horizontal line to end in. With any other layout line is null, and
  // marks leaves that sign out.
  const Ref<Flow> line = look == "row" ? cast<Flow>(made.box) : nullptr;
  if (row) marks(ownFields(part), *row, line && !line->down ? line.get() : nullptr);

  read(part.hint["w"], box.wish.w);
  read(part.hint["h"], box.wish.h);
  // These sizes apply only where the file gives none. The height is a minimum, so longer content
  // can still make the box higher.
  if (look == "tile" && !box.wish.w) box.wish.w = 184;
  if (look != "plain" && !box.wish.h) box.wish.minH = look == "tile" ? 216 : 92;
  if (row && !made.tall && made.holds && look == "plain") made.wide = made.stretches = made.holds = false;  // only as wide as its content
  made.box = &box;
  made.sized = true;
  return made;
}

// Fills the template of a list's cells, which all have one size.
void Maker::cellContent(FieldPart& part, Row& row, bool grid) {
  const TreeNode top(part.hint["layout"]);
  // Looks whether the template's top entry is a field of the part. If that is a HeroCard or a
  // cell, it brings its own look and the row around it stays plain.
  const auto only = std::ranges::find(part.fields, top.head, &Field::name);
  const Type* type = only != part.fields.end() && only->member ? componentOf(*only->member) : nullptr;
  const bool card = type && type->is(Described<HeroCard>::type), cell = type && only->kind == Field::cell;
  // Without a "look", a grid or a given w makes tiles, and anything else makes rows.
  const std::string look = as<std::string>(part.hint["look"], card || cell ? "plain" : grid || part.hint.has("w") ? "tile" : "row");
  content({.inCell = true}, part, row, look);
  Wish& wish = row.wish;
  const float side = as<float>(top.says["size"], 96);
  // content has already read w and h from the file, so these only fill in what is still 0. Here h
  // is fixed and not a minimum, which keeps the cells equally high. A row gets 104, a tile 216.
  if (!wish.w && (card || cell)) wish.w = card ? 176 : side;
  if (!wish.h) wish.h = card ? 224 : cell ? side : look == "tile" ? 216 : 104;
}

// --- trees of pages and popups

// Creates a page's content between bar and wall, or a popup's content in its frame. If it is too high, it scrolls.
Maker::Shape Maker::wholeTree(Spot spot, Flow& in) {
  in.down = in.shares = true;
  spot.in = &in;
  spot.way = Way::column;
  const Shape made = node(spot, spot.part->hint["layout"]);
  if (!made.box) return made;
  if (made.box->wish.w) made.box->wish.across = .5f;
  // On a page the content fills the height, except for a panel that isn't tall, which stays as
  // high as its content. In a popup nothing grows here.
  if (!made.box->wish.h && !spot.inPopup && (made.tall || !made.panel)) made.box->wish.grow = 1;
  // Tall content adapts to the room it gets and a Scroll scrolls by itself, so neither needs
  // another one around it.
  if (made.tall || cast<Scroll>(made.box)) return made;
  const Ref<Scroll> scroll = put<Scroll>(in, "scroll");
  const Ref<Flow> inner = putColumn(*scroll, "content");
  scroll->wish.grow = inner->wish.grow = 1;
  scroll->loose = true;
  // Whether a scroll is needed is only known once the content exists. So the content is created in
  // place first and then moved into the scroll.
  made.box->object().setParent(&inner->object());
  return made;
}

// Creates the boxes for the bar, the wall or a popup's row of buttons, in the given order. gold: the last button is golden.
std::vector<Ref<Box>> Maker::line(Spot spot, Box& in, std::span<const Json> all, bool gold) {
  spot.in = &in;
  spot.way = Way::row;
  // The box may have children already. Only those added from here on are returned.
  const size_t before = in.object().children().size();
  for (const Json& written : all) {
    // Compares addresses and not values, so an equal entry earlier in the list doesn't turn
    // golden.
    spot.gold = gold && &written == &all.back();
    node(spot, written);
  }
  std::vector<Ref<Box>> made;
  // Collects the children themselves and not the Shapes from node, because an array adds several
  // boxes but returns a Shape without one.
  for (const SceneObject* child : std::span(in.object().children()).subspan(before)) {
    made.push_back(child->box);
    child->box->wish.grow = 0;
  }
  return made;
}

// Fills the wall. Boxes after "space" go to the right. Without "space", the last buttons do, up to 3.
void Maker::laidWall(Wall& wall) {
  // Splits the list at "space", creates the left part and then the right one. Left boxes are
  // sorted into buttons and totals, and the right part ends with the golden button.
  const std::span<const Json> all = controller->hint["wall"].items();
  const auto isButton = [&](const Json& written) {
    const Member* member = controller->type->member(TreeNode(written).head);
    const Type* type = member ? componentOf(*member) : nullptr;
    return (member && member->operation) || (type && kindFor(*type) == Field::button);
  };
  size_t left = size_t(std::ranges::find_if(all, [](const Json& written) { return written == "space"; }) - all.begin()), right = left + 1;
  // No "space" was found. The split moves left over buttons at the end, three at most: of a text
  // and four buttons, the text and the first button stay left. It stops at the first entry that
  // isn't a button.
  if (left == all.size()) {
    while (left > 0 && all.size() - left < 3 && isButton(all[left - 1])) --left;
    right = left;
  }
  for (const Ref<Box>& box : line({.part = controller}, wall, all.first(left), false))
    (cast<Button>(box) ? wall.small : wall.totals).push_back(box);
  wall.right = line({.part = controller, .large = true}, wall, all.subspan(right), true);
}

// Creates the boxes with "wall: true". Each is hidden together with the place where the file has it.
std::vector<Ref<Box>> Maker::lift(Box& onto) {
  // From here on node must create "wall: true" boxes at once. Otherwise those inside a lifted
  // group would be added to lifted while the loop is walking through it.
  hasWall = false;
  std::vector<Ref<Box>> all;
  for (const auto& [field, place] : lifted) {
    const Shape made = one({.part = field->of, .in = &onto, .way = Way::row, .large = true, .gold = true}, *field);
    if (!made.box) continue;
    made.box->wish.grow = 0;
    made.box->leader = place;
    all.push_back(made.box);
  }
  return all;
}

// Returns the fields of a part and of the parts in it. The page or popup places those that have no place yet.
Maker::Fields Maker::leftOver(FieldPart& part) {
  Fields all;
  for (Field& field : part.fields) {
    all.push_back(&field);
    // A popup that the tree doesn't name still has to be created. Its part is made here and the
    // popup is queued.
    if (field.kind == Field::part && field.free() && !field.member->kind->item && isPopup(field)) {
      partOf(field);
      popups.push_back(&field);
    }
    // Popups place their own fields, and parts with a "hidden" option keep theirs to themselves,
    // so the fields of neither are returned.
    if (!field.inner || field.inner->hint["kind"] == "popup" || !field.hint["hidden"].isNull()) continue;
    const Fields inner = leftOver(*field.inner);
    all.insert(all.end(), inner.begin(), inner.end());
  }
  return all;
}
// What the tree says about the field counts first, then the file of its class. It needs a field
// with a member.
bool Maker::isPopup(const Field& field) {
  return as<std::string>(field.hint["kind"], fileOf(*componentOf(*field.member))["kind"].text()) == "popup";
}

void Maker::laidPage() {
  // Must be set before the tree is made, so that node sets the boxes for the wall aside. lift ends
  // this phase.
  hasWall = true;
  const Ref<Flow> content = hang(putColumn(*root, "content"), hangFull(screen.side, contentTop, screen.side, 720 - panelsEnd));
  if (taller() > 0) content->along = .5f;
  wholeTree({.part = controller, .top = true, .left = true, .bottom = true}, *content);
  Wall& made = emptyWall();
  laidWall(made);
  bar(ownFields(*controller));
  const Fields all = leftOver(*controller);
  Fields buttons, totals;
  for (Field* field : all) {
    // Skips what the tree or the wall has placed by now. That is why the fields are gathered only
    // after wholeTree, laidWall and bar.
    if (!field->free() || (field->member && field->member->kind->item)) continue;
    if (field->kind == Field::button || field->kind == Field::turn) buttons.push_back(field);
    if (field->kind == Field::text && field->as == "cost") totals.push_back(field);
  }
  // If the file describes the wall, the remaining buttons are passed as the second group and the
  // first stays empty.
  if (controller->hint.has("wall")) fillWall(made, {}, buttons, totals, all);
  else fillWall(made, buttons, {}, totals, all);
  // The lifted boxes come last, after the wall has its usual content.
  putOnWall(made, lift(made));
}

void Maker::laidPopup(FieldPart& part, Flow& frame, Box& below, bool light) {
  // ribbon computes its size from this w, so it has to be set before that call.
  frame.wish.w = as<float>(part.hint["w"], 740);
  if (frame.wish.w > 800) frame.left = frame.right = 36;
  const Ref<Flow> body = putColumn(frame, "content");
  body->wish.grow = 1;
  const Shape made = wholeTree({.part = &part, .align = .5f, .inPopup = true}, *body);
  // Tall content has no height of its own to go by, so the body gets 420. Otherwise 0 leaves the
  // height to the content.
  body->wish.h = as<float>(part.hint["h"], made.tall ? 420 : 0);
  ribbon(frame, titleOf(part, ownFields(part)), part.hint, light);
  // A list of buttons in the file replaces the automatic ones completely, and unplaced buttons are
  // then not added.
  if (part.hint.has("buttons")) {
    const Ref<Flow> row = putRow(below, "buttons", 24);
    row->along = .5f;
    row->wish.before = light ? 0 : 24;
    line({.part = &part, .onPicture = light, .large = true}, *row, part.hint["buttons"].items(), true);
    return;
  }
  Fields buttons;
  // Gathers the buttons without a place, also those of inner parts. Arrays are left out, since one
  // button can't stand for several items.
  for (Field* field : leftOver(part))
    if (field->free() && field->kind == Field::button && !(field->member && field->member->kind->item)) buttons.push_back(field);
  answers(below, std::move(buttons), light);
}
