// The map of the story, one chapter at a time, beside the panel of the chosen stage. Its view has an empty name: OpenUI("").
#pragma once
#include "features/stages/map/CopyChapterNomalMap.h"
#include "features/stages/map/ReadyFightV2.h"
#include "features/stages/map/chapters.h"

namespace story {

class CopyV2 : public ViewController {
 public:
  static inline Ref<CopyV2> single;
  Ref<TabController> tabCtrl;
  Ref<SceneObject> childPanel0, childPanel2;  // the list of chapters; the map with the stage's panel
  Ref<CopyChapterNomalMap> currMapObj;
  Ref<ReadyFightV2> readyFv2;
  Ref<CopyChapterView> chapterView;
  Ref<SelectChapterCell> selectChaptercell;
  Ref<Button> btnLeft, btnRight;
  Ref<Text> txt_chapter;

  void onCreate() override;
  void OnBeforeShow() override;
  void OnAfterShow() override;
  void OnBeforeHide() override;

  void OnClickTab(int index);
  void OnClickNextCopy();
  void OnClickPrevCopy();
  void onClickSelectChapter(const Ref<CopySelectChapterVO>& first, bool showList);
  void onClickPass(const Ref<CopySelectChapterVO>& stage);
  void OnClick_CloseReadyFv2() { readyFv2->Close(); }
  void OnClickLiLian() { OnClickBtnJump("NetBattleEntrance"); }
  void OnClickTeamBoss() { OnClickBtnJump("TeamBoss"); }
  void OnClickLieZhuan() { OnClickBtnJump("LieZhuan"); }
  void OnClickBtnJump(const std::string& viewName);
  void OnClickClose();

 private:
  void StartData(Ref<Vo_CopySelect>& input);
  void gotoJump(const Ref<Vo_CopySelect>& input);
  void showChapter(int number);
  void showChapterList(bool list);
  void swiped(const Touch& touch);
  int& chapter() { return chapters[copyType - 1]; }
  int chapter() const { return chapters[copyType - 1]; }
  int highestChapter() const;
  bool mayGoOn(bool tell) const;

  int copyType = Base_copy::TYPE_MAIN;
  int chapters[3] = {1, 1, 1};  // the shown chapter of each kind
};

}  // namespace story
