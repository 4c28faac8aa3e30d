// One thing, told from top to bottom in the order of its fields; and popups.
#include "engine/interface/maker_class.h"

#include <algorithm>

using namespace theme;

// Places the fields of a class in reading order, as a panel or as a popup. body() chooses between
// a form, when more than one field is a control, and a sheet with an optional heading; letter()
// puts long text on paper. popup() builds a frame and fills it from the top: ribbon, sentence,
// list, remaining fields, buttons. The steps share the state of the fields: one that was taken is
// no longer free, so a step finds only what earlier ones left, and changing their order changes
// where a field ends up.
static bool isControl(const Field& field) {
  return field.kind == Field::input || field.kind == Field::pick || field.kind == Field::toggle || field.kind == Field::stepper;
}

// A line that begins with what it is about.
static Ref<Flow> captionedLine(const Component& in, const Field& field, float high) {
  const Ref<Flow> line = putRow(in, field.name + ".line", 20);
  line->wish.minH = high;
  // The fixed width makes the controls of lines that stand under each other begin at the same x.
  putText(*line, "caption", theme::text(24, 28, ash), 2, 0, field.caption)->wish.w = 168;
  return line;
}

// Call it only for a field that isControl() accepts, because what is no input, pick or toggle is
// built as a stepper. The result is the outermost box, which callers size: for a stepper this is
// the row, not the figure.
Ref<Box> Maker::control(const Component& in, Field& field) {
  if (field.kind == Field::input) {
    const Ref<InputField> input = widget<InputField>(in, &field);
    input->limit = as<int>(field.hint["most"]);
    input->hint = field.caption;
    return input;
  }
  if (field.kind == Field::pick) return widget<Dropdown>(in, &field);
  if (field.kind == Field::toggle) {
    const Ref<Toggle> toggle = widget<Toggle>(in, &field);
    toggle->slide = true;
    toggle->side = .5f;
    // Without a "note" the label stays empty, and sentence() puts the caption there.
    toggle->label = putText(*toggle, "text", theme::text(24, 32, ash), 1, 0, as<std::string>(field.hint["note"]));
    ownLabel(field, toggle->label);
    return toggle;
  }
  const Ref<Flow> row = putRow(in, field.name + ".steps", 8);  // a figure between minus and plus
  // The buttons of a stepper are fields of the same part that name it as their owner.
  for (Field& step : field.of->fields)
    if (step.owner == field.name && step.kind == Field::button) {
      // The last word decides: "up" or "add" makes a plus, and other buttons become a minus.
      const bool more = step.words.back() == "up" || step.words.back() == "add";
      if (more) {
        // The figure is created just before its plus, so they stand in that order. If the plus
        // field comes first, the row is figure, plus, minus, and the loop below moves the minus to
        // the front.
        const Ref<Flow> ground = putRow(*row, "figure", 0, .5f);
        ground->ground = "field";
        ground->along = .5f;
        ground->wish.h = 52;
        ground->wish.grow = 1;
        // The figure is made once, even if a second button counts as plus.
        if (!field.made) text(*ground, &field, number(26, 32), 1, .5f)->wish.grow = 1;
      }
      const Ref<Button> sign = button(*row, step, "plain", true);
      sign->label->text = more ? "+" : "–";
      sign->pad(0, 0, 0, 7);
      sign->wish.minW = 0;
      sign->wish.w = 64;
      sign->label->look.size = 40;
    }
  // minus stands first, whatever the order of the fields
  for (SceneObject* child : std::vector(row->object().children()))
    if (const Ref<Button> sign = child->get<Button>(); sign && sign->label->text == "–") child->setIndex(0);
  return row;
}

Ref<Box> Maker::form(const Component& in, const Fields& all, bool alone) {
  const Ref<Flow> panel = putColumn(in, "form", 16);
  panel->ground = "panel";
  panel->pad(28, 20, 28, 20);
  panel->wish.across = .5f;
  panel->whole = true;
  Fields lines;
  for (Field* field : all)
    if (field->free() && !field->marks() && field->kind != Field::object && field->kind != Field::button && field->kind != Field::part)
      lines.push_back(field);
  // 7 lines make columns of 4 and 3, as (7 + 1) / 2 is 4; 6 lines stay in one column.
  const bool two = alone && lines.size() > 6;
  const size_t half = two ? (lines.size() + 1) / 2 : lines.size();
  panel->wish.maxW = two ? 1e6f : 880;
  const Ref<Flow> columns = putRow(*panel, "columns", 48, 0);
  Ref<Flow> column;
  for (size_t i = 0; i < lines.size(); ++i) {
    Field& field = *lines[i];
    if (i % half == 0) {
      column = putColumn(*columns, "column", 16);
      column->wish.grow = 1;
    }
    // Reading text gets no caption and has the whole width of the column.
    if (field.as == "note" || field.as == "letter") {
      text(*column, &field, theme::text(22, 30, ash), 0);
      continue;
    }
    const Ref<Flow> line = captionedLine(*column, field, field.kind == Field::cells ? 84 : field.kind == Field::picture ? 64 : 52);
    if (field.kind == Field::picture || field.kind == Field::cell) picture(*line, &field, 56);
    else if (field.kind == Field::text) text(*line, &field, number(24, 32))->wish.grow = 1;
    else if (field.kind == Field::cells) widget<Flow>(*line, &field)->gap = 18;
    else if (field.kind == Field::bar) {
      const Ref<Slider> slider = widget<Slider>(*line, &field);
      slider->control = true;
      slider->wish.grow = 1;
    } else if (isControl(field)) control(*line, field)->wish.grow = 1;
  }
  return panel;
}

// Long reading text lies on paper; awards and the time that is left go under it.
Ref<Box> Maker::letter(const Component& in, const Fields& all, float tall) {
  const Ref<Flow> column = putColumn(in, "letter", 18), paper = putColumn(*column, "paper");
  paper->ground = "paper";
  paper->pad(34, 22, 34, 22);
  // The paper takes at least two thirds of the given height: 400 for a tall of 600.
  paper->wish.minH = std::round(tall * 2 / 3);
  paper->wish.grow = 1;
  const Ref<Flow> head = putRow(*paper, "head", 16, .375f);
  // The title takes the room that is left in the line, which pushes the "when" text to its end.
  if (Field* title = first(all, Field::text, "title")) text(*head, title, flat(theme::title(32, 40, ink)))->wish.grow = 1;
  if (Field* when = first(all, Field::text, "when")) text(*head, when, theme::text(24, 32, inkPale));
  if (Field* second = first(all, Field::text, "second")) text(*paper, second, theme::text(24, 32, inkPale));
  // Only the letter's text scrolls; the head, the second line and the foot stay in view.
  const Ref<Scroll> scroll = put<Scroll>(*paper, "scroll");
  scroll->wish.grow = 1;
  const Ref<Flow> lines = putColumn(*scroll, "lines");
  while (Field* field = first(all, Field::text, "letter")) text(*lines, field, theme::text(24, 36, ink), 0)->wish.before = 10;
  const Ref<Flow> foot = putRow(*column, "foot", 18);
  foot->along = 1;
  foot->shares = true;
  // The loops here end only because first() doesn't give the same field twice.
  while (Field* cells = first(all, Field::cells)) {  // there may be more than fit
    const Ref<Scroll> room = put<Scroll>(*foot, "room");
    room->sideways = room->loose = true;
    room->wish.grow = 1;
    widget<Flow>(*room, cells)->gap = 18;
  }
  while (Field* mark = first(all, Field::picture)) {  // what became of it, with its word
    const Ref<Image> sign = picture(*foot, mark, 40);
    // With the picture as its leader, the word is hidden and shown together with it.
    putText(*foot, mark->name + ".word", theme::text(26, 32, good), 1, 0, mark->caption)->leader = sign;
  }
  while (Field* time = first(all, Field::text, "time")) value(*foot, *time, number(26, 32))->over = true;
  return column;
}

// What a panel begins with, in the middle: picture, name, second line, stars.
void Maker::heading(const Component& in, const Fields& all) {
  // A cell goes before a picture, and only one of them is taken. Others remain for body() to
  // place.
  if (Field* cell = first(all, Field::cell)) {
    const Ref<Cell> made = widget<Cell>(in, cell);
    made->side = 120;
    made->wish.across = .5f;
  } else if (Field* field = first(all, Field::picture)) picture(in, field, 120)->wish.across = .5f;
  if (Field* title = first(all, Field::text, "title")) text(in, title, theme::title(30, 38), 2, .5f)->wish.before = 14;
  if (Field* second = first(all, Field::text, "second")) text(in, second, theme::text(24, 32, ash), 1, .5f);
  if (Field* stars = first(all, Field::stars)) {
    const Ref<Stars> made = widget<Stars>(in, stars);
    made->wish.across = .5f;
    made->wish.before = 4;
  }
}

// Fields that share their first word with a picture are one line. Nothing: this one stands for itself.
Maker::Fields Maker::pictured(const Fields& all, const Field& field) {
  // A first word with its own "as" in the words table already gives the field a role, so sharing
  // it doesn't join fields.
  if (wordsTable()[field.words[0]].has("as")) return {};
  Fields line;
  for (Field* other : all)
    if (other->free() && !other->marks() && other->words[0] == field.words[0] &&
        (other->kind == Field::text || other->kind == Field::picture || other->kind == Field::cell))
      line.push_back(other);
  const auto texts = std::ranges::count(line, Field::text, &Field::kind);
  // A line needs both words and a picture. Two texts and a picture pass, as 2 < 3; two texts alone
  // don't, as 2 < 2 is false.
  return texts && texts < std::ssize(line) ? line : Fields();
}

Ref<Box> Maker::body(const Component& in, const Fields& all, Sheets how) {
  int controls = 0;
  // Counted first, because a form replaces the whole sheet and its heading: how.head has no effect
  // there.
  for (const Field* field : all) controls += field->free() && isControl(*field);
  if (controls > 1) return form(in, all, how.alone);
  const Ref<Sheet> sheet = put<Sheet>(in, "sheet");
  sheet->alone = how.alone;
  size_t headed = 0;
  if (how.head) {
    heading(*sheet, all);
    // Stays 0 if heading() found nothing, and then no rule is drawn below.
    headed = sheet->object().children().size();
  }
  bool ruled = false, apart = headed;  // apart: figures keep a little away from what they follow
  Ref<Flow> pictures;
  for (Field* field : all) {
    // A block is placed first. The next check asks free() again, so a field that was just placed
    // isn't handled twice.
    if (field->free() && field->isBlock()) one({.part = field->of, .in = sheet.get()}, *field).box->wish.before = 8;
    if (!field->free() || field->marks() || field->kind == Field::object || field->kind == Field::button || field->kind == Field::list)
      continue;
    const Fields line = pictured(all, *field);
    // Only a lone picture lets the open row go on. Picture, picture, text, picture gives a row of
    // two and, after the text, a row of one.
    if (field->kind != Field::picture || !line.empty()) pictures = nullptr;
    if (!line.empty()) {
      const Ref<Row> row = put<Row>(*sheet, field->words[0] + ".row");
      row->plain = true;
      // The row only shows its fields here, so it takes no presses.
      row->interactable = false;
      fillRow(*row, line, nullptr, 460);
      row->pad(0, 0, 0, 0);
      row->wish.h = 72;
      row->wish.before = 4;
      continue;
    }
    if (isControl(*field)) {
      const Ref<Flow> line = captionedLine(*sheet, *field, 52);
      line->wish.before = 12;
      control(*line, *field)->wish.grow = 1;
    } else if (field->kind == Field::bar) {
      const Ref<Slider> bar = widget<Slider>(*sheet, field);
      bar->wish.h = 24;
      bar->wish.before = 10;
    } else if (field->kind == Field::cells) {
      const Ref<Wrap> place = widget<Wrap>(*sheet, field);
      place->gapX = 12;
      place->gapY = 12;
      place->wish.before = 14;
    } else if (field->kind == Field::picture || field->kind == Field::cell) {  // pictures without words stand side by side
      if (!pictures) {
        pictures = putRow(*sheet, "pictures", 12);
        pictures->wish.before = 8;
      }
      if (field->kind == Field::cell) widget<Cell>(*pictures, field)->side = 72;
      else picture(*pictures, field, 56);
    } else if (field->kind == Field::part && !standsAbove(*field->of, *componentOf(*field->member))) {
      // A field that refers to a part above it draws nothing here; bindPart() points it to that
      // part.
      one({.part = field->of, .in = sheet.get()}, *field);
    } else if (field->kind == Field::copies) copies(*sheet, *field);
    else if (field->kind == Field::stars) widget<Stars>(*sheet, field);
    else if (field->kind == Field::text && field->as == "title")
      text(*sheet, field, strong(24, 32, brassLight))->wish.before = 14;  // a heading
    else if (field->kind == Field::text && (field->as == "note" || field->as == "letter" || field->as == "second")) {
      // Drawn once, before the first reading text below a heading. Without a heading, && stops
      // before the exchange.
      if (headed && !std::exchange(ruled, true)) {
        const Ref<Ground> rule = put<Ground>(*sheet, "rule");
        rule->kit = "rule";
        rule->wish.w = 320;
        rule->wish.h = 12;
        rule->wish.before = 12;
        rule->wish.across = .5f;
      }
      text(*sheet, field, theme::text(22, 30, ash), 0)->wish.before = 12;
      apart = true;
    } else if (field->kind == Field::text) {
      const Ref<Captioned> told = value(*sheet, *field, number(24, 40));
      told->spread = true;
      // exchange() uses up the gap: after a heading or a note the first figure gets 8, and the
      // figures that follow it get 0.
      told->wish.before = std::exchange(apart, false) ? 8 : 0;
    }
  }
  return sheet;
}

// --- popups

// "light: true" makes it a celebration: rays behind it, a large title, and the buttons below the frame.
void Maker::popup(FieldPart& part, Box& over) {
  const Ref<Ground> dim = hang(put<Ground>(over, "dim"), hangFull());
  const bool light = as<bool>(part.hint["light"]);
  dim->tint = dim->tint2 = Colour(0x070B0E, light ? .74f : .66f);
  dim->stops = true;
  // innerPopup() binds closing to the TouchEvents of the child named "dim", so it needs both the
  // name and this component.
  dim->object().add<TouchEvents>();
  const bool laid = part.hint.has("layout");
  // With a layout, laidPopup() places the fields, so none are collected here.
  const Fields all = laid ? Fields() : fieldsOf(part);
  const bool awards = std::ranges::any_of(all, [](const Field* field) { return field->kind == Field::cells; });
  Ref<Box> stand = &over;
  if (light) {
    stand = hang(putColumn(over, "stand", 28, .5f), hangAt(.5f, .5f, 0, 12));
    const Ref<Beams> beams = hang(put<Beams>(*stand, "light"), {{.5f, 0}, {.5f, 0}, {.5f, .5f}, 0, 24}, 1700, 1700);
    beams->wish.behind = true;
  }
  const Ref<Flow> frame = putColumn(*stand, "frame");
  // In a celebration the column of the stand places the frame, so it is hung in the middle only
  // without one.
  if (!light) hang(frame, hangAt(.5f, .5f));
  frame->ground = "frame";
  frame->pad(48, light ? 76 : 64, 48, light ? 44 : 32);
  frame->wish.w = awards ? 740 : 640;
  frame->wish.maxH = 648;
  const Ref<Ground> shadow = hang(put<Ground>(*frame, "shadow"), hangFull());
  shadow->kit = "shadow";
  shadow->alpha = .8f;
  shadow->wish.behind = true;
  if (laid) return laidPopup(part, *frame, light ? *stand : *frame, light);

  // The title is taken before the counts below, so the body doesn't tell it again.
  Field* const title = titleOf(part, all);
  ribbon(*frame, title ? title : first(all, Field::text, "title"), part.hint, light);
  Fields buttons, under;  // under: short lines below the buttons that their hints name
  while (Field* field = first(all, Field::button)) buttons.push_back(field);
  for (Field* field : all)
    if (field->free() && field->kind == Field::text && field->hint.has("under")) {
      // Taken now, or sentence() and body() could tell the line as well; answers() places it.
      field->used = true;
      under.push_back(field);
    }
  int controls = 0, values = 0;
  for (const Field* field : all) {
    controls += field->free() && isControl(*field);

    values += field->free() && field->kind == Field::text && (field->as == "value" || field->as == "cost" || field->as == "time");
  }
  // Brief means at most one control, no value, cost or time, and no list or part. A note with a
  // switch is brief; a text told as "cost" makes it a panel.
  const bool brief = controls <= 1 && !values && std::ranges::none_of(all, [](const Field* field) {
                       return field->free() && (field->kind == Field::list || field->kind == Field::part);
                     });
  if (brief) sentence(*frame, all, awards, light);
  if (Field* list = first(all, Field::list)) {
    frame->wish.w = 740;
    const Ref<Flow> place = putColumn(*frame, "place");
    place->wish.h = 420;
    // 644 is the frame's 740 without its padding of 48 on both sides.
    listOf(*place, *list, nullptr, as<bool>(part.hint["grid"]), 644);
  }
  // Looks at what the sentence and the list have left. After a note and awards alone nothing is
  // free, and no empty scroll is created.
  const bool more = std::ranges::any_of(
      all, [](const Field* field) { return field->free() && !field->marks() && (field->kind != Field::object || field->isBlock()); });
  if (more) {  // more than a sentence: told like a panel
    if (controls > 1) frame->wish.w = 740;
    const Ref<Scroll> scroll = put<Scroll>(*frame, "scroll");
    scroll->wish.grow = 1;
    // If sentence() has already spoken, what remains gets no heading.
    const Ref<Box> told = body(*scroll, all, {.head = !brief});
    // body() returns a sheet or a form. The frame has a ground and padding already, so either one
    // loses its own.
    if (const Ref<Sheet> sheet = cast<Sheet>(told)) {
      sheet->ground.clear();
      sheet->left = sheet->right = sheet->bottom = 0;
      sheet->top = 6;
    }
    if (const Ref<Flow> form = cast<Flow>(told)) {
      form->ground.clear();
      form->pad(0, 0, 0, 0);
      // Lifts the limit of 880 that form() sets for one column.
      form->wish.maxW = 1e6;
    }
  }
  answers(light ? *stand : *frame, std::move(buttons), under, light);
  leaders(all);
}

void Maker::ribbon(const Component& frame, Field* title, const Json& hint, bool light) {
  if (!title && !hint.has("title")) return;
  // A frame of 640 gives 440, or 354 in a celebration. The width is read now, so widening the
  // frame later doesn't change the ribbon.
  const float wide = std::clamp(frame.object().box->wish.w - (light ? 286 : 200), 320.f, 600.f);
  const Ref<Ground> ribbon = hang(put<Ground>(frame, "ribbon"), hangAt(.5f, 0, 0, light ? -14 : -22), wide, light ? 74 : 60);
  ribbon->kit = "ribbon";
  ribbon->wish.hang.pivot = {.5f, 0};
  const Look look = light ? theme::title(44, 52, vellum, 0x4A1010) : theme::title(32, 40, vellum, 0x4A1010);
  const Ref<Text> label = hang(text(*ribbon, title, look, 1, .5f), hangWide(0, 44, light ? 4 : 5, 44));
  // A hint equal to the name of the title's field only refers to that field; otherwise its words
  // are the text itself.
  if (!title || hint["title"] != title->name) label->text = as<std::string>(hint["title"]);
}

// What a popup says when it has no more to tell than that: in the middle, with what it gives and a switch.
void Maker::sentence(const Component& frame, const Fields& all, bool awards, bool light) {
  Ref<Flow> lines;
  while (Field* field = any(all, {"letter", "note", "second"})) {
    // Created with the first line, so a popup without reading text has no empty scroll.
    if (!lines) {
      const Ref<Scroll> scroll = put<Scroll>(frame, "said");
      scroll->wish.maxH = 361;  // the buttons always find their room
      lines = putColumn(*scroll, "lines");
    }
    Look look = theme::text(26, 38);
    look.even = true;
    const Ref<Text> label = text(*lines, field, look, 0, .5f);
    label->wish.maxW = awards ? 600 : 480;
    label->wish.across = .5f;
  }
  while (Field* cells = first(all, Field::cells)) {
    const Ref<Scroll> scroll = put<Scroll>(frame, cells->name + ".scroll");  // three rows, and of more the half of a fourth
    scroll->wish.before = light ? 0 : 20;
    // With gaps of 18 this suits cells 96 high: 3 * (96 + 18) + 48 = 390.
    scroll->wish.maxH = 390;
    const Ref<Wrap> place = widget<Wrap>(*scroll, cells);
    place->gapX = place->gapY = 18;
    place->along = .5f;
  }
  while (Field* field = first(all, Field::toggle)) {
    // control() returns a Toggle for this kind, so the cast holds. The lines below replace the
    // look it has in a panel.
    const Ref<Toggle> toggle = cast<Toggle>(control(frame, *field));
    toggle->slide = false;
    toggle->wish.before = 20;
    toggle->wish.across = .5f;
    // No caption stands beside the switch here, so the label shows it unless the file has a
    // "note".
    if (toggle->label->text.empty()) toggle->label->text = field->caption;
    toggle->label->look.colour = vellum;
  }
}

// A popup's buttons, the main one last: two large ones, or a menu of small ones. Each may have a line below it.
void Maker::answers(const Component& in, Fields buttons, const Fields& under, bool light) {
  // Stable, so buttons that are equal in main keep the order in which they were found.
  std::ranges::stable_sort(buttons, {}, &Field::main);
  // 5 buttons make a menu with rows of 3 and 2; 4 make two rows of 2.
  const bool menu = buttons.size() > 4;
  const Ref<Grid> grid = put<Grid>(in, "buttons");
  grid->gapX = menu ? 16 : 24;
  grid->gapY = 12;
  grid->spread = false;
  grid->most = menu ? 3 : 2;
  grid->wish.across = .5f;
  grid->wish.before = light ? 0 : 32;
  for (Field* field : buttons) {
    Ref<Box> place = grid;
    // If one button has a line below it, all of them get a column, so they are laid out alike.
    if (!under.empty()) place = putColumn(*grid, field->name + ".column", 4);
    // The file's "kind" wins. Otherwise only the last button is gold, and in a menu none is.
    const Ref<Button> made =
        button(*place, *field, as<std::string>(field->hint["kind"], field == buttons.back() && !menu ? "gold" : "plain"), menu);
    made->wish.minW = menu ? 170 : 200;
    // Equal to the minimum, so the buttons of a menu have one width whatever their captions.
    if (menu) made->wish.maxW = 170;
    for (Field* line : under)
      if (line->hint["under"] == field->name) text(*place, line, theme::text(20, 24, ash), 2, .5f)->wish.maxW = 260;
  }
  // innerPopup() looks for the name "close" to bind closing, so the name matters and not just the
  // caption.
  if (buttons.empty() && !light) putButton(*grid, "close", wordsTable()["close"]["text"].text(), "plain")->wish.minW = 200;
  // A line still without a widget names no button of this popup.
  for (Field* line : under)
    if (!line->made) text(in, line, outlined(theme::text(24, 32), 3), 1, .5f);  // below all
}
