#include "spare/battle/results.h"

#include "battle/results/panels/AwardPanel.h"
#include "battle/results/screen/FEExp.h"
#include "battle/results/screen/widgets.h"
#include "battle/session/FightStartPvp.h"
#include "battle/session/GameInfo.h"
#include "ui/screens.h"

namespace {

// The ground of the screen before a battle, for whatever wants to lie on it.
class ReadyFightCanvas : public Component {
 public:
  static inline Ref<ReadyFightCanvas> instance;
  Ref<SceneObject> bgCanvas;
  void SetBgCanvas(const Ref<SceneObject>& tf) { tf->setParent(bgCanvas, true); }
  void onCreate() override { instance = this; }
};

DESCRIBE("ReadyFightCanvas", ReadyFightCanvas, void, bgCanvas, SetBgCanvas);

class FEVictoryArena : public ResultPanel<FightEndArenaVo> {
 public:
  Ref<FEStar> starCtrl;
  Ref<SceneObject> animeAward;
  Ref<CellItemList> itemCtrl;
  Ref<Text> textBestRank, textCurRank, textBadge, textSpar;
  Ref<FEExp> heroShow;

 private:
  void View() override {
    reveal(animeAward);
    ShowStars(starCtrl, record->star);
    itemCtrl->setData(record->awards);
    setText(textBadge, "x" + shortNumber(record->honor));
    setText(textSpar, record->spar ? "x" + shortNumber(record->spar) : "");
    heroShow->SetData(GameInfo::mine().crew, 0, 0, false);
    heroShow->StartRun();
    if (record->curRank == -1) return;
    setText(textBestRank, say("Result/bestRank", record->bestRank));
    setText(textCurRank, say("Result/rank", record->curRank) + RankChange());
  }

  std::string RankChange() const {
    const Ref<FightStartArena> arena = GameInfo::kind().as<FightStartArena>();
    const int climbed = arena ? arena->mRank - record->curRank : 0;
    if (!climbed) return "";
    return (climbed > 0 ? "(<color=#FF6400FF>↑" : "(<color=#FF5A00FF>↓") + text(std::abs(climbed)) + "</color>)";
  }
};

}  // namespace

DESCRIBE("M.Battle.UI.FEVictoryArena", FEVictoryArena, FRContent, starCtrl, animeAward, itemCtrl, textBestRank, textCurRank, textBadge,
         textSpar, heroShow);

namespace {

class FEVictoryReward : public ResultPanel<FightEndRewardVo> {
 public:
  Ref<FEStar> starCtrl;
  Ref<SceneObject> animeAward;
  Ref<Image> iconImg;
  Ref<Text> goldText;

 private:
  void View() override {
    reveal(animeAward);
    ShowStars(starCtrl, 3);
    if (!record->iconUrl.empty()) setPicture(iconImg, "icon/head/" + record->iconUrl);
    setText(goldText, shortNumber(record->gold));
  }
};

}  // namespace

DESCRIBE("M.Battle.UI.FEVictoryReward", FEVictoryReward, FRContent, starCtrl, animeAward, iconImg, goldText);

namespace {

class FEFailureCampaign : public ResultPanel<FightEndCampaignVo> {
 public:
  Ref<SceneObject> animePass;
  Ref<FEMission> missionCtrl;

 private:
  void View() override {
    reveal(animePass);
    missionCtrl->SetData(GameInfo::descriptor().listStarMission, record->starStr);
  }
};

}  // namespace

DESCRIBE("M.Battle.UI.FEFailureCampaign", FEFailureCampaign, FRContent, animePass, missionCtrl);
