// Creates pages, popups and cells from the fields of a class and its view file (docs/views.md). The result is a hidden template, which is
// copied when the view opens.
//
// The words in a field's name decide what the file leaves open (content/words.yaml): the style of txt_Title, the caption of btn_Del, and
// that img_lock marks a locked row. btn_Del calls OnClickDel.
#pragma once
#include "engine/interface/blocks.h"

// hints: the view file. Its kind is page (default), popup, cell, part (a piece for other views) or bare (only its own tree and what code
// adds).
Ref<SceneObject> makeView(std::string_view name, const Type& type, const Json& hints, const Ref<SceneObject>& below);
// Creates the template of a list's cells. grid: tiles instead of rows.
Ref<SceneObject> makeCell(const Type& type, const Json& hints, bool grid, const Ref<SceneObject>& below);

struct Complaint {
  std::string about;  // the class whose file it concerns
  std::string word;   // the wrong or missing word
  std::string text;
};
std::vector<Complaint> takeComplaints();  // unknown names and keys, fields without a place, buttons without an operation

// Returns the view file of a cell or part. Packed views don't need this: they contain the files of their cells and parts.
extern Question<Json(const std::string& className)> fileOfClass;
extern Question<std::string(const Type& owner)> cellOfList;  // the class of the cells in the owner's list; empty: unknown
