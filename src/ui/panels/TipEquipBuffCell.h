// One line with a bonus of a piece of equipment.
#pragma once
#include "engine/interface/blocks.h"

class TipEquipBuffCell : public Component {
 public:
  Ref<Image> icon;
  Ref<Text> buffText;
  void SetData(const std::string& iconName, std::string buff);
};
