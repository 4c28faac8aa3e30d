/*
 * Describes the equipment table rows to the data layer and turns their packed text columns into
 * values. Skills, set ids and set tiers are parsed on first use and kept in the row's memos, so
 * ListSkillID and Tiers return references into the row. Count and Tiers together decide which set
 * bonuses apply: one gives the number of worn pieces, the other the number that each bonus asks
 * for.
 */
#include "data/equipment/Base_equip.h"

#include <algorithm>

#include "data/equipment/EquipPort.h"
#include "data/heroes/HeroTables.h"
#include "services/Language.h"

DESCRIBE("base_equip", Base_equip, void, id, name, quality, star, strength, putLv, maxlv, evo_id, career, showType, type, star_type,
         property, propertyUp, info, urlPic, isBox, compose, grade, exp, evoType, skillid, urlswf, cost, cost_equip, disintegration, isshow,
         same_eid, need, sell, quality_solve, price);
DESCRIBE("base_equip_exp", Base_equip_exp, void, lv, type, star, strength, exp, exp2, gold, addexp, disintegration);
DESCRIBE("base_equip_lv", Base_equip_lv, void, id, quality, coin, stone, coe, levelDown, levelMax, slot, grow);
DESCRIBE("base_equip_refine", Base_equip_refine, void, id, quality, rank, exp, exp2, coe, prob, coin);
DESCRIBE("base_equip_pgrow", Base_equip_pgrow, void, ptype, ratio, minnum, maxnum, grow);
DESCRIBE("base_equip_evo", Base_equip_evo, void, type, lv, maxlv, cost);
DESCRIBE("base_enchant", Base_enchant, void, id, quality_solve, lv, exp, exp2, attributes);
DESCRIBE("base_equip_suit", Base_equip_suit, void, id, name, eids, property_skillbuff, property);
DESCRIBE("base_equip_master", Base_equip_master, void, id, type, career, quality, property, level, minLevel, maxLevel, prevId, phase);
DESCRIBE("base_equipchip", Base_equipChip, void, id, eid);
DESCRIBE("base_embrave", Base_embrave, void, id, buff, cost);
DESCRIBE("base_composite", Base_composite, void, id, type, need_q, generate_q, need_gold, need_item, materialNum, rate, randprize);

const List<Base_skill>& Base_equip::ListSkillID() const {
  return skills([&] { return HeroTables::SkillsOf(skillid); });
}

// A missing second part becomes 0, so "3" gives {3, 0}. Parts after the second are ignored.
std::array<int, 2> Base_equip::pair(const std::string& text) {
  const std::vector<std::string> pieces = split(text, '/');
  return {pieces.empty() ? 0 : as<int>(pieces[0]), pieces.size() < 2 ? 0 : as<int>(pieces[1])};
}

bool Base_equip_suit::HasEid(int eid) const {
  return std::ranges::count(ids([&] { return listOf<int>(eids); }), eid);
}

// Checks each worn piece against the set's ids, so two worn pieces with the same eid both count.
int Base_equip_suit::Count(const List<User_equip>& worn) const {
  int count = 0;
  for (const Ref<User_equip> equip : worn) count += int(std::ranges::count(ids([&] { return listOf<int>(eids); }), equip->eid));
  return count;
}

const std::vector<Base_equip_suit::Tier>& Base_equip_suit::Tiers() const {
  return tiers([&] {
    std::vector<Tier> all;
    // Only the first underscore divides an entry, so underscores inside the JSON stay intact.
    // "2_{"hp":100}" gives 2 pieces and the text {"hp":100}. An entry with no underscore is
    // dropped.
    for (const std::string& tier : split(property, '|'))
      if (const size_t at = tier.find('_'); at != std::string::npos) {
        Tier& made = all.emplace_back(Tier{as<int>(tier.substr(0, at)), Json::parse(tier.substr(at + 1)), Property()});
        made.stats.InitValueFromJson(made.text);
      }
    return all;
  });
}

// Without _ues the lines carry no colour tags. With it, a tier gets colorOpen once enough pieces
// are worn: with 3 pieces, a tier for 2 is open and a tier for 4 is closed.
std::string Base_equip_suit::SuitInfo(const List<User_equip>* _ues, std::string_view colorOpen, std::string_view colorClose) const {
  std::string lines;
  Property stats;  // keeps the earlier tiers' stats
  for (const Tier& tier : Tiers()) {
    stats.InitValueFromJson(tier.text);
    std::string line = say("Equipment/setLine", name, tier.pieces);
    for (const std::string& stat : stats.ToStringArray(" +", false)) line += stat + " ";
    lines += _ues ? format("<color={0}>{1}</color>\n", Count(*_ues) >= tier.pieces ? colorOpen : colorClose, line) : line + "\n";
  }
  return lines;
}

// The column may hold the word NULL instead of JSON; that and an empty text both give a document
// without fields.
Json Base_equip_master::propertyData() const {
  return property.empty() || property == "NULL" ? Json(std::initializer_list<Json::Field>{}) : Json::parse(property);
}

Ref<Base_equip> Base_equipChip::BaseEquip() const { return EquipPort::ListBaseEquip.find(eid); }
