/*
 * Queues the checks that may end a fight and turns a check into a win, a loss or no verdict. ask
 * starts a routine that takes the checks in order and waits for the manager's FightEndCheck on one
 * before it takes the next. byRule first passes over events that decide nothing, then judges by
 * the descriptor's rule and stores the cause of some losses for the result.
 */
#include "battle/manager/EndJudge.h"

#include "battle/manager/InGameManager_Base.h"
#include "battle/manager/SpawnManager.h"
#include "battle/manager/sides.h"
#include "battle/session/FightMission.h"
#include "battle/session/FightStartPve.h"
#include "battle/session/GameInfo.h"
#include "battle/units/SiegeCar.h"
#include "data/stages/CopyMission_Vo.h"
#include "services/Language.h"

void EndJudge::ask(InGameManager_Base& battle, EndCheck check) {
  if (battle.isGameEnd) return;
  waitFightEndList.push_back(std::move(check));
  // A running routine reaches the new check by itself. A second one would let two checks be judged
  // at once.
  if (!isInWaitFightEndCheck) battle.run(askInTurn(&battle));
}

Routine EndJudge::askInTurn(Ref<InGameManager_Base> battle) {
  isInWaitFightEndCheck = true;
  while (!battle->isGameEnd && !waitFightEndList.empty()) {
    // Copied and taken off the list before the wait, since ask may append to the list while this
    // routine is suspended.
    const EndCheck check = waitFightEndList.front();
    waitFightEndList.erase(waitFightEndList.begin());
    co_await battle->FightEndCheck(check);
  }
  isInWaitFightEndCheck = false;
}

// --- the end rules

static bool lostFor(TextId cause) {
  GameInfo::outcome().failureCause = say(cause);
  return false;
}

static bool passesEveryGoal() {
  FightMission::OnFightEnd(true);
  if (FightMission::HasPassAll()) return true;
  const auto missed = std::ranges::find(FightMission::listData, false, &FightMissionVo::isPass);
  GameInfo::outcome().failureCause = say("Battle/goalMissed", missed->missionVo->info);
  return false;
}

static bool hasClearedAWave() {
  const Ref<FightStartReward> bounty = GameInfo::kind().as<FightStartReward>();
  // Three parts in indexStr mean that beating wave 1, 2 or 3 is enough. Without a FightStartReward
  // the count is 0, no index fits, and the fight is lost.
  const int waves = bounty ? int(split(bounty->indexStr).size()) : 0;
  return std::ranges::any_of(SpawnManager::I()->beatenWaves(), [waves](int index) { return index >= 1 && index <= waves; });
}

EndJudge::Win EndJudge::byRule(const EndCheck& check, bool isTimeEnd) {
  constexpr TextId wardFell = "Battle/wardFell", carFell = "Battle/wagonFell", timeRanOut = "Battle/timeOut", heroFell = "Battle/youFell";
  const bool enemyCarFell = cast<SiegeCar>(check.bSObj) && !isOwnSide(*check.bSObj);
  const bool isWard = check.bSObj && check.bSObj->IsTag(StageObjectTag::FinalTarget);
  // The death of an ordinary unit leaves the fight undecided unless IsSpawnEndAny holds.
  if (!enemyCarFell && !isWard && !check.isPlayer && !check.timeEnd && !SpawnManager::I()->IsSpawnEndAny()) return {};

  switch (const int rule = GameInfo::descriptor().fightEndType) {
    case FightEndRule::BeatAll:
    case FightEndRule::Survive:
      if (enemyCarFell || (check.timeEnd && rule == FightEndRule::Survive)) return true;
      // An enemy car has already won the fight above, so a SiegeCar here is from the player's
      // side. When several causes hold, the time is named first, then the ward, then the car.
      if (check.isPlayer || isWard)
        return lostFor(isTimeEnd ? timeRanOut : isWard ? wardFell : cast<SiegeCar>(check.bSObj) ? carFell : heroFell);
      // lostFor returns false, so the cause is stored only when the spawns haven't ended.
      return SpawnManager::I()->IsSpawnEnd() || lostFor(timeRanOut);
    case FightEndRule::AlwaysWon: return true;
    case FightEndRule::ClearAWave: return hasClearedAWave();
    case FightEndRule::PassMissions: return passesEveryGoal();
    default: return false;
  }
}
