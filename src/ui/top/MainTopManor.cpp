/*
 * Shows or hides the children named "spends_" plus a good's name; the flag `cristal` controls
 * "spends_jade".
 */
#include "ui/top/MainTopManor.h"

DESCRIBE("MainTopManor", MainTopManor, void);

void MainTopManor::ShowHideItem(bool wood, bool stone, bool ironore, bool cristal, bool gold) {
  const auto set = [this](const std::string& good, bool on) { show(object().child("spends_" + good), on); };
  set("wood", wood);
  set("stone", stone);
  set("ironore", ironore);
  set("jade", cristal);
  set("gold", gold);
}
