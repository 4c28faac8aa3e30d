// The fight for a building of the world map. An occupation is won when the defenders' wagon falls, a challenge when all defenders have.
#include "battle/hud/InGameUIManager.h"
#include "battle/manager/InGameManager_Base.h"
#include "battle/manager/SpawnManager.h"
#include "battle/manager/sides.h"
#include "battle/objects/messages.h"
#include "battle/session/GameInfo.h"
#include "battle/session/launch.h"
#include "battle/units/SiegeCar.h"

namespace {
// Also false when the current fight isn't for a city at all, so callers then follow the rules of
// an occupation.
bool isCityChallenge() {
  const Ref<FightStartCityFight> fight = GameInfo::kind().as<FightStartCityFight>();
  return fight && fight->cityType == 1;
}

// A death that decides goes on to WaitFightEndCheck, and JudgeFightEnd says who has won.
class InGameManager_CityFight : public InGameManager_Base {
  void OnCharacterDiedCheckGameEnd(const Message& m) override {
    const auto death = m.data.as<CharacterDiedEveneMessage>();
    const Ref<Character> dead = NoteDeath(death->died);
    if (!dead || isGameEnd) return;
    const bool own = isOwnSide(*dead);
    // Comes before the decision, so the enemy whose death ends the fight drops its share too.
    if (!own) DropFor(dead);
    // An enemy's death in a challenge decides when no living opponent is left in units.all. In all
    // other cases, including the player's side in a challenge, only a wagon's death does.
    const bool decides = !own && isCityChallenge() ? std::ranges::none_of(units.all, isLivingOpponent) : bool(cast<SiegeCar>(dead));
    if (decides) WaitFightEndCheck(EndCheck(dead, own, false, death->sceneDestroy));
  }

  Win JudgeFightEnd(const EndCheck& check) override {
    // Must be asked first. In a challenge the next line would otherwise turn the loss of the
    // player's own wagon into a victory.
    if (check.isPlayer) return false;
    if (isCityChallenge() || (cast<SiegeCar>(check.bSObj) && !isOwnSide(*check.bSObj))) return true;
    if (check.timeEnd || (check.bSObj && check.bSObj->IsTag(StageObjectTag::FinalTarget))) return false;
    // An empty Win gives no verdict: in an occupation, some other unit has died and time isn't up.
    return {};
  }

  bool LeavesRemains(const BattleStageObject& dead) const override {
    return !isOwnSide(dead) && !isGameEnd && SpawnManager::I()->IsSpawnEnd();
  }

  // Repeats the same fight, without asking the server for a new one.
  void ReStartBattle(Callback<> onStartLoad) override {
    // Everything waits until ReportAidsUsed calls back. The field is then cleaned before ReFight
    // starts again with the descriptor of the current fight.
    ReportAidsUsed({this, [this, onStartLoad] {
                      onStartLoad();
                      CleanBattle();
                      BattleLaunch::ReFight(Ref<FightStartTypeBase>(&GameInfo::descriptor()));
                    }});
  }
};

class InGameUIManager_CityFight : public InGameUIManager {
  // The defenders' wagon doesn't decide a challenge, so the enemy's life is shown only for an
  // occupation.
  void UpdateLevelInfo() override { showEnemyLife(!isCityChallenge()); }
};
}  // namespace

DESCRIBE("M.Battle.InGameManager_CityFight", InGameManager_CityFight, InGameManager_Base);
DESCRIBE("M.Battle.InGameUIManager_CityFight", InGameUIManager_CityFight, InGameUIManager);
