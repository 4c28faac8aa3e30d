/*
 * Turns the record of one fighter into the values that the rest of the game asks him for.
 * SetData() copies raw numbers and packed strings; the getters unpack them on first use and keep
 * the result in memos. Skills depend on a chain: the worn weapon decides the career, and the
 * career picks one entry of the unpacked skills. The player's own heroes take their belongings
 * from the ports, others from their record. Some getters and SetData() also write into the
 * logged-in User. Memos outlive SetData(), so UpdateData() has to run after it, or old values
 * stay.
 */
#include "data/heroes/User_pet.h"

#include <algorithm>

#include "data/GameConfig.h"
#include "data/equipment/EquipPort.h"
#include "data/heroes/PetPort.h"
#include "data/items/DressPort.h"
#include "data/mounts/User_ride.h"
#include "data/player/UserPort.h"
#include "engine/core/log.h"
#include "services/Language.h"

DESCRIBE_ENUM("User_pet.DataType", User_pet::DataType, BasePet, BaseEnemy, SiegeCar, Idol, DefensiveTower);
// Pairs bind a member to a key that is spelled differently in the record. Members that aren't
// listed, such as posBuff, coe or townSkinID, don't come from the record and keep what the game
// gave them.
DESCRIBE("User_pet", User_pet, void, id, uid, pid, lv, grow, upgrade, blood, hunt_blood, pet_upgrade, bringup_lv, bringup_attributes,
         bringup_attributes2, bringup_activation, card, wh, resetwhnum, skill, position, position2, positionTower, positionPig,
         positionMaid, positionLadder, addBloodNum, revival, exp, property, tactics, equiplv, aoyistatus, troops, tpid_lv,
         (skillNormal, "skillnormal"), (skillAoyi, "skillaoyi"), skillawake, (awakeIds, "skillawakeid"), aoyiall, dressid, userName);

// Indexed by int(dataType), so the places must follow the order of DataType. base_Property() looks
// heroes up in HeroTables instead and doesn't ask the first place.
Question<Ref<Base_Property>(int id)> fighterRows[5];
Question<Ref<User_ride>()> equipedRide;
Question<std::vector<int>(int skin, const User_pet& hero)> siegeCarSkinBuffs;

// --- loading

// Reads skills, equipment, mount and dresses. Only other players' heroes have them in their record.
static void takeBelongings(User_pet& hero, const Json& data) {
  // A key that is missing leaves the memo alone; a key with an empty list sets an empty list.
  if (data.has("skills")) {
    List<User_skill> own;
    for (const Json& each : data["skills"].items()) own.add(make<User_skill>(each));
    hero.Skills(std::move(own));
  }
  if (data.has("equips")) {
    List<User_equip> worn;
    for (const Json& each : data["equips"].items()) worn.add(makeFrom<User_equip>(each));
    hero.Equips(std::move(worn));
  }
  if (data.has("rides")) hero.UserRide(makeFrom<User_ride>(data["rides"]));
  if (data.has("dresses")) {
    List<User_dress> worn;
    for (const Json& each : data["dresses"].items()) worn.add(make<User_dress>(each));
    hero.UserDresses(std::move(worn));
  }
}

void User_pet::SetData(const Json& data) {
  if (data.isNull()) return;
  // Kept before fill() overwrites it, since the comparison below decides whether the change is
  // announced.
  const std::string oldSkill = skill;
  fill(*this, data);
  const Ref<User> user = loadedPlayer();
  // The uid is compared after fill(), so it is the record's. Before the player is loaded, every
  // record is handled as another player's.
  if (!user || user->uid != uid) return takeBelongings(*this, data);
  // Announces the change under a key such as "skill1020" for pid 1020.
  if (skill != oldSkill) port<PetPort>()->AddKeyWord("skill" + text(pid), 1);
  if (!data.has("userName")) userName = user->name;
  // Only the hero who stands for the player himself sets this: "2" if his model is "Girl", else
  // "1".
  if (user->roleId == pid && base_Property()) user->pet = base_Property()->urlSwf == "Girl" ? "2" : "1";
}

void User_pet::SetEmptyData(int pid) {
  this->pid = pid;
  // Level 0 marks a hero who isn't owned: DicSkillNormal() then goes by the opening rules, and
  // tooYoungFor() by its general text.
  lv = upgrade = 0;
  bringup_lv = pet_upgrade = 1;
  grow = 6;
  // The row is found through pid, so pid has to be set first. Without a row the skill strings stay
  // as they were.
  const Ref<Base_pet> row = BasePet();
  if (!row) return;
  skillNormal = BaseSkill2User(row->skillProperty, 0);
  skillAoyi = BaseSkill2User(row->skillAoyiProperty, 0);
  skillawake = BaseSkill2User(row->skillAwakeProperty, 0);
}

// Goes through SetData() like a real record, so the packed strings must keep the record's format.
// Only pid differs from call to call.
void User_pet::SetFalseData(int pid) {
  Json data = {{"uid", 101106},
               {"id", 133906},
               {"lv", 1},
               {"grow", 6},
               {"upgrade", 0},
               {"exp", 0},
               {"card", 0},
               {"position", 0},
               {"position2", 0},
               {"positionTower", 0},
               {"positionPig", 0},
               {"positionMaid", 0},
               {"positionLadder", 0},
               {"userName", "dd"},
               {"blood", 100.0},
               {"hunt_blood", "100|100"},
               {"skillnormal", "1:1,1,1,1#0,1,2,3"},
               {"skillaoyi", "1:0#3"},
               {"skillawake", "1:0,0,0,0#1,2,3,4"},
               {"aoyiall", "1:0,0,0:-1|2:0,0,0:-1|3:0,0,0:-1|4:0,0,0:-1|5:0,0,0:-1"},
               {"dressid", "0,0,0,0"},
               {"tactics", "0|0,0,0"},
               {"skill", "0,0,0,0,0,0"},
               {"equiplv", 0},
               {"aoyistatus", 0},
               {"revival", 0},
               {"addBloodNum", 0},
               {"wh", 0},
               {"resetwhnum", 0}};
  data.set("pid", pid);
  SetData(data);
}

// Members that aren't named here keep their defaults in the copy, and the copy's dataType is
// BasePet. A new member that a preview needs must be added to one of the lists.
Ref<User_pet> User_pet::Copy() const {
  Ref<User_pet> copy = make<User_pet>();
  for (int User_pet::*field :
       {&User_pet::id, &User_pet::uid, &User_pet::pid, &User_pet::lv, &User_pet::grow, &User_pet::upgrade, &User_pet::card, &User_pet::wh,
        &User_pet::pet_upgrade, &User_pet::position, &User_pet::positionTower, &User_pet::positionPig, &User_pet::positionMaid,
        &User_pet::positionLadder, &User_pet::exp, &User_pet::addBloodNum, &User_pet::revival, &User_pet::equiplv, &User_pet::troops})
    (*copy).*field = this->*field;
  for (std::string User_pet::*field : {&User_pet::hunt_blood, &User_pet::skill, &User_pet::skillNormal, &User_pet::property,
                                       &User_pet::tactics, &User_pet::coe, &User_pet::dressid})
    (*copy).*field = this->*field;
  copy->blood = blood;
  // Get() works these two parts out for the player's heroes, but for others it returns what was
  // set. Without this line the copy of another player's hero would lack them.
  for (const Part part : {SciencePersonProperty, SciencePersonPropertyMul}) copy->Set(part, Get(part));
  // Hands over the finished list, so the copy doesn't unpack its own strings for it.
  copy->Skills(Skills());
  return copy;
}

// Keeps the careers and the number of skills but not their ids: "1:101,102" at level 3 becomes
// "1:3,3#0,0". An entry without a colon, "1", becomes "1:".
std::string User_pet::BaseSkill2User(std::string_view text, int lv) {
  std::vector<std::string> entries = split(text, '|');
  for (std::string& entry : entries) {
    const std::vector<std::string> parts = split(entry, ':');
    const size_t count = parts.size() > 1 ? split(parts[1]).size() : 0;
    entry = parts[0] + ":";
    // The parameter hides the function text(), hence the "::".
    if (count) entry += join(std::vector(count, ::text(lv))) + "#" + join(std::vector<std::string>(count, "0"));
  }
  return join(entries, "|");
}

// --- identity

bool User_pet::IsPlayer() const {
  // False for everyone until the player is loaded.
  const Ref<User> user = loadedPlayer();
  return user && user->uid == uid;
}

bool User_pet::IsRole() const {
  if (dataType == DataType::SiegeCar) return true;
  const Ref<Base_pet> row = BasePet();
  // BasePet() is null for enemies, idols and towers, so they are no leaders.
  return row && row->lead == 1;
}

// The tens of the station: 13 gives 1, 22 gives 2, 31 gives 3. Station 0 gives 0; anything else,
// such as 41 or the default -1, gives -1.
int User_pet::PetPosTMD() const { return posBuff == 0 ? 0 : posBuff >= 10 && posBuff < 40 ? posBuff / 10 : -1; }

bool User_pet::IsTargetToProperty(int target) const {
  if (target == 1) return true;
  // Wagons and towers have no hero row, so their targets must be answered before the row is asked
  // for. Beyond these, a fighter without such a row matches nothing.
  if (target == 10) return dataType == DataType::SiegeCar;
  if (target == 20) return dataType == DataType::DefensiveTower;
  const Ref<Base_pet> row = BasePet();
  if (!row) return false;
  const int card = row->card_type, band = PetPosTMD();
  switch (target) {
    case 2: return card == 1 || card == 4;
    case 3: return card == 2;
    case 4: return card == 4;
    case 5: return row->career == 2;
    case 6: return row->career == 3;
    case 11:
    case 12:
    // Counts the decks backwards: target 11 is deck 3, 12 is deck 2, 13 is deck 1. A hero with
    // card type 1 at station 22 matches target 12.
    case 13: return card == 1 && band == 14 - target;
    case 14: return card == 2 && band == 0;
    case 15:
    // Target 15 is deck 2 and 16 is deck 1; deck 3 has no target for card type 2. Target 14 above
    // takes station 0.
    case 16: return card == 2 && band == 17 - target;
    default: return false;
  }
}

// --- rows and belongings

const Ref<Base_Property>& User_pet::base_Property() const {
  // Neither changes of data nor UpdateData() drop this memo, so pid must not change once the row
  // has been found.
  return base.found([&]() -> Ref<Base_Property> {
    if (pid < 0) return nullptr;
    if (dataType == DataType::BasePet) return HeroTables::ListBaseAll.find(pid);
    return fighterRows[int(dataType)](pid);
  });
}
Ref<Base_pet> User_pet::BasePet() const {
  // The cast holds because rows for DataType::BasePet come from the hero table alone. Other kinds
  // have rows of other types and must get null here.
  return dataType == DataType::BasePet ? Ref<Base_pet>(static_cast<Base_pet*>(base_Property().get())) : nullptr;
}

const Ref<Base_grow>& User_pet::BGrow() const {
  return growRow.found([&] { return HeroTables::ListBaseGrow.first([&](const Base_grow& row) { return row.grow == grow; }); });
}

int User_pet::curCareer() const {
  return career([&] {
    // A leader's weapon goes before his row, so changing it can change the career and with it the
    // skills. -1 means neither weapon nor row. BaseEquip() needs no check, as weapon() skips
    // pieces without a row.
    const Ref<User_equip> held = GetWeapon();
    return held ? held->BaseEquip()->career : base_Property() ? base_Property()->career : -1;
  });
}
int User_pet::curPhase() const {
  return phase([&] { return HeroProgress::GetCurrentPhase(*this); });
}

Ref<User_equip> User_pet::weapon() const {
  for (const Ref<User_equip> equip : Equips())
    if (const Ref<Base_equip> row = equip->BaseEquip(); row && row->type == 1) return equip;
  return nullptr;
}

const List<User_equip>& User_pet::Equips() const {
  // Also ends the recursion: weapon() below calls Equips() again and must find the memo filled.
  if (equips) return equips.last();
  const bool own = IsPlayer();
  equips([&] { return own ? port<EquipPort>()->GetUserEquipList(pid) : List<User_equip>(); });
  if (own && IsRole())
    if (const Ref<User_equip> held = weapon()) loadedPlayer()->equip = text(held->eid);
  return equips.last();
}

const Ref<User_ride>& User_pet::UserRide() const {
  // Only the player's own leaders ask for the mount; for others this returns what was set.
  if (ride || !IsPlayer() || !IsRole()) return ride.last();
  const Ref<User_ride>& found = ride.found([] { return equipedRide(); });
  loadedPlayer()->ride = found ? text(found->rid) : "";
  return found;
}

// Another player's hero has only the dress that can be seen: the others aren't sent.
static List<User_dress> shownDress(const User_pet& hero) {
  List<User_dress> worn;
  const std::vector<int> ids = hero.CurDress();
  // The second number of dressid is the visible dress: "0,15,0,0" shows dress 15. A shorter list
  // or a 0 there means none.
  if (ids.size() < 2 || ids[1] == 0) return worn;
  const Ref<User_dress> shown = make<User_dress>();
  shown->did = ids[1];
  worn.add(shown);
  return worn;
}

// The models of the dresses, in the order of their parts, and of the weapon.
static std::string modelsOf(const List<User_dress>& worn, const Ref<User_equip>& weapon) {
  std::string models[4];
  // Parts 1 to 4 go to places 0 to 3; a dress without a row or with another part is passed over.
  for (const Ref<User_dress> dress : worn)
    if (const Ref<Base_dress> row = dress->BaseDress(); row && row->part >= 1 && row->part <= 4) models[row->part - 1] = row->urlswf;
  // Comes after the dresses because the weapon takes the last place, even from a dress of part 4.
  // Empty places stay in the text, so each model keeps its position.
  if (weapon) models[3] = text(weapon->BaseEquip()->urlswf);
  return join({std::begin(models), std::end(models)});
}

const List<User_dress>& User_pet::UserDresses() const {
  if (dresses) return dresses.last();
  if (!IsPlayer()) return dresses([&] { return shownDress(*this); });
  if (!IsRole()) return dresses.last();
  dresses([&] { return port<DressPort>()->GetEquipedUserDresses(pid); });
  // Written for the player's main hero only, and only when the dresses are fetched anew.
  // GetWeapon() may fill Equips() on the way.
  const std::string models = modelsOf(dresses.last(), GetWeapon());
  if (const Ref<User> user = loadedPlayer(); pid == user->roleId) user->dress = models;
  return dresses.last();
}

std::vector<Ref<User_skill_buff>> User_pet::dressSkillBuffs() const {
  std::vector<Ref<User_skill_buff>> buffs;
  // Another player's hero has these buffs only if a town skin was set for him; the player's own
  // heroes ask with -1.
  if (!IsPlayer() && townSkinID == -1) return buffs;
  for (const int id : siegeCarSkinBuffs(IsPlayer() ? -1 : townSkinID, *this)) buffs.push_back(make<User_skill_buff>(1, id));
  return buffs;
}

// --- skills

// Returns whether a skill opens only after the hero's first level. For heroes that the player doesn't have yet.
static bool opensLater(const User_skill& skill, int position) {
  const Ref<Base_skill_open> rule = skill.GetBaseOpen(position);
  // A position without a rule counts as open from the start.
  return rule && rule->lv > 1;
}

const std::map<int, SkillStatuVo>& User_pet::DicSkillNormal() const {
  return normal([&] {
    std::map<int, SkillStatuVo> all;
    if (dataType == DataType::SiegeCar) return all;
    SkillStatuVo state;
    // Starts from the hero's full set of skills and lays the levels from the record over it, so
    // skills that the record doesn't mention remain in the list.
    state.SetDataNormal(*this);
    if (const Ref<Base_pet> row = BasePet())
      for (const std::string& entry : split(skillNormal, '|')) {
        SkillStatuVo raised;
        raised.SetData(1, entry, *row);
        state.takeLevels(raised);
        // The two lists are matched by index, and positions in the rules count from 1. An owned
        // hero goes by his record: levels "1,0" close the second skill. One at level 0 goes by the
        // opening rules.
        for (size_t i = 0; i < std::min(state.listUser.size(), raised.listUser.size()); ++i)  // level 0: not open yet
          if (lv > 0 ? raised.listUser[i]->lv < 1 : opensLater(*state.listUser[i], int(i) + 1)) state.listUser[i]->lv = 0;
      }
    all[state.career] = std::move(state);
    return all;
  });
}

// Shared by ultimates (type 3) and awakened skills (type 5). Without everyCareer only the entry of
// the row's career is kept; leaders need them all, since a weapon can change theirs. If a career
// comes twice, the later entry stays.
static std::map<int, SkillStatuVo> skillStates(const User_pet& hero, int type, const std::string& text, bool everyCareer) {
  std::map<int, SkillStatuVo> all;
  const Ref<Base_pet> row = hero.BasePet();
  if (!row) return all;
  for (const std::string& entry : split(text, '|')) {
    SkillStatuVo state;
    state.SetData(type, entry, *row);
    if (type == 5) state.SetAwakeSkillData(entry, *row, hero.skillawakeid());
    if (everyCareer || state.career == row->career) all[state.career] = std::move(state);
  }
  return all;
}
const std::map<int, SkillStatuVo>& User_pet::DicSkillAoyi() const {
  return ultimate([&] { return skillStates(*this, 3, skillAoyi, IsRole()); });
}
const std::map<int, SkillStatuVo>& User_pet::DicSkillAwake() const {
  return awakened([&] { return skillStates(*this, 5, skillawakeid().empty() ? "" : skillawake, false); });
}
const std::map<int, AoyiStatus>& User_pet::DicAoyiStatus() const {
  return ultimateStates([&] {
    std::map<int, AoyiStatus> all;
    for (const std::string& entry : split(aoyiall, '|')) {
      const AoyiStatus state(entry);
      all[state.career] = state;
    }
    return all;
  });
}

const List<User_skill>& User_pet::Skills() const {
  return skills([&] {
    // Both calls return the same remembered map, which is what makes comparing with end() valid.
    const auto state = DicSkillNormal().find(curCareer());
    if (state == DicSkillNormal().end()) return List<User_skill>();
    for (const Ref<User_skill> skill : state->second.listUser)
      if (skill->lv < 1) skill->useless = true;
    return state->second.listUser;
  });
}

template <class Rule> static List<User_skill> some(const List<User_skill>& all, Rule rule) {
  List<User_skill> chosen;
  for (const Ref<User_skill> skill : all)
    if (skill->lv > 0 && rule(*skill)) chosen.add(skill);
  return chosen;
}
List<User_skill> User_pet::EquipedSkills() const {
  return some(Skills(), [](const User_skill& skill) { return skill.equip >= 1; });
}
List<User_skill> User_pet::PassiveSkills() const {
  return some(Skills(), [](const User_skill& skill) { return skill.Type() == 5; });
}
List<User_skill> User_pet::AutoReleaseSkill() const {
  // Neither put on nor passive (type 5). Leaders get an empty list.
  return IsRole() ? List<User_skill>() : some(Skills(), [](const User_skill& skill) { return skill.equip == 0 && skill.Type() != 5; });
}

std::string User_pet::skillawakeid() const {
  // The record's ids go first; otherwise the row gives them: "1:101,102" yields "101,102", and a
  // text without a colon is taken whole.
  if (!awakeIds.empty()) return awakeIds;
  const std::vector<std::string> parts = split(BasePet() ? BasePet()->skillAwakeProperty : "", ':');
  return parts.empty() ? "" : parts[parts.size() > 1 ? 1 : 0];
}

std::string User_pet::aoyiCurrID() const {
  const auto state = DicSkillAoyi().find(curCareer());
  if (state == DicSkillAoyi().end()) return "";
  const auto& [career, putOns, skills, slots] = state->second;
  // The lists run in parallel, and the first place that isn't "0" decides. If they differ in
  // length, the surplus is ignored.
  for (size_t i = 0; i < std::min(putOns.size(), skills.size()); ++i)
    if (putOns[i] != "0") return text(skills[i]->skillid);
  return "";
}

bool User_pet::hasOpenAoyi() const {
  const Ref<Base_skill_aoyiopen> row = HeroTables::BaseSkilAoyiOpen.first([&](const Base_skill_aoyiopen& row) { return row.pid == pid; });
  // Compares with upgrade, not with the level. A hero without a row in the table has none open.
  return row && upgrade >= as<int>(row->property);
}

Ref<Base_skill_awakeopen> User_pet::SkillAwake() const {
  const Ref<Base_skill_awakeopen> row =
      HeroTables::ListBaseSkillAwakeOpen.first([&](const Base_skill_awakeopen& row) { return row.pid == pid; });
  if (!row) logWarning("查看一下base_skill_awakeopen有木有pid==" + text(pid) + "的数据");
  return row;
}

Ref<User_skill_tactics> User_pet::SkillTactics() const {
  const std::vector<std::string> parts = split(tactics, '|');
  // Only the number before the bar counts: "3|1,0,0" gives 3, while "0|0,0,0" gives null, as for
  // anyone but a leader.
  const int tid = parts.empty() ? 0 : as<int>(parts[0]);
  return tid && IsRole() ? make<User_skill_tactics>(pid, tid) : nullptr;
}

std::vector<User_skill_pointData> User_pet::ListBurstNeed() const {
  std::vector<User_skill_pointData> all;
  for (const std::string& need : split(BasePet() ? BasePet()->burstneed : "")) all.emplace_back(need);
  return all;
}

// --- levels

std::string User_pet::tooYoungFor(int level) const {
  if (lv >= level) return "";
  // An owned hero is named in the message, so call this for fighters with a hero row.
  return lv > 0 ? say("Heroes/needsLevel", BasePet()->name, level, lv) : say("Skills/needsHeroLevel", level);
}
int User_pet::LvExp() const { return HeroProgress::GetFormatPetExp(*this, GameConfig::PET_LV_MAX).first; }
int User_pet::LvExpMax() const { return HeroProgress::GetFormatPetExp(*this, GameConfig::PET_LV_MAX).second; }

// --- dropping derived values

void User_pet::drop(unsigned changes) {
  // Other code may still hold these skills, so they are told before the list goes. An empty memo
  // is not filled just for this.
  if (skills)
    for (const Ref<User_skill> skill : skills.last()) skill->UpdateData();
  if (changes & onHero) growRow.drop();
  if (changes & onEquip) equips.drop();
  if (changes & onRide) ride.drop();
  if (changes & onAny) {
    dresses.drop();
    skills.drop();
    normal.drop();
    ultimate.drop();
    awakened.drop();
    ultimateStates.drop();
    career.drop();
    phase.drop();
  }
  forget(changes);
  LeaveFight();
}

void User_pet::LeaveFight() {
  ForgetFightProperty();
  hpPercent = mpPercent = "";
}

void User_pet::UpdateData(const KeyWords& keys) {
  static constexpr struct {
    std::string_view key;
    // Each known key adds its bit to onAny, and a "pet" key counts only for the hero with that
    // pid.
    Change change;
  } named[] = {{"equip", onEquip}, {"title", onTitle},           {"ride", onRide},
               {"maid", onMaid},   {"sciencePerson", onScience}, {"artifact", onArtifact}};
  unsigned changes = onAny;
  if (keys.contains("pet" + text(pid))) changes |= onHero;
  for (const auto& [key, change] : named)
    if (keys.contains(key)) changes |= change;
  drop(changes);
}

void User_pet::UpdateData() {
  // Others' belongings came with their record and can't be fetched again, so dropping them would
  // lose them.
  if (!IsPlayer()) return;
  drop(everything);
  aoyistatus = 0;
}
