// Screens as features write them: opened by name, filled from what they were given, closed again.
#include "tests/stage.h"

#include "ui/cells/CommonCell.h"
#include "ui/lists/DataListController.h"
#include "ui/tips/TipPort.h"
#include "ui/views/UICache.h"
#include "ui/views/UIViewSwitcher.h"

namespace {

std::string told;  // what happened, in its order

struct Muster : Object {
  Muster(std::string name, int lv, int num, std::string awards) : name(std::move(name)), awards(std::move(awards)), lv(lv), num(num) {}
  std::string name, awards;
  int lv, num;
};

class MusterCell : public UIDataController<Muster> {
 public:
  Ref<Text> txtName, txtLv;
  Ref<SceneObject> select;
  Ref<CommonCell> cell;
  void UpdateUI() override {
    setText(txtName, Data()->name);
    setText(txtLv, text(Data()->lv));
    cell->Data(make<CommonCellData>(Any(Data()->awards)));
  }
  void onClick() { told += "cell " + Data()->name + " "; }
};
DESCRIBE("test.MusterCell", MusterCell, void, txtName, txtLv, select, cell, onClick);

class MusterRoll : public DataListController<MusterCell> {
 public:
  Ref<Text> txt_num;
  void OnBeforeShow() override {
    told += "before ";
    dataList.clear();
    for (int i = 0; i < 30; ++i) dataList.push_back(make<Muster>("Company " + text(i + 1), 40 - i, i, "i_" + text(1000 + i % 4) + ":" + text(i + 1)));
    setText(txt_num, text(dataList.size()));
    ReloadToTop();
  }
  void OnAfterShow() override { told += "after "; }
  void OnBeforeHide() override { told += "leaving "; }
  void OnAfterHide() override { told += "gone "; }
  void OnClickAllGet() { told += "all "; }
  void OnClickBack() {
    told += "back ";
    view->Close();
  }
};
DESCRIBE("test.MusterRoll", MusterRoll, DataListController<MusterCell>, txt_num, OnClickAllGet, OnClickBack);

}  // namespace

TEST_CASE("a page opens by its name, tells its controller, shows its list and goes without a trace") {
  Stage stage;
  told.clear();
  const Ref<MusterRoll> page = stage.open<MusterRoll>("MusterRoll");
  CHECK(told == "before after ");
  stage.shot("muster");
  stage.click("MusterRoll/tbView/0");
  CHECK(told == "before after cell Company 1 ");
  told.clear();
  stage.close("MusterRoll");
  CHECK(told == "leaving gone ");
  CHECK(!page);
}
