// Any fighter on whom it sits keeps near the hero whom he follows.
#pragma once
#include "battle/units/aids.h"

class AidFollowPlayer : public Component, public KeepsNear {
 public:
  bool IsSummon = false;  // he stays with whom he was given
  void InitSummon(const Ref<Character>& character, bool isSummon);
  void onStart() override;
  void onUpdate() override;
};
