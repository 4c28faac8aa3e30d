// Lessons that no step of the tutorial selects, and what they point at.
#pragma once
#include "features/guides/lessons.h"

namespace guides {

// Teach::ShowTeach takes them.
Teach_Step Teach_Step_GetBoxItem(int index);
Teach_Step Teach_Step_GetCopyAward(int chapter, int pass);
Teach_Step Teach_Step_LvUpHero();
Teach_Step Teach_Step_ManorGetGold();
Teach_Step Teach_Step_ManorLvUpGold();
Teach_Step Teach_Step_Mission();
Teach_Step Teach_Step_ToPVP(int num);

// For further lessons. Null: it isn't in sight.
Ref<SceneObject> findHeadFinger();   // the first hero at the forge
Ref<SceneObject> findEquipFinger();  // the first piece that can be put on

}  // namespace guides
