// Asks the server for the state of the meals whenever one has begun or ended.
#include "data/GameConfig.h"
#include "features/events/ports/Port_actionGet.h"
#include "net/api.h"
#include "services/Singleton.h"
#include "shell/MainController.h"

namespace events {
namespace {

class ReNewBuyAction : public Component {
 public:
  void onStart() override { every(1, &ReNewBuyAction::ReFresh, 0, Clock::real); }

 private:
  static Ref<activities::Port_actionGet> kitchen() { return port<activities::Port_actionGet>(); }

  // Returns a number that changes at midnight, and when a meal begins or ends. It changes five seconds late, so that the server's clock
  // has passed that time, too.
  static int bellsRung() {
    constexpr int late = 5, day = 86400;
    const int64_t now = secondsOnGameClock() - late, second = now % day;
    int rung = int(now / day) * 100;
    for (const activities::UserActionGet& meal : kitchen()->meals()) rung += (second > meal.timeS) + (second > meal.timeE);
    return rung;
  }

  void ReFresh() {
    if (!kitchen() || !kitchen()->userActivityAction) return;
    const int index = bellsRung(), now = Singleton::curServerTime();
    int& currentTimerIndex = kitchen()->currentTimerIndex;
    if (currentTimerIndex == -1) currentTimerIndex = index;
    if (index == currentTimerIndex || now - toJavaTime < 60) return;
    currentTimerIndex = index;
    toJavaTime = now;
    api(
        this, "ActionGet.getData", Json::members({}), [] { kitchen()->OnServerCallBack(); }, false);
  }

  int toJavaTime = 0;
};

const WithMain followsMeals{WithMain::running, [] { MainController::instance->object().getOrAdd<ReNewBuyAction>(); }};

}  // namespace

DESCRIBE("ReNewBuyAction", ReNewBuyAction, void);

}  // namespace events
