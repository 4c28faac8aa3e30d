// Experience bars that fill level by level. Only the bar of enchanting draws itself; the owners of the others draw them in callbacks.
#pragma once
#include "data/equipment/EquipPort.h"
#include "ui/screens.h"

namespace equipment {

// A bar that moves by a tenth of a level in each frame.
class EquipExpProg : public Component {
 public:
  Callback<int> OnLevelUp;  // the owner then sets _curExpTotal for the new level
  Callback<> OnLevelComplete;
  Callback<int, int, int> OnProgress;  // level, experience in it, experience that fills the bar
  float tween = .1f;
  int _curExp = 0, _curExpTotal = 0, _targetLv = 0, _curLv = 0, _targetExp = 0;

  void SetData(int curLv, int curExp, int curExpTotal, int targetExp, int targetLv);
  void Play() {
    stopRoutines();
    run(steps());
  }
  void ToDebug() const;

 private:
  Routine steps();
};

struct ExpProgVo {
  int startExp = 0, startLv = 0, endLv = 0, endExp = 0;
  Ref<Base_equip> row = {};  // the equipment, for the experience of its levels
};
struct ExpProgProgressVo {
  int curExp = 0, curLv = 0, curTotalExp = 0, curIndexExp = 0;
};

// A bar that takes `time` seconds for any distance.
class ExpProgController : public Component {
 public:
  Callback<const ExpProgProgressVo&> OnExpStart, OnExpProg, OnExpComplete;
  bool isAnimation = false;
  float time = 1;

  virtual void SetData(const ExpProgVo& vo) {
    _curVo = vo;
    CheckForAddExpData();
  }
  virtual void CheckForAddExpData() { tAddExp = 0; }
  virtual void Play();

 protected:
  virtual void complete() {
    OnExpComplete(progressVo);
    isAnimation = false;
  }
  ExpProgVo _curVo;
  int tAddExp = 0;
  ExpProgProgressVo progressVo;
};

class ExpProgEquipController : public ExpProgController {
 public:
  void CheckForAddExpData() override;
  void Play() override;
  void Stop();

 private:
  void reach(float part);
  void complete() override;
};

int spanOf(const Base_equip& row, int lv);                // the experience that fills the bar at this level
void showExp(const Ref<Slider>& bar, int exp, int span);  // also writes exp and span: "40/100"

// The bar of enchanting. It shows the experience within the level; curExp and tarExp count all since the first.
class EnchantUpProg : public UIDataController<User_equip> {
 public:
  Ref<Slider> img_Fill;
  Ref<LevelBadge> txtLv;
  bool isAnimating = false;
  bool IsAddExp = false;                     // the next UpdateUI() moves the bar instead of jumping
  Callback<int> UpLvCallBack, UpLvComplete;  // called with each level reached, and at the end with the experience in the last level

  void UpdateUI() override;
  void onDisable() override { end(); }

 private:
  void showLevel();
  Routine steps();
  void end();
  int curExp = -1, tarExp = -1, expcurr = 0;
  Ref<Base_enchant> bExp, bExpNext;
};

}  // namespace equipment
