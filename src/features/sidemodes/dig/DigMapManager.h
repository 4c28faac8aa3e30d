// The board of the mine: taps on its cells, the digger's walk there, and what happens on arrival.
#pragma once
#include "features/sidemodes/dig/DigMan.h"
#include "features/sidemodes/dig/Dig_MapCell.h"
#include "services/Language.h"

namespace sidemodes {

struct TipDigFightVO : Object {
  explicit TipDigFightVO(Ref<Dig_MapCellVO> boss) : data(std::move(boss)) {}
  Ref<Dig_MapCellVO> data;
};

class DigMapManager : public Component {
 public:
  Ref<Box> contTranMap;

  void SetData(bool isResetMap);  // isResetMap: the player hasn't entered this week yet
  bool IsPlayingAnim() const { return isPlayAniming || digManManage->IsMove(); }
  void PlayEnter() { digManManage->PlayMan1_In(); }
  void onCreate() override;

 private:
  using Walk = std::vector<GridPlace>;
  void buildCells();
  void UpdateOneCellData(int sortId);
  Ref<Dig_MapCell> cellOf(int sortId) const;
  Walk walkTo(const Dig_MapCellVO& target) const;

  void OnClickCell(const Ref<Dig_MapCell>& cell);
  void tryDoor(const Walk& walk);
  void tryReset(const Walk& walk);
  void askToGo(TextId question, const Walk& walk);
  void go(const Walk& walk);
  void step(const Walk& walk, size_t next);
  void arrive(GridPlace stop);
  void dug(const Json& reply, Facing facing);
  void taken(const Json& reply, Facing facing);

  Ref<DigManManager> digManManage;
  Ref<Diggings> ground;
  std::vector<Ref<Dig_MapCell>> listMapCell;
  Ref<Dig_MapCell> CurrClickMap;
  bool isPlayAniming = false;
};

}  // namespace sidemodes
