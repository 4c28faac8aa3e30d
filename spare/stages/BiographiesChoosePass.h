// An older way of choosing a biography's pass: a list whose entries stand above and below a line in turn.
#pragma once
#include "data/stages/PortBiography.h"
#include "ui/screens.h"

namespace story {

class BiographiesPassCell : public Component {
 public:
  Ref<Flow> cell;
  Ref<Text> txtName;
  Ref<CellItemList> listCell;
  Ref<SceneObject> goLockTip, goCurFight;
  Ref<Slider> goLine;  // to the next pass; full once this one is won
  void SetData(Callback<const Ref<BiographyPassVo>&> onClick, bool top, bool isLast, const Ref<BiographyPassVo>& pass);
  void OnClick();

 private:
  Callback<const Ref<BiographyPassVo>&> acOnClick;
  Ref<BiographyPassVo> m_vo;
};

class BiographiesChoosePass : public Component {
 public:
  Ref<Image> imgRole;
  Ref<Text> txtPartName;
  Ref<Slider> imgSchedule;
  Ref<TableView> tbView;
  void SetData(const BiographyVo& part, Callback<> back);
  void OnClickBack() { acIntoPass(); }
  void OnClickPass(const Ref<BiographyPassVo>& pass);

 private:
  Callback<> acIntoPass;
};

}  // namespace story
