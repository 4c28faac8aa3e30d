// A piece of equipment beside the one that is worn, and as the material of an evolution.
#include "data/equipment/EquipPort.h"
#include "data/heroes/User_pet.h"
#include "net/api.h"
#include "ui/FuncPort.h"
#include "ui/panels/TipProperty.h"
#include "ui/popups/heroes.h"
#include "ui/popups/pieces.h"
#include "ui/screens.h"

namespace popups {
namespace {

class ComparedPiece : public UIDataController<User_equip> {
 public:
  Ref<CommonCell> cell;
  Ref<Text> txtName, txtState;
  Ref<TipProperty> stats;

  void UpdateUI() override {
    const Ref<CommonCellData> shown = showSubject(cell, Data());
    showName(txtName, shown->name, shown->quality);
    // A position above 0 means that a hero wears the piece; otherwise the text names the level
    // needed to put it on.
    setText(txtState, Data()->position > 0 ? say(2001) : say(41504, shown->putLv));
    showStats(stats, Data()->Property());
  }
};

class TipEquipCompareController : public UIViewController<TipEquipCompareVo> {
 public:
  Ref<ComparedPiece> worn, candidate;
  Ref<SceneObject> next;
  Ref<Button> btnResolve, btnUnDress, btnDress;
  bool isOwn = true;  // else the piece is another player's, and is only looked at

  void OnBeforeShow() override;
  void UpdateUI() override;
  void OnClickEquipDress();
  void OnClickEquipUnDress();
  void OnClickEquipResolve();
  void onDestroy() override { FuncPort::OnBeforeCloseUI(); }

 private:
  Ref<User_equip> wornInItsPlace() const;
  // Chooses what the take-off button removes. A worn piece without a rival is removed itself; with
  // a rival, the rival goes, even if `ue` is worn by another hero. A loose piece without a rival
  // gives null, which hides the button.
  Ref<User_equip> toTakeOff() const { return Data()->ue->position > 0 && !wornInItsPlace() ? Data()->ue : wornInItsPlace(); }
};

void TipEquipCompareController::OnBeforeShow() {
  UIViewController::OnBeforeShow();
  teachNext("EquipInfo");
}

// Finds the hero's piece of the same type, which a new one would replace. The piece itself is
// skipped, so looking at a worn piece doesn't compare it with itself. Without a hero, or if `from`
// isn't 1, there is no comparison.
Ref<User_equip> TipEquipCompareController::wornInItsPlace() const {
  const TipEquipCompareVo& vo = *Data();
  if (vo.from != 1 || !vo.up) return nullptr;
  for (const Ref<User_equip> piece : vo.up->Equips())
    if (piece != vo.ue && piece->BaseEquip()->type == vo.ue->BaseEquip()->type) return piece;
  return nullptr;
}

void TipEquipCompareController::UpdateUI() {
  const TipEquipCompareVo& vo = *Data();
  const Ref<User_equip> rival = wornInItsPlace();
  showData(worn, rival);
  show(next, bool(rival));
  candidate->Data(vo.ue);
  // `position` holds the pid of the wearer, or 0. Comparing it with this hero's pid still lets the
  // player move a piece over from another hero.
  show(btnDress, isOwn && vo.up && vo.fromType == 1 && vo.ue->position != vo.up->pid);
  setText(btnDress->label, say(rival ? 57026 : 415));
  show(btnUnDress, isOwn && toTakeOff());
  // A worn piece must be taken off before it can be resolved.
  show(btnResolve, isOwn && vo.from == 1 && vo.ue->position == 0);
}

void TipEquipCompareController::OnClickEquipDress() {
  // Held by its own Ref, as the reply still needs it after the view has closed.
  const Ref<TipEquipCompareVo> vo = Data();
  // Checked before anything is sent: a hero of level 9 with a piece for level 10 gets the message,
  // and the popup stays open.
  if (vo->up->lv < vo->ue->BaseEquip()->putLv) return tip()->ViewSys(say(41526));
  // Both values are taken before the request, because by the time of the reply the new piece may
  // already be worn and the career changed.
  const bool replaces = bool(wornInItsPlace());
  const int careerBefore = vo->up->curCareer();
  api(this, "Equip.equip", {{"pid", vo->up->base_Property()->id}, {"eids", vo->ue->id}}, [this, vo, replaces, careerBefore](const Json&) {
    playKeySound("EquipPut");
    view->Close();
    // Emptied before it is called, so it runs once. For a replacement it gets the career from
    // before the change, for a free place the present one.
    std::exchange(vo->OnAfterClose, {})(vo->ue, vo->up, replaces ? careerBefore : vo->up->curCareer());
    teachNext("PutEquip");
    if (!replaces) weakNext("BtnPutEquip");
  });
}

// Relies on UpdateUI showing the button only when toTakeOff() finds a piece, as the result is used
// without a check.
void TipEquipCompareController::OnClickEquipUnDress() {
  api(this, "Equip.unEquip", {{"eid", toTakeOff()->id}}, [this](const Json&) { view->Close(); });
}

// Hands the piece to the resolving popup. This one closes from ApiCB and not on the click, so it
// stays if that callback doesn't come.
void TipEquipCompareController::OnClickEquipResolve() {
  const Ref<TipEquipResolveResultVo> vo = make<TipEquipResolveResultVo>();
  vo->listUserEquip = {Data()->ue};
  vo->ApiCB = {this, [this] { view->Close(); }};
  OpenUI("TipEquipResolveResult", {.parent = TipPort::tipCanvasTf(), .data = vo});
}

class TipEquipEvo : public UIViewController<EquipEvoMatCellVo> {
 public:
  Ref<CommonCell> comCell;
  Ref<Text> txtName, txtNum, txtInfo1, txtInfoItem;

  void onCreate() override {
    weakNext("TipEquipEvo");
    UIViewController::onCreate();
  }
  void UpdateUI() override;
};

void TipEquipEvo::UpdateUI() {
  // After the replacement listOf can read the text as a list: "30_8" gives row 30 and a least
  // level of 8.
  const std::vector<int> cost = listOf<int>(replaced(Data()->cost, "_", ","));
  const Ref<Base_equip> row = cost.size() > 1 ? EquipPort::ListBaseEquip.find(cost[0]) : nullptr;
  if (!row) return;
  const int leastLv = cost[1], evolving = Data()->data ? Data()->data->id : 0;
  // Each comparison adds 0 or 1. With a least level of 8, pieces of levels 7, 8 and 9 count as 2,
  // or as 1 if the evolving piece is one of the last two.
  int count = 0;
  for (const Ref<User_equip> piece : port<EquipPort>()->GetAllUserEquip())
    count += piece->eid == row->id && piece->id != evolving && piece->lv >= leastLv;
  showName(txtName, row->name, showSubject(comCell, row)->quality);
  setText(txtInfoItem, row->info);
  setText(txtNum, say(102, Func::NumAddUint(count)));
  // Shows the least level against the row's highest, such as "8/20".
  setText(txtInfo1, say(41523, text(leastLv) + "/" + text(row->maxlv)));
}

}  // namespace

DESCRIBE("zelq.ui.tip.ComparedPiece", ComparedPiece, void, cell, txtName, txtState, stats);
DESCRIBE("zelq.ui.tip.TipEquipCompareController", TipEquipCompareController, ViewController, worn, next, candidate, btnResolve, btnUnDress,
         btnDress, isOwn, OnClickEquipDress, OnClickEquipUnDress, OnClickEquipResolve);
DESCRIBE("zelq.ui.tip.TipEquipEvo", TipEquipEvo, ViewController, comCell, txtName, txtNum, txtInfo1, txtInfoItem);

}  // namespace popups
