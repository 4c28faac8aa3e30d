/*
 * Measures the player's power in an area, looks up the usual value for the level, and grades the
 * one against the other. GetPower() gathers from heroes, equipment, mounts and maids,
 * GetRecommendGradePower() reads a table row, and ratio() and GetGrade() turn the two into a
 * grade. Areas have their own units, such as stars, levels or fight power, so a value means
 * something only beside the usual one for the same area. WayToView() stands apart: it maps the
 * target named in a guide node to a page, after mayGo() has agreed.
 */
#include "features/bag/guide/Port_guideStrengthen.h"

#include <algorithm>
#include <cmath>

#include "data/heroes/PetPort.h"
#include "data/heroes/growth.h"
#include "data/mounts/User_ride.h"
#include "data/player/UserPort.h"
#include "data/stages/Port_copy.h"
#include "data/stages/selection.h"
#include "engine/core/enumName.h"
#include "features/bag/sources/GetWayPortV2.h"
#include "framework/PortLine.h"
#include "services/Language.h"
#include "ui/blocks/needs.h"
#include "ui/views/openings.h"
#include "ui/views/shell.h"

namespace bag {

// These names are data, too: GetRecommendGradePower() uses them as column names of the grade
// table, so a renamed value would no longer find its column.
DESCRIBE_ENUM("GuideStrengthenType", GuideStrengthenType, strengthen, roleStarUpgrade, equipStrengthen, equipRefine, roleSkill,
              heroLevelUpgrade, heroRune, heroStarUpgrade, heroSkill, roleGem, heroGem, ride, maid);
DESCRIBE("zelq.ui.port.guidestrengthen.Port_guideStrengthen", Port_guideStrengthen, void);
PORT(Port_guideStrengthen);

// --- power by area

template <class T, class Of> static int sumOver(const List<T>& all, Of of) {
  int sum = 0;
  for (const Ref<T> one : all) sum += of(*one);
  return sum;
}

// Adds up the stats first, so that the caller turns them into fight power, and cuts off the
// fraction, once for the total.
template <class T, class Of> static Property statsOver(const List<T>& all, Of of) {
  Property sum;
  for (const Ref<T> one : all) sum = sum + of(*one);
  return sum;
}

static int starsOf(const User_pet& hero) { return hero.BGrow()->grow + 1; }
static int skillLevelsOf(const User_pet& hero) {
  return sumOver(hero.Skills(), [](const User_skill& skill) { return skill.lv; });
}
static Property statsOnceHatched(const User_ride& mount) { return mount.IsHatching() ? Property() : Property(mount.Property()); }

float Port_guideStrengthen::GetPower(GuideStrengthenType type) {
  const Ref<User_pet> role = port<UserPort>()->Role();
  const List<User_pet> heroes = port<PetPort>()->GetAllHeroPet();
  // At least 1, as the averages below divide by it.
  const int count = std::max(1, int(heroes.size()));
  const auto ofEquipment = [&](auto part) { return std::trunc(statsOver(role->Equips(), part).FightPowerNonPerson()); };
  switch (type) {
    using enum GuideStrengthenType;
    case strengthen:
      return float(
          sumOver(port<PetPort>()->GetUserPetsInPosition(FormationType::NORMAL), [](const User_pet& hero) { return hero.FightPower(); }));
    case roleStarUpgrade: return float(starsOf(*role));
    case equipStrengthen: return ofEquipment([](const User_equip& piece) -> Property { return piece.BaseProperty(); });
    // All of a piece's stats without those from its gems, which count under roleGem.
    case equipRefine: return ofEquipment([](const User_equip& piece) -> Property { return piece.Property() - piece.GemProperty(); });
    case roleGem: return ofEquipment([](const User_equip& piece) -> Property { return piece.GemProperty(); });
    // Three levels don't count: skills at 2, 2 and 1 give 5 - 3 = 2.
    case roleSkill: return float(skillLevelsOf(*role) - 3);
    case heroLevelUpgrade: return float(sumOver(heroes, [](const User_pet& hero) { return hero.lv; })) / float(count);
    case heroStarUpgrade: return float(sumOver(heroes, starsOf));
    // Divides as integers, unlike heroLevelUpgrade: 7 skill levels over 2 heroes give 3, while 7
    // hero levels give 3.5.
    case heroSkill: return float(sumOver(heroes, skillLevelsOf) / count);
    case ride: return std::trunc(statsOver(playerRides(), statsOnceHatched).FightPower());
    // Each part is cut to a whole number first: 100.7 and 50.9 give 100 + 2 * 50 = 200.
    case maid: return std::trunc(maidsBonus(true).FightPower()) + 2 * std::trunc(maidsBonus(false).FightPower());
    // heroRune and heroGem end here, so their ratio and grade are 0.
    default: return 0;
  }
}

float Port_guideStrengthen::GetRecommendGradePower(GuideStrengthenType type, int lv) {
  const Ref<Base_guide_grade> row = ListBaseGuideGrade.first([&](const Base_guide_grade& row) { return row.lv == lv; });
  // A level needs a row of its own; the nearest one isn't used. The 0 makes ratio() return 0,
  // which leads to grade 0.
  if (!row) return 0;
  if (type == GuideStrengthenType::strengthen) return float(row->strengthen);
  // Writes the row out as a document to pick the column by the area's name. That column holds a
  // document itself, with the value under data.
  const float each = as<float>(columnDocument(writeAll(*Described<Base_guide_grade>::type, row.get())[enumName(type)].text())["data"]);
  // GetPower() sums the stars of all heroes, so the value per hero is multiplied by their number:
  // 4 stars and 10 heroes give 40.
  return type == GuideStrengthenType::heroStarUpgrade ? each * float(port<PetPort>()->GetAllHeroPet().size()) : each;
}

float Port_guideStrengthen::ratio(float power, float recommended) {
  // 2 of 3 gives 0.67. A recommended value of 0 gives 0 instead of a division by zero.
  return recommended > 0 ? float(std::round(double(power / recommended) * 100) / 100) : 0;
}

int Port_guideStrengthen::GetGrade(GuideStrengthenType type, float power, float recommonedPower) {
  constexpr float steps[] = {.6f, .8f, .95f, 1.1f};
  // Counts the steps that the ratio has reached. Since it is rounded first, 0.796 becomes 0.8 and
  // gives 2, while 0.79 gives 1. From 1.1 on the count is 4, which only the whole line-up keeps.
  const int grade = int(std::ranges::upper_bound(steps, ratio(power, recommonedPower)) - steps);
  return type == GuideStrengthenType::strengthen ? grade : std::min(grade, 3);
}

// --- jumps to where the player can improve

static void toStages(int kind) {
  const Ref<User_copy> last = port<Port_copy>()->getLastCopy(kind, false);
  OpenUI("", {.data = last ? Any(make<Vo_CopySelect>(last->chapter, kind, nullptr)) : Any()});
}

static void toGuild(const char* view) { OpenUI("GuildTownUI", {.data = make<GuildJumpVo>(view)}); }

bool Port_guideStrengthen::mayGo(const Base_guide_node& node, bool tell) {
  // Two kinds of target have conditions: copyElite needs its function open, and names starting
  // with guild need membership. All others pass.
  if (node.wayTo == "copyElite") return OpenFunc::IsOpen(BtnFuncCellType::j精英副本) || unmet(tell, "Guide/eliteClosed");
  return !node.wayTo.starts_with("guild") || loadedPlayer()->gid > 0 || unmet(tell, "Guild/inNone");
}

void Port_guideStrengthen::WayToView(const Base_guide_node& node) {
  if (!mayGo(node, true)) return;
  static const std::map<std::string_view, const char*> views{{"heroLevelUpgrade", "HeroPet"},
                                                             {"heroRune", "HeroPet"},
                                                             {"heroStarUpgrade", "HeroPet"},
                                                             {"heroSkill", "HeroPet"},
                                                             {"heroGod", "HeroPet"},
                                                             {"heroGem", "HeroPet"},
                                                             {"ride", "RideDressUpV2"},
                                                             {"maid", "MaidLive2D"},
                                                             {"charge", "VIP"},
                                                             {"ladder", "Ladder"},
                                                             {"gold", "GoldPointing"},
                                                             {"buyAction", "TipBuyAction"},
                                                             {"flower", "Social"},
                                                             {"forge", "Forge"},
                                                             {"copyGem", "DigGems"}};
  static const std::map<std::string_view, void (*)()> jumps{
      {"equipStrengthen", [] { OpenUI("EquipSystem", {.data = "leader"}); }},
      {"equipRefine", [] { OpenUI("EquipSystem", {.data = "leader"}); }},
      {"roleGem", [] { OpenUI("EquipsStone", {.data = "leader"}); }},
      {"roleStarUpgrade", [] { OpenUI("HeroUpgradeMainRole", {.data = MainRoleOpenVo::GetOpenList({MainRoleOpenType::PROPERTY})}); }},
      {"roleSkill", [] { OpenUI("HeroUpgradeMainRole", {.data = MainRoleOpenVo::GetOpenList({MainRoleOpenType::SKILL})}); }},
      {"missionGrow", [] { OpenUI("Mission", {.data = "mission"}); }},
      {"missionDaily", [] { OpenUI("Mission", {.data = "missionDaily"}); }},
      {"copyNormal", [] { toStages(1); }},
      {"copyElite", [] { toStages(Base_copy::TYPE_ELITE); }},
      {"guildGuess", [] { toGuild("GameGuess"); }},
      {"guildManito", [] { toGuild("Manito"); }},
      {"ShopLadder", [] { GetWayPortV2::ToSys(GetWayToVo(GoToType::LadderShop)); }},
      {"copyGulf", [] { GetWayPortV2::ToSys(GetWayToVo(GoToType::Gulf)); }},
      {"shopNormal", [] { OpenUI("ExchangeTab", {.data = make<ExchangeOpenVO>("silver", true)}); }}};
  // No key is in both tables, so at most one of these lines acts. A target in neither does
  // nothing.
  if (const auto view = views.find(node.wayTo); view != views.end()) OpenUI(view->second);
  if (const auto jump = jumps.find(node.wayTo); jump != jumps.end()) jump->second();
}

}  // namespace bag
