// Screens from fields: reads what a class declares and what its short view file says, and lays out a finished page,
// popup or cell by the rules of the look. What it makes is a hidden template; opening a view copies it.
#pragma once
#include "engine/interface/blocks.h"

// kind in the hints: page (default), popup, part (a piece that others place), bare (nothing but what code puts there).
Ref<SceneObject> makeView(std::string_view name, const Type& type, const Json& hints, const Ref<SceneObject>& below);
// A row (high: 92 or 104) or, in a grid, a cell or tile, with its component.
Ref<SceneObject> makeCell(const Type& type, const Json& hints, bool grid, const Ref<SceneObject>& below);
std::vector<std::string> takeComplaints();  // names in view files that their classes don't have, buttons without an operation
