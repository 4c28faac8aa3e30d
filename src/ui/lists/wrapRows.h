// Makes each row of a list as high as its texts need:
//   wrapRows(tbView);     call it once, before the first reload. The cell's texts need "lines: 0"
#pragma once
#include "engine/interface/list.h"

void wrapRows(const Ref<ListView>& list);
