/*
 * Finds the line-up, helpers and phalanx that belong to a kind of battle, and answers questions
 * about the heroes in them. A table links most kinds to fields of the loaded player's record, and
 * kinds without an entry share the normal line-up. The manor's barracks bypass the table: their
 * texts come from the questions that another feature answers. The wagon's crew and mounts are read
 * from the formation of type -1 instead.
 */
#include "data/heroes/lineup.h"

#include <algorithm>

#include "data/Base_init.h"
#include "data/columns.h"
#include "data/heroes/Port_Formation.h"
#include "data/heroes/User_pet.h"
#include "data/mounts/User_ride.h"
#include "data/player/UserPort.h"
#include "framework/Util.h"

DESCRIBE_ENUM("FormationType", FormationType, NORMAL, TEAM_BOSS, GUILD_ENEMY, GUILDFIGHT, LADDER, RANKING, REWARD, TIAN_TI, PIG, MAID,
              WORLDBOSS, NORMAL2V2, TOWER, TOWER_EQUIP_1, TOWER_EQUIP_2, TOWER_EQUIP_3, GOLD_SNATCH, HUNTING, GOLD_SNATCH_DEFEND,
              MANOR_BARRACKS, MANOR_BARRACKS_CAP, MANOR_CAP_OTHER, MANOR_MISSION, HEAVEN_BOX, DART, MAZE, LADDER_SUPER, Null);

Question<std::string()> barracksLineup, barracksPhalanx;

namespace {
// Member pointers let one table serve whichever player is loaded; playersText applies them to the
// record at each call.
struct KeptLineup {
  FormationType type;
  const char* key;
  std::string User::*heroes;
  // Entries that name no phalanx field share the one of the normal line-up, as RANKING and TOWER
  // do.
  std::string User::*phalanx = &User::phid_adventureFormation;
};
}  // namespace

// A kind of battle without a line-up of its own uses the first in this list.
static const KeptLineup& keptFor(FormationType type) {
  using enum FormationType;
  // NORMAL must stay first, because the search falls back to the first entry. PIG, for example,
  // has no entry and so gets adventureFormation.
  static constexpr KeptLineup all[] = {
      {NORMAL, "adventureFormation", &User::adventureFormation},
      {TEAM_BOSS, "nanManFormation", &User::nanManFormation, &User::phid_nanManFormation},
      {GUILDFIGHT, "teamWarFormation", &User::teamWarFormation, &User::phid_teamWarFormation},
      {LADDER, "challengeFormation", &User::challengeFormation, &User::phid_challengeFormation},
      {RANKING, "rankingFormation", &User::rankingFormation},
      {REWARD, "rewardFormation", &User::rewardFormation, &User::phid_rewardFormation},
      {TIAN_TI, "tiantiFormation", &User::tiantiFormation},
      {TOWER, "towerFormation", &User::towerFormation},
      {TOWER_EQUIP_1, "equipTowerFormation1", &User::equipTowerFormation1, &User::phid_equipTowerFormation1},
      {TOWER_EQUIP_2, "equipTowerFormation2", &User::equipTowerFormation2, &User::phid_equipTowerFormation2},
      {TOWER_EQUIP_3, "equipTowerFormation3", &User::equipTowerFormation3, &User::phid_equipTowerFormation3},
      {GOLD_SNATCH, "oreFormation", &User::oreFormation},
      {HUNTING, "huntFormation", &User::huntFormation, &User::phid_huntFormation},
      {HEAVEN_BOX, "heavenboxFormation", &User::heavenboxformation, &User::phid_heavenboxformation},
      {DART, "dartFormation", &User::dartformation, &User::phid_dartformation},
      {MAZE, "mazeFormation", &User::mazeFormation, &User::phid_mazeFormation}};
  const KeptLineup* own = std::ranges::find(all, type, &KeptLineup::type);
  return own == std::end(all) ? all[0] : *own;
}

// Gives an empty text while no player is loaded, so the queries built on it find no heroes.
static std::string playersText(std::string User::*field) { return loadedPlayer() ? (*loadedPlayer()).*field : ""; }
// Counts the ids other than 0, as 0 marks an empty place: "1101,0,1102" gives 2.
static int placedIn(std::string_view lineup) { return int(std::ranges::count_if(listOf<int>(lineup), std::identity())); }

// --- texts

std::string HeroLineups::FormationType2String(FormationType formationType) {
  // The barracks must be tested before the table is asked, since they have no entry there and
  // would get the key of the normal line-up.
  return formationType == FormationType::MANOR_BARRACKS ? "manorBarracksFormation" : keptFor(formationType).key;
}
std::string HeroLineups::GetFormationValue(FormationType formationType) {
  return formationType == FormationType::MANOR_BARRACKS ? barracksLineup() : playersText(keptFor(formationType).heroes);
}
std::string HeroLineups::GetFormationPhid(FormationType formationType) {
  return formationType == FormationType::MANOR_BARRACKS ? barracksPhalanx() : playersText(keptFor(formationType).phalanx);
}

// Kinds of battle without helpers get "0,0", which is two empty places, rather than an empty text.
std::string HeroLineups::GetFormationValue_AID(FormationType formationType) {
  using enum FormationType;
  if (formationType == HEAVEN_BOX) return playersText(&User::heavenboxFormation_AID);
  const bool helped = formationType == NORMAL || formationType == GUILD_ENEMY || formationType == WORLDBOSS;
  return helped ? playersText(&User::adventureFormation_AID) : "0,0";
}

std::string HeroLineups::GetFormationValueAID(FormationType formationType) {
  using enum FormationType;
  if (formationType == NORMAL || formationType == HEAVEN_BOX) return GetFormationValue_AID(formationType);
  // DART and MAZE have line-ups of their own in the table, yet here they give the normal line-up
  // itself, not its helpers. Other kinds give their own line-up.
  return GetFormationValue(formationType == DART || formationType == MAZE ? NORMAL : formationType);
}

// --- heroes in line-ups

List<User_pet> HeroLineups::GetFormationFuJiang() {
  List<User_pet> deputies;
  // Type -1 is the wagon. Without such a formation the list of mounts is empty, and so is the
  // result.
  const Ref<User_formation> car = port<Port_Formation>()->GetFormationByType(-1);
  for (const int rid : listOf<int>(car ? car->ride_pos : ""))
    for (const Ref<User_ride> mount : playerRides()) {
      // Takes the first mount with this id that has finished hatching; the break then keeps a
      // second mount of the same kind out. An id with no match is skipped, so the result can be
      // shorter than ride_pos.
      if (mount->rid != rid || mount->IsHatching()) continue;
      deputies.add(mount->UserRide2UserPet());
      break;
    }
  return deputies;
}

std::vector<PetPosSoldier> HeroLineups::GetPetStateSoldierFormation(const List<User_pet>& heroes) {
  std::vector<PetPosSoldier> places;
  // Only the hero is set, so phalanx keeps its default of 0.
  for (const Ref<User_pet> hero : heroes) places.push_back({.pet = hero});
  return places;
}

std::vector<int> HeroLineups::GetUserPetsPhalanx(std::string_view formation) {
  // The draw is repeated at each call, so two calls with the same line-up can give different
  // places. If nothing is drawn, the phalanx id is 0.
  const Ref<Base_phalanx> drawn = Util::Random::GetRandom(Port_phalanx::ListBase_phalanx.all());
  return Port_phalanx::placesOf(drawn ? drawn->id : 0, formation);
}

// Compares whole entries, so 110 isn't found in "1101,1102". A pid of 0 would match an empty
// place.
bool HeroLineups::IsPetInFormation(int pid, std::string_view formation) { return std::ranges::count(split(formation), text(pid)) > 0; }
bool HeroLineups::HasPetInFormation(FormationType formationType, int num) { return placedIn(GetFormationValue(formationType)) >= num; }
bool HeroLineups::HasPetInFormation_TD(int num) {
  const Ref<User_formation> car = port<Port_Formation>()->GetFormationByType(-1);
  return placedIn(car ? car->pet_pos : "") >= num;
}

// The first entry of teamPosAdd belongs to index 4: index 6 reads entry 2.
int HeroLineups::FormationPosOpenLv(int index) { return numberOf(port<Base_init>()->teamPosAdd, index - 4); }
