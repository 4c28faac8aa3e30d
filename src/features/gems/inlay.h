// The gem page of the forge: a piece's holes, and the player's gems below them.
#pragma once
#include "features/gems/gems.h"

namespace gems {

struct EquipStoneSlotCellVo {
  enum Status { closed, empty };  // any other value is a gem's id
  Ref<User_equip> equip;
  int position = 0, status = closed;
  bool isSelect = false;
};

// A hole for a gem.
class EquipStoneSlotCell : public UIDataController<EquipStoneSlotCellVo> {
 public:
  Ref<Cell> imgStone;
  Ref<Text> txtPro;
  Callback<int> OnPointerClickCell;  // given the position of a hole that holds a gem

  void onCreate() override;
  void UpdateUI() override;
  void SetRedMessage(bool on) { dotOn(*imgStone)->news = on; }
  Ref<User_gem> GetEquipSlotGem() const;

 private:
  void OnPointerClick();
};

struct EquipStoneBagCellVo {
  bool IsRedNode = false;
  Ref<CommonCellData> cellData;
};

// A stack of gems in the bag.
class EquipStoneBagCell : public UIDataController<User_gem> {
 public:
  Ref<CommonCell> commonCell;
  Ref<SceneObject> upObj;  // shown if there are enough to compose
  void UpdateUI() override;
  void SetData(const EquipStoneBagCellVo& vo);
};

// The player's gems or, if there are none, a button to where they are found.
class EquipStoneBagController : public Component {
 public:
  Ref<TableView> tbView;
  Ref<SceneObject> objNonStone;
  Callback<Ref<User_gem>> onClickCell;
  Callback<EquipStoneBagCell&> OnCellUpdate;  // called after each cell has been filled
  Callback<> OnClickGotoStone;
  void SetData(const List<User_gem>& stacks, bool reloadToTop);
  void OnClickGoToDigGems();

  // --- not used by the game yet
  void OnClickOpenStoneUI() { OnClickGotoStone(); }
};

class EquipStoneController : public UIDataController<User_equip> {
 public:
  std::vector<Ref<EquipStoneSlotCell>> equipStoneSlotCell;
  std::vector<Ref<Text>> txtProperty;
  Ref<EquipStoneBagController> equipStoneBagController;
  Ref<Button> btnPunch, btnComp, btnOneKeyUnDown, btnOneKeyPut;

  void onCreate() override;
  void UpdateUI() override;
  void UpdateUINull() override { UpdateUI(); }

  void OnClickSelectOtherEquip(const Ref<User_equip>& piece);

  void tipEnter();  // opens the next hole
  void OnClickOneKeyPut();
  void OnClickOneUnEquipStone();
  void OnClickOpenStonesComp() { equipment::openOver("EquipStonesCompose"); }
  void OnClickGoToStoneUI();
  void OnClickHelp() { tip()->ViewExplain(gemHelp); }

  // --- not used by the game yet
  static void updateTipCell(const Ref<Text>& label, const CommonCellData& price);  // shows "owned/needed"
  void OnClickHeCheng() { OpenUI("EquipStonesCompose", {container(Layer::Top)}); }
  void OnClickOneComposeEquipStone();
  void OnClickCloseBtn() { CloseUI("EquipsStone"); }

 private:
  void UpdateEquipStoneSlot(int selected = -1);
  void UpdateProperty();
  void OnClickBagStoneCell(const Ref<User_gem>& stack);
  void OnPointerClickSlotCell(int position);
  void inlay(int gid);
  void levelUp(int gid, int position);
  void takeOff(int gid);
  void compose(int gid, bool fromHole);
  void AddSlotEffGemUp(const std::array<int, 4>& before);  // flashes the holes whose gem has changed

  bool firstEnter = false;
};

}  // namespace gems
