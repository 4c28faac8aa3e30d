/*
 * Adds the speaker's name, on his own side, to the bubble of the base class. setText stores the
 * line and both callbacks before it calls draw(), which takes no arguments.
 */
#include "spare/missions/TalkPoPoCellV2.h"

namespace missions {

DESCRIBE("zelq.ui.npc.TalkPoPoCellV2", TalkPoPoCellV2, TalkPoPoCellV3, nameObjMe, nameObjNpc, txt_NameMe, txt_NameNpc, valueToShowUpdate);

void TalkPoPoCellV2::showName(const std::string& name, bool isLeft) {
  show(nameObjMe, isLeft && !name.empty());
  show(nameObjNpc, !isLeft && !name.empty());
  // The other side's text is emptied as well, so no earlier name is left there.
  setName(txt_NameMe, isLeft ? name : "");
  setName(txt_NameNpc, isLeft ? "" : name);
}

void TalkPoPoCellV2::setText(const std::string& name, const std::string& line, bool isLeft, Callback<> talkEnd, Callback<> moveEnd) {
  str = line;
  talkEndCB = std::move(talkEnd);
  moveEndCB = std::move(moveEnd);
  // Without a line there is no speaker, so both names are hidden.
  showName(line.empty() ? "" : name, isLeft);
  draw();
}

void TalkPoPoCellV2::resetAll() {
  showName("", true);
  clearLine();
}

}  // namespace missions
