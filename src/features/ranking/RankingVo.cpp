/*
 * Turns the server's rows into RankingVo objects that a board can draw. Each SetDataFor method
 * ends up in readPlayer for the shared fields and then adds what its board needs, such as a score
 * in words, a place or a lineup. A lineup passes through setLineup, which stores the formation and
 * lets SetPets build the heroes from it. The functions at the end word the scores, for these rows
 * as well as for the player's own.
 */
#include "features/ranking/RankingVo.h"

#include "data/contests/ladder.h"
#include "data/heroes/User_pet.h"
#include "data/player/UserPort.h"
#include "data/stages/Port_copy.h"
#include "engine/interface/blocks.h"
#include "services/Language.h"

namespace ranking {

DESCRIBE("zelq.ui.rank.RankingVo", RankingVo, void, uid, name, lv, rank, fight, vip, praise, flower, (starNum, "star_num"), avatar,
         ispass_num, country);
DESCRIBE("zelq.ui.rank.RankingEnterList_VO", RankingEnterList_VO, void, type, listnote);

void RankingVo::readPlayer(const Json& data) {
  // setLineup runs only if both position keys are there, so the heroes are cleared here; otherwise
  // a row read again could keep old ones.
  listPets.clear();
  fill(*this, data);
  point = data["lp"].isNull() ? "0" : data["lp"].text();
  // A skin of 0 is stored as -1, while an absent one changes nothing.
  if (!data["skin"].isNull()) skin = as<int>(data["skin"]) ? as<int>(data["skin"]) : -1;
  if (!data["ride_pos"].isNull()) ride_pos = data["ride_pos"].text();
  if (data.has("pet_pos") && data.has("part_pos")) setLineup(data);
}

void RankingVo::SetDataForUser(const Json& data) {
  readPlayer(data);
  // This must follow readPlayer, because it replaces the fight value read there.
  if (data.has("ladderfight")) fight = data["ladderfight"].text();
  if (data.has("ispass_num")) info = say("Ranking/stages") + text(ispass_num);
}

void RankingVo::SetDataForEndLess(const Json& data) {
  readPlayer(data);
  const int waves = as<int>(data["wave"]), minutes = as<int>(data["timeMin"]);
  // Both numbers must be at least 1: 12 waves in 0 minutes give an empty text.
  info = waves < 1 || minutes < 1 ? "" : wavesAndMinutes(waves, minutes);
  if (const auto& cars = data["cars"].items(); !cars.empty() && cars[0].has("user_formation")) setLineup(cars[0]["user_formation"]);
}

void RankingVo::SetDataForLadderSuper(const Json& data, int place) {
  readPlayer(data);
  rank = place;
  info = say("Ranking/points", shortNumber(as<int>(data["point"])));
  // A row without "sslv" counts as level 1. The level's name goes on a second line, if the table
  // has one.
  if (const auto level = Base_LadderSuper_Lv::table.find(data.has("sslv") ? as<int>(data["sslv"]) : 1)) info += "\n" + level->name;
}

void RankingVo::SetDataForGuildBoss(const Json& data, int place) {
  SetDataForUser(data);
  // The key only tells that there is a rank; the number comes from the place in the list.
  if (data.has("rank")) rank = place;
  info = guildAndDamage(data);
}

void RankingVo::setLineup(const Json& lineup) {
  user_formation = make<User_formation>();
  user_formation->setData(lineup);
  SetPets();
}

void RankingVo::SetPets() {
  if (!user_formation) return;
  listPets.clear();
  for (const std::string& slot : split(user_formation->pet_pos + "," + user_formation->part_pos)) {
    // A "0" is an empty slot: "12,0,7" and "0,3" give the heroes 12, 7 and 3.
    if (slot == "0") continue;
    const Ref<User_pet> hero = make<User_pet>();
    hero->pid = as<int>(slot);
    hero->lv = 1;
    hero->pet_upgrade = 1;
    listPets.add(hero);
  }
}

std::string wavesAndMinutes(int waves, int minutes) { return say("Endless/waves", waves) + "\n" + say("Endless/minutes", minutes); }

std::string guildAndDamage(const Json& row) {
  const std::string guild = row.has("gname") ? say("Ranking/guild") + say("Number/colon") + row["gname"].text() : "";
  return row.has("count") ? guild + "\n" + say("Guild/damageDone", shortNumber(as<double>(row["count"]))) : guild;
}

int stagesPassed() {
  const Ref<User_copy> passed = port<Port_copy>()->getLastCopy(Base_copy::TYPE_MAIN, true);
  return passed ? passed->baseData()->cid : 0;
}

}  // namespace ranking
