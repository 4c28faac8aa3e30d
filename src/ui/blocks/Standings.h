// A ranking: medals for the first three, and the player's own row, which stays below the list.
//   Ref<Standings> ranks;   ranks->show(rows, own);
#pragma once
#include <optional>

#include "engine/interface/meters.h"
#include "ui/cells/CellItemList.h"
#include "ui/lists/TableView.h"
#include "ui/views/UIViewController.h"

struct Standing {
  int rank = 0;                                       // 0: not ranked
  std::string name = {}, detail = {}, picture = {};   // detail: his guild, his level. picture: his head
  std::string score = {}, caption = {}, prizes = {};  // caption: what the score counts
  bool own = false;
  Callback<> pressed = {};
};

class StandingRow : public UIDataController<Standing> {
 public:
  Ref<Medal> medal;
  Ref<Cell> head;
  Ref<Text> txtName, txtDetail, txtCaption, txtScore;
  Ref<CellItemList> prizes;
  Ref<SceneObject> objOwn;

  void UpdateUI() override;
  void OnClick();
};

class Standings : public Component {
 public:
  Ref<TableView> list;
  Ref<StandingRow> own;

  // Without an own row: the one of the list that is his, if there is one.
  void show(const std::vector<Standing>& rows, std::optional<Standing> mine = {});
};
