// The button for talking to an NPC. It appears at the lower left while the player is near one that has something to say.
#pragma once
#include "engine/interface/widgets.h"

struct Base_npc;

namespace town {

class MainMenuNpcTalkBtn : public Component {
 public:
  static inline Ref<MainMenuNpcTalkBtn> instance;
  static void setNpcTalkBtn(const Ref<Base_npc>& npc);  // null: nobody is near
  static void hush(bool on);                            // hides the button during a talk
  Ref<Button> btnTalk;
  Ref<Text> txtName;
  Ref<Base_npc> npc;  // the NPC nearby
  void onClickNpcTalk();
  void onCreate() override {
    instance = this;
    EnabledReset();
  }

 private:
  void EnabledReset();
  bool hushed = false;
};

}  // namespace town
