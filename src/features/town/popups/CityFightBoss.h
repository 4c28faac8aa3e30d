// Questions that the panel of the siege's boss asks the siege.
#pragma once
#include "data/contests/siege.h"
#include "engine/core/question.h"

namespace town {
extern Question<Ref<User_siege_boss>(int type)> siegeBoss;  // null: there is none
extern Question<void(Callback<> then)> renewSiegeBoss;
}  // namespace town
