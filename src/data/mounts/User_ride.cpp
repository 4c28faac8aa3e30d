/*
 * Computes a mount's stats, skill and ownership bonus, and turns it into a fighter for battles. A
 * User_ride finds its row through rid, and a hidden or absent row gives empty stats and no skill.
 * Unlike beasts, mounts count their grade-ups, in starAdd. The table of answers lets other code
 * ask for mount rows and attack values without calling this code directly.
 */
#include "data/mounts/User_ride.h"

#include "data/columns.h"
#include "data/heroes/HeroTables.h"
#include "data/heroes/User_pet.h"
#include "data/heroes/growth.h"
#include "data/player/UserPort.h"
#include "engine/core/answer.h"

DESCRIBE("base_ride", Base_ride, MountRow, skillBgUrl);
DESCRIBE("base_ride_exp", Base_ride_exp, MountStep, id, attack);
DESCRIBE("User_ride", User_ride, void, id, uid, rid, lv, equip, status, skill, exp, grade, star, starAdd, grow, equipTower, isUsed,
         equipPig, equipMaid, equipLadder, equipGuild, revival, hatchTime, cooling_time, equipFs);
DESCRIBE("base_ride_beast", Base_ride_beast, MountSoulRow);
DESCRIBE("User_ride_beast", User_ride_beast, MountSoul);
DESCRIBE("base_ride_chip", Base_ride_chip, MountChipRow, id);
DESCRIBE("Base_RideChip", Base_RideChip, MountChipRow, id, rid);
DESCRIBE("User_ride_chip", User_ride_chip, void, id, uid, rfid, num);
DESCRIBE("User_ride_challenge", User_ride_challenge, MountChallenge);
DESCRIBE("User_ride_challenge_record", User_ride_challenge_record, void, id, uid, ouid, lv, name, fight, formation, avatar, ladder_rank,
         iswin, info, time);
DESCRIBE("User_riding", User_riding, void, id, uid, iid, slv, card);

Question<List<User_ride>()> playerRides;

// The first step at this level decides, whichever mount it belongs to; a level without a step
// gives 0.
static float attackOfMount(int lv) {
  const Ref<Base_ride_exp> step = Base_ride_exp::table.first([&](const Base_ride_exp& row) { return row.lv == lv; });
  return step ? float(step->attack) : 0;
}

static const Answer answersMounts[]{
    {fighterRows[int(User_pet::DataType::Idol)], [](int id) -> Ref<Base_Property> { return Base_ride::table.find(id); }},
    {rideAttack, attackOfMount},
};

// The step at level 0 holds the price of the mount itself. Without such a step the price is an
// empty string.
std::string Base_ride::priceAtStatue() const {
  const Ref<Base_ride_exp> step = Base_ride_exp::table.first("rid=? and lv=?", {id, 0});
  return step ? step->cost : "";
}

Ref<Base_ride> Base_ride::shown(int id) {
  const Ref<Base_ride> row = table.find(id);
  return row && row->isShow == 1 ? row : nullptr;
}

// Here the skill is in front of the L with no piece before it, unlike in Base_animal::skillId. The
// fallback is -1.
int Base_ride::skillId() const { return as<int>(pieceOf(skillid, 0, 'L'), -1); }

const SkillsByCareer& Base_ride::ListSkillProperty() const {
  // The list is built from skillProperty and career inside the memo, so it can be returned by
  // reference.
  return attacks([&] { return HeroTables::GetListAttack(skillProperty, career); });
}

std::string Base_ride::about() const { return say("Ride/givesLinedUp", statsAt(0, 0).inALine()) + "\n" + info; }

// Leaves out starAdd and grow, which are 0 in the copy: its Property counts no grade-ups unless
// the caller sets them.
Ref<User_ride> User_ride::Copy() const {
  return makeFrom<User_ride>({{"id", id}, {"uid", uid}, {"rid", rid}, {"equip", equip}, {"lv", lv}});
}

// Level 1 without grade-ups has the base stats. Level 12 with starAdd 1 counts 11 level-ups and
// one grade-up.
Stats User_ride::Property() const { return BaseRide() ? BaseRide()->statsAt(lv - 1, starAdd) : Stats(); }
Stats User_ride::PropertyCollect() const { return BaseRide() ? Stats(BaseRide()->collectProperty) : Stats(); }

// Returns the stats as if each step brought a level. At levels 10, 20 and so on, the next step brings a grade-up, and maybe no level.
Stats User_ride::PropertyNextLV() const {
  if (!BaseRide()) return {};
  if (lv % 10) return BaseRide()->statsAt(lv, starAdd);
  const Ref<Base_ride_exp> next = Base_ride_exp::table.first([&](const Base_ride_exp& row) { return row.grow == grow + 1; });
  // At level 10 with starAdd 0, a next row still at level 10 gives statsAt(9, 1), and one at level
  // 11 gives statsAt(10, 1). The grade-up is counted even if there is no next row.
  return BaseRide()->statsAt(next && next->lv != lv ? lv : lv - 1, starAdd + 1);
}

Ref<User_skill> User_ride::UserSkill() const {
  return BaseRide() ? make<User_skill>(lv, loadedPlayer()->roleId, BaseRide()->skillId(), 5) : nullptr;
}

// The fighter takes the mount's rid as its pid. If the row is hidden or absent, it gets an empty
// skill list.
Ref<User_pet> User_ride::UserRide2UserPet() const {
  const Ref<User_pet> fighter = make<User_pet>(User_pet::DataType::Idol);
  fighter->pid = rid;
  fighter->lv = lv;
  List<User_skill> skills;
  if (BaseRide()) skills.add(make<User_skill>(lv, 0, BaseRide()->skillId(), 0));
  fighter->Skills(skills);
  return fighter;
}

// Adds only collectProperty, so neither levels nor grade-ups change this bonus.
Stats User_ride::PerminentProperty() {
  Stats sum;
  for (const Ref<User_ride> ride : playerRides())
    if (!ride->IsHatching()) sum = sum + ride->PropertyCollect();
  return sum;
}

Ref<User_pet> User_ride::GetUserRideFromJson(const Json& rides) {
  // The order of the data decides: with levels 0, 4 and 9, the mount at level 4 becomes the
  // fighter. If none is above 0, the result is null.
  for (const Json& each : rides.items())
    if (const Ref<User_ride> ride = makeFrom<User_ride>(each); ride->lv > 0) return ride->UserRide2UserPet();
  return nullptr;
}

Base_RideChip::Base_RideChip(int rid) {
  this->rid = rid;
  // As with beasts, only the shared columns are copied: rid keeps the argument and id stays 0.
  if (const auto row = rid ? Base_ride_chip::table.first([&](const Base_ride_chip& chip) { return chip.rfid == rid; }) : nullptr)
    MountChipRow::operator=(*row);
}

// Goes from the chip to the mount through the prices: the first growth step whose cost_chip text
// contains rfid names the mount by its rid. The result is null if there is no such step or the
// mount is hidden.
Ref<Base_ride> User_ride_chip::BaseRide() const {
  const Ref<Base_ride_exp> step =
      Base_ride_exp::table.first([&](const Base_ride_exp& row) { return row.cost_chip.find(text(rfid)) != std::string::npos; });
  return step ? Base_ride::shown(step->rid) : nullptr;
}
