// The statue's worn and spare equipment, a comparison of two pieces, and the forge's materials.
#include "engine/core/answer.h"
#include "engine/core/sorting.h"
#include "features/guides/hints.h"
#include "features/manor/forge/pieces.h"
#include "ui/popups/awards.h"

namespace manor {

DESCRIBE("zelq.ui.manor.equipshop.TipBagItemOpenVO", TipBagItemOpenVO, void, strtitle, strNoItem, strJump, ways);

// Each id is struck off the list at its first stack, so a second stack of the same item is not
// listed, and the order is that of the bag. The stacks are added to whatever listObj already
// holds.
void TipBagItemOpenVO::SetGodEquip() {
  std::vector<int> wanted{3101, 3102, 3103, 3201, 3202, 3203, 3204, 3205, 3206};
  strtitle = say("Manor/forgeMaterials");
  strNoItem = say("Manor/noMaterials");
  // This has to be read before the loop, which erases from wanted. It gives "i_3101", the item
  // whose sources are offered if the list stays empty.
  ways = "i_" + text(wanted[0]);
  // The count is tested first, so that an empty stack does not strike off an id that a later,
  // filled stack still needs.
  for (const Ref<User_item> stack : port<ItemPort>()->GetAllUserBag())
    if (stack->num > 0 && std::erase(wanted, stack->iid)) listObj.add(stack);
}

namespace {
using Piece = Ref<User_homeland_statue_equip>;

// Takes the first piece worn in the slot and gives null for a bare slot. Slots count from 1.
Piece wornIn(int slot) {
  const List<User_homeland_statue_equip> worn = home()->GetEquipByType(slot, true);
  return worn.empty() ? nullptr : worn[0];
}

// Draws a piece in a cell, or the empty look for null. It serves the worn row and the grid alike.
void showPiece(const Ref<CommonCell>& cell, const Piece& piece) {
  if (piece) cell->Data(make<CommonCellData>(Any(piece)));
  else cell->setNormal();
  // The handler is set for null as well, so that a cell that is used again does not keep the click
  // of its former piece. It holds its own reference to the piece it was drawn with.
  cell->onPointerClick = {cell.get(), [piece] {
                            if (piece) openOver("GodEquipTipInfo", Any(piece));
                          }};
}

// Null entries are expected here, since GodEquipBag::GetData fills up the grid with them. Both
// updates therefore end in showPiece.
class GodEquipBagCell : public UIDataController<User_homeland_statue_equip> {
 public:
  Ref<CommonCell> cell;
  void UpdateUI() override { showPiece(cell, Data()); }
  void UpdateUINull() override { showPiece(cell, nullptr); }
};

// The bag shows the worn pieces in a row of cells and the spare ones in a grid. A change of the
// equipment or of the chosen tab leads to UpdataUI, which draws both again. A click on a spare
// piece goes through lookAt, which marks it and opens the comparison.
class GodEquipBag : public GridDataListController<GodEquipBagCell> {
 public:
  std::vector<Ref<CommonCell>> equips;
  Ref<Image> imgStatue;
  Ref<RideModel> god_model;
  Ref<Tabs> tab;

  void OnBeforeShow() override {
    weakNext("OpenGodEquipBag");
    // One spare piece of any slot is enough. The test is that of GetData without the chosen tab,
    // so forging does not depend on which tab is open.
    needs("OnClickForge", this, [](bool tell) {
      const auto isSpare = [](const User_homeland_statue_equip& piece) { return !piece.isequip && piece.BaseData(); };
      return firstOf(home()->listEquip, isSpare) || unmet(tell, "Manor/noSpareGear");
    });
    home()->onChangedUser_Equip.addOnce(this, &GodEquipBag::UpdataUI);
    showRidingMount(god_model);
    show(imgStatue, !ridingMount());
    // Cleared before UpdataUI fills the grid, or the piece opened last time would be marked again.
    lookedAt = nullptr;
    UpdataUI();
  }
  // The base draws the cell first, and that sets the plain click of showPiece. The click set here
  // replaces it, so the order of the two must stay.
  void OnUpdateCell(const Ref<SceneObject>& drawn, int index) override {
    GridDataListController::OnUpdateCell(drawn, index);
    const Piece piece = dataList[size_t(index)];
    const Ref<CommonCell> cell = drawn->get<GodEquipBagCell>()->cell;
    // Leaves the padding alone. Without this return, an empty cell would equal a lookedAt that is
    // still null and would be marked as chosen.
    if (!piece) return;
    if (piece == lookedAt) cell->object().get<Cell>()->state = Cell::chosen;
    cell->onPointerClick = {this, [this, piece] { lookAt(piece); }};
  }
  void OnClickType(int type) {
    currType = type;
    UpdataUI();
  }
  void OnClickForge() { openOver("EquipsSolveAll"); }

 private:
  // Filters, sorts and pads the list, in this order: the sort reads the table row of every entry,
  // so pieces without a row must be gone and the null entries must not be there yet.
  void GetData() {
    SetList(home()->listEquip, [&](const User_homeland_statue_equip& piece) {
      return !piece.isequip && piece.BaseData() && (!currType || piece.BaseData()->type == currType);
    });
    // Compares star first, then quality, then level. A piece of star 4, quality 1 and level 10
    // comes before one of star 3, quality 5 and level 60. The type is negated because the sort is
    // descending, so that among equals the lower slot comes first.
    const auto worth = [](const Piece& piece) {
      const Base_homeland_statue_equip& row = *piece->BaseData();
      return std::tuple(row.star, row.quality, piece->lv, -row.type);
    };
    sortBy(dataList, [&](const Piece& a, const Piece& b) { return worth(a) > worth(b); });
    // Rounds up to whole lines. With 5 columns, 27 pieces give (27 + 4) / 5 = 6 lines and so 30
    // entries, while 3 pieces still get the least of 5 lines, 25 entries. The result is never
    // smaller than the list, so the resize cuts nothing off. The max keeps a column number of 0
    // out of the division.
    const size_t across = size_t(std::max(columnNum, 1)), lines = (dataList.size() + across - 1) / across;
    dataList.resize(std::max<size_t>(lines, 5) * across);
  }
  void UpdataUI() {
    // The cells count from 0 and the slots from 1, so equips[0] shows slot 1.
    for (size_t i = 0; i < equips.size(); ++i) showPiece(equips[i], wornIn(int(i) + 1));
    GetData();
    Reload();
  }
  // Marks the piece that was opened last, as many look alike.
  void lookAt(const Piece& piece) {
    // Set before Reload, since OnUpdateCell compares each piece with it.
    lookedAt = piece;
    Reload();
    openOver("GodEquipTipInfo", Any(piece));
  }
  // The slot that the grid is limited to; 0 lets all slots through.
  int currType = 0;
  Piece lookedAt;
};

// One side of the comparison. It needs a piece that has a table row, as the row is used unchecked.
class GodEquipTipInfoChild : public UIDataController<User_homeland_statue_equip> {
 public:
  Ref<CommonCell> cell;
  Ref<Stars> star;
  Ref<Text> txtName, txtLV, txtProperty, txtSmelt;
  Ref<SceneObject> sxtPut;

  void UpdateUI() override {
    const Base_homeland_statue_equip& row = *Data()->BaseData();
    cell->Data(make<CommonCellData>(Any(Data())));
    // An empty handler: the details of this piece are already on the screen.
    cell->onPointerClick = {this, [] {}};
    star->have = row.star;
    setText(txtName, row.name);
    setText(txtLV, say("Number/levelInFull", Data()->lv));
    setText(txtProperty, buffLines(*Data()));
    show(sxtPut, Data()->isequip);
    // Only a spare piece can be smelted, so a worn one names no return. GodEquipTipInfo hides its
    // button by the same rule.
    setText(txtSmelt, Data()->isequip ? "" : say("Popups/getBack") + "  " + priceOf(row.smelt_award));
  }
};

// Shows the opened piece beside the one worn in the same slot. The state of the opened piece
// decides whether the button wears it or takes it off.
class GodEquipTipInfo : public UIViewController<User_homeland_statue_equip> {
 public:
  Ref<GodEquipTipInfoChild> equipCurr, equipPuting;
  Ref<Button> btnReset, btnPut;
  Ref<Text> txtBtnPut;

  void UpdateUI() override {
    weakNext("openEquipInfo");
    showData(equipCurr, Data());
    // A worn piece gets null here, as it would otherwise be compared with itself.
    showData(equipPuting, Data()->isequip ? nullptr : wornIn(Data()->BaseData()->type));
    setText(txtBtnPut, say(Data()->isequip ? "Equipment/takeOff" : "Equipment/wear"));
    show(btnReset, !Data()->isequip);
  }
  void OnClickEquip() {
    // Remembered before the request, because the piece may have changed sides by the time the
    // reply is handled.
    const bool wasWorn = Data()->isequip;
    const Reply done{this, [this, wasWorn](const Json&) {
                       tip()->ViewSys(say(wasWorn ? "Popups/takenOff" : "Popups/putOn"));
                       if (!wasWorn) weakNext("GodEquipPut");
                       view->Close();
                     }};
    if (wasWorn) home()->ToApiGodEquipDown(Data()->id, done);
    else home()->ToApiGodEquipPut(Data()->id, done);
  }
  // Smelting is only asked about here. The request goes out from ToApiReset, once the question is
  // confirmed.
  void OnClickReset() {
    const Ref<TipAwardAskVO> question = make<TipAwardAskVO>();
    question->award = Data()->BaseData()->smelt_award;
    question->title2 = say("Popups/getBack");
    question->isShowHas = false;
    question->cb_ClickEnter = {this, &GodEquipTipInfo::ToApiReset};
    tip()->TipAwardAsk(Any(question), true);
  }

 private:
  void ToApiReset() {
    home()->ToApiGodEquipReset(Data()->id, {this, [this](const Json& reply) {
                                              view->Close();
                                              showGained(reply);
                                            }});
  }
};

// A question about an award, with two buttons. The first title and the button names have usual
// texts that stand in for empty ones; the second title is shown as given.
class TipAwardAsk : public UIViewController<TipAwardAskVO> {
 public:
  Ref<Text> txtTitle1, txtTitle2, txtBack, txtEnter;
  Ref<CellItemList> viewRes;
  Ref<CostLine> owned;
  Ref<Button> btnBack, btnEnter;

  void UpdateUI() override {
    const auto orElse = [](const std::string& given, const std::string& usual) { return given.empty() ? usual : given; };
    setText(txtTitle1, orElse(Data()->title1, say("Popups/notice")));
    setText(txtTitle2, Data()->title2);
    setText(txtBack, orElse(Data()->btnBackName, say("Popups/close")));
    setText(txtEnter, orElse(Data()->btnEnterName, say("Popups/confirm")));
    viewRes->setData(Data()->award);
    // An empty text leaves the line of owned amounts without entries when the asker does not want
    // it.
    owned->set(Data()->isShowHas ? Data()->award : "");
  }
  void OnClickClose() { answer(&TipAwardAskVO::cb_ClickBack); }
  void OnClickEnter() { answer(&TipAwardAskVO::cb_ClickEnter); }

 private:
  // Serves both buttons: the pointer to member picks which of the two callbacks runs. The view is
  // closed before that, so whatever the callback opens comes after the popup.
  void answer(Callback<> TipAwardAskVO::*which) {
    view->Close();
    if (Data()) ((*Data()).*which)();
  }
};

class TipBagItem_Cell : public UIDataController<User_item> {
 public:
  Ref<CommonCell> cell;
  void UpdateUI() override { cell->Data(make<CommonCellData>(Any(Data()))); }
};

// Shows either the list or, if it is empty, a text and perhaps a button that leads to where the
// items come from.
class TipBagItem : public GridDataListController<TipBagItem_Cell> {
 public:
  Ref<Text> txtTitle, txtNoItem;
  Ref<Button> btnJump;

  void OnBeforeShow() override {
    // Without new data the former vo stays, at first the default one, so vo is never null below.
    if (const Ref<TipBagItemOpenVO> given = GetPinelineData().as<TipBagItemOpenVO>()) vo = given;
    const bool isEmpty = vo->listObj.empty();
    setText(txtTitle, vo->strtitle.empty() ? say("Popups/notice") : vo->strtitle);
    setText(txtNoItem, vo->strNoItem);
    show(txtNoItem, isEmpty);
    show(tbView, !isEmpty);
    // Either target is enough for the button. The forge's materials set only ways, "i_3101", and
    // the joined text is then not empty.
    show(btnJump, isEmpty && !(vo->strJump + vo->ways).empty());
    SetList(vo->listObj);
    Reload();
  }
  void OnClickJump() {
    view->Close();
    // The sources of an item go first; strJump counts only if ways is empty.
    if (vo->ways.empty()) OpenUI(vo->strJump);
    else tip()->ViewGetWayTo(vo->ways);
  }

 private:
  Ref<TipBagItemOpenVO> vo = make<TipBagItemOpenVO>();
};

DESCRIBE("zelq.ui.manor.equipshop.GodEquipBagCell", GodEquipBagCell, void, cell);
DESCRIBE("zelq.ui.manor.equipshop.GodEquipBag", GodEquipBag, GridDataListController<GodEquipBagCell>, equips, imgStatue, god_model, tab,
         OnClickType, OnClickForge);
DESCRIBE("zelq.ui.manor.equipshop.GodEquipTipInfoChild", GodEquipTipInfoChild, void, cell, txtName, txtLV, star, sxtPut, txtProperty,
         txtSmelt);
DESCRIBE("zelq.ui.manor.equipshop.GodEquipTipInfo", GodEquipTipInfo, ViewController, equipCurr, equipPuting, btnReset, btnPut, txtBtnPut,
         OnClickReset, OnClickEquip);
DESCRIBE("zelq.ui.manor.equipshop.TipAwardAsk", TipAwardAsk, ViewController, txtTitle1, txtTitle2, viewRes, owned, btnBack, txtBack,
         btnEnter, txtEnter, OnClickClose, OnClickEnter);
DESCRIBE("zelq.ui.manor.equipshop.TipBagItem_Cell", TipBagItem_Cell, void, cell);
DESCRIBE("zelq.ui.manor.equipshop.TipBagItem", TipBagItem, GridDataListController<TipBagItem_Cell>, txtTitle, txtNoItem, btnJump,
         OnClickJump);

}  // namespace
static const Answer answersHint[]{{guides::statueWearsGear, [] { return !home()->GetEquip().empty(); }},
                                  {guides::statueGearIsForged, [] {
                                     // Looks at slot 1 alone. The end time is not compared with
                                     // the clock, so a piece that is finished but still has its
                                     // end time counts as well.
                                     const auto first = home()->listEquipForge.find(1);
                                     return first && first->timeEnd != 0;
                                   }}};

}  // namespace manor
