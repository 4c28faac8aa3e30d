/*
 * Checks conditions that ask for a number of heroes or troops of some level, and words them for
 * display. heroCountOf turns a condition into the count that the player has and the count needed;
 * IsComplete compares the two and Get_Info prints them. The list forms apply these to each entry.
 */
#include "data/missions/Port_MissionTypeInfo.h"

#include <algorithm>
#include <optional>

#include "data/heroes/PetPort.h"
#include "data/towers/Port_TowerBuild.h"
#include "engine/core/answer.h"
#include "framework/PortLine.h"

DESCRIBE("zelq.ui.port.mission.Port_MissionTypeInfo", Port_MissionTypeInfo, void);
PORT(Port_MissionTypeInfo);

namespace {
struct HeroCount {
  std::string pattern;
  int have, num, lv;
};

// Empty if the condition has no mType, its kind isn't one of the three below, or that kind has no
// row. IsComplete then counts it as met, and Get_Info gives no text.
std::optional<HeroCount> heroCountOf(const Json& condition) {
  using Info = Port_MissionTypeInfo;
  // Pairs of the condition's kind and the card type to count: kind 17 counts heroes, 21 troops, 23
  // both.
  static constexpr std::pair<int, int> cardTypeOfKind[] = {{17, Info::hero}, {21, Info::troop}, {23, Info::heroOrTroop}};
  const Ref<Base_mission_typeinfo> row = condition.has("mType") ? Info::GetBaseByID(as<int>(condition["mType"])) : nullptr;
  // A condition without a level accepts level 1 and up; one without num needs a single card.
  const int lv = as<int>(condition["lv"], 1);
  for (const auto& [kind, cardType] : cardTypeOfKind)
    if (row && row->c_id == kind) return HeroCount{row->info, Info::HasHeroNum(cardType, lv), as<int>(condition["num"], 1), lv};
  return {};
}
}  // namespace

Ref<Base_mission_typeinfo> Port_MissionTypeInfo::GetBaseByID(int cid) {
  return ListBase.first([cid](const Base_mission_typeinfo& row) { return row.c_id == cid; });
}

int Port_MissionTypeInfo::HasHeroNum(int card_type, int lv) {
  int count = 0;
  for (const Ref<User_pet> pet : port<PetPort>()->GetAllUserPet()) {
    // A pet without a base row gets type 0, which is no CardType, so it isn't counted as a hero or
    // a troop.
    const int type = pet->BasePet() ? pet->BasePet()->card_type : 0;
    // heroOrTroop is no type that a card is matched against directly; it stands for either of the
    // two.
    const bool counts = card_type == heroOrTroop ? type == hero || type == troop : type == card_type;
    if (counts && pet->lv >= lv) ++count;
  }
  return count;
}

bool Port_MissionTypeInfo::IsComplete(const Json& condition) {
  const std::optional<HeroCount> count = heroCountOf(condition);
  return !count || count->have >= count->num;
}

bool Port_MissionTypeInfo::IsCompleteAll_Json(const Json& conditions) {
  // In a list all conditions must be met, so an empty list is met.
  return conditions.isArray() ? std::ranges::all_of(conditions.items(), IsComplete) : IsComplete(conditions);
}

std::string Port_MissionTypeInfo::Get_Info(const Json& condition) {
  const std::optional<HeroCount> count = heroCountOf(condition);
  if (!count) return "";
  // The row's pattern is filled first, {0} with the count and {1} with the level, and then put
  // into the coloured frame. The count shown stops at the goal: 5 of 3 gives a green (3/3), 2 of 3
  // a red (2/3).
  return format("<color={0}>{1}({2}/{3})</color>", count->have < count->num ? "red" : "green",
                format(count->pattern, count->num, count->lv), std::min(count->have, count->num), count->num);
}

std::string Port_MissionTypeInfo::GetInfo_JD(const Json& conditions, std::string_view line) {
  if (!conditions.isArray()) return Get_Info(conditions);
  std::vector<std::string> texts;
  // A condition without text still adds an empty entry, so its separator appears in the result.
  for (const Json& condition : conditions.items()) texts.push_back(Get_Info(condition));
  return join(texts, line);
}

static const Answer answersConditions{missionsComplete, Port_MissionTypeInfo::IsCompleteAll_Str};
