// Screens from fields: reads what a class declares and what its short view file says, and lays out a finished page,
// popup or cell by the rules of the look. What it makes is a hidden template; opening a view copies it.
//
// A name's words tell what a field is: txt_Title a title, txt_Content a letter, img_lock a mark (content/words.yaml). btn_Del presses
// the operation that bears its words, Del or OnClickDel. Beside a list, the part called ...Detail or ...Info tells of the chosen row.
// What the names don't tell, content/views/NAME.yaml says: of the view itself its title and more, of a field or a part by its name:
//   text: its caption   symbol   as: the part it plays; none: left out   click: its operation   empty: of a list without rows
//   main: a button's weight: the heaviest is golden, and beside it those of 0 are small   kind: gold, plain or red
#pragma once
#include "engine/interface/blocks.h"

// kind in the hints: page (default), popup, part (a piece that others place), bare (nothing but what code puts there).
Ref<SceneObject> makeView(std::string_view name, const Type& type, const Json& hints, const Ref<SceneObject>& below);
// A row (high: 92 or 104) or, in a grid, a cell or tile, with its component.
Ref<SceneObject> makeCell(const Type& type, const Json& hints, bool grid, const Ref<SceneObject>& below);
std::vector<std::string> takeComplaints();  // names in view files that their classes don't have, buttons without an operation
