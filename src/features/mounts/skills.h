// The skill of a mount or a beast, as screens show it.
#pragma once
#include "data/heroes/HeroTables.h"
#include "data/player/UserPort.h"
#include "engine/interface/theme.h"

namespace mounts {

inline theme::Quality frameOf(const Base_Property& animal) { return theme::Quality(std::clamp(animal.quality, 0, 5)); }

struct AnimalSkill {
  template <class Row> explicit AnimalSkill(const Row& animal)
      : row(HeroTables::ListBaseSkill.find(animal.skillId())), icon("icon/skill/" + animal.skill_icon) {}
  std::string name() const { return row ? row->name : ""; }
  std::string title(int lv) const;
  std::string info(int lv) const;
  std::string dashlessInfo(int lv) const;
  Ref<Base_skill> row;
  std::string icon;
};

}  // namespace mounts
