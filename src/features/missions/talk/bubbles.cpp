/*
 * Connects a bubble to its typewriter and moves or fades it. setText stores the line and draw
 * passes it to RunTalkDialog, which calls endOfLine when the text is complete. That shows the
 * arrow, lets isCanNext() return true and calls talkEndCB.
 */
#include "features/missions/talk/bubbles.h"

#include "engine/motion/tween.h"

namespace missions {

DESCRIBE("zelq.ui.npc.TalkPoPoCellV3", TalkPoPoCellV3, void, txt_Talk, txt_TalkR, jianTouTip);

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
  // Before onStart the line is only stored; onStart then draws it.
  if (!isFirstStart) draw();
}

void TalkPoPoCellV3::draw() {
  if (str.empty()) return clearLine();
  isTalkEnd = false;
  show(jianTouTip, false);
  runTalk()->setData({str}, {this, &TalkPoPoCellV3::endOfLine});
}

void TalkPoPoCellV3::clearLine() {
  // The empty list stops any typing, and the empty callback keeps endOfLine from being called for
  // the dropped line.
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
  // An empty bubble counts as finished, so the next line can be said at once. talkEndCB is called
  // here too.
  endOfLine();
}

// Sends the progress as a message. A component of the same object has to show the fade.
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

}  // namespace missions
