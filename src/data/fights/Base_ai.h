// The AI of a unit: a template with changes.
#pragma once
#include "data/table.h"

struct Base_ai : Object {
  static inline const Table<Base_ai> table{"base_ai"};
  int id = 0;
  std::string name;     // the template in the bundle "battle/ai"
  std::string data;     // JSON: values that replace the template's
  std::string content;  // a description
  std::string effect;   // shown on the unit; from the same bundle
};
