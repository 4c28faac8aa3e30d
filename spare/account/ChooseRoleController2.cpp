// The making of a first role on a stage that is turned, by a drag or by the roles' heads.
#include <cmath>

#include "engine/motion/tween.h"
#include "engine/scene/loop.h"
#include "features/account/roles/RoleChoice.h"
#include "services/Number2String.h"
#include "ui/popups/pieces.h"

namespace account {
namespace {

class ChooseRoleController2 : public RoleChoice {
 public:
  float curEurPositionY = POSITION_0;  // the stage's angle; in a drag it runs on past the limits

  void OnBeforeShow() override {
    RoleChoice::OnBeforeShow();
    curEurPositionY = POSITION_0;
  }
  void OnClickChagePage(int value);
  void OnClickBtnConfirm() override;
  void SendToServer();
  void SendToServer2() { SendToServerToGame(Number2String::CAREER_NAME(position)); }
  void TestAnimation() { ModelAnimationPlay(position, PersonModel::WIN, true); }
  void playA() { scale(&stage->object(), {1.04f, 1.04f, 1}, .6); }  // the camera comes closer
  void playB() { scale(&stage->object(), {1, 1, 1}, .6); }

 private:
  static constexpr float POSITION_0 = 260, POSITION_1 = 333, spacing = (POSITION_1 - POSITION_0) / 4;
  enum Status { risen, lowered, rising };

  float patience() const override { return 8; }
  void onModel(int role) override { ModelAnimationPlay(role, role == position ? ANI_START_UI : ANI_IDLE_DOWN, true); }
  void onDrag(const Touch& touch) override;
  void release();
  void turnStage(float angle);
  float stageAngle() const { return std::clamp(curEurPositionY, POSITION_0, POSITION_1); }
  void UpdateCurrentStatus();
  void raise(int role);
  void lower(int role);
  void AnimationRollPlay(int role, float time, bool greets);
  void arrive(int role, bool greets);
  std::string cheer() const { return text(roleId()) + "win"; }

  Status heroStatus[2] = {risen, lowered};
  int direction = 0, curSpecing = 0;  // 1: towards the second role; the band that the angle was last seen in
  bool isRollAnimation = false, isDraging = false;
  float startY = 0, lastX = 0;
  double dragBegan = 0;
};
DESCRIBE("zelq.ui.chooserole.ChooseRoleController2", ChooseRoleController2, RoleChoice, curEurPositionY, OnClickChagePage, SendToServer,
         SendToServer2, TestAnimation, playA, playB);

// --- dragging

void ChooseRoleController2::onDrag(const Touch& touch) {
  constexpr float step_stage = 3, degreesPerUnit = .07f;
  if (isRollAnimation || entering) return;
  if (touch.kind == Touch::dragStart) {
    isDraging = true;
    dragBegan = loop.time;
    startY = curEurPositionY = stageAngle();
    lastX = touch.at.x;
  }
  if (!isDraging) return;
  if (const float moved = touch.at.x - std::exchange(lastX, touch.at.x); moved != 0) {
    direction = moved > 0 ? -1 : 1;
    turnStage(curEurPositionY - moved * degreesPerUnit * step_stage);
  }
  if (touch.kind == Touch::dragEnd) release();
}

// A fling goes the way of the finger. Else the stage falls back while it has hardly left an end, and otherwise brings the other role.
void ChooseRoleController2::release() {
  constexpr float fling = 120, hardly = spacing / 4;
  const float y = stageAngle(), rotY = std::abs(startY - y);
  isDraging = false;
  const bool isFling = rotY > fling * (loop.time - dragBegan);
  if (!isFling && (y == POSITION_0 || y == POSITION_1)) return AnimationRollPlay(y == POSITION_1, .1f, false);
  const int role = isFling ? direction > 0 : y <= POSITION_0 + hardly ? 0 : y > POSITION_1 - hardly ? 1 : 1 - position;
  playKeySound("ScrollCity");
  AnimationRollPlay(role, 1, isFling || role != position || rotY >= hardly);
}

void ChooseRoleController2::OnClickChagePage(int value) {
  if (isRollAnimation || entering || value == position) return;
  SetCurrentChooseFx(value);
  objRoleInfo[size_t(position)]->slide(false);
  playKeySound("ScrollCity");
  AnimationRollPlay(value, 1, true);
}

// --- turning

void ChooseRoleController2::turnStage(float angle) {
  curEurPositionY = angle;
  stage->turn = (stageAngle() - POSITION_0) / (POSITION_1 - POSITION_0);
  UpdateCurrentStatus();
}

// Who comes to the front rises, and who leaves it sinks down.
void ChooseRoleController2::UpdateCurrentStatus() {
  const float y = curEurPositionY;
  if (y < POSITION_0 || y > POSITION_1) return;
  const int band = y == POSITION_1 ? 5 : int(std::ceil((y - POSITION_0) / spacing));
  if (std::exchange(curSpecing, band) == band) return;
  if (band == 1 && direction == -1) raise(0);
  if (band == 2 && direction == 1) lower(0);
  if (band == 3 && direction == -1) lower(1);
  if (band == 4 && direction == 1) raise(1);
}

void ChooseRoleController2::raise(int role) {
  if (std::exchange(heroStatus[role], rising) == rising) return;
  ModelAnimationPlay(role, ANI_IDLE_UP, false, {this, [this, role] { heroStatus[role] = risen; }});
}

void ChooseRoleController2::lower(int role) {
  if (std::exchange(heroStatus[role], lowered) != lowered) ModelAnimationPlay(role, ANI_IDLE_DOWN, false);
  objRoleInfo[size_t(role)]->slide(false);
}

void ChooseRoleController2::AnimationRollPlay(int role, float time, bool greets) {
  isRollAnimation = true;
  direction = role ? 1 : -1;
  const Callback<const float&> turned{this, [this](const float& angle) { turnStage(angle); }};
  tween(stageAngle(), role ? POSITION_1 : POSITION_0, time, turned, {.ease = EaseType::easeOutExpo})->onComplete.add(this, [=, this] {
    arrive(role, greets);
  });
}

// He greets once he has risen.
void ChooseRoleController2::arrive(int role, bool greets) {
  turnStage(role ? POSITION_1 : POSITION_0);
  position = role;
  direction = 0;
  isRollAnimation = false;
  SetCurrentChooseFx(role);
  ChangeObjRoleInfo(role);
  if (!greets) return;
  const auto greet = [this, role] {
    heroStatus[role] = risen;
    ModelAnimationPlay(role, ANI_IDLE_SELECT, false);
    playVoice(audios[size_t(role)]);
  };
  if (isPlaying(role, ANI_IDLE_UP)) ModelAnimationPlay(role, ANI_IDLE_UP, false, {this, greet});
  else greet();
}

// --- choosing

// Who gives no name is called after his calling.
void ChooseRoleController2::OnClickBtnConfirm() {
  playKeySound("Click2");
  if (isRollAnimation || entering) return;
  playVoice(cheer());
  celebrate({this, [this] { SendToServerToGame(txt_input->text.empty() ? Number2String::CAREER_NAME(position) : txt_input->text); }});
}

// The role is made first, and cheers then.
void ChooseRoleController2::SendToServer() {
  const auto cheered = [this] { after(.5, [this] { DeleayEnterScene(); }); };
  ask(Number2String::CAREER_NAME(position), {this, [this, cheered] { playVoice(cheer()), celebrate({this, cheered}); }});
}

}  // namespace
}  // namespace account
