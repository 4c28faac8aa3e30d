// What all screens share on which a leading role is chosen: the roles side by side, a name, the request, and the way into the town.
#pragma once
#include "engine/interface/blocks.h"
#include "stage/persons/HeroModel.h"
#include "ui/views/UIViewController.h"

struct Base_pet;

namespace account {

// One role: his portrait, and his figure before it.
class RoleStand : public Component {
 public:
  Ref<Image> portrait;
  Ref<HeroModel> heroModel;
  Ref<Text> txtRole;
  Callback<> pressed;
  void show(const Ref<Base_pet>& role);
  void OnClick() { pressed(); }
};

class RoleChoice : public ViewController {
 public:
  std::vector<Ref<RoleStand>> personModels;
  Ref<SceneObject> stage;  // takes the drags
  Ref<Text> txtCareer, txtInfo;
  Ref<InputField> txt_input;
  Ref<Button> btn_confirm, btnRand;
  int position = 0;

  void OnBeforeShow() override;
  void OnClickBtnRandomName();
  virtual void OnClickBtnConfirm();

 protected:
  virtual void onTap(int) {}
  virtual void onDrag(const Touch&) {}
  virtual void OnMessageSceneOpening();  // the role is made
  virtual float patience() const { return 6; }
  void arrive(int at);
  void lean(float towards);  // 0 to 1: how far the second role has come to the front
  void celebrate(Callback<> then);
  void SendToServerToGame(const std::string& name);
  void lock(bool on);
  int roleId() const;

  bool entering = false;

 private:
  void unlock() { lock(false); }
  void afterVictory() { std::exchange(onVictory, {})(); }
  Callback<> onVictory;
};

}  // namespace account
