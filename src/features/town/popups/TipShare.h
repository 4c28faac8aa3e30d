// A reward for showing others what one has won. Whoever hears of the offer sets it; share buttons follow.
#pragma once
#include "engine/core/callback.h"

namespace town {

struct ShareVO : Object {
  int id = 0;
  std::string info, awards;
  std::string UrlGet;  // of its picture
  int64_t until = 0;   // server time; 0: for good
  bool ISOverTime() const;
};

void offerShare(const Ref<ShareVO>& offer);  // null: there is none any more

inline Event<> onShareOver;  // it was used, or let go

}  // namespace town
