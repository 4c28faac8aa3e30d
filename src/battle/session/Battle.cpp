/*
 * Installs the damage rule between classes for the length of a fight, removes enemies summoned by
 * buffs at its end, and counts the loot. Kills are counted by enemy type and valued with the
 * descriptor's goldTypeDic, and that gold decides when a campaign's awards are due. The loot
 * methods read the descriptor through GameInfo, so they depend on the present battle.
 */
#include "battle/session/Battle.h"

#include "battle/hits/damage.h"
#include "battle/hits/moves.h"
#include "battle/manager/InGameManager_Base.h"
#include "battle/objects/FightDataVo.h"
#include "battle/session/FightStartStage.h"
#include "battle/session/GameInfo.h"
#include "battle/session/neighbours.h"
#include "battle/units/Character.h"
#include "data/heroes/HeroTables.h"
#include "services/ConstUtility.h"

// Returns the damage factor between two classes. Some fights against a boss have their own list. A wagon has no class: its factor is 1.
static float factorBetween(int career, int targetCareer, int heroId, int targetHeroId) {
  const FightStartTypeBase& fight = GameInfo::descriptor();
  if (!fight.listCareerRestraint.empty()) return fight.GetHeroTypeValue(career, targetCareer, heroId, targetHeroId);
  const Ref<Base_pet_mutual> advantage =
      HeroTables::ListBaseMutual.first([&](const Base_pet_mutual& row) { return row.attack_attribute == career; });
  return advantage && targetCareer ? advantage->GetValue(targetCareer) : 1;
}

Battle::Battle() : kind(make<FightStartType>()) {}

Battle::Battle(const Ref<FightStartTypeBase>& fight) : Battle() {
  kind->Init(fight);
  BattleUtility::CareerRestraint = factorBetween;
}

Battle::~Battle() {
  // Without a fight the rule stays as it is, since this battle's constructor didn't set it.
  if (kind->fightStartType) BattleUtility::CareerRestraint = nullptr;
}

FightStartTypeBase& Battle::descriptor() const {
  if (kind->fightStartType) return *kind->fightStartType;
  // Made once and shared by all calls without a fight, so a change that a caller makes to it
  // stays.
  static const Ref<FightStartTypeBase> none = [] {
    const auto plain = make<FightStartTypeBase>();
    plain->ui_Pause = ConstUtility::ASSETGAMESETTING;
    plain->battleData = "";
    plain->listStarMission.clear();
    return plain;
  }();
  return *none;
}

void Battle::BuffSummonKillAllEnemy() {
  const bool over = InGameManager_Base::IsValid() && InGameManager_Base::I()->isGameEnd;
  // The exchange empties the member before the loop, so a unit added while others die can't
  // disturb the iteration. The list is emptied even if the fight isn't over.
  for (const Ref<Character>& unit : std::exchange(BuffSummonEnemyList, {}))
    if (over && unit && !unit->IsDied && unit->stageObjectTag() == StageObjectTag::Opponent) BattleUtility::ToKillCharacter(unit);
}

// --- loot

int Loot::AddAwardNum(const Ref<FightDataVo>& killed) {
  if (!killed || !GameInfo::descriptor().halfAward) return 0;
  if (GameInfo::descriptor().goldTypeDic.contains(killed->enemyType)) ++awardsNumDic[killed->enemyType];
  reachAwards();
  return GetTotalAward();
}

void Loot::AddAwardNum(int id) {
  if (!GameInfo::descriptor().halfAward || GameInfo::descriptor().listAwards.empty()) return;
  // The counts are created at the first award, so an empty awardsNum means that none has been
  // given yet.
  if (awardsNum.empty()) awardsNum.resize(GameInfo::descriptor().listAwards.size());
  if (id >= 0 && size_t(id) < awardsNum.size()) ++awardsNum[size_t(id)];
}

// Gives a campaign's awards as gold comes in, at even steps: a single award at half of the gold, two awards at one third and two thirds.
void Loot::reachAwards() {
  const auto campaign = GameInfo::kind().as<FightStartCampaign>();
  const size_t count = campaign ? campaign->listAwards.size() : 0;
  // With two awards and a goldTotal of 900, the total times 3 must reach 900 and then 1800, which
  // is 300 and 600 gold. An award that was already counted is skipped, so calling this after each
  // kill gives it once.
  for (size_t i = 0; i < count; ++i)
    if ((awardsNum.empty() || awardsNum[i] == 0) && GetTotalAward() * float(count + 1) >= campaign->goldTotal * float(i + 1))
      AddAwardNum(int(i));
}

int Loot::GetTotalAward() const {
  // The gold is worked out anew from the kills: 3 kills at 10 and 1 at 50 make 80.
  int gold = 0;
  for (const auto& [type, each] : GameInfo::descriptor().goldTypeDic)
    if (const auto kills = awardsNumDic.find(type); kills != awardsNumDic.end()) gold += kills->second * each;
  return gold;
}

AdBtnInfo::AdBtnInfo(const Json& data) {
  if (data.isNull()) return;
  fill(*this, data);
  fightAdOffered(data);
}
DESCRIBE("AdBtnInfo", AdBtnInfo, void, open, needAd, ratio, type, sdkId, txt, pic);
