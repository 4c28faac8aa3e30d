// Shows the player's power and current main mission beside their name.
#pragma once
#include "engine/core/question.h"
#include "engine/interface/widgets.h"

class TownHead : public Component {
 public:
  Ref<Text> txt_fight, txt_mission, txt_goal, txt_chat;  // txt_chat: invites to chat until the first line comes
  Ref<Slider> missionBar;
  Ref<Button> mission;
  void UpdateUI();
  void onStart() override;
};

extern Question<std::string(const struct Base_mission& row)> missionGoal;  // the goal in words: "Level up a hero's skill"
