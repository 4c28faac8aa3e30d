// The maze's popups: stall, stairs, death, bag and log.
#include "data/columns.h"
#include "features/sidemodes/field/rivals.h"
#include "features/sidemodes/maze/Maze.h"
#include "net/refusal.h"
#include "services/Language.h"
#include "ui/blocks/CostLine.h"
#include "ui/blocks/needs.h"
#include "ui/screens.h"

namespace sidemodes {
namespace {

// Rounds to the nearest whole percent: 0.256 becomes 25.6 and then "26%".
std::string percentOf(double share) { return text(toInt(std::round(share * 100))) + "%"; }

class MazeBuy : public UIViewController<MazeBuyVO> {
 public:
  Ref<CommonCell> cell;
  Ref<Text> txtName, txtInfo, txtCost, txtWas;

  void UpdateUI() override {
    cell->Data(make<CommonCellData>(Data()->offer->items));
    setText(txtName, cell->Data()->name);
    setText(txtInfo, cell->Data()->info);
    sayPrice(txtCost, Data()->offer->price);
    setText(txtWas, say("Shop/was") + shortNumber(countOfEntry(Data()->offer->original_price)));
    // The check is handed over as a function that reads Data() when it runs, so the price is
    // compared with what the player owns at that moment.
    needs("OnClickBuy", this, [this](bool tell) { return canPay(Data()->offer->price, tell); });
  }
  void OnClickBuy() {
    // The popup closes on each reply that reaches this handler, but a purchase is announced only
    // if the reply has addWards.
    api(this, "Maze.buy", {{"index", Data()->index}}, [this](const Json& reply) {
      OnClickClose();
      if (reply.has("addWards")) {
        tip()->ViewSys(say("Shop/bought"));
        showGains(reply);
      }
    });
  }
  void OnClickClose() { CloseUI("MazeBuy"); }
};
DESCRIBE("zelq.ui.maze.MazeBuy", MazeBuy, UIViewController<MazeBuyVO>, cell, txtName, txtInfo, txtCost, txtWas, OnClickBuy, OnClickClose);

// Offers the way down or the way home from an exit door. The door comes in as Data() and is needed
// only for the walk, whose camera moves towards its index.
class MazeTipNextLayer : public UIViewController<MazeDoor_CellVO> {
 public:
  Ref<Text> txtTip2;

  void UpdateUI() override {
    // On layer 3 this finds the row of layer 4. If there is no deeper layer, the text stays as it
    // is.
    const auto isNext = [](const Base_maze& row) { return row.layer == maze()->GetMy()->layer + 1; };
    if (const Ref<Base_maze> next = Base_maze::table.first(isNext))
      setText(txtTip2, say("Maze/nextFloorTakes", percentOf(next->dead_cost_pro)));
  }
  void OnClickNextLayer() {
    // Lowered before the request goes out, because the record of the new layer may arrive before
    // the walk has been shown. Without a door there is no walk, so the flag isn't touched.
    if (Data() && Maze::instance) Maze::instance->isUpdata = false;
    // The door is copied and the handler is tied to the port, not to this popup, so it needs
    // nothing of the popup once CloseUI has run. The instance is tested again because the page may
    // have gone since the click.
    const auto walkDown = [door = Data()] {
      CloseUI("MazeNextLayer");
      if (door && Maze::instance) Maze::instance->PlayCameraAnim(door->index);
    };
    const OrElse stay{maze().get(), [] {
                        if (Maze::instance) Maze::instance->isUpdata = true;
                      }};
    maze()->ToApiNextLayer({maze().get(), walkDown});
  }
  void OnClickHome() {
    maze()->ToApiBackCity(false, {this, [this](const Json& reply) { OnClickClose(), leaveMaze(reply); }});
  }
  void OnClickClose() { CloseUI("MazeNextLayer"); }
};
DESCRIBE("zelq.ui.maze.MazeTipNextLayer", MazeTipNextLayer, UIViewController<MazeDoor_CellVO>, txtTip2, OnClickNextLayer, OnClickHome,
         OnClickClose);

// Offers two ways out after death, both through ToApiBackCity: escorted (true), which is checked
// against the bag and the price, or crawling out (false), which has no such check.
class MazeTipLost : public UIViewController<> {
 public:
  Ref<Text> txtBack, txtBackDie, txtBtnBack;

  void OnBeforeShow() override {
    // Set without the price first, so the button has a label even if the return below is taken;
    // the price is added further down.
    setText(txtBtnBack, say("Maze/escort"));
    const Ref<Base_maze> layer = maze()->GetMy() ? maze()->GetMy()->BaseData() : nullptr;
    if (!layer) return;
    // The part before the first # is the price and the part after the last # is the share carried
    // out. A last part of 0.8 is shown as "80%".
    const std::vector<std::string> offer = splitAll(layer->escort_city, "#");
    money = offer.at(0);
    setText(txtBack, say("Maze/carriedOut", percentOf(as<double>(offer.back()))));
    setText(txtBackDie, say("Maze/crawlOut", percentOf(layer->dead_cost_pro)));
    setText(txtBtnBack, say("Maze/escort") + Func::StrToIconTxt(money));
    // The bag is tested before the price, so a player with nothing to carry hears about the empty
    // bag first.
    needs("OnClickEscort", this,
          [this](bool tell) { return (!maze()->GetMy()->record_award.empty() || unmet(tell, "Maze/emptyBag")) && canPay(money, tell); });
  }
  void OnClickEscort() {
    maze()->ToApiBackCity(true, {this, [this](const Json& reply) { OnClickClose(), leaveMaze(reply); }});
  }
  void OnClickDie() {
    maze()->ToApiBackCity(false, {this, [this](const Json& reply) { OnClickClose(), leaveMaze(reply); }});
  }
  void OnClickClose() { CloseUI("MazeLost"); }

 private:
  // A member, because the escort check still reads it after OnBeforeShow has returned.
  std::string money;
};
DESCRIBE("zelq.ui.maze.MazeTipLost", MazeTipLost, ViewController, txtBack, txtBackDie, txtBtnBack, OnClickEscort, OnClickDie, OnClickClose);

class MazeBag : public UIViewController<> {
 public:
  Ref<SceneObject> cells, txtNoTip;

  // One call both fills the cells and tells whether there was anything to show, so the note about
  // an empty bag can't disagree with the cells. A missing record counts as an empty bag.
  void OnBeforeShow() override { show(txtNoTip, showAwards(cells, maze()->GetMy() ? maze()->GetMy()->record_award : "").empty()); }
  void OnClickClose() { CloseUI("MazeBag"); }
};
DESCRIBE("zelq.ui.maze.MazeBag", MazeBag, ViewController, cells, txtNoTip, OnClickClose);

class MazeLog_Cell : public UIDataController<User_maze_intelligence> {
 public:
  Ref<Text> txtWho, txtInfo;

  void UpdateUI() override {
    setName(txtWho, Data()->ouid_name + " (" + Func::formationLastDay(Data()->times) + ")");
    setName(txtInfo, Data()->content);
  }
};
DESCRIBE("zelq.ui.maze.MazeLog_Cell", MazeLog_Cell, void, txtWho, txtInfo);

// The lines come with the data that the popup is opened with, not from the port. The list is
// emptied at each opening, or old lines would stay above the new ones.
class MazeLog : public DataListController<MazeLog_Cell> {
 public:
  void OnBeforeShow() override {
    dataList.clear();
    for (const Json& line : pieces(GetPinelineData().json)) dataList.push_back(makeFrom<User_maze_intelligence>(line));
    ReloadToTop();
  }
  void OnClickClose() { CloseUI("MazeLog"); }
};
DESCRIBE("zelq.ui.maze.MazeLog", MazeLog, DataListController<MazeLog_Cell>, OnClickClose);

}  // namespace
}  // namespace sidemodes
