// The meals of the day: hours in which provisions are handed out. A missed meal costs rubies.
#pragma once
#include "data/player/stamina.h"
#include "framework/port.h"

class User;

namespace activities {

// One meal, as a screen shows it.
struct UserActionGet {
  enum { served, missed, taken, later };
  int index = 0, status = later;
  int timeS = 0, timeE = 0;  // seconds of the day
  int actionNum = 0, repickSpar = 0;
  std::string award;
};
// Returns a meal for each status. Those without hours are left out.
std::vector<UserActionGet> mealsOf(const std::vector<std::string>& status, const Json& hours);

class Port_actionGet : public Port {
 public:
  Ref<User_actionGet> userActivityAction;  // null until the server has sent it
  Event<> OnServerCallBack;                // the server has sent the state of the meals again
  int currentTimerIndex = -1;              // the value of bellsRung() in ReNewBuyAction.cpp that the record belongs to

  Port_actionGet();
  void LoadActionGet(const Json& record);
  std::vector<UserActionGet> meals() const;

 private:
  void followPlayer(Ref<User> user, const Json& changed);
};

}  // namespace activities
