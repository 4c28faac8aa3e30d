/*
 * Keeps the player's stock of sweeps, requests its recovery, sells more, and sorts the prizes of a
 * sweep. Load alone writes the record here and sets the time that RecoveryFinish waits for; the
 * two requests leave the record as it is.
 */
#include "features/stages/sweep/RaidsPort.h"

#include "engine/scene/loop.h"
#include "framework/PortLine.h"
#include "services/Language.h"
#include "services/Singleton.h"
#include "ui/popups/pieces.h"
#include "ui/stages/sweep.h"
#include "ui/tips/TipPort.h"

using namespace story;

DESCRIBE("zelq.ui.port.raids.RaidsPort", RaidsPort, void, Load, RecoveryFinish, AddRaids);
PORT(RaidsPort, {78, "user_raids", "Load"});

void RaidsPort::Load(const Json& json) {
  const bool isFirst = !userRaids;
  if (isFirst) userRaids = make<User_Raids>();
  fill(*userRaids, json);
  recoversAt = loop.realTime + userRaids->recoveryET;
  if (!isFirst) onValueChange(userRaids);
}

void RaidsPort::RecoveryFinish() {
  // currTime starts at 0 and is set when a request goes out, not when it succeeds, so a failed
  // request also waits 60 seconds.
  if (loop.realTime <= recoversAt || Singleton::curServerTime() - currTime < 60) return;
  currTime = Singleton::curServerTime();
  api(this, "Raids.RecoveryRaids", {}, [] {});
}

void RaidsPort::AddRaids() {
  constexpr int sweepsBought = 5;
  const int cost = !userRaids || userRaids->addRaidsNum < 2 ? 20 : 50;
  const auto buy = [this, cost] {
    if (hasRubies(cost)) api(this, "Raids.AddRaidsNum", {}, [] { tip()->ViewSys(say("Popups/bought")); });
  };
  tip()->ViewAnswer(say("Stage/askBuySweeps", cost, sweepsBought), {this, buy});
}

std::string story::inOrderOfRank(const std::string& award) {
  const auto rank = [](const std::string& entry) {
    static constexpr std::string_view signs[] = {"exp", "gold", "pf", "f_", "g_"};
    // The rank is the place of the first sign found, so an entry "f_3:1" (place 3) comes after
    // "gold:50" (place 1). An entry without a sign gets the end of the array and goes last. The
    // array is static so that places from different calls can be compared.
    return std::ranges::find_if(signs, [&](std::string_view sign) { return entry.find(sign) != std::string::npos; });
  };
  std::vector<std::string> entries = split(award);
  std::erase_if(entries, [](const std::string& entry) { return entry.starts_with("pexp_") || entry.starts_with("exp_"); });
  std::ranges::stable_sort(entries, {}, rank);
  return join(entries);
}
