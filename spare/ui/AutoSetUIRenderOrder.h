// Keeps effects and models inside a view in order: they take that of the nearest of its kind, or canvas, above them, and a little more.
#pragma once
#include "engine/scene/scene.h"

class AutoSetUIRenderOrder : public Component {
 public:
  bool overrideSorting = false;  // its own order counts
  int sortingOrder = 0, incrementSortingOrder = 0;
  int SortingOrder() const { return sortingOrder + incrementSortingOrder; }

  void UpdateSetting();
  void onEnable() override { parentChange = childChange = true; }
  void onParentChanged() override { parentChange = true; }
  void onChildrenChanged() override { childChange = true; }
  void onUpdate() override;

 private:
  void UpdateRootParent();
  void applyTo(const SceneObject& part) const;
  Ref<class Canvas> parentCanvas;
  Ref<AutoSetUIRenderOrder> parentAutoSetOrder;
  int realSortingOrder = -1;
  bool childChange = true, parentChange = true;
};
