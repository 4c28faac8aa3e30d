#include "engine/interface/maker_class.h"

#include <algorithm>

using namespace theme;
using Strings = std::vector<std::string>;

std::vector<std::string> takeComplaints() { return std::exchange(Maker::complaints, {}); }

FieldPart* Maker::addPart(const Type& type, const Json& hint, FieldPart* above, const Field* holder) {
  auto made = std::make_unique<FieldPart>();
  FieldPart* part = made.get();
  part->type = &type, part->above = above, part->hint = hint;
  if (holder) part->member = holder->member, part->path = above->path + holder->name + "/";
  own = wordsOf(name);
  readFields(*part, own, complaints);
  parts.push_back(std::move(made));
  return part;
}

FieldPart* Maker::standsAbove(FieldPart& part, const Type& target) {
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
    if (field->free() && field->kind == kind && (as.empty() ? !field->marks() && field->as != "coin" : field->as == as))
      return field->used = true, field;
  return nullptr;
}

Field* Maker::any(const Fields& all, std::initializer_list<std::string_view> as) {
  for (const std::string_view each : as)
    if (Field* field = first(all, Field::text, each)) return field;
  return nullptr;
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
  const Type* own = field.member ? componentOf(*field.member) : nullptr;
  const Ref<Button> made =
      putButton(in, field.name, field.caption, std::move(kind), small, own && own->is(Described<Button>::type) ? own : nullptr);
  field.made = &made->object(), field.used = true;
  ownLabel(field, made->label);
  return made;
}

void Maker::ownLabel(const Field& owner, const Ref<Text>& label) {
  for (Field& field : owner.of->fields)
    if (field.owner == owner.name && field.kind == Field::text) field.made = &label->object(), field.used = true;
}

Ref<Image> Maker::picture(const Component& in, Field* field, float side) {
  const Ref<Image> made = widget<Image>(in, field, "picture");
  made->wish.w = made->wish.h = side;
  if (field) made->symbol = field->symbol;
  return made;
}

// --- components, references and clicks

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
      const Ref<Box> lost =
          hang(put<Box>(*root, part->path.empty() ? shortName(*part->type) : part->path.substr(0, part->path.size() - 1)), {});
      part->object = &lost->object();
    }
    if (!part->object->get(*part->type)) part->object->add(*part->type);
  }
  for (const auto& part : parts) bindPart(*part);
}

void Maker::bindPart(FieldPart& part) {
  const Ref<Component> component = part.object->get(*part.type);
  void* const self = part.type->from(component.get());
  for (Field& field : part.fields) {
    const Type* target = field.member ? componentOf(*field.member) : nullptr;
    if (const FieldPart* meant = field.kind == Field::part && !field.made ? standsAbove(part, *target) : nullptr) {
      point(*field.member->kind, field.member->in(self), meant->object->get(*meant->type).get());
      continue;
    }
    if (!field.made && field.member) hide(part, field);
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
    if (box && !box->leader && part.object->box && !field.made->below(*part.object))
      box->leader = part.object->box;  // it stands elsewhere, and hides with its part
    if (field.kind == Field::button && !field.click && field.used && field.hint["click"].isNull())
      complaints.push_back(shortName(*part.type) + "." + field.name + " has no operation");
    bindClick(field);
  }
  const Ref<Row> row = part.object->get<Row>();
  for (const char* click :
       {"OnClick", "onClick", "OnClickThis", "OnClickCell", "onClickCell", "OnClickItem"}) {  // the cell itself is pressed
    const Member* operation = row && !row->onClick.count() ? part.type->operation(click, 0) : nullptr;
    if (operation && !operation->arguments) kindOf<Event<>>.bind(&row->onClick, component.get(), *operation, {});
  }
}

void Maker::hide(const FieldPart& part, Field& field) {
  const Type* target = componentOf(*field.member);
  const Ref<SceneObject> hidden = create(field.name, part.object, false);
  field.made = hidden;
  if (const auto inner =
          std::ranges::find_if(parts, [&](const auto& each) { return each->member == field.member && each->above == &part; });
      inner != parts.end())
    field.made = (*inner)->object;
  else if (target == Described<SceneObject>::type) hidden->add<Box>();
  else hidden->add(*target);
  if (field.kind != Field::object && !field.marks() && field.kind != Field::part && field.owner.empty() && !field.used)
    complaints.push_back(shortName(*part.type) + "." + field.name + " has no place");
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

Ref<SceneObject> makeView(std::string_view name, const Type& type, const Json& hints, const Ref<SceneObject>& below) {
  return Maker(std::string(name), type, hints).view(below);
}
Ref<SceneObject> makeCell(const Type& type, const Json& hints, bool grid, const Ref<SceneObject>& below) {
  return Maker(shortName(type), type, hints).cell(grid, below);
}
