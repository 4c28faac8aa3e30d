// The game and the server both calculate which functions are open, and must agree. No way to a page may bypass its lock.
#include "data/OpenFunc.h"
#include "engine/io/authored.h"
#include "engine/io/files.h"
#include "shell/TownMenu.h"
#include "tests/content.h"
#include "tests/guest.h"

TEST_CASE("the game and the server open the same functions by level, mission and stage") {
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
      {"call Start.level with level = 1", 452},                                             // 452: auto battle, after stage 1-4
      {"call Start.story with to = 103", 452},  {"call Start.level with level = 22", 601},  // 601: the sweep, after mission 304
      {"set user.mid = '0|304'", 601},          {"call Start.story with to = 104", -452},   {"set user.mid = '1|304'", -601},
      {"set user.mid = '0|309'", -701},         {"call Start.level with level = 60", -2510}};  // negative: open by then
  for (const auto& [state, function] : states) {
    CAPTURE(state);
    he.lever(state);
    CHECK(admits(std::abs(function)) == (function < 0));
    for (const Ref<Base_openFunc> row : OpenFunc::baseList.all())
      if (row->typeID != int(BtnFuncCellType::h活动公告))  // the game also needs a notice to show
        CHECK_MESSAGE(admits(row->typeID) == OpenFunc::IsOpen(row->typeID), row->typeID);
  }
  he.lever("set user.mid = '0|303', user.lv = 9");
  CHECK_THROWS_WITH(he.world.command("call Level.admits with function = 'RaidsV2'"), doctest::Contains("stage 3-2"));
  CHECK_THROWS_WITH(he.world.command("call Level.admits with function = 'GuildTownUI'"), "Opens at level 12.");
}

TEST_CASE("links from tables and from other features respect the lock of a page") {
  Guest he;
  useContent();
  he.lever("call Start.level with level = 1");
  // Pages that need no lock. Some are open from the first day, or while they are offered. Others have a condition of their own, such as the
  // first tower, or are reached only from a locked page.
  const std::set<std::string> free{
      "ActivityFirstImpulse", "BagSelectPanelV2",     "BreakDownEXP", "GuideStrengthen",   "HeroPanel", "MonThCardharge",
      "TowerPanel",           "HeroContents",         "Godstatue",    "TowerWarFormation", "GameGuess", "GuildBoss",
      "GuildDevoteList",      "GuildScienceAddition", "Manito",       "SelectCopy",        "CoinHouse"};
  const auto isClosed = [](const std::string& view) { return !OpenFunc::IsOpen(view, {}, false); };

  std::map<std::string, std::string> rooms;  // the feature of each page
  std::set<std::string> locked;              // features with a lock
  for (const std::string& file : listFiles("content/views", true)) {
    const std::vector<std::string> path = split(file, '/');
    const std::string view = path.back().substr(0, path.back().find('.'));
    const std::string says = "\n" + readFile("content/views/" + file);
    const bool isPage = says.find("\nkind: ") == says.npos || says.find("\nkind: page") != says.npos;
    if (path.size() < 2 || !isPage) continue;
    rooms[view] = path[0];
    if (isClosed(view)) locked.insert(path[0]);
  }
  REQUIRE(locked.size() > 10);
  const auto check = [&](const std::string& view, const std::string& door) {
    const auto room = rooms.find(view);
    const bool hasRow = bool(OpenFunc::baseList.first([&](const Base_openFunc& row) { return row.viewName == view; }));
    if (room != rooms.end() && locked.contains(room->second) && !hasRow && !free.contains(view))
      CHECK_MESSAGE(isClosed(view), door, " opens ", view);
  };

  for (const std::string& file : listFiles("content", true)) {
    const bool isTable = file.starts_with("tables/") || file.starts_with("world/");
    if (!isTable || !file.ends_with(".csv") || file.ends_with("base_openfunc.csv")) continue;
    const std::vector<CsvLine> lines = parseCsv(readFile("content/" + file));
    for (const char* column : {"view", "viewName", "viewname", "jump", "func"})
      if (const auto at = std::ranges::find(lines[0].cells, column); at != lines[0].cells.end())
        for (const CsvLine& line : lines) {
          const std::string& jump = line.cells[size_t(at - lines[0].cells.begin())];
          check(jump.substr(0, jump.find('/')), file);
        }
  }
  for (const Ref<Base_menu> entry : TownMenu::rows.all())
    if (!entry->view.empty() && !OpenFunc::IsOpen(entry->func)) CHECK_MESSAGE(isClosed(entry->view), "the padlock of ", entry->key);
  for (const std::string& file : listFiles("src/features", true)) {
    const std::vector<std::string> calls = splitAll(readFile("src/features/" + file), "OpenUI(\"");
    for (size_t i = 1; i < calls.size(); ++i)
      if (const std::string view = calls[i].substr(0, calls[i].find('"')); rooms.contains(view) && rooms[view] != split(file, '/')[0])
        check(view, file);
  }
}
