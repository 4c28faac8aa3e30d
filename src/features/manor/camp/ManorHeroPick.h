// Opens "ManorHeroPick": the player chooses idle heroes for a task, or to guard a captive.
#pragma once
#include "data/manor/camp.h"

namespace manor {

struct ManorHeroPickVo : Object {
  int places = 1;
  std::vector<int> chosen;
  Ref<User_homeland_camp_task> uhct;  // the task, whose basic conditions have to be met; null: to guard a captive
  Callback<std::string> done;         // given the chosen heroes' ids
};

}  // namespace manor
