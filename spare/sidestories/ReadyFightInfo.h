// What a stage of an activity asks and brings.
#pragma once
#include "ui/cells/CellItemList.h"

struct Vo_CellCopy;

namespace sidestories {

class ReadyFightInfo : public Component {
 public:
  Ref<Text> txt_lv, txt_action, txt_story;
  Ref<CellItemList> cellItemList;
  virtual void SetData(const Ref<Vo_CellCopy>& copy);
};

class ReadyFightInfo_Goblin : public ReadyFightInfo {
 public:
  void SetData(const Ref<Vo_CellCopy>& copy) override;
};

}  // namespace sidestories
