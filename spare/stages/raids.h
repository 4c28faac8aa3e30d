// What an older sweep window was made of: the heroes' experience, the line of one fight, and the price of going on.
#pragma once
#include "data/heroes/User_pet.h"
#include "ui/screens.h"

namespace story {

class RaidsHeroCell : public Component {
 public:
  Ref<CommonCell> cell;
  Ref<Image> imgCareer;
  Ref<SceneObject> exp;
  Ref<Text> txtAddExp;
  void SetOldData(const Ref<User_pet>& hero);
  void UpdateUI(const std::vector<std::string>& entries);  // of a sweep: "pexp_1003:40" is his
  void TxtAnimEnd() { show(txtAddExp, false); }

 private:
  Ref<User_pet> old_up;
};

class RaidsHeroExp : public Component {
 public:
  Ref<RaidsHeroCell> heroIconCellRes;
  Ref<SceneObject> expTeam;
  std::vector<Ref<RaidsHeroCell>> listCell;
  void onStart() override;
  void UpdatUI(const std::vector<std::string>& awards);
};

class RaidsInfoCell : public Component {
 public:
  Ref<Text> numText, txtMoney;
  Ref<CellItemList> listCell;
  void Show(int index, const std::string& award);
};

struct RaidsTipVO : Object {
  std::vector<std::string> info;
  std::vector<int> money;  // rubies, for each of them
  Callback<> cb;
  static void Show(const Ref<SceneObject>& parent, const Ref<RaidsTipVO>& steps);  // without steps there is nothing to ask
};

}  // namespace story
