/*
 * Defines the questions through which a battle reaches its HUD, drops, plots and other features,
 * and what happens when nobody answers. hud(), drops() and plots() ask anew at each call and fall
 * back to an object of the base class, so callers never test for null.
 */
#include "battle/session/neighbours.h"

#include "battle/results/FightEndManager.h"
#include "battle/session/GameInfo.h"
#include "data/heroes/User_pet.h"
#include "engine/scene/scene.h"

Question<BattleHud*()> presentHud;
Question<BattleDrops*()> presentDrops;
Question<BattlePlots*()> presentPlots;
Question<std::vector<Ref<SceneObject>>(const Ref<SceneObject>&)> hitNumbersOf;
// Without a result screen, the end of a fight closes the battle directly.
Question<void(FightStartTypeBase&, std::optional<bool>)> appearResult([](FightStartTypeBase&, std::optional<bool>) {
  GameInfo::CloseBattleScene();
});
Question<void()> closeResult;
Question<void(bool)> showSceneDecoration;

Question<std::vector<PetPosTower>()> towerWarLineup;
Question<Property(const Ref<User_pet>&, bool)> towerWarBonus;
Question<std::vector<Ref<User_skill_buff>>(const Ref<User_pet>&)> towerWarBuffs;
Question<List<User_pet>()> fightFollowers, fightBeasts;
Question<std::vector<Ref<User_skill_buff>>()> manorEquipBuffs;
Question<std::string()> scienceBuffs;
Question<int()> ladderRank;
Question<bool()> ladderTeaches;
Question<void(const Json&)> fightAdOffered;
Question<void()> battleBegins;
// The default must call then, or whatever waits for the report would never go on.
Question<void(const std::string&, Callback<>)> reportFightAids([](const std::string&, Callback<> then) { then(); });
Question<bool(int, Callback<>)> refightBiography;
Question<Ref<SceneObject>(const Ref<SceneObject>&, const Ref<Object>&)> showCarWithCrew;

template <class Neighbour> static Neighbour& orNobody(Neighbour* present) {
  // One idle object per base class, made at the first call and shared afterwards. It needs a base
  // class without pure virtual functions.
  static Neighbour nobody;
  return present ? *present : nobody;
}
BattleHud& hud() { return orNobody(presentHud()); }
BattleDrops& drops() { return orNobody(presentDrops()); }
BattlePlots& plots() { return orNobody(presentPlots()); }

Ref<SceneObject> BattleHud::hudObject() const { return nullptr; }
Ref<SceneObject> BattleHud::resultNode() const { return nullptr; }
// Even without a HUD the result reaches FightEndManager, so the fight can end.
void BattleHud::ShowFightEndUI(std::optional<bool> win) { FightEndManager::I()->FightEnd(win); }

std::string BattlePlots::actorName(const Ref<SceneObject>& object) const { return object->name; }
