// One holy tower at large: what it is worth and gives, its gems, and the ways in which it grows.
#include "data/equipment/Port_gem.h"
#include "data/heroes/PetPort.h"
#include "engine/io/localisation.h"
#include "features/towers/holy/Port_TowerWar.h"
#include "features/towers/holy/cards.h"
#include "features/towers/holy/gems.h"
#include "stage/persons/HeroModel.h"
#include "ui/FuncPort.h"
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

class TowerWarProperty : public UIViewController<User_wartower> {
 public:
  Ref<HeroModelTowerwar> heroModel;
  Ref<Text> txt_name, txtLv, txtSkill, txtStarUp;
  Ref<Stars> objStar;
  Ref<Slider> slideCard;
  Ref<StatLine> attack, life, cellTowerRes;
  Ref<TowerWarGemCell> gemCellRes;
  Ref<CostLine> txtLvGold;
  Ref<Button> btnLvUp, btnStarUp;

  void onStart() override;
  void UpdateUI() override;
  void UpdateUINull() override { Data(holyTowers()->GetSortListVO(true).front()); }
  void OnClickLeft() { turn(-1); }
  void OnClickRight() { turn(1); }
  void OnClickLvUP_Up();
  void OnClickGradeUP();
  void OnClickGemCompose() { OpenUI("TowerWarGemComp", {.parent = container(Layer::Front), .isAdd = true}); }

 private:
  void turn(int by);
  void showStats();
  void activated() { tip()->ViewHeroGet(Any(make<TipHeroGetVo>(Data()))); }
  void starred() { OpenUI("TipUpGradeTowerWar", {.parent = container(Layer::Front), .data = Any(Data())}); }
};

// A tower has gained a star.
class TipUpGradeTowerWar : public UIViewController<User_wartower> {
 public:
  Ref<Image> cardIcon;
  Ref<Text> txtName;
  Ref<Stars> objStar;
  Ref<Slider> cards;
  Ref<StatLine> cellTowerRes;
  void UpdateUI() override;
};

void showGifts(const Ref<StatLine>& original, std::vector<PropertyJsonOV> gifts) {
  std::erase_if(gifts, [](const PropertyJsonOV& gift) { return gift.value <= 0; });
  showCopies(original, gifts, [](StatLine& line, const PropertyJsonOV& gift, int) {
    const std::string whose = gift.NameUI() == gift.nameProperty() ? "" : gift.NameUI() + " ";
    line.set(whose + gift.nameProperty(), "+" + (gift.isPerShowUI ? shortNumber(gift.value * 100) + "%" : shortNumber(gift.value)));
  });
}

}  // namespace

DESCRIBE("zelq.ui.towerwar.TowerWarGemCell", TowerWarGemCell, void, cell, txtLock);
DESCRIBE("zelq.ui.towerwar.TowerWarProperty", TowerWarProperty, UIViewController<User_wartower>, heroModel, txt_name, txtLv, txtSkill,
         txtStarUp, objStar, slideCard, attack, life, cellTowerRes, gemCellRes, txtLvGold, btnLvUp, btnStarUp, OnClickLeft, OnClickRight,
         OnClickLvUP_Up, OnClickGradeUP, OnClickGemCompose);
DESCRIBE("zelq.ui.tip.TipUpGradeTowerWar", TipUpGradeTowerWar, UIViewController<User_wartower>, cardIcon, txtName, objStar, cards,
         cellTowerRes);

void TowerWarGemCell::SetData(const Ref<User_wartower>& tower, const Ref<Base_gem_hole>& hole) {
  const bool isLocked = tower->lv < hole->open_lv;
  const int gid = as<int>(tower->GemData()[size_t(hole->hole)]);
  if (gid > 1) cell->Data(make<CommonCellData>(Any("g_" + text(gid) + ":1")));
  else cell->setNormal();
  if (isLocked) cell->object().get<Cell>()->state = Cell::locked;
  setText(txtLock, isLocked ? say(204, hole->open_lv) : " ");
  cell->onPointerClick = {this, [tower, hole, isLocked] {
                            if (isLocked) return tip()->ViewSys(say(40523, hole->open_lv));
                            const auto slot = make<TowerWarGemBagVO>(tower, hole->hole);
                            OpenUI("TowerWarGemBag", {.parent = container(Layer::FrontTop), .data = Any(slot)});
                          }};
}

void TowerWarProperty::onStart() {
  holyTowers()->onChanged.add(this, [this] { turn(0); });
  weakNext("TowerwarPropertyOpen");
}

void TowerWarProperty::turn(int by) {
  if (!Data()) return;
  const std::vector<Ref<User_wartower>> all = holyTowers()->GetSortListVO(true);
  const auto shown = std::ranges::find(all, Data()->tid, [](const Ref<User_wartower>& tower) { return tower->tid; });
  Data(all[size_t(shown - all.begin() + std::ssize(all) + by) % all.size()]);
}

void TowerWarProperty::UpdateUI() {
  const User_wartower& tower = *Data();
  const Ref<Base_wartower_lv> next = tower.lv > 0 ? Port_TowerWar::nextLevel(tower) : nullptr;
  const int need = Port_TowerWar::cardsNeeded(tower);
  heroModel->Data(make<PersonModelLoadVO>(tower));
  setText(txt_name, Func::ColorQuality(tower.BaseData()->name, tower.BaseData()->quality));
  setText(txtLv, say(340, std::max(tower.lv, 1)));
  showTowerStars(*objStar, tower);
  showTowerCards(slideCard, tower);
  showStats();
  showCopies(gemCellRes, Port_gem::ListGemHole.all(),
             [this](TowerWarGemCell& slot, const Ref<Base_gem_hole>& hole, int) { slot.SetData(Data(), hole); });
  txtLvGold->set(next && next->cost != "0" ? next->cost : "");
  setGrey(btnLvUp, !next);
  setText(txtStarUp, tower.lv > 0 ? term("Tower/starUp") : say(71805));
  setGrey(btnStarUp, !need || tower.card < need);
}

void TowerWarProperty::showStats() {
  const Base_wartower& row = *Data()->BaseData();
  const Stats stats = Data()->Property();
  const double blow = std::max(stats.pAtk, stats.mAtk);
  attack->set(blow, blow);
  life->set(stats.hp, stats.hp);
  showGifts(cellTowerRes, Data()->UI_GetProperty(false));
  const List<Base_skill> skills = row.GetListSkills(row.career);
  const auto skill = skills.empty() ? nullptr : make<User_skill>(std::max(Data()->lv, 1), row.id, skills[0]->id, 0);
  setText(txtSkill, skill ? skills[0]->name + ": " + skill->Info() : "");
}

void TowerWarProperty::OnClickLvUP_Up() {
  if (Data()->lv < 1) return tip()->ViewSys(term("Tower/notActive"));
  const Ref<Base_wartower_lv> next = Port_TowerWar::nextLevel(*Data());
  if (!next) return tip()->ViewSys(say(18053));
  if (!Port_TowerWar::IsHeroCanLvUp(*Data()) && !canPay(next->cost)) return;
  Port_TowerWar::ToApiLvUp(Data()->tid, {this, [this] { weakNext("TowerWarLvUp"), burst(btnLvUp); }});
  holdUntilAnswered(btnLvUp);
}

void TowerWarProperty::OnClickGradeUP() {
  if (port<FuncPort>()->NoTimeToNext("towerGrade", .5f)) return;
  const User_wartower& tower = *Data();
  if (tower.lv < 1) {
    if (tower.card < tower.BaseData()->need) return tip()->ViewSys(say(71816));
    return Port_TowerWar::ToApiLvActivate(tower.tid, {this, &TowerWarProperty::activated});
  }
  if (!Port_TowerWar::nextStar(tower)) return tip()->ViewSys(term("Tower/allStars"));
  if (!Port_TowerWar::IsCanUpStar(tower)) return tip()->ViewSys(say(71803));
  Port_TowerWar::ToApiLvGrade(tower.tid, {this, &TowerWarProperty::starred});
}

void TipUpGradeTowerWar::UpdateUI() {
  setPicture(cardIcon, "icon/head/" + Data()->BaseData()->urlPic);
  setText(txtName, Data()->BaseData()->name);
  showTowerStars(*objStar, *Data());
  showTowerCards(cards, *Data());
  showGifts(cellTowerRes, Data()->UI_GetPropertyStar(true));
  burst(objStar);
}
