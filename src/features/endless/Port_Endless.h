// The endless fight: its waves, the player's milestones, and what its screens ask the server.
#pragma once
#include "data/stages/idle.h"
#include "framework/DataBind.h"
#include "net/api.h"

namespace endless {

class Port_Endless : public ClassDataBind {
 public:
  enum MissionState { running, claimable, claimed };

  Port_Endless();
  void Reset() override;

  Records<User_endless_mission, &User_endless_mission::mid> ListMission;

  static List<Base_endless> ListBase() { return Base_endless::table.all(); }
  static Ref<Base_endless> GetBaseBuyID(int id) { return Base_endless::table.find(id); }
  static List<Base_endless> wavesOf(int type);
  std::vector<Ref<User_endless_mission>> missionsInOrder() const;  // collectable ones first, collected ones last

  static void ToApiOpenSelect(Reply then) { api("Endless.open4Type", {}, then); }
  static void ToApiOpenRank(int type, Reply then) { api("Endless.open", {{"type", type}}, then); }
  static void ToApiOpenAward(Reply then) { api("Endless.openMission", {}, then); }
  static void ToApiGetMissionAward(int mid, Reply then) { api("Endless.getMisAw", {{"mid", mid}}, then); }

 private:
  void mergeMissions(const Json& json);
};

}  // namespace endless
