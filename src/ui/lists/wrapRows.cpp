#include "ui/lists/wrapRows.h"

#include <algorithm>

// An invisible cell gets the texts of each row in turn, and is measured.
void wrapRows(const Ref<ListView>& list) {
  if (!list || !list->cell) return;
  const Ref<SceneObject> measure = instantiate(list->cell, &list->object());
  measure->name = "measure";
  measure->box->wish.hung = true;
  measure->box->alpha = 0;
  measure->box->blocksTouches = false;
  list->lengthOf = {list.get(), [list, measure](int index, float& length) {
                      if (list->at.w <= 0) return;
                      show(measure, true);
                      list->fill(measure, index);
                      length = std::max(length, measure->box->want(list->at.w).y);
                      show(measure, false);
                    }};
}
