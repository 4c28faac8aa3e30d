#include "features/missions/talk/bubbles.h"

#include "engine/motion/tween.h"

namespace missions {

DESCRIBE("zelq.ui.npc.TalkPoPoCellV3", TalkPoPoCellV3, void, txt_Talk, txt_TalkR, jianTouTip);
DESCRIBE("zelq.ui.npc.TalkPoPoCellV2", TalkPoPoCellV2, TalkPoPoCellV3, nameObjMe, nameObjNpc, txt_NameMe, txt_NameNpc, valueToShowUpdate);

Ref<RunTalkDialog> TalkPoPoCellV3::runTalk() {
  const Ref<RunTalkDialog> typewriter = object().getOrAdd<RunTalkDialog>();
  typewriter->txt_talk = txt_Talk;
  return typewriter;
}

void TalkPoPoCellV3::onStart() {
  isFirstStart = false;
  draw();
}

void TalkPoPoCellV3::setText(const std::string&, const std::string& line, bool) {
  str = line;
  if (!isFirstStart) draw();
}

void TalkPoPoCellV3::draw() {
  if (str.empty()) return clearLine();
  isTalkEnd = false;
  show(jianTouTip, false);
  runTalk()->setData({str}, {this, &TalkPoPoCellV3::endOfLine});
}

void TalkPoPoCellV3::clearLine() {
  runTalk()->setData({}, {});
  ::setText(txt_Talk, "");
  ::setText(txt_TalkR, "");
}

void TalkPoPoCellV3::endOfLine() {
  isTalkEnd = true;
  show(jianTouTip, true);
  talkEndCB();
}

void TalkPoPoCellV3::resetAll() {
  str.clear();
  clearLine();
  endOfLine();
}

// Whoever on its object answers the message shows the fade.
void TalkPoPoCellV3::fade(const char* message, float time) {
  isAlphaEnd = false;
  show(jianTouTip, false);
  const auto step = [this, message](float part) {
    const Any value{Json(part)};
    object().send(message, {&value, 1}, false);
  };
  tween(time, {this, step})->onComplete.add(this, [this] { isAlphaEnd = true; });
}

void TalkPoPoCellV3::HideMoveTo(float x, float y, float time) {
  fade("valueToDownUpdate", time);
  move(&object(), {x, y, 0}, time);
}

void TalkPoPoCellV3::moveTo(float startX, float startY, float endX, float endY, float time, float delay) {
  object().setActive(true);
  object().local.position = {startX, startY, 0};
  move(&object(), {endX, endY, 0}, time, {.delay = delay})->onComplete.add(this, [this] { moveEndCB(); });
}

// --- with name plates

void TalkPoPoCellV2::showName(const std::string& name, bool isLeft) {
  show(nameObjMe, isLeft && !name.empty());
  show(nameObjNpc, !isLeft && !name.empty());
  setName(txt_NameMe, isLeft ? name : "");
  setName(txt_NameNpc, isLeft ? "" : name);
}

void TalkPoPoCellV2::setText(const std::string& name, const std::string& line, bool isLeft, Callback<> talkEnd, Callback<> moveEnd) {
  str = line;
  talkEndCB = std::move(talkEnd);
  moveEndCB = std::move(moveEnd);
  showName(line.empty() ? "" : name, isLeft);
  draw();
}

void TalkPoPoCellV2::resetAll() {
  showName("", true);
  clearLine();
}

}  // namespace missions
