// What a hero's stats are made of, when each part is worked out anew, and his fight power.
#include <algorithm>

#include "data/GameConfig.h"
#include "data/equipment/EquipPort.h"
#include "data/heroes/PetPort.h"
#include "data/heroes/growth.h"
#include "data/items/DressPort.h"
#include "data/mounts/User_animal.h"
#include "data/player/UserPort.h"
#include "framework/DataPort.h"

Question<Property()> ridesBonus, titlesBonus;
// mainRole is the hero's IsRole(), so leaders and other heroes can get different sums.
Question<Property(bool mainRole)> maidsBonus, artifactsBonus, artifactUpgradeBonus, artifactDiskBonus;
// addOrMul is 1 for SciencePersonPropertyMul and 0 for SciencePersonProperty. The asker marks both
// answers as rates.
Question<Property(const Base_Property& row, int addOrMul)> sciencePersonBonus;
Question<float(int pid, int lv)> siegeCarHp;
Question<float(int lv)> rideAttack;

// What a change can touch. onAny: every change.
enum Change : unsigned {
  // Each kind is one bit, so kinds can be joined with | and tested with &. A further kind needs a
  // new bit, and everything must grow with it.
  onHero = 1,
  onEquip = 2,
  onTitle = 4,
  onRide = 8,
  onMaid = 16,
  onScience = 32,
  onArtifact = 64,
  onAny = 128,
  everything = 255
};

// Works on its own copy, so the caller's stats keep their mark.
static Stats rates(Stats stats) { return stats._isUpRate = true, stats; }

// Fostered nodes, by the ids that the hero has activated.
template <class Take> static int eachFostered(const User_pet& hero, Take take) {
  // Returns how many ids the hero has, including ids without a row; fostering() compares this
  // number with the table.
  const std::vector<int> ids = listOf<int>(hero.bringup_activation);
  for (const int id : ids)
    if (const Ref<Base_pet_bringup> node = PetPort::ListBasePetBringUp.find(id)) take(*node);
  return int(ids.size());
}
static bool fullIsFlat() {  // the first node says it for all
  // fostering() and fosteringRates() both ask this, so that the full stats of a node count in
  // exactly one of them. Without a first node they count as rates.
  const Ref<Base_pet_bringup> first = PetPort::ListBasePetBringUp.find(1);
  return first && first->ispercent == 1;
}

// Tells for each part of the stats how it is worked out, for whom, and which changes drop it.
// User_pet::Get() and User_pet::drop() read the table; the functions here trust Get() to have
// checked that they apply.
struct PartRules {
  using Own = Stats (*)(const User_pet& hero);
  struct Rule {
    User_pet::Part part;
    // Bits of Change. With 0 no change drops the part, which suits parts that are worked out each
    // time.
    unsigned droppedBy;
    Own own = nullptr;                                                      // of the player's heroes; none: zeros
    enum { forOwn, forAll, forOwnEachTime, forAllEachTime } when = forOwn;  // other players' heroes have theirs set
    Growth way = Growth::always;
  };
  static const Rule rules[User_pet::partCount];

  static Stats level(const User_pet& hero) {
    const Base_Property& row = *hero.base_Property();
    // Growth starts after level 1: at level 11 the row's growth counts 10 times, multiplied by the
    // star factor. At level 0 the factor would be negative, so Property() leaves the part out
    // there.
    if (hero.dataType != User_pet::DataType::Idol) return rates(Stats(row, true)) * (float(hero.lv - 1) * starFactor(hero));
    Stats stats;
    // An idol grows in attack alone and without the star factor: AttackUp 3 at level 5 gives 12.
    stats.pAtk = row.AttackUp * float(hero.lv - 1);
    return stats;
  }
  static Stats equipment(const User_pet& hero) {
    Stats sum;
    for (const Ref<User_equip> equip : hero.Equips()) sum = sum + equip->Property();
    return sum;
  }
  static Stats dressRates(const User_pet&) {
    // The first worn dress in the player's list decides for all his heroes; further ones are not
    // added up. Only the "%" entries of its property are read.
    for (const Ref<User_dress> dress : port<DressPort>()->GetUserDresses())
      if (dress->isequip) return Stats(dress->BaseDress()->property, {.keySub = "%", .isUpRate = true});
    return {};
  }
  static Stats fostering(const User_pet& hero) {
    const Ref<Base_Property> row = hero.base_Property();
    Stats sum;
    // The base stats of all activated nodes; the count is needed below to tell whether fostering
    // is complete.
    const int activated = eachFostered(hero, [&](const Base_pet_bringup& node) { sum = sum + node.baseStats(row->heroType); });
    int nodes = 0;
    if (!hero.bringup_attributes.empty())
      PetPort::ListBasePetBringUp.each([&](const Base_pet_bringup& node) { nodes += node.quality == row->quality; });
    // bringup_attributes counts only while the activated nodes differ in number from the table's
    // nodes of this quality. With 30 such nodes it is added at 12 activated, but no longer at 30.
    if (nodes != activated && !hero.bringup_attributes.empty()) sum = sum + Stats(hero.bringup_attributes, {.herotype = row->heroType});
    if (fullIsFlat()) eachFostered(hero, [&](const Base_pet_bringup& node) { sum = sum + node.fullStats(row->heroType); });
    return sum;
  }
  // The other half of fostering(): yields zeros if full stats are flat, else rates that Property()
  // applies at its very end.
  static Stats fosteringRates(const User_pet& hero) {
    Stats sum;
    if (!fullIsFlat())
      eachFostered(hero, [&](const Base_pet_bringup& node) { sum = sum + node.fullStats(hero.base_Property()->heroType); });
    return sum;
  }
  static Stats fightLevel(const User_pet&) {
    const Ref<User> user = port<UserPort>()->GetUser();
    // Needs a row for exactly this fight level; a level between two rows gives nothing. The user
    // has to be loaded.
    const Ref<Base_power_award> row =
        PetPort::ListBasePowerAward.first([&](const Base_power_award& row) { return row.lv == user->fightlv; });
    return row ? Stats(row->award) : Stats();
  }
  static Stats siegeCar(const User_pet& hero) {
    Stats stats;
    // A wagon's stats above level 0 consist of hp alone, since Property() returns just this part
    // for it.
    stats.hp = siegeCarHp(hero.pid, hero.lv);
    return stats;
  }
  static Stats idol(const User_pet& hero) {
    // Hero type 2 attacks with magic, all others physically; the other attack stays zero.
    Stats stats;
    (hero.base_Property()->heroType == 2 ? stats.mAtk : stats.pAtk) = rideAttack(hero.lv);
    stats.hit = 1000;
    return stats;
  }
};

// Get() takes a rule by its part's number, while drop() goes by the part written in the rule. The
// rows must therefore stand in the order of User_pet::Part, one for each.
const PartRules::Rule PartRules::rules[User_pet::partCount] = {
    {User_pet::Baseproperty, onHero, [](const User_pet& hero) { return Stats(*hero.base_Property(), false); }, Rule::forAll},
    {User_pet::LvProperty, onHero, level, Rule::forAll},
    {User_pet::EquipProperty, onEquip, equipment, Rule::forOwnEachTime},
    {User_pet::SkillProperty, onAny},
    {User_pet::SciencePersonPropertyMul, onScience,
     [](const User_pet& hero) { return rates(sciencePersonBonus(*hero.base_Property(), 1)); }, Rule::forOwnEachTime},
    {User_pet::DressPerProperty, 0, dressRates, Rule::forOwnEachTime},
    {User_pet::RideProperty, onRide,
     [](const User_pet&) { return countsInStats(Growth::beasts) ? ridesBonus() + User_animal::PerminentProperty() : ridesBonus(); }},
    {User_pet::TitleProperty, onTitle, [](const User_pet&) { return titlesBonus(); }},
    {User_pet::BringupProperty, onAny, fostering, Rule::forAll},
    {User_pet::FightLvProperty, onAny, fightLevel},
    {User_pet::EquipPropertySuit, onEquip, [](const User_pet& hero) { return EquipPort::SuitProperty(hero.Equips()); }, Rule::forAll},
    {User_pet::DressProperty, onAny, [](const User_pet&) { return User_dress::PerminentProperty(); }, Rule::forOwnEachTime},
    {User_pet::SciencePersonProperty, onScience, [](const User_pet& hero) { return rates(sciencePersonBonus(*hero.base_Property(), 0)); },
     Rule::forOwnEachTime},
    {User_pet::HeroBookProperty, onAny, [](const User_pet&) { return bookBonus(false); }, Rule::forOwn, Growth::book},
    {User_pet::SkillPassiveProperty, onAny, [](const User_pet&) { return rates({}); }, Rule::forAll},
    {User_pet::BringupPercentProperty, onAny, fosteringRates, Rule::forAll},
    {User_pet::PctHeroBookProperty, onAny, [](const User_pet&) { return bookBonus(true); }, Rule::forOwn, Growth::book},
    {User_pet::MaidProperty, onMaid, [](const User_pet& hero) { return maidsBonus(hero.IsRole()); }},
    {User_pet::BuildingProperty, 0, siegeCar, Rule::forAllEachTime},
    {User_pet::SkillPercentProperty, onAny, [](const User_pet&) { return rates({}); }, Rule::forAll},
    {User_pet::ArtifactProperty, onArtifact, [](const User_pet& hero) { return artifactsBonus(hero.IsRole()); }, Rule::forOwnEachTime,
     Growth::artifacts},
    {User_pet::ArtifactUpgradeProperty, onArtifact, [](const User_pet& hero) { return artifactUpgradeBonus(hero.IsRole()); }, Rule::forOwn,
     Growth::artifacts},
    {User_pet::ArtifactDiskProperty, onArtifact, [](const User_pet& hero) { return artifactDiskBonus(hero.IsRole()); }, Rule::forOwn,
     Growth::artifacts},
    {User_pet::EquipMasterProperty, onEquip,
     [](const User_pet& hero) { return hero.IsRole() ? Port_EquipMaster::GetProperty(hero.Equips(), hero.lv) : Stats(); }, Rule::forAll,
     Growth::mastery},
    {User_pet::RideV3Property, 0, idol, Rule::forAllEachTime},
};

Stats User_pet::Get(Part part) const {
  const PartRules::Rule& rule = PartRules::rules[part];
  const Memo<Stats>& memo = parts[part];
  // Comes first, so a way of growth that doesn't count gives zeros even where a value was set or
  // remembered.
  if (!countsInStats(rule.way)) return {};
  // A hero at level 0 isn't owned yet and wears nothing.
  if (part == EquipProperty && lv == 0) return {};
  // Must precede the next check, or wagons and idols of other players would get a set value
  // instead of a computed one.
  if (rule.when == rule.forAllEachTime) return rule.own(*this);
  // Parts without a function, and most parts of other players' heroes, are whatever Set() left.
  if (!rule.own || (rule.when != rule.forAll && !IsPlayer())) return memo.last();
  if (rule.when == rule.forOwnEachTime) return rule.own(*this);
  // Returned without being remembered; a remembered zero would stay after the hero joined a
  // line-up, until the next drop. Leaders get zeros here too.
  if (part == FightLvProperty && !memo && (IsRole() || !IsFormation())) return {};  // he may join a line-up yet
  return memo([&] { return rule.own(*this); });
}

void User_pet::Set(Part part, Stats stats) {
  // Gives set values the same mark that the rules put on computed ones, so both behave alike in
  // sums and products.
  if (part == SciencePersonProperty || part == SciencePersonPropertyMul) stats._isUpRate = true;
  parts[part].set(std::move(stats));
}

// Takes the stats by value, so remembered parts are not scaled along.
Stats User_pet::coed(Stats stats) const { return stats.SetRobotCoe(coe), stats; }

Stats User_pet::Property() const {
  // A total that was set replaces the sum of parts. This method doesn't store its own result
  // there, so without one it adds up anew at each call.
  if (total) return total.last();
  if (!base_Property()) return {};  // of a row that this client doesn't know
  // Wagons have no other parts: the row's stats at level 0, the building's hp above that.
  if (dataType == DataType::SiegeCar) return Get(lv == 0 ? Baseproperty : BuildingProperty);
  Stats sum = Get(Baseproperty);
  if (lv > 0) sum = sum + Get(LvProperty);
  // The order matters: these rates raise only the row, level, equipment and skills. Parts added
  // below escape them but are still raised by the rates in the last line.
  sum = (sum + (Get(EquipProperty) + Get(SkillProperty))) * rates(Get(SciencePersonPropertyMul) + Get(DressPerProperty));
  for (const Part part : {RideProperty, TitleProperty, BringupProperty, FightLvProperty, EquipPropertySuit, DressProperty,
                          SciencePersonProperty, HeroBookProperty, EquipMasterProperty, ArtifactProperty,
                          ArtifactUpgradeProperty, ArtifactDiskProperty})
    if (part != FightLvProperty || !IsRole()) sum = sum + Get(part);
  // Bonds are worked out for the player's own heroes only, and before the last rates so that these
  // raise them too.
  if (IsPlayer() && BasePet() && countsInStats(Growth::bonds)) sum = sum + bondsBonus(*this);
  return coed(sum * rates(Get(SkillPassiveProperty) + Get(BringupPercentProperty) + Get(PctHeroBookProperty)));
}

Stats User_pet::PropertyNoFightLv() const {
  if (!base_Property()) return {};
  // Unlike in Property(), passive skills and science raise only the row, level and skills here.
  // Equipment is added afterwards, unraised, and for leaders only.
  Stats sum = (Get(Baseproperty) + Get(LvProperty) + Get(SkillProperty)) * rates(Get(SkillPassiveProperty) + Get(SciencePersonPropertyMul));
  for (const Part part :
       {EquipProperty, EquipPropertySuit, RideProperty, TitleProperty, DressProperty, MaidProperty, SciencePersonProperty})
    if (part != EquipProperty || IsRole()) sum = sum + Get(part);
  return coed(std::move(sum));
}

// --- fight power

int User_pet::FightPower() const {
  return fightPower([&] {
    // Weight of one skill level. With 9, skills at levels 10 and 5 and a weapon skill at level 4
    // give 90 + 45 + 36 = 171, to which the power of the stats is added.
    const float weight = Port_GameConfig::GetFloatValue("propertyCoefficient3", 9);
    float sum = 0;
    for (const Ref<User_skill> skill : Skills())
      if (const int type = skill->Type(); type == 1 || type == 2 || type == 3 || type == 5) sum += weight * float(skill->lv);
    // Asks weapon(), not GetWeapon(), so a weapon counts for heroes who aren't leaders as well.
    if (const Ref<User_equip> held = weapon()) sum += weight * float(held->skillLv);
    return toInt(sum + Property().FightPower());
  });
}

int User_pet::FightPowerAtFightLv() const {
  return fightLvPower([&] {
    // Multiplying by 0 clears the main stats and leaves what else the row gives. Subtracting its
    // power removes that constant share, so a hero without a row ends at 0.
    const Stats ofRow = base_Property() ? Stats(*base_Property(), false) * 0.f : Stats();  // but for the eight main stats
    return toInt(PropertyNoFightLv().FightPower()) - toInt(ofRow.FightPower());
  });
}

// Totals of the player's line-ups. They live as long as his login.
static Memo<int> userPower, ladderPower, dartPower, boarPower, towerPower;
// A new total has to be added here, or the next login would still see the old one.
static const AtReentry forgetPowers{[] { userPower.drop(), ladderPower.drop(), dartPower.drop(), boarPower.drop(), towerPower.drop(); }};

static int powerOf(const List<User_pet>& heroes) {
  int sum = 0;
  // Fills each hero's own memo on the way, so a later total with the same hero is cheap.
  for (const Ref<User_pet> hero : heroes) sum += hero->FightPower();
  return sum;
}
static int powerOf(FormationType lineup) { return powerOf(port<PetPort>()->GetUserPetsInPosition(lineup)); }

int User_pet::UserFightPower() {
  // Adds the heroes from GetUserPetsForAID() to those who stand in the line-up.
  return userPower([] { return powerOf(FormationType::NORMAL) + powerOf(port<PetPort>()->GetUserPetsForAID(FormationType::NORMAL)); });
}
int User_pet::UserLadderPower() {
  return ladderPower([] { return powerOf(FormationType::LADDER); });
}
int User_pet::UserDartPower() {
  return dartPower([] { return powerOf(FormationType::DART); });
}
int User_pet::UserFightPowerTower() {
  return towerPower([] { return powerOf(FormationType::TOWER); });
}
int User_pet::UserFightPowerBoar() {
  return boarPower([] {
    List<User_pet> heroes;
    for (const Ref<User_pet> hero : port<PetPort>()->GetUserPetsInPosition(FormationType::PIG))
      if (hero->positionPig < 4) heroes.add(hero);
    return powerOf(heroes);
  });
}
// Drops only the total. A hero's own power stays remembered until his UpdateData(), so that has to
// run as well when his stats have changed.
void User_pet::UpdateUserFightPower() { userPower.drop(); }
void User_pet::UpdateLadderFightPower() { ladderPower.drop(); }
// One call for both totals: a change to either line-up works both out anew.
void User_pet::UpdateDartFightPower() { dartPower.drop(), boarPower.drop(); }
void User_pet::UpdateTowerFightPower() { towerPower.drop(); }

// --- what a change drops

template <class Drop> void User_pet::eachMemo(Drop drop) {
  // Pairs each memo with the changes that drop it; a new memo must be listed here or it goes
  // stale. base is absent because it depends on pid and dataType alone.
  drop(growRow, onHero);
  drop(equips, onEquip);
  drop(ride, onRide);
  drop(dresses, onAny);
  drop(skills, onAny);
  drop(normal, onAny), drop(ultimate, onAny), drop(awakened, onAny), drop(ultimateStates, onAny);
  drop(career, onAny), drop(phase, onAny);
  // Any change can alter the stats, so fight power is dropped each time.
  drop(fightPower, onAny), drop(fightLvPower, onAny);
}

void User_pet::drop(unsigned changes) {
  if (skills)
    for (const Ref<User_skill> skill : skills.last()) skill->UpdateData();
  eachMemo([&](auto& memo, unsigned droppedBy) {
    // One common bit is enough: changes of 130 (onAny and onEquip) drop both the skills and the
    // equipment.
    if (droppedBy & changes) memo.drop();
  });
  // Parts whose rule has 0 are passed over and keep what was set.
  for (const PartRules::Rule& rule : PartRules::rules)
    if (rule.droppedBy & changes) parts[rule.part].drop();
  LeaveFight();
}

void User_pet::LeaveFight() {
  fight.drop();
  hpPercent = mpPercent = "";
}

void User_pet::UpdateData(const KeyWords& keys) {
  static constexpr struct {
    std::string_view key;
    Change change;
  } named[] = {{"equip", onEquip}, {"title", onTitle},           {"ride", onRide},
               {"maid", onMaid},   {"sciencePerson", onScience}, {"artifact", onArtifact}};
  // Every reply counts as onAny, and the keys add to it: "ride" and "maid" give 128 + 8 + 16 =
  // 152.
  unsigned changes = onAny;
  if (keys.contains("pet" + text(pid))) changes |= onHero;
  for (const auto& [key, change] : named)
    if (keys.contains(key)) changes |= change;
  drop(changes);
}

void User_pet::UpdateData() {
  if (!IsPlayer()) return;
  drop(everything);
  aoyistatus = 0;
}

// --- for whoever looks for a wrong number

std::string User_pet::printed(bool power) const {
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
  for (const auto& [part, caption] : captions) {
    // Reads through Get(), so it shows the parts as Property() sees them, zeros for growth that
    // doesn't count included. It may also fill memos that were empty.
    const Stats stats = Get(part);
    all += format("{0}:\n{1}\n", caption, power ? text(stats.FightPower()) : stats.Print(false));
  }
  return all;
}
std::string User_pet::PrintData() const {
  // The total is worked out separately and includes parts that have no caption, so the printed
  // parts need not add up to it.
  return format("petID:{0}\nUid={1}\n{2}总属性 totalProperty:{3}\n", pid, uid, printed(false), Property().Print(false));
}
std::string User_pet::PrintFightPower() const { return printed(true) + "总属性 TotalFightPower" + text(FightPower()); }
