// What the manor's screens spend: wood, stone, iron ore, jade and gold, and whose manor it is.
#pragma once
#include "engine/interface/widgets.h"

class Pill;
class MainTopManor : public Component {
 public:
  static inline Ref<MainTopManor> instance;
  Ref<Pill> goWood, goStone, goIronore, goCristal, goGold;
  Ref<Text> txtName;
  Ref<SceneObject> objName;
  void SetContent();
  void SetName(const std::string& name);  // nothing: at home
  void ShowHideItem(bool wood, bool stone, bool ironore, bool cristal, bool gold);
  void onCreate() override;
  void onDestroy() override { instance = nullptr; }
};
