// Beside the player's name: his power, and the mission that he is on.
#pragma once
#include "engine/core/question.h"
#include "engine/interface/widgets.h"

class TownHead : public Component {
 public:
  Ref<Text> txt_fight, txt_mission, txt_goal, txt_chat;  // txt_chat: the last line that was said
  Ref<Slider> missionBar;
  Ref<Button> mission;
  void UpdateUI();
  void onStart() override;
};

extern Question<std::string(const struct Base_mission& row)> missionGoal;  // "Level up a hero's skill"
