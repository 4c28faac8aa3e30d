// Mounts: table rows, and the player's own with their souls and chips.
#pragma once
#include "data/mounts/Base_mount.h"

class User_pet;
class User_skill;

struct Base_ride : MountRow {
  static inline const Table<Base_ride> table{"base_ride"};
  std::string skillBgUrl;
  static Ref<Base_ride> shown(int id);  // null: not in the game
  std::string priceAtStatue() const;    // the price at the manor's statue
  int skillId() const;                  // "205L3" is 205
  const SkillsByCareer& ListSkillProperty() const override;
  std::string about() const;  // stats and description

 private:
  Memo<SkillsByCareer> attacks;
};

struct Base_ride_exp : MountStep {
  static inline const Table<Base_ride_exp> table{"base_ride_exp"};
  int id = 0;
  int attack = 0;  // attack of the mount as a fighter
};

struct User_ride : Object {
  int id = 0, uid = 0, rid = 0, equip = 0, exp = 0, grade = 0, star = 0, equipGuild = 0, revival = 0, hatchTime = 0, cooling_time = 0,
      equipFs = 0;
  int lv = 0;       // 0: not hatched
  int starAdd = 0;  // grade-ups taken
  int grow = 0;     // growth steps taken at this level
  bool status = false, equipTower = false, equipPig = false, equipMaid = false, equipLadder = false;
  bool isUsed = false;  // beaten in the climbing tower: it can't fight there until it is revived
  std::string skill;
  Ref<Base_ride> BaseRide() const { return Base_ride::shown(rid); }
  bool IsHatching() const { return lv == 0 && hatchTime > 0; }
  Ref<User_ride> Copy() const;  // for previews
  Stats Property() const;
  Stats PropertyNextLV() const;  // after the next step
  Stats PropertyCollect() const;
  Ref<User_skill> UserSkill() const;
  Ref<User_pet> UserRide2UserPet() const;  // the mount as a fighter

  static Stats PerminentProperty();                             // the player's bonus for all owned mounts
  static Ref<User_pet> GetUserRideFromJson(const Json& rides);  // another player's first hatched mount, as a fighter
};

extern Question<List<User_ride>()> playerRides;

struct Base_ride_beast : MountSoulRow {
  static inline const Table<Base_ride_beast> table{"base_ride_beast"};
};

struct User_ride_beast : MountSoul {
  Ref<Base_ride_beast> BaseData() const { return Base_ride_beast::table.find(bid); }
};

struct Base_ride_chip : MountChipRow {
  static inline const Table<Base_ride_chip> table{"base_ride_chip"};
  int id = 0;
  Ref<Base_ride> BaseRide() const { return Base_ride::shown(rfid); }
};

// The chips of one mount, for display.
struct Base_RideChip : MountChipRow {
  int id = 0, rid = 0;
  explicit Base_RideChip(int rid = 0);
  Ref<Base_ride> BaseRide() const { return Base_ride::shown(rfid); }
};

struct User_ride_chip : Object {
  int id = 0, uid = 0, rfid = 0, num = 0;
  Ref<Base_ride> BaseRide() const;  // the first mount that costs these chips
};

struct User_ride_challenge : MountChallenge {};

struct User_ride_challenge_record : Object {
  int id = 0, uid = 0, ouid = 0, lv = 0, fight = 0, avatar = 0, ladder_rank = 0, iswin = 0, time = 0;
  std::string name, formation, info;
};

struct User_riding : Object {
  int id = 0, iid = 0, slv = 0, card = 0;
  std::string uid;
};
