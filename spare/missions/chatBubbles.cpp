/*
 * Fills bubbles: one that is used again, or a column that grows by a copy of cellRes for each line
 * and scrolls to its end.
 */
#include "spare/missions/chatBubbles.h"

namespace missions {

DESCRIBE("zelq.ui.npc.TalkPoPoV2", TalkPoPoV2, void, cellRes);
DESCRIBE("zelq.ui.npc.TalkPoPoCell", TalkPoPoCell, void, txt, maxW, isAutio);
DESCRIBE("zelq.ui.npc.TalkPoPo", TalkPoPo, void, cellRes);

bool TalkPoPoV2::isCandNext() {
  if (cellRes->isCanNext()) return true;
  // False is returned even when this completes the line, so going on takes another call.
  if (cellRes->isAlphaEnd) cellRes->OnClickNext();
  return false;
}

void TalkPoPoCell::setText(const std::string& line, bool isLeft) {
  setName(txt, line);
  // The huge limit measures the text unwrapped. With maxW 300, a text of 120 gets 120 and one of
  // 500 gets 300 and wraps.
  txt->wish.w = isAutio ? std::min(txt->want(1e5f).x, maxW) : maxW;
  object().box->wish.across = isLeft ? 0 : 1;
}

void TalkPoPo::addOneData(bool isLeft, const std::string& line) {
  const Ref<TalkPoPoCell> bubble = list.emplace_back(instantiate(&cellRes->object(), cellRes->object().parent())->get<TalkPoPoCell>());
  // The copy is made from a bubble that onCreate has hidden.
  show(bubble, true);
  bubble->setText(line, isLeft);
  after(.05, &TalkPoPo::setMoveY);  // once it is laid out
}

void TalkPoPo::setMoveY() {
  if (const Ref<Scroll> mask = cellRes->object().getAbove<Scroll>()) mask->scrollTo(mask->furthest());
}

}  // namespace missions
