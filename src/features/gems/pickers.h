// The two ways to a higher gem: several of one kind are composed, two of different kinds are fused.
#pragma once
#include "features/gems/gems.h"

namespace gems {

struct EquipStoneCellVo {
  int gid = 0, num = 0;  // gid 0: nothing
  bool isSelect = false;
};

// A stack to choose.
class EquipStoneCell : public UIDataController<EquipStoneCellVo> {
 public:
  Ref<CommonCell> cell;
  void UpdateUI() override;
};
void showStacks(const Ref<TableView>& grid, const std::vector<EquipStoneCellVo>& stacks, Callback<int> tapped);  // with the gem's id

// A gem with its name and what it gives, or the empty place for one.
class GemUpCell : public Component {
 public:
  Ref<CommonCell> cell;
  Ref<Text> txtName, txtPro;
  Ref<CommonCellData> GetCellData;  // the last gem that it has shown
  void SetData(const EquipStoneCellVo& data);
};

// How composing or fusing has ended.
struct EquipStoneComposeAnimationVo {
  enum Result { failure, success };
  int result = success;
  Ref<Base_gem> GetGem;
  int num = 1;
  std::string award;  // what a failure has left
  bool isEquipGem = false, isPetGem = false;
};

// Two gems close in on the one that they become.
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
  void redraw(int gid);  // -1: the first stack that is large enough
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
