// Rows, tiles and lines of lists.
#include "engine/interface/maker_class.h"

#include <algorithm>

using namespace theme;

// What a tile shows over its picture stands at a row's end, with the word that its view has for it.
static void tellAtEnd(Flow& line, const Ref<Image>& mark, bool isDone, const std::string& word) {
  const Ref<Flow> end = putRow(line, mark->object().name + ".end", 8, .5f);
  end->leader = mark;
  const Ref<Symbol> sign = put<Symbol>(*end, "sign");
  sign->symbol = isDone ? "check-mark" : "padlock";
  sign->wish.w = sign->wish.h = 32;
  sign->top = isDone ? Colour(0xDDF7C8) : Colour(0xE3E8E6);
  sign->bottom = isDone ? good : ash;
  if (!word.empty()) putText(*end, "word", theme::text(24, 32, isDone ? good : ash), 1, 0, word);
}

// line: of a row that is laid out.
void Maker::marks(const Fields& all, Row& row, Flow* line) {
  for (Field* field : all) {
    if (!field->free() || !field->marks()) continue;
    const std::string_view what = std::string_view(field->as).substr(5);
    if (field->kind == Field::news || (what == "news" && field->kind != Field::picture)) {
      const Ref<Badge> badge = hang(widget<Badge>(row, field), {{1, 0}, {1, 0}, {1, 0}, row.tile ? 8.f : -14.f, row.tile ? -10.f : 14.f});
      badge->news = true;
      if (field->kind == Field::object) show(badge, false);
      continue;
    }
    const Ref<Image> mark = widget<Image>(row, field);
    mark->mark = true;
    if (field->kind == Field::object) show(mark, false);  // until its controller shows it
    if (what == "news") {
      const Ref<Badge> badge = dotOn(row);
      badge->news = true;
      badge->leader = mark;
    }
    if (what == "chosen") row.chosen.push_back(mark);
    if (what == "done") row.done.push_back(mark);
    if (what == "locked") row.locked.push_back(mark);
    if (line && (what == "done" || what == "locked")) tellAtEnd(*line, mark, what == "done", as<std::string>(field->hint["text"]));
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
    texts += field->told();
    buttons += field->kind == Field::button;
  }
  if (beside && (texts > 4 || buttons))
    for (Field* field : all)
      if (field->as != "title" && (field->kind == Field::text || field->kind == Field::button))
        for (const Field* shown : *beside)
          if (shown->kind == field->kind && shown->words == field->words && shown->owner.empty()) field->used = true;
  row.wish.h = rich ? 104 : 92;
  row.gap = rich ? 18 : 16;
  row.side = .5f;
  row.pad(rich ? 20 : 16, 0, rich ? 20 : 16, 0);
  if (Field* field = first(all, Field::picture)) row.face = picture(row, field, 56);
  else if (Field* cell = first(all, Field::cell)) widget<Cell>(row, cell)->side = 72;

  Field* title = any(all, {"title", "second", "note", "value", "letter"});
  Field* second = any(all, {"second", "note"});
  Field* state = first(all, Field::text, "state");
  Fields values;
  while (Field* value = any(all, {"value", "cost", "time", "second", "note", "letter", "title", "when"})) values.push_back(value);
  const bool columns = values.size() > 2 || (!second && wide > 700);  // with nothing below the title, figures stand beside it
  const Ref<Flow> body = putColumn(row, "lines", rich ? 10 : 4);
  body->wish.grow = 1;
  const auto line = [&](Field* of, const Look& look, Field* end) {
    const Ref<Flow> pair = putRow(*body, of ? of->name + ".line" : "line", 8, 1);
    const Ref<Text> label = text(*pair, of, look);
    label->wish.grow = 1;
    label->keep = true;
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
    place->gap = 12;
    place->wish.before = 12;
  }
  if (!buttons && !state) return;
  const Ref<Flow> act = putRow(row, "act", 8);
  act->wish.minW = 148;
  act->along = .5f;
  for (int n = 0; n < 2; ++n)
    if (Field* field = first(all, Field::button)) button(*act, *field, kindInCell(*field), true)->wish.w = 148;
  if (state) text(*act, state, theme::text(24, 32, ash), 1, .5f);
}

// The cells of a grid: only a picture makes a plain cell; with a name and a price it becomes a tile.
void Maker::fillTile(Row& row, const Fields& all) {
  marks(all, row);
  const bool told = std::ranges::any_of(all, &Field::told);
  row.tile = true;
  row.down = true;
  row.gap = 4;
  row.side = .5f;
  row.pad(12, 14, 12, 10);
  row.wish.w = 184;
  row.wish.h = 216;
  if (!told) {
    row.wish.w = row.wish.h = 96;
    row.pad(0, 0, 0, 0);
    row.plain = true;
  }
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
    lines->wish.across = -1;
    lines->wish.h = 50;
    const Ref<Text> label = text(*lines, field, strong(20, 24), 2, .5f);
    label->look.even = true;
    label->wish.grow = 1;
    row.title = label;
    if (Field* more = any(all, {"second", "note"})) text(*lines, more, theme::text(20, 24, 0xFFB35C), 1, .5f);
  }
  const Ref<Flow> price = putRow(row, "price", 6);
  if (Field* coin = first(all, Field::picture, "coin")) picture(*price, coin, 28);
  if (Field* cost = any(all, {"cost", "value", "time"})) text(*price, cost, number(24, 32));
  if (Field* field = first(all, Field::button)) {
    button(row, *field, kindInCell(*field), true);
    row.wish.h = 272;
  }
}

// One of several values that code copies into a place: a line with its name, or only a small picture.
void Maker::fillLine(Flow& line, const Fields& all) {
  Field* face = first(all, Field::picture);
  Field* title = any(all, {"title"});
  Field* figure = any(all, {"value", "cost", "time", "second", "note"});
  if (!title) {
    line.down = true;
    line.gap = 2;
    line.side = .5f;
    if (face) picture(line, face, 56);
    if (figure) text(line, figure, theme::text(20, 24, ash), 1, .5f);
    return;
  }
  line.gap = 10;
  line.side = .5f;
  line.wish.h = 44;
  if (face) picture(line, face, 30);
  text(line, title, theme::text(24, 32, ash))->wish.grow = 1;
  if (figure) text(line, figure, number(26, 32), 1, 1);
}

void Maker::copies(const Component& in, Field& field) {
  FieldPart* part = &partOf(field);
  const Fields all = fieldsOf(*part);
  const bool told = std::ranges::any_of(all, [](const Field* each) { return each->told() && each->as == "title"; });
  const auto place = std::ranges::find(field.of->fields, field.into, &Field::name);
  const Ref<Flow> into = widget<Flow>(in, place == field.of->fields.end() ? nullptr : &*place, "copies");
  into->down = told;
  into->gap = told ? 0 : 12;
  into->side = told ? -1.f : 0.f;
  into->wish.before = 6;
  const Ref<Flow> one = widget<Flow>(*into, &field);
  one->object().setActive(false);
  part->object = &one->object();
  fillLine(*one, all);
}
