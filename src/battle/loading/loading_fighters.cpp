// Lists the bundles that a fighter needs, with those of the skills and buffs.
#include "battle/loading/loading.h"
#include "battle/objects/FightDataVo.h"
#include "battle/session/fighters.h"
#include "data/fights/Base_enemy.h"
#include "engine/core/log.h"
#include "engine/io/hash.h"

namespace BattleUtility {

std::string GetAudioPath(const std::string& name) { return name.empty() ? "" : "audioclips/dialogue/" + md5(name); }

// Empty names are dropped, so callers can pass optional ones unchecked. The search covers the
// whole list, so a name that is already there isn't added again.
static void addOnce(BundleNames& list, const std::string& name) {
  if (!name.empty() && !std::ranges::count(list, name)) list.push_back(name);
}

static void addFigure(const Ref<FightDataVo>& frv, BundleNames& list) {
  if (!frv) return;
  addOnce(list, lower(frv->assetBundle));
  for (const std::string& summoned : frv->summonBundleNames) addOnce(list, summoned);
  addOnce(list, GetAudioPath(frv->name));
}

// Adds the figures of the units that a buff summons, but doesn't resolve their own skills. Units
// that summon each other therefore can't cause endless recursion.
static void RoleSummon(const User_skill_buff& buff, BundleNames& list) {
  for (const auto& [key, unit] : buff.Values().members()) {
    if (!unit.isObject()) continue;
    const int id = as<int>(unit.has("eid") ? unit["eid"] : unit["pid"]);
    // An eid that isn't in the enemy table is looked up as a role with the same number, and so is
    // a pid.
    const bool isRole = !unit.has("eid") || !Base_enemy::table.find(id);
    const FighterOrder order{.id = id, .roleType = isRole ? "Role" : "Enemy", .isFriend = isRole, .summon = true};
    addFigure(GetFightData(order), list);
  }
}

// With the name "Abc" and the Movedata 3, this adds "battle/datas/players/abc_data/movesetdata_3".
static void RoleBuffChange(const User_skill_buff& buff, const FightDataVo& frv, BundleNames& list) {
  if (buff.Values().has("Stance"))
    addOnce(list, format("battle/datas/players/{0}_data/movesetdata_{1}", lower(frv.name), buff.Values()["Movedata"].text()));
}

static void BuffDataEff(const Base_skill_buff& row, BundleNames& list) {
  // The part before the bar is the bundle: "fx/fire|burn" adds "fx/fire". An effect without a bar
  // adds nothing. Repeats aren't filtered here.
  for (const std::string& effect : {row.eff1, row.eff2, row.eff3, row.eff4, row.eff5, row.eff6})
    if (const size_t bar = effect.find('|'); bar != std::string::npos) list.push_back(effect.substr(0, bar));
}

// frv must not be null. A buff without a table row is logged and skipped, and the remaining buffs
// are still resolved.
void ResolveBuffData(const Ref<FightDataVo>& frv, BundleNames& list, bool passiveBuffs) {
  constexpr int summons = 2201, changesStance = 9041;
  const auto resolve = [&](const User_skill_buff& buff, const std::string& skill) {
    const Ref<Base_skill_buff> row = buff.BaseSkillBuff();
    if (!row) return logError(format("技能:{0}:base_skill_buff::ID::{1}没有这条数据", skill, buff.bid));
    if (row->type == summons) RoleSummon(buff, list);
    if (row->type == changesStance) RoleBuffChange(buff, *frv, list);
    BuffDataEff(*row, list);
  };
  for (const auto& [id, skill] : frv->skills)
    if (skill->us)
      for (const Ref<User_skill_buff> buff : skill->us->UserSkillBuffs()) resolve(*buff, id);
  if (passiveBuffs)
    for (const Ref<User_skill_buff> buff : frv->passiveBuffs) resolve(*buff, "");
}

// Leaves out the passive buffs, which addBundlesOfEntry includes for units of a formation.
void AddRolePath(const Ref<FightDataVo>& frv, BundleNames& list) {
  if (!frv) return;
  addFigure(frv, list);
  ResolveBuffData(frv, list, false);
}

}  // namespace BattleUtility
