// The left side of the forge: the player chooses a hero or the bag, then a piece.
#pragma once
#include "features/equipment/pieces.h"
#include "stage/persons/HeroModel.h"

namespace equipment {

// A hero or, without userP, the bag.
struct Equip_CellVO_HeroBag : Object {
  Equip_CellVO_HeroBag(Ref<User_pet> userP, Ref<User_equip> userE) : userP(std::move(userP)), userE(std::move(userE)) {}
  bool isHead() const { return bool(userP); }
  Ref<User_pet> userP;
  Ref<User_equip> userE;  // the piece to select first
  bool isSelect = false;
};

class Equip_Cell_HeroBag : public UIDataController<Equip_CellVO_HeroBag> {
 public:
  Ref<CommonCell> contCell;
  Callback<Ref<Equip_CellVO_HeroBag>> chosen;
  void UpdateUI() override;
};

class Equip_PanelHeadList : public Component {
 public:
  Ref<TableView> tbView;
  Callback<Ref<Equip_CellVO_HeroBag>> OnSelectBag;
  void SetData(const Ref<EquipOpenVo>& openVo);

 private:
  void UpDataSelectUI(const Ref<Equip_CellVO_HeroBag>& vo);
  std::vector<Ref<Equip_CellVO_HeroBag>> dataList;
};

// A list of pieces, one of them selected.
class PieceChoice : public Component {
 public:
  Callback<Ref<User_equip>> OnSelectEquip;
  void SetData(const Ref<Equip_CellVO_HeroBag>& entry);
  void onCreate() override { watch(*this, ofEquipment | ofHeroes, {this, &PieceChoice::ChangeValue}); }

 protected:
  virtual CellRecords listPieces() const = 0;
  virtual Ref<User_equip> suggestion() const { return nullptr; }  // selected if no piece is asked for
  virtual void draw(bool isNew) = 0;
  void OnClickEquip(const Ref<EquipBagSelectCellVo>& record);
  Ref<Equip_CellVO_HeroBag> vo;
  CellRecords records;
  Ref<User_equip> currSelect;

 private:
  void choose(const Ref<User_equip>& piece);
  void ChangeValue();
};

class Equip_BagHero : public PieceChoice {
 public:
  enum Step { nothingToDo = -1, strengthen = 1, evolve, gem, enchant };
  static Step SetWhichPage(const Ref<User_equip>& ue);

  Ref<HeroModel> heroModel;
  std::vector<Ref<EquipBagSelectCell>> equipCells;
  Ref<Text> txtName, txtFightPower;

 private:
  CellRecords listPieces() const override;
  Ref<User_equip> suggestion() const override;
  void draw(bool isNew) override;
};

class Equip_Bag : public PieceChoice {
 public:
  Ref<TableView> tbView;
  void OnClickReset() { openStatueResolve(); }

 private:
  CellRecords listPieces() const override { return recordsOf(SortEquips(sparePieces(), allSlots, {.isInitSort = true})); }
  void draw(bool isNew) override;
};

}  // namespace equipment
