// Strengthening: the player puts materials into four places, and the piece's experience bar shows the gain.
#include "data/OpenFunc.h"
#include "features/bag/sources/GetWayPortV2.h"
#include "features/equipment/growth/panels.h"
#include "services/Singleton.h"
#include "ui/popups/neighbours.h"

namespace equipment {

using Strengthening = EquipUpgradeStrengthenController;

DESCRIBE("zelq.ui.equip.NoPieceNotice", NoPieceNotice, void, objWear, objFind, OnClickJumpToPut, OnClickJump);
DESCRIBE("zelq.ui.equip.WorkPanel", WorkPanel, void, head);
DESCRIBE("zelq.ui.equip.EquipStrengthenMatCell", EquipStrengthenMatCell, void, cell, btnClear, OnClickBtnClear);
DESCRIBE("zelq.ui.equip.EquipUpgradeStrengthenController", EquipUpgradeStrengthenController, WorkPanel, objPiece, level, sliderExp, proCell,
         listCellMats, txtFeeds, txt_max, objUpgrade, txt_gold, btnOneKey, btnLvUp, notice, expVersion, OnClickOneKeyAdd, OnEquipLvUpClick);

// Shows exactly one of two ways out: putting on a spare piece that fits the hero, or finding one.
// Without a hero the test stops before fits could dereference it, and the second way is shown.
// isOldEnough gets false because this is a silent search, not a player's attempt.
void NoPieceNotice::offer(const Ref<User_pet>& hero) {
  const auto fits = [&](const Ref<User_equip>& piece) { return suits(*piece, *hero) && isOldEnough(*hero, *piece, false); };
  const bool canWear = hero && std::ranges::any_of(sparePieces(), fits);
  selectUserPet = hero;
  object().setActive(true);
  show(objWear, canWear);
  show(objFind, !canWear);
}

// Searches twice: first for a piece whose source is a stage, then for one with any other way to
// it. The first hit opens its popup and ends the search; without a hit nothing opens. A row with
// id 12 is asked for as "e_12:1".
void showWaysToPieces(int slot) {
  for (const bool ofStages : {true, false}) {
    const auto isToBeHad = [=](const Base_equip& row) {
      const std::string code = format("e_{0}:1", row.id);
      return (slot == allSlots || row.type == slot) && (ofStages ? bag::getWay()->GetDataOpenCopy(code) : offersWayTo(code));
    };
    if (const Ref<Base_equip> piece = EquipPort::ListBaseEquip.first(isToBeHad)) return tip()->ViewGetWayTo(format("e_{0}:1", piece->id));
  }
}

// Opens the armoury tower or, while that is locked, other sources of equipment.
void NoPieceNotice::OnClickJump() { OpenFunc::IsOpen("TowerEquip", {}, false) ? void(OpenUI("TowerEquip")) : showWaysToPieces(); }

// --- a place for materials

void EquipStrengthenMatCell::UpdateUI() {
  const Ref<CommonCellData> shown = make<CommonCellData>(Any(Data()->strengthenData));
  // Shows how many units are chosen for strengthening, not how many the player owns.
  shown->num = Data()->num;
  shown->hideNum = false;
  showSubject(cell, Any(shown), true);
  show(btnClear, true);
  repeatWhileHeld(btnClear, {this, &EquipStrengthenMatCell::OnClickBtnClear});
}

// An empty place turns its cell into the button that opens the choice of materials. The tap passes
// through OnClickBtnNon to the OnClickNon callback, which the strengthening panel sets.
void EquipStrengthenMatCell::UpdateUINull() {
  cell->Data(nullptr);
  cell->onPointerClick = {this, &EquipStrengthenMatCell::OnClickBtnNon};
  show(btnClear, false);
}

void EquipStrengthenMatCell::OnClickBtnNon() {
  weakNext("MatCellClick");
  teachNext("MatCellClick");
  OnClickNon();
}

void EquipStrengthenMatCell::OnClickBtnClear() {
  // Holding the button repeats this call, so the place may have become empty in between. The local
  // reference also keeps the entry alive while the callback gives this place new data.
  if (const Ref<EquipStrengthenMatCellVo> entry = Data()) OnClickClear(entry);
}

// --- drawing

void Strengthening::onCreate() {
  needs(btnLvUp, this, &Strengthening::ready);
  needs(btnOneKey, this, &Strengthening::fills);
}

void Strengthening::UpdateUI() {
  const bool atCap = isAtCap(*Data());
  // A bar still moving for the previous piece would go on writing over the values drawn below.
  stopBar();
  show(objPiece, true);
  show(notice, false);
  show(txtFeeds, !atCap);
  show(txt_max, atCap);
  show(btnOneKey, !atCap);
  show(objUpgrade, !atCap);
  head->currUI(Data());
  for (const Ref<EquipStrengthenMatCell>& place : listCellMats) {
    place->cell->setGrey(atCap);
    place->OnClickNon = {this, &Strengthening::OnClickNonFunc};
    // Takes one unit out, then hands all places their entries again, since the list may have
    // become shorter.
    place->OnClickClear = {
        this, [this](const Ref<EquipStrengthenMatCellVo>& entry) { takeOneOut(listMaterial, entry->mid()), UpdateMatSelect(); }};
  }
  // Materials chosen for an earlier piece must not carry over. Clearing comes before
  // UpdateMatSelect, which fills the places and the preview from this list.
  listMaterial.clear();
  UpdateMatSelect();
}

void Strengthening::UpdateUINull() {
  stopBar();
  listMaterial.clear();
  show(objPiece, false);
  notice->offer(selectUserPet);
}

void Strengthening::UpdateMatSelect() {
  // Places beyond the end of the list get null and so draw themselves as empty: with two entries,
  // the third and fourth place are empty.
  for (size_t i = 0; i < listCellMats.size(); ++i) listCellMats[i]->Data(i < listMaterial.size() ? listMaterial[i] : nullptr);
  UpdateSliderExp();
}

// Draws what the piece would become with the chosen materials; nothing is spent here. Price, bar
// and target level come from one preview, and the stats are worked out from its level, so they
// agree with each other.
void Strengthening::UpdateSliderExp() {
  const User_equip& piece = *Data();
  const Base_equip& row = *piece.BaseEquip();
  const int added = expOf(piece, listMaterial);
  const ExpPreview preview = EquipPort::GetInfoAddExp(piece, added);
  txt_gold->set(preview.gold ? "gold:" + text(preview.gold) : "");
  preview.capped ? setPart(sliderExp, 1, say("Popups/atHighestLevel")) : showExp(sliderExp, preview.exp, preview.need);
  level->set(std::string(trimmed(say("Equipment/strengthened", ""))), format("{0}/{1}", piece.lv, row.maxlv),
             added > 0 ? text(preview.lv) : "");

  // The stats are compared with at least the next level, even if the materials don't reach it, and
  // with no level above the cap. At level 10, a preview of 10 gives 11 and a preview of 14 gives
  // 14; at a cap of 60, 61 is cut to 60.
  const int nextLv = std::min(std::max(preview.lv, piece.lv + 1), row.maxlv);
  StatRows rows = statRows(piece.Only_En_Property(), statsAt(row, nextLv, piece.enchant_lv));
  // At the cap both columns would hold the same level, so the second one shows a text instead.
  if (isAtCap(piece))
    for (Equip_PropertyCellVO& stat : rows) stat.next = say("Equipment/highest");
  showStatRows(proCell, rows);
}

// --- choosing materials

void Strengthening::OnClickNonFunc() {
  // A piece at its cap is refused here unless isRipe holds for it.
  if (isAtCap(*Data()) && !isRipe(*Data())) return refuse("Popups/atHighestLevel");
  if (port<ItemPort>()->GetAllEquipBalls().empty()) return refuse("Equipment/noWhetstones");
  const Ref<MaterialChoice> choice = make<MaterialChoice>();
  choice->curEquip = Data();
  choice->listSelect = listMaterial;
  choice->BeforeAddEquipList = {this, &Strengthening::BeforeAddEquipList};
  // The choice comes back as a whole and replaces listMaterial, so units taken out in the other
  // screen disappear here too.
  choice->beforeExit = {this, [this](const Materials& selection) { listMaterial = selection, UpdateMatSelect(); }};
  openOver("EquipsSelect", Any(choice));
}

// Decides whether one more unit may join the selection, and answers through allowed. That is false
// from the start, so each early return is a refusal.
void Strengthening::BeforeAddEquipList(const Materials& selection, const Ref<EquipStrengthenMatCellVo>& added, bool& allowed) {
  const Ref<EquipStrengthenMatCellVo> chosen = entryFor(selection, added->mid());
  const Ref<User_item> stack = cast<User_item>(added->strengthenData);
  allowed = false;
  // A material that isn't a stack can be chosen once. A stack can be chosen until its count is
  // used up: with 5 of 5 chosen, the next tap does nothing and gives no message.
  if (chosen && (!stack || chosen->num >= stack->num)) return;
  // Tests the selection without the new unit. The unit that first reaches the cap is therefore
  // still accepted, and the one after it is refused.
  if (EquipPort::GetInfoAddExp(*Data(), expOf(*Data(), selection)).capped) return refuse("Equipment/enoughForTop");
  // A further unit of a chosen kind needs no new place, so the limit applies to new kinds alone.
  if (!chosen && selection.size() >= maxSelectNum) return refuse("Equipment/fourKinds");
  allowed = true;
}

bool Strengthening::fills(bool tell) const {
  if (port<ItemPort>()->GetAllEquipBalls().empty()) return unmet(tell, "Purse/fewMaterials");
  // For a player at level 20 this works on pieces up to level 39.
  return Data()->lv < 2 * player()->lv || unmet(tell, "Equipment/autoFillStops");
}

void Strengthening::OnClickOneKeyAdd() {
  // Replaces what the player had chosen, rather than adding to it. If expInReach has no value, the
  // target is 0.
  listMaterial = oneKeyFill(*Data(), oneKeyCandidates(*Data()), expInReach(*Data(), player()->lv).value_or(0));
  UpdateMatSelect();
  teachNext("MatAutoAdd");
}

// --- the request

// Asks first if this would use up precious pieces, or pieces with gems.
void Strengthening::OnEquipLvUpClick(int time) {
  const auto feeds = [this](auto which) {
    return std::ranges::any_of(listMaterial, [&](const auto& entry) {
      // The cast gives null for materials that aren't pieces of equipment, and those raise no
      // question.
      const Ref<User_equip> piece = cast<User_equip>(entry->strengthenData);
      return piece && which(*piece);
    });
  };
  const Callback<> send{this, [this, time] { EquipLvUpClickCallForApply(time); }};
  // At most one question is asked. A selection that is both precious and set with gems gets the
  // one about precious pieces.
  if (feeds([](const User_equip& piece) { return piece.BaseEquip()->quality > 2; }))
    tip()->ViewAnswerGo(say("Equipment/askPrecious"), say("Equipment/useIt"), send);
  else if (feeds([](const User_equip& piece) { return piece.GetGemNum() > 0; }))
    tip()->ViewAnswerGo(say("Equipment/askHoldsGems"), say("Equipment/useIt"), send);
  else send();
}

// The order matters: the later tests dereference the piece, and the purse is checked last, once
// there is something to pay for.
bool Strengthening::ready(bool tell) const {
  if (!Data()) return unmet(tell, "Equipment/choosePieceFirst");
  if (isAtCap(*Data())) return unmet(tell, "Popups/noHigherLevel");
  return listMaterial.empty() ? unmet(tell, "Equipment/addMaterials") : txt_gold->canPay(tell);
}

void Strengthening::EquipLvUpClickCallForApply(int time) {
  // The exchange stores the present time and compares the former one, so a second call within the
  // same server second is dropped. ready is asked again because the piece, the materials or the
  // purse may have changed while the question was open.
  if (std::exchange(curTime, Singleton::curServerTime()) == Singleton::curServerTime() || !ready(true)) return;
  api(this, "Equip.UpdateLv", strengtheningRequest(*Data(), listMaterial, time),
      [this, before = Data()->Copy()](const Json& reply) { strengthened(before, reply); });
}

void Strengthening::strengthened(const Ref<User_equip>& before, const Json& reply) {
  // The player may have turned to another piece while the request was under way, and the bar must
  // not run on that one.
  if (!Data() || Data()->id != before->id) return;
  const Ref<EquipUpLvSucceedVo> result = make<EquipUpLvSucceedVo>();
  result->user_equip_pre = before;
  result->user_equip = Data()->Copy();
  result->json = reply;
  // Clears the used materials and stops an old bar, so it has to come before runBar; afterwards it
  // would stop the new one.
  UpdateUI();
  burst(head->cell);
  playKeySound("EquipUpgrade");
  runBar(*before, *Data(), {this, [this, result] {
                              weakNext("XXOOa");
                              if (result->user_equip->lv > result->user_equip_pre->lv && running())
                                openOver("EquipUpLvSucceed", Any(result));
                              // The player can add new materials while the bar moves. UpdateUI
                              // would clear them, so in that case just the preview is drawn again.
                              if (listMaterial.empty()) onGrown ? onGrown() : UpdateUI();
                              else UpdateSliderExp();
                              teachNext("ClickEquipLvUp");
                            }});
}

// Moves the bar from the old level and experience to the new ones with one of two animators,
// chosen by expVersion. Both are kept on the object and used again, and both call done at the end.
void Strengthening::runBar(const User_equip& before, const User_equip& after, Callback<> done) {
  const Ref<Base_equip> row = after.BaseEquip();
  if (expVersion == steppedBar) {
    const Ref<EquipExpProg> expProg = object().getOrAdd<EquipExpProg>();
    expProg->SetData(before.lv, before.exp, spanOf(*row, before.lv), after.exp, after.lv);
    // SetData got the span of the starting level alone, so each level reached has to bring its
    // own.
    expProg->OnLevelUp = {expProg.get(), [expProg, row](int lv) { expProg->_curExpTotal = spanOf(*row, lv); }};
    expProg->OnProgress = {this, [this](int, int exp, int span) { showExp(sliderExp, exp, span); }};
    expProg->OnLevelComplete = std::move(done);
    return expProg->Play();
  }
  const Ref<ExpProgEquipController> expController = object().getOrAdd<ExpProgEquipController>();
  expController->SetData({before.exp, before.lv, after.lv, after.exp, row});
  expController->OnExpStart = expController->OnExpProg = {this, [this, row](const ExpProgProgressVo& at) {
                                                            showExp(sliderExp, at.curExp, at.curTotalExp);
                                                            level->now = format("{0}/{1}", at.curLv, row->maxlv);
                                                          }};
  expController->OnExpComplete = {this, [done] { done(); }};
  expController->Play();
}

void Strengthening::stopBar() {
  // Uses get, not getOrAdd, so that stopping doesn't create an animator that has never been
  // needed.
  if (const Ref<EquipExpProg> stepped = object().get<EquipExpProg>()) stepped->stopRoutines();
  if (const Ref<ExpProgEquipController> tweened = object().get<ExpProgEquipController>()) tweened->Stop();
}

}  // namespace equipment
