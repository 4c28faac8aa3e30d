// How the player is shown to others.
#pragma once
#include "data/player/UserPort.h"
#include "ui/cells/CommonCellData.h"

namespace record {

Ref<CommonCellData> portraitOf(const Ref<Base_avatar>& avatar);  // an empty cell if the portrait shows no hero

struct ChangeCountryVo : Object {
  Callback<> close;  // called once the server has saved the choice
};

}  // namespace record
