// The maze: the player's progress, the other players met there, and its requests.
#pragma once
#include <map>

#include "data/heroes/Base_skill.h"
#include "data/stages/maze.h"
#include "framework/port.h"
#include "net/api.h"

namespace sidemodes {

struct MazeDoor_CellVO : Object {
  enum State { shut, opened, spent };
  enum Behind { exit = 1, player = 2, shop = 5, defender = 6 };  // anything else: the player finds something
  int index = 0, statusCurr = shut, statusOpen = 0;
  int event_content = 0;  // a player's uid, or a row of the shop
  bool shows(Behind what) const { return statusCurr == opened && statusOpen == what; }
};

class Port_Maze : public Port {
 public:
  void Load(const Json& json);
  void LoadPlayer(const Json& reply);
  void TipMazeFightLost(const Json& push);
  Event<> onValueChanged;

  Ref<User_maze> GetMy() const;
  std::vector<Ref<MazeDoor_CellVO>> doors() const;
  bool HasDefEnemy() const;
  std::vector<std::pair<int, int>> props() const;  // each prop collected, and how often, in the order of finding
  List<Base_skill> GetSkillBuff() const;
  Json GetPlayerJson(int uid) const { return players.contains(uid) ? players.at(uid) : Json(); }
  void ClearPlayer() { players.clear(); }

  void ToApiBackCity(bool isConvoy, Reply then) { api("Maze.backCtiy", {{"isConvoy", int(isConvoy)}}, then); }
  void ToApiNextLayer(Reply then) { api("Maze.intoLayer", {}, then); }
  void GoFight(int index);

 private:
  void Fight(int index, const Json& reply);
  Records<User_maze, &User_maze::uid> queue;
  std::map<int, Json> players;
};
inline Ref<Port_Maze> maze() { return port<Port_Maze>(); }

}  // namespace sidemodes
