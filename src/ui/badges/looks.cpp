/*
 * Red dots that go out once the player has looked need a memory, which is kept under a name in two
 * copies: the preferences outlast the game, and the copy in memory answers due() and isNew(). A
 * begin() has to run first, as it fills the copy in memory. Changes to a record start from the
 * preferences, and keepLook then writes both copies so that they agree.
 */
#include "ui/badges/looks.h"

#include <algorithm>
#include <stdexcept>

#include "data/heroes/User_pet.h"
#include "services/Singleton.h"
#include "ui/badges/RedNodeInfoManager.h"

using Memory = RedMessageDataManager;

void keepLook(std::string_view name, const std::string& data) {
  Memory::Save2Local(name, data);
  Memory::SaveTempData(name, data);
}

void beginLook(std::string_view name, const std::string& atFirst) {
  const std::string stored = Memory::GetFromLocal(name);
  keepLook(name, stored.empty() ? atFirst : stored);
}

// Text that is empty, damaged or not an object gives null, so callers have a single case to test.
static Json recordIn(const std::string& stored) {
  try {
    const Json record = stored.empty() ? Json() : Json::parse(stored);
    return record.isObject() ? record : Json();
  } catch (const std::invalid_argument&) {
    return {};
  }
}
Json storedLook(std::string_view name) { return recordIn(Memory::GetFromLocal(name)); }

void DayLook::begin() const {
  const std::string today = text(Singleton::dayZero());
  beginLook(name, today);
  // Only the copy in memory goes back to today. The dot is therefore due after each login, even if
  // looked() had put it off until tomorrow.
  Memory::SaveTempData(name, today);
}

bool DayLook::due() const {
  int from = 0;
  // looked() stores the start of the next day, so this fails for the rest of today and holds again
  // once dayZero() has reached that value.
  return read(Json(Memory::GetTempFromLocal(name)), from) && Singleton::dayZero() >= from;
}

void DayLook::looked() const { keepLook(name, text(Singleton::dayZero() + 86400)); }

void SeenMap::begin(const std::map<int, int>& idByKey, const std::vector<int>& owns) {
  Json record = storedLook(name);
  // Without a record, owned things start as seen (1) and others as notOwned (-1), so a new device
  // doesn't light up everything. With a record, a key that is missing starts at -1 even if owned,
  // and gain() then makes it new.
  const bool isKnown = !record.isNull();
  for (const auto& [key, id] : idByKey)
    if (const std::string member = prefix + text(key); !record.has(member))
      record.set(member, {{"id", id}, {"isSee", int(!isKnown && std::ranges::count(owns, key) ? seen : notOwned)}});
  keepLook(name, record.isNull() ? "{}" : record.dump());
}

// Passing everything the player owns is harmless: entries that are already unseen or seen don't
// match notOwned and stay as they are.
void SeenMap::gain(const std::vector<int>& keys) { advance(keys, notOwned, unseen); }
void SeenMap::click(int key) { advance({key}, unseen, seen); }

void SeenMap::advance(const std::vector<int>& keys, State from, State to) {
  const Json record = storedLook(name);
  bool changed = false;
  for (const int key : keys)
    if (Json entry = record[prefix + text(key)]; entry["isSee"] == from) {
      // The entry shares its data with `record`, so this change is part of the text dumped below.
      entry.set("isSee", int(to));
      changed = true;
    }
  if (changed) keepLook(name, record.dump());
}

bool SeenMap::isNew(int key) {
  // Parses again only when the text in memory has changed. At first both SaveStr and jd are empty,
  // which fits an empty text: nothing is new.
  if (const std::string& raw = Memory::GetTempFromLocal(name); raw != SaveStr) jd = recordIn(SaveStr = raw);
  return jd[prefix + text(key)]["isSee"] == unseen;
}

namespace {
constexpr std::string_view roleSkillLook = "roleSkillLook";
enum { skillOpened = 1, skillSeen };

const char* skillKind(int type) { return type == 0 ? "skillNormal" : "skillAoyi"; }
std::string skillPlace(int career, int position) { return format("career_{0}/pos_{1}", career, position); }

struct CareerSlots {
  explicit CareerSlots(const std::string& entry) {
    // "1:1,1,0#…" is cut to "1:1,1,0", which gives career 1 and the flags 1, 1, 0. An entry
    // without a colon keeps career 0 and no flags, so it yields no unlocks.
    const std::vector<std::string> parts = split(entry.substr(0, entry.find('#')), ':');
    if (parts.size() > 1) {
      career = as<int>(Json(parts[0]));
      flags = split(parts[1]);
    }
  }
  int career = 0;
  std::vector<std::string> flags;
};

void addUnlocks(std::vector<RoleSkillChangeVo>& changes, const std::string& before, const std::string& after, int type) {
  const std::vector<std::string> was = split(before, '|'), is = split(after, '|');
  // Entries are paired by their place in the text, not by career, so both texts must list the
  // careers in the same order.
  for (size_t i = 0; i < std::min(was.size(), is.size()); ++i) {
    const CareerSlots old(was[i]);
    const std::vector<int> opened = RoleSkillLook::GetSkillUnlock(old.flags, CareerSlots(is[i]).flags, type);
    if (!opened.empty()) changes.push_back({type, old.career, opened});
  }
}
}  // namespace

void RoleSkillLook::begin() { beginLook(roleSkillLook, R"({"skillNormal":{},"skillAoyi":{}})"); }

std::vector<int> RoleSkillLook::GetSkillUnlock(const std::vector<std::string>& before, const std::vector<std::string>& after, int type) {
  std::vector<int> opened;
  // Normal skills skip position 0. For type 0, "1,0,0" becoming "1,1,0" gives {1}.
  for (size_t i = type == 0 ? 1 : 0; i < std::min(before.size(), after.size()); ++i)
    if (before[i] == "0" && after[i] == "1") opened.push_back(int(i));
  return opened;
}

std::vector<RoleSkillChangeVo> RoleSkillLook::GetlistSkillUnlock(const std::string& sbefore, const std::string& aafter,
                                                                 const std::string& saoyibefore, const std::string& saoyiafter) {
  std::vector<RoleSkillChangeVo> changes;
  addUnlocks(changes, sbefore, aafter, 0);
  addUnlocks(changes, saoyibefore, saoyiafter, 1);
  return changes;
}

void RoleSkillLook::CheckUserPetData(const User_pet& up, const Json& data) {
  if (!up.IsRole()) return;
  const auto changes = GetlistSkillUnlock(up.skillNormal, data["skillnormal"].str(), up.skillAoyi, data["skillaoyi"].str());
  const Json record = changes.empty() ? Json() : storedLook(roleSkillLook);
  // With no unlocks, or no usable record to mark them in, nothing is written.
  if (record.isNull()) return;
  for (const RoleSkillChangeVo& change : changes) {
    Json skills = record[skillKind(change.type)];
    for (const int position : change.pos) skills.set(skillPlace(change.career, position), int(skillOpened));
  }
  keepLook(roleSkillLook, record.dump());
}

bool RoleSkillLook::OnClickRoleSkill(int type, int career, int position) {
  const Json record = storedLook(roleSkillLook);
  Json skills = record[skillKind(type)];
  if (skills[skillPlace(career, position)] != skillOpened) return false;
  skills.set(skillPlace(career, position), int(skillSeen));
  keepLook(roleSkillLook, record.dump());
  return true;
}

bool RoleSkillLook::isNew(int type, int career, int position) {
  // skillKind() takes every type but 0 for secret arts, so other types must be turned away first.
  if (type != 0 && type != 1) return false;
  return recordIn(Memory::GetTempFromLocal(roleSkillLook))[skillKind(type)][skillPlace(career, position)] == skillOpened;
}
