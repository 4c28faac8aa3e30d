// The panels of a defeat: its cause, and how to grow stronger.
#include "battle/results/FightResult.h"
#include "battle/results/panels/AwardPanel.h"
#include "battle/results/screen/FightEndCellItemList.h"
#include "battle/results/screen/widgets.h"
#include "battle/session/GameInfo.h"
#include "data/OpenFunc.h"
#include "framework/Extensions.h"

namespace {
// Init shows the cause of the defeat; Reset fills in the rest from the record: suggestions, story
// tips, missions and awards. Each suggestion is a button that leads to another screen through
// Suggest.
class FEFailureCommon : public AwardPanel {
 public:
  Ref<Text> failText, failureNote;
  Ref<SceneObject> goTip, failureTipRoot;
  Ref<FEMission> missionCtrl;    // for fights that are lost if a mission is missed
  int showFailureTipLevel = -1;  // the first stage whose defeat has suggestions

  void Init(const Ref<FightEndVo>& record) override {
    AwardPanel::Init(record);
    // Without a cause the text of the panel stays as it is.
    if (!vo->failureCause.empty()) setText(failText, vo->failureCause);
  }

  void Reset(const Ref<FightEndVo>& record) override {
    vo = record;
    // Null for records of other kinds, which get no suggestions.
    const Ref<FightEndCommonVo> common = cast<FightEndCommonVo>(vo);
    // The stage counts only if the record asks for it. With showFailureTipLevel 10, a defeat on
    // stage 9 then brings no suggestions and one on stage 10 does. The default of -1 lets stage 0
    // and all later ones pass.
    if (common && common->showUpgradeTip() && (!common->useCopyLvToUpgradeTip() || common->currentCopyLv >= showFailureTipLevel))
      SuggestWhatIsOpen();
    if (const Ref<FightEndGaidenVo> story = cast<FightEndGaidenVo>(vo); story && !story->tips.empty())
      setText(failureNote, join(story->tips, "\n"));
    // missionCtrl is used under this rule only; panels for other fights don't touch it.
    if (GameInfo::descriptor().fightEndType == FightEndRule::PassMissions)
      missionCtrl->SetData(GameInfo::descriptor().listStarMission, vo->starStr);
    ShowAwards();
    show(goTip, !vo->awards.empty());
  }

  void InvokeOverBtn() override { FightResult::LeaveBack(); }
  void OnClickFormationNew() { Suggest("FormationNew", "FormationNew"); }
  void OnClickTowerPanel() { Suggest("TowerPanel", "TowerPanel"); }
  void OnClickHeroPet() { Suggest("HeroPet", "HeroPet"); }
  void OnClickExchange() { Suggest("Exchange", "Exchange"); }
  void OnClickSanta() { Suggest("TowerWarController", "TowerWarController"); }

 private:
  void SuggestWhatIsOpen() {
    reveal(failureTipRoot);
    // Pairs the name of a button's object with the view it opens. The object names equal the
    // handlers above, so a new suggestion needs a handler, a button and an entry here.
    constexpr std::pair<const char*, const char*> ways[] = {{"OnClickFormationNew", "FormationNew"},
                                                            {"OnClickTowerPanel", "TowerPanel"},
                                                            {"OnClickHeroPet", "HeroPet"},
                                                            {"OnClickExchange", "Exchange"},
                                                            {"OnClickSanta", "TowerWarController"}};
    for (const auto& [button, view] : ways) show(FindDeepChild(failureTipRoot, button), OpenFunc::IsOpen(view, {}, false));
    // Has to follow the loop, which would otherwise show the tower's button again. If no field was
    // noted, the loop's choice stands.
    const std::optional<FieldState>& end = GameInfo::outcome().field;
    if (end && end->onFoot) show(FindDeepChild(failureTipRoot, "OnClickTowerPanel"), false);  // the wagon took no part
  }

  // Checks again at the tap and leaves the result only if the target is open.
  static void Suggest(const std::string& mustBeOpen, const std::string& viewName) {
    if (OpenFunc::IsOpen(mustBeOpen, {}, true)) FightResult::LeaveTo(viewName);
  }
};

class FEFailureSanta : public FEFailureCommon {};

}  // namespace

DESCRIBE("M.Battle.UI.FEFailureCommon", FEFailureCommon, AwardPanel, failText, failureNote, missionCtrl, goTip, failureTipRoot,
         showFailureTipLevel, OnClickFormationNew, OnClickTowerPanel, OnClickHeroPet, OnClickExchange, OnClickSanta);
DESCRIBE("M.Battle.UI.FEFailureSanta", FEFailureSanta, FEFailureCommon);
