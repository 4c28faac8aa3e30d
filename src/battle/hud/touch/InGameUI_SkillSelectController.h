// Lets the player aim a skill with a marker on the lane. Meanwhile the battle almost stands still.
#pragma once
#include <optional>

#include "engine/interface/widgets.h"

class InGameUI_SkillSelectController : public Box {
 public:
  bool isShow = false;
  std::optional<Vec3> skillPos3d;  // the chosen place; none: the player has cancelled
  float minX = 0, maxX = 0;        // limits of the marker, on the screen

  void Show(int skillIndex, const std::string& icon);
  void ShowPet(const std::string& icon);
  void Editor_Test() { Show(0, ""); }
  void Hide();
  void Close();

  void paint(Painter& to) override;
  bool solid() const override { return isShow; }
  bool takes(Touch::Kind kind) const override { return isShow && kind < Touch::wheel; }
  void touched(const Touch& touch) override;
  void onCreate() override;

 protected:
  virtual float farLimit();
  virtual float beginning() const;  // where the marker is at first

 private:
  static constexpr int none = -1;
  void aimedBy(int finger, const Touch& touch);
  int aiming = none;    // the finger whose touches aimedBy() passes on: a second one, or the one that pressed the skill's button
  int pressing = none;  // the finger on the skill's button, until it slides off
  Vec2 pressed;
  void open(const Ref<SceneObject>& button, const std::string& icon);
  void choose();
  Ref<Box> objects;
  Ref<Image> skillSp;
  Rect firedButton;  // the skill's button, which stays lit
  std::string firedPicture;
  Vec2 marker;
};

// For battles between two wagons: the marker can go as far as the enemy's wagon, the usual target, and begins there.
class InArenaUI_SkillSelectController : public InGameUI_SkillSelectController {
 protected:
  float farLimit() override;
  float beginning() const override { return maxX; }

 private:
  std::optional<float> rP2Op;
};
