// How a view is made: one object for each, gone when the view is there.
#pragma once
#include <memory>

#include "engine/interface/fields.h"
#include "engine/interface/list.h"
#include "engine/interface/maker.h"

class Maker {
 public:
  Maker(std::string name, const Type& type, const Json& hints) : name(std::move(name)) {
    controller = addPart(type, hints, nullptr, nullptr);
  }

  Ref<SceneObject> view(const Ref<SceneObject>& below);
  Ref<SceneObject> cell(bool grid, const Ref<SceneObject>& below);
  static inline std::vector<std::string> complaints;  // since they were last taken

 private:
  using Strings = std::vector<std::string>;
  using Fields = std::vector<Field*>;

  // --- fields and their widgets
  FieldPart* addPart(const Type& type, const Json& hint, FieldPart* above, const Field* holder);
  static FieldPart* standsAbove(FieldPart& part, const Type& target);  // a class that stands there means that one, not a second of its kind
  static Field* first(const Fields& all, Field::Kind kind, std::string_view as = {});
  static Field* any(const Fields& all, std::initializer_list<std::string_view> as);
  Fields fieldsOf(FieldPart& part);  // with those of the parts in it
  template <class T> Ref<T> widget(const Component& in, Field* field, std::string_view otherwise = "box") {
    const Type* own = field && field->member ? componentOf(*field->member) : nullptr;  // a class of its own may be such a widget too
    const Ref<T> made = own && own->is(Described<T>::type) ? cast<T>(create(field->name, &in.object())->add(*own))
                                                           : put<T>(in, field ? field->name : std::string(otherwise));
    if (field) field->made = &made->object(), field->used = true;
    return made;
  }
  Ref<Text> text(const Component& in, Field* field, const Look& look, int lines = 1, float align = 0);
  Ref<Captioned> value(const Component& in, Field& field, const Look& look);
  Ref<Button> button(const Component& in, Field& field, std::string kind, bool small);
  static void ownLabel(const Field& owner, const Ref<Text>& label);  // the text that its class has for it
  Ref<Image> picture(const Component& in, Field* field, float side);
  Ref<Box> control(const Component& in, Field& field);
  void bind();
  void bindPart(FieldPart& part);
  void hide(const FieldPart& part, Field& field);  // what has no place, but code may rely on it
  void bindClick(Field& field);

  // --- blocks
  void marks(const Fields& all, Row& row);
  void fillRow(Row& row, const Fields& all, const Fields* beside, float wide);
  void fillTile(Row& row, const Fields& all);
  void fillLine(Flow& line, const Fields& all);
  Ref<Box> letter(const Component& in, const Fields& all, float tall);
  Ref<Box> body(const Component& in, const Fields& all, bool head, bool alone);
  void heading(const Component& in, const Fields& all);
  static Fields pictured(const Fields& all, const Field& field);
  Ref<Box> form(const Component& in, const Fields& all, bool alone);
  void copies(const Component& in, Field& field);

  // --- whole views
  void page();
  void sortParts(Fields& all, bool list, std::vector<FieldPart*>& details, Fields& popups);
  void figure(const Component& in, Field& field, const Fields& turns);
  void detail(const Component& in, FieldPart& part, const Fields& fields, float tall);
  void story(const Component& content, const Fields& all, bool besideFigure);
  void popup(FieldPart& part, Box& over);
  void ribbon(const Component& frame, Field* title, const Json& hint, bool light);
  void sentence(const Component& frame, const Fields& all, bool awards, bool light);
  void answers(const Component& in, Fields buttons, const Fields& under, bool light);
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
