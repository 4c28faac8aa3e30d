/*
 * Works out a holy tower's stats, bonuses and screen lines from the table rows of the tower, its
 * star and its gems. The IP_ methods turn one source each into bonuses for a target, and
 * IPOut_AllProperty adds them up. Property starts from the tower's own columns and adds gems,
 * stars and what the other placed towers give. The UI_ methods go another way: they add up the
 * rows' entries by stat name for display. A missing row counts as no bonus.
 */
#include "data/towers/User_wartower.h"

#include <algorithm>

#include "data/equipment/Port_gem.h"

DESCRIBE("User_wartower", User_wartower, void, id, uid, tid, lv, card, star, pos, gem, pro);

Question<List<User_wartower>()> playerTowers;

// Takes a copy, so setting the flag doesn't touch the caller's stats.
static Stats asRates(Stats stats) {
  stats._isUpRate = true;
  return stats;
}

// Null for a tower without stars or without a table row, so callers must check it or pass it to
// given().
Ref<Base_wartower_star> User_wartower::BaseStar() const {
  return star >= 1 && BaseData() ? Base_wartower_star::of(star, BaseData()->starGroups) : nullptr;
}

std::vector<std::string> User_wartower::GemData() const {
  std::vector<std::string> holes = split(gem);
  // Fills missing holes with "0" (closed) and cuts surplus ones, so callers can rely on six
  // entries.
  holes.resize(6, "0");
  return holes;
}

std::map<int, Ref<User_gem>> User_wartower::Gems() const {
  std::map<int, Ref<User_gem>> gems;
  const std::vector<std::string> holes = GemData();
  // Ids 0 and 1 stand for closed and empty holes, so only higher ones become gems. Keys count from
  // 0: gems in the first and fourth hole get keys 0 and 3.
  for (size_t i = 0; i < holes.size(); ++i)
    if (const int gid = as<int>(holes[i]); gid > 1) gems[int(i)] = Port_gem::GetNewUserGem(gid, 1, uid);
  return gems;
}

// A gem whose id has no table row is left out here, so the sums below needn't check for null.
List<PropertyJson> User_wartower::gemRows() const {
  List<PropertyJson> rows;
  for (const auto& [hole, set] : Gems())
    if (const Ref<Base_gem> row = set->BaseGem()) rows.add(row);
  return rows;
}

// --- bonuses

Stats User_wartower::given(const Ref<PropertyJson>& row, Who who, bool isPer) const {
  if (!row) return {};
  return isPer ? row->GetPropertyPer(this, who) : row->GetProperty(this, who);
}

Stats User_wartower::IP_Baseproperty(Who who, bool isPer) const { return given(BaseData(), who, isPer); }
Stats User_wartower::IP_StarProperty(Who who, bool isPer) const { return given(BaseStar(), who, isPer); }

Stats User_wartower::IP_LvProperty(Who who, bool isPer) const {
  const Ref<Base_wartower> row = BaseData();
  if (!row) return {};
  // Level 1 is the base, so level 5 gets four times the growth. At level 0 the factor would be -1,
  // which is why Property rules that level out first.
  return asRates(isPer ? row->GetPropertyPerUp(this, who) : row->GetPropertyUp(this, who)) * float(lv - 1);
}

Stats User_wartower::IP_GemProperty(Who who, bool isPer) const {
  Stats sum;
  for (const Ref<PropertyJson> row : gemRows()) sum = sum + given(row, who, isPer);
  return sum;
}

Stats User_wartower::IPOut_AllProperty(Who who, bool isPer) const {
  return Stats() + IP_Baseproperty(who, isPer) + IP_LvProperty(who, isPer) + IP_GemProperty(who, isPer) + IP_StarProperty(who, isPer);
}

std::vector<BuffJsonOV> User_wartower::IP_GemBuffS(Who who) const {
  std::vector<BuffJsonOV> buffs;
  for (const Ref<PropertyJson> row : gemRows()) std::ranges::copy(row->GetBuff(this, who), std::back_inserter(buffs));
  return buffs;
}

List<User_skill_buff> User_wartower::IPOut_AllBuff(Who who) const {
  List<User_skill_buff> buffs;
  const auto add = [&](const std::vector<BuffJsonOV>& entries) {
    for (const BuffJsonOV& entry : entries) buffs.add(make<User_skill_buff>(1, entry.buffId));
  };
  if (BaseData()) add(BaseData()->GetBuff(this, who));
  add(IP_GemBuffS(who));
  if (BaseStar()) add(BaseStar()->GetBuff(this, who));
  return buffs;
}

// --- its own stats

Stats User_wartower::Baseproperty() const {
  const Ref<Base_wartower> row = BaseData();
  if (!row) return {};
  const Stats columns(*row, false);
  // The row can hold stats both in its columns and in its property entries, so both are added.
  return row->property.empty() ? columns : columns + IP_Baseproperty(nullptr, false);
}

Stats User_wartower::LvProperty() const {
  return BaseData() ? asRates(Stats(*BaseData(), true)) * float(lv - 1) + IP_LvProperty(nullptr, false) : Stats();
}

Stats User_wartower::Property() const {
  // A tower that isn't owned shows its base values only, without gems, stars or help from others.
  if (lv == 0 || !BaseData()) return Baseproperty();
  // The gems' percentages act on base and growth alone. Flat bonuses come afterwards and aren't
  // raised by them.
  Stats all = asRates(Baseproperty() + LvProperty()) * asRates(IP_GemProperty(nullptr, true));
  all = all + IP_GemProperty(nullptr) + IP_StarProperty(nullptr);
  // Asks the others for IPOut_AllProperty, not Property, which would ask this tower in turn
  // without end.
  for (const Ref<User_wartower> other : playerTowers())
    if (other->tid != tid && other->lv > 0 && other->pos > 0) all = all + other->IPOut_AllProperty(this);
  // Must stay last, or a bonus added later would bring the attack back.
  if (BaseData()->show_type == 0) all.pAtk = 0;
  return all;
}

// --- lines for the screens

static void addStatLines(std::vector<PropertyJsonOV>& lines, const std::vector<PropertyJsonOV>& entries, bool isTargetAll, int times = 1) {
  // Plain values come before percentages among the lines that one call adds. A stat that already
  // has a line is added to it, also across calls: 5 from the base and a growth of 2 at level 4
  // (times 3) make 11.
  for (const bool rates : {false, true})
    for (const PropertyJsonOV& entry : entries) {
      if (entry.isPer != rates || (!isTargetAll && entry.targetTo == 0)) continue;
      const auto line = std::ranges::find(lines, entry.strType, &PropertyJsonOV::strType);
      if (line == lines.end()) lines.emplace_back(entry.strType, entry.value * float(times));
      else line->value += entry.value * float(times);
    }
}

std::vector<PropertyJsonOV> User_wartower::UI_GetProperty(bool isTargetAll) const {
  std::vector<PropertyJsonOV> lines;
  const Ref<Base_wartower> row = BaseData();
  if (!row) return lines;
  addStatLines(lines, row->DicProperty(), isTargetAll);
  // Leaves before the growth, whose factor would be -1 at level 0.
  if (lv == 0) return lines;
  addStatLines(lines, row->DicPropertyUp(), isTargetAll, lv - 1);
  for (const Ref<PropertyJson> set : gemRows()) addStatLines(lines, set->DicProperty(), isTargetAll);
  if (BaseStar()) addStatLines(lines, BaseStar()->DicProperty(), isTargetAll);
  return lines;
}

std::vector<PropertyJsonOV> User_wartower::UI_GetPropertyStar(bool isTargetAll) const {
  std::vector<PropertyJsonOV> lines;
  if (lv != 0 && BaseStar()) addStatLines(lines, BaseStar()->DicProperty(), isTargetAll);
  return lines;
}
