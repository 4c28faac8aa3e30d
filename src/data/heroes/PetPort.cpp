#include "data/heroes/PetPort.h"

#include <algorithm>
#include <array>

#include "data/GameConfig.h"
#include "data/equipment/EquipPort.h"
#include "data/items/DressPort.h"
#include "data/player/UserPort.h"
#include "services/Language.h"

DESCRIBE("base_power_award", Base_power_award, void, id, lv, fight, award);
DESCRIBE_ENUM("FormationType", FormationType, NORMAL, TEAM_BOSS, GUILD_ENEMY, GUILDFIGHT, LADDER, RANKING, REWARD, TIAN_TI, PIG, MAID,
              WORLDBOSS, NORMAL2V2, TOWER, TOWER_EQUIP_1, TOWER_EQUIP_2, TOWER_EQUIP_3, GOLD_SNATCH, HUNTING, GOLD_SNATCH_DEFEND,
              MANOR_BARRACKS, MANOR_BARRACKS_CAP, MANOR_CAP_OTHER, MANOR_MISSION, HEAVEN_BOX, DART, MAZE, LADDER_SUPER, Null);
DESCRIBE("PetPort", PetPort, void, Load, CleanQueue, AddKeyWord, KeyWordClear, (UpdateRolePet, overload<void()>));

// --- rows

List<Base_pet> PetPort::ListBase() {
  return ListBaseAll.where([](const Base_pet& row) { return row.isShow == 1; });
}
Ref<Base_pet> PetPort::SelectFirstBase(int id) {
  const Ref<Base_pet> row = ListBaseAll.find(id);
  return row && row->isShow == 1 ? row : nullptr;
}

Ref<Base_pet> PetPort::SelectFirstBase(std::string_view urlSwf) {
  return ListBaseAll.first([&](const Base_pet& row) { return row.isShow == 1 && row.urlSwf == urlSwf; });
}

List<Base_pet> PetPort::GetListBasePetByString(std::string_view ids) {
  List<Base_pet> rows;
  for (const int id : listOf<int>(ids))
    if (const Ref<Base_pet> row = SelectFirstBase(id)) rows.add(row);
  return rows;
}

Ref<Base_pet_grade> PetPort::GetPetGrade(int upgrade, int quality) {
  return ListBaseGrade.first([&](const Base_pet_grade& row) { return row.grade == upgrade && row.quality == quality; });
}
Ref<Base_exp> PetPort::GetBaseExp(int lv, int quality) {
  return ListBaseExp.first([&](const Base_exp& row) { return row.lv == lv && (row.quality == quality || row.quality == 0); });
}
Ref<Base_exp_part> PetPort::GetBaseExpPart(int lv) {
  return ListBaseExpPart.first([&](const Base_exp_part& row) { return row.lv == lv; });
}
Ref<Base_grow> PetPort::GetBaseGrow(int grow) {
  return ListBaseGrow.first([&](const Base_grow& row) { return row.grow == grow; });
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
    all[as<int>(parts[0])] = GetListBasePetByString(parts[1]);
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

int PetPort::GetCareerByDressUrlSwf(std::string_view swf) {
  const Ref<Base_equip> row = EquipPort::ListBaseEquip.first([&](const Base_equip& row) { return format("{0}", row.urlswf) == swf; });
  return row && !swf.empty() ? row->career : 1;
}

std::string PetPort::GetStarInfo(std::string_view grow) {
  const Ref<Base_grow> row = GetBaseGrow(as<int>(grow));
  return row ? say(357 + std::clamp(row->phase, 1, 4)) + text(row->star) + say(19020) : "";
}

std::string PetPort::GetSkillType(std::string_view kind) {
  const int number = as<int>(kind);
  return number >= 1 && number <= 4 ? say(1043 + number) : "";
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
    CheckForUserPetAction(held, json);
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

template <class Rule> static List<User_pet> those(const List<User_pet>& heroes, Rule rule) {
  List<User_pet> chosen;
  for (const Ref<User_pet> hero : heroes)
    if (rule(*hero)) chosen.add(hero);
  return chosen;
}
static Ref<User_pet> firstOf(const List<User_pet>& heroes) { return heroes.empty() ? nullptr : heroes[0]; }

List<User_pet> PetPort::GetAllUserPetCalled(bool haseRole) const {
  return those(heroes, [&](const User_pet& hero) { return hero.lv > 0 && (haseRole || !hero.IsRole()); });
}
List<User_pet> PetPort::GetUserPetsWithQuality(int quality) const {
  return those(heroes, [&](const User_pet& hero) { return hero.BasePet()->quality == quality; });
}
List<User_pet> PetPort::GetUserPetStone() const {
  return those(heroes, [](const User_pet& hero) { return hero.card > 0; });
}
Ref<User_pet> PetPort::GetUserPet() const { return firstOf(GetAllHeroPet()); }
Ref<User_pet> PetPort::GetUserPetName(std::string_view name) const {
  return firstOf(those(heroes, [&](const User_pet& hero) { return hero.BasePet()->name == name; }));
}

void PetPort::setUserName(const std::string& name) {
  for (const Ref<User_pet> hero : heroes) hero->userName = name;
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

Ref<User_pet> PetPort::GetMainRoleByList(const List<User_pet>& heroes, bool isUser) {
  const int roleId = loadedPlayer() ? loadedPlayer()->roleId : 0;
  return firstOf(those(heroes, [&](const User_pet& hero) { return hero.IsRole() && (!isUser || hero.pid == roleId); }));
}

int PetPort::GetMainRolePosition(int petID) {
  const std::vector<int> roles = listOf<int>(loadedPlayer() ? loadedPlayer()->haverole : "");
  const auto found = std::ranges::find(roles, petID);
  return found == roles.end() ? -1 : int(found - roles.begin());
}
int PetPort::GetCurrentRolePosition() { return loadedPlayer() ? GetMainRolePosition(loadedPlayer()->roleId) : -1; }

static Ref<Base_dress> hatOf(const Ref<User_pet>& role) {
  if (!role) return nullptr;
  for (const Ref<User_dress> dress : role->UserDresses())
    if (dress->isequip && dress->BaseDress() && dress->BaseDress()->part == 2) return dress->BaseDress();
  return nullptr;
}
std::string PetPort::getMainRoleHeadIconName() const {
  const Ref<User_pet> role = GetRoleMain();
  return hatOf(role) ? hatOf(role)->head : role ? role->BasePet()->DefalutURLPic() : "";
}
std::string PetPort::getMainRoleHeadIcon() const {
  const Ref<Base_dress> hat = hatOf(GetRoleMain());
  return "icon/head/" + (hat ? hat->head : port<UserPort>()->GetHeadIcon(nullptr));
}

// --- pickers

static HeroPetCardSort cardOf(const Ref<Base_pet>& row, const Ref<User_pet>& hero, std::string_view lineup) {
  HeroPetCardSort card{.sortId = row->sortId + 4, .sortQuality = row->quality, .sortBaseId = row->id, .userPet = hero, .basePet = row};
  if (!hero) return card;
  card.sortCard = hero->card;
  if (card.owned()) {
    card.sortId = 1, card.sortCall = 2, card.sortStar = hero->grow, card.sortLV = hero->lv;
    card.sortFormation = PetPort::IsPetInFormation(row->id, lineup);
  } else if (hero->card >= row->need) {
    card.sortId = 2, card.sortCall = 1;
  }
  return card;
}

std::vector<HeroPetCardSort> PetPort::GetPetSortList(int career, int heroType, bool lvUp, bool qualityUp, std::string_view lineup) const {
  std::vector<HeroPetCardSort> cards;
  for (const Ref<Base_pet> row : ListBase()) {
    if (row->lead || (career && row->career != career) || (heroType && row->heroType != heroType)) continue;
    cards.push_back(cardOf(row, heroes.find(row->id), lineup));
    if (qualityUp) cards.back().sortQuality = 6 - row->quality;
  }
  const auto place = [lvUp](const HeroPetCardSort& card) {
    return card.owned() ? std::array{0, -card.sortFormation, lvUp ? card.sortLV : -card.sortLV, -card.sortQuality, -card.sortStar}
                        : std::array{1, -card.sortCard, -card.sortCall, card.sortQuality, 0};
  };
  std::ranges::stable_sort(cards, {}, place);
  return cards;
}

std::vector<HeroPetCardSort> PetPort::GetPetSort(int career, int heroType, bool lvUp, bool qualityUp, FormationType formationType) const {
  using enum FormationType;
  std::string lineup = formationType == Null ? "" : GetFormationValue(formationType);
  if (formationType == NORMAL || formationType == HEAVEN_BOX) lineup += "," + GetFormationValue_AID(formationType);
  return GetPetSortList(career, heroType, lvUp, qualityUp, lineup);
}
