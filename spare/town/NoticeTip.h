#pragma once
#include "engine/scene/scene.h"

namespace town {

struct NoticeTipVo : Object {  // OpenUI("NoticeTip", {.data = vo})
  std::string info;
  Callback<> func;  // once, when it has been read
};

}  // namespace town
