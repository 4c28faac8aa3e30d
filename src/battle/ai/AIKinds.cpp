// The kinds that an AI template can carry.
#include "assets/LoadManager.h"
#include "battle/ai/AIBase.h"
#include "battle/buffs/sides.h"
#include "battle/manager/InGameManager_Base.h"
#include "battle/manager/SpawnManager.h"
#include "battle/manager/SpawnOrder.h"
#include "battle/moves/P_Utility.h"
#include "battle/objects/FightDataVo.h"
#include "battle/objects/dice.h"
#include "battle/records/CharacterInfo.h"
#include "battle/records/MoveAction.h"
#include "battle/spawn/SmartSpawnScript.h"
#include "battle/units/Character.h"
#include "engine/physics/physics.h"
#include "framework/GameSetting.h"

namespace {
class AIEnemy : public AIBase {};
DESCRIBE("AIEnemy", AIEnemy, AIBase);

// It fights wherever it stands.
class AIDefTower : public AIBase {
 protected:
  bool IsInCurrentBattleScreenArea() const override { return true; }
};
DESCRIBE("AIDefTower", AIDefTower, AIBase);

// Its moves may summon troops or be aimed at a place.
class AICommander : public AIDefTower {
 protected:
  virtual bool isOwnSide() const = 0;
  virtual bool aim(const Ref<MoveInfo>& move, int number) = 0;  // false: it isn't cast

  void UseSkill(const Ref<MoveInfo>& move) override {
    if (move->inGameAction.empty()) return AIBase::UseSkill(move);
    const MoveAction action(*move);
    const bool summons = action.kind == "spawner";
    if (summons) summon(action.arguments);
    else if (action.kind != "skill" || (action.number != 0 && !aim(move, action.number))) return;
    character->CastMove(move, true, false, false);
    if (summons) character->characterInfo->UseMove(move->moveName);
  }

  void chooseTarget(const Ref<MoveInfo>& move) { aimAt(CanSeeAttack(*aiData, object().position(), *targetController, move)); }

 private:
  void summon(const std::vector<std::string>& what) {
    const Ref<SmartSpawnScript> spawner = SpawnManager::I()->GetSideSpawn(isOwnSide());
    const Ref<SceneObject> point = spawner ? spawner->GetSpawnPoint(Dice::below(3)) : nullptr;
    if (!point || what.size() < 3) return;
    const Ref<FightDataVo> record = character->FightRoleVo();
    InGameManager_Base::I()->SpawnCharacter({.master = character,
                                             .obj = LoadManager::GetBundleAsset<SceneObject>(lower(what[0]), what[1]),
                                             .position = point->position(),
                                             .rotation = point->world().rotation,
                                             .petId = as<int>(Json(what[2])),
                                             .lv = character->characterInfo->lv(),
                                             .isFriend = character->stageObjectTag() == StageObjectTag::Friend,
                                             .num = record ? record->summonnum() : 1,
                                             .upgrade = character->characterInfo->Upgrade()});
  }
};

// The player's units: their skills are his to cast, until he lets them fight by themselves. Parts of the car have no button.
class AIPlayer : public AICommander {
  void DoUpdate() override {
    const bool isSteered = character && character->currentAiName == GameSetting::AutoNornalAI();  // and for two seconds after
    if (isSteered) return SetNavMeshDriverEnable(false);
    if (isEnable && InGameManager_Base::IsValid() && InGameManager_Base::I()->isOnFoot() && stepsAside()) return;
    AICommander::DoUpdate();
    if (isEnable && !currentAttackTarget && !character->isFixed()) goOn();
  }
  // On foot nobody stands where a comrade does who comes before him: he looks for room behind, from where he still reaches his target.
  // Where the picture leaves none he stays and fights.
  bool stepsAside() {
    if (character->isFixed() || character->currentMove()) return aside = {}, false;
    const float here = character->position().x;
    const auto isFree = [&](float x, float room) {
      for (const Ref<Character>& comrade : InGameManager_Base::I()->units.mine.fighters) {
        if (comrade == character) break;
        if (comrade && !comrade->IsDied && std::abs(comrade->position().x - x) < room) return false;
      }
      return true;
    };
    const float ahead = currentAttackTarget && currentAttackTarget->position().x < here ? -1 : 1;
    const auto reaches = [&](float x) {
      return !currentAttackTarget || std::abs(currentAttackTarget->position().x - x) <= std::max(attackArea.x, 0.f);
    };
    if (aside && (std::abs(*aside - here) < .1f || isFree(here, .75f) || !reaches(*aside))) aside = {};
    if (!aside && !isFree(here, .45f)) {
      const RayHit edge = physics::raycast(character->centerPosition(), {-ahead, 0, 0}, 4.5f, {layers::mask("PictureEdge")});
      const float room = edge ? edge.distance - character->BodyRadius() : 4;
      for (float step = .75f; step < room && !aside; step += .25f)
        if (const float place = here - ahead * step; isFree(place, .75f) && reaches(place)) aside = place;
    }
    return aside && SetDestination({*aside, character->position().y, character->position().z});
  }
  std::optional<float> aside;

  // With nobody left to fight he goes through the open door.
  void goOn() {
    const Ref<SceneObject> door = InGameManager_Base::I()->rooms.way;
    if (door && door->active()) SetDestination(door->position());
  }
  bool AutoUseSkill() const override { return GameSetting::IsAutoAI() || BuffRules::cardType(*character) == BuffRules::carPart; }
  bool isOwnSide() const override { return true; }
  bool aim(const Ref<MoveInfo>& move, int) override {
    chooseTarget(move);
    character->currentMovePosition = {move->moveName, currentAttackTarget ? currentAttackTarget->position() : character->position()};
    return true;
  }
};
DESCRIBE("AIPlayer", AIPlayer, AIBase);

class AIAutoSiegeCar : public AICommander {
  bool isOwnSide() const override { return false; }
  bool aim(const Ref<MoveInfo>& move, int number) override {
    if (number != 1) return false;
    chooseTarget(move);
    if (currentAttackTarget) character->currentMovePosition = {move->moveName, currentAttackTarget->position()};
    return bool(currentAttackTarget);
  }
};
DESCRIBE("AIAutoSiegeCar", AIAutoSiegeCar, AIBase);

// An idol neither walks nor turns, and casts by pressing its own buttons.
class AIIdolPlayer : public AIDefTower {
  bool AutoUseSkill() const override { return GameSetting::IsAutoAI(); }
  bool SetDestination(Vec3, float) override { return true; }
  void SetRotate(Vec3) override {}
  void SetNavMeshDriverEnable(bool) override {}
  void UseSkill(const Ref<MoveInfo>& move) override {
    if (move->inGameAction.empty()) return AIBase::UseSkill(move);
    const int number = MoveAction(*move).number;
    if (number == 1 && currentAttackTarget) character->currentMovePosition = {move->moveName, currentAttackTarget->centerPosition()};
    else if (number != 0) return;
    if (!move->buttonExecution.empty())
      character->InvokeAttack(P_Utility::GetInputKeyCode(P_Utility::GetInputButtonName(move->buttonExecution.front())));
  }
};
DESCRIBE("AIIdolPlayer", AIIdolPlayer, AIBase);

class AIIdolEnemy : public AIIdolPlayer {
  bool AutoUseSkill() const override { return true; }
};
DESCRIBE("AIIdolEnemy", AIIdolEnemy, AIIdolPlayer);
}  // namespace
