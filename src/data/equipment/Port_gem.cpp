#include "data/equipment/Port_gem.h"

#include <algorithm>

#include "data/player/UserPort.h"

DESCRIBE("base_gem", Base_gem, PropertyJson, id, name, quality, type, prevStoneID, nextStoneID, lv, info, urlPic, red_info, price);
DESCRIBE("base_gem_hole", Base_gem_hole, void, hole, open_lv);
DESCRIBE("base_gem_punching", Base_gem_punching, void, id, pos, quality, rate, cost);
DESCRIBE("base_gem_compose", Base_gem_compose, void, type, gpoint, glv, composable);
DESCRIBE("base_gem_change", Base_gem_change, void, lv, award, cost);
DESCRIBE("User_gem", User_gem, void, id, uid, gid, num);
DESCRIBE("Port_gem", Port_gem, void, Load);

bool Base_gem::IsRedCareerCanDress(int career) const {
  const Json careers = RedJsonData()["career"];
  const std::vector<int> all = listOf<int>(careers);
  return careers == "0" || std::ranges::count(all, career);
}

std::map<int, GemComposeData> Base_gem_compose::GemComposeData() const {
  std::map<int, ::GemComposeData> all;
  for (const std::string& entry : split(gpoint))
    if (const std::vector<std::string> parts = split(entry, ':'); parts.size() == 2)
      all[as<int>(parts[0])] = {as<int>(parts[0]), as<int>(parts[1])};
  return all;
}

Ref<Base_gem> User_gem::BaseGem() const { return Port_gem::ListBaseGem.find(gid); }

void Port_gem::Load(const Json& json) {
  for (const Json& each : pieces(json)) AddUserGem(each);
}

// Whoever listens gets the stack that changed, or nothing when one came or went.
void Port_gem::AddUserGem(const Json& json) {
  const int gid = as<int>(json["gid"]);
  if (!ListBaseGem.find(gid)) return;
  const bool held = bool(gems.find(gid));
  if (held || as<int>(json["num"]) >= 1) gems.merge(json);
  Ref<User_gem> stack = held ? gems.find(gid) : nullptr;
  if (stack && stack->num < 1) gems.remove(gid), stack = nullptr;
  onValueChanged(stack);
}

int Port_gem::GetGemInBag(int gid) const {
  const Ref<User_gem> stack = gems.find(gid);
  return stack ? stack->num : 0;
}

Ref<User_gem> Port_gem::GetNewUserGem(int gid, int num, int uid) {
  return make<User_gem>(uid == -1 ? port<UserPort>()->GetUser()->uid : uid, gid, num);
}
