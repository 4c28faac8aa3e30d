// A small card in the town that offers to use a new item, or to merge new shards. One at a time.
#pragma once
#include <deque>

#include "data/items/ItemPort.h"
#include "ui/cells/CommonCell.h"

class TipGetNewItem : public Component {
 public:
  static inline Ref<TipGetNewItem> instance;
  static void ClearData();  // for screens that use and merge things themselves

  Ref<SceneObject> obj;
  Ref<CommonCell> cell;
  Ref<Text> txt_name;
  Ref<Button> btnAct;

  // Takes the gained amounts of items, or the records of shards that are enough to merge.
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
  std::vector<Line> lines;  // one for each kind, in the order in which the kinds first came
  Ref<Object> nowData;
};
