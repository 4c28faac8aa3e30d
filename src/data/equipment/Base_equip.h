// Rows of the equipment tables.
#pragma once
#include "data/memo.h"
#include "data/stats/Property.h"
#include "data/table.h"

struct Base_skill;

struct Base_equip : Object {
  int id = 0, quality = 0, putLv = 0, maxlv = 0, evo_id = 0, career = 0, type = 0, star_type = 0, isBox = 0, grade = 0, exp = 0,
      evoType = 0, urlswf = 0, isshow = 0, same_eid = 0, need = 0, quality_solve = 0;
  std::string name, star, strength, showType, property, propertyUp, info, urlPic, compose, skillid, cost, cost_equip, disintegration, sell,
      price;
  const List<Base_skill>& ListSkillID() const;
  // The rows of experience are matched on the raw text of star and strength, not on these pairs.
  std::array<int, 2> getStarBigSort() const { return pair(star); }
  std::array<int, 2> getStarSmallSort() const { return pair(strength); }

  // Stats. Each text is parsed only once.
  const Property& BaseStats() const {
    return base([&] { return Property(property); });
  }
  // Reads the same column as BaseStats but with isEquip set, so it needs a memo of its own. With a
  // shared one, whichever method ran first would decide the result of both.
  const Property& BaseStatsAsEquip() const {
    return asEquip([&] { return Property(property, {.isEquip = true}); });
  }
  const Property& UpStats() const {
    return up([&] { return Property(propertyUp, {.isUpRate = true, .keepJson = true}); });
  }

 private:
  static std::array<int, 2> pair(const std::string& text);  // "3/2": {3, 2}
  // The public methods return references into these memos, so a reference must not outlive its
  // row. A text column changed after the first use would have no effect on them.
  Memo<List<Base_skill>> skills;
  Memo<Property> base, asEquip, up;
};

// One level of a strengthening track. A piece's own row is the one whose type equals the piece's
// star_type and whose star, strength and lv match as well.
struct Base_equip_exp : Object {
  int lv = 0, type = 0, exp = 0, exp2 = 0, gold = 0, addexp = 0;
  std::string star, strength, disintegration;
};

struct Base_equip_lv : Object {
  int id = 0, quality = 0, coin = 0, stone = 0, levelDown = 0, levelMax = 0, slot = 0, grow = 0;
  float coe = 0;
};

// Looked up by quality and rank. A piece's energy is compared with the exp of its present rank.
struct Base_equip_refine : Object {
  int id = 0, quality = 0, rank = 0, exp = 0, exp2 = 0, coin = 0;
  float prob = 0;
  std::string coe;
};

struct Base_equip_pgrow : Object {
  int ptype = 0, ratio = 0, minnum = 0, maxnum = 0, grow = 0;
};

struct Base_equip_evo : Object {
  int type = 0, lv = 0, maxlv = 0;
  std::string cost;
};

// Looked up by quality_solve and lv. The levels must start at 0 and have no gaps, because
// EquipPort takes the number of rows less one as the highest level.
struct Base_enchant : Object {
  int id = 0, quality_solve = 0, lv = 0, exp = 0, exp2 = 0;
  float attributes = 0;
};

// An equipment set, and the bonuses for wearing several of its pieces. property: "2_{"hp":100}|4_{"hp":300}"
struct Base_equip_suit : Object {
  int id = 0;
  std::string name, eids, property_skillbuff, property;
  // The JSON is kept beside the parsed stats because SuitInfo reads the tiers one after another
  // into a single Property.
  struct Tier {
    int pieces;
    Json text;
    Property stats;
  };
  std::vector<std::string> eidsArr() const { return split(eids); }
  bool HasEid(int eid) const;
  int Count(const List<struct User_equip>& worn) const;  // an id listed twice in the set counts twice
  const std::vector<Tier>& Tiers() const;
  std::string SuitInfo(const List<User_equip>* _ues, std::string_view colorOpen, std::string_view colorClose) const;

 private:
  // HasEid and Count share this memo and either may fill it, so both must parse eids in the same
  // way.
  Memo<std::vector<int>> ids;
  Memo<std::vector<Tier>> tiers;
};

// A leader's bonus once all worn pieces have reached a level.
struct Base_equip_master : Object {
  int id = 0, type = 0, career = 0, quality = 0, level = 0, minLevel = 0, maxLevel = 0, prevId = 0, phase = 0;
  // JSON text, or empty or NULL for no bonus; propertyData handles all three.
  std::string property;
  Json propertyData() const;
};

// The fragments of one piece, as an award shows them.
struct Base_equipChip : Object {
  // Only eid is set and id stays 0, which is enough for BaseEquip, as it searches by eid.
  explicit Base_equipChip(int eid = 0) : eid(eid) {}
  int id = 0, eid = 0;
  Ref<Base_equip> BaseEquip() const;
};

struct Base_embrave : Object {
  int id = 0, cost = 0;
  std::string buff;
};

struct Base_composite : Object {
  int id = 0, type = 0, need_q = 0, need_gold = 0, materialNum = 0, rate = 0;
  std::string generate_q, need_item, randprize;
  std::vector<std::string> generate_q_List() const { return split(generate_q); }
};
