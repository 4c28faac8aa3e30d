// The page of one holy tower: stats, bonuses, gems, and every way to make it stronger.
#include "data/equipment/Port_gem.h"
#include "data/items/ItemPort.h"
#include "features/heroes/page/facts.h"
#include "features/towers/holy/Port_TowerWar.h"
#include "features/towers/holy/cards.h"
#include "features/towers/holy/gems.h"
#include "services/Language.h"
#include "stage/persons/HeroModel.h"
#include "ui/FuncPort.h"
#include "ui/badges/RedNodeController.h"
#include "ui/blocks.h"
#include "ui/popups/heroes.h"
#include "ui/screens.h"

namespace {

class TowerWarGemCell : public Component {
 public:
  Ref<CommonCell> cell;
  Ref<Text> txtLock;
  void SetData(const Ref<User_wartower>& tower, const Ref<Base_gem_hole>& hole);
};

// Turns wild shards into the cards that a tower needs for its next star.
class TowerWarDebrisBox : public heroes::Overlaid {
 public:
  Ref<CommonCell> chipIcon;
  Ref<Text> chipName, txt_chip_num;

  static Ref<Base_item> shardOf(const User_wartower& tower);
  void SetDebrisBox(const Ref<User_wartower>& forTower);
  void UseUniversalShard();

 private:
  // With 20 cards needed and 14 held this gives 6; with 25 held it stops at 0. The label, the
  // condition and the request all use it, so they can't differ.
  int lacking() const { return std::max(Port_TowerWar::cardsNeeded(*tower) - tower->card, 0); }
  // Written as a cost: 6 pieces of item 31 give "i_31:6". The shard must exist, which is why the
  // page shows the button for this box only if shardOf finds one.
  std::string price() const { return "i_" + text(shardOf(*tower)->id) + ":" + text(lacking()); }
  Ref<User_wartower> tower;
};

// The page shows one record at a time and redraws it as a whole. Buttons send a request. The port
// merges what the server sends back and fires onChanged, and turn(0) then fetches the record of
// the same tower and shows it again. Replies to single requests are used only for effects and
// popups.
class TowerWarProperty : public UIViewController<User_wartower> {
 public:
  Ref<HeroModelTowerwar> heroModel;
  Ref<Text> txt_name, txtLv, txtSkillName, txtSkill, txtBtnLv, txtStarUp;
  Ref<Image> imgSkill;
  Ref<Stars> objStar;
  Ref<Slider> slideCard;
  Ref<StatLine> life, cellTowerRes;
  Ref<heroes::HeroPanelPropertyCTRL> propertyCtrl;
  Ref<heroes::HeroPanel_SkillBuffInfo> buffcell;
  Ref<heroes::HeroPanelSkillPanel> skillPanel;
  Ref<TowerWarDebrisBox> debrisBox;
  Ref<TowerWarGemCell> gemCellRes;
  Ref<CostLine> txtLvGold;
  Ref<Tabs> tabs;
  Ref<SceneObject> statsPage, skillsPage, skillCont;
  Ref<Button> btnLvUp, btnStarUp, BtnChangeCard;

  void onStart() override;
  void renew() override { UpdateUI(); }
  void UpdateUI() override;
  // Opened without a tower, the page takes the best one of the sorted list. Including towers that
  // aren't activated keeps the list from being empty for a new player, as front() needs an entry.
  void UpdateUINull() override { Data(holyTowers()->GetSortListVO(true).front()); }
  void OnClickLeft() { turn(-1); }
  void OnClickRight() { turn(1); }
  void OnClickLvUP_Up();
  void OnClickGradeUP();
  void OnClickGemCompose() { OpenUI("TowerWarGemComp", {.parent = container(Layer::Front), .isAdd = true}); }
  void OnClickStair() { OpenUI("Tower"); }
  void OnClick_SkillInfo();
  void OpenDebrisBox() { debrisBox->SetDebrisBox(Data()); }
  void OnDoubleClickPlay();

 private:
  bool canRise(bool tell) const;
  bool canStar(bool tell) const;
  void turn(int by);
  void greet();
  void showGrowth();
  void showStats();
  void showSkills();
  Ref<Base_skill> skill() const { return heroes::mainSkillOf(Data()->BaseData()->skillProperty); }
  void activated() { tip()->ViewHeroGet(Any(make<TipHeroGetVo>(Data()))); }
  void starred() { OpenUI("TipUpGradeTowerWar", {.parent = container(Layer::Front), .data = Any(Data())}); }
  int soundPid = 0;  // the last tower whose sound was played
};

}  // namespace

DESCRIBE("zelq.ui.towerwar.TowerWarGemCell", TowerWarGemCell, void, cell, txtLock);
DESCRIBE("zelq.ui.towerwar.TowerWarDebrisBox", TowerWarDebrisBox, heroes::Overlaid, chipIcon, chipName, txt_chip_num, UseUniversalShard);
DESCRIBE("zelq.ui.towerwar.TowerWarProperty", TowerWarProperty, UIViewController<User_wartower>, heroModel, txt_name, txtLv, txtSkillName,
         txtSkill, txtBtnLv, txtStarUp, imgSkill, objStar, slideCard, life, cellTowerRes, propertyCtrl, buffcell, skillPanel, debrisBox,
         gemCellRes, txtLvGold, tabs, statsPage, skillsPage, skillCont, btnLvUp, btnStarUp, BtnChangeCard, OnClickLeft, OnClickRight,
         OnClickLvUP_Up, OnClickGradeUP, OnClickGemCompose, OnClickStair, OnClick_SkillInfo, OpenDebrisBox, OnDoubleClickPlay);

// --- wild shards

Ref<Base_item> TowerWarDebrisBox::shardOf(const User_wartower& tower) {
  // Static, so the table is set up at the first call and then kept for all boxes.
  static const Table<Base_item> items{"base_item"};
  return items.first("type=18 AND quality=?", {tower.BaseData()->quality});
}

void TowerWarDebrisBox::SetDebrisBox(const Ref<User_wartower>& forTower) {
  // Must come before the condition and the labels, which all read this tower through lacking().
  tower = forTower;
  const Ref<Base_item> shard = shardOf(*tower);
  open();
  needs("UseUniversalShard", this,
        [this](bool tell) { return (lacking() > 0 || unmet(tell, "Tower/enoughCards")) && canPay(price(), tell); });
  showSubject(chipIcon, shard);
  setText(chipName, shard->name);
  setText(txt_chip_num, format("{0}/{1}", ItemPort::GetUserHasNum(shard), lacking()));
}

void TowerWarDebrisBox::UseUniversalShard() {
  // No reply handler is needed: the page behind the box redraws when the port reports a change.
  api("WarTower.convertShards", {{"tid", tower->tid}, {"num", lacking()}}, {});
  OnClickClose();
}

// --- the tower

void TowerWarGemCell::SetData(const Ref<User_wartower>& tower, const Ref<Base_gem_hole>& hole) {
  // The level that opens the hole is already enough: a hole for level 10 is locked at 9 and open
  // at 10.
  const bool isLocked = tower->lv < hole->open_lv;
  const int gid = as<int>(tower->GemData()[size_t(hole->hole)]);
  // The values 0 and 1 aren't gems but stand for a closed and an empty hole, as in the red dots'
  // code. Greater values are gem ids, so 57 is shown as "g_57:1".
  if (gid > 1) cell->Data(make<CommonCellData>(Any("g_" + text(gid) + ":1")));
  else cell->setNormal();
  if (isLocked) cell->object().get<Cell>()->state = Cell::locked;
  setText(txtLock, isLocked ? say("Number/level", hole->open_lv) : " ");
  // The path must match the node names in AddTowerWarNode, for example "wt_7/gem_2" at its end, or
  // the dot finds no node.
  redDot(cell, holyTowerDot(tower->tid) + "/gem_" + text(hole->hole));
  // Holds copies of the tower, the hole and the lock as they were when drawn. They stay current
  // because the whole page, with all its holes, is drawn again after each change.
  cell->onPointerClick = {this, [tower, hole, isLocked] {
                            if (isLocked) return tip()->ViewSys(say("Tower/holeOpensAt", hole->open_lv));
                            const auto slot = make<TowerWarGemBagVO>(tower, hole->hole);
                            OpenUI("TowerWarGemBag", {.parent = container(Layer::FrontTop), .data = Any(slot)});
                          }};
}

void TowerWarProperty::onStart() {
  // A turn by 0 looks the tower up again by its tid. This is needed after an activation: the page
  // may hold a blank record, while the port now has a real one.
  holyTowers()->onChanged.add(this, [this] { turn(0); });
  heroModel->onLoadModelComplete = {this, &TowerWarProperty::greet};
  needs(btnLvUp, this, &TowerWarProperty::canRise);
  needs(btnStarUp, this, &TowerWarProperty::canStar);
  weakNext("TowerwarPropertyOpen");
}

void TowerWarProperty::turn(int by) {
  if (!Data()) return;
  const std::vector<Ref<User_wartower>> all = holyTowers()->GetSortListVO(true);
  const auto shown = std::ranges::find(all, Data()->tid, [](const Ref<User_wartower>& tower) { return tower->tid; });
  // Adding the size before the remainder keeps the index from falling below 0: with 8 towers, one
  // step left from the first gives (0 + 8 - 1) % 8 = 7. The place is looked up each time, since
  // the order changes with level, stars and cards.
  Data(all[size_t(shown - all.begin() + std::ssize(all) + by) % all.size()]);
}

void TowerWarProperty::greet() {
  // Remembers this tower and compares it with the one before, so loading the same model again
  // after a level stays silent. Only the last tower is remembered: going away and coming back
  // plays the sound again.
  if (Data() && std::exchange(soundPid, Data()->tid) != Data()->tid) heroModel->PlaySound("Win");
}

void TowerWarProperty::OnDoubleClickPlay() {
  if (!heroModel->person || port<FuncPort>()->NoTimeToNext("towerPlay", 1)) return;
  heroModel->PlaySound("Attack1");
  heroModel->Play("Attack1", true);
}

void TowerWarProperty::UpdateUI() {
  const User_wartower& tower = *Data();
  heroModel->Data(make<PersonModelLoadVO>(tower));
  showName(txt_name, tower.BaseData()->name, tower.BaseData()->quality - 1);
  showGrowth();
  showStats();
  showSkills();
  showCopies(gemCellRes, Port_gem::ListGemHole.all(),
             [this](TowerWarGemCell& slot, const Ref<Base_gem_hole>& hole, int) { slot.SetData(Data(), hole); });
  // Only an activated tower counts as looked at. One that merely has cards keeps its mark when the
  // player opens its page.
  if (tower.lv > 0) holyTowerLooked(tower.tid);
}

void TowerWarProperty::showGrowth() {
  const User_wartower& tower = *Data();
  const bool isActive = tower.lv > 0;
  // Null both for an inactive tower and at the highest level. The button's text has to tell the
  // two apart, which is why it asks isActive as well.
  const Ref<Base_wartower_lv> next = isActive ? Port_TowerWar::nextLevel(tower) : nullptr;
  const int need = Port_TowerWar::cardsNeeded(tower);
  // An inactive tower is shown as level 1, and its skill below likewise, so the page previews what
  // activation gives.
  setText(txtLv, say("Number/levelInFull", std::max(tower.lv, 1)));
  // Free levels show no price: "0" is turned into an empty cost.
  txtLvGold->set(next && next->cost != "0" ? next->cost : "");
  setText(txtBtnLv, say(isActive && !next ? "Popups/atHighestLevel" : "Popups/levelUp"));
  redDot(btnLvUp, holyTowerDot(tower.tid) + "/lv");

  showTowerStars(*objStar, tower);
  showTowerCards(slideCard, tower);
  // Shards are offered only to an active tower that still has a star to gain and whose quality has
  // a shard.
  show(BtnChangeCard, isActive && need && TowerWarDebrisBox::shardOf(tower));
  setText(txtStarUp, isActive ? say("Tower/starUp") : say("Popups/activate"));
  // The one button activates and adds stars, so its dot must move to the node that fits the
  // tower's state.
  redDot(btnStarUp, holyTowerDot(tower.tid) + (isActive ? "/starup" : "/activate"));
}

void TowerWarProperty::showStats() {
  const heroes::HeroPanel_PropertyCellVO figures(*Data());
  propertyCtrl->SetData(figures);
  life->set(figures.hp, figures.hp);
  heroes::showFacts(cellTowerRes, giftFacts(holyTowers()->giftsShownOn(*Data())));
}

void TowerWarProperty::showSkills() {
  showCopies(buffcell, heroes::talentsOf(*Data()->BaseData()),
             [this](heroes::HeroPanel_SkillBuffInfo& row, const Ref<Base_skill_buff>& buff, int) { row.SetData(buff, Data()->star); });
  show(skillCont, bool(skill()));
  // A tower may have no main skill, and everything below reads it.
  if (!skill()) return;
  setPicture(imgSkill, "icon/skill/" + skill()->urlPic);
  setText(txtSkillName, skill()->name);
  // This skill exists only to produce its text at the shown level; it isn't added to the tower.
  setText(txtSkill, make<User_skill>(std::max(Data()->lv, 1), Data()->tid, skill()->id, 0)->Info());
}

void TowerWarProperty::OnClick_SkillInfo() {
  weakNext("ClickSkill");
  skillPanel->open();
  const int lv = std::max(Data()->lv, 1);
  skillPanel->SetData(skill(), lv, {Data()->BaseData()->summoned, lv, lv});
}

// Tests in the order in which the player can act: first activate, then see whether a level is
// left, then pay for it.
bool TowerWarProperty::canRise(bool tell) const {
  if (Data()->lv < 1) return unmet(tell, "Tower/notActive");
  const Ref<Base_wartower_lv> next = Port_TowerWar::nextLevel(*Data());
  return next ? canPay(next->cost, tell) : unmet(tell, "Popups/noHigherLevel");
}

bool TowerWarProperty::canStar(bool tell) const {
  const User_wartower& tower = *Data();
  // Activation has its own limit and its own message: with a need of 10, 12 cards pass and 9
  // don't. The star table isn't asked until the tower is active.
  if (tower.lv < 1) return tower.card >= tower.BaseData()->need || unmet(tell, "Tower/fewCards");
  if (!Port_TowerWar::nextStar(tower)) return unmet(tell, "Tower/allStars");
  return Port_TowerWar::IsCanUpStar(tower) || unmet(tell, "Tower/fewCardsForStar");
}

void TowerWarProperty::OnClickLvUP_Up() {
  Port_TowerWar::ToApiLvUp(Data()->tid, {this, [this] { weakNext("TowerWarLvUp"), burst(btnLvUp); }});
  holdUntilAnswered(btnLvUp);
}

void TowerWarProperty::OnClickGradeUP() {
  // Stops a quick second tap. The same button activates and adds stars, so a double tap on a tower
  // that has just become active could otherwise spend cards on a star at once.
  if (port<FuncPort>()->NoTimeToNext("towerGrade", .5f)) return;
  const User_wartower& tower = *Data();
  if (tower.lv < 1) return Port_TowerWar::ToApiLvActivate(tower.tid, {this, &TowerWarProperty::activated});
  Port_TowerWar::ToApiLvGrade(tower.tid, {this, &TowerWarProperty::starred});
}
