// The loading screen of a duel: both players' wagons face each other with their crews.
#pragma once
#include "assets/LoadProgressUI.h"

struct Challenger;

class LoadProgressUI_1V1 : public LoadProgressUI {
 public:
  static Ref<LoadProgressUI_1V1> Show(const Challenger& opponent, bool showRank);
  void SetData(const Challenger& opponent, bool showRank);
  void SetEnemyInfo(const Challenger& opponent);

  Ref<Text> txtRankMy, txtRankOp, txtNameMy, txtNameOp;
  Ref<SceneObject> parentModel, parentModel2;
  Ref<Image> imgCountryMy, imgCountryOp;

 private:
  void Enter();
  std::string rankText(int rank) const;
  bool isShowRank = false;
  Ref<SceneObject> carEnemyOBJ;
};
