// How the player is shown to others.
#pragma once
#include "data/player/UserPort.h"
#include "ui/cells/CommonCellData.h"

namespace record {

Ref<CommonCellData> portraitOf(const Ref<Base_avatar>& avatar);  // an empty cell where it has no hero

struct ChangeCountryVo : Object {
  Callback<> close;  // the server has taken his choice
};

}  // namespace record
