// Small panels with details of a skill, for use inside screens.
#pragma once
#include "data/heroes/User_skill.h"
#include "ui/lists/TableView.h"
#include "ui/views/UIViewController.h"

class User_pet;

void hangAbove(const Ref<Box>& bubble, Vec2 point);  // puts the bubble above a point, but inside the screen

// A bubble with a title and one or two texts. A tap closes it.
class SimpleSkillTip : public Component {
 public:
  Ref<Text> txt_title, txt_content, txt_content2;
  void setInfo(std::string title, std::string content, std::string content2 = {});
  void hidden() { object().setActive(false); }
};

class SkillInfoController : public SimpleSkillTip {
 public:
  void Show(const User_skill& us, Vec2 above);
  void Hide() { hidden(); }
};
