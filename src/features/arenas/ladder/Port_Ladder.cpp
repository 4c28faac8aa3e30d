/*
 * Keeps the player's ladder record and the opponents on offer, and answers other code's questions
 * about them. Replies enter through Load, which fills the record, rebuilds the opponents if the
 * reply carries them, and then raises OnValueChange for the screen. Destroy drops the record, so
 * the queries test it for null before reading it.
 */
#include "features/arenas/ladder/Port_Ladder.h"

#include "battle/session/neighbours.h"
#include "data/heroes/User_pet.h"
#include "data/player/UserPort.h"
#include "data/player/vip.h"
#include "engine/core/answer.h"
#include "features/stages/trials/hub.h"
#include "framework/PortLine.h"

namespace arenas {

DESCRIBE("zelq.ui.ladder.LadderPlayerChallengeVo", LadderPlayerChallengeVo, void, uid, name, (level, "lv"), rank, dressid,
         (countries, "country"));
DESCRIBE("zelq.ui.port.ladder.Port_Ladder", Port_Ladder, void, Load, UpdateBaseInfo);
PORT(Port_Ladder, {119, "user_ladder", "Load"});

// An opponent is filled twice, first from the list on offer and later from the reply that starts
// the fight. Only the parts present in the data are replaced, so the second call adds to the
// first.
void LadderPlayerChallengeVo::SetData(const Json& data) {
  fill(*this, data);
  if (data.has("pets")) {
    pets.clear();
    // The pets were cleared above, so filling the same opponent again doesn't double them.
    for (const Json& hero : data["pets"].items()) pets.add(make<User_pet>(hero));
  }
  if (data.has("tower_building")) user_tower_building = makeFrom<User_tower_building>(data["tower_building"]);
  if (data.has("user_formation")) user_formation = makeFrom<User_formation>(data["user_formation"]);
  if (!data.has("skin")) return;
  skin = as<int>(data["skin"]);
  // The skin comes after the tower building so that a building made in this call gets it too. A
  // reply with a skin alone updates the building already held.
  if (user_tower_building) user_tower_building->skinID = skin;
}

void Port_Ladder::Load(const Json& json) {
  if (!userLadder) userLadder = make<User_ladder>();
  fill(*userLadder, json);
  if (json.has("players")) {
    // A reply without players leaves the current opponents in place. One with players makes new
    // objects, so references held elsewhere no longer belong to the list.
    listLadderPlayerInfoVo.clear();
    for (const Json& player : userLadder->players) {
      const auto opponent = listLadderPlayerInfoVo.emplace_back(make<LadderPlayerChallengeVo>());
      opponent->SetData(player);
      // fight isn't among the described fields, so SetData doesn't fill it.
      opponent->fight = as<int>(player["fight"]);
    }
  }
  OnValueChange(userLadder);
}

void Port_Ladder::refreshPlayers(const Json& reply) {
  // Load would create a new record, so a reply that arrives after Destroy is ignored.
  if (userLadder) Load(reply);
}

void Port_Ladder::Destroy() {
  userLadder = nullptr;
  listLadderPlayerInfoVo.clear();
  redrawScreen = {};
}

Ref<Base_ladder_rank> Port_Ladder::GetNextBaseRank() const {
  const Ref<Base_ladder_rank> tier = GetOneBaseRank();
  // Better tiers have lower ids: from tier 4 the next is tier 3.
  return tier ? Base_ladder_rank::table.find(tier->id - 1) : nullptr;
}

// Without a VIP row there is no limit. With a ladder_num of 3, a buyCount of 2 still allows a
// purchase and a buyCount of 3 doesn't.
bool Port_Ladder::isCanAddCountChanglle() const {
  const Ref<Base_vip> privileges = Base_vip::ofPlayer();
  return userLadder && (!privileges || privileges->ladder_num > userLadder->buyCount);
}

bool Port_Ladder::isSparEnough() const { return userLadder && loadedPlayer()->spar > userLadder->addCountPrice; }

// Reads the field named by the member pointer, or gives 0 when the port or its record is absent.
static int ofLadderRecord(int User_ladder::*field) {
  const Ref<Port_Ladder> ladder = port<Port_Ladder>();
  return ladder && ladder->userLadder ? (*ladder->userLadder).*field : 0;
}

// Each answer is worked out when it is asked for, so it follows the current record. The comparison
// with 2 gives 1 or 0.
static const Answer ladderAnswers[]{
    {ladderRank, [] { return ofLadderRecord(&User_ladder::rank); }},
    {ladderTeaches, [] { return ofLadderRecord(&User_ladder::two_matches2) == 2; }},
    {story::ladderAttemptsLeft, [] { return ofLadderRecord(&User_ladder::count); }},
};

}  // namespace arenas
