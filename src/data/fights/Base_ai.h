// Which AI leads a unit, and what is different about it.
#pragma once
#include "data/table.h"

struct Base_ai : Object {
  static inline const Table<Base_ai> table{"base_ai"};
  int id = 0;
  std::string name;     // of its template in the bundle "battle/ai"
  std::string data;     // JSON: values in place of those of its tree
  std::string content;  // a description
  std::string effect;   // in the same bundle; the unit wears it
};
