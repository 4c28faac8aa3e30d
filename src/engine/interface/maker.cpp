/*
 * Builds the widgets of a view or cell from a class and its view file. makeView() and makeCell()
 * each use a Maker for a single call. addPart() reads a class's fields and checks its file, and
 * the building methods then take fields one after another, marking them as used so that none is
 * shown twice. Binding comes last, when the widgets exist. Mistakes in view files don't stop the
 * work: they gather in a list shared by all Makers until takeComplaints() empties it.
 */
#include "engine/interface/maker_class.h"

#include <algorithm>

#include "engine/interface/arrangements.h"
#include "engine/interface/screen.h"
#include "engine/interface/tree.h"

using namespace theme;
using Strings = std::vector<std::string>;

Question<Json(const std::string&)> fileOfClass;
Question<std::string(const Type&)> cellOfList;

std::vector<Complaint> takeComplaints() { return std::exchange(Maker::complaints, {}); }

void Maker::complain(const FieldPart& part, std::string word, std::string text) {
  if (std::ranges::find(complaints, text, &Complaint::text) == complaints.end())  // once for all items of an array
    complaints.push_back({shortName(*part.type), std::move(word), std::move(text)});
}

void Maker::checkKeys(const FieldPart& part, const Json& says) {
  // A key's value is checked only if the key itself is known, so one mistake gives one complaint.
  for (const auto& [key, value] : says.members())
    if (!isNodeKey(key)) complain(part, key, "nothing in a view file is called " + key);
    else if (!mayBe(key, value)) complain(part, key + ": " + value.text(), key + " can't be " + value.text());
}

void Maker::checkFile(const FieldPart& part) {
  const auto lacks = [&](const std::string& name) { complain(part, name, shortName(*part.type) + " has no " + name); };
  for (const auto& [key, says] : part.hint.members()) {
    // Only an entry with options of its own counts as one for a member. A plain value under a
    // member's name goes on to the test for unknown keys.
    const Member* member = says.isObject() ? part.type->member(key) : nullptr;
    const Type* target = member ? componentOf(*member) : nullptr;
    // The entry of a part is a view file in itself. addPart() merges it into the part's hint and
    // has it checked against the part's own class.
    if (member && key != "layout" && !(target && kindFor(*target) == Field::part)) checkKeys(part, says);
    // "code" is accepted without an operation of that name.
    if (member && says["click"].plain() && says["click"] != "code" && !part.type->operation(says["click"].text(), 0))
      complain(part, says["click"].text(), shortName(*part.type) + " has no operation " + says["click"].text());
    // Keys of a node are allowed at the top of a file only for a part that sits in a field. An
    // entry with options may also be named after a class.
    if (!member && !isFileKey(key) && !(part.member && isNodeKey(key)) && !(says.isObject() && Type::find(key))) lacks(key);
  }
  for (const Json& name : part.hint["unseen"].items())
    if (!part.type->member(name.text())) lacks(name.text());
}

Json Maker::fileOf(const Type& type) {
  // The nearest class with a file wins, and a class without one takes that of its base. For each
  // class, the entry under "parts" comes first, then one at the top of this file, then the class's
  // own file.
  for (const Type* at = &type; at && at != Described<Box>::type; at = *at->base) {
    const std::string called = shortName(*at);
    // If the view has a member with the class's name, the entry at the top holds that member's
    // options, so it isn't taken for the class.
    for (const Json& found : {file["parts"][called], parts.front()->type->member(called) ? Json() : file[called]})
      if (found.isObject()) return found;
    if (const Json own = fileOfClass(called); own.isObject()) return own;
  }
  return {};
}

FieldPart* Maker::addPart(const Type& type, const Json& hint, FieldPart* above, const Field* holder) {
  // Parts are held by pointer, so their addresses stay the same when the list grows. Fields and
  // inner parts keep such addresses.
  FieldPart* part = parts.emplace_back(std::make_unique<FieldPart>()).get();
  part->type = &type;
  part->above = above;
  part->hint = above ? merged(fileOf(type), hint) : hint;
  // Must be set before checkFile(), which allows more keys for a part held by a field.
  if (holder) part->member = holder->member;
  // The words of the view's name are left out of captions: in a view named "Shop", a button
  // "btnShopSort" is captioned "Sort" unless the table says otherwise.
  own = wordsOf(name);
  readFields(*part, own);
  checkFile(*part);
  return part;
}

// The pointers lead into the part's vector, so no field may be added to it while they are in use.
Maker::Fields Maker::ownFields(FieldPart& part) {
  Fields all;
  for (Field& field : part.fields) all.push_back(&field);
  return all;
}

// Returns the field that the file names as the title. If it names none, returns the first text with the role "title".
Field* Maker::titleOf(FieldPart& part, const Fields& all) {
  // first() marks the title as used, but a title named by the file is returned unmarked. If the
  // named field is missing or isn't a text, there is no title, and no other text takes its place.
  if (!part.hint["title"].plain()) return first(all, Field::text, "title");
  const auto named = std::ranges::find(part.fields, part.hint["title"].text(), &Field::name);
  return named != part.fields.end() && named->kind == Field::text ? &*named : nullptr;
}

FieldPart* Maker::standsAbove(FieldPart& part, const Type& target) {
  // The search begins with the part itself, so its own class counts as well.
  for (FieldPart* at = &part; at; at = at->above)
    if (at->type->is(&target)) return at;
  return nullptr;
}

Field* Maker::first(const Fields& all, Field::Kind kind, std::string_view as) {
  for (Field* field : all)
    if (field->free() && field->kind == kind && (as.empty() ? !field->marks() && field->as != "coin" : field->as == as)) {
      field->used = true;
      return field;
    }
  return nullptr;
}

Ref<Text> Maker::text(const Component& in, Field* field, const Look& look, int lines, float align) {
  const Ref<Text> made = widget<Text>(in, field, "text");
  made->look = look;
  made->lines = lines;
  made->align = align;
  return made;
}

Ref<Captioned> Maker::value(const Component& in, Field& field, const Look& look) {
  const Ref<Captioned> made = widget<Captioned>(in, &field);
  made->caption = field.caption;
  made->look = look;
  if (field.as == "time") made->look.colour = brassLight;
  return made;
}

Ref<Button> Maker::button(const Component& in, Field& field, std::string kind, bool small) {
  // If the field's class is derived from Button, the widget is made from that class. A button made
  // for an operation has no member and so no class of its own.
  const Type* own = field.member ? componentOf(*field.member) : nullptr;
  const Ref<Button> made =
      putButton(in, field.name, field.caption, std::move(kind), small, own && own->is(Described<Button>::type) ? own : nullptr);
  // putButton() gets just the name and caption, not the field, so the field is tied to its widget
  // here.
  field.made = &made->object();
  field.used = true;
  ownLabel(field, made->label);
  return made;
}

std::string Maker::kindInCell(const Field& field) { return field.caption == wordsTable()["get"]["text"].text() ? "gold" : "plain"; }

void Maker::ownLabel(const Field& owner, const Ref<Text>& label) {
  // Texts that findLabels() gave to this button share the button's own label. Marking them as used
  // keeps them from appearing a second time as separate texts.
  for (Field& field : owner.of->fields)
    if (field.owner == owner.name && field.kind == Field::text) {
      field.made = &label->object();
      field.used = true;
    }
}

Ref<Image> Maker::picture(const Component& in, Field* field, float side) {
  const Ref<Image> made = widget<Image>(in, field, "picture");
  made->wish.w = made->wish.h = side;
  if (field) made->symbol = field->symbol;
  return made;
}

// --- views and cells

Ref<SceneObject> Maker::view(const Ref<SceneObject>& below) {
  // Set before cell() is called, which clears it again once the content is built.
  hasWall = controller->hint["kind"] == "part";
  if (hasWall || controller->hint["kind"] == "cell") return cell(false, below);
  const Ref<SceneObject> object = create(name, below, false);
  root = hang(object->add<Box>(), hangFull());
  controller->object = object;
  const Json& kind = controller->hint["kind"];
  if (kind == "popup") popup(*controller, *root);
  else if (kind == "bare" && controller->hint.has("layout")) {
    // A bare view with a layout gets a column with margins, and its node fills the height unless
    // it wishes for one. Without a layout, a bare view is left with just the root box.
    const Ref<Flow> all = hang(putColumn(*root, "content"), hangFull(screen.side, 16, screen.side, 16));
    all->shares = true;
    if (const Shape made = node({.part = controller, .in = all.get(), .onPicture = true}, controller->hint["layout"]); made.box)
      made.box->wish.grow = !made.box->wish.h;
  } else if (kind != "bare") page();
  bind();
  return object;
}

Ref<SceneObject> Maker::cell(bool grid, const Ref<SceneObject>& below) {
  const Ref<SceneObject> object = create(name, below, false);
  const Type& type = *controller->type;
  const Json& hint = controller->hint;
  // A part with no look and no click of its own needs nothing that reacts to a press, so it gets a
  // plain Flow instead of a Row.
  const bool piece = hint["kind"] == "part" && !hint.has("look") && !hint.has("click") && !ownClick(type);
  // A class that is itself a Flow becomes the box directly, so there is no second box around it.
  const Ref<Flow> box = cast<Flow>(object->add(type.is(Described<Flow>::type) ? type
                                               : piece                        ? *Described<Flow>::type
                                                                              : *Described<Row>::type));
  const Ref<Row> row = cast<Row>(box);
  root = box;
  controller->object = object;
  // cellContent() needs a Row. A part, or a class whose Flow isn't one, is filled by content()
  // instead.
  if (hint["kind"] == "part" || !row) content({}, *controller, *box, as<std::string>(hint["look"], "plain"));
  else cellContent(*controller, *row, grid);
  // `lifted` is looked at only after the content was built, and its row follows that content.
  if (!lifted.empty()) {
    const Ref<Flow> foot = putRow(*box, "foot", 16);
    foot->along = 1;
    foot->wish.before = 12;
    object->add<WallShare>()->shared = lift(*foot);
  }
  hasWall = false;
  bind();
  return object;
}

Ref<SceneObject> makeView(std::string_view name, const Type& type, const Json& hints, const Ref<SceneObject>& below) {
  return Maker(std::string(name), type, hints).view(below);
}
Ref<SceneObject> makeCell(const Type& type, const Json& hints, bool grid, const Ref<SceneObject>& below) {
  // A cell has no name of its own, so it takes that of its class, whose words are then left out of
  // its captions.
  return Maker(shortName(type), type, hints).cell(grid, below);
}
