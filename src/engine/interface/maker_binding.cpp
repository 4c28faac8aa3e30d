// Connects the created widgets with their classes: components, references, clicks, red dots and locks.
#include <algorithm>

#include "engine/interface/arrangements.h"
#include "engine/interface/maker_class.h"
#include "engine/interface/tree.h"
#include "engine/scene/template.h"

// Turns finished widgets into a working view in passes that depend on each other. Inner popups are
// built first, so their widgets exist for the later passes. Then each part gets an object and the
// component of its class, and dress() adds what the file asks for: tabs, dots, components and
// button labels. Only then does bindPart() write references into the class, because dress() may
// give a field its widget, and a member still without one gets a hidden widget. Row presses come
// last, since they are bound only where a button has no click yet.
void Maker::bind() {
  for (size_t i = 0; i < popups.size(); ++i) innerPopup(*popups[i]);
  for (const auto& part : parts) {
    if (!part->object) {  // the tree places its fields, but not the part itself
      const Ref<Box> lost = hang(put<Box>(*root, part->member ? std::string(part->member->name) : shortName(*part->type)), {});
      part->object = &lost->object();
    }
    // innerPopup() has already added the component of a popup, so it isn't added twice.
    if (!part->object->get(*part->type)) part->object->add(*part->type);
    Field& whole = extra(*part, shortName(*part->type), Field::none);  // for the file's options about the whole part
    whole.made = part->object;
    whole.hint = Json::members({});
    // A key that is also the name of a member belongs to that field, not to the whole part.
    for (const char* key : {"click", "dot", "add"})
      if (part->hint.has(key) && !part->type->member(key)) whole.hint.set(key, part->hint[key]);
  }
  for (const auto& part : parts)
    for (Field& field : part->fields) dress(field);
  // By index, because putDot() can ask for array items here, and a range loop over a deque breaks
  // when it grows.
  for (size_t i = 0; i < extras.size(); ++i) dress(extras[i]);
  for (const auto& part : parts) bindPart(*part);
  for (Field& field : extras)
    if (!field.member) bindField(field);
  for (const auto& part : parts) bindRow(*part);
}

// --- additions to widgets

void Maker::dress(Field& field) {
  if (!field.made || !field.made->box) return;
  const Json says = field.hint;
  if (const Ref<Tabs> tabs = says.has("tabs") || field.kind == Field::tabs ? field.made->get<Tabs>() : nullptr) dressTabs(field, *tabs);
  if (says["dot"].plain()) putDot(field, says["dot"].text());
  if (says["lock"].plain()) addComponent(field, "OpenFuncBtn", {{"btnFuncType", says["lock"]}});
  for (const auto& [name, values] : says["add"].members()) addComponent(field, name, values);
  if (const Ref<Button> button = says.has("label") ? field.made->get<Button>() : nullptr) {
    Field* label = resolve(*field.of, says["label"].text());
    if (label && label->kind == Field::text && button->label) {
      // The button's own label becomes the widget of the text field. Otherwise bindPart() would
      // find the field without a widget, and hide() would create a second, invisible one.
      label->made = &button->label->object();
      label->used = true;
    } else complain(*field.of, says["label"].text(), says["label"].text() + " can't be the label of " + field.name);
  }
}

// Adds a red dot. name: a node in the tree of red dots, such as "root/mail", or a field that code shows and hides.
void Maker::putDot(Field& on, const std::string& name) {
  // Tested first, so a name that begins with "root" is taken as a node and not looked up as a
  // field.
  if (name.starts_with("root")) return addComponent(on, "RedNodeController", {{"nodeName", name}});
  Field* dot = resolve(*on.of, name);
  // An array named as a whole gives the dot with the same index: the button at index 2 gets dot 2.
  // A widget outside an array has a negative index and gets dot 0.
  if (dot && dot->member && dot->member->kind->item && dot->index < 0) dot = &itemOf(*dot, size_t(std::max(on.index, 0)));
  if (!dot || !dot->member || dot->made) return complain(*on.of, name, name + " can't be the dot of " + on.name);
  const Ref<Badge> badge = dotOn(*on.made->box, dot->name);
  const Type* type = componentOf(*dot->member);
  dot->made = &badge->object();
  dot->used = true;
  // Here the class holds the badge itself, or the field is of kind news, so the dot is neither
  // tied to a picture nor hidden below.
  if (type->is(Described<Badge>::type) || dot->kind == Field::news) return;
  badge->news = true;
  if (type != Described<SceneObject>::type && type != Described<Box>::type) {  // the dot is visible whenever code shows this picture
    badge->leader = boxOf(*on.made->box, *dot, widgetFor(*dot));
    badge->leader->mark = true;
  }
  show(dot->made, false);
}

void Maker::addComponent(Field& on, const std::string& name, const Json& values) {
  const Type* type = Type::find(name);
  if (!type || !type->component) return complain(*on.of, name, "there is no component " + name);
  // A component that is already there is reused, so the file can also set values on one that the
  // maker created.
  const Ref<Component> there = on.made->get(*type);
  setValues(*on.of, there ? *there : *on.made->add(*type), values);
}

void Maker::setValues(const FieldPart& part, Component& component, const Json& values) {
  const Type& type = *Type::of(component);
  std::vector<Fault> faults;
  fill(type, type.from(&component), values, faults);
  for (const Fault& fault : faults) complain(part, fault.place, fault.text);
}

// --- references

void Maker::bindPart(FieldPart& part) {
  const Ref<Component> component = part.object->get(*part.type);
  void* const self = part.type->from(component.get());
  // As in bind(), "set" means the part itself only if the class has no member of that name.
  if (!part.type->member("set")) setValues(part, *component, part.hint["set"]);
  for (Field& field : part.fields) {
    // There is no reference to write here. bindField() returns at once if there is no widget, so a
    // button without a place is reported before.
    if (!field.member) {
      if (!field.made && field.kind == Field::button && !field.used) complain(part, field.name, path(field) + " has no place");
      bindField(field);
      continue;
    }
    const Kind& kind = *field.member->kind;
    if (kind.item) {
      bindItems(field, field.member->in(self));
      continue;
    }
    // Looked up only for a part field with neither a widget nor an inner part. bindField() would
    // create a hidden widget instead of finding the part.
    const FieldPart* meant =
        field.kind == Field::part && !field.made && !field.inner ? standsAbove(part, *componentOf(*field.member)) : nullptr;
    if (meant) point(kind, field.member->in(self), meant->object->get(*meant->type).get());
    else point(kind, field.member->in(self), bindField(field).get());
  }
}

void Maker::bindItems(Field& array, void* list) {
  const Kind& kind = *array.member->kind;
  const int count = array.placed ? as<int>(array.hint["count"]) : 0;
  // With a count of 3 this asks for item 2, the last one, before the items are bound.
  if (count) itemOf(array, size_t(count - 1));
  if (array.items.empty() && !array.placed)
    complain(*array.of, array.name, path(array) + " has no place: an array is named in a layout, with its count");
  // Reading an empty list clears the member. Then grow() adds one slot for each item, so the slots
  // follow the order of the items.
  kind.read(kind, list, Json::list());
  for (Field* item : array.items) point(*kind.item, kind.grow(list), bindField(*item).get());
}

// Returns the object that the field refers to.
Ref<Object> Maker::bindField(Field& field) {
  FieldPart& part = *field.of;
  if (!field.made && field.member) hide(field);
  // Only a field without a member can still lack a widget, since hide() has just given one to the
  // others.
  if (!field.made) return nullptr;
  const Type* target = field.member ? componentOf(*field.member) : nullptr;
  Ref<Component> component;
  // A SceneObject member refers to the object itself, and so does a field without a member. Other
  // classes need their component on it.
  if (target && target != Described<SceneObject>::type)
    component = field.made->get(*target) ? field.made->get(*target) : field.made->add(*target);

  const Ref<Box> box = field.made->box;
  for (const auto& [key, value] : field.hint["set"].members()) {
    // Each key goes to the component if its class has such a member, otherwise to the box, so one
    // "set" can reach both.
    const Ref<Component> has = component && Type::of(*component)->member(key) ? component : Ref<Component>(box);
    if (has) setValues(part, *has, Json::members({{key, value}}));
  }
  if (box && !box->leader && part.object->box && !field.made->below(*part.object)) box->leader = part.object->box;  // hidden with its part
  bindClick(field);
  return component ? Ref<Object>(component) : Ref<Object>(field.made);
}

// Creates a hidden widget for a field without a place, because code may use it.
void Maker::hide(Field& field) {
  if (field.inner) return void(field.made = field.inner->object);
  const bool laid = field.of->hint.has("layout"), meant = field.used || field.placed || !field.owner.empty();
  // Either test is enough to prevent the complaint: the field is used, placed or owned, or its
  // kind may go without a place.
  const bool harmless = (field.kind == Field::object && !field.isBlock()) || (field.marks() && field.kind != Field::news) ||
                        (field.kind == Field::part && !laid);
  if (!meant && !harmless)
    complain(*field.of, field.name, path(field) + " has no place" + (field.kind == Field::news ? ": say whose dot it is" : ""));
  const Ref<SceneObject> hidden = create(field.name, field.of->object, false);
  hidden->add(widgetFor(field));
  // optional keeps bindClick() from reporting a hidden button that has no operation.
  hidden->box->mark = field.optional = true;
  field.made = hidden;
}

// --- clicks

template <class W, class E>
static bool bindEvent(const SceneObject& on, E W::*event, Component* to, const Member& operation, const Any& with) {
  // The result says whether the object has a W, which lets bindClick() try one widget class after
  // another.
  const Ref<W> widget = on.get<W>();
  if (widget) kindOf<E>.bind(&(widget.get()->*event), to, operation, with);
  return bool(widget);
}

void Maker::bindClick(Field& field) {
  const Type& type = *field.of->type;
  const Json& named = field.hint["click"];
  if (named == "code" || field.hint["with"].isArray()) return;
  // The file's "click" wins over the operation that the field has from its class.
  const std::string name = named.plain() ? named.text() : field.click ? std::string(field.click->name) : "";
  if (name.empty()) {
    if (field.kind == Field::button && !field.optional && !field.inner) complain(*field.of, field.name, path(field) + " has no operation");
    return;
  }
  const bool valued = field.made->get<Toggle>() || field.made->get<Tabs>() || field.made->get<Slider>() || field.made->get<Dropdown>();
  Any with = field.hint["with"];
  const Member* operation = type.operation(name, with.given() || valued || field.index >= 0 ? 1 : 0);
  if (!operation) return complain(*field.of, name, shortName(type) + " has no operation " + name);
  // The button at index 2 of an array passes 2, but only to an operation that takes an argument.
  // For a toggle or slider it stays empty, as the event brings the value.
  if (!with.given() && !valued && operation->arguments && field.index >= 0) with = field.index;

  const SceneObject& on = *field.made;
  Component* const to = field.of->object->get(type).get();
  const auto binds = [&](auto event) { return bindEvent(on, event, to, *operation, with); };
  // The first class found on the object takes the operation and ends the search, so the order
  // decides for an object that has several.
  if (binds(&Toggle::onChanged) || binds(&Button::onClick) || binds(&Tabs::onChosen) || binds(&Slider::onChanged)) return;
  if (binds(&InputField::onEnd) || binds(&Dropdown::onChanged) || binds(&Cell::onClick) || binds(&Carousel::onChosen)) return;
  const Type* block = on.box ? Type::of(*on.box) : nullptr;
  for (const char* event : {"onChanged", "onClick"})  // other blocks have one of these events
    if (const Member* member = block ? block->member(event) : nullptr; member && member->kind && member->kind->bind)
      return member->kind->bind(member->in(block->from(on.box)), to, *type.operation(name, 1), with);
  field.made->getOrAdd<TouchEvents>();
  binds(&TouchEvents::onClick);
}

// Binds a press on the cell itself.
void Maker::bindRow(FieldPart& part) {
  const Ref<Button> row = part.object->get<Button>();
  // If bindClick() has already bound this button, the cell's own operation isn't bound as well,
  // and one press doesn't call two.
  const Member* operation = row && !row->onClick.count() ? ownClick(*part.type) : nullptr;
  if (operation) kindOf<Event<>>.bind(&row->onClick, part.object->get(*part.type).get(), *operation, {});
}

// Creates a popup that is a part of this view. Closing it calls the part's OnClickClose or similar. If there is none, the popup is hidden.
void Maker::innerPopup(Field& field) {
  FieldPart& part = partOf(field);
  const Ref<Box> over = hang(put<Box>(*root, field.name), hangFull());
  over->object().setActive(false);
  field.made = part.object = &over->object();
  popup(part, *over);
  const Ref<Component> component = part.object->add(*part.type);
  const Member* close = nullptr;
  // The first name that the class has as an operation without arguments wins.
  for (const char* name : {"OnClickClose", "onClickClose", "OnClose", "Close", "OnClickBack"})
    if (!close) close = part.type->operation(name, 0);
  Object* const to = close ? static_cast<Object*>(component.get()) : part.object.get();
  // Without such an operation, the target is the popup's object and the call becomes
  // setActive(false).
  const Any with = close ? Any() : Any(false);
  if (!close) close = Described<SceneObject>::type->operation("setActive", 1);
  kindOf<Event<const Touch&>>.bind(&part.object->child("dim")->get<TouchEvents>()->onClick, to, *close, with);
  // This includes the button that answers() adds under this name when a popup has no buttons.
  for (const Ref<Button>& button : part.object->allBelow<Button>())
    if (button->object().name == "close") kindOf<Event<>>.bind(&button->onClick, to, *close, with);
}
