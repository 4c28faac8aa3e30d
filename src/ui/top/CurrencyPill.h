// Shows how much the player has of a currency or an item. After a change it counts up or down to the new amount.
#pragma once
#include "engine/interface/blocks.h"
#include "engine/interface/reading.h"

class PillAmount : public CountsTo {
 public:
  void show(const std::string& code);  // code: a currency such as "gold", or an item such as "i_1218"

 private:
  std::string written(double amount) const;
  void write() const;
  std::string shown;
  double value = 0, goal = 0;
};

// An amount in a page's bar.
class CurrencyPill : public PillAmount {
 public:
  std::string code;
  void redraw() { show(code); }
  static void redrawAll();
  void press();
  void onEnable() override;
  void onDisable() override;
  static Ref<SceneObject> inFront(std::string_view code);  // the latest shown pill with this code; null: none
};
