// "ManorHeroPick": which of his idle heroes go on a task, or guard a captive.
#pragma once
#include "data/manor/camp.h"

namespace manor {

struct ManorHeroPickVo : Object {
  int places = 1;
  std::vector<int> chosen;
  Ref<User_homeland_camp_task> uhct;  // its conditions are shown, and the basic ones have to be met
  Callback<std::string> done;         // with their ids
};

}  // namespace manor
