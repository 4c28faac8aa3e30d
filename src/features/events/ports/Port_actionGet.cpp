/*
 * Turns the server's statuses and the hours in Base_init into the list of meals that screens draw.
 * The statuses arrive in two ways, through the port's own record and through the player's record,
 * and both end up in the same userActivityAction. Nothing built from them is stored: meals() joins
 * statuses and hours anew at each call.
 */
#include "features/events/ports/Port_actionGet.h"

#include "data/Base_init.h"
#include "data/columns.h"
#include "data/player/UserPort.h"
#include "framework/PortLine.h"

namespace activities {

DESCRIBE("Port_actionGet", Port_actionGet, void, LoadActionGet);
PORT(Port_actionGet, {74, "user_action_get", "LoadActionGet"}).after("UserPort").released();

std::vector<UserActionGet> mealsOf(const std::vector<std::string>& status, const Json& hours) {
  std::vector<UserActionGet> meals;
  for (int i = 0; i < std::ssize(status); ++i) {
    const Json& meal = hours[text(i)];
    // The index stays the meal's place in the status list even when an earlier one is skipped,
    // because requests name a meal by it.
    if (!meal.isObject()) continue;
    meals.push_back({.index = i,
                     .status = as<int>(status[size_t(i)]),
                     .timeS = as<int>(meal["timeS"]),
                     .timeE = as<int>(meal["timeE"]),
                     .actionNum = numberOf(meal["awards"].text(), 1, ':'),
                     .repickSpar = numberOf(hours["cost"].text(), 1, ':'),
                     .award = meal["awards"].text()});
  }
  return meals;
}

Port_actionGet::Port_actionGet() {
  // This subscription is why the port is registered to come after UserPort.
  if (port<UserPort>()) port<UserPort>()->OnValueChanged.add(this, &Port_actionGet::followPlayer);
}

void Port_actionGet::followPlayer(Ref<User> user, const Json& changed) {
  // Other changes to the player must not make the screens redraw their meals.
  if (!changed.has("actGet") && !changed.has("actGetTime")) return;
  if (!userActivityAction) userActivityAction = make<User_actionGet>();
  userActivityAction->Load(user->actGet, user->actGetTime);
  OnServerCallBack();
}

void Port_actionGet::LoadActionGet(const Json& record) {
  if (!userActivityAction) userActivityAction = make<User_actionGet>();
  fill(*userActivityAction, record);
}

std::vector<UserActionGet> Port_actionGet::meals() const {
  if (!userActivityAction || !port<Base_init>()) return {};
  return mealsOf(userActivityAction->status, documentIn(port<Base_init>()->actionPro));
}

}  // namespace activities
