// The barracks' tasks, on two pages by their kind or, in the older screen, as one list.
#include "engine/core/sorting.h"
#include "features/manor/camp/ManorHeroPick.h"
#include "features/manor/widgets.h"
#include "net/refusal.h"
#include "services/newDay.h"
#include "ui/views/asking.h"

namespace manor {
namespace {
using Task = Ref<User_homeland_camp_task>;

// In the order of the older screen's list.
enum class TaskState { ready, offered, running, waiting, done };
TaskState stateOf(const User_homeland_camp_task& task) {
  // The order of the tests matters: a task with a refresh_time is waiting, whatever its status
  // says.
  if (task.refresh_time) return TaskState::waiting;
  if (task.status == 0) return TaskState::offered;
  if (task.status != 1 || task.endtimes < 1) return TaskState::done;
  // Example: with endtimes 1060 a task is running at 1059 and ready from 1060 on.
  return serverNow() < task.endtimes ? TaskState::running : TaskState::ready;
}

class ManorMissionCell : public UIDataController<User_homeland_camp_task> {
 public:
  enum Press { collect, go, finish };
  Ref<Cell> icon;
  Ref<Stars> obj_star;
  Ref<Text> txt_title, txt_extra, txt_time;
  Ref<CellItemList> awards;
  Ref<Button> btnGoto, btnComplete, btnFinish;
  Callback<Task, int> OnClickCell;
  // Has to be set before the cell gets its data, because it decides whether UpdateTimeStatus shows
  // btnFinish.
  bool mayFinish = false;

  void UpdateUI() override {
    const Ref<Base_homeland_camp_task> row = Data()->BaseHomelandCampTask();
    icon->picture = row->type == 1 ? "symbols/wheelbarrow" : "symbols/spyglass";
    // The row's quality counts up from white, so 0 is white and 2 is two steps above it.
    icon->quality = theme::Quality(int(theme::Quality::white) + row->quality);
    obj_star->have = row->star;
    obj_star->most = row->star_max;
    setText(txt_title, row->info);
    setText(txt_extra, row->info_extra);
    awards->setData(row->awardAll());
    const List<TaskItemInfo> infos = row->ListAwardInfo();
    // Pairs the cells with infos by position, so awardAll and ListAwardInfo have to keep the same
    // order. The loop ends with the shorter list, and the empty text removes a star left from an
    // earlier task.
    for (size_t i = 0; i < infos.size() && i < awards->commList.size(); ++i)
      awards->commList[i]->object().get<Cell>()->corner = infos[i]->isExtra ? "round-star" : "";
    UpdateTimeStatus();
  }
  // Redraws only what depends on the clock. The timer calls it too, so a running task turns into a
  // ready one without a reply from the server.
  void UpdateTimeStatus() {
    // The timer starts when the cell is enabled, which can be before it has a task.
    if (!Data()) return;
    const TaskState state = stateOf(*Data());
    setText(txt_time, timeText(state));
    show(btnGoto, state == TaskState::offered);
    show(btnComplete, state == TaskState::ready);
    show(btnFinish, state == TaskState::running && mayFinish);
    setGrey(icon, state == TaskState::waiting);
  }
  void OnClickBtnComplete() { OnClickCell(Data(), collect); }
  void OnClickBtnGoto() { OnClickCell(Data(), go); }
  void OnClickBtnFinish() { OnClickCell(Data(), finish); }
  void onEnable() override { every(1, &ManorMissionCell::UpdateTimeStatus, 1); }
  void onDisable() override { cancelAll(); }

 private:
  std::string timeText(TaskState state) const {
    switch (state) {
      case TaskState::waiting: return say("Manor/newErrandIn", clockOf(Data()->refresh_time - serverNow()));
      case TaskState::offered: return say("Manor/errandTakes", clockOf(Data()->task_times));
      case TaskState::done: return "";
      // Serves running and ready tasks; for a ready one the difference is zero or below.
      default: return say("Manor/backIn", clockOf(Data()->endtimes - serverNow()));
    }
  }
};

// Base of both screens. kind() makes the difference: with 0 the tasks form one sorted list,
// otherwise one kind is shown in the order of home() and the requests carry more fields.
class ManorMissionController : public ViewController {
 public:
  Ref<TableView> missionList;
  Ref<Text> txt_num;

  void renew() override {
    needs("OnClickRefresh", this, &ManorMissionController::mayRefresh);
    UpdateUI();
    every(1, &ManorMissionController::UIUpdateFresh, 1);
  }
  void OnBeforeHide() override { cancelAll(); }
  void OnClickRefresh() {
    // Free changes are used up first, without a question. A paid one is confirmed, unless the
    // player has switched the question off.
    if (home()->GetMissionRefreshInfo().first > 0) return CallRefresh(0);
    const int cost = refreshCost();
    if (!home()->IsTipMission) return CallRefresh(cost);
    const Ref<TipDialogVo> question = make<TipDialogVo>();
    question->content = say("Manor/askOtherErrands", cost);
    question->toggleStr = say("Popups/dontAskUntilLogin");
    question->isAnswer = question->isShowToggle = true;
    // The toggle means the opposite of the flag: ticking it sets IsTipMission to false, and the
    // next paid change goes ahead at once.
    question->toggleChange = {this, [](bool enough) { home()->IsTipMission = !enough; }};
    question->onEnter = {this, [this, cost] { CallRefresh(cost); }};
    tip()->ViewDialog(question);
  }

 protected:
  static int refreshCost() {
    return countOfEntry(as<std::string>(home()->levelRow(ManorBuildingID::Barracks)->propertyData()["updateCost"]));
  }
  bool mayRefresh(bool tell) const {
    // A task that is under way or still waiting for its successor can't be changed, so at least
    // one other has to be on this page.
    const auto isOffered = [this](const User_homeland_camp_task& task) { return isShown(task) && task.status != 1 && !task.refresh_time; };
    if (!firstOf(home()->listUserHomelandCampTask, isOffered)) return unmet(tell, "Manor/nothingToChange");
    return home()->GetMissionRefreshInfo().first > 0 || refreshCost() > 0 || unmet(tell, "Popups/noAttempts");
  }
  virtual int kind() const { return 0; }  // the type of the tasks shown; 0: all
  bool isShown(const User_homeland_camp_task& task) const { return !kind() || task.BaseHomelandCampTask()->type == kind(); }
  virtual void UpdateUI() {
    std::vector<Task> tasks;
    // The single list leaves out finished tasks; a page of one kind keeps them.
    for (const Task task : home()->listUserHomelandCampTask)
      if (isShown(*task) && (kind() || stateOf(*task) != TaskState::done)) tasks.push_back(task);
    // Sorts by state in the order of TaskState, then by id: a ready task with id 9 comes before an
    // offered one with id 2.
    if (!kind()) sortBy(tasks, [](const Task& a, const Task& b) { return std::pair(stateOf(*a), a->id) < std::pair(stateOf(*b), b->id); });
    showList<ManorMissionCell>(missionList, tasks, [this](ManorMissionCell& cell, const Task& task, int) {
      // The flag and the callback are set before the task, so the cell is complete when it draws
      // itself.
      cell.mayFinish = kind() != 0;
      cell.OnClickCell = {this, &ManorMissionController::OnClickMissionCell};
      cell.Data(task);
    });
    const auto [left, allowed] = home()->GetMissionRefreshInfo();
    // A negative rest is shown as 0. The single list adds the allowance, as in 2/5; a page shows
    // just the 2.
    setText(txt_num, say("Manor/freeChanges", text(std::max(left, 0)) + (kind() ? "" : "/" + text(allowed))));
  }
  void redraw(const Json& reply) {
    showGained(reply);
    UpdateUI();
  }

 private:
  // Fetches a new task as soon as it is due.
  void UIUpdateFresh() {
    // The timer keeps calling this, so isToJava holds back further requests while one is on its
    // way.
    if (isToJava || !firstOf(home()->listUserHomelandCampTask, [](const auto& task) { return task.IsNeed2Refresh(); })) return;
    isToJava = true;
    const Asking own{.page = pageOf(*this)};
    // Clears the flag if the handler below doesn't run; otherwise it would stay set and no later
    // tick could ask again. It has to be created before the call to api.
    const OrElse askNextTime{this, [this] { isToJava = false; }};
    api(this, "Homeland.initCampTask", {}, [this](const Json&) {
      isToJava = false;
      UpdateUI();
    });
  }
  void CallRefresh(int cost) {
    if (!canPay("spar:" + text(cost))) return;
    api(this, "Homeland.updateCampTask", kind() ? Json{{"type", kind()}} : Json(), &ManorMissionController::redraw);
    // Keeps the button from being pressed again before the answer, which could pay for a second
    // change.
    holdUntilAnswered(buttonOf(*this, "OnClickRefresh"), .5);
  }
  void OnClickMissionCell(Task task, int button) {
    if (button == ManorMissionCell::collect) return getAward(task->id, 0);
    if (button == ManorMissionCell::go) return pickHeroes(task);
    // The price depends on the time left: with endtimes 1060 at 1000 it is finishPrice(60). If the
    // task ends in the meantime, the time is held at 0 instead of going negative.
    const int price = task->BaseHomelandCampTask()->finishPrice(int(std::max<int64_t>(task->endtimes - serverNow(), 0)));
    // The price in the question is also the one tested on confirmation, even if less time is left
    // by then.
    tip()->ViewAnswer(say("Manor/askFinish", price), {this, [this, price, id = task->id] {
                                                        if (canPay("spar:" + text(price))) getAward(id, 1);
                                                      }});
  }
  void getAward(int id, int isfinish) {
    // The single list sends only the id. That is enough there, since mayFinish is false and its
    // tasks can only be collected.
    api(this, "Homeland.getCampAward", kind() ? Json{{"id", id}, {"isfinish", isfinish}} : Json{{"id", id}},
        &ManorMissionController::redraw);
  }
  void pickHeroes(const Task& task) {
    const Ref<ManorHeroPickVo> pick = make<ManorHeroPickVo>();
    pick->places = task->BaseHomelandCampTask()->pet_num;
    // With the task set, the picker enforces its basic conditions before it calls done.
    pick->uhct = task;
    // Keeps the id and not the task, since the request needs nothing else when the picker closes
    // later.
    pick->done = {this, [this, id = task->id](std::string pets) {
                    api(this, "Homeland.startCampTask", {{"id", id}, {"pets", pets}}, &ManorMissionController::redraw);
                  }};
    openOver("ManorHeroPick", Any(pick));
  }
  bool isToJava = false;
};

class ManorMissionV2 : public ManorMissionController {
 public:
  Ref<Tabs> obj_tab;

  void OnClickChangePage(int page) {
    _curPage = page;
    UpdateUI();
  }
  void OnClickAll() { OpenUI("ManorMission"); }

 private:
  // Pages count from 0 and kinds from 1, so page 0 shows kind 1. The result is never the 0 that
  // stands for all tasks.
  int kind() const override { return _curPage + 1; }
  void UpdateUI() override {
    const auto hasKind = [](int type) {
      return firstOf(home()->listUserHomelandCampTask, [&](const auto& task) { return task.BaseHomelandCampTask()->type == type; });
    };
    // With tasks of just one kind there is nothing to switch between, so the tabs are hidden.
    show(obj_tab, hasKind(1) && hasKind(2));
    ManorMissionController::UpdateUI();
  }
  int _curPage = 0;
};

DESCRIBE("zelq.ui.manor.mission.ManorMissionCell", ManorMissionCell, void, icon, txt_title, obj_star, txt_extra, txt_time, awards, btnGoto,
         btnComplete, btnFinish, OnClickBtnComplete, OnClickBtnGoto, OnClickBtnFinish);
DESCRIBE("zelq.ui.manor.mission.ManorMissionController", ManorMissionController, ViewController, missionList, txt_num, OnClickRefresh);
DESCRIBE("zelq.ui.manor.mission.ManorMissionV2", ManorMissionV2, ManorMissionController, obj_tab, OnClickChangePage, OnClickAll);

}  // namespace

// The variable exists only for its initialiser, which registers the handler at program start. On
// each new day the question before a paid change is switched on again; home() is tested because
// there may be no manor data at that moment.
static const bool asksAgain = [] {
  onNewDay.add({forever(), [] {
                  if (home()) home()->IsTipMission = true;
                }});
  return true;
}();

void openMissions() {
  // The screen opens in the reply handler, so its first drawing already has the tasks just
  // fetched.
  api(home().get(), "Homeland.initCampTask", {}, [](const Json&) { OpenUI("ManorMissionV2"); });
}

}  // namespace manor
