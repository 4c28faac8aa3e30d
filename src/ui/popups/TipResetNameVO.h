// "TipResetName": asks for a name, at a price.
#pragma once
#include "engine/core/describe.h"
#include "services/Language.h"

struct TipResetNameVO : Object {
  std::string strTitle, strInputTip;
  std::string cost;                // "spar:200"
  TextId rules;                    // says which names are allowed
  std::string present, isPresent;  // present: the current name; isPresent: the message if it is typed again
  bool isEnterClose = true;
  Callback<const std::string&> CB_Enter;
};
