// Choosing a leading role on a spinner that stops at each one. The new player is named after the role's career.
#pragma once
#include "features/account/roles/RoleChoice.h"

namespace account {

class ChooseRoleController : public RoleChoice {
 public:
  std::vector<Ref<Button>> objButtons;  // the arrows

  void onStart() override;
  void OnBeforeShow() override;
  void onUpdate() override;
  void OnClickChangeRole(int value);  // value: -1 for the first role, 0 for the second
  void SwitchPage(int value);
  void OnClickBtnRandomName() override;
  void OnClickBtnConfirm() override { OnClickBtnChoose(); }
  void OnClickBtnChoose();

 protected:
  virtual void SetButtonStatus() {}
  virtual void SendToServer();
  void cheerThen(Callback<> then);

 private:
  float patience() const override { return 10; }
  void onModel(int role) override { ModelAnimationPlay(role, ANI_IDLE_2, false); }
  void onDrag(const Touch& touch) override;
  void onCreated() override;
  Routine appear();
  void spinTo(float angle);
  void arrive();
  void UpdateUI();
  void OnAnimationHideUI();
  void OnAnimationShowUI();

  float spinner = 0, rotTotalY = 0, lastX = 0;
  std::optional<float> rotTarY;  // the stop to which the spinner turns by itself; empty: none
  bool isDragged = false;
  int64_t currTime = 0;  // when the player last confirmed a role
};

}  // namespace account
