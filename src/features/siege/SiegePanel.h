// The base of all buildings' panels: name, picture, and the way into the fight.
#pragma once
#include "data/contests/siege.h"
#include "engine/interface/arrangements.h"
#include "ui/screens.h"

namespace siege {

class SiegePanel : public UIViewController<> {
 public:
  Ref<Text> txt_name, txt_info;
  Ref<Image> Img_house;
  Ref<MapBox> Img_bg;  // the battlefield

  void OnClickFormation();
  void OnClickGoFight();
  void GoFight();
  void OnFightWin();  // only for testers: no button leads to it

 protected:
  void showBuilding(const Ref<Base_siege>& building);
  virtual bool mayFight(bool tell) const;
  virtual void fightBegins() {}
  virtual void wonAtOnce(const Json&) {}
  Ref<Base_siege> base_siege;
};

}  // namespace siege
