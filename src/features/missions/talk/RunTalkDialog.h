// A typewriter: lines appear character by character. A click completes the line or starts the next.
#pragma once
#include "engine/interface/widgets.h"

namespace missions {

class RunTalkDialog : public Component {
 public:
  Ref<Text> txt_talk, txt_talk2;  // both show the same text

  void setData(std::vector<std::string> talks, Callback<> finish);  // if hidden, it starts when it is shown
  void OnClickNext();
  void OnClickStrEnd();  // completes the line, but doesn't start the next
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
