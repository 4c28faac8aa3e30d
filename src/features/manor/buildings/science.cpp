// The library's two screens: all tiers beside one technology, and one tier with a button on each card.
#include "data/stages/Port_copy.h"
#include "features/manor/ManorScienceHousePort.h"
#include "features/manor/widgets.h"

namespace manor {
namespace {

// Raises the library's technologies on two screens, which share the request and the lock texts
// defined first. One lists the whole table in sections by tier and shows the chosen technology in
// a panel; its choice lives in science()->CurrentId, outside the screen. The other lists the
// player's technologies of a single tier, each card with its own button, and can reset them all.
// After a successful request both rebuild their lists from science(), so the new levels show.
void research(int tid, Reply then) {
  api("Homeland.technologyUpdateLv", {{"hid", int(ManorBuildingID::Science)}, {"tid", tid}}, std::move(then));
}

// Returns a number with up to two decimals: "5", "5.5", "5.25".
std::string percentText(float value) {
  // "5.50" loses its last zero and stays "5.5"; "10.00" shrinks to "10.", where the dot ends the
  // loop and protects the zero of the 10. The dot is then removed.
  std::string digits = Func::Obj2StringNumber(double(value), 2);
  while (digits.ends_with('0')) digits.pop_back();
  if (digits.ends_with('.')) digits.pop_back();
  return digits;
}

// Returns why a tier is closed; empty if it is open or has no row. With mostStar 2, tier 3 gives
// the text and tier 2 gives none.
std::string tierLock(int star) {
  const auto tier = Base_homeland_technology_star::table.first([&](const Base_homeland_technology_star& row) { return row.star == star; });
  return tier && star > ManorScienceHousePort::mostStar() ? say("Open/atLevel", tier->open_lv) : "";
}

std::string lockOf(const Technology& card) {
  // A stage that must be finished is named before the tier's level. If the card isn't locked by a
  // stage, or the stage isn't found, the tier decides.
  const Ref<Base_copy> stage = card.isLock() ? Port_copy::GetBaseByCID(card.row->open_cid) : nullptr;
  return stage ? say("Open/finishFirst", stage->name) : tierLock(card.row->open_star);
}

class ManorScienceHouseSkillCell : public UIDataController<Technology> {
 public:
  Ref<Cell> skillIcon;
  Ref<Text> info;
  Ref<SceneObject> lockGo;

  void UpdateUI() override {
    skillIcon->picture = "icon/sciencehouseicon/" + Data().row->picUrl;
    skillIcon->level = text(Data().lv);
    // The frame rises with the tier: tier 2 lies two steps above white.
    skillIcon->quality = theme::Quality(int(theme::Quality::white) + Data().row->open_star);
    setText(info, Data().row->name);
    show(lockGo, Data().isLock() || Data().row->open_star > ManorScienceHousePort::mostStar());
  }
};

class ManorScienceHouseHandler : public DataListController<ManorScienceHouseSkillCell> {
 public:
  Ref<Image> mainIcon;
  Ref<Text> txtLv, txtName, txtInfo, fullLvTxt, txtLock, textUpgradeBtn;
  Ref<CostLine> costNum;
  Ref<Button> upgradeBtn;

  void OnBeforeShow() override {
    needs(upgradeBtn, this, [this](bool tell) {
      // Looks up the current technology at each test, so the check follows the player's choice and
      // the price of the level just reached.
      const bool pays = loadedPlayer()->technology >= countOfEntry(science()->technology(science()->CurrentId).cost());
      if (!pays && tell) tip()->ViewAnswerJump(say("Manor/askBlueprints", ItemPort::Find(31)->name), {}, "ManorHook", {}, true);
      return pays;
    });
    weakNext("OpenScienceHouse");
    science()->listUser.sort([](const User_homeland_technology& a, const User_homeland_technology& b) { return a.tid < b.tid; });
    // After the sort, the first entry has the lowest tid. A player without entries starts at
    // technology 1.
    science()->CurrentId = science()->listUser.empty() ? 1 : science()->listUser[0]->tid;
    SetData();
  }
  void OnChosen(const Technology& chosen) override {
    if (!chosen.row) return;
    science()->CurrentId = chosen.row->id;
    SetMainInfoPanel(chosen);
  }
  void OnClickUpgrade() {
    // Read anew from CurrentId at the press; without a row for that id nothing is sent.
    const Technology current = science()->technology(science()->CurrentId);
    if (port<FuncPort>()->NoTimeToNext("kejiguan", .3f) || !current.row) return;
    research(current.row->id, {this, [this](const Json&) {
                                 weakNext("ScienceActivity");
                                 burst(mainIcon);
                                 SetData();
                               }});
  }
  void OnClickSources() { tip()->ViewGetWayTo("technology"); }
  void GoToDig() { OpenUI("DigAStar"); }
  void OnClickTiers() { OpenUI("ScienceHouseTiers"); }

 private:
  void SetData() {
    // Cards and sections are both rebuilt, so both must be emptied, or a second call would add
    // everything twice.
    dataList.clear();
    tbView->sections.clear();
    int star = 0, current = 0;
    for (const Ref<Base_homeland_technology> row : Base_homeland_technology::table.all()) {
      // A section starts where the tier rises above the last one seen, which relies on the table
      // listing its rows in order of open_star.
      if (row->open_star > star) {
        star = row->open_star;
        // The count before the card is added is the section's first index: with four cards in tier
        // 1, tier 2 starts at 4. The current card's position is found the same way below.
        tbView->sections.push_back({itemCount(), say("Manor/tier", star) + "  " + tierLock(star)});
      }
      if (row->id == science()->CurrentId) current = itemCount();
      dataList.push_back(science()->technology(row->id));
    }
    Reload();
    // Choosing the card again leads to OnChosen, which fills the panel with the new level.
    choose(current);
  }
  void SetMainInfoPanel(const Technology& shown) {
    const std::string cost = shown.cost(), next = percentText(shown.percentAt(shown.lv + 1));
    const std::string lock = lockOf(shown);
    // An empty cost marks the highest level, so no next value is announced. At level 0 the wording
    // is that of learning, not of a next level.
    const std::string ahead = cost.empty() ? "" : " <color=#F48A8A>(" + say(shown.lv ? "Popups/next" : "Manor/learnt", next) + "%)</color>";
    setPicture(mainIcon, "icon/sciencehouseicon/" + shown.row->picUrl);
    setText(txtName, shown.row->name);
    setText(txtLv, say("Number/levelInFull", shown.lv));
    setText(txtInfo, shown.row->info + percentText(shown.percentAt(shown.lv)) + "%" + ahead);
    setText(fullLvTxt, cost.empty() ? say("Popups/topLevel") : "");
    setText(txtLock, lock);
    setText(textUpgradeBtn, say(shown.lv ? "Popups/levelUp" : "Popups/activate"));
    // While locked, the lock text takes the place of both price and button. At the highest level
    // the button goes as well.
    costNum->set(lock.empty() ? cost : "");
    show(upgradeBtn, lock.empty() && !cost.empty());
  }
};

class ScienceHouseSkillCell : public UIDataController<Technology> {
 public:
  Ref<Image> imgIconSkill;
  Ref<Text> txtLv, txtInfo, txtCurPty, txtNextPty, txtTip;
  Ref<CostLine> txtCost;
  Ref<Button> goBtn;
  // What to do after the reply. The screen sets it, because a card can't rebuild the list it
  // belongs to.
  Reply acUpGrade;

  void UpdateUI() override {
    const auto percent = [&](int lv) { return percentText(Data().percentAt(lv)) + "%"; };
    const bool isTop = Data().cost().empty();
    setPicture(imgIconSkill, "icon/sciencehouseicon/" + Data().row->picUrl);
    setText(txtLv, Data().row->name + "  " + say("Number/level", Data().lv));
    setText(txtInfo, Data().row->info);
    setText(txtCurPty, percent(Data().lv));
    setText(txtNextPty, isTop ? "" : say("Popups/next", percent(Data().lv + 1)));
    setText(txtTip, isTop ? say("Popups/atHighestLevel") : "");
    txtCost->set(Data().cost());
    show(goBtn, !isTop);
    // The lock is tested before the cost, so a press on a locked card names what is missing there.
    // The cost test relies on txtCost having been set above.
    needs(goBtn, this, [this, lock = lockOf(Data())](bool tell) { return (lock.empty() || unmet(tell, lock)) && txtCost->canPay(tell); });
  }
  void OnClick_UpGrade() { research(Data().row->id, acUpGrade); }
};

class ManorScienceHouseController : public ViewController {
 public:
  Ref<Tabs> arrBtnObj;
  Ref<TableView> m_TableV;
  Ref<CostLine> resetCost;

  void OnBeforeShow() override {
    resetCost->set(priceOfReset());
    needs("OnClick_Reset", this, &ManorScienceHouseController::mayReset);
    // At least 1, so that a player without an open tier still sees the first one and the tab index
    // below doesn't become negative.
    curChooseStar = std::max(ManorScienceHousePort::mostStar(), 1);
    // Tabs count from 0 and tiers from 1. With mostStar 2, locking starts at tab 2, which is tier
    // 3, and ends when there is no further tab.
    for (int i = curChooseStar; const Ref<Button> tab = arrBtnObj->tab(i); ++i) {
      tab->locked = true;
      // Removes the handler from an earlier opening; otherwise one press would show the message
      // several times.
      tab->onLocked.removeAll(this);
      tab->onLocked.add(this, [star = i + 1] { tip()->ViewSys(tierLock(star)); });
    }
    arrBtnObj->set(curChooseStar - 1);
    SetData();
  }
  void OnClick_ChooseStarType(int star) {
    if (star == curChooseStar) return;
    curChooseStar = star;
    SetData();
  }
  void OnClick_Reset() {
    const CommonCellData price{Any(priceOfReset())};
    tip()->ViewAnswer(say("Manor/reset", price.num, price.name), {this, &ManorScienceHouseController::Send_Rest});
  }

 private:
  static std::string priceOfReset() { return Base_homeland_init::table.all()[0]->technology_reset_cost; }
  bool mayReset(bool tell) const {
    // One technology above level 0 is enough to allow a reset; then only the price decides. With
    // none learnt, the price isn't looked at.
    for (const Ref<User_homeland_technology> known : science()->listUser)
      if (known->lv > 0) return resetCost->canPay(tell);
    return unmet(tell, "World/manorUnlearnt");
  }
  void Send_Rest() {
    api(this, "Homeland.technologyReset", {}, [this](const Json& reply) {
      SetData();
      showGained(reply);
    });
  }
  void SetData() {
    std::vector<Technology> curListVo;
    // Goes through the player's own entries, so a technology without one gets no card here, unlike
    // on the other screen, which goes through the whole table.
    for (const Ref<User_homeland_technology> learned : science()->listUser)
      if (const Technology card = science()->technology(learned->tid); card.row && card.row->open_star == curChooseStar)
        curListVo.push_back(card);
    showList<ScienceHouseSkillCell>(m_TableV, curListVo, [this](ScienceHouseSkillCell& cell, const Technology& card, int) {
      // The handler is given to the cell before its data. It rebuilds the list for the tier that
      // is chosen when the reply arrives.
      cell.acUpGrade = {this, [this](const Json&) { SetData(); }};
      cell.Data(card);
    });
  }
  // The tier shown, counted from 1. OnBeforeShow replaces the -1 before the first list is built.
  int curChooseStar = -1;
};

DESCRIBE("zelq.ui.manorscience.ManorScienceHouseSkillCell", ManorScienceHouseSkillCell, void, skillIcon, info, lockGo);
DESCRIBE("zelq.ui.manorscience.ManorScienceHouseHandler", ManorScienceHouseHandler, DataListController<ManorScienceHouseSkillCell>,
         mainIcon, txtName, txtLv, txtInfo, fullLvTxt, txtLock, costNum, upgradeBtn, textUpgradeBtn, OnClickUpgrade, OnClickSources,
         GoToDig, OnClickTiers);
DESCRIBE("zelq.ui.manorscience.ScienceHouseSkillCell", ScienceHouseSkillCell, void, imgIconSkill, txtLv, txtInfo, txtCurPty, txtNextPty,
         txtTip, txtCost, goBtn, OnClick_UpGrade);
DESCRIBE("zelq.ui.manorscience.ManorScienceHouseController", ManorScienceHouseController, ViewController, arrBtnObj, m_TableV, resetCost,
         OnClick_ChooseStarType, OnClick_Reset);

}  // namespace
}  // namespace manor
