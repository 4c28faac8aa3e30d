// The data of the popup "TipSkillVideo".
#pragma once
#include "engine/core/describe.h"

struct TipVideoVO : Object {
  std::string url;  // the hero's urlSwf
  Callback<> cb_Close;
};
