// The GM panel: a list of commands with their parameters, behind a password. It sends nothing.
#include <algorithm>

#include "data/general.h"
#include "data/table.h"
#include "features/record/debug/switches.h"
#include "framework/PortLine.h"
#include "services/Language.h"
#include "ui/screens.h"

namespace record {
namespace {

// Keeps its own copies of the rows, with what was typed, until the player logs out.
class GM_DataPort : public Port {
 public:
  const List<Base_GMData>& listData() {
    static const Table<Base_GMData> commands{"base_GMData"};
    // Filled at the first call and then kept, so values typed into these rows are still there when
    // the panel opens again.
    if (baseData.empty()) baseData = commands.where("1");
    return baseData;
  }
  Ref<Base_GMData> getBaseDataFirst(int id) {
    for (const Ref<Base_GMData> row : listData())
      if (row->id == id) return row;
    // Null tells the caller that no command has this id.
    return nullptr;
  }

 private:
  List<Base_GMData> baseData;
};

class Cell_GM_Manage : public UIDataController<Base_GMData> {
 public:
  Ref<Text> txt_content;
  Ref<Toggle> isChoose;
  Ref<Button> btnOpen;
  Callback<int> chosen;

  void UpdateUI() override {
    setText(txt_content, Data()->content);
    show(btnOpen, Data()->type == 1);
  }
  void OnChangeValue() {
    // Only switching on counts; a row that is being switched off must not select itself again.
    if (isChoose->isOn()) chosen(Data()->id);
  }
  // Passes on the row itself, so the values entered there end up in the port's list.
  void OnClickOpen() { OpenUI("GM_Params", {.parent = container(Layer::Front), .data = Data(), .isAdd = true}); }
};

// Lists the commands and keeps one of them selected. A tap on a row's toggle comes back through
// chosen to select, which draws the list again.
class GM_Manage : public ViewController {
 public:
  Ref<TableView> tableView;
  Ref<InputField> txtPass;
  // 0 means that no command is selected.
  int selectID = 0;

  void OnBeforeShow() override { select(0); }
  void OnClickSend() {
    if (!selectID) return tip()->ViewSys(say("选项不能为空"));
    if (txtPass->text.empty()) return tip()->ViewSys(say("密码不能为空"));
    if (txtPass->text != gmPassword()) tip()->ViewSys(say("密码错误"));
  }

 private:
  void select(int id) {
    selectID = id;
    // Every row is drawn again, so the toggle of the earlier choice goes off when the new one goes
    // on.
    showList<Cell_GM_Manage>(tableView, port<GM_DataPort>()->listData(), [this](Cell_GM_Manage& cell, const Ref<Base_GMData>& row, int) {
      cell.Data(row);
      cell.isChoose->on = row->id == selectID;
      cell.chosen = {this, &GM_Manage::select};
    });
  }
};

class Cell_GM_Params : public Component {
 public:
  Ref<Text> txt_name, txt_old;
  Ref<InputField> txt_value;
  Callback<const std::string&> typed;
  void OnChangeValue() { typed(txt_value->text); }
};

// Edits the values of one command. They are changed in arrValue, and the row gets them only when
// the player confirms, so closing the screen otherwise leaves the row as it was.
class GM_Params : public UIViewController<Base_GMData> {
 public:
  Ref<Cell_GM_Params> cell;

  void UpdateUI() override {
    const std::vector<std::string> arrParams = splitAll(Data()->param, ",");
    arrValue = splitAll(Data()->value, ",");
    // Gives each parameter a value, if only an empty one: two names and one value make two
    // entries. Surplus values are kept, as the longer length counts.
    arrValue.resize(std::max(arrValue.size(), arrParams.size()));
    showCopies(cell, arrParams, [this](Cell_GM_Params& line, const std::string& name, int number) {
      setText(line.txt_name, name + "：");
      setName(line.txt_old, arrValue[size_t(number)]);
      // The field starts empty and the old value stands beside it. If nothing is typed, arrValue
      // still has the old value.
      line.txt_value->text.clear();
      // The number is copied, since the callback runs long after this loop has ended.
      line.typed = {this, [this, number](const std::string& value) { arrValue[size_t(number)] = value; }};
    });
  }
  void OnClickEnter() {
    // One empty value is enough to refuse, and the screen stays open for it to be filled in.
    if (!Data() || std::ranges::count(arrValue, "")) return tip()->ViewSys(say("参数不能为空"));
    // This row belongs to GM_DataPort, so the next opening shows these as the old values.
    Data()->value = join(arrValue);
    tip()->ViewSys(say("参数设置成功"));
    CloseUI("GM_Params", true);
  }

 private:
  std::vector<std::string> arrValue;
};

DESCRIBE("GM_DataPort", GM_DataPort, void, getBaseDataFirst);
PORT(GM_DataPort);
DESCRIBE("zelq.ui.gm.Cell_GM_Manage", Cell_GM_Manage, void, txt_content, isChoose, btnOpen, OnChangeValue, OnClickOpen);
DESCRIBE("zelq.ui.gm.GM_Manage", GM_Manage, ViewController, tableView, txtPass, selectID, OnClickSend);
DESCRIBE("zelq.ui.gm.Cell_GM_Params", Cell_GM_Params, void, txt_name, txt_old, txt_value, OnChangeValue);
DESCRIBE("zelq.ui.gm.GM_Params", GM_Params, ViewController, cell, OnClickEnter);

}  // namespace
}  // namespace record
