/*
 * Turns the ids in a stage's row into enemy rows, and fills cells with enemies and prizes; a
 * missing cell is passed over.
 */
#include "features/stages/enemies.h"

namespace story {

std::vector<Ref<Base_enemy>> enemiesNamed(std::string_view eid) {
  std::vector<Ref<Base_enemy>> enemies;
  // An unknown id keeps its place as a null, so the list still lines up with the ids. firstEnemy
  // can therefore return null even if ids are given.
  for (const std::string& id : split(eid)) enemies.push_back(Base_enemy::table.find(as<int>(Json(id))));
  return enemies;
}

Ref<Base_enemy> firstEnemy(std::string_view eid) {
  const std::vector<Ref<Base_enemy>> enemies = enemiesNamed(eid);
  return enemies.empty() ? nullptr : enemies[0];
}

Ref<Base_enemy> enemyOfIcon(const BaseCopyIconData& icon) { return firstEnemy(Award2Dict(icon.data).id); }

void showEnemy(const Ref<CommonCell>& cell, const Ref<Base_enemy>& enemy) {
  if (!cell || !enemy) return;
  const auto face = make<CommonCellData>(enemy);
  face->hideLv = true;
  cell->Data(face);
}

void showPrizes(const Ref<CellItemList>& cells, const std::string& awards) {
  if (!cells) return;
  cells->isShowNum = false;
  cells->setData(awards);
}

}  // namespace story
