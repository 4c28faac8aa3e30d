/*
 * Turns table rows and the player's heroes into FightDataVo, the fighters of a battle, and groups
 * them as wagon crews or walkers. Both overloads of GetFightData start with SetFightRoleVo, which
 * copies the row's plain fields, and later steps replace some of these, so the order matters.
 * Enemies and heroes from rows get their stats from a FighterOrder, with ratios from the settings
 * of the present battle, so GameInfo must already hold that battle's descriptor. Heroes from a
 * User_pet bring their own looks, skills and buffs. The Add functions append to the caller's list
 * and skip whatever gives no fighter.
 */
#include "battle/session/fighters.h"

#include "battle/objects/FightDataVo.h"
#include "battle/objects/dice.h"
#include "battle/session/FightStartPve.h"
#include "battle/session/GameInfo.h"
#include "battle/session/neighbours.h"
#include "battle/spawn/FormationData.h"
#include "data/FightProperty.h"
#include "data/fights/Base_ai.h"
#include "data/fights/Base_enemy.h"
#include "data/heroes/HeroTables.h"
#include "data/manor/buildings.h"
#include "data/mounts/User_ride.h"
#include "data/player/UserPort.h"
#include "engine/core/answer.h"
#include "services/ConstUtility.h"

constexpr int ultimateSkill = 3, passiveSkill = 5;  // types of skills
// MakeCrew gives this buff to a crew, and LeaveCar finds it again by this id.
constexpr int crewBuff = 20018;

// The id alone decides which table is read: 150 and 20011 are enemies, 200000 is not. An id from
// 3000 to 3999 is a tower unless the heroes' table has it, so a new hero in that range takes the
// id away from a tower.
static User_pet::DataType kindOfRow(int id) {
  if ((id >= 100 && id < 200) || (id >= 20000 && id < 200000)) return User_pet::DataType::BaseEnemy;
  const bool isTower = id >= 3000 && id < 4000 && !HeroTables::ListBaseAll.find(id);  // 3000 is a hero: the second leader
  return isTower ? User_pet::DataType::DefensiveTower : User_pet::DataType::BasePet;
}

static const Answer answersUnitRow{unitRow, [](int id) { return GetFightBaseVo(id, kindOfRow(id)); }};

// With keys, a roleType gives a row just once: insert reports a repeated one, and the result is
// null. The key is entered before the row is looked up, so it stays even if no row is found. A
// negative id returns before that and leaves keys alone.
Ref<Base_Property> GetFightBaseVo(std::string& roleType, int id, std::set<std::string>* keys) {
  if (id < 0 || (keys && !keys->insert(roleType).second)) return nullptr;
  return ::GetFightBaseVo(id, kindOfRow(id), &roleType);
}

// Has to run before skills are added, since these are chosen by vo.career, and before takeLooks,
// which replaces name, pictures and bundle.
static void SetFightRoleVo(const Ref<FightDataVo>& vo, const Ref<Base_Property>& pro, int lv, int pet_upgrade) {
  if (!vo || !pro) return;
  vo->base_property(pro);
  vo->eid = pro->id;
  vo->nameInfo = pro->name;
  vo->nation = pro->nation;
  vo->career = pro->career;
  vo->profession = pro->profession;
  vo->heroType = pro->heroType;
  vo->atk_type = pro->atk_type;
  vo->part_type = pro->part_type;
  vo->phase = pro->phase;
  vo->pet_upgrade = pet_upgrade;

  vo->assetBundle = lower(pro->bundleName);
  vo->name = pro->urlSwf;
  vo->spineSkin = pro->spineSkin;
  vo->urlPic = pro->urlPic;
  vo->skill_icon = pro->skill_icon;
  vo->SheepSize = pro->SheepSize;
  vo->size = pro->size;

  vo->hit = pro->hit;
  vo->dodge = pro->evd;
  // The fighter starts with its full hitRecover. The maximum is converted first and then copied,
  // so both begin with the same whole number.
  vo->hitRecover = float(vo->hitRecoverMax = toInt(pro->hitRecover));
  vo->hitRecoverTime = pro->hitRecoverTime;
  vo->WalkForwardSpeed = pro->WalkForwardSpeed;
  vo->RunForwardSpeed = pro->RunForwardSpeed;
  vo->RunToDashTime = pro->RunToDashTime;
  vo->DashForwardSpeed = pro->DashForwardSpeed;
  vo->RotateSpeed = pro->RotateSpeed;

  vo->summonBundleNames = pro->summonBundleNames();
  vo->summonNames = pro->summonNames();
  // Grows with the level: a base of 10 with 2 per level gives 18 at level 4.
  vo->survival_time = float(pro->survival_time + lv * pro->survival_time_up);
}

// --- skills and buffs

static Ref<SkillData> addSkill(FightDataVo& vo, const Ref<User_skill>& skill) {
  // Stored under the skill's id as text. The entry is returned so that takeOwnSkills can fill in
  // its slot and tips.
  const auto entry = make<SkillData>(skill);
  vo.skills.set(text(skill->skillid), entry);
  return entry;
}

static void addBuffsOf(FightDataVo& vo, const User_skill& skill) {
  for (const Ref<User_skill_buff> buff : skill.UserSkillBuffs()) vo.passiveBuffs.add(buff);
}

// Adds the row's skills from two lists for the fighter's career, at level 1. It doesn't look at
// what the player has trained.
static void addFreshSkills(FightDataVo& vo, const Base_Property& row) {
  for (const List<Base_skill>& skills : {row.GetListSkills(vo.career), row.GetListAoyi(vo.career)})
    for (const Ref<Base_skill> skill : skills) addSkill(vo, make<User_skill>(1, row.id, skill->id, 0));
}

// Adds the row's buffs that the fighter has earned.
template <class Earned> static void addRowBuffs(FightDataVo& vo, const Base_Property& row, int lv, Earned earned) {
  for (const int id : row.BuffIds()) {
    const auto buff = make<User_skill_buff>(lv, id);
    // The row of the buff is tested first, because earned gets a reference to it.
    if (buff->BaseSkillBuff() && earned(*buff->BaseSkillBuff())) vo.passiveBuffs.add(buff);
  }
}

// --- fighters from table rows

// Finds a unit's ratios in a setting such as "1.5_2,0.8_1|3,|2|0:2_2". 1.5_2 is for all units, 0.8_1 for those of spawner 3, and 2_2 for
// entry 0 of spawner 2. The last match counts.
static std::string ratiosForPlace(const std::string& setting, int sIndex, int fIndex) {
  // Traced with the setting above: spawner 3 takes 1.5_2 and then 0.8_1. Entry 0 of spawner 2
  // takes 1.5_2 and then 2_2, while entry 1 of that spawner finds no place of its own and stays at
  // 1.5_2.
  std::string ratios;
  for (const std::string& entry : split(setting)) {
    const std::vector<std::string> parts = splitAll(entry, "|");
    // Text that isn't a number becomes -1. That matches no spawner, since ratiosFor has sent
    // negative indexes away before.
    if (parts.size() > 1 && as<int>(parts[1], -1) != sIndex) continue;
    for (size_t i = 2; i < parts.size(); ++i)
      if (const std::vector<std::string> own = splitAll(parts[i], ":"); own.size() > 1 && own[0] == text(fIndex)) ratios = own[1];
    // After a list of places, the text before the first bar counts only while nothing has been
    // found. Otherwise it would overwrite the match that the loop has just made.
    if (!parts[0].empty() && (parts.size() <= 2 || ratios.empty())) ratios = parts[0];
  }
  return ratios;
}

// Finds an enemy's ratios in a setting such as "1.5_2,3_3|20011". 1.5_2 is for all enemies, and 3_3 for row 20011. The last match counts.
static std::string ratiosForRow(const std::string& setting, int id) {
  std::string ratios;
  for (const std::string& entry : split(setting)) {
    const std::vector<std::string> parts = splitAll(entry, "|");
    // With the setting above, row 20011 ends with 3_3 and row 20012 with 1.5_2. An entry with more
    // than one bar is ignored.
    const bool applies = parts.size() == 1 || (parts.size() == 2 && as<int>(parts[1]) == id);
    if (applies && !parts[0].empty()) ratios = parts[0];
  }
  return ratios;
}

static std::vector<std::string> ratiosFor(const FighterOrder& order, bool isBoss) {
  // A negative sIndex means that the fighter gets no ratios from the settings of the battle.
  if (order.sIndex < 0) return {};
  const FightStartTypeBase& fight = GameInfo::descriptor();
  // For a boss its row comes first, and its place is asked only if the row has no ratios. The text
  // 1.5_2 is returned as the two pieces 1.5 and 2.
  const std::string own = isBoss ? ratiosForRow(fight.battleDataSetting2, order.id) : "";
  return split(own.empty() ? ratiosForPlace(fight.battleDataSetting, order.sIndex, order.fIndex) : own, '_');
}

// Fills in skills and buffs but only returns the stats, because GetFightData may still replace or
// multiply them before they are set.
static Stats makeEnemy(FightDataVo& vo, const Base_enemy& row, const FighterOrder& order) {
  // The career comes first, followed by further types without repeats: career 2 with "1,2,3" gives
  // 2, 1, 3. Pieces that can't be read as a number are left out.
  std::vector<int> types{row.career};
  for (const std::string& piece : split(row.monster_type))
    if (int type; read(Json(piece), type) && !std::ranges::count(types, type)) types.push_back(type);
  vo.roleTypes(types);
  vo.enemyType = row.enemyType;

  const auto atFullStrength = [&](const Base_skill& skill) {
    const auto own = make<User_skill>(1, row.id, skill.id, 0);
    own->Data(1);
    return own;
  };
  for (const Ref<Base_skill> attack : row.listAtks()) addSkill(vo, atFullStrength(*attack));
  for (const Ref<Base_skill> skill : row.skills()) {
    // A passive skill gives its buffs and gets no entry among the skills that can be used.
    if (skill->type == passiveSkill) addBuffsOf(vo, *atFullStrength(*skill));
    else addSkill(vo, atFullStrength(*skill));
  }
  addRowBuffs(vo, row, 1, [](const Base_skill_buff&) { return true; });
  // Replaces the speed from SetFightRoleVo by a rolled one. With fewer than two numbers the row's
  // speed stays.
  if (const std::vector<float> speeds = listOf<float>(row.randomMov); speeds.size() >= 2)
    vo.RunForwardSpeed = Dice::between(speeds[0], speeds[1]);
  return Stats(true, row, order.lv, ratiosFor(order, row.enemyType == 2));
}

// Works like makeEnemy, except that buffs need a grade no higher than the order's upgrade, and
// that the ratios come from the unit's place alone, never from the boss setting.
static Stats makeHero(FightDataVo& vo, const Base_pet& row, const FighterOrder& order) {
  vo.spineSkin = row.spineSkin.empty() ? row.urlSwf : row.GetSpineSkin(0);
  addFreshSkills(vo, row);
  addRowBuffs(vo, row, 1, [&](const Base_skill_buff& buff) { return buff.grade <= order.upgrade; });
  return Stats(row, order.lv, ratiosFor(order, false));
}

// Gives a building of a manor the stats of the level that its owner has reached.
static void takeBuildingStats(Stats& stats, const std::string& model) {
  static constexpr std::pair<const char*, float StatValues::*> given[] = {
      {"pAtk", &Stats::pAtk}, {"pResis", &Stats::pResis}, {"mResis", &Stats::mResis}, {"block", &Stats::block},
      {"mAtk", &Stats::mAtk}, {"hp", &Stats::hp},         {"pDef", &Stats::pDef},     {"mDef", &Stats::mDef}};
  // Does nothing outside a FightStartHomeland battle or for a unit without a model.
  const Ref<FightStartHomeland> manor = GameInfo::kind().as<FightStartHomeland>();
  if (!manor || model.empty()) return;
  for (const Ref<Base_homeland_lv>& building : {manor->dataBarrack, manor->dataPhysicalTower, manor->dataMagicTower}) {
    if (!building || building->urlSwf != model) continue;
    const Json values = columnDocument(building->property);
    // Only the values named in the document are replaced: with nothing but "hp" in it, attack and
    // defence stay as the enemy's row and level made them.
    for (const auto& [key, field] : given)
      if (values.has(key)) stats.*field = float(as<int>(values[key]));
  }
}

Ref<FightDataVo> GetFightData(const FighterOrder& order) {
  // A copy, because GetFightBaseVo takes the text by a reference that isn't const, and the order
  // is const.
  std::string roleType = order.roleType;
  const Ref<Base_Property> row = GetFightBaseVo(roleType, order.id);
  const Ref<Base_enemy> enemy = cast<Base_enemy>(row);
  const Ref<Base_pet> hero = cast<Base_pet>(row);
  // Rows of another kind, such as a tower's, give no fighter here, so callers have to expect null.
  if (!enemy && !hero) return nullptr;

  const auto vo = make<FightDataVo>();
  SetFightRoleVo(vo, row, order.lv, order.upgrade);
  Stats stats = enemy ? makeEnemy(*vo, *enemy, order) : makeHero(*vo, *hero, order);
  // Each step works on the result of the one before. A given externalPro discards the computed
  // stats with their ratios, a building may replace single values, and the coefficients multiply
  // last: an external hp of 800 with hpCoefficient 1.5 gives 1200.
  if (order.externalPro) stats = *order.externalPro;
  if (enemy) takeBuildingStats(stats, order.skin);
  stats.pAtk *= order.atkCoefficient;
  stats.hp *= order.hpCoefficient;

  vo->aiData = Base_ai::table.find(row->ai);
  vo->lv = order.lv;
  vo->SheepSize = 1;
  vo->SetPro(stats);
  if (!order.ignoreSuppress) vo->SetSuppress(Suppression::myFight, Suppression::enemyFight, Suppression::outFight);
  return vo;
}

// A positive battleLv puts all units on one level: with 50, an entry of level 12 fights at 50, and
// with 0 it stays at 12. Members not named here, such as upgrade and externalPro, keep their
// defaults.
FighterOrder OrderOf(const FormationData& entry, int fIndex, const std::string& roleType, bool ignoreSuppress, bool isFriend) {
  return {.id = entry.mId,
          .lv = GameInfo::descriptor().battleLv > 0 ? GameInfo::descriptor().battleLv : entry.mLv,
          .sIndex = entry.spawnIndex,
          .fIndex = fIndex,
          .roleType = roleType,
          .isFriend = isFriend,
          .ignoreSuppress = ignoreSuppress,
          .skin = entry.skin,
          .hpCoefficient = entry.hpCoefficient,
          .atkCoefficient = entry.atkCoefficient};
}

void AddRoleOfEnemy(const std::vector<PetPosTower>& enemys, Fighters& list) {
  for (const PetPosTower& station : enemys) {
    if (!station.baseProperty) continue;
    FighterOrder order{.id = station.baseProperty->id, .ignoreSuppress = Suppression::IsOpSuppress};
    // Must come before GetFightData, which reads the coefficients from the order.
    GameInfo::descriptor().ApplyCoefficient(order);
    const Ref<FightDataVo> vo = GetFightData(order);
    if (!vo) continue;
    vo->pos = station.pos;
    list.push_back(vo);
  }
}

// --- fighters from heroes

static std::string playersPortrait() {
  const Ref<Base_avatar> avatar = UserPort::ListBaseAvatar.find(loadedPlayer()->avatar);
  const Ref<Base_pet> hero = avatar ? HeroTables::ListBaseAll.find(avatar->pid) : nullptr;
  const std::vector<std::string> pictures = hero ? hero->UrlPicArr() : std::vector<std::string>();
  // Levels count from 1 and pictures from 0. With three pictures, level 2 shows the second, and
  // level 5 is held at the last.
  return pictures.empty() ? "" : pictures[size_t(std::clamp(avatar->level - 1, 0, int(pictures.size()) - 1))];
}

static void takeLooks(FightDataVo& vo, const User_pet& pet, bool isMy) {
  vo.mainRole = pet.IsRole();
  if (vo.mainRole) vo.userName = pet.userName;
  if (vo.mainRole && isMy) vo.userUrlPic = playersPortrait();
  if (!pet.nameInfo.empty()) vo.nameInfo = pet.nameInfo;
  vo.urlPic = pet.CurUrlPic();
  vo.name = pet.CurUrlSwf();
  vo.assetBundle = pet.curAssetBundle();
  // Without a growth row, the skin and phase that SetFightRoleVo took from the base row remain.
  if (!pet.BGrow()) return;
  vo.spineSkin = pet.base_Property()->GetSpineSkin(pet.curPhase() - 1);
  vo.phase = pet.BGrow()->phase;
}

// Adds the secret art of a leader's chosen master, at the level of the leader's own.
static void takeMastersArt(FightDataVo& vo, const User_pet& pet, int lv) {
  // The position chosen for the present career picks both the status and the master. Nothing is
  // added for a hero who isn't a leader, without a status at that position, or if the list of
  // masters is too short for it.
  const auto status = pet.DicAoyiStatus().find(vo.career);
  const Ref<Base_pet> row = pet.IsRole() ? pet.BasePet() : nullptr;
  if (!row || status == pet.DicAoyiStatus().end() || !status->second.GetCurStatus(status->second.pos)) return;
  const auto masters = row->ListAoyiFrom().find(vo.career);
  if (masters != row->ListAoyiFrom().end() && size_t(status->second.pos) < masters->second.size())
    addBuffsOf(vo, User_skill(lv, pet.pid, masters->second[size_t(status->second.pos)]->aoyi, 0));
}

// Adds all skills without a move, which always apply: the chosen secret art, awakened skills, the weapon's skill and a leader's tactic.
static void takeLastingSkills(FightDataVo& vo, const User_pet& pet) {
  // The highest level among the arts, chosen or not, and at least 1. With arts at 3 and 7, the
  // master's art gets 7, so the loop has to finish before takeMastersArt.
  int artLevel = 1;
  for (const auto* states : {&pet.DicSkillAoyi(), &pet.DicSkillAwake()})
    if (const auto state = states->find(vo.career); state != states->end())
      for (const Ref<User_skill> skill : state->second.listUser) {
        const bool isArt = states == &pet.DicSkillAoyi();
        if (isArt) artLevel = std::max(artLevel, skill->lv);
        // Learned awakened skills all count, but of the arts only the one that is currently
        // chosen. Level 0 means not learned.
        if (skill->lv > 0 && (!isArt || text(skill->skillid) == pet.aoyiCurrID())) addBuffsOf(vo, *skill);
      }
  takeMastersArt(vo, pet, artLevel);
  if (const Ref<User_equip> weapon = pet.weapon())
    for (const Ref<Base_skill> skill : weapon->BaseEquip()->ListSkillID())
      addBuffsOf(vo, User_skill(weapon->skillLv, pet.pid, skill->id, 0));
  if (const Ref<User_skill_tactics> tactic = pet.SkillTactics())
    for (const Ref<User_skill> skill : tactic->Skills()) addBuffsOf(vo, *skill);
}

static void takeOwnSkills(FightDataVo& vo, const User_pet& pet) {
  for (const Ref<User_skill> skill : pet.Skills()) {
    // Ultimate skills get no entry here. Passive ones do, and the last loop of this function adds
    // their buffs as well, once they have a level.
    if (!skill->BSkill() || skill->Type() == ultimateSkill) continue;
    const Ref<SkillData> entry = addSkill(vo, skill);
    entry->slot = skill->pos;
    entry->useless = skill->useless;
    if (!skill->useless) continue;
    entry->tipInfo = skill->GetBaseOpenTip(skill->equip);
    entry->tipBtnInfo = skill->GetBaseOpenSkillIconInfo(skill->equip);
  }
  for (const Ref<User_skill_buff>& buff : pet.dressSkillBuffs())
    if (buff->Trigger() == 0) vo.passiveBuffs.add(buff);
  // Uses the hero's real level and tests the grade against its upgrade. For a newPet, GetFightData
  // adds these buffs at level 1 and tests the hero's level instead.
  addRowBuffs(vo, *pet.base_Property(), pet.lv, [&](const Base_skill_buff& buff) { return pet.pet_upgrade >= buff.grade; });
  for (const Ref<User_skill> skill : pet.Skills())
    if (skill->Type() == passiveSkill && skill->lv > 0) addBuffsOf(vo, *skill);
}

// Makes a fighter from a hero's record. It also changes that record: a missing grow is filled in
// from the row, and the properties made for this fight are forgotten at the end of their use. The
// fighter keeps a reference to the pet in userPet.
Ref<FightDataVo> GetFightData(const Ref<User_pet>& pet, bool toDoSuppress, bool newPet, bool isMy) {
  const Ref<Base_Property> row = pet ? pet->base_Property() : nullptr;
  if (!row) return nullptr;
  const auto vo = make<FightDataVo>();
  SetFightRoleVo(vo, row, pet->lv, pet->pet_upgrade);
  if (!pet->grow) pet->grow = row->grow;
  takeLooks(*vo, *pet, isMy);
  vo->userPet = pet;
  vo->lv = pet->lv;
  vo->aiData = Base_ai::table.find(row->ai);

  const bool isTower = pet->dataType == User_pet::DataType::DefensiveTower;
  // Applies to the player's side, if the battle has defensive towers, for a tower or the player's
  // own hero. Both get the towers' buffs below, but only the hero gets the bonus to its stats.
  const bool towersHelp = isMy && (isTower || pet->IsPlayer()) && !GameInfo::descriptor().defensiveTowers.empty();
  if (isMy && pet->IsPlayer() && !isTower && port<FightProperty>()) port<FightProperty>()->SetData(pet, "Role", int(GameInfo::kind().type));
  if (isTower) vo->SetPro(pet->Property());
  else vo->SetPro(pet);
  pet->ForgetFightProperty();  // it includes bonuses for this fight alone
  // The first bonus is added as it is, and the second is a share of the hero's base values. With
  // hp 1500, base hp 1000, a bonus of 100 and a share of 0.2, the result is 1500 + 100 + 200 =
  // 1800.
  if (towersHelp && !isTower)
    vo->Improve(vo->property + towerWarBonus(pet, false) + pet->Get(User_pet::Baseproperty) * towerWarBonus(pet, true));
  if (toDoSuppress && Suppression::IsMySuppress) vo->SetSuppress(Suppression::myFight, Suppression::enemyFight, Suppression::outFight);

  // Leaves before the record's skills, the lasting skills and the towers' buffs, so a new pet
  // fights with what its table row offers at its level.
  if (newPet) {
    addFreshSkills(*vo, *row);
    addRowBuffs(*vo, *row, 1, [&](const Base_skill_buff& buff) { return pet->lv >= buff.lv; });
    return vo;
  }
  takeOwnSkills(*vo, *pet);
  takeLastingSkills(*vo, *pet);
  if (towersHelp)
    for (const Ref<User_skill_buff>& buff : towerWarBuffs(pet)) vo->passiveBuffs.add(buff);
  return vo;
}

void AddRole(const std::vector<PetPosTower>& pets, Fighters& list, bool toDoSuppress) {
  for (const PetPosTower& station : pets) {
    const Ref<FightDataVo> vo = GetFightData(station.pet, toDoSuppress, false, true);
    if (!vo) continue;
    vo->pos = station.pos;
    list.push_back(vo);
  }
}

// Unlike the overload for stations, this one sets no pos, so the caller has to place the fighters.
// isRide only adds the mount's skill background, where the pet's id has a mount.
void AddRole(const List<User_pet>& pets, Fighters& list, bool toDoSuppress, bool isRide) {
  for (const Ref<User_pet> pet : pets) {
    const Ref<FightDataVo> vo = GetFightData(pet, toDoSuppress, false, true);
    if (!vo) continue;
    if (const Ref<Base_ride> mount = isRide ? Base_ride::table.find(pet->pid) : nullptr) vo->skillBgUrl = mount->skillBgUrl;
    list.push_back(vo);
  }
}

void AddIdols(const List<User_pet>& followers, Fighters& idols) {
  AddRole(followers, idols, false, true);
  // AddRole appends, so this is the first of the new followers only if the list was empty before.
  // The others keep the pos that they had.
  if (!idols.empty()) idols[0]->pos = idolStation;
}

// Beasts have the skills that they were taught, from their records, and the bite, from their table rows.
void AddBeasts(const List<User_pet>& tamed, Fighters& beasts) {
  AddRole(tamed, beasts, true, false);
  for (const Ref<FightDataVo>& beast : beasts) addFreshSkills(*beast, *beast->base_property());
}

// LeaveCar takes the buff off again, but it doesn't restore isSiege.
void MakeCrew(const Fighters& list) {
  for (const Ref<FightDataVo>& vo : list) {
    vo->passiveBuffs.add(make<User_skill_buff>(1, crewBuff));
    vo->isSiege = false;
  }
}

Fighters HeroesOf(const Fighters& crew) {
  constexpr int heroSlots = 8;
  Fighters heroes = crew;
  std::erase_if(heroes, [](const Ref<FightDataVo>& fighter) {
    // The last digit of pos is the slot: 13 is slot 3 and stays, while 10 and 19 are slots 0 and 9
    // and go. The result is a new list, but it shares its fighters with the crew.
    const int slot = fighter->pos % 10;
    return slot < 1 || slot > heroSlots;
  });
  return heroes;
}

void GuardCrew(const CrewedCar& car) {
  const Ref<Base_Property> level = car.car ? car.car->base_property() : nullptr;
  if (!level) return;
  StatValues& guard = car.car->guard;
  // Assigned, not added, so that a repeated call starts afresh. With 50 from the wagon's level and
  // heroes with 30 and 50, the guard is 50 + 15 + 25 = 90. Without heroes the loop doesn't run,
  // and nothing is divided by zero.
  guard.pDef = level->pDef;
  guard.mDef = level->mDef;
  const Fighters heroes = HeroesOf(car.crew);  // without wagon parts, which would lower the mean
  for (const Ref<FightDataVo>& hero : heroes) {
    guard.pDef += hero->property.pDef / float(heroes.size());
    guard.mDef += hero->property.mDef / float(heroes.size());
  }
}

// The list is new but the fighters are the crew's own, so the buff disappears for whoever still
// holds the crew. Wagon parts stay behind, as HeroesOf drops them.
Fighters LeaveCar(const Fighters& crew) {
  Fighters walkers = HeroesOf(crew);
  for (const Ref<FightDataVo>& hero : walkers)
    std::erase_if(hero->passiveBuffs.all, [](const Ref<Object>& buff) { return cast<User_skill_buff>(buff)->bid == crewBuff; });
  const auto isPlayed = [](const Ref<FightDataVo>& hero) { return hero->mainRole || hero->changeRole; };
  // If nobody is marked as played, the first walker becomes the played one. An empty list has no
  // front and is left alone. The partition below then turns A, B, C with B played into B, A, C.
  if (!walkers.empty() && std::ranges::none_of(walkers, isPlayed)) walkers.front()->changeRole = true;
  std::ranges::stable_partition(walkers, isPlayed);  // the player's hero enters first, to get the others' buffs for the wagon
  return walkers;
}
