// One layer of the maze: five doors in a vault.
#pragma once
#include "features/sidemodes/maze/Port_Maze.h"
#include "ui/cells/CommonCell.h"
#include "ui/views/UIViewController.h"

namespace sidemodes {

class MazeDoor_Cell;
class MazeBuffCell;
class Masonry;

struct MazeBuyVO : Object {
  Ref<Base_maze_shop> offer;
  int index = 0;  // index of the door that offers it
};

void leaveMaze(const Json& reply);  // shows what the player has brought out, and goes back

class Maze : public UIViewController<> {
 public:
  static inline Ref<Maze> instance;
  Ref<Box> objCont;
  std::vector<Ref<MazeDoor_Cell>> doorCells;
  Ref<MazeBuffCell> cellBuff;
  Ref<CommonCell> cellHead;
  Ref<Text> txtAction, txtLayer;
  bool isUpdata = true;  // false: the player is walking down, and the next layer isn't drawn yet

  void OnBeforeShow() override;
  void renew() override;
  void OnClickBag();
  void OnClickLog();
  void OnClickHelp();
  void OnClickOneKeyOpen();
  void PlayCameraAnim(int index);
  void onStart() override;
  void onDisable() override;

 private:
  void UpdateUI();
  void SetTipBackCity(const User_maze& mine);
  void OnClickDoor(const Ref<MazeDoor_CellVO>& door);
  void BackCityOrNext(const Ref<MazeDoor_CellVO>& door);
  Ref<Masonry> vault;
  bool isFristApi = true, isWalking = false;
};

}  // namespace sidemodes
