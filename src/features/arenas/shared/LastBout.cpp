/*
 * Shows the latest match with its result, points and opposing wagon, and counts down to the next.
 * The countdown runs in any case; without a name, the result is empty and the opponent's wagon
 * stays hidden.
 */
#include "features/arenas/shared/LastBout.h"

#include "battle/session/neighbours.h"
#include "data/heroes/User_pet.h"
#include "features/heroes/lineup/CarWithCrew.h"
#include "services/Language.h"

namespace arenas {

DESCRIBE("LastBout", LastBout, void, ownCar, foeCar, txtResult, txtNext);

void LastBout::set(const Json& bout) {
  const std::string foe = bout["name"].text();
  const bool won = as<int>(bout["won"]) == 1;
  const int points = as<int>(bout["points"]);
  // A loss brings its own minus, so only a gain needs a sign: 12 becomes +12, -8 stays -8.
  const std::string gained = (points > 0 ? "+" : "") + text(points);
  setName(txtResult, foe.empty() ? "" : say(won ? "Arena/boutWon" : "Arena/boutLost", foe, gained));
  txtResult->look.colour = won ? theme::good : theme::bad;
  countdown(txtNext, as<int64_t>(bout["next"]), renewsPage,
            [](int64_t left) { return say("Arena/nextBout", Func::dateFormat("xx:xx:xx", std::max<int64_t>(left, 0))); });

  show(foeCar, !foe.empty());
  // Called before the return, so it also happens when there was no match.
  showCarWithCrew(ownCar, nullptr);
  if (foe.empty()) return;
  const auto car = make<heroes::OpponentCar>();
  car->user_formation = makeFrom<User_formation>(bout["user_formation"]);
  car->lv = as<int>(bout["lv"], 1);
  car->skin = as<int>(bout["skin"], -1);
  for (const Json& hero : bout["pets"].items()) car->listPets.add(make<User_pet>(hero));
  showCarWithCrew(foeCar, car);
}

}  // namespace arenas
