/*
 * Keeps the player's loose gems as one stack for each gid, reads the gem tables and sends gem
 * requests to the server. Records from the server change the stacks through AddUserGem, which also
 * tells listeners. Gems set in equipment aren't in these stacks; they are read from the pieces
 * when a count or a summary needs them. The request functions change no stack themselves and hand
 * the reply to the caller's callback.
 */
#include "data/equipment/Port_gem.h"

#include <algorithm>

#include "data/GameConfig.h"
#include "data/equipment/EquipPort.h"
#include "data/player/UserPort.h"
#include "framework/PortLine.h"
#include "net/api.h"

DESCRIBE("base_gem", Base_gem, PropertyJson, id, name, quality, type, prevStoneID, nextStoneID, lv, info, urlPic, red_info, price);
DESCRIBE("base_gem_hole", Base_gem_hole, void, hole, open_lv);
DESCRIBE("base_gem_punching", Base_gem_punching, void, id, pos, quality, rate, cost);
DESCRIBE("base_gem_compose", Base_gem_compose, void, type, gpoint, glv, composable);
DESCRIBE("base_gem_change", Base_gem_change, void, lv, award, cost);
DESCRIBE("User_gem", User_gem, void, id, uid, gid, num);
DESCRIBE("Port_gem", Port_gem, void, Load);
PORT(Port_gem, {16, "user_gem", "Load", "", "equip"}).released();

bool Base_gem::IsRedCareerCanDress(int career) const {
  const Json careers = RedJsonData()["career"];
  const std::vector<int> all = listOf<int>(careers);
  // A career of "0" in red_info stands for every career; otherwise the career must be in the list.
  return careers == "0" || std::ranges::count(all, career);
}

std::map<int, GemComposeData> Base_gem_compose::GemComposeData() const {
  // The leading colons are needed because inside the class the bare name means this method, not
  // the struct. Entries without exactly two parts are skipped, and if a kind appears twice, the
  // later entry wins.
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

// Raises onValueChanged with the changed stack, or with null if a stack was added or removed.
void Port_gem::AddUserGem(const Json& json) {
  const int gid = as<int>(json["gid"]);
  // Gems without a table row never enter the stacks, so other code can use BaseGem() on a stack
  // without a null check.
  if (!ListBaseGem.find(gid)) return;
  // Must be read before the merge, which would make a new stack look like one already held.
  const bool held = bool(gems.find(gid));
  // A record with a count of 0 for a gem that isn't held creates no stack. For a held gem it is
  // merged, so that the check below sees the 0 and removes the stack.
  if (held || as<int>(json["num"]) >= 1) gems.merge(json);
  Ref<User_gem> stack = held ? gems.find(gid) : nullptr;
  if (stack && stack->num < 1) {
    RemoveUserBag(gid);
    stack = nullptr;
  }
  // Raised after the removal, so listeners that count the gems again get the new state. A held
  // stack that goes from 3 to 2 is passed on; one that goes from 1 to 0 arrives as null.
  onValueChanged(stack);
}

int Port_gem::GetGemInBag(int gid) const {
  const Ref<User_gem> stack = gems.find(gid);
  return stack ? stack->num : 0;
}

// A uid of -1 stands for the player's own. The stack is only built and returned, not added to the
// bag.
Ref<User_gem> Port_gem::GetNewUserGem(int gid, int num, int uid) {
  return make<User_gem>(uid == -1 ? port<UserPort>()->GetUser()->uid : uid, gid, num);
}

// Adds the gems set in all pieces, worn or not: 3 in the bag and 2 in the holes of one piece make
// 5.
int Port_gem::GetGemAllNumByGid(int gid) const {
  int count = GetGemInBag(gid);
  for (const Ref<User_equip> piece : port<EquipPort>()->GetAllUserEquip()) count += int(std::ranges::count(piece->GemData(), gid));
  return count;
}

List<User_gem> Port_gem::GetTypeUserGem(int type) const {
  List<User_gem> found;
  for (const Ref<User_gem> stack : gems)
    if (stack->BaseGem()->type == type) found.add(stack);
  return found;
}

List<User_gem> Port_gem::GetUserGemByEquips(const List<User_equip>& equips) {
  List<User_gem> stacks;
  std::map<int, Ref<User_gem>> byId;
  for (const Ref<User_equip> piece : equips)
    for (const auto& [hole, gem] : piece->Gems()) {
      // A reference into the map, so the new stack assigned below is found again for the next gem
      // with this gid. It starts at 0 because the line after adds each gem's num, the first one's
      // included.
      Ref<User_gem>& stack = byId[gem->gid];
      if (!stack) stacks.add(stack = make<User_gem>(gem->uid, gem->gid, 0));
      stack->num += gem->num;
    }
  return stacks;
}

int Port_gem::HeChengNum() { return int(Port_GameConfig::GetFloatData("rateEquipStoneCompose").size()); }

void Port_gem::SortStone() {
  // The level is negated so that higher levels come first; within a level, lower types do. Level 5
  // type 2 comes before level 5 type 3, and both before level 4 type 1.
  const auto rank = [](const User_gem& stack) { return std::pair(-stack.BaseGem()->lv, stack.BaseGem()->type); };
  gems.sort([&](const User_gem& a, const User_gem& b) { return rank(a) < rank(b); });
}

// Returns one of its arguments by reference, so the result must be used within the same statement,
// as the callers below do.
static const Json& givenOr(const Json& jd, const Json& built) { return jd.isNull() ? built : jd; }
static void askAboutGems(const char* name, const Json& asked, const Port_gem::Answered& then) {
  // The request and the callback are captured by copy, because the reply may come after the
  // caller's own objects are gone.
  api(port<Port_gem>().get(), name, asked, [asked, then](const Json& reply) { then(reply, asked); });
}

// If jd is given, it is sent as it stands and gid, tid and index are ignored. The same holds for
// the two functions below.
void Port_gem::ToApiPut(int gid, int tid, int index, Answered then, const Json& jd) {
  askAboutGems("Gem.mosaic", givenOr(jd, {{"gid", gid}, {"tid", tid}, {"index", index}}), then);
}
void Port_gem::ToApiDown(int tid, int index, Answered then, const Json& jd) {
  askAboutGems("Gem.takeOff", givenOr(jd, {{"tid", tid}, {"index", index}}), then);
}
void Port_gem::ToApiChange(int tid, int index0, int index1, Answered then, const Json& jd) {
  askAboutGems("Gem.change", givenOr(jd, {{"tid", tid}, {"index0", index0}, {"index1", index1}}), then);
}
void Port_gem::ToApi_ComposeGem(const Json& jd, Answered then) { askAboutGems("Gem.singleComposite", jd, then); }
// Sends an object without fields, since this request names no particular gem.
void Port_gem::ToApi_OneKeyComposeGem(Answered then) { askAboutGems("Gem.composite", Json::members({}), then); }
