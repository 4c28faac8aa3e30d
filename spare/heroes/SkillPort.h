// Skills by their ids, for whoever keeps some that belong to no hero.
#pragma once
#include "data/heroes/User_skill.h"
#include "engine/core/callback.h"

class SkillPort {
 public:
  // Rows are merged and announced one by one, so a listener may still see the old state of skills
  // further down.
  void Load(const Json& json) {
    for (const Json& row : pieces(json)) {
      skills.merge(row);
      // Listeners get the record as it is kept after merging, not the bare row.
      if (const Ref<User_skill> skill = skills.find(as<int>(row["skillid"]))) onValueChanged(skill);
    }
  }
  const List<User_skill>& GetAllUserSkills() const { return skills; }
  // Builds a new list on each call; its skills are the shared records.
  List<User_skill> GetEquipSkills() const {
    List<User_skill> equipped;
    for (const Ref<User_skill> skill : skills)
      if (skill->equip == 1) equipped.add(skill);
    return equipped;
  }
  Event<Ref<User_skill>> onValueChanged;

 private:
  Records<User_skill, &User_skill::skillid> skills;
};
