/*
 * Fills the pause panel with the stage being fought: its name, prizes, enemy and goals. StagePause
 * picks a page by the kind of fight, and the page's SetData() reads the record from GameInfo's
 * descriptor and passes its row to the show methods shared in PauseInfo. Where no page fits or the
 * record has another type, the base panel's goals appear instead.
 */
#include "features/stages/pause/PauseInfo.h"

#include "battle/hud/panels/GameSettingUIManager.h"
#include "battle/session/FightMission.h"
#include "battle/session/GameInfo.h"
#include "data/stages/PortBiography.h"
#include "data/stages/campaign.h"
#include "features/stages/enemies.h"
#include "services/Language.h"
#include "ui/views/templates.h"

using namespace story;

namespace {
// The pause panel of battles. If the battle is a stage's, it shows that stage.
class StagePause : public GameSettingUIManager {
 protected:
  void showGoals(const Flow& list) override {
    const FightStartType& fight = GameInfo::kind();
    const Ref<SceneObject> place = &list.object();
    Ref<PauseInfo> page;
    if (fight.isCopy()) page = putPart<PauseCopyInfo>(place);
    else if (fight.isSanta()) page = putPart<PauseBiographyInfo>(place);
    else if (fight.isCampaign()) page = putPart<PauseCampaignInfo>(place);
    else if (fight.isGaiden()) page = putPart<PauseGaidenInfo>(place);
    // The page is already in place when SetData() fails, so it has to be hidden before the usual
    // goals are drawn.
    if (page && page->SetData()) return;
    show(page, false);
    GameSettingUIManager::showGoals(list);
  }
};
}  // namespace

DESCRIBE("StagePause", StagePause, GameSettingUIManager);
DESCRIBE("zelq.ui.copy.PauseInfo", PauseInfo, void, txtCopyName, text_Fight_number, text_info, missionTip, cellEmy, txtNameEmy, itemView,
         text_reward_exp, text_reward_gold);
DESCRIBE("zelq.ui.copy.PauseCopyInfo", PauseCopyInfo, PauseInfo);
DESCRIBE("zelq.ui.copy.PauseBiographyInfo", PauseBiographyInfo, PauseInfo);
DESCRIBE("zelq.ui.copy.PauseCampaignInfo", PauseCampaignInfo, PauseInfo);
DESCRIBE("zelq.ui.copy.PauseGaidenInfo", PauseGaidenInfo, PauseInfo);

void PauseInfo::showStage(const std::string& name, int advice, const std::string& awards) {
  setText(txtCopyName, name);
  // An advice of 0 leaves the text blank, which PauseBiographyInfo relies on.
  setText(text_Fight_number, advice ? say("Stage/advisedPower", shortNumber(advice)) : "");
  showPrizes(itemView, awards);
}

void PauseInfo::showPay(const std::string& experience, int gold) {
  setText(text_reward_exp, experience);
  setText(text_reward_gold, shortNumber(gold));
}

void PauseInfo::showIcon(const BaseCopyIconData& icon) {
  // These two types refer to an enemy in the table. For another type, data is itself the picture,
  // and an empty type leaves the cell untouched.
  if (icon.type == "e" || icon.type == "b") {
    const Ref<Base_enemy> enemy = enemyOfIcon(icon);
    setText(txtNameEmy, enemy ? enemy->name : "");
    showEnemy(cellEmy, enemy);
  } else if (!icon.type.empty()) {
    // showEnemy() takes an enemy, so the picture travels in a blank one made just for it.
    const auto nameless = make<Base_enemy>();
    nameless->urlPic = icon.data;
    showEnemy(cellEmy, nameless);
  }
}

void PauseInfo::showLeader(const std::string& eid) {
  // eid may name several enemies; the first is shown as the leader.
  const Ref<Base_enemy> leader = firstEnemy(eid);
  setText(txtNameEmy, leader ? say("Stage/leader", leader->name) : "");
  showEnemy(cellEmy, leader);
}

void PauseInfo::showLiveGoals() {
  // Must come before the next line, which reads the results from FightMission while the battle is
  // only paused.
  FightMission::OnFightEnd(false);
  missionTip->setDataPause(GameInfo::descriptor().listStarMission, FightMission::GetResultNumStr(), FightMission::GetExtraInfo());
}

bool PauseCopyInfo::SetData() {
  const Ref<User_copy> stage = GameInfo::descriptor().data.as<User_copy>();
  // The descriptor can hold another type of record. Returning false here makes StagePause fall
  // back to the usual goals.
  if (!stage) return false;
  const Base_copy& row = *stage->baseData();
  showStage(row.name, row.fightAdvice, row.awardShow);
  showPay(text(row.expTeam), row.gold);
  showIcon(*row.BaseCopyIconData());
  showLiveGoals();
  return true;
}

bool PauseBiographyInfo::SetData() {
  const Ref<BiographyPassVo> pass = GameInfo::descriptor().data.as<BiographyPassVo>();
  if (!pass) return false;
  const Base_biography& row = *pass->baseData;
  // Here the row is a field of the pass, not the result of a call as in the other pages.
  showStage(row.name, 0, row.awardShow);
  showPay(text(row.expTeam), row.gold);
  showIcon(*row.BaseCopyIconData());
  showLiveGoals();
  return true;
}

bool PauseCampaignInfo::SetData() {
  const Ref<User_copyactivity_campaign> stage = GameInfo::descriptor().data.as<User_copyactivity_campaign>();
  if (!stage) return false;
  const Base_copyactivity_campaign& row = *stage->baseData();
  showStage(row.name, row.fightAdvice, row.awardShow);
  // This kind takes its enemy from eid instead of an icon, and leaves the experience and gold
  // texts alone.
  showLeader(row.eid);
  showLiveGoals();
  return true;
}

bool PauseGaidenInfo::SetData() {
  const Ref<User_copyactivity_outcast> stage = GameInfo::descriptor().data.as<User_copyactivity_outcast>();
  if (!stage) return false;
  const Base_copyactivity_outcast& row = *stage->baseData();
  showStage(row.name, row.fightAdvice, row.awardShow);
  // The only page that fills text_info.
  setText(text_info, row.infostage);
  showLeader(row.eid);
  showLiveGoals();
  return true;
}
