// Lists the pieces that a hero can wear in one slot.
#include "engine/io/prefs.h"
#include "features/equipment/bags/choosers.h"
#include "ui/FuncPort.h"

namespace equipment {
namespace {

// One piece in the list, with a button to wear it or to swap it in. The buttons only send the
// request; the list around the cell redraws when the equipment changes.
class EquipBagCell : public UIDataController<EquipBagSelectCellVo> {
 public:
  Ref<CommonCell> cell, heroIcon;
  Ref<Text> txtName, txtProperty;
  Ref<Button> btnPut, btnChange;
  Callback<Ref<EquipBagSelectCellVo>> OnClickEquip;

  void UpdateUI() override {
    const EquipBagSelectCellVo& vo = *Data();
    const User_equip& piece = *vo.ue;
    showName(txtName, piece.BaseEquip()->name, showSubject(cell, Any(vo.ue))->quality);
    cell->onPointerClick = {this, [this] { OnClickEquip(Data()); }};
    if (vo.type == EquipsDisplayInfo::better) cell->object().get<Cell>()->corner = "upgrade";
    SetInfo();
    SetIcon();
    // It is a change if the piece has a wearer or the hero's slot is taken. For hero 1003, a piece
    // at position 1004 shows an active change button, one at 1003 a disabled one, and a spare for
    // an empty slot shows the wear button instead.
    const bool changes = piece.position != 0 || wornIn(vo.up, piece.BaseEquip()->type), isWorn = piece.position == vo.up->pid;
    // The flag for the wearer is fixed when the cell is drawn; the level is checked again at each
    // call.
    const auto may = [this, isWorn](bool tell) { return !isWorn && isOldEnough(*Data()->up, *Data()->ue, tell); };
    show(btnPut, !changes);
    show(btnChange, changes);
    setInteractable(btnChange, !isWorn);
    needs(btnPut, this, may);
    needs(btnChange, this, may);
  }

  void OnClickEquipDress() {
    api(gear().get(), "Equip.equip", {{"pid", Data()->up->pid}, {"eids", Data()->ue->id}}, [] { playKeySound("EquipPut"); });
  }
  // Swapping sends the same request as wearing, without naming the old piece.
  void OnClickEquipReplace() { OnClickEquipDress(); }

 private:
  // Joins the stats into one line. A value that starts with "+" follows its name after a space,
  // others after the colon of the language; a gain, if there is one, is added in green.
  void SetInfo() {
    std::vector<std::string> stats;
    for (const Equip_PropertyCellVO& stat : gainRows(Data()->ue->BaseProperty(), Data()->ue->BProperty()))
      stats.push_back(format("{0}<color=#FF6400>{1}{2}</color>{3}", stat.name, stat.curr.starts_with("+") ? " " : say("Number/colon"),
                             stat.curr, stat.next.empty() ? "" : format(" <color=green>{0}</color>", stat.next)));
    setText(txtProperty, join(stats, "   "));
  }

  void SetIcon() {
    // The small portrait shows who wears the piece. It is hidden for a spare one, and level, stars
    // and quality are left off.
    const Ref<User_pet> wearer = wearerOf(*Data()->ue);
    show(heroIcon, bool(wearer));
    if (!wearer) return;
    const Ref<CommonCellData> head = make<CommonCellData>(Any(wearer));
    head->hideLv = head->isHideStar = head->hideQulaity = true;
    head->phase = 0;
    showSubject(heroIcon, Any(head));
  }
};

// The slot's record, with its hero and number, arrives when the screen opens and decides what is
// listed. Tabs, the toggle and changes of equipment all end in UpdateCurStatus, which builds the
// list anew.
class EquipBagForHero : public EquipChooser, public DataOwner<EquipBagSelectCellVo> {
 public:
  Ref<Toggle> toggle;  // on: hides worn pieces
  Ref<TableView> tabView;
  bool isOnInit = false;

  void onCreate() override {
    EquipChooser::onCreate();
    // This is what refreshes the list after a piece is put on, since the cells don't do it.
    watch(*this, ofEquipment, {this, [this] { UpdateCurStatus(); }});
    // Uses the answer stored by the last UpdateCurStatus, so the search for better gear isn't
    // repeated at each check.
    needs("OnClickOneKeyPut", this, [this](bool tell) { return isBetterThere || unmet(tell, "World/gearNoBetter"); });
  }

  void OnBeforeShow() override {
    // The saved choice wins; isOnInit counts only until the player has used the toggle.
    toggle->on = prefs().get(showPutKey(), int(isOnInit)) == 1;
    const Ref<EquipBagSelectCellVo> slot = GetPinelineData().as<EquipBagSelectCellVo>();
    // Must come before the data is set, because the list is filtered by this number.
    if (slot) currSortType = slot->type;
    Data(slot);
  }

  void UpdateUI() override { UpdateCurStatus(); }

  void UpdateCurStatus() override {
    // A tab or a change of equipment can call this before there is a hero.
    if (!Data() || !Data()->up) return;
    isBetterThere = findsBetter(*Data()->up);
    const Pieces curListEquips = ownedPieces([this](const User_equip& piece) { return offers(piece); });
    // The pieces are already narrowed to the slot by offers, so no slot is named here.
    showList<EquipBagCell>(tabView, recordsOf(SortEquips(curListEquips, curSelectType, {Data()->up, -1, isInitSort}), Data()->up),
                           [this](EquipBagCell& cell, const Ref<EquipBagSelectCellVo>& record, int) {
                             cell.OnClickEquip = {this, &EquipBagForHero::OnClickBagEquipCell};
                             cell.Data(record);
                           });
  }

  void ChangeToggle(bool isOn) {
    prefs().set(showPutKey(), int(isOn));
    UpdateCurStatus();
  }

  void OnClickOneKeyPut() {
    if (Data() && Data()->up) wearTheBest(*Data()->up);
  }

  void OnClickStong() {
    // Fetched before the view closes, and held by its own reference, so that the forge can still
    // open with this hero.
    const Ref<User_pet> hero = Data() ? Data()->up : nullptr;
    view->Close();
    openForge(false, nullptr, hero);
  }

 private:
  bool isBetterThere = false;
  // One setting for each player on the device.
  static std::string showPutKey() { return "EquipListShowPut" + text(player()->uid); }

  bool offers(const User_equip& piece) const {
    if (!suits(piece, *Data()->up) || piece.BaseEquip()->type != currSortType) return false;
    // Worn pieces appear only with the toggle off and under the tabs for all pieces or weapons;
    // under any other tab the list has spare ones only.
    const bool showsWorn = !toggle->isOn() && (curSelectType == allSlots || curSelectType == weaponSlot);
    return piece.position == 0 || showsWorn;
  }

  // The base class handles the tap first, then the piece is compared with what the hero wears.
  void OnClickBagEquipCell(const Ref<EquipBagSelectCellVo>& vo) {
    OnClickBageEquipCell(vo);
    openComparison(EquipInfoData::list, EquipInfoData::toWear, vo->ue, vo->up, OnEquipNewWeapon);
  }
};

}  // namespace

DESCRIBE("zelq.ui.bag.EquipBagCell", EquipBagCell, void, cell, txtName, txtProperty, heroIcon, btnPut, btnChange, OnClickEquipDress,
         OnClickEquipReplace);
DESCRIBE("zelq.ui.equip.EquipBagForHero", EquipBagForHero, EquipChooser, toggle, tabView, isOnInit, ChangeToggle, OnClickStong,
         OnClickOneKeyPut);

}  // namespace equipment
