// Beside the player's name: power, and the current main mission.
#pragma once
#include "engine/core/question.h"
#include "engine/interface/widgets.h"

class TownHead : public Component {
 public:
  Ref<Text> txt_fight, txt_mission, txt_goal, txt_chat;  // txt_chat: the latest chat line
  Ref<Slider> missionBar;
  Ref<Button> mission;
  void UpdateUI();
  void onStart() override;
};

extern Question<std::string(const struct Base_mission& row)> missionGoal;  // "Level up a hero's skill"
