// The cells of an older list of stages: an entry, its goals, its prizes, and a place of its line-up.
#pragma once
#include "data/heroes/User_pet.h"
#include "spare/data/records.h"
#include "ui/screens.h"
#include "ui/stages/StarGoals.h"

namespace story {

class Cell_CopyInfo : public Component {
 public:
  Ref<Text> txt_title, txt_lockTip;
  Ref<SceneObject> bossTip;
  Ref<Stars> stars;
  void setData(const Ref<Vo_CellCopy>& entry, bool isActivity);
};

class Cell_CopyStarMission : public Component {
 public:
  Ref<Text> txt_title;
  Ref<StarMissionTip> goals;
  void setData(const Vo_CellCopy& entry, bool isActiv);
};

class Cell_CopyAward : public Component {
 public:
  Ref<CellItemList> cellParent;
  void setData(const Vo_CellCopy& entry) { cellParent->setData(entry.dataBase->awardShow); }
};

struct Cell_CopyFormatVO : Object {
  Cell_CopyFormatVO(Ref<User_pet> pet, int pvNum, Ref<Base_pet> petBase = nullptr);
  Ref<User_pet> pet;  // null: he doesn't have this hero
  Ref<Base_pet> petBase;
  int pvNum;  // 1: the hero's first line-up counts, else his second
  int position;
  bool isSelect = false;

  int positionPetOld() const { return !pet ? 0 : pvNum == 1 ? pet->position : pet->position2; }
  bool isOwned() const { return pet && pet->lv >= 1; }
  void onSelect() { position = 2; }
  bool comesBefore(const Cell_CopyFormatVO& other) const;  // his own first, of those the higher level
};

class Cell_CopyFormat : public Component {
 public:
  Ref<CommonCell> icon;
  Ref<SceneObject> imgLock, selectEff;
  void setData(const Ref<Cell_CopyFormatVO>& place, Callback<const Ref<Cell_CopyFormatVO>&> click);
  void onClickCell();

 private:
  Ref<Cell_CopyFormatVO> data;
  Callback<const Ref<Cell_CopyFormatVO>&> onClick;
};

}  // namespace story
