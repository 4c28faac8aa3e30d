#include "data/heroes/PetPort.h"

#include <algorithm>

#include "data/GameConfig.h"
#include "data/equipment/EquipPort.h"
#include "data/items/DressPort.h"
#include "data/player/UserPort.h"

DESCRIBE("base_power_award", Base_power_award, void, id, lv, fight, award);
DESCRIBE_ENUM("FormationType", FormationType, NORMAL, TEAM_BOSS, GUILD_ENEMY, GUILDFIGHT, LADDER, RANKING, REWARD, TIAN_TI, PIG, MAID,
              WORLDBOSS, NORMAL2V2, TOWER, TOWER_EQUIP_1, TOWER_EQUIP_2, TOWER_EQUIP_3, GOLD_SNATCH, HUNTING, GOLD_SNATCH_DEFEND,
              MANOR_BARRACKS, MANOR_BARRACKS_CAP, MANOR_CAP_OTHER, MANOR_MISSION, HEAVEN_BOX, DART, MAZE, LADDER_SUPER, Null);
DESCRIBE("PetPort", PetPort, void, Load, CleanQueue, AddKeyWord, KeyWordClear, (UpdateRolePet, overload<void()>));

Question<std::string()> barracksLineup;

// --- rows

List<Base_pet> PetPort::ListBase() {
  return ListBaseAll.where([](const Base_pet& row) { return row.isShow == 1; });
}
Ref<Base_pet> PetPort::SelectFirstBase(int id) {
  const Ref<Base_pet> row = ListBaseAll.find(id);
  return row && row->isShow == 1 ? row : nullptr;
}

List<Base_skill> PetPort::SkillsOf(std::string_view ids) {
  List<Base_skill> all;
  for (const std::string& id : split(ids))
    if (const Ref<Base_skill> row = ListBaseSkill.find(as<int>(id)); row && text(row->id) == id) all.add(row);
  return all;
}

SkillsByCareer PetPort::GetListAttack(std::string_view data, int career) {
  SkillsByCareer all;
  for (const std::string& group : split(data, '|')) {
    const std::vector<std::string> parts = split(group, ':');
    if (parts.size() > 1) career = as<int>(parts[0]);
    all[career] = SkillsOf(parts.empty() ? "" : parts.back());
  }
  return all;
}

HeroesByKey PetPort::GetListAoyiFrom(std::string_view data) {
  HeroesByKey all;
  for (const std::string& group : split(data, '|')) {
    const std::vector<std::string> parts = split(group, ':');
    if (parts.size() < 2) continue;
    List<Base_pet>& heroes = all[as<int>(parts[0])] = {};
    for (const int id : listOf<int>(parts[1]))
      if (const Ref<Base_pet> row = SelectFirstBase(id)) heroes.add(row);
  }
  return all;
}

Ref<Base_proficiency> PetPort::GetBaseProficiency(int _lv) {
  Ref<Base_proficiency> last;
  for (const Ref<Base_proficiency> row : ListBaseProficiency.all()) {
    last = row;
    if (const std::vector<int> band = listOf<int>(row->lv); band.size() == 2 && band[0] <= _lv && _lv <= band[1]) break;
  }
  return last;
}

int PetPort::GetCurrentPhase(const User_pet& hero) {
  if (!hero.IsRole()) return hero.BGrow() ? hero.BGrow()->GetPhaseUI() : 1;
  const Ref<Base_equip_master> row = Port_EquipMaster::ListBaseEquipMaster.first(
      [&](const Base_equip_master& row) { return row.type == 0 && row.level == hero.equiplv * 10; });
  return row ? row->phase : 1;
}

std::pair<int, int> PetPort::GetFormatPetExp(const User_pet& hero, int limitLv) {
  const int next = std::min(GameConfig::PET_LV_MAX, (limitLv == -1 || limitLv > hero.lv ? hero.lv : limitLv) + 1);
  const Ref<Base_exp> row = ListBaseExp.first([&](const Base_exp& row) { return row.lv == next; });
  return {hero.exp, !row ? 0 : hero.IsRole() ? row->exp : row->pexp};
}

std::string PetPort::GetDressIconByDressID(const Ref<Base_pet>& bp, int dressid) {
  if (!bp) return "";
  const Ref<Base_dress> dress = bp->lead && dressid ? DressPort::ListBaseDress.find(dressid) : nullptr;
  return dress ? dress->head : bp->DefalutURLPic();
}

// --- what replies bring

void PetPort::Load(const Json& json) {
  curRole.drop();
  for (const Json& each : pieces(json)) AddUserPet(each);
  onValueChangedPetOne();
}

void PetPort::AddUserPet(const Json& json) {
  const int pid = as<int>(json["pid"]);
  if (!SelectFirstBase(pid)) return;
  if (const Ref<User_pet> held = heroes.find(pid)) {
    const int old = held->lv;
    if (old < as<int>(json["lv"]) && held->IsRole()) _oldMainRoleProperty = held->Property().Copy();
    held->SetData(json);
    if (old == 0 && held->lv >= 1) onPetNewChanged();
  } else {
    heroes.add(make<User_pet>(json));
    onPetNewChanged();
  }
  AddKeyWord("pet" + text(pid), 1);
}

// Heroes whom nothing of it touches keep what they have worked out: one changed gem costs one hero.
void PetPort::UpdateRolePet(const KeyWords& updateType) {
  const Ref<User> user = port<UserPort>()->GetUser();
  const std::vector<int> worn = port<EquipPort>()->TakeChangedHeroes();
  const auto ofOneHero = [](std::string_view key) { return key == "equip" || key.starts_with("pet") || key.starts_with("skill"); };
  const bool touchesAll = std::exchange(fightlv, user ? user->fightlv : 0) != (user ? user->fightlv : 0) ||
                          std::ranges::any_of(updateType, [&](const auto& key) { return !ofOneHero(key.first); });
  curRole.drop(), equipProperty.drop();
  User_dress::UpdatePerminentProperty();
  for (const Ref<User_pet> hero : heroes) {
    const std::string pid = text(hero->pid);
    const bool touched =
        touchesAll || std::ranges::count(worn, hero->pid) || updateType.contains("pet" + pid) || updateType.contains("skill" + pid);
    touched ? hero->UpdateData(updateType) : hero->LeaveFight();
    onValueChanged(hero);
    if (user && hero->pid == user->roleId) OnMainRoleValueChanged(hero);
  }
  User_pet::UpdateUserFightPower(), User_pet::UpdateLadderFightPower(), User_pet::UpdateTowerFightPower(), User_pet::UpdateDartFightPower();
  onUpdateUserFightPower();
}

// --- who is there

List<User_pet> PetPort::GetAllHeroPet() const {
  List<User_pet> owned;
  for (const Ref<User_pet> hero : heroes)
    if (hero->lv > 0 && !hero->IsRole()) owned.add(hero);
  return owned;
}

int PetPort::GetAllHeroPetFight() const {
  int sum = 0;
  for (const Ref<User_pet> hero : GetAllHeroPet()) sum += hero->FightPowerAtFightLv();
  return sum;
}

Ref<User_pet> PetPort::GetRoleMain() const {
  return curRole.found([&]() -> Ref<User_pet> {
    const Ref<User> user = port<UserPort>()->GetUser();
    const Ref<User_pet> role = user ? heroes.find(user->roleId) : nullptr;
    return role && role->IsRole() ? role : nullptr;
  });
}

const Stats& PetPort::EquipProperty() const {
  return equipProperty([&] { return GetRoleMain() ? GetRoleMain()->Get(User_pet::EquipProperty) : Stats(); });
}

// --- line-ups

std::string PetPort::GetFormationValue(FormationType formationType) {
  using enum FormationType;
  static const std::map<FormationType, std::string User::*> own = {{TEAM_BOSS, &User::nanManFormation},
                                                                   {GUILDFIGHT, &User::teamWarFormation},
                                                                   {LADDER, &User::challengeFormation},
                                                                   {RANKING, &User::rankingFormation},
                                                                   {REWARD, &User::rewardFormation},
                                                                   {TIAN_TI, &User::tiantiFormation},
                                                                   {TOWER, &User::towerFormation},
                                                                   {TOWER_EQUIP_1, &User::equipTowerFormation1},
                                                                   {TOWER_EQUIP_2, &User::equipTowerFormation2},
                                                                   {TOWER_EQUIP_3, &User::equipTowerFormation3},
                                                                   {GOLD_SNATCH, &User::oreFormation},
                                                                   {HUNTING, &User::huntFormation},
                                                                   {HEAVEN_BOX, &User::heavenboxformation},
                                                                   {DART, &User::dartformation},
                                                                   {MAZE, &User::mazeFormation}};
  if (formationType == MANOR_BARRACKS) return barracksLineup();
  const Ref<User> user = port<UserPort>()->GetUser();
  const auto field = own.find(formationType);
  return !user ? "" : (*user).*(field == own.end() ? &User::adventureFormation : field->second);
}

std::string PetPort::GetFormationValue_AID(FormationType formationType) {
  using enum FormationType;
  const Ref<User> user = port<UserPort>()->GetUser();
  if (!user) return "";
  if (formationType == HEAVEN_BOX) return user->heavenboxFormation_AID;
  return formationType == NORMAL || formationType == GUILD_ENEMY || formationType == WORLDBOSS ? user->adventureFormation_AID : "0,0";
}

List<User_pet> PetPort::heroesOf(std::string_view lineup) const {
  List<User_pet> placed;
  for (const int pid : listOf<int>(lineup))
    if (const Ref<User_pet> hero = pid ? heroes.find(pid) : nullptr) placed.add(hero);
  return placed;
}
