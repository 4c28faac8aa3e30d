/*
 * Finds mounts by line-up, adds up their bonus and works out which of their skills count. Each
 * kind of line-up has its own field on the mount, and isWorn is the one place that maps the kind
 * to the field. The questions below let this code ask for values that are decided elsewhere.
 */
#include "features/mounts/ports/RidePort.h"

#include "data/heroes/User_pet.h"
#include "features/mounts/stable/TipRideEgg.h"
#include "framework/PortLine.h"
#include "ui/views/shell.h"

namespace mounts {

DESCRIBE("zelq.ui.port.ride.RidePort", RidePort, void, Load, LoadChip, LoadSoul, LoadUserRideChallenge);
PORT(RidePort, {31, "user_ride_challenge", "LoadUserRideChallenge"}, {32, "user_ride", "Load", "ride", "ride"},
     {33, "user_ride_chip", "LoadChip"}, {35, "user_ride_beast", "LoadSoul"})
    .released();

// Default answers: one open position, and level 999 for each position. The two questions after
// them start without one.
Question<int()> openPositions([] { return 1; });
Question<int(int)> levelForPosition([](int) { return 999; });
Question<Ref<Base_homeland_lv>()> statueLevel;
Question<std::string(const Json&)> scienceBuffsOf;

// Shows a new egg, but not those that come with the login.
RidePort::RidePort() {
  OnGetNewRide.add(this, [](const Ref<User_ride>& mount) {
    if (mount->IsHatching() && mainThere()) TipRideEgg::Show();
  });
}

static bool isWorn(const User_ride& mount, FormationType formationType, int guildTeam) {
  switch (formationType) {
    case FormationType::NORMAL:
    case FormationType::WORLDBOSS: return mount.equip > 0;  // in any place of the line-up
    case FormationType::GUILDFIGHT: return mount.equipGuild == guildTeam;
    case FormationType::LADDER: return mount.equipLadder;
    case FormationType::PIG: return mount.equipPig;
    case FormationType::MAID: return mount.equipMaid;
    default: return false;
  }
}

Ref<User_ride> RidePort::GetEquipedUserRide(FormationType formationType, int guildTeam) const {
  return firstOf(GetUserRides(false), [&](const User_ride& mount) { return isWorn(mount, formationType, guildTeam); });
}

// index must be above 0, since 0 is the equip of a mount in no place and would return one of
// those.
Ref<User_ride> RidePort::GetUserRideByFormationPosition(int index) const {
  return firstOf(GetUserRides(false), [&](const User_ride& mount) { return mount.equip == index; });
}

int RidePort::GetPetFightOnNum() const {
  return int(allOf(GetUserRides(false), [](const User_ride& mount) { return mount.equip > 0; }).size());
}

Ref<User_ride> RidePort::GetLastStatusUserRide(int groupID, const List<User_ride>& among) {
  // A group with several base rows needs a mount whose status is set; in a group with a single
  // row, the first mount that belongs will do.
  const bool hasGrades = allOf(ListBase(), [&](const Base_ride& row) { return row.groupId == groupID; }).size() > 1;
  return firstOf(among, [&](const User_ride& mount) { return belongs(mount, groupID) && (!hasGrades || mount.status); });
}

Property RidePort::bonus() const {
  Property sum;
  for (const Ref<User_ride> mount : GetUserRides(false))
    if (mount->equip != 0) sum = sum + mount->Property();
  return sum + User_ride::PerminentProperty();
}

Ref<User_pet> RidePort::UserRide2UserPet(const Ref<User_ride>& mount) {
  return mount && mount->BaseRide() ? mount->UserRide2UserPet() : nullptr;
}

// Open skills of kind 0 all count, but of kinds 1 to 5 only the one that FindMaxRideSkill picks.
// Open skills of kinds 0, 0, 2, 2 and 5 thus give four: both of kind 0, one of kind 2 and one of
// kind 5. Skills without a base row are dropped.
List<User_skill> RidePort::SetSkill(const std::string& skills, const std::string& openFlags) {
  constexpr int kindsOfBonus = 5;
  const List<User_skill> all = SetSkillAll(skills, openFlags);
  const auto openOfKind = [&](int kind) {
    return allOf(all, [&](const User_skill& skill) { return skill.IsOpen == 1 && skill.BSkill() && skill.BSkill()->skill_ride == kind; });
  };
  List<User_skill> open = openOfKind(0);
  for (int kind = 1; kind <= kindsOfBonus; ++kind)
    if (const Ref<User_skill> best = FindMaxRideSkill(openOfKind(kind))) open.add(best);
  return open;
}

bool RidePort::isComposable(const User_ride_chip& chip) const { return chip.BaseRide() && isComposable(*chip.BaseRide()); }

}  // namespace mounts
