// How much an NPC likes the player: hearts that fill one after the other.
#pragma once
#include "engine/interface/widgets.h"

class NpcLike : public Component {
 public:
  std::vector<Ref<Slider>> sliderHeart;
  void SetContent(int npcId);
};
std::vector<float> heartsOf(int affection, const std::vector<int>& thresholds);
