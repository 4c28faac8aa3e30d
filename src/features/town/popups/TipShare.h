// A reward for showing a success to others. While there is an offer, share buttons appear.
#pragma once
#include "engine/core/callback.h"

namespace town {

struct ShareVO : Object {
  int id = 0;
  std::string info, awards;
  std::string UrlGet;  // the picture's address
  int64_t until = 0;   // server time; 0: no end
  bool ISOverTime() const;
};

void offerShare(const Ref<ShareVO>& offer);  // null: ends the offer

inline Event<> onShareOver;  // the offer was used or has ended

}  // namespace town
