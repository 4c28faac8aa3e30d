// The squares of the mine and of the gem pit.
#pragma once
#include "data/stages/dig.h"
#include "features/sidemodes/dig/AStarPathFinding.h"
#include "ui/cells/CommonCell.h"

namespace sidemodes {

class Diggings;

// A square, and what is under its cover: a picture or an item.
class DigSquare : public Component {
 public:
  Ref<Image> imgType;
  Ref<CommonCell> itemCell;
  Ref<Text> txtGet;

  virtual void OnClick() {}
  virtual void UpdateUI() {}
  void lieIn(const Ref<Diggings>& ground, int place);
  void PlayDigingAnim();  // the cover crumbles, then UpdateUI() is called
  void onCreate() override;

 protected:
  void showBare(bool covered);
  void showItem(const std::string& award);

 private:
  Ref<Diggings> ground;
  size_t place = 0;
};

// A cell of the mine, as last drawn.
struct Dig_MapCellVO : Object {
  enum Status { covered, uncovered, emptied };
  enum Kind { nothing, obstacle, guard, captain, lord, door, heap, chest, item, reset };
  static constexpr int rows = 5, columns = 7;

  explicit Dig_MapCellVO(const Ref<User_dig_map>& record);
  Ref<User_dig_map> userData;
  GridPlace place;
  int status, type;
  bool isOutDoor;

  bool isNextDoor() const { return status == uncovered && (type == door || type == reset); }
  bool isBoss() const { return status == uncovered && type >= guard && type <= lord; }
  bool isAward() const { return status == uncovered && type >= heap && type <= item; }
  bool blocks() const { return !isOutDoor && (status == covered || (status == uncovered && type != nothing && !isNextDoor())); }
  std::string bossPicture() const { return "icon/field/boss" + text(type); }
};

class Dig_MapCell : public DigSquare {
 public:
  void SetData(const Ref<Dig_MapCellVO>& data) {
    vo = data;
    UpdateUI();
  }
  Ref<Dig_MapCellVO> vo;
  Callback<Ref<Dig_MapCell>> CBActionTODo;

  void OnClick() override;
  void UpdateUI() override;

 private:
  void SetIcon();
};

}  // namespace sidemodes
