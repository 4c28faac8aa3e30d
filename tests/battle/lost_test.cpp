// A lost fight pays nothing, and leads back to the page where it began.
#include "tests/battle/battle.h"

namespace {

// Collects what the player owns and has achieved, such as "user.gold=5" and "user_copy.3.isPass=1", but neither what a fight costs nor the
// badges that losers get.
void noteWinnings(const Json& of, const std::string& path, std::set<std::string>& found) {
  // The purse keys count only in the table "user", while the feats count under any path. Both are
  // compared with the last part of the path alone.
  static const std::set<std::string, std::less<>> purse{"gold", "spar", "exp", "wood", "iron", "jade", "layer"},
      feats{"isPass", "ispass", "starMissionStatus", "layers", "max_layer", "cidMax"};
  const std::string table = path.substr(0, path.find('.'));
  // In these tables every leaf is noted, whatever its key, so a new item shows up through all its
  // fields.
  const bool isGoods = table == "user_item" || table == "user_equip" || table == "user_gem";
  // Objects and arrays are walked down to their leaves, and each step adds a key or an index to
  // the path. A leaf becomes one string of path and value, so two snapshots can be compared as
  // plain sets.
  if (of.isObject())
    for (const auto& [key, value] : of.members()) noteWinnings(value, path.empty() ? key : path + "." + key, found);
  else if (of.isArray())
    for (int i = 0; i < int(of.size()); ++i) noteWinnings(of[i], path + "." + text(i), found);
  else if (const std::string key = path.substr(path.rfind('.') + 1);
           isGoods || feats.contains(key) || (table == "user" && purse.contains(key)))
    found.insert(path + "=" + of.dump());
}

// One row of the table below: where a fight starts, how to reach it, and which button on the
// FightResult page leaves it.
struct Fight {
  const char* view;                // the page where the fight begins, and to which it leads back
  std::vector<std::string> steps;  // buttons to press there, or whole commands
  const char* back = "btnLeft";
};

// The steps to a fight for a token that the player lacks.
std::vector<std::string> snatching(const std::string& token) {
  // The token is put into the JSON argument, so "rf_5102:6" gives "need": "rf_5102:6". These
  // buttons belong to the page TipRideSnatch and not to the fight's own view, so each step is
  // written as a whole command with a space in it.
  return {R"(open TipRideSnatch {"$type": "TipRideSnatchVo", "need": ")" + token + "\"}",
          "wait TipRideSnatch/tipRideSnatchList/0/OnClickFight", "step 1", "click TipRideSnatch/tipRideSnatchList/0/OnClickFight"};
}

// A step without a space is a path below the row's view. The rows that name a third value have
// another button than btnLeft on their result page.
const std::vector<Fight> fights{
    {"Campaign", {"chapters/1", "passView/tracks/1/0", "passView/readyFight/btnFight"}},
    {"Swordsman", {"inCells.0", "panelPass/cells.0", "panelPass/readyFight/btnFight"}},
    {"CampingDown", {"OnClickFight"}},
    {"HorseProtect", {"OnClickFight"}},
    {"HeroContents", {"obj_btn_fight"}},
    {"LieZhuan", {"m_main/1", "readyFv/btnFight"}, "R1"},
    {"Dailycopy", {"OnClick_Fight"}},
    {"Ladder", {"BtnFindPK"}, "R1"},
    {"Tower", {"btnFight"}},
    {"TowerEquip", {"towerSelect/enter.0", "btnFight"}, "btnMiddleLeft"},
    {"RewardOrder", {"rewardOrder_Frames.0", "selectPage/1/0", "selectPage/1/6", "selectPage/1/12", "OnClickConfirm", "OnClickFight"}},
    {"EnemyFormation", {"OnClickFight"}},
    {"Escort", {"btnGo", "wait Escort/OnClickFight 25", "OnClickFight"}, "btnMiddleLeft"},
    {"RideSystem", snatching("rf_5102:6"), "R1"},
    {"RideDressUpV2", snatching("rf_5002:30"), "R1"},
};

std::set<std::string> winningsOf(Game& game) {
  std::set<std::string> found;
  noteWinnings(Json::parse(game.world.command("get player(me)")), "", found);
  return found;
}
}  // namespace

TEST_CASE("a lost fight pays nothing, and leads back to the page where it began") {
  Game game({.level = 40, .veteran = true});
  // All the fights run one after another in this one game, so the stocks are filled once for the
  // whole table.
  game.play("server set user.oldLv = user.lv, user.food = 999, user.action = 500, user.actionTime = now");
  for (const Fight& fight : fights) {
    const std::string view = fight.view, back = std::string("FightResult/") + fight.back;
    INFO(view);
    game.play("open " + view);
    game.play("wait " + view);
    for (const std::string& step : fight.steps) {
      // A space marks a whole command, which is played as it stands. A plain button becomes three
      // lines: "btnFight" on the Tower page turns into "wait Tower/btnFight", "step 1" and "click
      // Tower/btnFight".
      const bool isCommand = step.find(' ') != std::string::npos;
      for (const std::string& line :
           isCommand ? std::vector{step} : std::vector{"wait " + view + "/" + step, std::string("step 1"), "click " + view + "/" + step})
        game.play(line);
    }
    game.play("begun");
    // The snapshot is taken after the fight has begun, so that whatever changed on the way into it
    // isn't mistaken for winnings.
    const std::set<std::string> before = winningsOf(game);
    CHECK(game.play("finish lost") == "lost");
    game.play("wait " + back + " 40");
    game.play("step 1");
    std::vector<std::string> won;
    // Both sets are sorted, as set_difference requires. What remains are the strings that are new
    // since the snapshot, so a changed value counts too: gold going from 5 to 3 would appear as
    // "user.gold=3".
    std::ranges::set_difference(winningsOf(game), before, std::back_inserter(won));
    CHECK(join(won) == "");
    game.play("click " + back);
    game.play("wait " + view + " 40");
  }
}
