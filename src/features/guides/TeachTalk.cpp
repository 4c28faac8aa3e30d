/*
 * Plays a talk line by line. linesOf() cuts the text into lines, SetData() stores them, and
 * ToTween() resets the box, says the first line and fades it in. It runs when the box is enabled
 * or gets new lines while running. After that each tap or "back" goes to onClickNextTalk(), which
 * finishes the line being written, says the next one, or closes the box and calls onRead.
 */
#include "features/guides/TeachTalk.h"

#include "data/missions/Port_missionDrama.h"
#include "data/player/UserPort.h"
#include "engine/interface/blocks.h"
#include "engine/motion/tween.h"
#include "engine/scene/loop.h"
#include "features/missions/neighbours.h"
#include "features/missions/talk/NpcTalkV2.h"
#include "features/missions/talk/bubbles.h"
#include "services/Language.h"
#include "ui/views/HearsBack.h"

namespace guides {

DESCRIBE("zelq.ui.TeachSpace.TeachTalk", TeachTalk, void, heroModelMe, heroModelNpc, npcCont, normalTalkObj, txtName_L, txtName_R, talkPopo,
         onClickNextTalk);

std::vector<TeachTalkVO> TeachTalkVO::GetTalkInfo(int npcid, TextId languaeKey, const std::string& npcName) {
  return linesOf(npcid, say(languaeKey), npcName);
}

// With npcid 5, "101_R^Hello|N^Later|Bye" gives NPC 101 on the right, the narrator, then NPC 5 on
// the left. A head without a side, as in "101^Hello", also means left.
std::vector<TeachTalkVO> TeachTalkVO::linesOf(int npcid, const std::string& talk, const std::string& npcName) {
  std::vector<TeachTalkVO> lines;
  for (const std::string& piece : split(talk, '|')) {
    const std::vector<std::string> parts = split(piece, '^');
    if (parts.empty()) continue;
    const std::vector<std::string> head = parts.size() > 1 ? split(parts[0], '_') : std::vector<std::string>();
    if (head.empty()) lines.push_back({.npcid = npcid, .info = parts.back(), .name = npcName});
    else if (head[0] == "N") lines.push_back({.info = parts[1], .isNarrator = true});
    else lines.push_back({as<int>(Json(head[0]), -1), parts[1], npcName, head.size() < 2 || head[1] == "L"});
  }
  return lines;
}

void TeachTalk::onCreate() {
  const Ref<Button> everywhere = hang(put<Button>(*this, "ground"), hangFull(-90, -60, -90, -60));
  everywhere->bare = everywhere->wish.behind = true;
  everywhere->onClick.add(this, &TeachTalk::onClickNextTalk);
  everywhere->object().setIndex(0);
  onBackKey(object(), {this, &TeachTalk::onClickNextTalk});  // else "back" would close the page below
  const Ref<Ground> shade = hang(put<Ground>(*everywhere, "shade"), hangFull());
  shade->tint = Colour(0x070B0E, .3f);
  shade->tint2 = Colour(0x070B0E, .94f);
  bgImg = shade;
}

void TeachTalk::SetData(std::vector<TeachTalkVO> lines) {
  missionVo = std::move(lines);
  if (running()) ToTween();
}

void TeachTalk::ToTween() {
  if (missionVo.empty()) return;
  missions::hushTown(0);
  closeTime = loop.realTime;
  currTalkCout = 0;
  show(heroModelMe, false);
  show(heroModelNpc, false);
  setText(txtName_L, "");
  setText(txtName_R, "");
  talkPopo->resetAll();
  // Says the first line, which works only after resetAll() and with the count at 0; during an
  // unfinished line this call would merely complete it.
  onClickNextTalk();
  killTweens(this);
  appear(0);
  tween(.3, {this, &TeachTalk::appear}, {.ease = EaseType::easeInSine, .unscaled = true});
}

// At part 0 the models are 10% too large and the box is half transparent; at 1 both are normal.
void TeachTalk::appear(float part) {
  const float size = 1.1f - .1f * part;
  for (const Ref<missions::NpcTalkModel>& side : {heroModelMe, heroModelNpc}) side->object().local.scale = {size, size, 1};
  object().box->alpha = .5f + .5f * part;
}

// Shows the speaker's name. The other side's name stays, but paler.
void TeachTalk::SetTxtColor(bool isLeft, const std::string& name) {
  setName(isLeft ? txtName_L : txtName_R, name);
  txtName_L->alpha = isLeft ? 1 : .4f;
  txtName_R->alpha = isLeft ? .4f : 1;
}

void TeachTalk::onDisable() {
  // Matches ToTween(), which hushes the town only if there are lines.
  if (!missionVo.empty()) missions::wakeTown();
}

void TeachTalk::onClickNextTalk() {
  constexpr double leastTime = 1.5;
  if (!talkPopo->isCanNext()) return talkPopo->OnClickStrEnd();
  if (currTalkCout < missionVo.size()) return sayLine(missionVo[currTalkCout++]);
  // Measured from the start of the talk: a tap after the last line at 1.2 seconds does nothing,
  // one at 1.5 closes.
  if (loop.realTime - closeTime < leastTime) return;
  // Closes before onRead, since the callback may open the box for the next talk, which would then
  // be switched off.
  object().setActive(false);
  onRead();
}

void TeachTalk::sayLine(const TeachTalkVO& line) {
  const Ref<Base_npc> speaker = npcRow(line.npcid);
  // The line's own name comes first, then the NPC's; an npcid without a row falls back to the
  // player's name.
  const std::string name = line.isNarrator ? "" : !line.name.empty() ? line.name : speaker ? speaker->name : loadedPlayer()->name;
  talkPopo->OnClickNext();
  talkPopo->setText(name, line.info, true);
  npcCont->box->alpha = line.isNarrator ? 0 : 1;
  if (line.isNarrator) {
    setText(txtName_L, "");
    return setText(txtName_R, "");
  }
  SetTxtColor(line.isLeft, name);

  const Ref<missions::NpcTalkModel> side = line.isLeft ? heroModelMe : heroModelNpc;
  (line.isLeft ? heroModelNpc : heroModelMe)->SetGray(true);
  show(side, bool(speaker));
  // The speaker's side loses its grey only in the callback, while the other side is greyed at
  // once.
  if (speaker) side->UpdateUI(speaker->urlSwf.empty() ? speaker->name : speaker->urlSwf, nullptr, {this, [side] { side->SetGray(false); }});
}

}  // namespace guides
