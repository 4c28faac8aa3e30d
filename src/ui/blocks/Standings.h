// A ranking, with medals for the first three. The player's own row stays visible below the list.
//   Ref<Standings> ranks;   ranks->show(rows, own);
#pragma once
#include <optional>

#include "engine/interface/meters.h"
#include "ui/cells/CellItemList.h"
#include "ui/lists/TableView.h"
#include "ui/views/UIViewController.h"

struct Standing {
  int rank = 0;                                       // 0: not ranked
  std::string name = {}, detail = {}, picture = {};   // detail: such as guild or level. picture: a portrait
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

  // mine: by default the row in the list that is marked `own`
  void show(const std::vector<Standing>& rows, std::optional<Standing> mine = {});
};
