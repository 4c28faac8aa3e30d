#include "data/heroes/Base_pet.h"

#include <algorithm>

#include "data/columns.h"
#include "data/heroes/HeroTables.h"
#include "data/heroes/User_skill_buff.h"

DESCRIBE("CardUnit", CardUnit, Base_Property, lead, sex, runetype, show_av, convert_card, tpid_list, need, drawnRatio, source, sourceJump,
         sortId, isShow, fettersid, restraintid, issuit, callpet, info_trait, info_career, info_weapon, fuse, runeChane, skillProperty,
         skillAoyiProperty, skillAwakeProperty, viewDis, focusDis, card, sourceNum, tacticsSkill, aoyifrom);
DESCRIBE("base_pet", Base_pet, CardUnit, upgrade, status, type, radar, price, burstneed, burstrequire, bursttime, aoyi, resource, twosuit,
         foursuit, sixsuit, twosuit_info, foursuit_info, sixsuit_info, sharetype);
DESCRIBE("base_pet_grade", Base_pet_grade, void, id, lv, quality, cost, cost_card, grade);
DESCRIBE("base_exp", Base_exp, void, id, lv, quality, exp, exp2, pexp, pexp2, addAction, maxAction, addExp, cost, cost_card, grade);
DESCRIBE("base_exp_part", Base_exp_part, void, id, lv, cost, cost_card, b_assetbundle, model, grade);
DESCRIBE("base_proficiency", Base_proficiency, void, id, lv, name, url_pic);
DESCRIBE("base_rebirth_init", Base_rebirth_init, void, id, reRatio, lvFree, cost);
DESCRIBE("base_pet_basis", Base_pet_basis, void, id, quality, decomposition, max_lv);
DESCRIBE("User_genius", User_genius, void, id, uid, gid, lv, isUse);
DESCRIBE("base_grow", Base_grow, void, id, grow, pet_lv, pet_limit_lv, star, star_type, phase, lvLimit, material, growUp, advanceRate, rank,
         addExp, card);
DESCRIBE("base_grow_change", Base_grow_change, void, id, pid, phase, cid, MoveSetData, dataUp, buffs);
DESCRIBE("base_grow_change_info", Base_grow_change_info, void, cid, name, info, property, urlPic);
DESCRIBE("base_pet_mutual", Base_pet_mutual, void, id, atkname, defname, attack_attribute, defense_attribute, percen, defaultPercen, info,
         info2);
DESCRIBE("base_pet_bringup", Base_pet_bringup, void, id, info, lv, quality, pet_lv, base_attributes, grow_attributes, full_attributes,
         ispercent, info_full_attributes, cost);
DESCRIBE("base_career", Base_career, void, id, name, sort, weapon, info, star, isShow, gift);
DESCRIBE("base_herotype", Base_herotype, void, id, type, upType, upValue, downType, downValue, info);
DESCRIBE("base_reiki", Base_reiki, void, id, lv, exp, prop, cost, addExp, unlock);
DESCRIBE("base_pet_refine", Base_pet_refine, void, id, refine_lv, success_rate, add_success_rate, sid_num, fixed_stone, lucky_stone,
         gold_num, soul_num, add_decomposition);
DESCRIBE("base_pet_expend", Base_pet_expend, void, id, card, crystalProperty, material, type, num, needLv, needLvD, needStar, limitLv);
DESCRIBE("base_fuse", Base_fuse, void, quality, two, three, sixran, four, sixapo);
DESCRIBE("base_fetters", Base_fetters, void, id, name, prop, prop_up, lvup, hero, info, title, type1, type2, role);
DESCRIBE("base_fetters_restraint", Base_fetters_restraint, void, id, name, type, type2, prop, pid, info);
DESCRIBE("User_fetters", User_fetters, void, id, uid, fid, lv);
DESCRIBE_ENUM("BuffType", BuffType, Hit, BuffOption, BuffOption_Blind, Passive);
DESCRIBE("BuffData", BuffData, void, id, bind, type, to);

std::string CardUnit::DefalutURLPic() const { return pieceOf(urlPic, 0); }
std::string CardUnit::GetSpineSkin(int index) const { return pieceOf(spineSkin, index); }

const SkillsByCareer& CardUnit::ListSkillProperty() const {
  return normal([&] { return HeroTables::GetListAttack(skillProperty, career); });
}
const SkillsByCareer& CardUnit::ListSkillAoyiProperty() const {
  return ultimate([&] { return HeroTables::GetListAttack(skillAoyiProperty, career); });
}
const SkillsByCareer& CardUnit::ListSkillAwakeProperty() const {
  return awakened([&] { return HeroTables::GetListAttack(skillAwakeProperty, career); });
}

static List<Base_skill> ofCareer(const SkillsByCareer& all, int career) {
  const auto found = all.find(career);
  return found == all.end() ? List<Base_skill>() : found->second;
}
List<Base_skill> CardUnit::GetListSkills(int career) const { return ofCareer(ListSkillProperty(), career); }
List<Base_skill> CardUnit::GetListAoyi(int career) const { return ofCareer(ListSkillAoyiProperty(), career); }

const List<Base_skill_tactics>& CardUnit::TSkills() const {
  return tactics([&] {
    List<Base_skill_tactics> all;
    for (const int id : listOf<int>(tacticsSkill))
      if (const Ref<Base_skill_tactics> row = HeroTables::ListBaseSkillTactics.find(id)) all.add(row);
    return all;
  });
}
const HeroesByKey& CardUnit::ListAoyiFrom() const {
  return sources([&] { return HeroTables::GetListAoyiFrom(aoyifrom); });
}

const List<Base_grow_change_info>& Base_grow_change::ListBaseGrowChangeInfo() const {
  return infos([&] {
    static const Table<Base_grow_change_info> rows{"base_grow_change_info"};
    List<Base_grow_change_info> all;
    for (const int id : listOf<int>(cid)) all.add(rows.first([&](const Base_grow_change_info& row) { return row.cid == id; }));
    return all;
  });
}

const std::vector<BuffData>& Base_grow_change::buffDatas() const {
  return buffDatas_([&] {
    std::vector<BuffData> all;
    if (!buffs.empty())
      for (const Json& buff : Json::parse(buffs)["buffs"].items()) fill(all.emplace_back(), buff);
    return all;
  });
}

const std::map<std::string, std::vector<BuffData>>& Base_grow_change::blindBuffDic() const {
  return byMove([&] {
    std::map<std::string, std::vector<BuffData>> all;
    for (const BuffData& buff : buffDatas()) all[buff.type == BuffType::Passive ? "Passive" : buff.bind].push_back(buff);
    return all;
  });
}
const Ref<User_skill_buff>& BuffData::skillBuff() const {
  return m_skillBuff([&] { return make<User_skill_buff>(1, id); });
}

float Base_pet_mutual::GetValue(int targetType) const {
  const std::vector<int> strongAgainst = listTargetType();
  return std::ranges::count(strongAgainst, targetType) ? GetPercen() + 1 : 1 - defaultPercen;
}

static const Property& forType(const Memo<Property> (&memos)[2], const std::string& text, int heroType) {
  return memos[heroType == 1]([&] { return Property(text, {.herotype = heroType}); });
}
const Property& Base_pet_bringup::baseStats(int heroType) const { return forType(base, base_attributes, heroType); }
const Property& Base_pet_bringup::fullStats(int heroType) const { return forType(full, full_attributes, heroType); }

std::string Base_career::GetName(int index) {
  const Ref<Base_career> row = getBaseBuyID(index);
  return row ? row->name : "";
}

// Finds the factor of a type. If the lists differ in length, the first factor is for all types. False: there is none.
static bool factor(const std::string& types, const std::string& values, int type, float& to) {
  const std::vector<int> codes = listOf<int>(types);
  const std::vector<float> factors = listOf<float>(values);
  const auto at = std::ranges::find(codes, type);
  if (at == codes.end() || factors.empty()) return false;
  to = factors[codes.size() == factors.size() ? size_t(at - codes.begin()) : 0];
  return true;
}
float Base_herotype::GetValue(int type) const {
  float value = 1;
  if (!factor(upType, upValue, type, value)) factor(downType, downValue, type, value);
  return value;
}

int Base_reiki::costOf(size_t entry) const {
  const std::vector<std::string> entries = split(cost);
  const std::vector<std::string> parts = split(entry < entries.size() ? entries[entry] : "", ':');
  return parts.size() > 1 ? as<int>(parts[1]) : 0;
}
