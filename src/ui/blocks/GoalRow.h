// A row for something to reach, with progress, prizes and a button to collect them: tasks, achievements, steps of an event.
//   in the view's file: list: {cell: GoalRow}      showGoals(list, goals);
#pragma once
#include "ui/cells/CellItemList.h"
#include "ui/lists/TableView.h"
#include "ui/views/UIViewController.h"

struct Goal {
  enum State { byProgress, open, ready, taken };
  std::string title = {}, detail = {}, picture = {};
  double have = 0, need = 0;  // need 0: no bar
  std::string prizes = {};
  State state = byProgress;        // byProgress: ready as soon as `have` reaches `need`
  Callback<> claim = {}, go = {};  // no `go`: an open goal has no button
  std::string way = {};            // the view that `go` opens: the button is grey until the player may use that

  State now() const { return state != byProgress ? state : have >= need ? ready : open; }
};

class GoalRow : public UIDataController<Goal> {
 public:
  Ref<Image> imgIcon;
  Ref<Text> txtTitle, txtDetail;
  Ref<Slider> progress;
  Ref<CellItemList> prizes;
  Ref<Button> btnClaim, btnGo;
  Ref<SceneObject> objOpen, objTaken;

  void UpdateUI() override;
  void OnClickClaim();
  void OnClickGo();
};

void showGoals(const Ref<ListView>& list, std::vector<Goal> goals, bool sorted = true);  // sorted: ready ones first, taken ones last
