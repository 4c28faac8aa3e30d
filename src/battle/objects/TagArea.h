// A stage can be divided into areas. Objects in different areas don't aim at each other.
#pragma once
#include "engine/physics/collider.h"
#include "engine/scene/layers.h"

class TargetController;

// Marks a trigger volume as an area.
class TagArea : public Component {
 public:
  int area = 0;
  LayerMask layer;
  void onCreate() override;
};

// A child of a stage object. It notes the areas that the object is in.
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
    bool left = false;  // still counts until the next fixed step, as the object may come back before
  };
  Overlap* find(const Ref<TagArea>& volume);
  std::vector<Overlap> onTriggerList;
};
