/*
 * Holds the state of the tournament and updates it from the server's messages. The constructor
 * ties three message names to the handlers. HandlerOpen stores the season and the player and then
 * forces reactiveData, which the screen listens to; the two handlers for awards change their data
 * without this signal.
 */
#include "features/arenas/sport/Port_LadderSuper.h"

#include "data/heroes/Port_Formation.h"
#include "framework/PortLine.h"
#include "net/SocketController.h"

namespace arenas {

DESCRIBE("User_LadderSuper", User_LadderSuper, void, uid, lv, pointC, point, coin, enterInThisSeason, enterAfterUp, fightNum, fightWin,
         ticket, rankR);
DESCRIBE("Base_LadderSuper", Base_LadderSuper, void, cost);
DESCRIBE("zelq.ui.port.laddersuper.Port_LadderSuper", Port_LadderSuper, void, timeAward, HandlerOpen, HandlerOpenAward,
         HandlerGetMissiomAward);
PORT(Port_LadderSuper).stays();

Port_LadderSuper::Port_LadderSuper() {
  SocketController::SetHandler("superSport", {this, &Port_LadderSuper::HandlerOpen});
  SocketController::SetHandler("sSportMis", {this, &Port_LadderSuper::HandlerOpenAward});
  SocketController::SetHandler("sSportMisAw", {this, &Port_LadderSuper::HandlerGetMissiomAward});
}

void Port_LadderSuper::Reset() {
  userData = nullptr;
  baseData = nullptr;
  LevelAward = nullptr;
  // For season 0 the screen shows no season text.
  Season(0);
  timeSeason(0);
  timeAward.clear();
  ListMission.clear();
  // userData and baseData are plain fields, so without this call nobody would hear that they are
  // gone.
  reactiveData.force();
}

bool Port_LadderSuper::promotionIsOpen() const {
  if (!userData || !GetBaseLvBuyID(userData->lv)) return false;
  const Ref<Base_LadderSuper_Lv> next = GetBaseLvBuyID(userData->lv + 1);
  // At the highest level next is null and no promotion is possible. Reaching the limit is enough:
  // if the next level needs 1200 points, 1200 will do and 1199 won't.
  return next && userData->point >= next->point;
}

void Port_LadderSuper::HandlerOpen(const Json& json) {
  if (json.has("user")) userData = makeFrom<User_LadderSuper>(json["user"]);
  // The present value is the default, so a message without a season leaves it as it is.
  timeSeason(as<int>(json["teSeason"], timeSeason()));
  Season(as<int>(json["season"], Season()));
  if (json.has("base")) baseData = makeFrom<Base_LadderSuper>(json["base"]);
  if (json.has("formation")) port<Port_Formation>()->Load(json["formation"]);
  reactiveData.force();
}

void Port_LadderSuper::HandlerOpenAward(const Json& json) {
  if (json.has("lvAward")) LevelAward = makeFrom<User_LadderSuper_LevelAward>(json["lvAward"]);
  // Emptied only when new missions come, so a message with just the level award keeps the list.
  if (json.has("mission")) ListMission.clear();
  for (const Json& each : json["mission"].items()) ListMission.push_back(makeFrom<User_LadderSuper_Mission>(each));
  read(json["timeDailyAw"], timeAward);
}

void Port_LadderSuper::HandlerGetMissiomAward(const Json& json) {
  if (!json.has("mission")) return;
  const auto changed = makeFrom<User_LadderSuper_Mission>(json["mission"]);
  const auto known = std::ranges::find_if(ListMission, [&](const auto& mission) { return mission->mid == changed->mid; });
  // Replaces the whole mission. One whose mid isn't in the list is ignored.
  if (known != ListMission.end()) *known = changed;
}

}  // namespace arenas
