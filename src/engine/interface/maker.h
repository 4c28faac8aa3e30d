// Screens from fields: reads what a class declares and how its view file lays it out, and makes a finished page, popup or cell by the
// rules of the look. What it makes is a hidden template; opening a view copies it. docs/views.md tells how a view file is written.
//
// What the file leaves open is told by the words of a name (content/words.yaml): the style of txt_Title, the caption of btn_Del, and that
// img_lock marks a row. btn_Del presses the operation that bears its words, Del or OnClickDel.
#pragma once
#include "engine/interface/blocks.h"

// kind in the hints: page (default), popup, part (a piece that others place), bare (nothing but its tree and what code puts there).
Ref<SceneObject> makeView(std::string_view name, const Type& type, const Json& hints, const Ref<SceneObject>& below);
// A row (high: 92 or 104) or, in a grid, a cell or tile, with its component.
Ref<SceneObject> makeCell(const Type& type, const Json& hints, bool grid, const Ref<SceneObject>& below);

struct Complaint {
  std::string about;  // the class whose file it concerns
  std::string word;   // what stands there, or should
  std::string text;
};
std::vector<Complaint> takeComplaints();  // unknown names and keys, fields without a place, buttons without an operation

// The file of a cell or part, when the view's own doesn't hold it under "parts". The packer puts it there.
extern Question<Json(const std::string& className)> fileOfClass;
extern Question<std::string(const Type& owner)> cellOfList;  // the class of its list's cells, when it tells
