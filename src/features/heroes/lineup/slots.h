// The slots of a line-up, as the player sees and touches them.
#pragma once
#include "features/heroes/pieces.h"

namespace heroes {

// A slot of the wagon. It covers its station, where the card's figure is. A turret's slot shows the card itself.
class PrefTowerCell : public Component {
 public:
  Ref<Cell> token;
  Ref<Text> txt_lv;
  Ref<Box> figure;  // the area of the card's figure
  Ref<SceneObject> objTipLvUp;
  int VoType = 1, index = 0;  // kind of card; index among the slots of that kind
  Ref<User_pet> up;
  Callback<PrefTowerCell&> pressed;

  void SetData(const Ref<User_pet>& card);
  void PutOnOff(bool value);  // true: sparkles, as the chosen or dragged card fits into it or is in it
  void setCarried(bool carried);
  void BtnClick() { pressed(*this); }
  bool takes(const Base_pet& card) const;
  bool isOpen() const;
};

}  // namespace heroes
