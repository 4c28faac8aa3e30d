// A piece beside the one that is worn in its place.
#include "data/equipment/naming.h"
#include "features/equipment/info/sections.h"
#include "ui/FuncPort.h"
#include "ui/popups/heroes.h"

namespace equipment {
namespace {

void showPiece(PieceSheet& sheet, const Ref<User_equip>& piece, const Ref<User_pet>& hero) {
  sheet.SetData(piece, hero, careerOf(*piece->BaseEquip()), piece->position > 0);
}

// Shows a piece and, if the hero wears another one of the same type, that one beside it. The
// buttons act on the piece in the data, except for taking off, which goes to the rival where there
// is one.
class TipEquipCompareController : public UIViewController<TipEquipCompareVo> {
 public:
  Ref<PieceSheet> worn, candidate;
  Ref<SceneObject> wornSide, next;
  Ref<Button> btnResolve, btnUnDress, btnStrong, btnDress;
  bool isOwn = true;  // false: another player's piece, without buttons

  void OnBeforeShow() override;
  void UpdateUI() override;
  void OnClickEquipDress();
  void OnClickEquipUnDress();
  void OnClickEquipResolve();
  void OnClickBtnStrong();
  void onDestroy() override { FuncPort::OnBeforeCloseUI(); }

 private:
  Ref<User_equip> wornInItsPlace() const;
  // A worn piece without a rival is itself the one to take off. Otherwise it is the rival, or null
  // if the place is free, and then the button stays hidden.
  Ref<User_equip> toTakeOff() const { return Data()->ue->position > 0 && !wornInItsPlace() ? Data()->ue : wornInItsPlace(); }
};

void TipEquipCompareController::OnBeforeShow() {
  UIViewController::OnBeforeShow();
  teachNext("EquipInfo");
}

// Finds the hero's other piece of the same type. The piece on show is skipped, or a worn one would
// be compared with itself. Null means there is nothing to compare: no hero, another origin than 1,
// or a free place.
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
  show(wornSide, bool(rival));
  show(next, bool(rival));
  // Two sheets side by side need the wider frame.
  object().child("frame")->box->wish.w = rival ? 1000 : 700;
  if (rival) showPiece(*worn, rival, vo.up);
  showPiece(*candidate, vo.ue, vo.up);
  isOwn ? offerStrengthening(btnStrong, *vo.ue) : show(btnStrong, false);
  // Hidden if this hero already wears the piece. One that another hero wears can still be put on.
  show(btnDress, isOwn && vo.up && vo.fromType == 1 && vo.ue->position != vo.up->pid);
  setText(btnDress->label, say(rival ? "Lineup/replace" : "Equipment/wear"));
  needs(btnDress, this, [this](bool tell) { return isOldEnough(*Data()->up, *Data()->ue, tell); });
  show(btnUnDress, isOwn && toTakeOff());
  show(btnResolve, isOwn && vo.from == 1 && vo.ue->position == 0);
}

void TipEquipCompareController::OnClickEquipDress() {
  const Ref<TipEquipCompareVo> vo = Data();
  // Both values are read before the request, because the change of equipment can alter the rival
  // and the hero's career by the time the reply arrives.
  const bool replaces = bool(wornInItsPlace());
  const int careerBefore = vo->up->curCareer();
  api(this, "Equip.equip", {{"pid", vo->up->base_Property()->id}, {"eids", vo->ue->id}}, [this, vo, replaces, careerBefore](const Json&) {
    playKeySound("EquipPut");
    view->Close();
    // Empties the callback before calling it, so it can't run a second time. After a replacement
    // it gets the career from before the request, otherwise the present one. The captured vo keeps
    // piece and hero available after the view has closed.
    std::exchange(vo->OnAfterClose, {})(vo->ue, vo->up, replaces ? careerBefore : vo->up->curCareer());
    teachNext("PutEquip");
    if (!replaces) weakNext("BtnPutEquip");
  });
}

void TipEquipCompareController::OnClickEquipUnDress() {
  api(this, "Equip.unEquip", {{"eid", toTakeOff()->id}}, [this](const Json&) { view->Close(); });
}

void TipEquipCompareController::OnClickEquipResolve() {
  // The view closes through the callback given to the resolve screen, not at the tap.
  openResolve(Data()->ue, {this, [this] { view->Close(); }});
}

void TipEquipCompareController::OnClickBtnStrong() {
  // Holds the data beyond Close, as the forge still needs piece and hero.
  const Ref<TipEquipCompareVo> vo = Data();
  view->Close();
  openForge(false, vo->ue, vo->up);
}

}  // namespace

DESCRIBE("zelq.ui.tip.TipEquipCompareController", TipEquipCompareController, ViewController, wornSide, worn, next, candidate, btnResolve,
         btnUnDress, btnStrong, btnDress, isOwn, OnClickEquipDress, OnClickEquipUnDress, OnClickEquipResolve, OnClickBtnStrong);

}  // namespace equipment
