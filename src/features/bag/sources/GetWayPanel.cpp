// Two panels for something that the player lacks: one lists the stages that drop it, the other has a tile for each source.
#include "data/OpenFunc.h"
#include "data/items/ItemPort.h"
#include "data/items/holdings.h"
#include "data/stages/Port_copy.h"
#include "features/bag/sources/StageWay.h"
#include "ui/func/held.h"
#include "ui/popups/pieces.h"
#include "ui/views/openings.h"

namespace bag {
namespace {

// Shows where a thing can be got, in two panels that take its code as their data and read the
// index of GetWayPortV2. The first panel passes the stages through StageWay::inOrder and gives
// each a cell that can sweep it or go there. The second flattens the ways of the different kinds
// into tiles, and a clicked tile checks that its page is unlocked before it closes the panel and
// opens the page. Both panels draw again on renew once they have a code.
class GetWayPanelCellItem : public StageWay {
 public:
  Ref<CellItemList> viewAward;
  Ref<Text> txtTip;

  void UpdateUI() override {
    StageWay::UpdateUI();
    // filterEquip also cuts the career from an entry, so the list gets plain codes.
    viewAward->setData(GetWayPortV2::filterEquip(Base_copy::table.find(Data()->copyID)->awardShow));
    // With 0 to 3 stars exactly one of the two buttons shows: sweeping needs all three.
    show(btnSweep, Allstar->have == 3);
    show(btnGoto, Allstar->have < 3);
    setText(txtTip, isOpen && Allstar->have < 3 ? say("Stage/threeStarsToSweep") : "");
  }

 private:
  void left() override { CloseUI("GetWayPanel"); }
  void refused(int status) override {
    // Only a lack of provisions gets an answer here, the popup that sells them. The cell ignores
    // other refusals.
    if (status == CopySweepBtnStatusVO::noProvisions) OpenUI("TipBuyAction");
  }
};
DESCRIBE("zelq.ui.getway.GetWayPanelCellItem", GetWayPanelCellItem, StageWay, viewAward, txtTip);

class GetWayPanelController : public UIViewController<std::string> {
 public:
  Ref<CommonCell> cell;
  Ref<Text> txtItemName, txtItemNeed, txtItemInfo, txtsdItemNum;
  Ref<TableView> list;

  void renew() override {
    if (!Data().empty()) UpdateUI();
  }
  void UpdateUI() override {
    const Ref<CommonCellData> thing = showSubject(cell, Data());
    showName(txtItemName, thing->name, thing->quality);
    setText(txtItemInfo, thing->info);
    // When items change, only the two counts are written again. The list of stages stays as it is.
    port<ItemPort>()->onValueChanged.addOnce(this, &GetWayPanelController::showHeld);
    showHeld();
    const Ways* ways = getWay()->GetData(Data());
    // A thing without ways, or with none among the stages, passes an empty list.
    showList<GetWayPanelCellItem>(list, StageWay::inOrder(ways ? ways->all(GoToType::Copy) : std::vector<Ref<GetWayToVo>>()));
  }
  void OnClickHelp() {
    const Ref<Base_explain> rule = Table<Base_explain>("base_explain").first("eid=45");
    tip()->ViewAnswerGo(rule ? rule->content : "", say("Ways/monthCard"), {this, [] { OpenUI("MonThCardharge"); }});
  }
  void OnClickClose() { CloseUI("GetWayPanel"); }

 private:
  void showHeld() {
    // The need comes from the count in the code: for "i_1001:5" with 12 held, the text ends in
    // "12/5".
    setText(txtItemNeed, say("Ways/haveAndNeed") + shortNumber(double(heldOf(Data()))) + "/" + Award2Dict(Data()).num);
    const std::string ticket = "i_" + text(CopySweepBtnStatusVO::ticket);
    setText(txtsdItemNum, say("Item/ownedCount", Func::MoneyItemToIcon(ticket + ":" + text(ItemPort::GetUserHasNum(ticket)), 30)));
  }
};
DESCRIBE("zelq.ui.getway.GetWayPanelController", GetWayPanelController, ViewController, cell, txtItemName, txtItemNeed, txtItemInfo,
         txtsdItemNum, list, OnClickHelp, OnClickClose);

class GetWaypanelCellV2 : public UIDataController<GetWayToVo> {
 public:
  Ref<Image> icon;
  Ref<Text> txtName;
  Ref<SceneObject> lockObj;
  // The code of the wanted thing without its count, set by the panel. Only the tabbed shop
  // receives it.
  std::string ware;

  void UpdateUI() override {
    show(lockObj, !Data()->isOpen());
    setPicture(icon, Data()->picture());
    // The row's name comes first, because one tile stands for all stages and shouldn't carry the
    // name of a single one, such as "3-5".
    setText(txtName, Data()->baseData ? Data()->baseData->name : Data()->name());
  }
  void onClickTo() {
    const Ref<Base_getway> row = Data()->baseData;
    const std::string view = Data()->viewName(), tab = row ? row->GetData() : "";
    // The tabbed shop takes the tab together with the ware, the mall takes the bare page number,
    // and other views get no data even if their row names a tab.
    const Any data = tab.empty()             ? Any()
                     : view == "ExchangeTab" ? Any(make<ExchangeOpenVO>(tab, true, ware))
                     : view == "Exchange"    ? Any(tab)
                                             : Any();
    // This must come before the panels close, so that a refusal leaves the player where they were.
    if (!OpenFunc::IsOpen(view, data, true)) return;
    CloseUI("GetWayPanelV2");
    CloseUI("RideDressUpV3");
    if (row && row->opensOver()) OpenUI(view, {.parent = container(Layer::Top), .isAdd = true});
    else OpenUI(view, {.data = data});
  }
};
DESCRIBE("zelq.ui.getway.GetWaypanelCellV2", GetWaypanelCellV2, void, icon, txtName, lockObj, onClickTo);

class GetWayPanelV2 : public UIViewController<std::string> {
 public:
  Ref<CommonCell> cell;
  Ref<Text> txtItemName, txt_ItemNum;
  Ref<TableView> list;

  void renew() override {
    if (!Data().empty()) UpdateUI();
  }
  void UpdateUI() override {
    const std::string code = withoutItemKind(Data());
    const Ref<CommonCellData> thing = showSubject(cell, code);
    showName(txtItemName, thing->name, thing->quality);
    setText(txt_ItemNum, say("Item/ownedCount", Func::NumAddUint(Func::cutToShort(double(heldOf(code))))));
    std::vector<Ref<GetWayToVo>> tiles;
    const Ways* all = getWay()->GetData(Data());
    // Places are different pages, so each gets a tile. Of another kind only the first way does: 12
    // stages and 2 places make 3 tiles. Adding !ways.empty() moves the end by 1 or 0, so a kind
    // without ways adds nothing.
    for (const auto& [kind, ways] : all ? *all : Ways())
      tiles.insert(tiles.end(), ways.begin(), kind == GoToType::Place ? ways.end() : ways.begin() + !ways.empty());
    showList<GetWaypanelCellV2>(list, tiles, [ware = code.substr(0, code.find(':'))](GetWaypanelCellV2& cell, const auto& way, int) {
      cell.ware = ware, cell.Data(way);
    });
  }
  void OnClickClose() { CloseUI("GetWayPanelV2"); }

 private:
  static std::string withoutItemKind(const std::string& code) {  // "i_food" becomes "food"
    // "i_food:5" becomes "food:5". Without an underscore find returns npos, and npos + 1 wraps to
    // 0, so "food" comes back whole.
    for (const char* currency : {"food", "wood", "ironore", "stone", "gold"})
      if (code.find(currency) != std::string::npos) return code.substr(code.find('_') + 1);
    return code;
  }
};
DESCRIBE("zelq.ui.getway.GetWayPanelV2", GetWayPanelV2, ViewController, cell, txtItemName, txt_ItemNum, list, OnClickClose);

}  // namespace
}  // namespace bag
