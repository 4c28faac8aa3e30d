/*
 * Reads enemy rows and derives what the table doesn't hold directly. afterRead sets the target
 * text and skin from other columns, while the skill lists are looked up on first request and then
 * kept.
 */
#include "data/fights/Base_enemy.h"

#include <algorithm>

#include "data/heroes/HeroTables.h"
#include "data/heroes/User_pet.h"
#include "engine/core/answer.h"

DESCRIBE("base_enemy", Base_enemy, Base_Property, enemyType, sizeUI, attacks, skill, viewDis, focusDis, status, drawnRatio, urlAnima);
DESCRIBE("base_newenemystip", Base_newEnemysTip, void, id, eid, name, info, skillInfo);

static const Answer answersEnemyRows{fighterRows[int(User_pet::DataType::BaseEnemy)],
                                     [](int id) -> Ref<Base_Property> { return Base_enemy::table.find(id); }};

// The order of the checks matters: "0,3" gives "3", since '3' is tested before '0'. Without
// either, career 1 with atk_type 1 gives "1,1", and career 2 with another atk_type gives "2".
static std::string attackTargetOf(const Base_enemy& enemy) {
  if (enemy.monster_type.find('3') != std::string::npos) return "3";
  if (enemy.monster_type.find('0') != std::string::npos) return "4";
  if (enemy.career != 1 && enemy.career != 2) return enemy.monster_type;
  return (enemy.atk_type == 1 ? "1," : "") + text(enemy.career);
}

void Base_enemy::afterRead(const Json&) {
  Attack_target = attackTargetOf(*this);
  spineSkin = format("{0}_{1}", urlSwf, phase);
}

const List<Base_skill>& Base_enemy::listAtks() const {
  return attackRows([&] { return HeroTables::SkillsOf(attacks); });
}

const List<Base_skill>& Base_enemy::skills() const {
  return skillRows([&] {
    List<Base_skill> own = HeroTables::SkillsOf(skill);
    // The sort is stable, so skills with equal `sort` keep their order from the column.
    std::ranges::stable_sort(own.all, {}, [](const Ref<Object>& row) { return static_cast<const Base_skill&>(*row).sort; });
    return own;
  });
}
