// The entries on each page of the titles screen, in their order.
#pragma once
#include "data/player/Port_Title.h"

namespace record {

struct TitleMessageCellVo : Object {
  Ref<Base_title> bt;
  int status = 0, count = 0, timeEnd = 0;
  bool isEquip = false;
  int target() const { return bt->num > 1 ? bt->num : bt->condition; }
  bool isComplete() const { return count >= target(); }
};

std::vector<Ref<TitleMessageCellVo>> titleEntries(int type);  // type: a TitleType

}  // namespace record
