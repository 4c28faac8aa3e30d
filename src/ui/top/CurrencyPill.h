// A pill in a page's bar: what the player has of something he spends there.
#pragma once
#include "engine/interface/blocks.h"

class CurrencyPill : public Component {
 public:
  std::string code;  // "gold", "i_1218"
  void redraw();
  void press();
  void onEnable() override;
};
