/*
 * Lets the player drag three handles that stand for blocks of the HUD. Each handle starts at the
 * shift stored in GameSetting, and dragging or resetting changes only the handle. ClickClose()
 * compares the handles with the settings and asks if they differ; store() then writes the shifts
 * and has the HUD apply them. Both ways end in leave(), which shows the settings panel again and
 * destroys the editor.
 */
#include "battle/hud/touch/InGamePosDIR.h"

#include "battle/hud/InGameUIManager.h"
#include "battle/hud/panels/GameSettingUIManager.h"
#include "engine/core/space.h"
#include "engine/interface/screen.h"
#include "framework/GameSetting.h"
#include "services/Language.h"
#include "ui/tips/TipPort.h"
#include "ui/touch/M_TouchJoystick.h"
#include "ui/views/HearsBack.h"

DESCRIBE("InGamePosDIR", InGamePosDIR, Ground, isLeft);
DESCRIBE("InGamePosDIRManage", InGamePosDIRManage, Box, objDir, objSkill, objHelp, ClickReset, ClickClose);

void InGamePosDIR::touched(const Touch& touch) {
  if (touch.kind == Touch::down) PointerDown(touch.at);
  if (touch.kind == Touch::drag) MoveObject(touch.at);
}

// Remembers how far the finger is from the handle's middle, so that the handle doesn't jump to it.
// A middle at (200, 500) touched at (210, 490) gives (-10, 10), which MoveObject() adds to each
// later position.
void InGamePosDIR::PointerDown(Vec2 pointer) { offsetPos = seenAt(*this).middle() - pointer; }

void InGamePosDIR::MoveObject(Vec2 pointer) {
  constexpr float upperRow = 100;
  const Rect area = parentBox()->at;
  // The limits hold the handle's middle, so half of it may pass the side or bottom border, but not
  // the top. std::clamp needs top to be above the bottom, so the area must be higher than half a
  // handle, plus 100 on the right.
  const float middle = area.middle().x, top = area.y + at.h / 2 + (isLeft ? 0 : upperRow);
  const Vec2 wanted = pointer + offsetPos;
  const float x = isLeft ? std::clamp(wanted.x, area.x, middle) : std::clamp(wanted.x, middle, area.right());
  // Stores the distance from the usual place, with y turned upwards: a usual middle of (200, 500)
  // and a wanted one of (260, 450) give (60, 50).
  moveTo({x - at.middle().x, at.middle().y - std::clamp(wanted.y, top, area.bottom())});
}

// Puts a handle over a block of the HUD, with the same size and place.
static Ref<InGamePosDIR> putHandle(const Box& in, std::string name, const Ref<SceneObject>& block, std::string words, Vec2 stored) {
  // Uses the block's own wish, so that a shift of zero lies exactly on the block's usual place.
  const Wish& wish = block->box->wish;
  const Ref<InGamePosDIR> handle = hang(put<InGamePosDIR>(in, std::move(name)), wish.hang, wish.w, wish.h);
  handle->kit = "row-on";
  // A block hung from the left edge stays on the left half; any other counts as right.
  handle->isLeft = wish.hang.from.x == 0;
  handle->moveTo(stored);
  putLabel(*handle, "name", theme::strong(22, 28), hangAt(.5f, .5f), std::move(words));
  return handle;
}

void InGamePosDIRManage::onCreate() {
  const Ref<InGameUIManager> hud = InGameUIManager::I();
  putGround(*this, "dim", "", Colour(0x070B0E, .66f));
  putLabel(*this, "hint", overScene(theme::title(32, 40)), hangAt(.5f, .3f), say("Hud/layoutHint"));
  const Ref<Flow> buttons = hang(putRow(*this, "buttons", 24), hangAt(.5f, .45f));
  putButton(*buttons, "reset", say("Hud/reset"), "plain")->onClick.add(this, &InGamePosDIRManage::ClickReset);
  putButton(*buttons, "close", say("Hud/done"), "gold")->onClick.add(this, &InGamePosDIRManage::ClickClose);
  onBackKey(object(), {this, &InGamePosDIRManage::ClickClose});
  const Ref<Inset> area = hang(put<Inset>(*this, "blocks"), hangFull());
  // The handle stands for the joystick's parent, not for the joystick itself.
  objDir = putHandle(*area, "objDir", hud->joystick->object().parent(), say("Hud/stick"), GameSetting::FightDirBtnPos());
  objSkill = putHandle(*area, "objSkill", hud->skillBtnsRect, say("Hud/skill"), GameSetting::FightSkillBtnPos());
  objHelp = putHandle(*area, "objHelp", hud->helpBtnsRect, say("Hud/rally"), GameSetting::FightHelpBtnPos());
}

void InGamePosDIRManage::ClickReset() {
  objDir->moveTo({});
  objSkill->moveTo({});
  // The rally bar's default is a shift of -388, not zero.
  objHelp->moveTo({-388, 0});
}

void InGamePosDIRManage::ClickClose() {
  // With nothing moved, or everything moved back, the editor closes without a question.
  const bool unchanged = space::same(objDir->shift(), GameSetting::FightDirBtnPos()) &&
                         space::same(objSkill->shift(), GameSetting::FightSkillBtnPos()) &&
                         space::same(objHelp->shift(), GameSetting::FightHelpBtnPos());
  if (unchanged) leave();
  else tip()->ViewAnswer(say("Hud/askKeepLayout"), {this, &InGamePosDIRManage::store}, {this, &InGamePosDIRManage::leave});
}

void InGamePosDIRManage::store() {
  GameSetting::FightDirBtnPos(objDir->shift());
  GameSetting::FightSkillBtnPos(objSkill->shift());
  GameSetting::FightHelpBtnPos(objHelp->shift());
  // Comes after all three settings are written, because the HUD is to take its places from them.
  if (InGameUIManager::present()) InGameUIManager::present()->SetDirBtnsPos();
  leave();
}

void InGamePosDIRManage::leave() {
  if (GameSettingUIManager::IsValid()) GameSettingUIManager::I()->SetSettingVisable(true);
  destroy(Ref<SceneObject>(&object()));
}
