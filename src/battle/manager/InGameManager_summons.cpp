// Summoned units and towers.
#include "battle/ai/choice.h"
#include "battle/buffs/BuffController.h"
#include "battle/buffs/BuffManager.h"
#include "battle/fighter/ControlsScript.h"
#include "battle/hits/moves.h"
#include "battle/hud/guides/MiniMap.h"
#include "battle/loading/loading.h"
#include "battle/manager/InGameManager_Base.h"
#include "battle/manager/SpawnManager.h"
#include "battle/manager/sides.h"
#include "battle/moves/MoveSetScript.h"
#include "battle/objects/FightDataVo.h"
#include "battle/session/GameInfo.h"
#include "battle/session/neighbours.h"
#include "battle/units/BuffObject.h"
#include "battle/units/SiegeCar.h"
#include "battle/units/kinds.h"
#include "engine/core/space.h"
#include "engine/navigation/navigation.h"
#include "engine/physics/physics.h"
#include "framework/Extensions.h"
#include "services/ConstUtility.h"

// --- summons

void InGameManager_Base::InitSummoner(const Ref<SceneObject>& master, const Ref<SceneObject>& summoned, const Ref<FightDataVo>& property,
                                      const Ref<SceneObject>& summonerAi, StageObjectTag tag, int) {
  // Both objects must carry the right component; otherwise the method returns before changing
  // anything.
  const Ref<BattleStageObject> caller = master ? master->get<BattleStageObject>() : nullptr;
  const Ref<Character> unit = summoned ? summoned->get<Character>() : nullptr;
  if (!caller || !unit) return;
  unit->SetComponent();
  unit->mainObjTag = tag;
  unit->stageObjectTag(tag);
  enlist(units.all, unit);
  // A summon with some other tag joins units.all only: it gets no side list, no scene tag and no
  // mark on the small map.
  if (tag == StageObjectTag::Friend || tag == StageObjectTag::Opponent) {
    summoned->tag = tag == StageObjectTag::Friend ? ConstUtility::TagFriend : ConstUtility::TagEnemy;
    enlist(tag == StageObjectTag::Friend ? units.mine.summoned : units.theirs.summoned, unit);
    MiniMapManager::Track(*unit, tag == StageObjectTag::Friend ? "Friend" : "Enemy");
  }
  unit->isActivated = true;
  // The new unit follows what caller->master() returns, not the caller itself, and the same unit
  // becomes its leader and its master.
  unit->leader = caller->master();
  unit->master(unit->leader);
  // Tested first, so a unit that already bears the Summon tag doesn't get it twice.
  if (!std::ranges::count(unit->secondaryObjTags, StageObjectTag::Summon)) unit->secondaryObjTags.push_back(StageObjectTag::Summon);
  BattleUtility::SetSecondaryObjTagsByMonsterType(unit, property);
  unit->SetTags();

  // From here the order matters: the character info and Initialize come before the moves are
  // filtered, and the record's properties come before the blood info and the AI are set up.
  unit->SetCharacterInfo(unit->originalCharacterInfo);
  unit->Initialize();
  unit->InitializeBaseDialogue();
  if (unit->moveSetScript()) BattleUtility::SetInValidMove(*unit->moveSetScript(), property);
  unit->InitCharacterProperty(property);
  BuffManager::I()->OnBattleStageObjCreate(unit);
  unit->InitBloodInfo();
  unit->InitAI(summonerAi);
  // Does nothing for a record whose survival_time is 0 or less, so such a summon stays without a
  // time limit.
  LimitLifeTime(unit, property);
  unit->ResetAI();
  EnterLane(unit);
}

// --- towers

Routine InGameManager_Base::SpawnTower(AsyncUploadTimeSlice* timeSlice) {
  for (const Ref<FightDataVo>& tower : GameInfo::mine().towers) {
    // A tower with pos 3 stands at the marker "T_3". If the scene lacks that marker, the tower is
    // left out without a message, whereas a missing model is logged.
    const Ref<SceneObject> place = FindDeepChild(SpawnManager::I()->GetSpawnRootTrans(), "T_" + text(tower->pos));
    if (!place) continue;
    // Gives the frame back when the time slice asks for it, so that many towers don't load in one
    // long frame.
    if (timeSlice->waite()) co_await frame();
    const Ref<SceneObject> model = BattleUtility::GetTemplate(tower->assetBundle, tower->name);
    if (!model) {
      logError(format("塔数据出错 模型不存在:: {0}    {1}", tower->assetBundle, tower->name));
      continue;
    }
    const Ref<Character> unit = instantiate(model)->get<Character>();
    unit->SetComponent();
    unit->SetPositionAndRotation(place->position(), place->world().rotation);
    // The clone keeps the player's stored tower record unchanged, because InitTower and the steps
    // after it write to the record they are given.
    InitTower(unit, tower->Clone(), SceneObjects(1, BattleUtility::GetTemplate("battle/ai", aiFor(Post::Tower, true, *tower))));
  }
}

Ref<Character> InGameManager_Base::InitTower(const Ref<Character>& unit, const Ref<FightDataVo>& property, const SceneObjects& friendAi) {
  if (!unit) return nullptr;
  unit->SetComponent();
  property->isSiege = false;
  unit->mainObjTag = StageObjectTag::Friend;
  unit->object().tag = ConstUtility::TagFriend;
  showNoBar(*unit);
  // A tower can't be hurt or moved, and IgnoreAISearch below marks it as no target for the AI's
  // search.
  unit->IsInvincable(true);
  unit->isStatic = unit->isActivated = true;
  unit->isFixed(true);
  // Assigning the list drops all earlier secondary tags, so this must come before the call that
  // sets tags by monster type, and SetTags must follow both.
  unit->secondaryObjTags = {StageObjectTag::IgnoreAISearch};
  BattleUtility::SetSecondaryObjTagsByMonsterType(unit, property);
  unit->SetTags();

  DressUp(unit, property);
  unit->InitCharacterProperty(property);
  for (const Ref<SceneObject>& ai : friendAi)
    if (ai) unit->InitAI(ai);
  // Towers get the same scene buffs as the player's other units, but not the technology buffs or
  // the idols' passive ones, which InitFriendData_2 gives.
  AddOwnSceneBuffs(unit);
  // The AI is set up but left stopped; nothing in SpawnTower starts it.
  unit->StopAI();
  // Towers are kept in this list alone. InitTower doesn't add them to units.all or to the side's
  // fighters, so code that walks those lists won't meet them.
  units.towers.push_back(unit);
  return unit;
}

// --- buffs of a whole side

void InGameManager_Base::InitMyAndOpBuffObject() {
  InitBuffObject(StageObjectTag::Friend, GameInfo::descriptor().myIdolEquipBuffs);
  InitBuffObject(StageObjectTag::Opponent, GameInfo::descriptor().opIdolEquipBuffs);
}

// One holder object carries the buffs of a whole side, so they don't hang on a single fighter. It
// is created even when the list of buffs is empty.
void InGameManager_Base::InitBuffObject(StageObjectTag tag, const std::vector<Ref<User_skill_buff>>& buffs) {
  const Ref<BuffObject> holder =
      instantiate(BattleUtility::GetTemplate(std::string(ConstUtility::BUNDLEBUFFOBJECT), "BuffObject"))->get<BuffObject>();
  // The side is set before InitializeData and before the first buff, so both already find the
  // holder on its side.
  holder->mainObjTag = tag;
  holder->InitializeData();
  for (const Ref<User_skill_buff>& buff : buffs) holder->buff->AddBuff(holder, 0, SourceType::Passive, buff);
}
