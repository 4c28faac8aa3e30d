// Marks in rows and tiles: chosen, done, locked, and red dots.
#include "engine/interface/maker_class.h"

#include <algorithm>

using namespace theme;

// Shows "done" or "locked" at the end of a row, with the word from the view file. A tile shows it over its picture instead.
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

// Adds the marks of a row or tile. line: where a row shows "done" and "locked"; null for tiles.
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
    if (field->kind == Field::object) show(mark, false);  // hidden until its controller shows it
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
