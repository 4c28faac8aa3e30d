// Beasts, which fight beside the wagon: table rows, and the player's own with their souls and chips.
#pragma once
#include "data/mounts/Base_mount.h"

class User_skill;

struct Base_animal : MountRow {
  static inline const Table<Base_animal> table{"base_animal"};
  std::string urlpic2;
  static Ref<Base_animal> shown(int id);  // null: not in the game
  int skillId() const;                    // "101,205L3": 205; -1: none
  Json PropertyData() const { return columnDocument(property); }
};

struct Base_animal_exp : MountStep {
  static inline const Table<Base_animal_exp> table{"base_animal_exp"};
  int is_top = 0;
};

struct User_animal : Object {
  int id = 0, uid = 0, rid = 0, lv = 0, grow = 0, exp = 0, cooling_time = 0;
  std::string skill;
  Ref<Base_animal> BaseRide() const { return Base_animal::shown(rid); }
  bool IsHatching() const { return lv == 0; }
  Ref<User_animal> Copy() const;  // for previews
  Stats Property() const;
  Stats PropertyNextLV() const;  // after the next step
  Stats PropertyCollect() const;
  Ref<User_skill> UserSkill() const;
  static Stats PerminentProperty();  // the player's bonus for all owned beasts
};

extern Question<List<User_animal>()> playerAnimals;

struct Base_animal_beast : MountSoulRow {
  static inline const Table<Base_animal_beast> table{"base_animal_beast"};
};

struct User_animal_beast : MountSoul {
  Ref<Base_animal_beast> BaseData() const { return Base_animal_beast::table.find(bid); }
};

struct Base_animal_chip : MountChipRow {
  static inline const Table<Base_animal_chip> table{"base_animal_chip"};
  int id = 0, rid = 0;
  explicit Base_animal_chip(int rid = 0);  // the chips of this beast, for display
  static Ref<Base_animal_chip> of(int rfid);
  Ref<Base_animal> BaseRide() const { return Base_animal::shown(rfid); }
};

struct User_animal_chip : Object {
  int id = 0, uid = 0, rfid = 0, num = 0;
  Ref<Base_animal> BaseRide() const { return Base_animal::shown(rfid); }
  Ref<Base_animal_chip> BaseRideChip() const { return Base_animal_chip::of(rfid); }
};

struct User_animal_challenge : MountChallenge {};
