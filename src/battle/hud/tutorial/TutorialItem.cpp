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
DESCRIBE("M.Battle.TutorialTip", TutorialTip, TutorialItem, changeStart, changeEnd, waitOnEnd);
DESCRIBE("M.Battle.TutorialPlayer", TutorialPlayer, TutorialItem, playerHead, nameText);
DESCRIBE("M.Battle.TutorialPlayerBox", TutorialPlayerBox, TutorialItem);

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
  if (!str.empty()) setText(text, term(str).empty() ? str : term(str));
}

void TutorialItem::OnClick() {
  if (TutorialController::present) TutorialController::present->SetStepClick();
  if (TutorialController_XinShou::present) TutorialController_XinShou::present->SetStepClick();
  if (uiController) uiController->SetStepClick();
}

void TutorialItem::onEnable() {
  if (guide) guide->Play("Idle2", {this, [this] { guide->Play("Idle"); }});
}

// --- its kinds

void TutorialTip::SetItem(Vec3 pos, Vec3 scale, const std::string&, int step) {
  TutorialItem::SetItem(pos, scale, "", step);
  stopRoutines();
  run(play(step));
}

Routine TutorialTip::change(Vec3 from, Vec3 to, float seconds) {
  for (float gone = 0; seconds > 0; gone += loop.delta) {
    const Vec3 now = mix(from, to, std::min(gone / seconds, 1.f));
    object().local.scale = {std::max(now.x, .001f), now.x, now.x};
    if (object().box) object().box->alpha = now.y;
    if (gone >= seconds) break;
    co_await frame();
  }
}

Routine TutorialTip::play(int step) {
  const Vec3 whole{1, 1};
  const double stayUntil = loop.time + waitOnEnd;
  co_await change(changeStart, whole, changeStart.z);
  do co_await frame();
  while (loop.time < stayUntil);
  co_await change(whole, changeEnd, changeEnd.z);
  if (TutorialController::present) TutorialController::present->SetStepComplete(step);
}

static Ref<Player> playersHero() { return battleManager() ? battleManager()->player : nullptr; }

void TutorialPlayer::InitPlayerInfo(const Character& character) {
  const Ref<FightDataVo> record = character.FightRoleVo();
  if (!record) return;
  setName(nameText, record->nameInfo);
  if (!record->urlPic.empty()) setPicture(playerHead, "icon/head/" + record->urlPic);
}

void TutorialPlayer::SetItem(Vec3 pos, Vec3 scale, const std::string& str, int step) {
  if (playersHero()) InitPlayerInfo(*playersHero());
  TutorialItem::SetItem(pos, scale, str, step);
}

void TutorialPlayerBox::SetItem(Vec3, Vec3, const std::string&, int) {
  SetActive(true);
  if (battleCamera() && playersHero()) SetPosRot(battleCamera()->object().position(), playersHero()->position());
}

void TutorialPlayerBox::SetPosRot(Vec3 cameraPos, Vec3 playerPos) {
  object().setWorld({{cameraPos.x, playerPos.y, cameraPos.z}, space::looking(space::flat(playerPos - cameraPos))});
}
