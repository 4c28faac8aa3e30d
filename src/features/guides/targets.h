// Finds what guides point at. Scripts name a widget by a path; the table guide_target says which field of which view that is.
#pragma once
#include <functional>

#include "data/table.h"
#include "engine/scene/scene.h"

namespace guides {

struct Guide_target : Object {
  int id = 0;
  std::string path;
  std::string field;  // several are separated by "|": the first in sight counts
  static inline const Table<Guide_target> table{"guide_target"};
};

using Finder = std::function<Ref<SceneObject>()>;  // null: it isn't there yet

Ref<SceneObject> targetAt(const std::string& path);  // null: it isn't in sight
// Returns the first wanted cell of a list, and scrolls until it is in sight.
Ref<SceneObject> cellIn(const std::string& list, const std::function<bool(const SceneObject& cell)>& wanted = {});
Ref<SceneObject> heroCard(int pid);  // the hero's card in the roster

}  // namespace guides
