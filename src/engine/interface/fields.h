// What a class's fields and operations mean to a player, told by their types and by the words of their names.
#pragma once
#include "engine/scene/scene.h"

// The table of words. For each word: as (the part a text plays), text (how the player reads it), symbol, main (a button's
// weight), mark (what an object shows and hides), picture; beside them "same" (synonyms) and "kinds" (what a type makes).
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
  std::string as;  // of a text: title, second, letter, note, time, value, cost, state, when; "coin"; "mark chosen", "mark done", …
  std::string caption, symbol;
  int main = 0;  // a button's weight: the heaviest is the main action
  std::vector<std::string> words;
  Json hint;                   // what the view's file says of it
  std::string owner;           // the button or switch whose label this is
  bool used = false;           // it has its place
  bool placed = false;         // the view's file gives it one
  bool optional = false;       // a button that may do without an operation
  int index = -1;              // in its array
  std::vector<Field*> items;   // of an array
  FieldPart* inner = nullptr;  // of a part, once it is read
  FieldPart* of = nullptr;
  const Member* member = nullptr;  // null for a button that only an operation asks for
  const Member* click = nullptr;
  Ref<SceneObject> made;  // its widget

  bool marks() const { return as.starts_with("mark"); }
  bool free() const { return !used && !placed && owner.empty() && !(member && member->kind->item); }
  bool isBlock() const;  // a widget that draws itself and that no word knows of
  bool told() const { return kind == text && owner.empty(); }
};

// One class with its fields: the view's controller, a part of it, or a cell.
struct FieldPart {
  const Type* type = nullptr;
  const Member* member = nullptr;  // the field that holds it
  FieldPart* above = nullptr;
  Ref<SceneObject> object;  // where its component stands
  Json hint;                // its file
  Json said;                // what that says of each member
  std::vector<Field> fields;
};

std::vector<std::string> wordsOf(std::string_view name);                                              // "m_txtNewTime2": new, time, 2
std::string captionOf(std::vector<std::string> words, const std::vector<std::string>& without = {});  // verbs first: "Apply all"
std::string shortName(const Type& type);                                                              // without its namespace
Field::Kind kindFor(const Type& type);
const Type* componentOf(const Member& member);  // what a field refers to, when it can stand in a scene

bool hasWidgets(const Type& type);         // fields that a view fills, beyond those of the widget that it is
const Member* ownClick(const Type& type);  // the operation for a press on the cell itself

void readFields(FieldPart& part, const std::vector<std::string>& without);
void understandOperation(Field& button, const Member& operation, const std::vector<std::string>& without);
