// Something to reach, with its progress, its prizes and the button that collects them: tasks, achievements, steps of an event.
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
  State state = byProgress;        // ready once he has what it needs
  Callback<> claim = {}, go = {};  // without go an open one only says so
  std::string way = {};            // the view to which go leads: until that opens its button is grey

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

void showGoals(const Ref<ListView>& list, std::vector<Goal> goals, bool sorted = true);  // what is ready first, what is taken last
