// The dots begin with the town's main screen.
#include "badges/Port_RedMessageV2.h"
#include "town/MainController.h"

static const WithMain followTown{WithMain::badges, [] {
  redV2()->Init();
  redV2()->UpdateAll();
  redV2()->OnAfterUpdateNode.addOnce(MainController::instance.get(), &MainController::UpdateTipUI);
}};
static const bool answersTips = (isTipRed = [](const char* what) { return redV2() && redV2()->IsTipRed(what, nullptr); }, true);
