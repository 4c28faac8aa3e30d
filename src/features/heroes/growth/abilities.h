// What the phases of a hero's stars bring him, a line each.
#pragma once
#include "data/heroes/growth.h"
#include "ui/blocks.h"

namespace heroes {

struct Ability {
  Ref<Base_grow_change> change;  // with whose phase it comes
  int index = 0;                 // among what that brings
  const Base_grow_change_info& info() const { return *change->ListBaseGrowChangeInfo()[size_t(index)]; }
};
std::vector<Ability> abilitiesOf(int pid, int phase = 0);  // 0: of all phases

class CellGrowChange : public Component {
 public:
  Ref<Cell> cell;
  Ref<Text> txtName, txtInfo;
};
std::vector<Ref<CellGrowChange>> showAbilities(const Ref<CellGrowChange>& line, const std::vector<Ability>& abilities, int phase);

}  // namespace heroes
