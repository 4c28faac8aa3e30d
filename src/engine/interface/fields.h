// Finds out what a class's fields and operations mean to a player, from their types and the words of their names.
#pragma once
#include "engine/scene/scene.h"

// The table of words (content/words.yaml). A word can have: as (a text's role), text (what the player reads), symbol, picture, main (a
// button's weight), mark (the state that an object shows) and bar ("back": an operation with this word leaves the view). "same" lists
// synonyms, "kinds" the kind of field for each C++ type.
void useWords(const Json& table);
const Json& wordsTable();

struct FieldPart;

struct Field {
  enum Kind : uint8_t {
    none,
    text,
    button,
    picture,
    object,
    bar,
    toggle,
    input,
    pick,
    list,
    cells,
    cell,
    tabs,
    news,
    figure,
    stars,
    part,
    turn
  };
  std::string name;
  Kind kind = none;
  std::string as;  // a text's role: title, second, letter, note, time, value, cost, state, when; "coin"; "mark chosen", "mark done", …
  std::string caption, symbol;
  int main = 0;  // a button's weight: the heaviest is the main action
  std::vector<std::string> words;
  Json hint;                   // its options in the view file
  std::string owner;           // the button or switch whose label this is
  bool used = false;           // it has its place in the view
  bool placed = false;         // the view file says where it belongs, or that it is unseen
  bool optional = false;       // a button that needs no operation
  int index = -1;              // an item's index in its array; -1: not an item
  std::vector<Field*> items;   // an array's items
  FieldPart* inner = nullptr;  // a part's own fields, once they are read
  FieldPart* of = nullptr;
  const Member* member = nullptr;  // null: not a field of the class, such as the button for an operation
  const Member* click = nullptr;
  Ref<SceneObject> made;  // its widget

  bool marks() const { return as.starts_with("mark"); }
  bool free() const { return !used && !placed && owner.empty() && !(member && member->kind->item); }
  bool isBlock() const;  // a widget class that draws itself and isn't in the table of words
  bool told() const { return kind == text && owner.empty(); }
};

// One class with its fields: the view's controller, a part of it, or a cell.
struct FieldPart {
  const Type* type = nullptr;
  const Member* member = nullptr;  // the field that holds it
  FieldPart* above = nullptr;
  Ref<SceneObject> object;  // has the component of this class
  Json hint;                // its view file
  Json said;                // the file's options for each member
  std::vector<Field> fields;
};

std::vector<std::string> wordsOf(std::string_view name);  // "m_txtNewTime2" gives new, time and 2
std::string captionOf(std::vector<std::string> words, const std::vector<std::string>& without = {});  // verbs come first: "Apply all"
std::string shortName(const Type& type);                                                              // without its namespace
Field::Kind kindFor(const Type& type);
const Type* componentOf(const Member& member);  // the class of a component or scene object; null: the field holds something else

bool hasWidgets(const Type& type);         // has fields for a view to fill, besides those of its own widget class
const Member* ownClick(const Type& type);  // the operation for a press on the cell itself

void readFields(FieldPart& part, const std::vector<std::string>& without);
void understandOperation(Field& button, const Member& operation, const std::vector<std::string>& without);
