// The places of a line-up, as the player sees and touches them.
#pragma once
#include "features/heroes/pieces.h"

namespace heroes {

// A slot of the siege car. It lies over its station, where the card stands as a figure; a turret's shows the card itself.
class PrefTowerCell : public Component {
 public:
  Ref<Cell> token;
  Ref<Text> txt_lv;
  Ref<Box> figure;  // where he stands
  Ref<SceneObject> objTipLvUp;
  int VoType = 1, index = 0;  // its kind of card, and its place among those slots
  Ref<User_pet> up;
  Callback<PrefTowerCell&> pressed;

  void SetData(const Ref<User_pet>& card);
  void PutOnOff(bool value);  // it would take the card that is chosen or carried, or has it
  void setCarried(bool carried);
  void BtnClick() { pressed(*this); }
  bool takes(const Base_pet& card) const;
  bool isOpen() const;
};

}  // namespace heroes
