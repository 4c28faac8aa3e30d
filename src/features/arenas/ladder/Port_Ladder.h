// The ladder: every player has a place. A player who beats one with a better place takes that place.
#pragma once
#include "data/contests/ladder.h"
#include "data/heroes/Port_Formation.h"
#include "data/towers/siege_car.h"
#include "framework/port.h"

class User_pet;

namespace arenas {

inline constexpr const char* ticketCode = "i_1045:1";  // for the ladder and the tournament

// An opponent on offer.
struct LadderPlayerChallengeVo : Object {
  bool isSelect = false, isLowChallenge = false;
  int skin = -1, level = 0, rank = 0, fight = 0, countries = 0;
  int Isladder = 0;  // User_ladder::two_matches when the fight began
  std::string uid, name, dressid;
  List<User_pet> pets;
  Ref<User_tower_building> user_tower_building;
  Ref<User_formation> user_formation;
  void SetData(const Json& data);
};

class Port_Ladder : public Port {
 public:
  Ref<User_ladder> userLadder = make<User_ladder>();
  std::vector<Ref<LadderPlayerChallengeVo>> listLadderPlayerInfoVo;
  Event<Ref<User_ladder>> OnValueChange;
  Callback<> redrawScreen;  // set by the ladder's screen

  void Load(const Json& json);
  void refreshPlayers(const Json& reply);
  void UpdateBaseInfo() { redrawScreen(); }
  void Destroy() override;

  Ref<Base_ladder_rank> GetOneBaseRank() const { return Base_ladder_rank::ofRank(userLadder ? userLadder->rank : 0); }
  Ref<Base_ladder_rank> GetNextBaseRank() const;  // null in the highest tier
  bool isCanChanglle() const { return userLadder && userLadder->count > 0; }
  bool isCanAddCountChanglle() const;
  bool isSparEnough() const;
};

}  // namespace arenas
