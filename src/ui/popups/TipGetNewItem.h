// A small card in the town that offers what has just come: to use an item, or to put shards together. One at a time.
#pragma once
#include <deque>

#include "data/items/ItemPort.h"
#include "ui/cells/CommonCell.h"

class TipGetNewItem : public Component {
 public:
  static inline Ref<TipGetNewItem> instance;
  static void ClearData();  // for screens that use and compose by themselves

  Ref<SceneObject> obj;
  Ref<CommonCell> cell;
  Ref<Text> txt_name;
  Ref<Button> btnAct;

  // item: what was gained of each. equip_chip, ride_chip: the records of shards that suffice.
  void ContrastGetItem(const std::vector<Ref<Object>>& objArray, TipType type);
  void OnClickBtn();
  void OnClickCloseUI() { showNext(); }
  void listen();
  void onCreate() override;
  void onLate() override;

 private:
  struct Line {
    TipType type;
    std::deque<Ref<Object>> waiting;
  };
  bool joinsStack(const User_item& gained, const Line& line);
  void showNext();
  void draw();
  std::vector<Line> lines;  // in the order in which their kinds first came
  Ref<Object> nowData;
};
