/*
 * Carries the gems to be listed and the action for confirming.
 */
#pragma once
#include "features/equipment/pieces.h"

namespace gems {

// "TipStoneConfirm"
struct TipStoneConfirmVo : Object {
  std::vector<Ref<User_gem>> gemData;
  Callback<> OnConfirm;
};

}  // namespace gems
