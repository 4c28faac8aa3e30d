// The forge: it makes the statue's equipment, one piece for each slot at a time, and has levels of its own.
#include "data/heroes/Port_Formation.h"
#include "data/heroes/User_skill_buff.h"
#include "data/mounts/User_ride.h"
#include "features/ads/Port_AD.h"
#include "features/manor/forge/pieces.h"

namespace manor {

DESCRIBE("zelq.ui.manor.equipshop.GodEquipMainOpenVO", GodEquipMainOpenVO, void, etype, star);

std::string slotPicture(int type) { return "icon/equipicon/statue" + text(type); }

// The line break goes before each buff but the first, so the text has none at its end. Without
// buffs it is empty.
std::string buffLines(const User_homeland_statue_equip& piece) {
  std::string lines;
  for (const Ref<User_skill_buff> buff : piece.GetBuffs()) lines += (lines.empty() ? "" : "\n") + buff->Info();
  return lines;
}

int ridingMount() {
  const Ref<User_formation> lineup = port<Port_Formation>()->GetFormationByType(-1);
  return lineup ? numberOf(lineup->ride_pos, 0) : 0;
}

// The model is loaded only if there is a mount; otherwise the place is just hidden.
void showRidingMount(const Ref<RideModel>& place) {
  const Ref<Base_ride> mount = Base_ride::shown(ridingMount());
  show(place, bool(mount));
  if (mount) place->UpdateUI(mount->urlSwf);
}

namespace {
using ManorBuildingID::EquipShop;

// Forges for one slot and star. SetData picks the slot, OnClickStsr the star, and UpdateUI then
// looks up the row and draws everything from it. The replies to making, collecting and speeding up
// all end in CB_ToApiEndCD, which draws again and shows finished pieces.
class GodEquipMain_Panel : public Component {
 public:
  Ref<Tabs> tab;
  Ref<Image> imgType;
  Ref<Stars> stars;
  Ref<Text> txtName, txtLv, txtInfo, txtBtn;
  Ref<CostLine> resView;
  Ref<Button> objBtn;
  Ref<ads::AD_TimeSpeed> objTimeCD;

  // If the forge's level cannot make this slot, the panel stays as it was. GodEquipMain therefore
  // checks the slot before it opens.
  void SetData(int type, int wantedStar) {
    const Ref<Base_homeland_forge_lv> baseLv = Port_Manor::GetBaseForgeLVType(home()->levelOf(EquipShop), type);
    if (!baseLv) return;
    // The condition reads baseForgeMake when it is evaluated, so it follows the chosen star. The
    // first piece ever is free and needs no payment. Without a row it lets the click through, and
    // OnClickMake then does nothing.
    needs(objBtn, this,
          [this](bool tell) { return !baseForgeMake || !home()->userFirstMake->createEquip || canPay(baseForgeMake->cost, tell); });
    eType = type;
    // The wish is cut to what is unlocked: with a wish of 4 and an unlocked star of 3, most is 3,
    // tabs 0 to 2 are shown and star 3 is chosen.
    const int most = std::min(wantedStar, baseLv->GetUnLockVO(type)->star);
    for (int i = 0; i < std::ssize(tab->names); ++i) show(tab->tab(i), i < most);
    home()->onChangedUser_EquipForge.addOnce(this, &GodEquipMain_Panel::UpdateUI);
    tab->set(most - 1);
    OnClickStsr(most);
  }
  // While a piece is being made in this slot, UpdateUI puts the star back to that of the piece.
  void OnClickStsr(int chosen) {
    star = chosen;
    UpdateUI();
  }
  void OnClickMake() {
    if (!baseForgeMake) return;
    home()->ToApiGodEquipMake(eType, star, {this, [this](const Json& reply) {
                                              weakNext("MakeGodEquip");
                                              CB_ToApiEndCD(reply);
                                            }});
  }
  // Turns each piece of the reply into an award entry: seid 12 at level 30 becomes "se_12_30:1". A
  // reply without pieces only draws the panel again, as after the start of a forging.
  void CB_ToApiEndCD(const Json& reply) {
    std::vector<std::string> made;
    for (const Json& piece : pieces(reply["user_homeland_statue_equip"]))
      made.push_back("se_" + piece["seid"].text() + "_" + piece["lv"].text() + ":1");
    UpdateUI();
    if (made.empty()) return;
    const Ref<TipAwardNewVo> awards = make<TipAwardNewVo>();
    awards->award = join(made);
    awards->title = say("Manor/freshForged");
    tip()->ViewAwardList_VO(awards);
  }

 private:
  // The end time for the current slot. 0 means that nothing is being made, be it that there is no
  // record or that its time is 0.
  int64_t timeEnd() const { return home()->listEquipForge.find(eType) ? home()->listEquipForge.find(eType)->timeEnd : 0; }

  void UpdateUI() {
    const bool isMaking = timeEnd() != 0;
    // Has to come before the row is looked up, since it changes star. A starLast of 3 selects tab
    // 2, as tabs count from 0.
    if (isMaking) tab->set((star = home()->listEquipForge.find(eType)->starLast) - 1);  // shows the piece being made
    show(tab, !isMaking);
    baseForgeMake = Base_homeland_forge_make::table.first("type=? and star=?", {eType, star});
    // Without a row, the texts, the icon and the clock keep their former state.
    if (!baseForgeMake) return;
    std::vector<std::string> money, materials;
    // Splits the cost by kind. Of "gold:500,i_3101:2", the gold goes on the button and the item
    // into the line of materials.
    for (const std::string& entry : split(baseForgeMake->cost))
      (kindOfEntry(entry) == "gold" || kindOfEntry(entry) == "spar" ? money : materials).push_back(entry);
    // The first forging costs nothing, so the materials are left out and the button says that it
    // is free.
    const bool isFree = !home()->userFirstMake->createEquip;
    resView->set(isFree || isMaking ? "" : join(materials));  // beside the clock, they would look like the price of speeding up
    if (!isFree) sayPrice(txtBtn, join(money), say("Manor/forge", " " + priceOf(join(money))));
    else sayPrice(txtBtn, "", say("Manor/freeOfCharge", say("Manor/forge", "")));
    setText(txtInfo, baseForgeMake->info);
    showIcon();
    SetTimeCD();
  }
  // The range of levels comes from the forge row found for this slot and star, and reads like
  // "10-20". If there is none, the level text is left empty.
  void showIcon() {
    const Ref<Base_homeland_forge_lv> level = home()->GetBaseForgeTypeStar(eType, star);
    const Ref<GodEquipForgeLvVO> range = level ? level->GetUnLockVO(eType) : nullptr;
    setPicture(imgType, slotPicture(eType));
    setText(txtName, say(TextId(72510 + eType)));
    setText(txtLv, range ? say("Number/levelInFull", text(range->lvMin) + "-" + text(range->lvMax)) : "");
    stars->have = star;
  }
  // The clock and the forge button take turns: exactly one of them is shown, depending on the end
  // time.
  void SetTimeCD() {
    show(objTimeCD, timeEnd() != 0);
    show(objBtn, timeEnd() == 0);
    setText(objTimeCD->txtSpeed,
            home()->userFirstMake->equipSpd ? say("Manor/shortenWait") : say("Manor/freeOfCharge", say("Manor/shortenWait")));
    // The clock is set even if nothing is being made; it then gets the time 0 in place of a former
    // end.
    objTimeCD->SetData({timeEnd(), {this, &GodEquipMain_Panel::CB_EndTime}, {this, &GodEquipMain_Panel::CB_OnClickSpeed}, false});
  }
  // Collects the finished piece, unless NoTimeToNext holds the request back. The slot is part of
  // the key, as in "GodEquipTimeEnd3", so the slots do not hold each other back.
  void CB_EndTime() {
    if (!port<FuncPort>()->NoTimeToNext("GodEquipTimeEnd" + text(eType), 2))
      home()->ToApiGodEquipGet({this, [this](const Json& reply) {
                                  weakNext("MakeEquipSubCD");  // the guide goes on, as after speeding up
                                  CB_ToApiEndCD(reply);
                                }});
  }
  // The first speeding up is free and is sent at once. Later ones open a dialog that offers money
  // or an ad.
  void CB_OnClickSpeed() {
    if (!home()->userFirstMake->equipSpd) return CB_MoneySubAD();
    const Ref<AD_SubCDVO> offer = make<AD_SubCDVO>();
    offer->timeCur = timeEnd();
    offer->adMoney = baseForgeMake->costSpeed;
    offer->adSubSecond = baseForgeMake->timeSubAd;
    offer->dataAD = port<ads::Port_AD>()->GetModeAdVo(ads::ModelADType::FORGE_SPEEDUP);
    offer->CB_MoneySubAD = {this, [this](const Ref<Object>&) { CB_MoneySubAD(); }};
    offer->CB_OnCLickSeeAD = {this, &GodEquipMain_Panel::CB_OnCLickSeeAD};
    tip()->ViewSubTimeCD(offer);
  }
  // Used by the free first time and by the dialog's paid choice; the request itself does not tell
  // them apart.
  void CB_MoneySubAD() {
    if (!port<FuncPort>()->NoTimeToNext("godequipmakeSub", 1))
      home()->ToApiGodEquipMakeSpeedCD(eType, {this, &GodEquipMain_Panel::hastened});
  }
  // The order matters: hastened handles the reply first, and only then does the dialog get the end
  // time. It is read at that moment, not when the ad was started, and is 0 if nothing is being
  // made any more.
  void CB_OnCLickSeeAD(bool useTicket, Callback<int64_t> tellDialog) {
    const auto granted = [this, tellDialog](const Json& reply) {
      hastened(reply);
      tellDialog(timeEnd());
    };
    seeAd(ads::ModelADType::FORGE_SPEEDUP, {{"type", eType}}, {this, granted}, useTicket);
  }
  // The common end of speeding up. If the reply already holds the finished piece, CB_ToApiEndCD
  // shows it.
  void hastened(const Json& reply) {
    tip()->ViewSys(say("Ads/spedUp"));
    weakNext("MakeEquipSubCD");
    CB_ToApiEndCD(reply);
  }

  int eType = 1, star = 1;
  // The row for eType and star, or null. UpdateUI renews it, so it must run after either of them
  // changes.
  Ref<Base_homeland_forge_make> baseForgeMake;
};

// The screen around the panel: it keeps the chosen slot and the wished star, and shows the level
// and the skill of the forge. A change of the buildings draws all of it again, a change of the
// forging only the skill here, since the panel listens for itself.
class GodEquipMain : public ViewController {
 public:
  Ref<Tabs> tabType;
  Ref<BuildingScene> imgBuilding;
  Ref<RideModel> god_model;
  Ref<Text> txtLv, txtSkilled, txtBtnLv;
  Ref<Button> btnLv;
  Ref<ads::TimedUpgrade> objTimeCD;
  Ref<GodEquipMain_Panel> mainPanel;

  void OnBeforeShow() override {
    weakNext("OpenGodEquipMain");
    // Opened without a wish, the screen keeps the slot and star it has, at first slot 1 and star
    // 4.
    if (const auto wish = GetPinelineData().as<GodEquipMainOpenVO>()) {
      eType = wish->etype;
      star = wish->star;
    }
    // A slot that the forge cannot make yet falls back to 1, or the panel would refuse it and show
    // nothing new.
    if (!Port_Manor::GetBaseForgeLVType(home()->levelOf(EquipShop), eType)) eType = 1;
    home()->onChangedUser_homeland.addOnce(this, &GodEquipMain::UpdataUI);
    home()->onChangedUser_EquipForge.addOnce(this, &GodEquipMain::showSkill);
    showRidingMount(god_model);
    tabType->set(eType - 1);
    UpdataUI();
    renew();
  }
  // The panel takes the reply, so pieces that come with it are shown in the same way as after
  // forging.
  void renew() override { home()->ToApiGodEquipOpen({mainPanel.get(), &GodEquipMain_Panel::CB_ToApiEndCD}); }
  // Passes on the wished star, not the one last chosen in the panel. Each change of slot thus
  // starts at that star or at the highest unlocked one below it.
  void OnClickEquipType(int type) {
    eType = type;
    mainPanel->SetData(eType, star);
  }
  void OnClickOpenEquipBag() { OpenUI("GodEquipBag"); }
  void OnClickOpenTipBag() {
    const Ref<TipBagItemOpenVO> materials = make<TipBagItemOpenVO>();
    materials->SetGodEquip();
    openOver("TipBagItem", Any(materials));
  }
  // Opens only if there is a next level and no work on the building has an end time.
  void OnClickOpenLvUp() {
    if (home()->levelRow(EquipShop, 1) && !home()->workEnd(EquipShop)) openOver("GodEquipTipLvUp");
  }

 private:
  void showSkill() { setText(txtSkilled, say("Manor/skill") + text(loadedPlayer()->forgeSk)); }
  void UpdataUI() {
    const int lv = home()->levelOf(EquipShop);
    const bool isTop = !home()->levelRow(EquipShop, 1);
    showBuilding(imgBuilding, home()->levelRow(EquipShop));
    setText(txtLv, say("Number/levelInFull", lv));
    showSkill();
    // Slots count from 1 and tabs from 0. Only the slots that can be made at this level get a tab.
    for (int type = 1; type <= statueSlots; ++type) show(tabType->tab(type - 1), bool(Port_Manor::GetBaseForgeLVType(lv, type)));
    mainPanel->SetData(eType, star);
    setText(txtBtnLv, say(isTop ? "Popups/topLevel" : "Popups/levelUp"));
    setGrey(btnLv, isTop);
    // The button gives way to the clock as long as follow reports a job for this building.
    show(btnLv, !objTimeCD->follow(jobOf(EquipShop, {this, [this](const Json&) { burst(imgBuilding); }})));
  }
  int eType = 1, star = 4;
};

// Shows what the forge's next level can make for one slot.
class GodEquipTipLvUpCell : public UIDataController<GodEquipForgeLvVO> {
 public:
  Ref<Image> img;
  Ref<Stars> star;
  Ref<Text> txtLvCurr, txtLvNext;
  Ref<SceneObject> objNext;

  void UpdateUI() override {
    const auto range = [](const GodEquipForgeLvVO& levels) { return text(levels.lvMin) + "-" + text(levels.lvMax); };
    // Null if the forge cannot make this slot and star yet. The cell then shows only the range of
    // the next level.
    const Ref<Base_homeland_forge_lv> now = home()->GetBaseForgeTypeStar(Data()->eType, Data()->star);
    setPicture(img, slotPicture(Data()->eType));
    star->have = Data()->star;
    setText(txtLvCurr, now ? range(*now->GetUnLockVO(Data()->eType)) : "");
    show(objNext, bool(now));
    setText(txtLvNext, say("Number/level", range(*Data())));
  }
};

// Lists what the next level can make and offers the ways to reach it. It needs a row for the
// present level, whose skill requirement it reads unchecked.
class GodEquipTipLvUp : public ViewController {
 public:
  Ref<Text> txtLV, txtSkilled;
  Ref<GodEquipTipLvUpCell> resObjCell;
  Ref<UpgradeWays> ways;

  void renew() override {
    const int lv = home()->levelOf(EquipShop), have = loadedPlayer()->forgeSk, need = forgeSkillOf(*home()->levelRow(EquipShop));
    setText(txtLV, say("Manor/forgeNext", lv + 1));
    // The skill is red while it is too low: with 12 of 20 the 12 is red, with 20 of 20 it is
    // plain.
    setText(txtSkilled, say("Manor/skill") + (have < need ? "<color=red>" + text(have) + " </color>" : text(have)) + "/" + text(need));
    List<GodEquipForgeLvVO> unlocked;
    // There is no next row at the top level, and the list then stays empty.
    if (const Ref<Base_homeland_forge_lv> next = home()->GetBaseForgeLVCur(lv + 1))
      for (int type = 1; type <= statueSlots; ++type)
        if (const Ref<GodEquipForgeLvVO> range = next->GetUnLockVO(type)) unlocked.add(range);
    showCopies(resObjCell, unlocked);
    // Set before show, so that the ways know whom to tell from the start.
    ways->changed = {this, [this](const Json&) {
                       tip()->ViewSys(say("Manor/upgrading"));
                       view->Close();
                     }};
    ways->show(EquipShop);
  }
};

DESCRIBE("zelq.ui.manor.equipshop.GodEquipMain_Panel", GodEquipMain_Panel, void, tab, imgType, txtName, stars, txtLv, txtInfo, resView,
         objBtn, txtBtn, objTimeCD, OnClickStsr, OnClickMake);
DESCRIBE("zelq.ui.manor.equipshop.GodEquipMain", GodEquipMain, ViewController, tabType, imgBuilding, god_model, txtLv, txtSkilled, btnLv,
         txtBtnLv, objTimeCD, mainPanel, OnClickEquipType, OnClickOpenTipBag, OnClickOpenEquipBag, OnClickOpenLvUp);
DESCRIBE("zelq.ui.manor.equipshop.GodEquipTipLvUpCell", GodEquipTipLvUpCell, void, img, star, txtLvCurr, objNext, txtLvNext);
DESCRIBE("zelq.ui.manor.equipshop.GodEquipTipLvUp", GodEquipTipLvUp, ViewController, txtLV, resObjCell, txtSkilled, ways);

}  // namespace
}  // namespace manor
