// Lets the player aim a skill: the battle all but stands while he slides a marker along the lane.
#pragma once
#include <optional>

#include "engine/interface/widgets.h"

class InGameUI_SkillSelectController : public Box {
 public:
  bool isShow = false;
  std::optional<Vec3> skillPos3d;  // none: he thought better of it
  float minX = 0, maxX = 0;        // on the screen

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
  virtual float beginning() const;  // where the marker stands first

 private:
  static constexpr int none = -1;
  void aimedBy(int finger, const Touch& touch);
  int aiming =
      none;  // a finger that came down on no box of this: a further one, while the first still steers, or that on the skill's button
  int pressing = none;  // that one, until it slides off
  Vec2 pressed;
  void open(const Ref<SceneObject>& button, const std::string& icon);
  void choose();
  Ref<Box> objects;
  Ref<Image> skillSp;
  Rect firedButton;  // stays lit
  std::string firedPicture;
  Vec2 marker;
};

// Between two cars a skill reaches as far as just before the other one, and begins there: that is what he wants to strike.
class InArenaUI_SkillSelectController : public InGameUI_SkillSelectController {
 protected:
  float farLimit() override;
  float beginning() const override { return maxX; }

 private:
  std::optional<float> rP2Op;
};
