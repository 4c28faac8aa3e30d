// Three generations of the screen on which a first role is made. They differ in how the other role comes to the front.
#include "engine/scene/loop.h"
#include "features/account/RoleChoice.h"
#include "login/Cover.h"

namespace account {
namespace {

// The roles stand on a stage that is turned.
class ChooseRoleController2 : public RoleChoice {
 public:
  void OnClickChagePage(int value) {
    if (!entering && value != position) arrive(value);
  }

 private:
  float patience() const override { return 8; }
  void onTap(int at) override { OnClickChagePage(at); }
  void onDrag(const Touch& touch) override {
    constexpr float range = 73, degreesPerUnit = .2f, fling = 120, atRest = range / 16;
    if (entering) return;
    if (touch.kind == Touch::dragStart) began = loop.realTime;
    const float from = float(position) * range, angle = std::clamp(from + (touch.start.x - touch.at.x) * degreesPerUnit, 0.f, range);
    if (touch.kind != Touch::dragEnd) return lean(angle / range);
    const float turned = std::abs(angle - from);
    arrive(turned > atRest || turned > fling * (loop.realTime - began) ? 1 - position : position);
  }
  double began = 0;
};
DESCRIBE("zelq.ui.chooserole.ChooseRoleController2", ChooseRoleController2, RoleChoice, OnClickChagePage);

// A swipe moves the camera from one to the other.
class ChooseRoleV3 : public RoleChoice {
 public:
  void OnBeforeShow() override { RoleChoice::OnBeforeShow(), OnClickBtnRandomName(); }
  void OnClickBtnConfirm() override {
    if (!isCameraAnimation) RoleChoice::OnClickBtnConfirm();
  }

 private:
  void onDrag(const Touch& touch) override {
    constexpr float dragXValueOnDrag = 20;
    const float dragX = touch.start.x - touch.at.x;
    if (touch.kind != Touch::dragEnd || isCameraAnimation || entering || std::abs(dragX) < dragXValueOnDrag) return;
    if (const int to = dragX > 0; to != position) run(moveCamera(to));
  }
  Routine moveCamera(int to) {
    constexpr float time = .65f;
    isCameraAnimation = true;
    for (float gone = 0; gone < time; gone += loop.delta) {
      lean(to ? gone / time : 1 - gone / time);
      co_await frame();
    }
    isCameraAnimation = false;
    arrive(to);
  }
  bool isCameraAnimation = false;
};
DESCRIBE("zelq.ui.chooserole.ChooseRoleV3", ChooseRoleV3, RoleChoice);

// A tap chooses, and draws a name that fits.
class ChooseRoleV4 : public RoleChoice {
 public:
  void OnBeforeShow() override { RoleChoice::OnBeforeShow(), OnClickBtnRandomName(); }
  void OnClickChangePostion(int pos) {
    if (!entering && pos != position) arrive(pos), OnClickBtnRandomName();
  }

 private:
  void onTap(int at) override { OnClickChangePostion(at); }
  void OnMessageSceneOpening() override { Cover::LoginTimeSave(), RoleChoice::OnMessageSceneOpening(); }
};
DESCRIBE("zelq.ui.chooserole.ChooseRoleV4", ChooseRoleV4, RoleChoice, OnClickChangePostion);

}  // namespace
}  // namespace account
