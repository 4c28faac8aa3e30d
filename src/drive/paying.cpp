// Logs an error when more than a few rubies are spent and no price was shown.
#include "data/player/UserPort.h"
#include "drive/drive.h"
#include "engine/core/log.h"
#include "engine/interface/screen.h"
#include "net/SocketServer.h"
#include "ui/popups/buying.h"

// Views and buttons that show the price of this one purchase, or pay back more than they cost.
static const std::set<std::string> namesPrice{"TipDialog",         "TipShopShow",           "TipBuy",           "TipBuyExchange",
                                              "TipCostGet",        "TipResetFight",         "TipRideBuy",       "TipADSubCD",
                                              "TipBuyAction",      "TipResetName",          "TipEquipShopShow", "TipWeekendConfirm",
                                              "EBuyCell",          "DressUpSave",           "RideUpSave",       "GuildList",
                                              "ActivityPanelBank", "ActivityPanelTreasure", "TipBuySkillDialog"};

void Drive::notePayingButton(Vec2 at) {
  if (SocketServer::isWaiting()) return;  // rubies that go now are for an earlier press
  const Ref<Box> pressed = screen.hit(at);
  paidFrom = pressed ? pressed->object().name : "";
  for (Ref<SceneObject> above = pressed ? pressed->object().parent() : nullptr; above; above = above->parent())
    if (namesPrice.contains(above->name)) paidFrom.clear();
}

void Drive::countRubies() {
  if (!loadedPlayer()) return void(rubies = 0);  // logged out
  const int64_t now = loadedPlayer()->spar, gone = std::exchange(rubies, now) - now;
  if (gone > smallChange && !paidFrom.empty()) logError(format("{0} takes {1} rubies without a question", paidFrom, gone));
}
