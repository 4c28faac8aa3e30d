/*
 * Times the opening of the hero page with a long roster, by giving measureOpening a function that
 * makes up the heroes and the tables they need.
 */
#include "benchmarks/opening.h"
#include "data/heroes/PetPort.h"
#include "data/player/UserPort.h"
#include "framework/DataPort.h"
#include "tests/tables.h"

// 300 heroes. The player has two thirds of them.
static void madeUpHeroes() {
  Json rows, owned;
  for (int i = 0; i < 300; ++i) {
    rows.add({{"id", 1001 + i},
              {"isShow", 1},
              {"card_type", 1},
              {"career", 1 + i % 4},
              {"quality", 1 + i % 6},
              {"need", 20},
              {"name", "Hero " + text(i)},
              {"urlPic", "1003"},
              {"hp", 1000 + i},
              {"Attack", 100}});
    // Leaves out every third hero, so 200 are owned and 100 aren't. Number 4 is owned, with the
    // pid 1005 and the lv 5; number 3 isn't.
    if (i % 3) owned.add({{"uid", 7}, {"pid", 1001 + i}, {"lv", 1 + i % 60}, {"grow", 1}, {"pet_upgrade", 1}});
  }
  const Json step = {{"grow", 1}, {"star", 1}, {"star_type", 1}, {"phase", 1}}, grade = {{"grade", 2}, {"quality", 1}, {"cost_card", 5}};
  // The tables have to be open before the ports are created and loaded, since the player's rows
  // refer to them by pid.
  openTables(Json{{"base_pet", rows}, {"base_grow", Json::list({step})}, {"base_pet_grade", Json::list({grade})}}.dump());
  DataPort::CreatPort_DataPort();
  loop.destroyEnded();
  port<UserPort>()->Load({{"uid", 7}, {"lv", 60}});
  port<PetPort>()->Load(owned);
}

static void openRoster(benchmark::State& state) { measureOpening(state, "HeroPet", madeUpHeroes); }
BENCHMARK(openRoster)->Unit(benchmark::kMillisecond);
