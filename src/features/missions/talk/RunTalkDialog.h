// A typewriter: lines appear character by character, and a click moves from one to the next.
#pragma once
#include "engine/interface/widgets.h"

namespace missions {

class RunTalkDialog : public Component {
 public:
  Ref<Text> txt_talk, txt_talk2;  // the second shows the same

  void setData(std::vector<std::string> talks, Callback<> finish);  // a hidden one begins when it is shown
  void OnClickNext();                                               // completes the line, or begins the next
  void OnClickStrEnd();                                             // only completes it
  void onEnable() override;

 private:
  void Init();
  void ShowText();
  void typeCharacter();
  void completeLine();
  void showTyped();

  std::vector<std::string> dialogs;
  Callback<> finishAction;
  size_t dialogIndex = 0, typed = 0;  // typed: bytes, always of whole characters
  bool isTyping = false, canClick = false, enableStar = false;
};

}  // namespace missions
