#include "ui/top/MainTopManor.h"

#include "data/player/UserPort.h"
#include "ui/top/CurrencyPill.h"

DESCRIBE("MainTopManor", MainTopManor, void, goWood, goStone, goIronore, goCristal, goGold, txtName, objName);

void MainTopManor::onCreate() {
  instance = this;
  if (port<UserPort>()) port<UserPort>()->onValueChanged.add(this, &MainTopManor::SetContent);
  SetContent();
}
void MainTopManor::SetContent() {
  struct Entry {
    Ref<Pill> pill;
    const char* code;
  };
  for (const auto& [pill, code] :
       {Entry{goWood, "wood"}, {goStone, "stone"}, {goIronore, "ironore"}, {goCristal, "jade"}, {goGold, "gold"}}) {
    if (!pill) continue;
    pill->plus = false;
    pill->object().getOrAdd<PillAmount>()->show(code);
  }
}
void MainTopManor::SetName(const std::string& name) {
  setText(txtName, name);
  show(objName, !name.empty());
}
void MainTopManor::ShowHideItem(bool wood, bool stone, bool ironore, bool cristal, bool gold) {
  show(goWood, wood), show(goStone, stone), show(goIronore, ironore), show(goCristal, cristal), show(goGold, gold);
}
