// Any player's fighter: a hero, or an enemy, wagon, idol or tower that fights like one.
#pragma once
#include "data/equipment/User_equip.h"
#include "data/heroes/Base_pet.h"
#include "data/heroes/HeroLooks.h"
#include "data/heroes/HeroStats.h"
#include "data/heroes/User_skill.h"
#include "data/items/User_dress.h"

using KeyWords = std::map<std::string, int, std::less<>>;  // what a reply has changed: "pet1020", "equip", "title", …

struct User_ride;

class User_pet : public Object, public IPropertyJson, public HeroStats, public HeroLooks {
 public:
  enum class DataType { BasePet, BaseEnemy, SiegeCar, Idol, DefensiveTower };

  explicit User_pet(DataType kind = DataType::BasePet) : dataType(kind) {}
  explicit User_pet(const Json& data) { SetData(data); }
  void SetData(const Json& data);  // keeps derived values: UpdateData() drops them at the end of the reply
  void SetEmptyData(int pid);      // for a hero that the player doesn't have yet
  Ref<User_pet> Copy() const;      // for previews

  int id = 0, uid = 0, pid = 0, lv = 0, grow = 0, pet_upgrade = 0, upgrade = 0, bringup_lv = 0, card = 0, wh = 0, resetwhnum = 0;
  int position = 0, position2 = 0, positionTower = 0, positionPig = 0, positionMaid = 0,
      positionLadder = 0;  // slots in line-ups; 0: not in it
  int posBuff = -1;        // the hero's station, for buffs that depend on it
  int addBloodNum = 0, revival = 0, aoyistatus = 0, exp = 0, equiplv = 0, troops = 0, tpid_lv = 0, townSkinID = -1;
  float blood = 0;
  std::string hunt_blood, hpPercent, mpPercent, bringup_attributes, bringup_attributes2, bringup_activation, property, tactics, aoyiall,
      skillNormal, skillAoyi, skillawake, dressid, userName, nameInfo, skill;
  std::string awakeIds;           // the skill in each awakening slot, 0: none
  std::string coe = "1,1,1,1,1";  // factors of pAtk, mAtk, pDef, mDef, hp
  const DataType dataType = DataType::BasePet;

  bool IsPlayer() const;  // belongs to the logged-in player
  bool IsRole() const;    // a leader, or a wagon
  bool IsFormation() const { return position > 0 || positionLadder > 0 || positionMaid > 0 || positionPig > 0 || positionTower > 0; }
  int PetPosTMD() const;  // the deck of posBuff: 1 to 3; 0: the wagon itself, -1: none
  bool IsTargetToProperty(int target) const override;

  // --- rows and belongings
  const Ref<Base_Property>& base_Property() const;
  Ref<Base_pet> BasePet() const;  // null: not a hero
  const Ref<Base_grow>& BGrow() const;
  int curCareer() const;
  int curPhase() const;  // the phase of the looks; a leader's depends on equipment. Abilities depend on BGrow()->phase
  const List<User_equip>& Equips() const;
  void Equips(List<User_equip> worn) { equips.set(std::move(worn)); }
  Ref<User_equip> weapon() const;
  Ref<User_equip> GetWeapon() const { return IsRole() ? weapon() : nullptr; }  // null unless this is a leader
  const Ref<User_ride>& UserRide() const;
  void UserRide(Ref<User_ride> ride) { this->ride.set(std::move(ride)); }
  const List<User_dress>& UserDresses() const;
  void UserDresses(List<User_dress> worn) { dresses.set(std::move(worn)); }
  std::vector<int> CurDress() const { return listOf<int>(dressid); }
  std::vector<Ref<User_skill_buff>> dressSkillBuffs() const;

  // --- skills
  const List<User_skill>& Skills() const;
  void Skills(List<User_skill> own) { skills.set(std::move(own)); }
  const std::map<int, SkillStatuVo>& DicSkillNormal() const;  // skills by career
  const std::map<int, SkillStatuVo>& DicSkillAoyi() const;
  const std::map<int, SkillStatuVo>& DicSkillAwake() const;
  const std::map<int, AoyiStatus>& DicAoyiStatus() const;
  std::string skillawakeid() const;
  std::string aoyiCurrID() const;  // the ultimate in use
  Ref<User_skill_tactics> SkillTactics() const;
  std::vector<User_skill_pointData> ListBurstNeed() const;
  static std::string BaseSkill2User(std::string_view text, int lv);  // "1:101,102|2:201" at level 0 becomes "1:0,0#0,0|2:0#0"

  std::string tooYoungFor(int level) const;  // the reason if the hero's level is too low, else empty
  int LvExp() const;
  int LvExpMax() const;

  void UpdateData(const KeyWords& keys);  // drops derived values that these changes affect
  void UpdateData();                      // drops all derived values; only for the player's heroes
  void LeaveFight();                      // drops values of the last fight

  // --- not used by the game yet
  void SetFalseData(int pid);
  List<User_skill> EquipedSkills() const;
  List<User_skill> PassiveSkills() const;
  List<User_skill> AutoReleaseSkill() const;
  bool hasOpenAoyi() const;
  Ref<Base_skill_awakeopen> SkillAwake() const;

 private:
  void drop(unsigned changes);

  Memo<int> career, phase;
  Memo<Ref<Base_Property>> base;
  Memo<Ref<Base_grow>> growRow;
  Memo<List<User_equip>> equips;
  Memo<Ref<User_ride>> ride;
  Memo<List<User_dress>> dresses;
  Memo<List<User_skill>> skills;
  Memo<std::map<int, SkillStatuVo>> normal, ultimate, awakened;
  Memo<std::map<int, AoyiStatus>> ultimateStates;
};

extern Question<Ref<Base_Property>(int id)> fighterRows[5];  // one for each DataType, answered where its table is
extern Question<Ref<User_ride>()> equipedRide;               // the mount that the player rides in the normal line-up
extern Question<std::vector<int>(int skin, const User_pet& hero)> siegeCarSkinBuffs;  // skin -1: the player's own, if skins are unlocked
