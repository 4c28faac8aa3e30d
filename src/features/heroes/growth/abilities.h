// The abilities that a hero gains with the phases of the stars.
#pragma once
#include "data/heroes/growth.h"
#include "ui/blocks.h"

namespace heroes {

struct Ability {
  Ref<Base_grow_change> change;  // the phase that brings it
  int index = 0;                 // the ability's place in that phase's list
  const Base_grow_change_info& info() const { return *change->ListBaseGrowChangeInfo()[size_t(index)]; }
};
std::vector<Ability> abilitiesOf(int pid, int phase = 0);  // phase 0: all

class CellGrowChange : public Component {
 public:
  Ref<Cell> cell;
  Ref<Text> txtName, txtInfo;
};
std::vector<Ref<CellGrowChange>> showAbilities(const Ref<CellGrowChange>& line, const std::vector<Ability>& abilities, int phase);

}  // namespace heroes
