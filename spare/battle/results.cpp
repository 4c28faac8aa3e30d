/*
 * Two components for the screens around a battle: one publishes itself so that other objects can
 * be put on its canvas, the other fills a victory panel from its reward record.
 */
#include "spare/battle/results.h"

#include "battle/results/screen/FRBase.h"
#include "battle/results/screen/widgets.h"
#include "ui/screens.h"

namespace {

// The ground of the screen before a battle, for whatever wants to lie on it.
class ReadyFightCanvas : public Component {
 public:
  // Set in onCreate, so it is null until a canvas has been created; a later canvas takes the place
  // of an earlier one.
  static inline Ref<ReadyFightCanvas> instance;
  Ref<SceneObject> bgCanvas;
  void SetBgCanvas(const Ref<SceneObject>& tf) { tf->setParent(bgCanvas, true); }
  void onCreate() override { instance = this; }
};

DESCRIBE("ReadyFightCanvas", ReadyFightCanvas, void, bgCanvas, SetBgCanvas);

class FEVictoryReward : public ResultPanel<FightEndRewardVo> {
 public:
  Ref<FEStar> starCtrl;
  Ref<SceneObject> animeAward;
  Ref<Image> iconImg;
  Ref<Text> goldText;

 private:
  void View() override {
    reveal(animeAward);
    // The count is fixed here and not read from the record.
    ShowStars(starCtrl, 3);
    // With an empty iconUrl the image keeps the picture it has.
    if (!record->iconUrl.empty()) setPicture(iconImg, "icon/head/" + record->iconUrl);
    setText(goldText, shortNumber(record->gold));
  }
};

}  // namespace

DESCRIBE("M.Battle.UI.FEVictoryReward", FEVictoryReward, FRContent, starCtrl, animeAward, iconImg, goldText);
