// A manor's yard: a place for each kind of defence, and the guards in front.
#pragma once
#include "features/manor/widgets.h"
#include "stage/persons/HeroModel.h"

namespace manor {

class ManorMilitaryHomeCell : public Component {
 public:
  int posType = 0;
  Ref<Image> goBuild;
  Ref<Text> txtName;
  Callback<int, Ref<User_homeland_defense>> cbClick;  // given the kind, and the defence there or null

  void SetData(const Ref<User_homeland_defense>& standing);
  void OnClick() { cbClick(posType, defence); }

 private:
  Ref<User_homeland_defense> defence;
};

class ManorYard : public Component {
 public:
  std::vector<Ref<ManorMilitaryHomeCell>> arrHomeCell;
  std::vector<Ref<HeroModel>> listHero;
  std::vector<int> positions;  // the phalanx cell of each hero in listHero
  void SetHome(const List<User_homeland_defense>& defences, const Callback<int, Ref<User_homeland_defense>>& pressed);
  void SetHero(const User_homeland_camp& camp);
};

class ManorMilitaryHomeInfo : public Component {
 public:
  Ref<Image> imgHead;
  Ref<Text> txtName, txtInfo;
  Ref<ManorBuilding_ProCell> line;
  void SetData(const User_homeland_defense& defence);
  void OnClickClose() { object().setActive(false); }
};

}  // namespace manor
