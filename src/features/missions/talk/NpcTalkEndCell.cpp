/*
 * Runs the last part of a talk, where the player accepts or refuses a mission, collects its prize,
 * or visits what the NPC offers. One of the two setData methods fills the cell and sets btnType
 * through setKind; from then on btnType decides the label of the main button and what onClickBtn
 * does. Prizes to choose from are kept either as listAward, whose cells mark the selection, or as
 * selectPrizeIndex for a favour with two rows.
 */
#include "features/missions/talk/NpcTalkEndCell.h"

#include "data/missions/Port_missionDrama.h"
#include "data/player/UserPort.h"
#include "features/missions/actions.h"
#include "services/Language.h"
#include "shell/MainController.h"
#include "ui/blocks/needs.h"

namespace missions {

DESCRIBE("zelq.ui.npc.NpcTalkAwardCell", NpcTalkAwardCell, void, cell, txtName, select, onClickSelect);
DESCRIBE("zelq.ui.npc.NpcTalkEndCell", NpcTalkEndCell, void, txt_Name, txt_info, txt_btnGo, awardCont, awardContDrama, btn_Go, btn_Reject,
         btn_GoOn, cellPrentRes, awardCell1, awardCell2, chosen1, chosen2, liked, onClickBtn, OnClickFirstPrizes, OnClickSecondPrizes,
         OnClickReject, OnClickGoOn);

void NpcTalkAwardCell::UpdateUI() {
  cell->Data(make<CommonCellData>(Any(Data()->award)));
  if (Data()->CB) cell->onPointerClick = {this, &NpcTalkAwardCell::onClickSelect};
  setText(txtName, cell->Data()->name);
  show(select, Data()->isSelect);
}

// Calls a copy, so the callback outlives a redraw of this cell that the call itself may cause.
void NpcTalkAwardCell::onClickSelect() { Callback<int>{Data()->CB}(Data()->index); }

void NpcTalkEndCell::setKind(Kind kind) {
  // Without an NPC a visit becomes a farewell, which also keeps the label below from reading a
  // null npcVo.
  btnType = kind == visit && !npcVo ? close : kind;
  setText(txt_btnGo, btnType == visit ? npcVo->talkBtnName
                                      : say(btnType == accept  ? "Mission/accept"
                                            : btnType == claim ? "Mission/collect"
                                                               : "Mission/farewell"));
}

// For a plain visit without a mission to settle. Prizes and refusal are hidden, and btn_GoOn
// appears only if the current main mission is already reached.
void NpcTalkEndCell::setData(const Ref<Base_npc>& npc) {
  currTime = 0;
  npcVo = npc;
  if (!npc) return;
  setKind(visit);
  setText(txt_Name, npc->name);
  liked->SetContent(npc->nid);
  setText(txt_info, addressed(npc->talkInfo));
  show(awardCont, false);
  show(awardContDrama, false);
  show(btn_Reject, false);
  show(btn_Go, npc->viewName != "none");
  needs(btn_Go, this, [npc](bool tell) { return OpenFunc::IsOpen(npc->viewName, {}, tell); });
  const Ref<User_mission> next = port<Port_mission>()->currentMain();
  show(btn_GoOn, next && isReached(*next));
}

void NpcTalkEndCell::setData(const Ref<NpcMissionVO>& talk) {
  currTime = 0;
  // A new talk may reuse the cell after it closed, and CloseNpcTalk would do nothing with the flag
  // still set.
  isCloseIng = false;
  Vo = talk;
  if (!Vo) return;
  groups = split(Vo->award, '|');
  setKind(Vo->isComplete() ? claim : accept);
  const Ref<Base_npc> speaker = Vo->speaker();
  setText(txt_Name, speaker ? speaker->name : Vo->nameNpc);
  if (speaker) liked->SetContent(speaker->nid);
  show(liked, bool(speaker));
  setText(txt_info, awaitsChoice() ? say("Mission/choose") : Vo->info);
  show(btn_Reject, Vo->userMissionDrama && btnType == accept);
  show(btn_Go, true);
  show(btn_GoOn, false);
  // The condition looks at listAward each time it is asked, so a later selection counts. Favours
  // pass without this check.
  needs(btn_Go, this, [this](bool tell) {
    if (!awaitsChoice() || !Vo->userMission) return true;
    for (const Ref<NpcTalkAwardCellVO>& cell : listAward)
      if (cell->isSelect) return true;
    return unmet(tell, "Mission/chooseReward");
  });
  listAwards();
  teachNext("1");
  // With nothing to choose, the talk accepts or claims at once without waiting for a click. This
  // must stay last, since it relies on btnType and the prizes set above.
  if (!awaitsChoice()) onClickBtn();
}

void NpcTalkEndCell::listAwards() {
  // Only a favour with several groups gets two rows, filled from the first two groups, with the
  // first one chosen beforehand. Missions show single cells in which nothing is selected yet.
  const bool twoRows = Vo->userMissionDrama && groups.size() > 1;
  show(awardContDrama, twoRows);
  show(awardCont, !twoRows);
  listAward.clear();
  if (twoRows) {
    awardCell1->setData(Func::GetAwardSubEquipString(groups[0]));
    awardCell2->setData(Func::GetAwardSubEquipString(groups[1]));
    return OnClickSelectPrizes(0);
  }
  for (size_t group = 0; group < groups.size(); ++group)
    for (const std::string& entry : Func::GetAwardSubEquipList(groups[group])) {
      const Ref<NpcTalkAwardCellVO> cell = listAward.emplace_back(make<NpcTalkAwardCellVO>());
      cell->award = entry;
      // The index is that of the group, not of the entry. For "A|B" there are two cells, 0 and 1,
      // each clickable; a single group shows all its entries, and without a callback they can't be
      // clicked.
      cell->index = int(group);
      if (groups.size() == 1) continue;
      cell->CB = {this, &NpcTalkEndCell::clickCell};
      break;  // only the first entry of each group is shown
    }
  showCopies(cellPrentRes, listAward);
}

void NpcTalkEndCell::clickCell(int index) {
  // Selecting one group clears the others, so at most one choice is marked. The cells are then
  // shown again to update their marks.
  for (const Ref<NpcTalkAwardCellVO>& cell : listAward) cell->isSelect = cell->index == index;
  showCopies(cellPrentRes, listAward);
}

void NpcTalkEndCell::OnClickSelectPrizes(int index) {
  selectPrizeIndex = index;
  chosen1->on = index == 0;
  chosen2->on = index == 1;
}

// Accepting, claiming and leaving return early. What remains is a visit, where the talk closes
// before the NPC's own screen opens.
void NpcTalkEndCell::onClickBtn() {
  if (btnType == accept) return OnClickGo();
  if (btnType == claim) return OnClickGet();
  if (btnType == close) return OnClickClose();
  MainController::CloseUIToView("NpcTalkV2", true);
  OpenUI(npcVo->viewName);
}

// --- refusing and leaving

void NpcTalkEndCell::OnClickReject() {
  // Only favours can be refused. While refusals are left it happens at once, otherwise the player
  // is asked first, with a text that depends on the favour's type.
  if (!Vo || !Vo->userMissionDrama) return;
  if (hasDramaRefusalsLeft()) return OnCancel();
  tip()->ViewAnswer(say(Vo->userMissionDrama->type ? "Mission/askRefuseForGood" : "Mission/askRefuse"), {this, &NpcTalkEndCell::OnCancel});
}

void NpcTalkEndCell::OnCancel() {
  // Closes directly once the request succeeds, so a waiting main mission doesn't keep the talk
  // open.
  api(this, "Mission.refuseDramaMission", {{"mid", Vo->userMissionDrama->mid}, {"mtype", 0}}, [this] { CloseNpcTalk(true); });
}

void NpcTalkEndCell::OnClickClose() {
  // While a mission is to be accepted or claimed, this does nothing.
  if (btnType == visit || btnType == close) CloseUI("NpcTalkV2");
}

void NpcTalkEndCell::CloseNpcTalk(bool isCloseDirect) {
  if (isCloseIng) return;
  const Ref<User_mission> next = port<Port_mission>()->currentMain();
  // The talk stays open if the next main mission is fulfilled, reached and belongs to the NPC who
  // ended this one: with NPC 7 in both places, the player can go straight on. isCloseDirect
  // overrides this.
  const bool hasMoreToSay = next && next->status == MissionStatus::fulfilled && isReached(*next) && Vo && Vo->baseNpcEnd &&
                            next->BaseMission()->npc == Vo->baseNpcEnd->nid;
  if (!isCloseDirect && hasMoreToSay) return;
  // Set before closing, so a further call returns early until the next mission talk resets it.
  isCloseIng = true;
  CloseUI("NpcTalkV2", true);
}

}  // namespace missions
