/*
 * Keeps the HUD's map, boss bars, kill lines, buff signs and target panel in step with the battle.
 * furnish builds the widgets and has to run before begin, which fits them to the kind of fight.
 * While the component is enabled, messages report arrivals, introductions and deaths; onUpdate
 * polls the rest, namely buffs, the kill total, the life of the unit to protect and the way
 * onward. The chosen target is stored in the target panel itself, where select writes it and
 * onUpdate reads it.
 */
#include "battle/hud/BattleWatcher.h"

#include "battle/hud/InGameUIManager.h"
#include "battle/hud/bars/BossBloodInfoController.h"
#include "battle/hud/guides/ArrowUIController.h"
#include "battle/hud/guides/MiniMap.h"
#include "battle/hud/panels/BuffUIController.h"
#include "battle/hud/panels/notices.h"
#include "battle/manager/InGameManager_Base.h"
#include "battle/manager/SpawnManager.h"
#include "battle/manager/sides.h"
#include "battle/objects/FightDataVo.h"
#include "battle/objects/messages.h"
#include "battle/records/casts.h"
#include "battle/session/GameInfo.h"
#include "battle/units/SiegeCar.h"
#include "battle/units/kinds.h"
#include "data/stages/CopyMission_Vo.h"
#include "engine/world/camera.h"
#include "services/Language.h"
#include "stage/sound/SoundManager.h"

DESCRIBE("BattleWatcher", BattleWatcher, void, target, ownBuffs, targetBuffs, kills, killCounter, topInfo, map);

// Needs the HUD's layers to exist already, including the children "Wall" and "Banners", as the
// widgets are hung into them.
void BattleWatcher::furnish(InGameUIManager& hud) {
  const Box &top = *hud.TopUI->box, &wall = *hud.MainUI->child("Wall")->box;
  hang(put<FlashRedUIController>(*hud.backCanvas, "FlashRed"), hangFull());
  hang(put<ArrowUIController>(*hud.MainUI->box, "Arrows"), hangFull());
  introduction = hang(put<IntroduceUIController>(*hud.frontCanvas->object().child("Banners")->box, "Introduce"), hangFull());
  // An empty box at first: welcomeBoss puts the bars from the pool into it.
  bossPlace = objectOf(hang(put<Box>(top, "BossPlace"), hangAt(.5f, 0, 0, 100), 440, 68));
  topInfo = hang(put<FUITopInfo>(top, "TopInfo"), hangAt(.5f, 0, 0, 176));
  furnishDeeds(hud);

  const Ref<Box> panel = hang(put<Box>(top, "Target"), hangAt(1, 0, -84, 92), 296, 68);
  target = panel->object().add<SelectTargetInfoController>();
  const Ref<Box> aboveSkills = hang(put<Box>(*panel, "signs"), hangAt(0, 0, 0, 71), 216, 26);
  targetBuffs = hang(put<BuffUIController>(*aboveSkills, "Buffs"), hangAt(0, 0));
  targetBuffs->signSize = 26;

  const Ref<Ground> lane = hang(putGround(wall, "MiniMap", "field"), hangAt(1, 1, -204, -24), 240, 48);
  map = lane->object().add<MiniMapManager>();
  killCounter = hang(put<KillInfoTipUI>(wall, "KillCounter"), hangAt(0, 1, 284, -32));
}

// Puts a column below the player's life bar: active buffs and gold, then the latest kills. It ends above the upper crew's skill buttons.
void BattleWatcher::furnishDeeds(InGameUIManager& hud) {
  const Ref<Box> overButtons = hang(put<Inset>(*hud.MainUI->box, "OverButtons"), hangFull());
  const Ref<Flow> column = hang(putColumn(*overButtons, "Deeds", 2), hangAt(0, 0, 0, 91), 384);
  const Ref<Flow> row = putRow(*column, "signs", 12, 0);
  row->wish.h = 34;
  ownBuffs = put<BuffUIController>(*row, "OwnBuffs");
  ownBuffs->wish.grow = 1;
  const Ref<Cue> gold = putCue(*row, "Gold", "pop");
  gold->wish.hung = false;
  gold->wish.w = 110;
  gold->wish.h = 34;
  gold->zoom = 1.25f;
  putLabel(*gold, "goldTxt", overScene(theme::number(26, 32, theme::brassLight)), hangAt(1, .5f, -38, 0));
  hang(put<Image>(*gold, "coin"), hangAt(1, .5f), 32, 32)->picture = pictureInText("gold");
  // The HUD gets the node of the gold sign; this class keeps no reference to it.
  hud.goldParent = objectOf(gold);
  kills = put<killTip>(*column, "Kills");
  kills->wish.behind = true;  // a buff's tip covers it
}

// True for a goal that tells the player nothing new: an empty one, the standard phrase, the
// fight's own name, or the text of row 6 in the mission table. A missing row just drops the last
// comparison.
static bool goesWithoutSaying(const std::string& goal) {
  constexpr int beatEveryWave = 6;
  const auto row = Base_copy_mission::table.find(beatEveryWave);
  return goal.empty() || goal == say("Hud/beatAll") || goal == GameInfo::descriptor().name || (row && goal == row->info);
}

void BattleWatcher::begin() {
  // The map appears only in scenes with an object tagged "MiniAnchor".
  show(map, bool(loop.findTagged("MiniAnchor")));
  if (battleManager() && battleManager()->isOnFoot()) {
    map->object().box->wish.hang = hangAt(0, 1, 284, -24);  // moved aside: the hero's buttons are in the map's usual place
    ownBuffs->mostLines = 2;                                // there are no skill buttons of an upper crew below
    // The row grows from 34 to 72 to hold the second line of signs.
    ownBuffs->parentBox()->wish.h = 72;
  }
  const FightStartTypeBase& fight = GameInfo::descriptor();
  if (!goesWithoutSaying(fight.conditionInfo)) topInfo->Init(fight.conditionInfo);
  // With halfAward set, the general word for beaten enemies replaces the fight's own killTip.
  const std::string counted = fight.halfAward ? say("Hud/beaten") : fight.killTip;
  // With nothing to count or no SpawnManager to give the total, the counter isn't set up and the
  // auto battle hint stays.
  if (counted.empty() || !SpawnManager::IsValid()) return;
  killCounter->Init(counted, SpawnManager::I()->GetTotalEnemyNum());
  destroy(object().get<InGameUIManager>()->m_autoTip);  // the kill count takes the place of the auto battle hint
}

void BattleWatcher::onEnable() {
  messages.add(ConstUtility::MESSAGESPAWNITEM, this, &BattleWatcher::onSpawn);
  messages.add(ConstUtility::MESSAGECHARACTERDIED, this, &BattleWatcher::onDeath);
  // The HUD listens to the same message id for other recipients, so this handler names its own.
  messages.add(ConstUtility::MESSAGEINGAMEEVENT, this, &BattleWatcher::onIntroduce, "ShowIntroduceUI");
}

void BattleWatcher::onDisable() {
  messages.remove(ConstUtility::MESSAGESPAWNITEM, this, &BattleWatcher::onSpawn);
  messages.remove(ConstUtility::MESSAGECHARACTERDIED, this, &BattleWatcher::onDeath);
  messages.remove(ConstUtility::MESSAGEINGAMEEVENT, this, &BattleWatcher::onIntroduce);
}

void BattleWatcher::onUpdate() {
  const Ref<InGameManager_Base> battle = battleManager();
  if (!battle) return;
  const Ref<Character> own = battle->mainstay(), chosen = target->targetStateObject();
  // A missing unit is passed on as null, so the signs of a unit that is gone don't stay behind.
  ownBuffs->SetData(own ? own->buff : nullptr);
  targetBuffs->SetData(chosen ? chosen->buff : nullptr);
  killCounter->SetValue(battle->tally.killEnemyCount);
  tellOfWard();
  showWay(battle->rooms.way);
}

// Adds to the goal's text the life of the unit that mustn't fall, as this unit has no life bar. Also works while the unit collapses.
void BattleWatcher::tellOfWard() {
  const Characters& units = battleManager()->units.all;
  const auto isWard = [](const Ref<Character>& unit) { return unit && unit->IsTag(StageObjectTag::FinalTarget) && isOwnSide(*unit); };
  // Replaced only when a unit is found. Once the unit has left the list, the old reference stays
  // and its life can still be read.
  if (const auto found = std::ranges::find_if(units, isWard); found != units.end()) ward = *found;
  const std::string& goal = GameInfo::descriptor().conditionInfo;
  // Rounded up, so that a unit with any life left never shows 0: a share of 0.004 gives 1, and
  // 0.503 gives 51.
  if (ward && !goal.empty()) topInfo->Say(say("Hud/wardLeft", goal, int(std::ceil(ward->GetHpPercent() * 100))));
}

// No door means no arrow. The angle depends only on the side: with the door at x 12 and the player
// at 5 it is -90; with the door further left, or at the same x, it is 90.
void BattleWatcher::showWay(const Ref<SceneObject>& door) const {
  const Ref<InGameUIManager> hud = object().get<InGameUIManager>();
  hud->SetArrowActive(bool(door));
  if (door) hud->SetArrowAngle(door->position().x > battleManager()->player->position().x ? -90 : 90);
}

// --- arrivals

void BattleWatcher::onSpawn(const Message& message) {
  const Ref<SpawnItemMessage> told = message.data.as<SpawnItemMessage>();
  const Ref<Character> unit = told && told->gameObject ? told->gameObject->get<Character>() : nullptr;
  if (!unit) return;
  // A unit counts as a boss only on the opponent's side; a Boss that fights for the player is
  // marked "Friend".
  const bool enemy = unit->IsTag(StageObjectTag::Opponent), boss = enemy && cast<Boss>(unit);
  if (boss) welcomeBoss(unit);
  if (cast<SiegeCar>(unit)) map->CreateIcon(enemy ? "EnemyCar" : "Car", told->gameObject);
  else MiniMapManager::Track(*unit, boss ? "Boss" : enemy ? "Enemy" : "Friend");
}

// Bosses with combineBlood share one bar. The first takes it from the pool and it is remembered;
// the next one joins it while it is still on. If the bar is off, a new one is taken. Every other
// boss gets a bar of its own.
void BattleWatcher::welcomeBoss(const Ref<Character>& boss) {
  const bool joins = boss->combineBlood && isOn(objectOf(bossCombineBloodUI));
  const Ref<SceneObject> bar = joins ? objectOf(bossCombineBloodUI)
                                     : takeFromBattlePool(hudTemplate(boss->combineBlood ? "bossCombineBlood" : "bossBlood"), bossPlace);
  // Without a bar the entrance and its sound are skipped too.
  if (!bar) return;
  if (boss->combineBlood) bossCombineBloodUI = bar->get<BossCombineBloodInfoController>();
  bar->get<PanelBloodInfo>()->SetFollowTransform(boss, bossPlace, nullptr);
  // The sound depends on the introduction: it plays only if StartIntroduce returns true.
  if (introduction->StartIntroduce(boss, IntroduceUIController::untilItEnds, {}))
    SoundManager::PlayKeySound2D("BossComes", {.busName = "UI"});
}

// The event's floatParameter is the duration: 2.5 is passed on as it is, while 0 or less means
// until the introduction ends by itself.
void BattleWatcher::onIntroduce(const Message& message) {
  const Ref<InGameEventMessage> told = message.data.as<InGameEventMessage>();
  const Ref<InGameEvent> event = told ? told->ingameEvent : nullptr;
  if (const Ref<Character> unit = event && event->sender ? event->sender->get<Character>() : nullptr)
    introduction->StartIntroduce(unit, event->floatParameter > 0 ? event->floatParameter : IntroduceUIController::untilItEnds, {});
}

// --- kills: a line only for heroes, elite enemies and bosses

void BattleWatcher::onDeath(const Message& message) {
  const Ref<CharacterDiedEveneMessage> told = message.data.as<CharacterDiedEveneMessage>();
  const auto isOfRank = [](const Ref<BattleStageObject>& unit) {
    return cast<Player>(unit) || cast<LieutenantGeneral>(unit) || cast<Boss>(unit);
  };
  // Only the victim's rank matters; the killer may be of any kind. A death without a killer gets
  // no line.
  if (!told || !told->killer || !isOfRank(told->died)) return;
  const Ref<FightDataVo> victim = told->died->FightRoleVo(), killer = told->killer->FightRoleVo();
  const auto sideOf = [](const Ref<BattleStageObject>& unit) {
    return unit->IsTag(StageObjectTag::Opponent) ? killTip::enemy : killTip::own;
  };
  // Both names come from the fight data, so both records must exist. A unit that killed itself
  // gets no line.
  if (victim && killer && told->killer != told->died)
    kills->AddObject(victim->nameInfo, sideOf(told->died), killer->nameInfo, sideOf(told->killer));
}

// --- the selected target

void BattleWatcher::select(const Touch& tap) {
  if (!battleManager() || !battleCamera()) return;
  float nearest = 90;
  for (const Ref<Character>& unit : battleManager()->units.all) {
    if (!unit || unit->IsDied || !unit->IsTag(StageObjectTag::Opponent)) continue;
    // Measured from a point 0.4 above the unit's position, not from the position itself.
    const float distance = (battleCamera()->toScreen(unit->position() + Vec3(0, .4f, 0)) - tap.at).length();
    if (distance < nearest) {
      nearest = distance;
      target->targetStateObject(unit);
    }
  }
}
