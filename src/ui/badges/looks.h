// What the player has looked at, kept for each player on this device. A branch of the tree of red dots begins its record when it grows.
#pragma once
#include <map>
#include <string>
#include <vector>

#include "engine/core/json.h"

void keepLook(std::string_view name, const std::string& data);      // in the preferences and in memory
void beginLook(std::string_view name, const std::string& atFirst);  // memory takes what is stored
Json storedLook(std::string_view name);                             // an object; null when there is none or it can't be read

// A screen that is worth a look once a day, and again after each login.
struct DayLook {
  std::string_view name;
  void begin() const;
  bool due() const;
  void looked() const;  // until tomorrow
};

// Things that are new from when the player gains them until he taps them.
//   SeenMap heroLook{"heroLook", "pet_"};      {"pet_1001": {"id": 1001, "isSee": 0}, …}
class SeenMap {
 public:
  enum State { notOwned = -1, unseen, seen };
  SeenMap(std::string name, std::string prefix) : name(std::move(name)), prefix(std::move(prefix)) {}
  // All that there are; those that an update has brought join the stored ones. A device that knows nothing of him yet takes what he
  // `owns` as looked at.
  void begin(const std::map<int, int>& idByKey, const std::vector<int>& owns);
  void gain(const std::vector<int>& keys);  // all that he owns
  void click(int key);
  bool isNew(int key);

 private:
  void advance(const std::vector<int>& keys, State from, State to);
  const std::string name, prefix;
  Json jd;  // as read from SaveStr
  std::string SaveStr;
};

// Skills of the lord that have opened together.
struct RoleSkillChangeVo {
  int type = 0;  // 0 normal skills, 1 secret arts
  int career = 0;
  std::vector<int> pos;
};

// The lord's skills, from when they open until he taps them. Their states read "1:1,1,0#…|2:1,0,0#…", by career.
struct RoleSkillLook {
  static void begin();
  static std::vector<int> GetSkillUnlock(const std::vector<std::string>& before, const std::vector<std::string>& after, int type);
  static std::vector<RoleSkillChangeVo> GetlistSkillUnlock(const std::string& sbefore, const std::string& aafter,
                                                           const std::string& saoyibefore, const std::string& saoyiafter);
  static void CheckUserPetData(const struct User_pet& up, const Json& data);  // before `data` is read into him
  static bool OnClickRoleSkill(int type, int career, int position);           // true: it was new
  static bool isNew(int type, int career, int position);
};
