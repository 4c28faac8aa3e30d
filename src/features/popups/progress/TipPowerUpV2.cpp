// A banner for a rise of the player's power: it counts the gain into the total.
#include "data/heroes/PetPort.h"
#include "engine/interface/reading.h"
#include "engine/interface/screen.h"
#include "engine/motion/tween.h"
#include "framework/DataPort.h"
#include "shell/MainController.h"
#include "ui/blocks.h"
#include "ui/popups/pieces.h"
#include "ui/screens.h"
#include "ui/tips/chain.h"
#include "ui/top/MainTopBtn.h"
#include "ui/views/UIViewManager.h"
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
  void onUpdate() override;

 private:
  size_t popupsThere = 0;
  void place();
  void showLeft(int left);
  Routine play();
};

std::vector<Ref<SceneObject>> openPopups() {
  std::vector<Ref<SceneObject>> open;
  for (const Ref<UIView>& view : UIViewManager::instance()->managedViews) {
    if (!view || !view->object().active() || view->viewState != ViewState::Show) continue;
    if (view->object().child("dim")) open.push_back(&view->object());
    for (SceneObject* const piece : view->object().children())  // a popup inside a page, such as its results
      if (piece->activeSelf() && piece->child("dim")) open.push_back(piece);
  }
  return open;
}

// Returns a place for the banner, if possible without words or buttons: below a popup, and on a page between title and purse, below the
// tabs or near the bottom. In the town it is in the sky.
Hang freePlace() {
  std::vector<Ref<SceneObject>> views = openPopups();
  const bool isPopup = !views.empty();
  if (const Ref<TopVO> page = MainTopBtn::GetLastKey(); !isPopup && page && page->view) views.push_back(page->view);
  if (views.empty()) return hangAt(.5f, 0, 250, 72);
  std::vector<Rect> read;
  for (const Ref<SceneObject>& view : views) {
    for (const Ref<Text>& words : view->allBelow<Text>(false))
      if (!words->text.empty()) read.push_back(seenAt(*words));
    for (const Ref<Button>& button : view->allBelow<Button>(false))
      if (const Rect seen = seenAt(*button); seen.w < display->painter.screen.x) read.push_back(seen);
  }
  constexpr Vec2 size{240, 48}, places[] = {{0, 664}, {56, 10}, {-500, 560}, {0, 560}};
  const auto isFree = [&](Vec2 place) {
    const Rect whole{display->painter.screen.x / 2 + place.x - size.x / 2, place.y, size.x, size.y};
    return std::ranges::none_of(read, [&](const Rect& each) { return each.meet(whole).w > 0 && each.meet(whole).h > 0; });
  };
  const Vec2* const found = std::find_if(std::begin(places) + !isPopup, std::end(places), isFree);
  const Vec2 place = found == std::end(places) ? places[3] : *found;  // none is free: better over a picture than over tabs
  return hangAt(.5f, 0, place.x, place.y);
}

void TipPowerUpV2::UpdateUI() {
  object().box->blocksTouches = banner->blocksTouches = false;
  stopRoutines();
  killTweens(this);
  killTweens(banner.get());
  banner->object().setParent(&object());
  place();
  banner->alpha = 1;
  txtTotal->object().getOrAdd<CountsTo>()->words = shortNumber(Data()->powerOld + Data()->powerAdd) + " +" + shortNumber(Data()->powerAdd);
  txtGain->object().getOrAdd<CountsTo>();  // gives readers of the screen no words: those of txtTotal include the gain
  showLeft(Data()->powerAdd);
  run(play());
}

// Moves the banner if a popup opens or closes meanwhile.
void TipPowerUpV2::onUpdate() {
  if (openPopups().size() != popupsThere) place();
}

void TipPowerUpV2::place() {
  popupsThere = openPopups().size();
  hang(banner, freePlace());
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

int powerTold = -1;  // the power last shown to the player; battles don't reset it
const AtReentry forgetPower{[] { powerTold = -1; }};

// Shows how much the power has risen since the last time. While other popups are open, it waits.
void tellPowerRise() {
  if (PopupHold::any() || !LevelUpChain::isShowPower) return;
  const int power = User_pet::UserFightPower(), before = std::exchange(powerTold, power);
  if (before < 0 || power <= before) return;
  const Ref<PowerRise> rise = make<PowerRise>();
  rise->powerOld = before;
  rise->powerAdd = power - before;
  if (!tellOpen("TipPowerUpV2", rise))
    UIViewSwitcher::LoadToState("TipPowerUpV2", ViewState::Show, {.parent = TipPort::tipCanvasTf(), .data = rise, .additional = true});
}

// Waits a moment, so that the popups of the same reply open first.
void lookAtPowerSoon() {
  if (MainController::instance)
    MainController::instance->after(
        .4, [] { tellPowerRise(); }, Clock::real);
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
