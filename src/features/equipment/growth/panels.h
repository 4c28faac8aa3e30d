// The panels that improve a piece. The host gives them the piece, or null if none is selected.
#pragma once
#include "features/equipment/costs.h"
#include "features/equipment/growth/bars.h"
#include "features/equipment/growth/materials.h"
#include "features/equipment/ordering.h"
#include "features/equipment/pieces.h"

namespace equipment {

// Opens the sources of the table's first piece that a reached stage drops. If there is none, takes the first piece with any source.
void showWaysToPieces(int slot = allSlots);

// Shown instead of a piece: leads to where the player can wear one, or find some.
class NoPieceNotice : public Component {
 public:
  Ref<SceneObject> objWear, objFind;
  Ref<User_pet> selectUserPet;
  void offer(const Ref<User_pet>& hero);
  void OnClickJump();
  void OnClickJumpToPut() { openGearOf(selectUserPet); }
};

class WorkPanel : public UIDataController<User_equip> {
 public:
  Ref<PieceHead> head;
  Ref<User_pet> selectUserPet;  // the hero whose equipment the host lists
  Callback<> onGrown;           // called after an improvement: the piece may need another panel now
  Callback<> onBack;            // called after an evolution, when its popup closes
};

class EquipStrengthenMatCell : public UIDataController<EquipStrengthenMatCellVo> {
 public:
  Ref<CommonCell> cell;
  Ref<Button> btnClear;
  Callback<Ref<EquipStrengthenMatCellVo>> OnClickClear;
  Callback<> OnClickNon;

  void UpdateUI() override;
  void UpdateUINull() override;
  void OnClickBtnNon();
  void OnClickBtnClear();
};

class EquipUpgradeStrengthenController : public WorkPanel {
 public:
  enum { steppedBar, tweenedBar };
  Ref<SceneObject> objPiece, objUpgrade;
  Ref<NoPieceNotice> notice;
  Ref<StatLine> level, proCell;
  Ref<Slider> sliderExp;
  Ref<Text> txtFeeds, txt_max;
  Ref<CostLine> txt_gold;
  std::vector<Ref<EquipStrengthenMatCell>> listCellMats;
  Ref<Button> btnOneKey, btnLvUp;
  int expVersion = tweenedBar;

  void onCreate() override;
  void UpdateUI() override;
  void UpdateUINull() override;
  void OnClickOneKeyAdd();
  void OnEquipLvUpClick(int time);

 private:
  void UpdateMatSelect();
  void UpdateSliderExp();
  void OnClickNonFunc();
  void BeforeAddEquipList(const Materials& selection, const Ref<EquipStrengthenMatCellVo>& added, bool& allowed);
  bool ready(bool tell) const;
  bool fills(bool tell) const;
  void EquipLvUpClickCallForApply(int time);
  void strengthened(const Ref<User_equip>& before, const Json& reply);
  void runBar(const User_equip& before, const User_equip& after, Callback<> done);
  void stopBar();

  Materials listMaterial;
  int curTime = -1;
};

class EquipEvoController : public WorkPanel {
 public:
  Ref<CommonCell> cell_evo;
  Ref<Text> txtNameEvo, txtUnripe;
  Ref<CostLine> txt_gold;
  Ref<SceneObject> objTarget, obj_full, contProperty, objEvo;
  Ref<StatLine> resProCell;
  Ref<EquipEvoMatCell> materialView;
  Ref<Button> btnObj, btnEvo;

  void onCreate() override;
  void onDisable() override;
  void UpdateUI() override;
  void OnClickBtnEvo();

 private:
  Ref<Base_equip> target() const { return EquipPort::ListBaseEquip.find(Data()->BaseEquip()->evo_id); }
  void showCosts();
  bool ready(bool tell) const;
  void evolve();
  void TipAnimComplete(const Ref<User_equip>& piece, const Ref<Base_equip>& before);
  bool isPlayAnim = false;
};

class EnchantPanelController;

// One kind of enchant stone. It counts the stones that the player feeds until the server has taken them.
class EnchantUpExpCellDatav : public Component {
 public:
  Ref<CommonCell> cell;
  Ref<Text> txt_AddExps;
  Ref<EnchantPanelController> panel;

  void SetData(int stone);
  int stock() const;
  bool isBusy() const { return isDown || reported > 0; }
  void onDisable() override { release(); }

 private:
  void press();
  void hold();
  void feed();
  void eat(int count);
  void release();
  void report();
  void OnOpenGetWay() const;
  void awaitAnswer(const std::string& call, int count);

  int itemid = 0, curServerTime = 0;
  double downSince = 0;
  int eaten = 0, reported = 0;  // stones of this press; stones in requests that aren't answered yet
  bool isDown = false, isDelayAdd = false;
};

class EnchantPanelController : public WorkPanel {
 public:
  Ref<SceneObject> objPiece;
  Ref<NoPieceNotice> notice;
  Ref<Text> txtLevel, txtLeft, txtRight, txtHint;
  Ref<EnchantUpProg> expProg;
  Ref<Equip_PropertyCell> proCell;
  std::vector<Ref<EnchantUpExpCellDatav>> item_cells;

  void onCreate() override;
  void UpdateUI() override;
  void UpdateUINull() override;

  // --- called by the stones
  int fedId() const { return fed->id; }
  bool isAni() const { return expProg->isAnimating; }
  bool isAtTop() const { return !EquipPort::enchantRow(*fed->BaseEquip(), fed->enchant_lv + 1); }
  int lacks() const;  // experience up to the highest level
  void OnAddExp(int addexp);
  void settle();  // shows the server's values again, unless stones are still being fed

 private:
  void showLevel();
  void showStones();
  Ref<User_equip> fed;  // a copy of the piece, ahead of the server while the player feeds it
};

class EquipBtnLock : public Component {
 public:
  Ref<SceneObject> statusNormal, statusSelect;
  Callback<> pressed;
  bool isSelect() const { return _isSelect; }
  void isSelect(bool to) {
    _isSelect = to;
    show(statusNormal, !to);
    show(statusSelect, to);
  }
  void interactable(bool on) { setInteractable(object().get<Box>(), on); }
  void OnClick() { pressed(); }

 private:
  bool _isSelect = false;
};

class WashLine : public Component {
 public:
  Ref<Text> txt_propName, txt_propNum, txt_propMax;
  Ref<EquipBtnLock> btnLock;
  void OnClick() { btnLock->OnClick(); }  // a tap anywhere on the line switches its lock
};

class EquipWashPanel : public WorkPanel {
 public:
  Ref<EvoStar> evoStar;
  Ref<Text> txtLv, txtHint;
  Ref<WashLine> oldLine, newLine;
  Ref<CostLine> lockPrice, washPrice;
  Ref<Button> btnOldSave, btnNewSave, btnWash;

  void onCreate() override {
    watch(*this, ofEquipment, {this, &EquipWashPanel::UpdateUI});
    needs(btnWash, this, &EquipWashPanel::canPayRolls);
  }
  void UpdateUI() override;
  void onClickWash();
  void onClickSaveOld() { keep(0); }
  void onClickSaveNew() { keep(1); }

 private:
  std::vector<Ref<WashLine>> showRolls(const Ref<WashLine>& line, const std::vector<User_equip_grow>& rolls, bool choosing);
  int lockCount() const;
  bool mayLockMore() const;  // at least one roll must stay unlocked
  void onClickLock(const Ref<EquipBtnLock>& lock);
  void mathLockSpart();
  bool canPayRolls(bool tell) const;
  void keep(int type);

  std::vector<Ref<WashLine>> inForce;
  int lockMoney = 0, washMoney = 0, washGold = 0;
};

struct EquipUpLvSucceedVo : Object {
  Ref<User_equip> user_equip_pre, user_equip;
  Json json;  // the reply
};

// Opens "TipEquipLvUpEff", which shows an evolution or, without beBefore, a strengthening with the materials in itemArray.
struct TipEquipLvUpEffVo : Object {
  Ref<User_equip> ue;
  Ref<Base_equip> beBefore;  // what it evolved from
  Materials itemArray;
  int beforeLv = 0, beforeExp = 0;
  Callback<> onBack;  // called when the popup closes, if the piece has evolved or is at its highest level
};

}  // namespace equipment
