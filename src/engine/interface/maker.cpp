#include "engine/interface/maker.h"

#include <algorithm>
#include <memory>

#include "engine/interface/fields.h"
#include "engine/interface/list.h"
#include "engine/interface/screen.h"

using namespace theme;
using Strings = std::vector<std::string>;

static Strings& complaints() {
  static Strings all;
  return all;
}
std::vector<std::string> takeComplaints() { return std::exchange(complaints(), {}); }

namespace {

bool isControl(const Field& field) { return field.kind == Field::input || field.kind == Field::pick || field.kind == Field::toggle || field.kind == Field::stepper; }

class Maker {
 public:
  Maker(std::string name, const Type& type, const Json& hints) : name(std::move(name)) { controller = addPart(type, hints, nullptr, nullptr); }

  Ref<SceneObject> view(const Ref<SceneObject>& below);
  Ref<SceneObject> cell(bool grid, const Ref<SceneObject>& below);

 private:
  using Fields = std::vector<Field*>;

  // --- fields and their widgets
  FieldPart* addPart(const Type& type, const Json& hint, FieldPart* above, const Field* holder);
  static Field* first(const Fields& all, Field::Kind kind, std::string_view as = {});
  static Field* any(const Fields& all, std::initializer_list<std::string_view> as);
  Fields fieldsOf(FieldPart& part);  // with those of the parts in it
  template <class T> Ref<T> widget(const Component& in, Field* field, std::string_view otherwise = "box");
  Ref<Text> text(const Component& in, Field* field, const Look& look, int lines = 1, float align = 0);
  Ref<Captioned> value(const Component& in, Field& field, const Look& look);
  Ref<Button> button(const Component& in, Field& field, std::string kind, bool small);
  Ref<Image> picture(const Component& in, Field* field, float side);
  Ref<Box> control(const Component& in, Field& field);
  void bind();
  void bindClick(Field& field);

  // --- blocks
  void marks(const Fields& all, Row& row);
  void fillRow(Row& row, const Fields& all, const Fields* beside, float wide);
  void fillTile(Row& row, const Fields& all);
  void fillLine(Flow& line, const Fields& all);
  Ref<Box> letter(const Component& in, const Fields& all, float tall);
  Ref<Box> body(const Component& in, const Fields& all, bool head, bool alone);
  Ref<Box> form(const Component& in, const Fields& all, bool alone);
  void copies(const Component& in, Field& field);

  // --- whole views
  void page();
  void popup(FieldPart& part, Box& over);
  void bar(const Fields& all, bool list);
  void wall(const Fields& right, const Fields& small, const Fields& totals, const Fields& all);
  static Fields held(const Fields& all);
  void strip(const Component& in, Field* input, const Fields& held);
  void listOf(const Component& in, Field& field, const Fields* beside, bool grid, float wide);
  void leaders(const Fields& all);

  std::string name;
  FieldPart* controller = nullptr;
  std::vector<std::unique_ptr<FieldPart>> parts;
  Ref<Box> root;
  Strings own;  // the view's own words, left out of its captions
};

// --- fields -----------------------------------------------------------------------------------------------------------

FieldPart* Maker::addPart(const Type& type, const Json& hint, FieldPart* above, const Field* holder) {
  auto made = std::make_unique<FieldPart>();
  FieldPart* part = made.get();
  part->type = &type, part->above = above, part->hint = hint;
  if (holder) part->member = holder->member, part->path = above->path + holder->name + "/";
  own = wordsOf(name);
  readFields(*part, own, complaints());
  parts.push_back(std::move(made));
  return part;
}

// A class that already stands above means that one, not a second of its kind.
FieldPart* standsAbove(FieldPart& part, const Type& target) {
  for (FieldPart* at = &part; at; at = at->above)
    if (at->type->is(&target)) return at;
  return nullptr;
}

Maker::Fields Maker::fieldsOf(FieldPart& part) {
  Fields all;
  for (Field& field : part.fields) {
    all.push_back(&field);
    const Type* type = field.kind == Field::part && field.free() ? componentOf(*field.member) : nullptr;
    if (!type || standsAbove(part, *type)) continue;
    field.used = true;
    const Fields inner = fieldsOf(*addPart(*type, field.hint, &part, &field));
    all.insert(all.end(), inner.begin(), inner.end());
  }
  return all;
}

Field* Maker::first(const Fields& all, Field::Kind kind, std::string_view as) {
  for (Field* field : all)
    if (field->free() && field->kind == kind && (as.empty() ? !field->marks() && field->as != "coin" : field->as == as)) return field->used = true, field;
  return nullptr;
}

Field* Maker::any(const Fields& all, std::initializer_list<std::string_view> as) {
  for (const std::string_view each : as)
    if (Field* field = first(all, Field::text, each)) return field;
  return nullptr;
}

template <class T> Ref<T> Maker::widget(const Component& in, Field* field, std::string_view otherwise) {
  const Ref<T> made = put<T>(in, field ? field->name : std::string(otherwise));
  if (field) field->made = &made->object(), field->used = true;
  return made;
}

Ref<Text> Maker::text(const Component& in, Field* field, const Look& look, int lines, float align) {
  const Ref<Text> made = widget<Text>(in, field, "text");
  made->look = look, made->lines = lines, made->align = align;
  return made;
}

Ref<Captioned> Maker::value(const Component& in, Field& field, const Look& look) {
  const Ref<Captioned> made = widget<Captioned>(in, &field);
  made->caption = field.caption, made->look = look;
  if (field.as == "time") made->look.colour = brassLight;
  return made;
}

Ref<Button> Maker::button(const Component& in, Field& field, std::string kind, bool small) {
  const Ref<Button> made = putButton(in, field.name, field.caption, std::move(kind), small);
  field.made = &made->object(), field.used = true;
  for (Field& label : field.of->fields)
    if (label.owner == field.name && label.kind == Field::text) label.made = &made->label->object(), label.used = true;
  return made;
}

Ref<Image> Maker::picture(const Component& in, Field* field, float side) {
  const Ref<Image> made = widget<Image>(in, field, "picture");
  made->wish.w = made->wish.h = side;
  if (field) made->symbol = field->symbol;
  return made;
}

// --- rows, tiles and lines of lists -----------------------------------------------------------------------------------

void Maker::marks(const Fields& all, Row& row) {
  for (Field* field : all) {
    if (!field->free() || !field->marks()) continue;
    const std::string_view what = std::string_view(field->as).substr(5);
    if (field->kind == Field::news || what == "news") {
      const Ref<Badge> badge = hang(widget<Badge>(row, field), {{1, 0}, {1, 0}, {1, 0}, -14, 14});
      badge->news = true;
      continue;
    }
    const Ref<Image> mark = widget<Image>(row, field);
    mark->mark = true;
    if (field->kind == Field::object) show(mark, false);  // until its controller shows it
    if (what == "chosen") row.chosen.push_back(mark);
    if (what == "done") row.done.push_back(mark);
    if (what == "locked") row.locked.push_back(mark);
  }
}

// Picture, title over second line, values, awards, one place for buttons. Up to two values stand at the ends of the two
// lines; more become columns of fixed widths, so that they stand under one another. Beside a detail a row leaves out
// what the detail shows as well.
void Maker::fillRow(Row& row, const Fields& all, const Fields* beside, float wide) {
  marks(all, row);
  bool rich = false;
  int texts = 0, buttons = 0;
  for (const Field* field : all) {
    rich |= field->kind == Field::bar || field->kind == Field::cells;
    texts += field->told(), buttons += field->kind == Field::button;
  }
  if (beside && (texts > 4 || buttons))
    for (Field* field : all)
      if (field->as != "title" && (field->kind == Field::text || field->kind == Field::button))
        for (const Field* shown : *beside)
          if (shown->kind == field->kind && shown->words == field->words && shown->owner.empty()) field->used = true;
  row.wish.h = rich ? 104 : 92, row.gap = rich ? 18 : 16, row.side = .5f;
  row.pad(rich ? 20 : 16, 0, rich ? 20 : 16, 0);
  if (Field* field = first(all, Field::picture)) row.face = picture(row, field, 56);
  else if (Field* cell = first(all, Field::cell)) widget<Cell>(row, cell)->side = 72;

  Field* title = any(all, {"title", "second", "note", "value", "letter"});
  Field* second = any(all, {"second", "note"});
  Field* state = first(all, Field::text, "state");
  Fields values;
  while (Field* value = any(all, {"value", "cost", "time", "second", "note", "letter", "title", "when"})) values.push_back(value);
  const bool columns = values.size() > 2;
  const Ref<Flow> body = putColumn(row, "lines", rich ? 10 : 4);
  body->wish.grow = 1;
  const auto line = [&](Field* of, const Look& look, Field* end) {
    const Ref<Flow> pair = putRow(*body, of ? of->name + ".line" : "line", 8, 1);
    const Ref<Text> label = text(*pair, of, look);
    label->wish.grow = 1, label->keep = true;
    if (end) text(*pair, end, theme::text(22, 28, ash), 1, 1);
    return label;
  };
  if (title) row.title = line(title, strong(26, 32), !columns && values.size() > 1 ? values[1] : nullptr);
  if (second || (!columns && !values.empty())) line(second, theme::text(22, 28, ash), !columns && !values.empty() ? values[0] : nullptr);
  if (Field* bar = first(all, Field::bar)) widget<Slider>(*body, bar)->wish.h = 24;

  float room = wide - 72 - 260 - (buttons || state ? 164.f : 0.f);
  for (const Field* field : all)
    if (field->kind == Field::cells && !field->used) room -= 260;
  if (columns)
    for (Field* value : values) {
      const bool figure = value->as == "value" || value->as == "time" || value->as == "cost";
      const float w = value->as == "time" ? 128.f : value->as == "value" ? 104.f : 168.f;
      if ((room -= w + row.gap) < 0) continue;  // no room: left out
      const Ref<Flow> column = putColumn(row, value->name + ".column", 0, .5f);
      column->wish.w = w;
      if (figure) putText(*column, "caption", theme::text(20, 26, ash), 1, .5f, value->caption);
      text(*column, value, figure ? number(24, 30) : theme::text(20, 26, ash), figure ? 1 : 2, .5f);
    }
  if (Field* cells = first(all, Field::cells)) {
    const Ref<Flow> place = widget<Flow>(row, cells);
    place->gap = 12, place->wish.before = 12;
  }
  if (!buttons && !state) return;
  const Ref<Flow> act = putRow(row, "act", 8);
  act->wish.minW = 148, act->along = .5f;
  for (int n = 0; n < 2; ++n)
    if (Field* field = first(all, Field::button)) button(*act, *field, field->main >= 2 ? "gold" : "plain", true)->wish.w = 148;
  if (state) text(*act, state, theme::text(24, 32, ash), 1, .5f);
}

// The cells of a grid: only a picture makes a plain cell; with a name and a price it becomes a tile.
void Maker::fillTile(Row& row, const Fields& all) {
  marks(all, row);
  const bool told = std::ranges::any_of(all, &Field::told);
  row.tile = true, row.down = true, row.gap = 4, row.side = .5f;
  row.pad(12, 14, 12, 10);
  row.wish.w = 184, row.wish.h = 216;
  if (!told) row.wish.w = row.wish.h = 96, row.pad(0, 0, 0, 0), row.plain = true;
  if (Field* cell = first(all, Field::cell)) widget<Cell>(row, cell)->side = 96;
  else if (Field* field = first(all, Field::picture)) row.face = picture(row, field, 96);
  if (!told) return;
  for (Field* field : all)
    if (field->free() && field->as == "value") {
      const bool title = std::ranges::any_of(all, [](const Field* other) { return other->free() && other->as == "title"; });
      if (title) field->as = "second";
    }
  if (Field* field = any(all, {"title", "second", "note", "value"})) {
    const Ref<Flow> lines = putColumn(row, "lines");
    lines->wish.across = -1, lines->wish.h = 50;
    const Ref<Text> label = text(*lines, field, strong(20, 24), 2, .5f);
    label->look.even = true, label->wish.grow = 1;
    row.title = label;
    if (Field* more = any(all, {"second", "note"})) text(*lines, more, theme::text(20, 24, 0xFFB35C), 1, .5f);
  }
  const Ref<Flow> price = putRow(row, "price", 6);
  if (Field* coin = first(all, Field::picture, "coin")) picture(*price, coin, 28);
  if (Field* cost = any(all, {"cost", "value", "time"})) text(*price, cost, number(24, 32));
  if (Field* field = first(all, Field::button)) button(row, *field, field->main >= 2 ? "gold" : "plain", true), row.wish.h = 272;
}

// One of several values that code copies into a place: a line with its name, or only a small picture.
void Maker::fillLine(Flow& line, const Fields& all) {
  Field* face = first(all, Field::picture);
  Field* title = any(all, {"title"});
  Field* figure = any(all, {"value", "cost", "time", "second", "note"});
  if (!title) {
    line.down = true, line.gap = 2, line.side = .5f;
    if (face) picture(line, face, 56);
    if (figure) text(line, figure, theme::text(20, 24, ash), 1, .5f);
    return;
  }
  line.gap = 10, line.side = .5f, line.wish.h = 44;
  if (face) picture(line, face, 30);
  text(line, title, theme::text(24, 32, ash))->wish.grow = 1;
  if (figure) text(line, figure, number(26, 32), 1, 1);
}

void Maker::copies(const Component& in, Field& field) {
  FieldPart* part = addPart(*componentOf(*field.member), field.hint, field.of, &field);
  const Fields all = fieldsOf(*part);
  const bool told = std::ranges::any_of(all, [](const Field* each) { return each->told() && each->as == "title"; });
  const auto place = std::ranges::find(field.of->fields, field.into, &Field::name);
  const Ref<Flow> into = widget<Flow>(in, place == field.of->fields.end() ? nullptr : &*place, "copies");
  into->down = told, into->gap = told ? 0 : 12, into->side = told ? -1.f : 0.f, into->wish.before = 6;
  const Ref<Flow> one = widget<Flow>(*into, &field);
  one->object().setActive(false);
  part->object = &one->object();
  fillLine(*one, all);
}

// --- one thing, told from top to bottom in the order of its fields ------------------------------------------------------

Ref<Box> Maker::control(const Component& in, Field& field) {
  if (field.kind == Field::input) {
    const Ref<InputField> input = widget<InputField>(in, &field);
    input->limit = as<int>(field.hint["most"]), input->hint = field.caption;
    return input;
  }
  if (field.kind == Field::pick) return widget<Dropdown>(in, &field);
  if (field.kind == Field::toggle) {
    const Ref<Toggle> toggle = widget<Toggle>(in, &field);
    toggle->slide = true, toggle->side = .5f;
    toggle->label = putText(*toggle, "text", theme::text(24, 32, ash), 1, 0, as<std::string>(field.hint["note"]));
    for (Field& label : field.of->fields)
      if (label.owner == field.name && label.kind == Field::text) label.made = &toggle->label->object(), label.used = true;
    return toggle;
  }
  const Ref<Flow> row = putRow(in, field.name + ".steps", 8);  // a figure between minus and plus
  for (Field& step : field.of->fields)
    if (step.owner == field.name && step.kind == Field::button) {
      const bool more = step.words.back() == "up" || step.words.back() == "add";
      if (more) {
        const Ref<Flow> ground = putRow(*row, "figure", 0, .5f);
        ground->ground = "field", ground->along = .5f, ground->wish.h = 52, ground->wish.grow = 1;
        if (!field.made) text(*ground, &field, number(26, 32), 1, .5f)->wish.grow = 1;
      }
      const Ref<Button> sign = button(*row, step, "plain", true);
      sign->label->text = more ? "+" : "–";
      sign->pad(0, 0, 0, 7), sign->wish.minW = 0, sign->wish.w = 64, sign->label->look.size = 40;
    }
  // minus stands first, whatever the order of the fields
  for (SceneObject* child : std::vector(row->object().children()))
    if (const Ref<Button> sign = child->get<Button>(); sign && sign->label->text == "–") child->setIndex(0);
  return row;
}

Ref<Box> Maker::form(const Component& in, const Fields& all, bool alone) {
  const Ref<Flow> panel = putColumn(in, "form", 16);
  panel->ground = "panel", panel->pad(28, 20, 28, 20), panel->wish.across = .5f, panel->whole = true;
  Fields lines;
  for (Field* field : all)
    if (field->free() && !field->marks() && field->kind != Field::object && field->kind != Field::button && field->kind != Field::part) lines.push_back(field);
  const bool two = alone && lines.size() > 6;
  const size_t half = two ? (lines.size() + 1) / 2 : lines.size();
  panel->wish.maxW = two ? 1e6f : 880;
  const Ref<Flow> columns = putRow(*panel, "columns", 48, 0);
  Ref<Flow> column;
  for (size_t i = 0; i < lines.size(); ++i) {
    Field& field = *lines[i];
    if (i % half == 0) column = putColumn(*columns, "column", 16), column->wish.grow = 1;
    if (field.as == "note" || field.as == "letter") {
      text(*column, &field, theme::text(22, 30, ash), 0);
      continue;
    }
    const Ref<Flow> line = putRow(*column, field.name + ".line", 20);
    line->wish.minH = field.kind == Field::cells ? 84 : field.kind == Field::picture ? 64 : 52;
    putText(*line, "caption", theme::text(24, 28, ash), 2, 0, field.caption)->wish.w = 168;
    if (field.kind == Field::picture || field.kind == Field::cell) picture(*line, &field, 56);
    else if (field.kind == Field::text) text(*line, &field, number(24, 32))->wish.grow = 1;
    else if (field.kind == Field::cells) widget<Flow>(*line, &field)->gap = 18;
    else if (field.kind == Field::bar) {
      const Ref<Slider> slider = widget<Slider>(*line, &field);
      slider->control = true, slider->wish.grow = 1;
    } else if (isControl(field)) control(*line, field)->wish.grow = 1;
  }
  return panel;
}

// Long reading text lies on paper; awards and the time that is left go under it.
Ref<Box> Maker::letter(const Component& in, const Fields& all, float tall) {
  const Ref<Flow> column = putColumn(in, "letter", 18), paper = putColumn(*column, "paper");
  paper->ground = "paper", paper->pad(34, 22, 34, 22), paper->wish.minH = std::round(tall * 2 / 3);
  const Ref<Flow> head = putRow(*paper, "head", 16, .375f);
  if (Field* title = first(all, Field::text, "title")) text(*head, title, flat(theme::title(32, 40, ink)))->wish.grow = 1;
  if (Field* when = first(all, Field::text, "when")) text(*head, when, theme::text(24, 32, inkPale));
  if (Field* second = first(all, Field::text, "second")) text(*paper, second, theme::text(24, 32, inkPale));
  const Ref<Scroll> scroll = put<Scroll>(*paper, "scroll");
  scroll->wish.grow = 1;
  const Ref<Flow> lines = putColumn(*scroll, "lines");
  while (Field* field = first(all, Field::text, "letter")) text(*lines, field, theme::text(24, 36, ink), 0)->wish.before = 10;
  const Ref<Flow> foot = putRow(*column, "foot", 18);
  foot->along = 1;
  while (Field* cells = first(all, Field::cells)) {
    const Ref<Flow> place = widget<Flow>(*foot, cells);
    place->gap = 18, place->wish.grow = 1;
  }
  while (Field* time = first(all, Field::text, "time")) value(*foot, *time, number(26, 32))->over = true;
  return column;
}

Ref<Box> Maker::body(const Component& in, const Fields& all, bool head, bool alone) {
  int controls = 0;
  for (const Field* field : all) controls += field->free() && isControl(*field);
  if (controls > 1) return form(in, all, alone);
  const Ref<Sheet> sheet = put<Sheet>(in, "sheet");
  sheet->alone = alone;
  size_t headed = 0;
  if (head) {  // picture, name, second line, stars: in the middle
    if (Field* cell = first(all, Field::cell)) {
      const Ref<Cell> made = widget<Cell>(*sheet, cell);
      made->side = 120, made->wish.across = .5f;
    } else if (Field* field = first(all, Field::picture)) picture(*sheet, field, 120)->wish.across = .5f;
    if (Field* title = first(all, Field::text, "title")) text(*sheet, title, theme::title(30, 38), 2, .5f)->wish.before = 14;
    if (Field* second = first(all, Field::text, "second")) text(*sheet, second, theme::text(24, 32, ash), 1, .5f);
    if (Field* stars = first(all, Field::stars)) {
      const Ref<Stars> made = widget<Stars>(*sheet, stars);
      made->wish.across = .5f, made->wish.before = 4;
    }
    headed = sheet->object().children().size();
  }
  bool ruled = false;
  Ref<Flow> pictures;
  for (Field* field : all) {
    if (!field->free() || field->marks() || field->kind == Field::object || field->kind == Field::button || field->kind == Field::list) continue;
    // Fields that share their first word with a picture are one line.
    Fields group;
    if (!wordsTable()[field->words[0]].has("as"))
      for (Field* other : all)
        if (other->free() && !other->marks() && other->words[0] == field->words[0] && (other->kind == Field::text || other->kind == Field::picture || other->kind == Field::cell)) group.push_back(other);
    const bool told = std::ranges::any_of(group, [](const Field* each) { return each->kind == Field::text; });
    const bool pictured = std::ranges::any_of(group, [](const Field* each) { return each->kind != Field::text; });
    if (field->kind != Field::picture || (told && pictured)) pictures = nullptr;
    if (told && pictured) {
      const Ref<Row> row = put<Row>(*sheet, field->words[0] + ".row");
      row->plain = true, row->interactable = false;
      fillRow(*row, group, nullptr, 460);
      row->pad(0, 0, 0, 0), row->wish.h = 72, row->wish.before = 4;
      continue;
    }
    if (isControl(*field)) {
      const Ref<Flow> line = putRow(*sheet, field->name + ".line", 20);
      line->wish.minH = 52, line->wish.before = 12;
      putText(*line, "caption", theme::text(24, 28, ash), 2, 0, field->caption)->wish.w = 168;
      control(*line, *field)->wish.grow = 1;
    } else if (field->kind == Field::bar) {
      const Ref<Slider> bar = widget<Slider>(*sheet, field);
      bar->wish.h = 24, bar->wish.before = 10;
    } else if (field->kind == Field::cells) {
      const Ref<Wrap> place = widget<Wrap>(*sheet, field);
      place->gapX = 12, place->gapY = 12, place->wish.before = 14;
    } else if (field->kind == Field::picture || field->kind == Field::cell) {  // pictures without words stand side by side
      if (!pictures) pictures = putRow(*sheet, "pictures", 12), pictures->wish.before = 8;
      if (field->kind == Field::cell) widget<Cell>(*pictures, field)->side = 72;
      else picture(*pictures, field, 56);
    } else if (field->kind == Field::copies) copies(*sheet, *field);
    else if (field->kind == Field::stars) widget<Stars>(*sheet, field);
    else if (field->kind == Field::text && field->as == "title") text(*sheet, field, strong(24, 32, brassLight))->wish.before = 14;  // a heading
    else if (field->kind == Field::text && (field->as == "note" || field->as == "letter" || field->as == "second")) {
      if (headed && !std::exchange(ruled, true)) {
        const Ref<Ground> rule = put<Ground>(*sheet, "rule");
        rule->kit = "rule", rule->wish.w = 320, rule->wish.h = 12, rule->wish.before = 12, rule->wish.across = .5f;
      }
      text(*sheet, field, theme::text(22, 30, ash), 0)->wish.before = 12;
    } else if (field->kind == Field::text) value(*sheet, *field, number(24, 40))->spread = true;
  }
  return sheet;
}

// --- pages --------------------------------------------------------------------------------------------------------------

void Maker::bar(const Fields& all, bool list) {
  const Ref<Flow> bar = hang(putRow(*root, "bar", 12), hangWide(0), 0, theme::bar);
  bar->pad(screen.side - 12, 0, screen.side, 2);
  const Ref<Ground> ground = hang(put<Ground>(*bar, "ground"), hangFull());
  ground->tint = 0x1B252C, ground->tint2 = 0x10171C, ground->wish.behind = true, ground->stops = true;
  for (const auto& [top, colour] : {std::pair{68.f, 0x7D5F31u}, {70.f, night}}) {
    const Ref<Ground> line = hang(put<Ground>(*ground, "line"), hangFull(0, top, 0, 70 - top));
    line->tint = line->tint2 = colour;
  }
  const Ref<Button> back = put<Button>(*bar, "back");
  back->bare = true, back->along = back->side = .5f, back->wish.w = back->wish.h = 72;
  const Ref<Symbol> arrow = put<Symbol>(*back, "arrow");
  arrow->symbol = "plain-arrow", arrow->turn = 90, arrow->wish.w = arrow->wish.h = 40;

  Field* heading = list || controller->hint.has("title") ? nullptr : first(all, Field::text, "title");  // a page about one thing bears its name
  const Ref<Text> title = text(*bar, heading, theme::title(36, 44));
  title->wish.before = -8;
  if (!heading) title->object().name = "title";
  Strings called;
  for (const std::string& word : own)
    if (word != "controller" && word != "panel" && word != "ui" && word != "ctrl") called.push_back(word);
  title->text = as<std::string>(controller->hint["title"], captionOf(called));
  Field* count = nullptr;
  for (Field* field : all)
    if (field->free() && field->kind == Field::text && field->words.back() == "count") count = field;
  text(*bar, count, theme::text(24, 32, ash))->wish.before = 8;
  const Ref<Box> gap = put<Box>(*bar, "gap");
  gap->wish.grow = 1, gap->wish.h = 1;
  for (const Json& currency : controller->hint["spends"].items()) {
    const Ref<Pill> pill = put<Pill>(*bar, "spends_" + currency.text());
    pill->picture = as<std::string>(wordsTable()[currency.text()]["picture"]);
  }
}

void Maker::wall(const Fields& acting, const Fields& others, const Fields& totals, const Fields& all) {
  hang(put<Ground>(*root, "wall"), hangWide(1), 0, theme::wall)->kit = "wall";
  root->object().child("wall")->get<Ground>()->stops = true;
  const Ref<Wall> wall = hang(put<Wall>(*root, "on the wall"), {{0, 1}, {1, 1}, {0, 1}, screen.side, -12, screen.side}, 0, 64);
  Fields right = acting, small = others;
  std::ranges::stable_sort(right, {}, &Field::main);
  while (right.size() > 3 || (right.size() > 1 && right.front()->main == 0 && right.back()->main > 0)) small.push_back(right.front()), right.erase(right.begin());
  Field* coin = nullptr;
  for (Field* field : all)
    if (field->free() && field->as == "coin") coin = field;
  for (Field* field : totals)
    if (coin && field->as == "cost") {
      const Ref<Flow> price = putRow(*wall, field->name + ".price", 8);
      picture(*price, std::exchange(coin, nullptr), 36);
      text(*price, field, number(26, 32));
      wall->totals.push_back(price);
    } else wall->totals.push_back(value(*wall, *field, number(26, 32)));
  for (Field* field : small) wall->small.push_back(button(*wall, *field, "plain", true));
  for (Field* field : right) wall->right.push_back(button(*wall, *field, field == right.back() && field->main >= 0 ? "gold" : "plain", false));
  wall->more = putButton(*wall, "more", as<std::string>(wordsTable()["more"]["text"], "More"), "plain", true);
  kindOf<Event<>>.bind(&wall->more->onClick, wall.get(), *Described<Wall>::type->operation("toggleMore", 0), {});
}

// An object holds what is named after it: "refreshCont" the fields that begin with "refresh".
Maker::Fields Maker::held(const Fields& all) {
  Fields held;
  for (const Field* holder : all) {
    if (holder->kind != Field::object || holder->words.size() != 1 || holder->marks()) continue;
    Fields same;
    for (Field* field : all)
      if (field->free() && (field->kind == Field::text || field->kind == Field::button) && field->words[0] == holder->words[0]) same.push_back(field);
    if (same.size() < 2) continue;
    for (Field* field : same) field->used = true, held.push_back(field);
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
    field->wish.grow = 1, field->wish.minW = 120;
  }
  for (Field* field : held)
    if (field->kind == Field::text) value(*strip, *field, number(24, 32));
  if (!input) {
    const Ref<Box> gap = put<Box>(*strip, "gap");
    gap->wish.grow = 1, gap->wish.h = 1;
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
  field.made = object, field.used = true;
  list->wish.grow = 1;
  const std::string cellName = as<std::string>(field.hint["cell"], as<std::string>(controller->hint["cell"]));
  const Type* cellType = nullptr;
  for (const std::string& each : {cellName, std::string(controller->type->name.substr(0, controller->type->name.rfind('.') + 1)) + cellName})
    if (!cellType && !cellName.empty()) cellType = Type::find(each);
  if (!cellType) {
    complaints().push_back(name + "." + field.name + (cellName.empty() ? " names no cell" : " has an unknown cell " + cellName));
    return;
  }
  FieldPart* part = addPart(*cellType, controller->hint[shortName(*cellType)], controller, nullptr);
  const Fields all = fieldsOf(*part);
  const Ref<Row> row = put<Row>(*list, "cell");
  row->object().setActive(false);
  part->object = list->cell = &row->object();
  if (grid) fillTile(*row, all), list->gap = list->gapX = 18;
  else fillRow(*row, all, beside, wide), list->gap = row->wish.h > 92 ? 12 : 10, list->most = 1;
}

// A holder hides what is named after it; the label of a mark, its time.
void Maker::leaders(const Fields& all) {
  for (Field* holder : all) {
    if (holder->kind != Field::object || holder->marks() || holder->made) continue;
    Ref<Box> lead;
    for (const Field* field : all) {
      const Ref<Box> box = field->made ? field->made->box : nullptr;
      if (field->kind == Field::object || !box || box->leader || (field->words[0] != holder->words[0] && field->words.back() != holder->words.back())) continue;
      if (!lead) lead = hang(widget<Box>(*root, holder), {});
      box->leader = lead;
    }
  }
}

void Maker::page() {
  const Ref<Ground> ground = hang(put<Ground>(*root, "ground"), hangFull());
  ground->backdrop = as<std::string>(controller->hint["ground"], "page-plain"), ground->wish.behind = true, ground->stops = true;

  // Parts: "...Info" and "...Detail" tell of the chosen thing; any other that can be closed is a popup; the rest belong to the page.
  Fields all, right, small, totals, corner;
  for (Field& field : controller->fields) all.push_back(&field);
  Field* const list = first(all, Field::list);
  std::vector<FieldPart*> details;
  std::vector<Field*> popups;
  for (size_t i = 0; i < all.size(); ++i) {
    Field* field = all[i];
    if (field->kind != Field::part || !field->free()) continue;
    const Type& type = *componentOf(*field->member);
    if (standsAbove(*controller, type)) continue;
    const bool tells = list && (field->name.find("Info") != std::string::npos || field->name.find("Detail") != std::string::npos);
    const bool closes = std::ranges::any_of(type.members(), [](const Member& member) { return member.operation && member.name.find("lose") != std::string::npos; });
    field->used = true;
    if (closes && !tells && field->hint["kind"] != "part") {
      popups.push_back(field);
      continue;
    }
    FieldPart* part = addPart(type, field->hint, controller, field);
    if (tells) details.push_back(part);
    else for (Field* each : fieldsOf(*part)) all.push_back(each);
  }
  const bool detail = !details.empty();
  std::vector<Fields> told;
  for (FieldPart* part : details) told.push_back(fieldsOf(*part));
  for (const Fields& fields : told)
    for (Field* field : fields)
      if (field->kind == Field::button && field->free()) right.push_back(field), field->used = true;

  Field* const tabs = first(all, Field::tabs);
  const bool sideTabs = tabs && pieces(tabs->hint["tabs"]).size() > 3;
  const float top = tabs && !sideTabs ? underTabs : contentTop, left = sideTabs ? screen.side + 208 : screen.side;
  Field* const figure = first(all, Field::figure);
  Fields turns;
  for (Field* field : all)
    if (field->free() && field->kind == Field::turn) turns.push_back(field);

  const Ref<Flow> content = hang(putRow(*root, "content", 24, -1), hangFull(left, top, screen.side, 720 - cellsEnd));
  if (figure) {
    const Ref<Figure> made = widget<Figure>(*content, figure);
    made->wish.w = 680;
    for (Field* turn : turns) {
      const bool back = turn->words[0] == "left";
      const Ref<Button> arrow = hang(button(*made, *turn, "plain", true), hangAt(back ? 0 : 1, .5f), 72, 72);
      arrow->bare = true, arrow->ground = "seal", arrow->pad(0, 0, 0, 0), arrow->label->text = "";
      const Ref<Symbol> sign = hang(put<Symbol>(*arrow, "sign"), hangAt(.5f, .5f), 36, 36);
      sign->symbol = "plain-arrow", sign->turn = back ? 90 : -90;
    }
  } else {
    for (Field* turn : turns) turn->caption = turn->words[0] == "left" ? "‹" : "›", turn->used = true, small.push_back(turn);
  }

  const bool grid = list && (as<bool>(controller->hint["grid"]) || std::ranges::any_of(std::initializer_list<const Type*>{controller->type, *controller->type->base}, [](const Type* type) {
    return type && shortName(*type).starts_with("Grid");
  }));
  Fields overList = list ? held(all) : Fields();
  for (Field* field : all) {
    if (!field->free()) continue;
    if (field->kind == Field::button) field->used = true, (detail ? small : right).push_back(field);
    else if (field->as == "cost" && field->kind == Field::text) field->used = true, totals.push_back(field);
    else if (field->kind == Field::text && list && field->words.back() != "count") field->used = true, (field->as == "time" && top > 100 ? corner : totals).push_back(field);
  }

  if (list && totals.size() > 3) {  // too many for the wall
    const auto moved = std::ranges::stable_partition(totals, [](const Field* field) { return field->as == "cost"; });
    overList.insert(overList.end(), moved.begin(), moved.end());
    totals.erase(moved.begin(), moved.end());
  }

  if (list) {
    const Ref<Flow> column = putColumn(*content, "left", 16);
    column->bottom = grid ? 0.f : 14.f;  // text must not peep out between the teeth of the wall
    if (detail) column->wish.w = grid ? 600 : 440;
    else column->wish.grow = 1;
    strip(*column, first(all, Field::input), overList);
    Fields shown;
    for (const Fields& fields : told) shown.insert(shown.end(), fields.begin(), fields.end());
    listOf(*column, *list, detail ? &shown : nullptr, grid, detail ? 440 : 1560 - left - screen.side);
  }
  const auto column = [&](std::string called) {
    const Ref<Flow> made = putColumn(*content, std::move(called), 16);
    made->wish.grow = 1, made->bottom = 26;
    return made;
  };
  for (size_t i = 0; i < details.size(); ++i) {
    FieldPart* const part = details[i];
    const Ref<Flow> place = column(part->path.substr(0, part->path.size() - 1));
    part->object = &place->object();
    const Fields& fields = told[i];
    const bool paper = std::ranges::any_of(fields, [](const Field* field) { return field->as == "letter"; });
    if (paper) letter(*place, fields, rowsEnd - top);
    else body(*place, fields, true, false)->wish.grow = 1;
    leaders(fields);
  }
  if (!list) {
    Field* heading = controller->hint.has("title") ? nullptr : first(all, Field::text, "title");
    if (heading) heading->used = false;  // it goes into the bar
    const bool kept = heading && std::exchange(heading->owner, "bar") == "";
    const Ref<Flow> place = column("body");
    const Ref<Box> made = body(*place, all, !figure, !figure);
    if (figure || made->wish.maxW > 1e5) made->wish.grow = 1;
    if (kept) heading->owner.clear();
  }
  wall(right, small, totals, all);
  if (tabs) {
    const Ref<Tabs> made = hang(widget<Tabs>(*root, tabs), hangAt(0, 0, sideTabs ? 0 : screen.side, sideTabs ? contentTop : 70));
    for (const Json& one : pieces(tabs->hint["tabs"])) made->names.push_back(one.text());
  }
  for (Field* field : corner) hang(value(*root, *field, number(24, 36)), {{1, 0}, {1, 0}, {1, 0}, -screen.side, 84});
  bar(all, list);
  leaders(all);
  for (Field* field : popups) {
    FieldPart* part = addPart(*componentOf(*field->member), field->hint, controller, field);
    const Ref<Box> over = hang(widget<Box>(*root, field), hangFull());
    over->object().setActive(false);
    part->object = &over->object();
    popup(*part, *over);
  }
}

// --- popups ---------------------------------------------------------------------------------------------------------------

void Maker::popup(FieldPart& part, Box& over) {
  const Ref<Ground> dim = hang(put<Ground>(over, "dim"), hangFull());
  dim->tint = dim->tint2 = Colour(0x070B0E, .66f), dim->stops = true;
  dim->object().add<TouchEvents>();
  const Fields all = fieldsOf(part);
  const bool awards = std::ranges::any_of(all, [](const Field* field) { return field->kind == Field::cells; });
  const Ref<Flow> frame = hang(putColumn(over, "frame"), hangAt(.5f, .5f));
  frame->ground = "frame", frame->pad(48, 64, 48, 32);
  frame->wish.w = awards ? 740 : 640, frame->wish.maxH = 648;
  const Ref<Ground> shadow = hang(put<Ground>(*frame, "shadow"), hangFull());
  shadow->kit = "shadow", shadow->alpha = .8f, shadow->wish.behind = true;

  Field* title = first(all, Field::text, "title");
  if (title || part.hint.has("title")) {
    const Ref<Ground> ribbon = hang(put<Ground>(*frame, "ribbon"), hangAt(.5f, 0, 0, -22), std::max(320.f, frame->wish.w - 200), 60);
    ribbon->kit = "ribbon", ribbon->wish.hang.pivot = {.5f, 0};
    const Ref<Text> label = hang(text(*ribbon, title, theme::title(32, 40, vellum, 0x4A1010), 1, .5f), hangWide(0, 44, 5, 44));
    label->text = as<std::string>(part.hint["title"]);
  }
  Fields buttons;
  while (Field* field = first(all, Field::button)) buttons.push_back(field);
  int controls = 0, values = 0;
  for (const Field* field : all) controls += field->free() && isControl(*field), values += field->free() && field->kind == Field::text && (field->as == "value" || field->as == "cost" || field->as == "time");
  const bool sentence = controls <= 1 && !values && std::ranges::none_of(all, [](const Field* field) { return field->free() && (field->kind == Field::list || field->kind == Field::part); });
  if (sentence) {
    while (Field* field = any(all, {"letter", "note", "second"})) {
      Look look = theme::text(26, 38);
      look.even = true;
      const Ref<Text> label = text(*frame, field, look, 0, .5f);
      label->wish.maxW = awards ? 600 : 480, label->wish.across = .5f;
    }
    while (Field* cells = first(all, Field::cells)) {
      const Ref<Wrap> place = widget<Wrap>(*frame, cells);
      place->gapX = place->gapY = 18, place->wish.before = 20, place->wish.across = .5f;
    }
    while (Field* toggle = first(all, Field::toggle)) {
      const Ref<Box> made = control(*frame, *toggle);
      cast<Toggle>(made)->slide = false, made->wish.before = 20, made->wish.across = .5f;
      if (cast<Toggle>(made)->label->text.empty()) cast<Toggle>(made)->label->text = toggle->caption;
      cast<Toggle>(made)->label->look.colour = vellum;
    }
  }
  if (Field* list = first(all, Field::list)) {
    frame->wish.w = 740;
    const Ref<Flow> place = putColumn(*frame, "place");
    place->wish.h = 420;
    listOf(*place, *list, nullptr, as<bool>(part.hint["grid"]), 644);
  }
  const bool more = std::ranges::any_of(all, [](const Field* field) { return field->free() && !field->marks() && field->kind != Field::object; });
  if (more) {  // more than a sentence: told like a panel
    if (controls > 1) frame->wish.w = 740;
    const Ref<Scroll> scroll = put<Scroll>(*frame, "scroll");
    scroll->wish.grow = 1;
    const Ref<Box> told = body(*scroll, all, !sentence, false);
    if (const Ref<Sheet> sheet = cast<Sheet>(told)) sheet->ground.clear(), sheet->left = sheet->right = sheet->top = sheet->bottom = 0;
    if (const Ref<Flow> form = cast<Flow>(told)) form->ground.clear(), form->pad(0, 0, 0, 0), form->wish.maxW = 1e6;
  }
  std::ranges::stable_sort(buttons, {}, &Field::main);
  const bool menu = buttons.size() > 4;  // two large ones, or a menu of small ones
  const Ref<Grid> grid = put<Grid>(*frame, "buttons");
  grid->gapX = menu ? 16 : 24, grid->gapY = 12, grid->spread = false, grid->most = menu ? 3 : 2;
  grid->wish.across = .5f, grid->wish.before = 32;
  for (Field* field : buttons) {
    const Ref<Button> made = button(*grid, *field, as<std::string>(field->hint["kind"], field == buttons.back() && !menu ? "gold" : "plain"), menu);
    made->wish.minW = menu ? 170 : 200;
    if (menu) made->wish.maxW = 170;
  }
  leaders(all);
}

// --- components, references and clicks --------------------------------------------------------------------------------------

void Maker::bindClick(Field& field) {
  if (!field.click || !field.made) return;
  Component* component = field.of->object->get(*field.of->type).get();
  const Any with = field.hint["with"];
  const Member* operation = field.of->type->operation(field.click->name, with.given() ? 1 : 0);
  if (const Ref<Toggle> toggle = field.made->get<Toggle>()) kindOf<Event<bool>>.bind(&toggle->onChanged, component, *operation, with);
  else if (const Ref<Button> button = field.made->get<Button>()) kindOf<Event<>>.bind(&button->onClick, component, *operation, with);
}

void Maker::bind() {
  for (const auto& part : parts) {
    if (!part->object) {
      const Ref<Box> lost = hang(put<Box>(*root, part->path.empty() ? shortName(*part->type) : part->path.substr(0, part->path.size() - 1)), {});
      part->object = &lost->object();
    }
    if (!part->object->get(*part->type)) part->object->add(*part->type);
  }
  for (const auto& part : parts) {
    const Ref<Component> component = part->object->get(*part->type);
    void* const self = part->type->from(component.get());
    for (Field& field : part->fields) {
      const Type* target = field.member ? componentOf(*field.member) : nullptr;
      if (const FieldPart* meant = field.kind == Field::part && !field.made ? standsAbove(*part, *target) : nullptr) {
        point(*field.member->kind, field.member->in(self), meant->object->get(*meant->type).get());
        continue;
      }
      if (!field.made && field.member) {  // without a place, but code may rely on it
        const Ref<SceneObject> hidden = create(field.name, part->object, false);
        field.made = hidden;
        if (const auto inner = std::ranges::find_if(parts, [&](const auto& each) { return each->member == field.member && each->above == part.get(); }); inner != parts.end()) field.made = (*inner)->object;
        else if (target == Described<SceneObject>::type) hidden->add<Box>();
        else hidden->add(*target);
        if (field.kind != Field::object && !field.marks() && field.kind != Field::part && field.owner.empty() && !field.used) complaints().push_back(shortName(*part->type) + "." + field.name + " has no place");
      }
      if (field.member && field.member->kind->ref) {
        Ref<Object> found = field.made;
        if (target != Described<SceneObject>::type) {
          Ref<Component> there = field.made->get(*target);
          if (!there) there = field.made->add(*target);
          found = there;
        }
        point(*field.member->kind, field.member->in(self), found.get());
      }
      const Ref<Box> box = field.made->box;
      if (box && !box->leader && part->object->box && !field.made->below(*part->object)) box->leader = part->object->box;  // it stands elsewhere, and hides with its part
      if (field.kind == Field::button && !field.click && field.used && field.hint["click"].isNull()) complaints().push_back(shortName(*part->type) + "." + field.name + " has no operation");
      bindClick(field);
    }
    const Ref<Row> row = part->object->get<Row>();
    for (const char* click : {"OnClick", "onClick", "OnClickThis", "OnClickCell", "onClickCell", "OnClickItem"}) {  // the cell itself is pressed
      const Member* operation = row && !row->onClick.count() ? part->type->operation(click, 0) : nullptr;
      if (operation && !operation->arguments) kindOf<Event<>>.bind(&row->onClick, component.get(), *operation, {});
    }
  }
}

Ref<SceneObject> Maker::view(const Ref<SceneObject>& below) {
  const Ref<SceneObject> object = create(name, below, false);
  root = hang(object->add<Box>(), hangFull());
  controller->object = object;
  const Json& kind = controller->hint["kind"];
  if (kind == "popup") popup(*controller, *root);
  else if (kind == "part") body(*root, fieldsOf(*controller), true, false);
  else if (kind != "bare") page();
  bind();
  return object;
}

Ref<SceneObject> Maker::cell(bool grid, const Ref<SceneObject>& below) {
  const Ref<SceneObject> object = create(name, below, false);
  const Ref<Row> row = object->add<Row>();
  root = row;
  controller->object = object;
  if (grid) fillTile(*row, fieldsOf(*controller));
  else fillRow(*row, fieldsOf(*controller), nullptr, 1200);
  bind();
  return object;
}

}  // namespace

Ref<SceneObject> makeView(std::string_view name, const Type& type, const Json& hints, const Ref<SceneObject>& below) { return Maker(std::string(name), type, hints).view(below); }
Ref<SceneObject> makeCell(const Type& type, const Json& hints, bool grid, const Ref<SceneObject>& below) { return Maker(shortName(type), type, hints).cell(grid, below); }
