// Remembers what each player on this device has looked at. A branch of red dots calls begin() as it is added to the tree.
#pragma once
#include <map>
#include <string>
#include <vector>

#include "engine/core/json.h"

void keepLook(std::string_view name, const std::string& data);      // stores it in the preferences and in memory
void beginLook(std::string_view name, const std::string& atFirst);  // loads it from the preferences into memory
Json storedLook(std::string_view name);                             // an object; null: missing or damaged

// A red dot that lights up once a day, and after each login, until the player looks.
struct DayLook {
  std::string_view name;
  void begin() const;
  bool due() const;
  void looked() const;  // turns the dot off until tomorrow
};

// Marks things as new from when the player gains them until they are tapped.
//   SeenMap heroLook{"heroLook", "pet_"};      stores {"pet_1001": {"id": 1001, "isSee": 0}, …}
class SeenMap {
 public:
  enum State { notOwned = -1, unseen, seen };
  SeenMap(std::string name, std::string prefix) : name(std::move(name)), prefix(std::move(prefix)) {}
  // Adds things that aren't in the record yet. If this device has no record of the player, all in `owns` count as seen.
  void begin(const std::map<int, int>& idByKey, const std::vector<int>& owns);
  void gain(const std::vector<int>& keys);  // keys: all that the player owns now
  void click(int key);
  bool isNew(int key);

 private:
  void advance(const std::vector<int>& keys, State from, State to);
  const std::string name, prefix;
  Json jd;  // SaveStr, parsed
  std::string SaveStr;
};

// Skills of the lord that have been unlocked together.
struct RoleSkillChangeVo {
  int type = 0;  // 0 normal skills, 1 secret arts
  int career = 0;
  std::vector<int> pos;
};

// Marks the lord's skills as new from when they are unlocked until they are tapped. Their states are a text such as
// "1:1,1,0#…|2:1,0,0#…", by career.
struct RoleSkillLook {
  static void begin();
  static std::vector<int> GetSkillUnlock(const std::vector<std::string>& before, const std::vector<std::string>& after, int type);
  static std::vector<RoleSkillChangeVo> GetlistSkillUnlock(const std::string& sbefore, const std::string& aafter,
                                                           const std::string& saoyibefore, const std::string& saoyiafter);
  static void CheckUserPetData(const struct User_pet& up, const Json& data);  // call it before `data` is read into `up`
  static bool OnClickRoleSkill(int type, int career, int position);           // returns whether it was new
  static bool isNew(int type, int career, int position);
};
