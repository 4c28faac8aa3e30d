/*
 * Describes HeroSkillInfo under its registered name, with ClickClose listed.
 */
#include "spare/skills/HeroSkillInfo.h"

namespace skills {

DESCRIBE("zelq.ui.hero.HeroSkillInfo", HeroSkillInfo, void, ClickClose);

}  // namespace skills
