/*
 * Shows a tutorial's hints and passes taps on them to the tutorials. An item is hidden by InitItem
 * and appears when SetItem places and fills it; the hero's variant first refreshes name and
 * portrait from the current player.
 */
#include "battle/hud/tutorial/TutorialItem.h"

#include "battle/hud/tutorial/TutorialController.h"
#include "battle/hud/widgets.h"
#include "battle/manager/InGameManager_Base.h"
#include "battle/objects/FightDataVo.h"
#include "battle/units/kinds.h"
#include "engine/core/space.h"
#include "engine/motion/animator.h"
#include "engine/world/camera.h"

DESCRIBE("M.Battle.TutorialItem", TutorialItem, void, text, guide, OnClick);
DESCRIBE("M.Battle.TutorialPlayer", TutorialPlayer, TutorialItem, playerHead, nameText);

void TutorialItem::InitItem() {
  if (!text) text = object().getBelow<Text>();
  SetActive(false);
}

void TutorialItem::SetItem(Vec3 pos, Vec3 scale, const std::string& str, int) {
  SetActive(true);
  if (object().box) {
    object().local.position = pos.xy();
    object().local.scale = scale;
  }
  // str may be a key or the words themselves: if term finds nothing for it, it is shown as it is.
  if (!str.empty()) setText(text, term(str).empty() ? str : term(str));
}

void TutorialItem::OnClick() {
  // Each controller that is present gets the tap and decides by its current step's clickEnd and
  // clickComplete whether it matters.
  if (TutorialController::present) TutorialController::present->SetStepClick();
  if (TutorialController_XinShou::present) TutorialController_XinShou::present->SetStepClick();
  if (uiController) uiController->SetStepClick();
}

void TutorialItem::onEnable() {
  // The greeting plays first, and its callback then switches to the ordinary idle animation.
  if (guide) guide->Play("Idle2", {this, [this] { guide->Play("Idle"); }});
}

// --- words of the player's hero

void TutorialPlayer::InitPlayerInfo(const Character& character) {
  const Ref<FightDataVo> record = character.FightRoleVo();
  if (!record) return;
  setName(nameText, record->nameInfo);
  if (!record->urlPic.empty()) setPicture(playerHead, "icon/head/" + record->urlPic);
}

void TutorialPlayer::SetItem(Vec3 pos, Vec3 scale, const std::string& str, int step) {
  // Read anew for each text, so the portrait follows the battle's current player.
  if (battleManager() && battleManager()->player) InitPlayerInfo(*battleManager()->player);
  TutorialItem::SetItem(pos, scale, str, step);
}
