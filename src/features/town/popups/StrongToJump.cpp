// How to become stronger: what to improve at the left, the ways to do it at the right.
#include "data/OpenFunc.h"
#include "data/general.h"
#include "shell/MainController.h"
#include "ui/blocks/needs.h"
#include "ui/screens.h"

namespace town {
namespace {

// One kind of improvement at the left. The panel sets the mark and ClickCB.
class StrongToJumpBtnCell : public UIDataController<Base_up_stronger> {
 public:
  Ref<CommonCell> icon;
  Ref<Text> txtName;
  Ref<SceneObject> selected;
  Callback<> ClickCB;
  void UpdateUI() override {
    setText(txtName, Data()->title);
    show(icon, !Data()->icon.empty());
    if (!Data()->icon.empty()) {
      icon->Data(make<CommonCellData>(Data()->icon));
      // Lets a tap on the icon through to the cell, which would otherwise not be selected there.
      icon->object().box->blocksTouches = false;
    }
  }
  void OnClick() { ClickCB(); }
};

// One way to improve, with a button that leads to its page. A row without a jump has no button.
class StrongToJumpInfoCell : public UIDataController<Base_up_stronger> {
 public:
  Ref<Text> txtTitle, txtInfo;
  Ref<Button> btnJump;
  void UpdateUI() override {
    setText(txtTitle, Data()->title);
    setText(txtInfo, Data()->info);
    const std::string& jump = Data()->jump;
    // The checks below need the bare name of the view, so it is taken out of the document if jump
    // is one.
    const std::string view = jump.starts_with('{') ? Json::parse(jump)["name"].text() : jump;
    show(btnJump, !jump.empty());
    btnJump->locked = !OpenFunc::IsOpen(view, {}, false);
    btnJump->onLocked.addOnce(this, &StrongToJumpInfoCell::OnClickJump);  // a tap on a locked button says what unlocks it
    // This guide may be open over the very page that the button leads to.
    needs(btnJump, this, [view](bool tell) { return !isViewOpen(view) || unmet(tell, "Map/here"); });
  }
  void OnClickJump() {
    const std::string& jump = Data()->jump;  // a view's name, or a document that also has data for the view
    const Json document = jump.starts_with('{') ? Json::parse(jump) : Json();
    // There are three cases. {"name": "Shop", "data": {"tab": 2}} hands over {"tab": 2}; {"name":
    // "Shop", "tab": 2} has no data, so its whole text is handed over; a plain Shop gives an empty
    // document.
    const Json told = document.has("data") ? document["data"] : document.isObject() ? Json(jump) : Json();
    // The guide closes only if the jump succeeded; otherwise it stays open for another choice.
    if (MainController::OpenUIJumpViewName(jump, {.data = told})) CloseUI("StrongToJump");
  }
};

// Both lists come from one table: rows of type 1 are the kinds, and the childid of a kind lists
// the ids of its ways. SelectBtn fills both lists, at the opening and after each tap.
class StrongToJump : public UIViewController<> {
 public:
  Ref<TableView> kinds, viewInfo;
  void OnBeforeShow() override {
    // Without a row of type 1 nothing is selected, and neither list is filled.
    if (const Ref<Base_up_stronger> first = rows.first([](const Base_up_stronger& row) { return row.type == 1; })) SelectBtn(first);
  }

 private:
  static inline const Table<Base_up_stronger> rows{"base_up_stronger"};
  void SelectBtn(const Ref<Base_up_stronger>& chosen) {
    // The kinds are shown anew on each selection, as the mark has to move from the old cell to the
    // new one.
    showList<StrongToJumpBtnCell>(kinds, rows.where("type=1"),
                                  [this, chosen](StrongToJumpBtnCell& cell, const Ref<Base_up_stronger>& row, int) {
                                    cell.Data(row);
                                    show(cell.selected, row->id == chosen->id);
                                    cell.ClickCB = {this, [this, row] { SelectBtn(row); }};
                                  });
    std::vector<Ref<Base_up_stronger>> ways;
    // Keeps the order of childid and skips ids that have no row.
    for (const int id : listOf<int>(chosen->childid))
      if (const Ref<Base_up_stronger> way = rows.find(id)) ways.push_back(way);
    showList<StrongToJumpInfoCell>(viewInfo, ways, GiveData(), true);
  }
};

DESCRIBE("StrongToJumpBtnCell", StrongToJumpBtnCell, void, icon, txtName, selected, OnClick);
DESCRIBE("StrongToJumpInfoCell", StrongToJumpInfoCell, void, txtTitle, txtInfo, btnJump, OnClickJump);
DESCRIBE("zelq.ui.strongtojump.StrongToJump", StrongToJump, ViewController, kinds, viewInfo);

}  // namespace
}  // namespace town
