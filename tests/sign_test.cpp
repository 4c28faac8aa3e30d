/*
 * Opens the sign-in and two popups in a real game, to check that the sign-in hides for the first
 * popup but stays for the next.
 */
#include <doctest/doctest.h>

#include "tests/game.h"
#include "ui/tips/TipDialogVo.h"
#include "ui/tips/TipPort.h"
#include "ui/tips/chain.h"

TEST_CASE("the sign-in makes way for the first popup of progress, and for no later one") {
  Game game({.veteran = true, .target = Painter::Target::none});
  const auto announce = [&](const std::string& popup) {
    if (popup == "TipOpenFunc") announceFunctions(functionsToCome(1));
    else OpenUI(popup, {.parent = container(Layer::FrontTop), .data = make<Tip_TeamLvUpVO>()});
    game.play("wait " + popup);
  };
  for (const std::string popup : {"TipOpenFunc", "TipTeamLvUp"}) {
    INFO(popup);
    game.play("click Main/toGift");
    game.play("wait SignSevenDay/btnSign");
    const Ref<SceneObject> gift = Drive::there("SignSevenDay").object;
    // The same popup comes twice over one sign-in window, which must be hidden the first time and
    // visible the second. Each kind of popup gets a newly opened window.
    for (const bool first : {true, false}) {
      announce(popup);
      CHECK(gift->active() == !first);
      game.play("close " + popup);
      game.play("gone " + popup);
      game.play("wait SignSevenDay/btnSign");
    }
    game.play("close SignSevenDay");
    game.play("gone SignSevenDay");
  }
}
