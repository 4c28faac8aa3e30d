// Two ways to a higher gem: composing several of one kind, or fusing two of different kinds.
#pragma once
#include "features/gems/gems.h"

namespace gems {

struct EquipStoneCellVo {
  int gid = 0, num = 0;  // gid 0: an empty place
  bool isSelect = false;
};

// A stack of gems to choose.
class EquipStoneCell : public UIDataController<EquipStoneCellVo> {
 public:
  Ref<CommonCell> cell;
  void UpdateUI() override;
};
void showStacks(const Ref<TableView>& grid, const std::vector<EquipStoneCellVo>& stacks, Callback<int> tapped);  // calls tapped(gid)

// A gem with its name and stats, or an empty place.
class GemUpCell : public Component {
 public:
  Ref<CommonCell> cell;
  Ref<Text> txtName, txtPro;
  Ref<CommonCellData> GetCellData;  // the last gem shown
  void SetData(const EquipStoneCellVo& data);
};

// The outcome of composing or fusing.
struct EquipStoneComposeAnimationVo {
  enum Result { failure, success };
  int result = success;
  Ref<Base_gem> GetGem;
  int num = 1;
  std::string award;  // what is left after a failure
  bool isEquipGem = false, isPetGem = false;
};

// An animation: two gems move together and become one.
class EquipStoneComposeAnimation : public Component {
 public:
  Ref<Image> imgN, imgNP, imgNPP;
  Callback<EquipStoneComposeAnimationVo> OnAnimationComplete;
  void Play(const EquipStoneComposeAnimationVo& outcome);
  void Stop() { object().setActive(false); }

 private:
  Routine merge();
  EquipStoneComposeAnimationVo Data;
};

class TipStoneComposeGetController : public Component {
 public:
  Ref<CommonCell> cell;
  Ref<Text> txtSuccess, txtFail;
  void SetData(const EquipStoneComposeAnimationVo& outcome);
  void OnClickBtnClose() { object().setActive(false); }
};

class EquipStoneComposeSelectController : public Component {
 public:
  Ref<TableView> tbView;
  Ref<SceneObject> objGems, goProperty;
  Ref<GemUpCell> cellFrom, cellTo;
  Ref<Symbol> imgProperty;
  Ref<Text> txtProperty, txtHeNum;
  Ref<Button> btnCompose, btnOneKey;
  Ref<EquipStoneComposeAnimation> animation;
  Callback<EquipStoneComposeAnimationVo> onResult;

  void onCreate() override;
  void onLate() override;
  void onDisable() override { endAnimation(); }
  void SetData(const Ref<EquipStoneComposeOpenVo>& vo) { redraw(vo && vo->gid ? vo->gid : -1); }
  void OnClickCompose();
  void OnClickBtnOneKeyCompose();

 private:
  void redraw(int gid);  // shows this gem; -1: the first stack large enough to compose
  void OnClickGemCell(int gid);
  void drawResult(const Ref<Base_gem>& next);
  void endAnimation();

  std::vector<EquipStoneCellVo> stacks;
  EquipStoneCellVo currSelect;
  bool isPlayAnim = false, gemsChanged = false;
};

class EquipStoneFushionSelectController : public Component {
 public:
  Ref<TableView> tbView;
  std::vector<Ref<GemUpCell>> slots;
  Ref<GemUpCell> cellGet;
  Ref<CostLine> cost;
  Ref<Button> btn_comp;
  Callback<EquipStoneComposeAnimationVo> onResult;

  void onCreate() override;
  void SetData(const Ref<EquipStoneComposeOpenVo>& vo);
  void OnClickBtnFushion();

 private:
  void redraw();
  void OnClickGemCell(int gid);
  void OnSlotClick(size_t slot);

  std::array<int, 2> stoneID{};  // 0: empty
  Ref<Base_gem> getBaseGem;
};

}  // namespace gems
