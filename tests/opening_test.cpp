// The game and the world each reckon which functions are open, and mean the same.
#include "data/OpenFunc.h"
#include "tests/content.h"
#include "tests/guest.h"

TEST_CASE("what the game holds open the world admits, and nothing else: by level, mission and stage") {
  Guest he;
  useContent();
  const auto admits = [&](int function) {
    try {
      return he.world.command("call Level.admits with function = " + text(function)) == "ok";
    } catch (const std::runtime_error&) {
      return false;
    }
  };
  const std::pair<const char*, int> states[] = {
      {"call Start.level with level = 1", 452},                                             // auto battle, after stage 1-4
      {"call Start.story with to = 103", 452},  {"call Start.level with level = 22", 601},  // the sweep, with a mission
      {"set user.mid = '0|304'", 601},          {"call Start.story with to = 104", -452},   {"set user.mid = '1|304'", -601},
      {"set user.mid = '0|309'", -701},         {"call Start.level with level = 60", -2510}};  // negative: open by then
  for (const auto& [state, function] : states) {
    CAPTURE(state);
    he.lever(state);
    CHECK(admits(std::abs(function)) == (function < 0));
    for (const Ref<Base_openFunc> row : OpenFunc::baseList.all())
      if (row->typeID != int(BtnFuncCellType::h活动公告))  // also needs notices to be there
        CHECK_MESSAGE(admits(row->typeID) == OpenFunc::IsOpen(row->typeID), row->typeID);
  }
  he.lever("set user.mid = '0|303', user.lv = 9");
  CHECK_THROWS_WITH(he.world.command("call Level.admits with function = 'RaidsV2'"), doctest::Contains("stage 3-2"));
  CHECK_THROWS_WITH(he.world.command("call Level.admits with function = 'GuildTownUI'"), "Opens at level 12.");
}
