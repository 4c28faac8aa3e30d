/*
 * Registers the fields of the raid rows and resolves what some of them hold as text or ids: a
 * defence's attacks become skills, an avatar id becomes its row. The skills are looked up once per
 * defence and kept, the avatars at each call.
 */
#include "data/manor/raids.h"

#include "data/heroes/HeroTables.h"
#include "data/player/UserPort.h"

DESCRIBE("base_homeland_defense", Base_homeland_defense, Base_Property, attacks, type, series, open, isshow);
DESCRIBE("base_homeland_defense_lv", Base_homeland_defense_lv, void, id, did, lv, cost, property);
DESCRIBE("base_homeland_defense_type", Base_homeland_defense_type, void, id, type, name);
DESCRIBE("User_homeland_defense", User_homeland_defense, void, id, uid, did, lv, equiped);
DESCRIBE("base_homeland_fight", Base_homeland_fight, void, id, name, conditionInfo, battleData, enemyData);
// The last three fields go through unlessNull. afterRead then sets avatar again, with 1 as the
// fallback.
DESCRIBE("User_homeland_cell", User_homeland_cell, void, id, uid, hid, total, lock_uid_lv, lock_uid, lock_times, is_lock, formation,
         formation_fight, (roleId, unlessNull<int>), (name, unlessNull<std::string>), (avatar, unlessNull<int>));
DESCRIBE("User_homeland_recording", User_homeland_recording, void, id, uid, iswin, times, type, ouid, ouid_name, ouid_fight, info, ouid_lv,
         ouid_roleId, ouid_avatar);
DESCRIBE("base_homeland_rank", Base_homeland_rank, void, id, lv, name, integral, single_integral, single_award_win, single_award_lose,
         season_award);
DESCRIBE("User_homeland_rank", User_homeland_rank, void, id, uid, rand_lv, integral);

const List<Base_skill>& Base_homeland_defense::listAtks() const {
  // The lookup runs at the first call only, so attacks must be filled in before it. The reference
  // points into this row's memo and must not outlive the row.
  return attackRows([&] { return HeroTables::SkillsOf(attacks); });
}

Ref<Base_avatar> User_homeland_cell::baseAvatar() const { return UserPort::ListBaseAvatar.find(avatar); }
Ref<Base_avatar> User_homeland_recording::baseAvatar() const { return UserPort::ListBaseAvatar.find(ouid_avatar); }
