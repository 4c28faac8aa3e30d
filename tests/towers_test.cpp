/*
 * Checks the climb of the tower, the holy towers and the armoury at three levels. The first test
 * plays a whole game with typed commands and then works on the crew's objects directly. The second
 * passes JSON replies to the ports and reads what they make of them, and the third sends requests
 * to the server as a guest. Within a test the steps build on each other: replies add to what the
 * ports already hold, and requests spend from the same purse, so their order matters.
 */
#include <doctest/doctest.h>

#include "data/heroes/PetPort.h"
#include "data/player/UserPort.h"
#include "features/towers/armoury/Port_towerEquip.h"
#include "features/towers/climb/Port_Tower.h"
#include "features/towers/climb/TowerVoManage.h"
#include "features/towers/climb/tips.h"
#include "features/towers/climb/widgets.h"
#include "features/towers/holy/Port_TowerWar.h"
#include "services/Singleton.h"
#include "tests/game.h"
#include "tests/guest.h"

namespace {

// The points come from a component on a throwaway object, which is destroyed at once so that the
// next call starts afresh.
std::string labelsAt(int layer) {
  const Ref<SceneObject> place = create("progress");
  std::vector<std::string> labels;
  for (const TowerProgress::Point& point : place->getOrAdd<TowerProgress>()->points(layer, 5)) labels.push_back(point.label);
  destroyNow(place);
  return join(labels, " ");
}

// Gives 0 if the tower shows no gift under the key. The tower found for the tid is dereferenced,
// so the player must have it.
float shownGift(int tid, const std::string& key) {
  for (const PropertyJsonOV& gift : holyTowers()->giftsShownOn(*holyTowers()->GetUserBuyTID(tid)))
    if (gift.strType == key) return gift.value;
  return 0;
}

}  // namespace

TEST_CASE("the tower knows what can be swept, its progress, its refresh and the choice of a crew") {
  Game game({.level = 60, .veteran = true});
  // The target is the cleared layer rounded down to a multiple of five: 12 gives 10, and 3 gives
  // 0.
  for (const auto& [cleared, target] : {std::pair{0, 0}, {3, 0}, {5, 5}, {12, 10}}) CHECK(Port_Tower::sweepTarget(cleared) == target);
  CHECK(labelsAt(3) == "1 2 3 4 5-100");
  // Layer 7 is the third of the five points, with its neighbours 6 and 8, and the outer two points
  // gather the rest: 1-5 and 9-100.
  CHECK(labelsAt(7) == "1-5 6 7 8 9-100");
  CHECK(labelsAt(97) == "1-95 96 97 98 99");

  // A refresh that is refused or never answered is tried again a minute later.
  TimedRefresh refresh;
  const int past = int(Singleton::curServerTime()) - 10;
  CHECK_FALSE(refresh.isDue(-1, 2));
  // Asking is not free of effects: a true answer counts as a try, so the same question is refused
  // right after it, until the clock has moved 61 seconds on.
  CHECK(refresh.isDue(past, 2));
  CHECK_FALSE(refresh.isDue(past, 2));
  game.play("server time +61");
  game.play("server give r_5001:1");
  game.play("server call Ride.place with which = 5001, position = 1");
  game.play("open TowerFormation");
  game.play("wait TowerFormation/mounts/0");
  game.play("server set user.gold = 1");
  CHECK(refresh.isDue(past, 2));

  // A climb always takes the mount along.
  game.play("click TowerFormation/mounts/0");
  game.play("wait TipSys 5");
  CHECK(game.play("text TipSys") == "A mount always goes along. Tap another to change it.");

  const auto picks = make<TowerVoManage>();
  REQUIRE(picks->towerFormat().size() == 3);
  const Ref<TowerPetVO> second = picks->towerFormat().at(2);
  // The same call takes a hero out and puts it back. The crew can't fight while he is out, and he
  // returns to the position he left.
  picks->setPetFormatUpDown(second);
  CHECK_FALSE(picks->CanFight(false));
  picks->setPetFormatUpDown(second);
  CHECK(second->positionTower == 2);
  for (const Ref<TowerPetVO>& entry : picks->GetPetAll(0))
    if (!entry->positionTower) picks->setPetFormatUpDown(entry);
  CHECK(picks->towerFormat().size() == 8);  // as many as the wagon holds

  const Ref<TowerPetVO> strongest = picks->GetPetAll(0).front();
  // The list is put in order at each call, so a hero without blood moves from the front to the
  // end.
  strongest->pvo->blood = 0;
  CHECK(picks->GetPetAll(0).back() == strongest);
}

TEST_CASE("holy towers and the armoury follow the server's replies") {
  Game game({.level = 60, .veteran = true});
  const Json stranger = Json::parse(R"({"tid": 77, "lv": 3, "pos": 1})");
  holyTowers()->HandlerOpen(stranger);
  // The tower 77 is unknown. Two replies about it log one error, and it gets no place in the
  // formation although the reply names one.
  holyTowers()->HandlerOpen(stranger);
  CHECK(takeErrors().size() == 1);
  CHECK(holyTowers()->FormationTowerToPetPosTower().empty());

  // A tower shows the gifts of the others only while it is placed itself.
  holyTowers()->HandlerOpen(Json::parse(R"({"tid": 3103, "lv": 1, "pos": 2})"));
  CHECK(shownGift(3101, "atk_20") == 0);
  // This reply has neither level nor star. It only places a tower that the player already has,
  // which is enough for the gift to appear.
  holyTowers()->HandlerOpen(Json::parse(R"({"tid": 3101, "pos": 1})"));
  CHECK(shownGift(3101, "atk_20") == 25);

  const Ref<User_pet> hero = port<PetPort>()->GetUserPetPID(1001);
  for (const auto& [star, buffs] : {std::pair{1, 0u}, {2, 1u}, {4, 2u}}) {
    holyTowers()->HandlerOpen(Json{{"tid", 3101}, {"star", star}});
    CHECK(holyTowers()->GetBuff(*hero).size() == buffs);
  }

  // Battles follow one another only within an area.
  const Ref<Port_towerEquip> armoury = port<Port_towerEquip>();
  for (int layer = 1; layer <= 12; ++layer) {
    armoury->LoadUserEquipTower(Json{{"type", 2}, {"challenge", 1}, {"layers", layer}});
    // True on the first layer of an area, except for layer 1, which has no area before it.
    CHECK(armoury->IsNextLargeLayer() == (layer > 1 && armoury->currentRow()->passIndex == 1));
  }
}

TEST_CASE("the server revives a used-up mount, revives a hero once a day, and sweeps the armoury once for an entry") {
  Guest guest;
  guest.world.command("set user.lv = 40, user.spar = 100");
  guest.world.command("give r_5001:1");
  guest.ask("Ride.setFormation", {{"rid", 5001}, {"index", 1}});
  guest.ask("Tower.StartFight");
  guest.ask("Tower.EndFight", {{"isWin", false}, {"fightpro", ""}});
  guest.ask("Tower.RivivalRide", {{"rid", 5001}});
  CHECK(guest.world.command("get user.spar") == "80");
  // The mount cost 20 of the 100, and the first revival of the hero costs 30 of the remaining 80.
  // The second is refused, so 50 remain and his blood stays at 0.
  for (const int rubiesLeft : {50, 50}) {
    guest.world.command("call Tower.wound with car = 0");
    guest.ask("Tower.RivivalPet", {{"pid", 1001}});
    CHECK(guest.world.command("get user.spar") == text(rubiesLeft));
  }
  CHECK(guest.world.command("get user_pet[1001].blood") == "0");

  guest.ask("EquipTower.init");
  guest.ask("EquipTower.switchTower", {{"type", 1}, {"open", 1}});
  const Json cellars{{"type", 1}, {"large_layer", 1}};
  // Nothing can be swept before a fight is won. After the victory below, the first request brings
  // the rewards and the next one doesn't.
  CHECK_FALSE(guest.ask("EquipTower.dare", cellars).has("addWards"));
  guest.ask("EquipTower.startFight", {{"etid", 101}});
  const Json report = guest.ask("EquipTower.endFight", {{"etid", 101}, {"win", 1}, {"typesFv", "2"}});
  CHECK(as<int>(report["fight_vip"][1]["num"]) == as<int>(report["fight_vip"][0]["num"]) - 1);  // the fight used the highest speed (2) once
  CHECK(guest.ask("EquipTower.dare", cellars).has("addWards"));
  CHECK_FALSE(guest.ask("EquipTower.dare", cellars).has("addWards"));
  takeErrors();
}
