// The eye game: each look wins a prize of the board. Enough looks earn a new board, and enough boards the great prize.
#include "data/player/UserPort.h"
#include "engine/interface/sparks.h"
#include "features/events/games/Port_EyeGame.h"
#include "features/events/games/common.h"
#include "net/api.h"
#include "services/Language.h"
#include "ui/blocks/needs.h"
#include "ui/popups/pieces.h"
#include "ui/screens.h"

namespace events {
namespace {

class EyeGameAwardCell : public UIDataController<UserEyeGameListData> {
 public:
  Ref<CommonCell> cell;

  void UpdateUI() override {
    cell->Data(make<CommonCellData>(Any(Data()->award)));
    // Brings a colour outside 0 to 5 into range before it is turned into a quality.
    block().quality = theme::Quality(std::clamp(Data()->color, 0, 5));
    light(false);
  }
  // Taking the light away restores the state that the data calls for, so a prize already won goes
  // back to taken. Data() may be null, because the sweep also passes over cells without a prize.
  void light(bool lit) { block().state = lit ? Cell::chosen : Data() && Data()->isget ? Cell::taken : Cell::normal; }

 private:
  Cell& block() const { return *cell->object().get<Cell>(); }
};

// SetData loads the event and paints the board. A look or a new board goes through ask, whose
// reply starts sweep, and sweep paints the new state only when it is over. looking keeps other
// replies from painting the board in between.
class EyeGameController : public Component {
 public:
  std::vector<Ref<EyeGameAwardCell>> cells;
  Ref<Image> eye;
  Ref<Text> txt_time, txt_looks, txt_info_refresh, txt_refresh_award, txt_refresh_count;
  Ref<Slider> img_progress;
  Ref<CommonCell> cell_get;
  Ref<Button> obj_btn_get, obj_refresh_get, obj_btnTotalGet;
  Ref<SceneObject> obj_award_totalStatus;

  void SetData(const Ref<Base_plan>& plan);
  void OnClickGetAward();
  void OnClickRefresh();
  void OnClickGetTotalAward();
  void OnClickInfo() { tip()->ViewExplain(3246); }
  void onCreate() override;
  // A sweep cut short never reaches its own reset; if looking stayed true, SetData would no longer
  // paint the board.
  void onDisable() override { looking = false; }  // hiding the page ends the sweep

 private:
  static constexpr size_t columns = 4;
  // Looked up anew each time and null until an event with a record is there, so callers check it
  // first.
  Ref<UserEyeGameData> record() const { return _plan ? planPorts()->eyegame->GetUserEyeGameData(_plan->id) : nullptr; }
  // A change of the purse may come while the page is hidden; only a running page asks the server
  // again.
  void CloseRecharge() {
    if (running()) SetData(_plan);
  }
  void UpdateUIData();
  bool mayLook(bool tell) const;
  void ask(const char* request);
  // The reply is taken by value: the routine goes on after its caller has returned, so a reference
  // would no longer be valid.
  Routine sweep(Json reply);

  Ref<Base_plan> _plan;
  bool looking = false;  // the eye is still searching: the board mustn't show the result yet
};

void EyeGameController::onCreate() {
  loadedPlayer()->OnSparChange.add(this, &EyeGameController::CloseRecharge);
  needs(obj_btn_get, this, &EyeGameController::mayLook);
  needs(obj_refresh_get, this,
        [this](bool tell) { return (record() && record()->refresh_num >= record()->refresh_num_max) || unmet(tell, "Events/nothingYet"); });
  needs(obj_btnTotalGet, this, [this](bool tell) {
    return (record() && record()->refresh_total_num >= record()->refresh_total_num_max) || unmet(tell, "Events/nothingYet");
  });
}

bool EyeGameController::mayLook(bool tell) const {
  if (!record() || record()->num < 1) return unmet(tell, "Popups/noAttempts");
  // all_of is true for an empty list, so a board without prizes also counts as empty.
  const bool isEmpty = std::ranges::all_of(record()->listAwards, [](const auto& prize) { return prize->isget; });
  return !isEmpty || unmet(tell, "Games/eyeEmpty");
}

void EyeGameController::SetData(const Ref<Base_plan>& plan) {
  if (!plan) return;
  _plan = plan;
  api(this, "Plan.get", {{"pid", plan->id}, {"red", 1}}, [this](const Json&) {
    showGameEnd(txt_time, *_plan);
    // During a sweep only the time is written; the sweep itself paints the rest at its end.
    if (!looking) UpdateUIData();
  });
}

void EyeGameController::UpdateUIData() {
  const Ref<UserEyeGameData> r = record();
  if (!r) return;
  // The 1 avoids a division by zero, while the text keeps the real maximum. 3 of 10 fills .3 of
  // the bar.
  setPart(img_progress, float(r->refresh_num) / float(std::max(1, r->refresh_num_max)),
          format("{0}/{1}", r->refresh_num, r->refresh_num_max));
  setText(txt_info_refresh, say("Games/looksForBoard", r->refresh_num_max));
  setText(txt_refresh_award, Func::StrToIconTxt(r->refresh_award, ',', "   ", 40));
  // Places beyond the list get null, which clears what an earlier board left there as the cell's
  // data.
  for (size_t i = 0; i < cells.size(); ++i) showData(cells[i], i < r->listAwards.size() ? r->listAwards[i] : nullptr);

  const bool greatPrizeWaits = r->refresh_total_num >= r->refresh_total_num_max;
  cell_get->Data(make<CommonCellData>(Any(r->refresh_total_award)));
  setText(txt_refresh_count, say("Games/newBoards", r->refresh_total_num, r->refresh_total_num_max));
  show(obj_award_totalStatus, greatPrizeWaits);
  sparkle(cell_get, greatPrizeWaits);
  setText(txt_looks, say("Games/eyeLooks", r->num));
}

void EyeGameController::OnClickGetAward() { ask("PlanRechargePump.pump"); }
void EyeGameController::OnClickRefresh() { ask("PlanRechargePump.refresh"); }

// There is no sweep here, so the gains and the new counts are shown at once.
void EyeGameController::OnClickGetTotalAward() {
  api(this, "PlanRechargePump.getRefreshAward", {{"pid", _plan->id}}, [this](const Json& reply) {
    showGained(reply);
    UpdateUIData();
  });
}

void EyeGameController::ask(const char* request) {
  const HeldMoney untilShown(this);
  api(this, request, {{"pid", _plan->id}}, [this](const Json& reply) { run(sweep(reply)); });
}

// The eye opens and sweeps over the board's columns twice. The second time, the won prize stays lit.
Routine EyeGameController::sweep(Json reply) {
  const auto isWon = [reply](const EyeGameAwardCell& cell) { return cell.Data() && reply["awardId"] == cell.Data()->id; };
  looking = true;
  holdTouches(*this, true);
  playKeySound("EyeLook");
  burst(eye);
  // Nine steps for four columns: 0 to 3 are the first sweep, 4 to 7 the second, and in step 8 only
  // the won prize is still lit.
  for (size_t pass = 0; pass <= 2 * columns; ++pass) {
    for (size_t i = 0; i < cells.size(); ++i) {
      // Cells are laid out row by row, so i % columns is the column: step 5 lights cells 1, 5, 9
      // and so on.
      const bool swept = pass < 2 * columns && i % columns == pass % columns;
      // True from the second visit to the cell's column onwards. Cell 6, in column 2, is found in
      // step 6 and stays lit in 7 and 8; swept is true only in the first of these, so it sparks
      // once.
      const bool found = pass >= columns + i % columns && isWon(*cells[i]);
      cells[i]->light(swept || found);
      if (swept && found) burst(cells[i]->cell);
    }
    co_await seconds(.14);
  }
  burst(img_progress);
  co_await seconds(.4);
  // The board is released first, then painted, which replaces the light on the won prize with its
  // state from the record. The gains come last, over a finished board.
  looking = false;
  holdTouches(*this, false);
  UpdateUIData();
  showGained(reply);
}

}  // namespace

DESCRIBE("zelq.ui.activityplan.EyeGameAwardCell", EyeGameAwardCell, void, cell);
DESCRIBE("zelq.ui.activityplan.EyeGameController", EyeGameController, void, cells, eye, txt_time, txt_looks, txt_info_refresh,
         txt_refresh_award, txt_refresh_count, img_progress, cell_get, obj_btn_get, obj_refresh_get, obj_btnTotalGet, obj_award_totalStatus,
         SetData, OnClickGetAward, OnClickRefresh, OnClickGetTotalAward, OnClickInfo);

}  // namespace events
