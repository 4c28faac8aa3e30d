// The hints that a tutorial's steps show. Their positions are relative to the middle of the screen, with y upwards.
#pragma once
#include "engine/interface/widgets.h"

class Animator;
class Character;
class TutorialUIController;

class TutorialItem : public Component {
 public:
  Ref<Text> text;       // null: the first one below this object
  Ref<Animator> guide;  // animates a figure that greets
  Ref<TutorialUIController> uiController;

  virtual void InitItem();
  virtual void SetItem(Vec3 pos, Vec3 scale, const std::string& str, int step);
  void SetActive(bool on) { object().setActive(on); }
  void OnClick();
  void onEnable() override;
};

// What the player's hero says, with name and portrait.
class TutorialPlayer : public TutorialItem {
 public:
  Ref<Image> playerHead;
  Ref<Text> nameText;
  void InitPlayerInfo(const Character& character);
  void SetItem(Vec3 pos, Vec3 scale, const std::string& str, int step) override;
};
