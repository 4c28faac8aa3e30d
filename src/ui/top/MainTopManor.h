// The goods in the bar of the manor's page: wood, stone, iron ore, jade and gold.
#pragma once
#include "engine/scene/scene.h"

class MainTopManor : public Component {
 public:
  void ShowHideItem(bool wood, bool stone, bool ironore, bool cristal, bool gold);
};
