#include "ui/top/MainTopManor.h"

#include "engine/interface/widgets.h"

DESCRIBE("MainTopManor", MainTopManor, void, ShowHideItem);

void MainTopManor::ShowHideItem(bool wood, bool stone, bool ironore, bool cristal, bool gold) {
  struct Entry {
    const char* pill;
    bool isShown;
  };
  for (const auto& [pill, isShown] : {Entry{"spends_wood", wood}, {"spends_stone", stone}, {"spends_ironore", ironore}, {"spends_jade", cristal}, {"spends_gold", gold}})
    show(object().child(pill), isShown);
}
