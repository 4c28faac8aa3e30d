// Slots for skills, and the icons that are dragged into them.
#pragma once
#include "data/heroes/User_skill.h"
#include "engine/interface/blocks.h"
#include "features/skills/records.h"
#include "ui/drag/FollowObj.h"

namespace skills {

// The icon of a skill, on the same object as its Cell.
class HeroSkillIcon : public Component {
 public:
  Callback<Ref<HeroSkillIcon>> onPointerDownIcon, onPointerUpIcon;
  const Ref<User_skill>& UserSkill() const { return uSkill; }
  void UserSkill(const Ref<User_skill>& skill);
  void SetSelect(bool visable, float alpha = 1);
  void HideBackground(bool hide) { cell().plain = hide; }
  void CanDrag(bool drag) { object().getOrAdd<FollowObjRes>()->dragEnable = drag; }
  void onCreate() override;

 private:
  Cell& cell() const { return *object().get<Cell>(); }
  Ref<User_skill> uSkill;
};

// A slot, on the same object as its Cell.
class SkillPutCell : public Component {
 public:
  static Ref<SkillPutCell> of(Cell& slot, int tag, int number);
  Ref<FollowObjTarget> target() const { return object().get<FollowObjTarget>(); }
  Ref<HeroSkillIcon> addFollow(const Ref<User_skill>& skill);
  Ref<User_skill> skill() const;  // null: it is empty
  bool removeFollow();            // false: it was empty
};

// Lets a skill be dragged out of this cell. The FollowObjVoSetting of this tag needs fillsDragged() as onNewRes.
void offerDrag(Cell& from, const Ref<User_skill>& skill, int tag, bool allowed);
Callback<Ref<FollowObjDrag>, Ref<FollowObjRes>> fillsDragged(Component& listener);
inline Ref<HeroSkillIcon> skillIconOf(const Ref<FollowObjRes>& res) { return res->object().get<HeroSkillIcon>(); }

}  // namespace skills
