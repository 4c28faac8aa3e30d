/*
 * Fills a bubble with a title and up to two texts, and hangs it near a point on the screen; Show
 * does both for a skill.
 */
#include "ui/panels/skillTips.h"

#include "engine/interface/blocks.h"

DESCRIBE("SimpleSkillTip", SimpleSkillTip, void, txt_title, txt_content, txt_content2, hidden);
DESCRIBE("SkillInfoController", SkillInfoController, SimpleSkillTip);

void hangAbove(const Ref<Box>& bubble, Vec2 point) {
  constexpr float margin = 10, gap = 40;
  const Vec2 whole = display->painter.screen, size = bubble->size(whole.x);
  const Rect around = bubble->parentBox()->at;
  // std::clamp needs a lower bound that isn't above the upper one, so std::max guards bubbles
  // wider than the screen. On a screen 1000 wide, a bubble 200 wide around x = 50 moves from -50
  // to 10.
  const float x = std::clamp(point.x - size.x / 2, margin, std::max(margin, whole.x - size.x - margin));
  const float y = std::clamp(point.y - gap - size.y, margin, std::max(margin, whole.y - size.y - margin));
  hang(bubble, hangAt(0, 0, x - around.x, y - around.y));
}

void SimpleSkillTip::setInfo(std::string title, std::string content, std::string content2) {
  object().setActive(true);
  setText(txt_title, std::move(title));
  setText(txt_content, std::move(content));
  setText(txt_content2, std::move(content2));
}

void SkillInfoController::Show(const User_skill& us, Vec2 above) {
  setInfo(us.BSkill()->name, us.Info());
  hangAbove(object().box, above);
}
