/*
 * Shows a talk button for the nearby NPC and starts the talk when it is pressed. The static
 * setters work on the one `instance` and do nothing before it is created. Each stores its part of
 * the state, and EnabledReset then decides from both whether the button shows.
 */
#include "features/town/hud/MainMenuNpcTalkBtn.h"

#include "data/missions.h"
#include "engine/core/answer.h"
#include "features/missions/actions.h"
#include "features/town/hud/pieces.h"
#include "shell/MainBarShowHide.h"
#include "ui/screens.h"
#include "ui/touch/TouchControl.h"

DESCRIBE("MainMenuNpcTalkBtn", town::MainMenuNpcTalkBtn, void, btnTalk, txtName, onClickNpcTalk);

namespace town {

void MainMenuNpcTalkBtn::setNpcTalkBtn(const Ref<Base_npc>& npc) {
  if (instance) {
    instance->npc = npc;
    instance->EnabledReset();
  }
}

void MainMenuNpcTalkBtn::hush(bool on) {
  if (instance) {
    instance->hushed = on;
    instance->EnabledReset();
  }
}

void MainMenuNpcTalkBtn::EnabledReset() {
  // Hushing leaves npc in place, so the button comes back by itself afterwards if somebody is
  // still near.
  show(btnTalk, npc && !hushed);
  if (npc) setText(txtName, npc->name);
}

void MainMenuNpcTalkBtn::onClickNpcTalk() {
  if (npc) missions::talkTo(npc);
}

static const Answer answersKey{nearbyNpc, [] {
                                 const Ref<MainMenuNpcTalkBtn> near = MainMenuNpcTalkBtn::instance;
                                 // Gives the NPC only while the button can be pressed, so a key
                                 // follows the same conditions as a tap.
                                 return near && canPress(near->btnTalk) ? Any(near->npc) : Any();
                               }};
static const WithMain talkButton{WithMain::running, [] { putOnHud<MainMenuNpcTalkBtn>("Talk"); }};

}  // namespace town
