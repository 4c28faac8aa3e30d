// The player's caravan, the leaders who stop it on its way, and other players' caravans to rob.
#pragma once
#include "data/heroes/Base_pet.h"
#include "data/stages/escort.h"
#include "framework/port.h"

namespace sidemodes {

// Another leader: one who stops the player's caravan, or one whose caravan is on the robbers' road.
struct EscortOtherDataVo : Object {
  std::string dartFormation, name;
  int uid = 0, ouid = 0, vip = 0, dartFight = 0, lv = 0, avatar = 0, phid = 1, start_time = 0;
  int index = 0;         // the caravan's lane
  int fight_status = 0;  // 1: somebody is attacking the caravan
  void afterRead(const Json& from);
};

// How far a journey has come, by its encounters.
struct Journey {
  int overNum = 0;          // encounters passed
  int CurEncounterUid = 0;  // the leader in the way; 0: none is left
  static Journey of(std::string_view encounter);
};

class Port_dart : public Port {
 public:
  enum Schedule { idle, travelling, arrived };
  void Load(const Json& json);
  void SetEncounter(const Json& json);

  Ref<User_dart> u_Dart = make<User_dart>();
  Event<> OnValueChanged;
  int fightDart = -1;          // the power last sent to the server
  bool comesFromRoad = false;  // "back" from a robbery leads to the robbers' road

  Ref<EscortOtherDataVo> GetEncounter(int uid) const;
  int robberiesLeft() const;  // today
  static Ref<Base_dart> kindOfVip(int vip);
  static Ref<Base_dart> ownKind();
  std::string ownLoad() const;  // the load of the caravan on its way or, if there is none, of the next one
  static int secondsOnRoad() { return Base_dart_robber_set::table.all()[0]->set_time; }
  static std::vector<Ref<EscortOtherDataVo>> inLanes(const Json& caravans);  // sorted by departure

 private:
  List<EscortOtherDataVo> List_encounter;
};
inline Ref<Port_dart> escorts() { return port<Port_dart>(); }

}  // namespace sidemodes
