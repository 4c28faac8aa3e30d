// The enemies and prizes that a stage's row names, and how its screens show them.
#pragma once
#include "data/fights/Base_enemy.h"
#include "data/stages/Stage.h"
#include "ui/cells/CellItemList.h"

namespace story {

std::vector<Ref<Base_enemy>> enemiesNamed(std::string_view eid);  // null for ids without a row
Ref<Base_enemy> firstEnemy(std::string_view eid);
Ref<Base_enemy> enemyOfIcon(const BaseCopyIconData& icon);  // icon.data: such as "en_20001:1"
void showEnemy(const Ref<CommonCell>& cell, const Ref<Base_enemy>& enemy);
void showPrizes(const Ref<CellItemList>& cells, const std::string& awards);  // possible drops, so without counts

}  // namespace story
