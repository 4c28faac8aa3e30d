/*
 * Adds up a fighter's stats from separate parts and turns them into fight power. A table of rules
 * says how a part is calculated, for whose heroes, and which changes make its stored value stale.
 * Get() follows that table, Property() combines the parts, and FightPower() adds skill levels to
 * the result. Parts and powers are stored in the hero, line-up totals in static memos, so after a
 * change forget() has to run before the totals are dropped and read again.
 */
#include "data/heroes/HeroStats.h"

#include <algorithm>

#include "data/GameConfig.h"
#include "data/equipment/EquipPort.h"
#include "data/heroes/PetPort.h"
#include "data/heroes/growth.h"
#include "data/items/DressPort.h"
#include "data/mounts/User_animal.h"
#include "data/player/UserPort.h"
#include "framework/DataPort.h"

static Stats rates(Stats stats) {
  stats._isUpRate = true;
  return stats;
}

// Calls take() for each training node that the hero has activated, and returns their number.
template <class Take> static int eachFostered(const User_pet& hero, Take take) {
  const std::vector<int> ids = listOf<int>(hero.bringup_activation);
  for (const int id : ids)
    if (const Ref<Base_pet_bringup> node = HeroTables::ListBasePetBringUp.find(id)) take(*node);
  // Counts the ids in the list, including those without a table row, for which take() isn't
  // called.
  return int(ids.size());
}
// Decides where the nodes' fullStats() go: into BringupProperty if ispercent is 1, otherwise into
// BringupPercentProperty. fostering() and fosteringRates() ask the same question, so the bonus
// never counts in both.
static bool fullIsFlat() {  // the first node decides for all
  const Ref<Base_pet_bringup> first = HeroTables::ListBasePetBringUp.find(1);
  return first && first->ispercent == 1;
}

// The rules for calculating the parts. They live outside the header and reach the private side of
// HeroStats as a friend. The functions below have the signature of Own, so that the table can
// point to them.
struct PartRules {
  using enum HeroStats::Part;
  using enum HeroStats::Change;
  using Own = Stats (*)(const User_pet& hero);
  struct Rule {
    HeroStats::Part part;
    // Change bits that clear the stored value in forget(). With 0, a value given by Set() stays
    // through every change.
    unsigned droppedBy;
    Own own = nullptr;                                                      // calculates the part for the player's heroes; null: zeros
    // The two EachTime kinds are calculated at every call and never stored by Get(), so they can't
    // become stale when their source changes. The forAll kinds are calculated for other players'
    // heroes too.
    enum { forOwn, forAll, forOwnEachTime, forAllEachTime } when = forOwn;  // forOwn: other players' heroes get it by Set()
    // The kind of growth the part belongs to. While countsInStats() refuses it, Get() returns
    // zeros, even if a value is stored.
    Growth way = Growth::always;
  };
  static const Rule rules[partCount];

  static Stats level(const User_pet& hero) {
    const Base_Property& row = *hero.base_Property();
    // The table's growth applies to each level after the first: level 1 adds nothing, level 11
    // adds ten times the row, scaled by the stars. An Idol gains only physical attack, without the
    // star factor.
    if (hero.dataType != User_pet::DataType::Idol) return rates(Stats(row, true)) * (float(hero.lv - 1) * starFactor(hero));
    Stats stats;
    stats.pAtk = row.AttackUp * float(hero.lv - 1);
    return stats;
  }
  static Stats equipment(const User_pet& hero) {
    Stats sum;
    for (const Ref<User_equip> equip : hero.Equips()) sum = sum + equip->Property();
    return sum;
  }
  static Stats dressRates(const User_pet&) {
    // The first equipped dress that has a property decides, and the search ends there. Only the
    // entries marked "%" are wanted here, since DressProperty is a part of its own.
    for (const Ref<User_dress> dress : port<DressPort>()->GetUserDresses())
      if (dress->isequip && !dress->BaseDress()->property.empty())
        return Stats(dress->BaseDress()->property, {.keySub = "%", .isUpRate = true});
    return {};
  }
  static Stats fostering(const User_pet& hero) {
    const Ref<Base_Property> row = hero.base_Property();
    Stats sum;
    const int activated = eachFostered(hero, [&](const Base_pet_bringup& node) { sum = sum + node.baseStats(row->heroType); });
    int nodes = 0;
    if (!hero.bringup_attributes.empty())
      HeroTables::ListBasePetBringUp.each([&](const Base_pet_bringup& node) { nodes += node.quality == row->quality; });
    // The extra attributes count only while the training is incomplete. With 12 nodes of the
    // hero's quality and 5 activated they are added; with all 12 activated they are left out. The
    // nodes are counted only if there are attributes, which saves a walk through the table.
    if (nodes != activated && !hero.bringup_attributes.empty()) sum = sum + Stats(hero.bringup_attributes, {.herotype = row->heroType});
    if (fullIsFlat()) eachFostered(hero, [&](const Base_pet_bringup& node) { sum = sum + node.fullStats(row->heroType); });
    return sum;
  }
  static Stats fosteringRates(const User_pet& hero) {
    Stats sum;
    if (!fullIsFlat())
      eachFostered(hero, [&](const Base_pet_bringup& node) { sum = sum + node.fullStats(hero.base_Property()->heroType); });
    return sum;
  }
  static Stats fightLevel(const User_pet&) {
    const Ref<User> user = port<UserPort>()->GetUser();
    // The award depends on the player's fight level alone, so it is the same for each hero. Which
    // heroes receive it is decided in Get() and Property().
    const Ref<Base_power_award> row =
        HeroTables::ListBasePowerAward.first([&](const Base_power_award& row) { return row.lv == user->fightlv; });
    return row ? Stats(row->award) : Stats();
  }
  static Stats siegeCar(const User_pet& hero) {
    Stats stats;
    stats.hp = siegeCarHp(hero.pid, hero.lv);
    return stats;
  }
  static Stats idol(const User_pet& hero) {
    Stats stats;
    (hero.base_Property()->heroType == 2 ? stats.mAtk : stats.pAtk) = rideAttack(hero.lv);
    stats.hit = 1000;
    return stats;
  }
};

// Get() uses the part as an index into this table, so the rows must stay in the order of the enum
// Part. A new part needs its row at the same place in both. The rows with rates({}) give neutral
// rates until Set() stores real ones.
const PartRules::Rule PartRules::rules[partCount] = {
    {Baseproperty, onHero, [](const User_pet& hero) { return Stats(*hero.base_Property(), false); }, Rule::forAll},
    {LvProperty, onHero, level, Rule::forAll},
    {EquipProperty, onEquip, equipment, Rule::forOwnEachTime},
    {SkillProperty, onAny},
    {SciencePersonPropertyMul, onScience, [](const User_pet& hero) { return rates(sciencePersonBonus(*hero.base_Property(), 1)); },
     Rule::forOwnEachTime},
    {DressPerProperty, 0, dressRates, Rule::forOwnEachTime},
    {RideProperty, onRide,
     [](const User_pet&) { return countsInStats(Growth::beasts) ? ridesBonus() + User_animal::PerminentProperty() : ridesBonus(); }},
    {TitleProperty, onTitle, [](const User_pet&) { return titlesBonus(); }},
    {BringupProperty, onAny, fostering, Rule::forAll},
    {FightLvProperty, onAny, fightLevel},
    {EquipPropertySuit, onEquip, [](const User_pet& hero) { return EquipPort::SuitProperty(hero.Equips()); }, Rule::forAll},
    {DressProperty, onAny, [](const User_pet&) { return User_dress::PerminentProperty(); }, Rule::forOwnEachTime},
    {SciencePersonProperty, onScience, [](const User_pet& hero) { return rates(sciencePersonBonus(*hero.base_Property(), 0)); },
     Rule::forOwnEachTime},
    {HeroBookProperty, onAny, [](const User_pet&) { return bookBonus(false); }, Rule::forOwn, Growth::book},
    {SkillPassiveProperty, onAny, [](const User_pet&) { return rates({}); }, Rule::forAll},
    {BringupPercentProperty, onAny, fosteringRates, Rule::forAll},
    {PctHeroBookProperty, onAny, [](const User_pet&) { return bookBonus(true); }, Rule::forOwn, Growth::book},
    {MaidProperty, onMaid, [](const User_pet& hero) { return maidsBonus(hero.IsRole()); }},
    {BuildingProperty, 0, siegeCar, Rule::forAllEachTime},
    {SkillPercentProperty, onAny, [](const User_pet&) { return rates({}); }, Rule::forAll},
    {ArtifactProperty, onArtifact, [](const User_pet& hero) { return artifactsBonus(hero.IsRole()); }, Rule::forOwnEachTime,
     Growth::artifacts},
    {ArtifactUpgradeProperty, onArtifact, [](const User_pet& hero) { return artifactUpgradeBonus(hero.IsRole()); }, Rule::forOwn,
     Growth::artifacts},
    {ArtifactDiskProperty, onArtifact, [](const User_pet& hero) { return artifactDiskBonus(hero.IsRole()); }, Rule::forOwn,
     Growth::artifacts},
    {EquipMasterProperty, onEquip,
     [](const User_pet& hero) { return hero.IsRole() ? Port_EquipMaster::GetProperty(hero.Equips(), hero.lv) : Stats(); }, Rule::forAll,
     Growth::mastery},
    {RideV3Property, 0, idol, Rule::forAllEachTime},
};

const User_pet& HeroStats::me() const { return static_cast<const User_pet&>(*this); }

Stats HeroStats::Get(Part part) const {
  const PartRules::Rule& rule = PartRules::rules[part];
  const Memo<Stats>& memo = parts[part];
  if (!countsInStats(rule.way)) return {};
  // A hero of level 0 isn't summoned yet and gets nothing from equipment.
  if (part == EquipProperty && me().lv == 0) return {};
  // Has to come before the ownership test below, which would hand out the stored value for other
  // players' units instead of calculating it.
  if (rule.when == rule.forAllEachTime) return rule.own(me());
  // Another player's hero can't be calculated from this player's data, so it gets what Set()
  // stored. The same goes for parts without a function.
  if (!rule.own || (rule.when != rule.forAll && !me().IsPlayer())) return memo.last();
  if (rule.when == rule.forOwnEachTime) return rule.own(me());
  // Not stored, because the hero may still join a line-up.
  if (part == FightLvProperty && !memo && (me().IsRole() || !me().IsFormation())) return {};
  return memo([&] { return rule.own(me()); });
}

void HeroStats::Set(Part part, Stats stats) {
  // These two parts are rates in the rule table as well, so a value from outside gets the same
  // mark.
  if (part == SciencePersonProperty || part == SciencePersonPropertyMul) stats._isUpRate = true;
  // Replaces the part only. A fight power that is already stored stays as it is, so set the parts
  // before asking for the power, or call forget() with onAny afterwards. A part that is calculated
  // each time for this hero ignores the value.
  parts[part].set(std::move(stats));
}

Stats HeroStats::coed(Stats stats) const {
  stats.SetRobotCoe(me().coe);
  return stats;
}

Stats HeroStats::Property() const {
  // A total given from outside replaces the whole calculation. forget() doesn't clear it, so later
  // changes to the parts don't show in it.
  if (total) return total.last();
  if (!me().base_Property()) return {};  // this version doesn't have the hero's row
  // A siege car has a single source of stats: its row at level 0, and the hit points for its level
  // after that. Neither the other parts nor coe apply.
  if (me().dataType == User_pet::DataType::SiegeCar) return Get(me().lv == 0 ? Baseproperty : BuildingProperty);
  Stats sum = Get(Baseproperty);
  // The level part is multiplied by lv - 1, which would be -1 at level 0 and take growth away.
  if (me().lv > 0) sum = sum + Get(LvProperty);
  // The order matters: these rates raise the row, level, equipment and skill parts only. The parts
  // added below, such as rides and titles, come after this multiplication and aren't raised by it.
  sum = (sum + (Get(EquipProperty) + Get(SkillProperty))) * rates(Get(SciencePersonPropertyMul) + Get(DressPerProperty));
  // The role is left out of the fight level bonus here as well as in Get(), because Get() would
  // still return a value that Set() stored.
  for (const Part part :
       {RideProperty, TitleProperty, BringupProperty, FightLvProperty, EquipPropertySuit, DressProperty, SciencePersonProperty,
        HeroBookProperty, EquipMasterProperty, ArtifactProperty, ArtifactUpgradeProperty, ArtifactDiskProperty})
    if (part != FightLvProperty || !me().IsRole()) sum = sum + Get(part);
  // Bonds are calculated from the player's own data, so other players' heroes go without. They are
  // added before the last multiplication and are raised by its rates too.
  if (me().IsPlayer() && me().BasePet() && countsInStats(Growth::bonds)) sum = sum + bondsBonus(me());
  return coed(sum * rates(Get(SkillPassiveProperty) + Get(BringupPercentProperty) + Get(PctHeroBookProperty)));
}

Stats HeroStats::PropertyNoFightLv() const {
  if (!me().base_Property()) return {};
  // Differs from Property() in more than the fight level: passive skill and science rates are
  // applied together, and only to the row, level and skill parts. Equipment is added afterwards
  // without rates, and for the role only. A total given from outside isn't used.
  Stats sum = (Get(Baseproperty) + Get(LvProperty) + Get(SkillProperty)) * rates(Get(SkillPassiveProperty) + Get(SciencePersonPropertyMul));
  for (const Part part :
       {EquipProperty, EquipPropertySuit, RideProperty, TitleProperty, DressProperty, MaidProperty, SciencePersonProperty})
    if (part != EquipProperty || me().IsRole()) sum = sum + Get(part);
  return coed(std::move(sum));
}

// --- fight power

int HeroStats::FightPower() const {
  // Skill levels count beside the stats. With the default weight of 9, a type 1 skill of level 3
  // adds 27, a type 4 skill adds nothing, and a weapon skill of level 2 adds 18, so 45 goes on top
  // of the stats' power. The result is kept until forget() runs with onAny.
  return fightPower([&] {
    const float weight = Port_GameConfig::GetFloatValue("propertyCoefficient3", 9);
    float sum = 0;
    for (const Ref<User_skill> skill : me().Skills())
      if (const int type = skill->Type(); type == 1 || type == 2 || type == 3 || type == 5) sum += weight * float(skill->lv);
    if (const Ref<User_equip> held = me().weapon()) sum += weight * float(held->skillLv);
    return toInt(sum + Property().FightPower());
  });
}

int HeroStats::FightPowerAtFightLv() const {
  return fightLvPower([&] {
    // What remains after the multiplication by zero are the row's other stats. Their power is
    // subtracted below, so only what was added to them counts. Without a row there is nothing to
    // subtract.
    const Stats ofRow = me().base_Property() ? Stats(*me().base_Property(), false) * 0.f : Stats();  // clears only the eight main stats
    return toInt(PropertyNoFightLv().FightPower()) - toInt(ofRow.FightPower());
  });
}

// Total power of the player's line-ups, kept until a hero or a line-up changes.
static Memo<int> userPower, ladderPower, dartPower, boarPower, towerPower;
// These totals belong to no hero, so forget() can't clear them. All five have to be listed here,
// and a new total must be added, or it would keep its old number.
static const AtReentry forgetPowers{[] { userPower.drop(), ladderPower.drop(), dartPower.drop(), boarPower.drop(), towerPower.drop(); }};

static int powerOf(const List<User_pet>& heroes) {
  int sum = 0;
  for (const Ref<User_pet> hero : heroes) sum += hero->FightPower();
  return sum;
}
static int powerOf(FormationType lineup) { return powerOf(port<PetPort>()->GetUserPetsInPosition(lineup)); }

int HeroStats::UserFightPower() {
  // Only this total includes the heroes from GetUserPetsForAID() on top of the line-up.
  return userPower([] { return powerOf(FormationType::NORMAL) + powerOf(port<PetPort>()->GetUserPetsForAID(FormationType::NORMAL)); });
}
int HeroStats::UserLadderPower() {
  return ladderPower([] { return powerOf(FormationType::LADDER); });
}
int HeroStats::UserDartPower() {
  return dartPower([] { return powerOf(FormationType::DART); });
}
int HeroStats::UserFightPowerTower() {
  return towerPower([] { return powerOf(FormationType::TOWER); });
}
int HeroStats::UserFightPowerBoar() {
  return boarPower([] {
    List<User_pet> heroes;
    // Only places below 4 count, so a hero in the line-up with positionPig 4 or more adds no
    // power.
    for (const Ref<User_pet> hero : port<PetPort>()->GetUserPetsInPosition(FormationType::PIG))
      if (hero->positionPig < 4) heroes.add(hero);
    return powerOf(heroes);
  });
}
// A hero's forget() doesn't reach the totals. Whoever changes a hero or a line-up has to drop the
// matching total too.
void HeroStats::UpdateUserFightPower() { userPower.drop(); }
void HeroStats::UpdateLadderFightPower() { ladderPower.drop(); }
void HeroStats::UpdateDartFightPower() {
  // The boar total has no update function of its own and is dropped together with this one.
  dartPower.drop();
  boarPower.drop();
}
void HeroStats::UpdateTowerFightPower() { towerPower.drop(); }

void HeroStats::forget(unsigned changes) {
  // Equipment is reported as onEquip + onAny = 2 + 128 = 130. That clears EquipProperty (2) and
  // SkillProperty (128), but keeps Baseproperty (1).
  for (const PartRules::Rule& rule : PartRules::rules)
    if (rule.droppedBy & changes) parts[rule.part].drop();
  // Both powers depend on many parts, so they hang on onAny. A caller that passes onEquip alone
  // would leave the old power in place.
  if (changes & onAny) {
    fightPower.drop();
    fightLvPower.drop();
  }
  // Stats set for a fight end with any change, and FightProperty() falls back to Property().
  fight.drop();
}

// --- to find wrong numbers

std::string HeroStats::printed(bool power) const {
  static constexpr struct {
    Part part;
    const char* caption;
  } captions[] = {{Baseproperty, "基础属性 Baseproperty"},
                  {SkillPercentProperty, "技能百分比属性 SkillPercentProperty"},
                  {LvProperty, "等级属性 LvProperty"},
                  {EquipProperty, "装备属性 EquipProperty"},
                  {SkillProperty, "技能属性 SkillProperty"},
                  {DressProperty, "时装属性 DressProperty"},
                  {RideProperty, "坐骑属性 RideProperty"},
                  {TitleProperty, "称号属性 TitleProperty"},
                  {MaidProperty, "侍女属性 MaidProperty"},
                  {EquipMasterProperty, "装备大师属性 EquipMasterProperty"},
                  {SkillPassiveProperty, "被动技能属性 SkillPassiveProperty"},
                  {FightLvProperty, "战力等级属性 FightLvProperty"},
                  {SciencePersonProperty, "个人科技属性 SciencePersonProperty"},
                  {SciencePersonPropertyMul, "个人科技百分比属性 SciencePersonPropertyMul"},
                  {ArtifactProperty, "神器属性 ArtifactProperty"}};
  std::string all;
  // Parts without a caption, such as BringupProperty, aren't printed, and rates are applied only
  // in the total. The printed parts therefore don't have to add up to it.
  for (const auto& [part, caption] : captions) {
    const Stats stats = Get(part);
    all += format("{0}:\n{1}\n", caption, power ? text(stats.FightPower()) : stats.Print(false));
  }
  return all;
}
std::string HeroStats::PrintData() const {
  return format("petID:{0}\nUid={1}\n{2}总属性 totalProperty:{3}\n", me().pid, me().uid, printed(false), Property().Print(false));
}
std::string HeroStats::PrintFightPower() const { return printed(true) + "总属性 TotalFightPower" + text(FightPower()); }
