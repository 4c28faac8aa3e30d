// Rubies never go unasked: more than small change only from where he has read what it costs.
#include "data/player/UserPort.h"
#include "drive/drive.h"
#include "engine/core/log.h"
#include "engine/interface/screen.h"
#include "net/SocketServer.h"
#include "ui/popups/buying.h"

// Who presses there has come for this one purchase, and sees its price; or it pays back more.
static const std::set<std::string> namesPrice{"TipDialog",         "TipShopShow",           "TipBuy",           "TipBuyExchange",
                                              "TipCostGet",        "TipResetFight",         "TipRideBuy",       "TipADSubCD",
                                              "TipBuyAction",      "TipResetName",          "TipEquipShopShow", "TipWeekendConfirm",
                                              "EBuyCell",          "DressUpSave",           "RideUpSave",       "GuildList",
                                              "ActivityPanelBank", "ActivityPanelTreasure", "TipBuySkillDialog"};

void Drive::comesToPay(Vec2 at) {
  if (SocketServer::isWaiting()) return;  // what is paid by then is for what he pressed before
  const Ref<Box> pressed = screen.hit(at);
  paidFrom = pressed ? pressed->object().name : "";
  for (Ref<SceneObject> above = pressed ? pressed->object().parent() : nullptr; above; above = above->parent())
    if (namesPrice.contains(above->name)) paidFrom.clear();
}

void Drive::countRubies() {
  if (!loadedPlayer()) return void(rubies = 0);  // he has logged out
  const int64_t now = loadedPlayer()->spar, gone = std::exchange(rubies, now) - now;
  if (gone > smallChange && !paidFrom.empty()) logError(format("{0} takes {1} rubies without a question", paidFrom, gone));
}
