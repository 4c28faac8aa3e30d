// His power has risen: the gain is counted into the total.
#include "data/heroes/PetPort.h"
#include "engine/motion/tween.h"
#include "framework/DataPort.h"
#include "shell/MainController.h"
#include "ui/blocks.h"
#include "ui/popups/pieces.h"
#include "ui/screens.h"
#include "ui/tips/chain.h"
#include "ui/top/MainTopBtn.h"
#include "ui/views/UIViewSwitcher.h"

namespace popups {
namespace {

struct PowerRise : Object {
  int powerOld = 0, powerAdd = 0;
};

class TipPowerUpV2 : public UIViewController<PowerRise> {
 public:
  Ref<Box> banner;
  Ref<Text> txtTotal, txtGain;
  void UpdateUI() override;

 private:
  void showLeft(int left);
  Routine play();
};

void TipPowerUpV2::UpdateUI() {
  object().box->blocksTouches = banner->blocksTouches = false;
  stopRoutines();
  killTweens(this), killTweens(banner.get());
  banner->object().setParent(&object());
  const bool overPage = bool(MainTopBtn::GetLastKey());  // there it stands in the bar, between title and purse
  hang(banner, overPage ? hangAt(.5f, 0, 56, 10) : hangAt(.5f, 0, 0, 96))->alpha = 1;
  showLeft(Data()->powerAdd);
  run(play());
}

void TipPowerUpV2::showLeft(int left) {
  setText(txtTotal, shortNumber(Data()->powerOld + Data()->powerAdd - left));
  setText(txtGain, left ? "+" + shortNumber(left) : "");
}

Routine TipPowerUpV2::play() {
  const double counting = Data()->powerAdd <= 100 ? .5 : 1;
  popIn(banner);
  co_await realSeconds(1.3);
  playKeySound("PowerUp");
  tween(counting, {this, [this](float done) { showLeft(toInt(Data()->powerAdd * (1. - done))); }},
        {.ease = EaseType::easeInSine, .unscaled = true});
  co_await realSeconds(counting);
  burst(txtTotal);
  tween(banner, "alpha", 0, .3, {.delay = 1, .unscaled = true});
  co_await realSeconds(1.3);
  view->Close();
}

int powerTold = -1;  // what he has last seen; also across battles
const AtReentry forgetPower{[] { powerTold = -1; }};

// While other popups have the player, the rise waits, and adds up.
void tellPowerRise() {
  if (PopupHold::any() || !LevelUpChain::isShowPower) return;
  const int power = User_pet::UserFightPower(), before = std::exchange(powerTold, power);
  if (before < 0 || power <= before) return;
  const Ref<PowerRise> rise = make<PowerRise>();
  rise->powerOld = before, rise->powerAdd = power - before;
  if (!tellOpen("TipPowerUpV2", rise))
    UIViewSwitcher::LoadToState("TipPowerUpV2", ViewState::Show, {.parent = TipPort::tipCanvasTf(), .data = rise, .additional = true});
}

// A moment later: the popups of the same reply are there by then.
void lookAtPowerSoon() {
  if (MainController::instance) MainController::instance->after(.4, [] { tellPowerRise(); }, Clock::real);
}

const WithMain watchesPower{WithMain::gains, [] {
                              Object* const town = MainController::instance.get();
                              port<PetPort>()->onUpdateUserFightPower.add(town, [] { lookAtPowerSoon(); });
                              PopupHold::onChanged.add(town, [] { lookAtPowerSoon(); });
                              tellPowerRise();
                            }};

}  // namespace

DESCRIBE("PowerRise", PowerRise, void, powerOld, powerAdd);
DESCRIBE("zelq.ui.tip.TipPowerUpV2", TipPowerUpV2, ViewController, banner, txtTotal, txtGain);

}  // namespace popups
