// Rows of a list that are as high as their words need:
//   wrapRows(tbView);     once, before its first reload; the cell's texts say "lines: 0"
#pragma once
#include "engine/interface/list.h"

void wrapRows(const Ref<ListView>& list);
