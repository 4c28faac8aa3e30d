// What all screens for choosing a leading role share: the roles on their stage, a name, the request, and the way into the town.
#pragma once
#include "engine/interface/blocks.h"
#include "features/account/roles/RoleStage.h"
#include "stage/persons/HeroModel.h"
#include "ui/views/UIViewController.h"

struct Base_pet;
namespace heroes {
class HeroRadar;
}

namespace account {

// A role's name, career, description and strengths.
class RolePanel : public Component {
 public:
  Ref<Text> txtName, txtCareer, txtInfo;
  Ref<heroes::HeroRadar> heroProp;
  void describe(const Ref<Base_pet>& role);
  void slide(bool in);

 private:
  void place(const float& part);
  float seen = 0;
};

class RoleChoice : public ViewController {
 public:
  static constexpr const char *ANI_IDLE_DOWN = "Idle_down", *ANI_IDLE_UP = "Idle_UP", *ANI_START_UI = "Start_UI2", *ANI_IDLE = "Idle",
                              *ANI_IDLE_2 = "Idle2", *ANI_IDLE_SELECT = "Idle_Select";
  Ref<RoleStage> stage;  // receives the player's drags and taps
  std::vector<Ref<HeroModel>> personModels;
  std::vector<Ref<Cell>> img_icon;
  std::vector<Ref<RolePanel>> objRoleInfo;
  Ref<InputField> txt_input;
  Ref<Button> btn_confirm, btnRand;
  std::string chooseVoice;          // the screen's music; empty: the current music goes on
  std::vector<std::string> audios;  // each role's voice
  int position = 0;

  void OnBeforeShow() override;
  void OnBeforeHide() override { StopAllRoleSounds(); }
  virtual void OnClickBtnRandomName();
  virtual void OnClickBtnConfirm();

 protected:
  virtual void onTap(int) {}
  virtual void onDrag(const Touch&) {}
  virtual void onModel(int) {}  // the role's figure is loaded
  virtual void onCreated();     // the server has made the role
  virtual float patience() const { return 6; }

  void ModelAnimationPlay(int role, const std::string& state, bool restart, PersonModel::Completed then = {});
  bool isPlaying(int role, const std::string& state) const;
  void SetCurrentChooseFx(int role);
  void ChangeObjRoleInfo(int role);
  void playVoice(const std::string& clip);
  void StopAllRoleSounds() {
    show(voice.dynamicObject, false);
    voice = {};
  }

  void celebrate(Callback<> then);
  void SendToServerToGame(const std::string& name) {
    ask(name, {this, &RoleChoice::onCreated});
    WaitForServer();
  }
  void ask(const std::string& name, Callback<> then);
  void WaitForServer() { after(patience(), &RoleChoice::unlock, Clock::real); }
  void DeleayEnterScene();
  void lock(bool on);
  int roleId() const;

  bool entering = false;

 private:
  void unlock() { lock(false); }
  void afterVictory() { std::exchange(onVictory, {})(); }
  Callback<> onVictory;
  PlaySoundResult voice;
};

}  // namespace account
