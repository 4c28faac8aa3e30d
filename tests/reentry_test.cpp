// After another player's login nothing of the last player is left, neither in ports that others hold nor in static variables.
#include "features/arenas/matching/RankingCompetitionPort.h"
#include "features/arenas/sport/Port_LadderSuper.h"
#include "features/endless/Port_Endless.h"
#include "features/recharge/ports.h"
#include "features/record/vip/Port_Fight_Vip.h"
#include "features/sidemodes/dig/Port_DigAStar.h"
#include "features/towers/holy/Port_TowerWar.h"
#include "features/worldboss/starrelics/Port_HangupCopy.h"
#include "shell/MainController.h"
#include "shell/maps.h"
#include "tests/content.h"
#include "tests/guest.h"
#include "ui/stages/sweep.h"

// The test fills state by real requests, resets, and reads the same state through the same
// functions. A port that keeps new per-player data belongs in the table, or a leftover there goes
// unnoticed.
TEST_CASE("a new login leaves nothing of the last player") {
  const struct {
    const char* request;
    // A plain function pointer is enough because none of the lambdas captures anything. Sizes and
    // presence are both turned into int, so that above 0 means filled and 0 means empty for all
    // rows.
    int (*has)();
  } cases[] = {
      {"WarTower.open", [] { return int(holyTowers()->GetUserAll().size()); }},
      {"Dig.open", [] { return int(sidemodes::digs()->listMap.size()); }},
      {"HangupCopy.open", [] { return int(bool(port<relics::Port_HangupCopy>()->userData)); }},
      {"SuperSport.open", [] { return int(bool(arenas::sport()->userData)); }},
      {"Matching.open", [] { return int(bool(arenas::matching()->user_Matching)); }},
      {"Endless.openMission", [] { return int(port<endless::Port_Endless>()->ListMission.size()); }},
      {"FightVip.getData", [] { return int(port<Port_Fight_Vip>()->user_Fight_Vips.size()); }},
      {"PlanCharge4DailyAw.open", [] { return int(bool(port<recharge::Port_ActivitySecondCharge>()->userData)); }},
      {"OnApp.onAppHold", [] { return int(bool(port<recharge::PortFirstChargeAward>())); }},
  };
  useContent();
  Guest guest({.level = 60, .veteran = true});
  // Without this check, a request that stored nothing would let the comparison with 0 after the
  // reset pass without proving anything.
  for (const auto& each : cases) {
    guest.ask(each.request);
    CHECK_MESSAGE(each.has() > 0, each.request);
  }
  std::string* const notes[] = {&mapAfterFight, &MainController::READY_OPEN_NAME, &RaidsV2VO::wanted};  // outside the ports
  // The text must not be empty, because the reset is recognized by the strings being empty
  // afterwards.
  for (std::string* note : notes) *note = "his";
  DataPort::Reset();
  for (const auto& each : cases) CHECK_MESSAGE(each.has() == 0, each.request);
  for (const std::string* note : notes) CHECK(*note == "");
  takeErrors();
}
