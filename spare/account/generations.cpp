// Two later screens on which a first role is made: in one a swipe moves the camera, in the other a tap chooses.
#include "engine/motion/tween.h"
#include "features/account/roles/RoleChoice.h"
#include "login/Cover.h"

namespace account {
namespace {

// A swipe starts moveCamera, the end of its tween calls PickRoleAnimEvent, and that calls back
// roleAComp or roleBComp, where playComp makes the new role the chosen one. Until then position
// still names the old role.
class ChooseRoleV3 : public RoleChoice {
 public:
  void OnBeforeShow() override;
  void OnClickBtnConfirm() override {
    if (!isCameraAnimation) RoleChoice::OnClickBtnConfirm();
  }
  void playA();               // towards the second role
  void playBack(bool isEnd);  // towards the first; isEnd: it is there already
  void roleAComp() {
    // Arrival at the second role, ignored if the camera was last sent to the first.
    if (status != towardsFirst) playComp(1);
  }
  void roleBComp() {
    if (status != towardsSecond) playComp(0);
  }

 private:
  enum Status { still, towardsSecond, towardsFirst };
  void onModel(int role) override { ModelAnimationPlay(role, role == position ? ANI_START_UI : ANI_IDLE_DOWN, true); }
  void onDrag(const Touch& touch) override;
  bool moveCamera(Status to, double seconds);  // false: it may not
  void introduce(int role);
  void playComp(int role);

  // Where the camera was last sent. It stays set after arrival, which is how moveCamera refuses a
  // swipe towards the end it is already at.
  Status status = still;
  // Set by moveCamera and cleared in playComp; meanwhile neither a swipe nor the confirm button
  // does anything.
  bool isCameraAnimation = false;
  // The first role counts as shown from the start, so the start animation in introduce is left for
  // the second role's first turn.
  bool wasShown[2] = {true, false};
};
DESCRIBE("zelq.ui.chooserole.ChooseRoleV3", ChooseRoleV3, RoleChoice, playA, roleAComp, roleBComp);

// Beside the camera, which tells it at whom it has arrived. The screen knows the two ends the other way round.
class PickRoleAnimEvent : public Component {
 public:
  Ref<ChooseRoleV3> mainChoo;
  void roleAComp() {
    if (mainChoo) mainChoo->roleBComp();
  }
  void roleBComp() {
    if (mainChoo) mainChoo->roleAComp();
  }
};
DESCRIBE("zelq.ui.chooserole.PickRoleAnimEvent", PickRoleAnimEvent, void, mainChoo, roleAComp, roleBComp);

void ChooseRoleV3::OnBeforeShow() {
  RoleChoice::OnBeforeShow();
  // Must come before playBack, whose tween reports to this component.
  stage->object().getOrAdd<PickRoleAnimEvent>()->mainChoo = this;
  status = still;
  isCameraAnimation = false;
  // The status was just reset to still, so this short move of .1 s is accepted, and its end goes
  // through playComp to set up the first role.
  playBack(true);
  OnClickBtnRandomName();
}

void ChooseRoleV3::onDrag(const Touch& touch) {
  constexpr float dragXValueOnDrag = 20;
  const float dragX = touch.start.x - touch.at.x;
  // Judged once the finger lifts: from x 300 to 260 dragX is 40, a swipe to the left, which leads
  // to the second role. Less than 20 either way does nothing.
  if (touch.kind != Touch::dragEnd || std::abs(dragX) < dragXValueOnDrag) return;
  if (dragX > 0) playA();
  else playBack(false);
}

bool ChooseRoleV3::moveCamera(Status to, double seconds) {
  if (isCameraAnimation || status == to || entering) return false;
  isCameraAnimation = true;
  status = to;
  const Callback<const float&> pan{this, [this](const float& turn) { stage->turn = turn; }};
  const Ref<Tween> way = tween(stage->turn, to == towardsSecond ? 1.f : 0.f, seconds, pan, {.ease = EaseType::easeInOutSine});
  // The ends are crossed here and crossed back in PickRoleAnimEvent: arriving at the second role
  // calls its roleBComp, which calls the screen's roleAComp and so playComp(1).
  way->onComplete.add(stage->object().get<PickRoleAnimEvent>().get(),
                      to == towardsSecond ? &PickRoleAnimEvent::roleBComp : &PickRoleAnimEvent::roleAComp);
  return true;
}

void ChooseRoleV3::playA() {
  if (!moveCamera(towardsSecond, .8)) return;
  objRoleInfo[0]->slide(false);
  // The second role begins .15 s before the camera arrives, as the move takes .8 s.
  after(.65, [this] { introduce(1); });
}

void ChooseRoleV3::playBack(bool isEnd) {
  // With isEnd the camera is moved, but no panel slides away and nobody is introduced.
  if (!moveCamera(towardsFirst, isEnd ? .1 : .8) || isEnd) return;
  objRoleInfo[1]->slide(false);
  introduce(0);
}

void ChooseRoleV3::introduce(int role) {
  ModelAnimationPlay(role, std::exchange(wasShown[role], true) ? ANI_IDLE_2 : ANI_START_UI, false);
  ModelAnimationPlay(1 - role, ANI_IDLE, false);
}

void ChooseRoleV3::playComp(int role) {
  position = role;
  isCameraAnimation = false;
  const auto greet = [this, role] { ModelAnimationPlay(role, ANI_IDLE_SELECT, role == 0), StopAllRoleSounds(); };
  // A start animation that is still running is let finish, and the greeting follows it.
  if (isPlaying(role, ANI_START_UI)) ModelAnimationPlay(role, ANI_START_UI, false, {this, greet});
  else greet();
  SetCurrentChooseFx(role);
  ChangeObjRoleInfo(role);
}

// A tap chooses, and draws a name that fits.
class ChooseRoleV4 : public RoleChoice {
 public:
  void OnBeforeShow() override {
    RoleChoice::OnBeforeShow();
    OnClickBtnRandomName();
  }
  void OnClickChangePostion(int pos) {
    if (entering || pos == position) return;
    // Set before a name is drawn below, so that the name is drawn for the new role.
    position = pos;
    tween(stage->turn, float(pos), .2, {this, [this](const float& turn) { stage->turn = turn; }});
    SetCurrentChooseFx(pos);
    ChangeObjRoleInfo(pos);
    OnClickBtnRandomName();
  }

 private:
  void onTap(int at) override { OnClickChangePostion(at); }
  void onCreated() override {
    Cover::LoginTimeSave();
    RoleChoice::onCreated();
  }
};
DESCRIBE("zelq.ui.chooserole.ChooseRoleV4", ChooseRoleV4, RoleChoice, OnClickChangePostion);

}  // namespace
}  // namespace account
