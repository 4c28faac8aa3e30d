// What a guild teaches shows in the next battle.
#include "battle/objects/FightDataVo.h"
#include "data/heroes/User_pet.h"
#include "features/guild/boss/fights.h"
#include "tests/battle/battle.h"

namespace {

// As the leader stands in the battle that runs.
Stats leaderInBattle() {
  for (const Ref<Character>& unit : BattleGame::manager().units.all)
    if (unit && unit->FightRoleVo()->userPet && unit->FightRoleVo()->userPet->pid == loadedPlayer()->roleId)
      return unit->FightRoleVo()->property;
  FAIL("the leader isn't there");
  return {};
}

}  // namespace

TEST_CASE("a level of the player's own science counts in the next battle, the guild's courage only against its boss") {
  BattleGame fight({.player = {.veteran = true, .target = Painter::Target::none}});
  const Stats untaught = leaderInBattle();
  fight.leave();

  fight.play("server call Guild.study with which = 6");
  fight.play("server set own = guilds[user.gid], own.slv = \"0,0,5\"");
  bool told = false;
  api("Guild.init", {}, {forever(), [&] { told = true; }});
  REQUIRE(fight.drive.until([&] { return told; }, 10));
  fight.begin({});
  CHECK(leaderInBattle().hp > untaught.hp + 40);
  CHECK(leaderInBattle().pAtk == untaught.pAtk);
  fight.leave();

  fight.begin({.launch = guild::startBossFight});
  CHECK(leaderInBattle().pAtk == doctest::Approx(untaught.pAtk * 1.2).epsilon(.01));
}
