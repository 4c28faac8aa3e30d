// A stage can be divided into areas. Who stands in one doesn't aim at who stands in another.
#pragma once
#include "engine/physics/collider.h"
#include "engine/scene/layers.h"

class TargetController;

// On a trigger volume.
class TagArea : public Component {
 public:
  int area = 0;
  LayerMask layer;
  void onCreate() override;
};

// Below a stage object: keeps its areas equal to those that it overlaps.
class TagMarkTrigger : public Component, public ContactListener {
 public:
  Ref<TargetController> tagControl;
  void AddTagArea(int area);
  void RemoveTagArea(int area);
  void RemoveAllTagArea();

  void onCreate() override;
  void onFixed() override;
  void onDisable() override { RemoveAllTagArea(); }
  void onTriggerEnter(const Contact& contact) override;
  void onTriggerExit(const Contact& contact) override;

 private:
  struct Overlap {
    Ref<TagArea> volume;
    int area;
    bool left = false;  // it counts until the next fixed step, and he may come back before
  };
  Overlap* find(const Ref<TagArea>& volume);
  std::vector<Overlap> onTriggerList;
};
