// Guild sciences take effect in the next battle.
#include "battle/objects/FightDataVo.h"
#include "data/heroes/User_pet.h"
#include "features/guild/boss/fights.h"
#include "tests/battle/battle.h"

namespace {

// The leader's stats in the current battle.
Stats leaderInBattle() {
  // Slots can be empty and units can lack a userPet, so both are tested before the pid is
  // compared.
  for (const Ref<Character>& unit : BattleGame::manager().units.all)
    if (unit && unit->FightRoleVo()->userPet && unit->FightRoleVo()->userPet->pid == loadedPlayer()->roleId)
      return unit->FightRoleVo()->property;
  // FAIL leaves the test by an exception; the return after it only satisfies the compiler.
  FAIL("the leader isn't there");
  return {};
}

}  // namespace

TEST_CASE("the player's own science counts in the next battle, and the guild's courage only against its boss") {
  BattleGame fight({.player = {.veteran = true, .target = Painter::Target::none}});
  // A copy of the stats, so it stays valid after the battle is left.
  const Stats untaught = leaderInBattle();
  fight.leave();

  fight.play("server call Guild.study with which = 6");
  fight.play("server set own = guilds[user.gid], own.slv = \"0,0,5\"");
  bool told = false;
  // The commands above changed the server only. The battle reads the game's copy, so the guild is
  // fetched again and the next fight waits for the reply.
  api("Guild.init", {}, {forever(), [&] { told = true; }});
  REQUIRE(fight.drive.until([&] { return told; }, 10));
  fight.begin({});
  CHECK(leaderInBattle().hp > untaught.hp + 40);
  // The guild's third science is already at 5 here, yet attack must stay the same outside the boss
  // fight.
  CHECK(leaderInBattle().pAtk == untaught.pAtk);
  fight.leave();

  fight.begin({.launch = guild::startBossFight});
  // Against the boss the same science gives a fifth more attack, so 100 would become about 120;
  // the tolerance is one percent.
  CHECK(leaderInBattle().pAtk == doctest::Approx(untaught.pAtk * 1.2).epsilon(.01));
}

// Starts the fight by the ladder's own button, because each page tells the battle which sciences count in it.
TEST_CASE("a ladder science helps the player on the ladder only, and never the opponent") {
  BattleGame fight({.player = {.level = 40, .target = Painter::Target::none}});
  const float untaught = leaderInBattle().hp;
  fight.leave();
  fight.play("server set user.plv = \"0,0,0,0,0,0,0,0,0,20\"");
  fight.play("open Ladder");
  fight.play("wait Ladder/listPlayersInfo/3 30");
  fight.play("click Ladder/BtnFindPK");
  fight.play("begun");
  CHECK(leaderInBattle().hp > untaught + 1000);
  // The player gains over 1000 life, so a rival who stays within 100 of the hero's own property
  // can't have received the science.
  for (const Ref<FightDataVo>& rival : GameInfo::theirs().crew) CHECK(rival->property.hp < rival->userPet->Property().hp + 100);
  fight.leave();
  // An ordinary battle must give exactly the first value again, though the science is still
  // learnt.
  fight.begin({});
  CHECK(leaderInBattle().hp == untaught);
}
