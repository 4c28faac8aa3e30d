// The player's caravan, those who waylay it, and the caravans of others that he may rob.
#pragma once
#include "data/heroes/Base_pet.h"
#include "data/stages/escort.h"
#include "framework/port.h"

namespace sidemodes {

// Another leader's escort: in the way of the player's, or on the robbers' road.
struct EscortOtherDataVo : Object {
  std::string dartFormation, name;
  int uid = 0, ouid = 0, vip = 0, dartFight = 0, lv = 0, avatar = 0, phid = 1, start_time = 0;
  int index = 0;         // its lane
  int fight_status = 0;  // 1: somebody is fighting it
  void afterRead(const Json& from);
};

// How far a journey has come, by its encounters.
struct Journey {
  int overNum = 0;          // passed
  int CurEncounterUid = 0;  // 0: nobody stands in the way any more
  static Journey of(std::string_view encounter);
};

class Port_dart : public Port {
 public:
  enum Schedule { idle, travelling, arrived };
  void Load(const Json& json);
  void SetEncounter(const Json& json);

  Ref<User_dart> u_Dart = make<User_dart>();
  Event<> OnValueChanged;
  int fightDart = -1;          // the power that the server was last told
  bool comesFromRoad = false;  // "back" from a robbery leads to the robbers' road

  Ref<EscortOtherDataVo> GetEncounter(int uid) const;
  int robberiesLeft() const;  // today
  static Ref<Base_dart> kindOfVip(int vip);
  static Ref<Base_dart> ownKind();
  std::string ownLoad() const;  // of the caravan that is on its way, else of the next
  static int secondsOnRoad() { return Base_dart_robber_set::table.all()[0]->set_time; }
  static std::vector<Ref<EscortOtherDataVo>> inLanes(const Json& caravans);  // in the order in which they set out

 private:
  List<EscortOtherDataVo> List_encounter;
};
inline Ref<Port_dart> escorts() { return port<Port_dart>(); }

}  // namespace sidemodes
