// Creates one view or cell, and is deleted after that.
#pragma once
#include <deque>
#include <memory>

#include "engine/interface/fields.h"
#include "engine/interface/list.h"
#include "engine/interface/maker.h"

class Maker {
 public:
  Maker(std::string name, const Type& type, const Json& hints) : name(std::move(name)), file(hints) {
    controller = addPart(type, hints, nullptr, nullptr);
  }

  Ref<SceneObject> view(const Ref<SceneObject>& below);
  Ref<SceneObject> cell(bool grid, const Ref<SceneObject>& below);
  static inline std::vector<Complaint> complaints;  // since the last takeComplaints()

 private:
  using Strings = std::vector<std::string>;
  using Fields = std::vector<Field*>;

  // --- fields and their widgets
  FieldPart* addPart(const Type& type, const Json& hint, FieldPart* above, const Field* holder);
  static FieldPart* standsAbove(FieldPart& part, const Type& target);  // a field with the class of a part around it refers to that part
  static Field* first(const Fields& all, Field::Kind kind, std::string_view as = {});
  template <class T> Ref<T> widget(const Component& in, Field* field, std::string_view otherwise = "box") {
    const Type* own = field && field->member ? componentOf(*field->member) : nullptr;  // the field's class may be derived from T
    const Ref<T> made = own && own->is(Described<T>::type) ? cast<T>(create(field->name, &in.object())->add(*own))
                                                           : put<T>(in, field ? field->name : std::string(otherwise));
    if (field) {
      field->made = &made->object();
      field->used = true;
    }
    return made;
  }
  Ref<Text> text(const Component& in, Field* field, const Look& look, int lines = 1, float align = 0);
  Ref<Captioned> value(const Component& in, Field& field, const Look& look);
  Ref<Button> button(const Component& in, Field& field, std::string kind, bool small);
  static Ref<Symbol> makeRound(Button& button, std::string symbol, float size);
  bool leadsOut(const FieldPart& part, const Box& popup) const;
  static std::string kindInCell(const Field& field);                 // a button's kind in a cell: gold for "Collect", otherwise plain
  static void ownLabel(const Field& owner, const Ref<Text>& label);  // makes the class's text field for this button refer to its label
  Ref<Image> picture(const Component& in, Field* field, float side);
  Json fileOf(const Type& type);  // the class's file, or that of a base class
  void complain(const FieldPart& part, std::string word, std::string text);
  void checkKeys(const FieldPart& part, const Json& says);
  void checkFile(const FieldPart& part);
  static std::string path(const Field& field) { return shortName(*field.of->type) + "." + field.name; }
  static Fields ownFields(FieldPart& part);
  static int depthOf(const FieldPart& part) { return part.above ? depthOf(*part.above) + 1 : 0; }

  // --- connecting widgets with their classes
  void bind();
  void dress(Field& field);
  void dressTabs(Field& field, Tabs& tabs);
  void putDot(Field& on, const std::string& name);
  void addComponent(Field& on, const std::string& name, const Json& values);
  void setValues(const FieldPart& part, Component& component, const Json& values);
  void bindPart(FieldPart& part);
  void bindItems(Field& array, void* list);
  Ref<Object> bindField(Field& field);
  void hide(Field& field);
  void bindClick(Field& field);
  void bindRow(FieldPart& part);
  void innerPopup(Field& field);

  // --- the tree of a view file
  enum class Way { row, column, over, loose };
  struct Spot {  // where a node is, which affects how it looks
    FieldPart* part = nullptr;
    Box* in = nullptr;
    Way way = Way::column;
    float align = 0;
    bool first = false;                              // the first of its siblings
    bool top = false, left = false, bottom = false;  // at that edge of a page's content
    bool onPicture = false, onPaper = false, inCell = false, inPopup = false;
    bool pressable = false;            // a box around it takes presses
    bool large = false, gold = false;  // for buttons
  };
  struct Shape {  // the created box, and how much room it wants
    Ref<Box> box = {};
    bool tall = false, wide = false;  // takes all the height or width that is left
    bool stretches = false;           // as wide as its column
    bool holds = false, panel = false, letter = false;
    bool sized = false;  // "size" is its width and height
  };
  Field& extra(FieldPart& part, std::string name, Field::Kind kind);  // adds a field that the class doesn't have
  Field& itemOf(Field& array, size_t index);
  Field* resolve(FieldPart& part, const std::string& path);
  FieldPart& partOf(Field& field);
  bool isPart(const Field& field);
  bool isPopup(const Field& field);
  bool hasLayout(const Field& field);
  Shape node(const Spot& spot, const Json& written);
  Shape items(const Spot& spot, Field& array);
  Shape one(const Spot& spot, Field& field);
  static void fit(const Spot& spot, Shape& made, const Json& says);
  template <class T> Ref<T> holder(const Component& in, Field& field);
  Shape children(Spot spot, Box& in, Way way, const Json& all);
  Shape group(Spot spot, Field& field);
  Shape flow(Spot spot, Flow& box, const std::string& word, const Json& says);
  Shape scroll(Spot spot, Field& field);
  Shape nested(Spot spot, Field& field);
  Shape content(Spot spot, FieldPart& part, Flow& box, const std::string& look);
  void cellContent(FieldPart& part, Row& row, bool grid);
  Shape wholeTree(Spot spot, Flow& in);
  std::vector<Ref<Box>> line(Spot spot, Box& in, std::span<const Json> all, bool gold);
  std::vector<Ref<Box>> lift(Box& onto);
  Fields leftOver(FieldPart& part);
  void laidWall(Wall& wall);
  void laidPage();
  void laidPopup(FieldPart& part, Flow& frame, Box& below, bool light);

  // --- leaves of the tree
  static const Type& widgetFor(const Field& field);
  Ref<Box> boxOf(const Component& in, Field& field, const Type& wanted);
  Shape leaf(const Spot& spot, Field& field);
  Shape textLeaf(const Spot& spot, Field& field, const Type& type);
  Shape buttonLeaf(const Spot& spot, Field& field, const Type& type);
  Shape controlLeaf(const Spot& spot, Field& field, const Type& type);
  Shape blockLeaf(const Spot& spot, Field& field, const Type& type);
  Shape listLeaf(const Spot& spot, Field& field);
  Shape tabsLeaf(const Spot& spot, Field& field);
  const Type* cellTypeOf(const Field& list);
  void cellsOf(ListView& list, Field& field, bool grid);

  void marks(const Fields& all, Row& row, Flow* line = nullptr);

  // --- whole views
  void page();
  static bool isGrid(const FieldPart& part);
  Field* titleOf(FieldPart& part, const Fields& all);
  void popup(FieldPart& part, Box& over);
  void ribbon(const Component& frame, Field* title, const Json& hint, bool light);
  void answers(const Component& in, Fields buttons, bool light);
  void bar(const Fields& all);
  Wall& emptyWall();
  void fillWall(Wall& wall, const Fields& right, const Fields& small, const Fields& totals, const Fields& all);

  std::string name;
  Json file;                                        // the view file, with the files of its cells and parts by class name
  std::deque<Field> extras;                         // items of arrays, and fields that only the file has
  Fields popups;                                    // parts that are popups over the view
  bool hasWall = false;                             // this creates a page, or a part for a page: boxes can go to the wall
  std::vector<std::pair<Field*, Ref<Box>>> lifted;  // fields for the wall, and the boxes where the file has them
  FieldPart* controller = nullptr;
  std::vector<std::unique_ptr<FieldPart>> parts;
  Ref<Box> root;
  Strings own;  // words of the view's name, left out of its captions
};
