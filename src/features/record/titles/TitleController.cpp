// The titles screen: earned titles, progress towards others, and the title over the player's head.
#include <algorithm>

#include "data/player/UserPort.h"
#include "features/record/titles/entries.h"
#include "net/api.h"
#include "net/ports.h"
#include "ui/panels/TipProperty.h"
#include "ui/screens.h"

namespace record {
namespace {

// Draws one entry of the list from its TitleMessageCellVo. A finished SPECIAL title gets the wear
// or take-off button, a finished title of another type just the earned mark, and an unfinished one
// the progress bar on a grey picture.
class TitleMessageCell : public UIDataController<TitleMessageCellVo> {
 public:
  Ref<Image> icon;
  Ref<Text> txtName, txtCondition, txtProperty, txtTime;
  Ref<Slider> progress;
  Ref<Text> txtReached;  // such as "19/24"
  Ref<SceneObject> markEarned, markWorn, objRed;
  Ref<Button> btnDressUp, btnDressDown;
  Callback<int, bool> wear;

  void UpdateUI() override {
    const TitleMessageCellVo& vo = *Data();
    // Each redraw hides the dot first, so that a mark from an earlier title can't stay. updateRed
    // decides about it separately.
    show(objRed, false);
    // Completeness comes from count and target, not from status. titleEntries fills count so that
    // the two agree.
    const bool complete = vo.isComplete(), wearable = complete && vo.bt->type == TitleType::SPECIAL;
    setPicture(icon, vo.bt->urlPic.empty() ? "symbols/laurels" : "icon/title/" + vo.bt->urlPic);
    setGrey(icon, !complete);
    setText(txtName, vo.bt->name);
    setText(txtCondition, vo.bt->info);
    const std::string stats = Port_Title::statsOf(*vo.bt).inALine();
    setText(txtProperty, stats.empty() ? "" : say("Record/titleBonus") + stats);
    // Titles that can't be worn pass 0 as their end, and formatSpecial returns an empty text when
    // no time is left.
    countdown(txtTime, wearable ? vo.timeEnd : 0, renewsPage, &TitleMessageCell::formatSpecial);
    show(markEarned, complete && !wearable);
    show(markWorn, wearable && vo.isEquip);
    show(btnDressUp, wearable && !vo.isEquip);
    show(btnDressDown, wearable && vo.isEquip);
    show(progress, !complete);
    // The numbers make sense just for an orderfunc of 1, where count was filled with real
    // progress. Other unfinished titles show an empty bar without text.
    setText(txtReached, complete || vo.bt->orderfunc != 1 ? "" : format("{0}/{1}", shortNumber(vo.count), shortNumber(vo.target())));
    if (!complete) setProgress(vo.bt->orderfunc == 1 ? float(vo.count) / float(vo.target()) : 0);
  }
  void updateRed() {  // marks earned titles that the player hasn't looked at
    const Base_title& row = *Data()->bt;
    // NORMAL titles get no dot. For the others it needs a status of 1 and a seen mark that is
    // still 0.
    show(objRed, row.type != TitleType::NORMAL && Data()->status == 1 && Port_Title::seenMark(row.id) == 0);
  }
  void OnClickDressUp() { wear(Data()->bt->id, true); }
  void OnClickDressDown() { wear(Data()->bt->id, false); }

 private:
  static std::string formatSpecial(int64_t left) { return left > 0 ? say("Time/keptFor", Func::dateFormat("xx:xx:xx", left)) : ""; }
  // The bar gets the plain fraction, and the label a percentage capped at 100: 19 of 24 gives
  // about 0.79 and the label 79.
  void setProgress(float part) { setPart(progress, part, text(std::min(toInt(part * 100), 100))); }
};

class TitleController : public ViewController {
 public:
  Ref<Tabs> tabController;
  Ref<TableView> list;
  Ref<SceneObject> flowerPanel, canDressTip;
  Ref<Text> txtFlowerNum, txtWorn;
  Ref<Image> imgWorn;
  Ref<TipProperty> panel_property;

  // An empty or unknown page name falls back to NORMAL, so the screen can be opened without naming
  // a page.
  static int GetType(const std::string& page) {
    return page == "special" ? TitleType::SPECIAL : page == "flower" ? TitleType::FLOWER : TitleType::NORMAL;
  }
  void OnBeforeShow() override {
    std::string page;
    take(GetPinelineData(), page);
    tabController->set(GetType(page));
    // Opening the screen or changing the page starts the list at its top. renew and wear pass
    // false, so that the list isn't sent back there while the player is reading.
    UIUpdateView(true);
  }
  void renew() override { UIUpdateView(false); }
  void OnClickPage(int type) {
    // Sets the mark of the flower page to 0 as soon as the page is chosen. It is the same key that
    // gets 1 when a new flower title has been announced.
    if (type == TitleType::FLOWER) tellPort("Port_RedMessage.onUpdateTitleRec", {Any(std::string("menu/title/flower")), Any(0)});
    UIUpdateView(true);
  }
  void OnClickOpenSocial() {
    CloseUI("title");
    OpenUI("Social");
  }

 private:
  // Puts a title on (equip 1) or takes it off (equip 0). The port is updated before the redraw,
  // because UIUpdateView reads the worn title from there.
  void wear(int tid, bool on) {
    api(this, "Title.EquipTitle", {{"tid", tid}, {"equip", int(on)}}, [this] {
      titles()->UpdateEquipTitle();
      UIUpdateView(false);
    });
  }
  // Progress records are in the same list as earned titles, so the status must be checked as well
  // as the type.
  static bool hasOneToWear() {
    return std::ranges::any_of(titles()->user_title_manager.ListUserTitleData, [](const Ref<User_title>& title) {
      return title->status == 1 && title->baseTitle()->type == TitleType::SPECIAL;
    });
  }
  // Redraws the whole screen from the ports and the chosen tab. The tab must therefore be set
  // before this is called, as OnBeforeShow does.
  void UIUpdateView(bool toTop) {
    const auto draw = [this](TitleMessageCell& cell, const Ref<TitleMessageCellVo>& vo, int) {
      // The cell knows just its title's id. The request and the redraw of the whole screen belong
      // to the controller, since wearing one title also changes the header and other cells.
      cell.wear = {this, &TitleController::wear};
      cell.Data(vo);
    };
    showList<TitleMessageCell>(list, titleEntries(tabController->chosen), draw, toTop);
    show(flowerPanel, tabController->chosen == TitleType::FLOWER);
    setText(txtFlowerNum, shortNumber(loadedPlayer()->social));

    // Null if no special title is worn. The header then shows grey laurels and a text instead of a
    // name.
    const Ref<Base_title> worn = titles()->GetUserSpecialEquipTitle();
    setPicture(imgWorn, worn ? "icon/title/" + worn->urlPic : "symbols/laurels");
    setGrey(imgWorn, !worn);
    setText(txtWorn, worn ? worn->name : say("Record/noTitle"));
    // The hint appears when nothing is worn although an earned special title is at hand.
    show(canDressTip, !worn && hasOneToWear());
    const Property bonus = Port_Title::GetOwnUserProperty();
    // The panel is hidden unless the bonus has at least one field and a fight power above 0.
    show(panel_property, !bonus.ToFieldDictionary().empty() && bonus.FightPower() > 0);
    panel_property->Data(make<TipPropertyVo>(bonus));
  }
};

DESCRIBE("zelq.ui.title.TitleMessageCell", TitleMessageCell, void, icon, txtName, txtCondition, txtProperty, txtTime, progress, txtReached,
         markEarned, markWorn, objRed, btnDressUp, btnDressDown, updateRed, OnClickDressUp, OnClickDressDown);
DESCRIBE("zelq.ui.title.TitleController", TitleController, ViewController, tabController, list, flowerPanel, canDressTip, txtFlowerNum,
         txtWorn, imgWorn, panel_property, OnClickPage, OnClickOpenSocial);

}  // namespace
}  // namespace record
