// Offers new items in the town, and reacts to new levels.
#include "engine/core/answer.h"
#include "features/mounts/ports/RidePort.h"
#include "platform/KestruneSDK.h"
#include "platform/SDKConnector.h"
#include "shell/MainController.h"
#include "ui/popups/TipGetNewItem.h"
#include "ui/tips/chain.h"
#include "ui/views/templates.h"

namespace popups {
namespace {

// Adds to the town's menu a card that offers to use or merge new items. Items gained while a page is open wait on it.
void putNewItemCard() {
  const Ref<MainController> town = MainController::instance;
  if (!town->m_mainMenu || !town->m_mainMenu->box) return;
  const Ref<TipGetNewItem> card = putPart<TipGetNewItem>(town->m_mainMenu);
  hang(Ref<Box>(card->object().box), hangAt(1, 1, -240, -150));
  card->object().setIndex(1);
  card->listen();
  const Ref<mounts::RidePort> mounts = mounts::rides();
  mounts->isContrastRideItem = true;
  mounts->OnContrastRideChipEvent = {card.get(), &TipGetNewItem::ContrastGetItem};
  mounts->_FightEndCheck();
}

void pointAtWhatOpened() {
  const Ref<MainController> town = MainController::instance;
  if (!town || !town->m_mainMenu || !town->m_mainMenu->active() || weakShows()) return;
  weakReset();
  weakNext("Main");
}

void tellPublisherOfLevel() {
  if (KestruneSDK::Instance()) KestruneSDK::Instance()->submitLogin(OrvelExtendDataInfo::Type_LvUp, "");
}

const WithMain offersNewItems{WithMain::gains, putNewItemCard};

static const Answer tellsOfLevel{pendingLevelUp, [] { return CheckOldLvUp(); }};
const bool followsLevels = [] {
  LevelUpChain::onReported.add(forever(), [] { tellPublisherOfLevel(), pointAtWhatOpened(); });
  LevelUpChain::onFinished.add(forever(), [] { pointAtWhatOpened(); });
  return true;
}();

}  // namespace
}  // namespace popups
