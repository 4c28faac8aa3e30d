// The wardrobe in the leader's screen: clothes and cloth scraps. The leader's figure tries on the selected dress.
#include "data/columns.h"
#include "data/player/UserPort.h"
#include "engine/core/answer.h"
#include "features/dress/wardrobe.h"
#include "features/heroes/leader/LeaderScreen.h"
#include "features/heroes/openings.h"
#include "features/shops/Port_Exchange.h"
#include "net/api.h"
#include "services/Singleton.h"
#include "ui/blocks.h"
#include "ui/popups/buying.h"
#include "ui/popups/pieces.h"
#include "ui/top/MainTop.h"
#include "ui/views/templates.h"

namespace dress {
namespace {

// Dresses the leader's figure in what the leader wears now, and over that in one dress on trial.
void tryOnLeader(const Ref<Base_dress>& trial) {
  // There is no figure to dress unless the leader's screen has made one and given it data.
  const Ref<HeroModel> model = heroes::LeaderScreen::heroModel;
  if (!model || !model->Data()) return;
  // The order matters: the parts are reset so that nothing from an earlier trial remains, then
  // come the worn clothes, and the trial goes last to replace the worn dress of its part.
  for (int part = 1; part <= 4; ++part) model->SetDress(part);
  for (const Ref<User_dress> worn : dresses()->GetEquipedUserDresses(0)) model->ModelCell::SetDress(worn->BaseDress());
  if (trial) model->ModelCell::SetDress(trial);
}

std::vector<Ref<Base_dress>> listedClothes() {
  std::vector<Ref<Base_dress>> rows;
  for (const Ref<Base_dress> row : DressPort::ListBaseDress.where(fitsLeader)) rows.push_back(row);
  // Owned clothes come first, by id. The others share the key INT32_MAX, and the stable sort keeps
  // their order: 30, 12, 25, 7 with 12 and 30 owned becomes 12, 30, 25, 7.
  std::ranges::stable_sort(rows, {}, [](const Ref<Base_dress>& row) { return dresses()->IsContainDressId(row->id) ? row->id : INT32_MAX; });
  return rows;
}

std::vector<Ref<Base_dress>> listedScraps() {
  std::vector<Ref<Base_dress>> rows;
  // Scraps whose dress has no row, or of which none are left, are passed over.
  for (const Ref<User_dress_pieces> held : dresses()->allPieces())
    if (const Ref<Base_dress> row = DressPort::ListBaseDress.find(held->did); row && held->num > 0) rows.push_back(row);
  return rows;
}

class HeroUpDressUpPropertyPanel : public Component {
 public:
  Ref<Text> txt_name, txt_array_property, txt_skill_info;

  void SetData(const Base_dress& row) {
    std::vector<std::string> lines;
    // The bonus is read in two passes. Lines made with keySub "%" get the prefix "Dress/all", and
    // those of the second pass follow without it.
    for (const std::string& line : Stats(row.bonus(), {.keySub = "%", .keepJson = true}).ToStringArray(" +", true))
      lines.push_back(say("Dress/all") + line);
    for (const std::string& line : Stats(row.bonus(), {.keepJson = true}).ToStringArray(" +", false)) lines.push_back(line);
    // An empty `property` means that the bonus applies to all heroes, otherwise it applies while
    // the dress is worn. Without lines there is no heading, and the text says that the dress is
    // for looks.
    setText(txt_name, lines.empty() ? "" : say(row.property.empty() ? "Dress/forAllHeroes" : "Dress/whileWorn"));
    setText(txt_array_property, lines.empty() ? say("Dress/looks") : join(lines, "\n"));
    setText(txt_skill_info, row.skill_info.empty() ? "" : say("Dress/skill") + row.skill_info);
  }
};
DESCRIBE("zelq.ui.dress.HeroUpDressUpPropertyPanel", HeroUpDressUpPropertyPanel, void, txt_name, txt_array_property, txt_skill_info);

// All clothes that cloth scraps can buy.
class FashionExchange : public DataListController<FashionCell> {
 public:
  void renew() override {
    // A gain_exchange of -1 marks clothes that cloth scraps can't buy.
    SetList(DressPort::ListBaseDress.all(), [](const Base_dress& row) { return fitsLeader(row) && row.gain_exchange != -1; });
    ReloadToTop();
  }
};
DESCRIBE("FashionExchange", FashionExchange, DataListController<FashionCell>);

// The page's state is the chosen list, the selected dress and the page number. The handlers change
// these or send a request, and UpdateCurStatus then brings them into range and redraws the cells
// and the details. UpdateUI does the same, but first selects a dress if there is none and
// afterwards dresses the leader's figure. A change that should be seen on the figure must
// therefore go through UpdateUI.
class HeroUpDressUpController : public UIDataController<User_pet> {
 public:
  enum piecefashionType { piece, fashion };
  static inline Ref<HeroUpDressUpController> Instance;
  Ref<TabController> tab;
  Ref<Cell> pref_cell;
  Ref<HeroUpDressUpPropertyPanel> PropertyPanel;
  Ref<SceneObject> obj_none, obj_info, obj_pages;
  Ref<Text> txt_name, txt_info, txt_road, txt_have_time, txt_number, txt_page;
  Ref<CostLine> txt_price, txt_exchange;
  Ref<Button> btnPrevious, btnNext, btn_dress, btn_undress, btn_Deblocking, btn_Buy, btn_Resolve;

  void onCreate() override {
    Instance = this;
    dresses()->onValueChanged.add(this, [this] { after(0, &HeroUpDressUpController::UpdateCurStatus); });
    // `selected` is read without a test here and in `ask`; SetCurSelectInfo shows the buttons that
    // need it only while a dress is selected. For a tailor's dress the price isn't checked, since
    // OnClickBuy goes to the tailor instead of paying.
    needs(btn_Buy, this, [this](bool tell) {
      return (!ownsForGood(*selected) || unmet(tell, "Dress/ownedForGood")) && (isTailors(*selected) || canPay(selected->gain_buy, tell));
    });
    needs(btn_Deblocking, this, &HeroUpDressUpController::unlocks);
  }
  void onEnable() override { MainTop::SetMoneyTypeDic(clothScraps, true); }
  // Puts the page back to its first state, so that it opens on the clothes next time. The figure
  // returns to what the leader wears, as a dress on trial would otherwise stay on it.
  void onDisable() override {
    MainTop::SetMoneyTypeDic(clothScraps, false);
    _piecefashionType = fashion;
    curPage = 0;
    selected = nullptr;
    tryOnLeader(nullptr);
    DelectDress();
  }

  void UpdateUI() override {
    // onDisable resets the list but not the tab control, so the two are brought together here.
    if (_piecefashionType == fashion && tab->curIndex != 0) tab->OnSwitchTab(0);
    // The first of the role's clothes is selected if nothing is. UpdateCurStatus doesn't do this,
    // so on its own it can leave the clothes without a selection.
    if (!selected && _piecefashionType == fashion && !Data()->UserDresses().empty()) selected = Data()->UserDresses()[0]->BaseDress();
    UpdateCurStatus();
    after(0, [this] { tryOnLeader(_piecefashionType == fashion ? selected : nullptr); });  // after the screen has set the figure
  }

  // The lists hold different rows, so neither the page number nor the selection carries over.
  // Before the role is set only the state changes, because UpdateUI reads Data().
  void OnClickTab(int index) {
    _piecefashionType = index == 0 ? fashion : piece;
    curPage = 0;
    selected = nullptr;
    if (_piecefashionType == piece && listedScraps().empty()) tip()->ViewSys(say("Dress/ownsNoScraps"));
    if (Data()) UpdateUI();
  }
  // The number may leave the range here, as UpdateCurStatus clamps it before use.
  void OnClickChangePage(int delta) {
    curPage += delta;
    UpdateCurStatus();
  }

  // Uses the request that also saves whole outfits, with a single id, or an empty `did` to take
  // clothes off.
  void OnClickDressUp() { wearOnly(selected ? text(selected->id) : ""); }
  void OnClickUnDressUp() { wearOnly(""); }
  void OnClickEquipBuron() { ask("Dress.equip", "Popups/putOn"); }
  void OnClickNoEquipBuron() { ask("Dress.drop", "Dress/takenOff"); }

  void OnClickBuy() {
    if (isTailors(*selected)) return shops::goToTailor({});
    askToBuy(selected->name, selected->gain_buy, {this, [this] { ask("Dress.buy", "Popups/bought"); }});
  }

  // Returns whether the player can unlock the dress: with scraps of this dress, or else with cloth scraps.
  bool unlocks(bool tell) {
    const Base_dress& row = *selected;
    const bool exchanges = row.gain_exchange != -1;
    // -1 means that a way isn't offered. A dress with -1 for buying, merging and exchanging is
    // refused before the other tests.
    if (row.gain_buy == "-1" && row.gain_merge == -1 && !exchanges) return unmet(tell, "Dress/notUnlockable");
    if (ownsForGood(row)) return unmet(tell, "Dress/ownedForGood");
    // The dress's own scraps are tried first. If they don't suffice, a gain_exchange of 300 asks
    // for "chip:300"; without an exchange, dress 40 with a gain_merge of 20 asks for "df_40:20".
    return merges(row) || canPay(exchanges ? "chip:" + text(row.gain_exchange) : format("df_{0}:{1}", row.id, row.gain_merge), tell);
  }
  // With enough scraps of its own the dress is unlocked at once. Otherwise the list opens in which
  // cloth scraps are exchanged for clothes.
  void OnClickDeblocking() {
    if (merges(*selected)) ask("Dress.merge", "Dress/unlocked");
    else OpenUI("FashionExchange", {container(Layer::Front)});
  }

  void OnClickResolve_pieces() {
    api(this, "Dress.resolve_pieces", {{"did", selected->id}}, [this](const Json& reply) {
      UpdateCurStatus();
      tip()->ViewSys(say("Dress/unpicked"));
      showGained(reply);
    });
  }
  // The test for -1 is needed because even a player without scraps would pass the comparison, as 0
  // >= -1.
  static bool merges(const Base_dress& row) { return row.gain_merge != -1 && piecesOf(row) >= row.gain_merge; }
  void OnClickCollection() { OpenUI("CollectionAttribute", {container(Layer::Front), 0}); }
  void OnClickFitting() { OpenUI("FittingRoom", {.isAdd = true}); }

 private:
  static constexpr int pageNum = 15;
  static constexpr int clothScraps = 18;  // the top bar's number for this currency

  // Redraws the page but leaves the figure as it is, unlike `wearOnly`, which goes through
  // UpdateUI.
  void ask(const char* request, TextId success) {
    api(this, request, {{"did", selected->id}}, [this, success] { UpdateCurStatus(), tip()->ViewSys(say(success)); });
  }
  void wearOnly(const std::string& did) {
    api(this, "Dress.EquipDressAndRide", {{"did", did}}, [this] { UpdateUI(); });
  }

  void UpdateCurStatus() {
    const std::vector<Ref<Base_dress>> rows = _piecefashionType == fashion ? listedClothes() : listedScraps();
    // The selection can drop out of the list, for example when its last scraps are used. The
    // scraps then select their first row, while the clothes are left with none.
    if (!std::ranges::count(rows, selected)) selected = _piecefashionType == piece && !rows.empty() ? rows[0] : nullptr;
    // Rounds up: 30 rows make 44 / 15 = 2 pages, 31 rows make 45 / 15 = 3, and no rows make 0.
    maxPage = (int(rows.size()) + pageNum - 1) / pageNum;
    // Without rows maxPage - 1 is -1, and std::clamp requires an upper bound that isn't below the
    // lower one. The inner max sees to that.
    curPage = std::clamp(curPage, 0, std::max(maxPage - 1, 0));
    std::vector<Ref<Base_dress>> page(rows.begin() + curPage * pageNum, rows.end());
    // Cuts the rows of later pages off, or fills up with null, which drawCell shows as empty
    // cells. With 31 rows the third page has one dress and 14 empty cells.
    page.resize(pageNum);
    showCopies(pref_cell, page, [this](Cell& cell, const Ref<Base_dress>& row, int) { drawCell(cell, row); });
    setText(txt_page, format("{0}/{1}", rows.empty() ? 0 : curPage + 1, maxPage));
    show(obj_pages, maxPage > 1);
    allow(btnPrevious, curPage > 0);
    allow(btnNext, curPage + 1 < maxPage);
    SetCurSelectInfo();
  }

  void drawCell(Cell& cell, const Ref<Base_dress>& row) {
    // Cells are used again for other rows, so the old handler must go, or a click would also
    // select the row drawn here before.
    cell.onClick.removeAll(this);
    cell.picture = cell.corner = cell.count = "";
    cell.state = Cell::empty;
    cell.quality = theme::Quality::none;
    cell.symbol = _piecefashionType == fashion ? "clothes" : "rolled-cloth";
    if (!row) return;
    cell.picture = "icon/dress/" + row->urlpic;
    cell.quality = theme::Quality(std::clamp(row->quality, 0, 5));
    cell.onClick.add(this, [this, row] { selected = row, UpdateUI(); });
    const Ref<User_dress> own = dresses()->GetUserDressId(row->id);
    // The player lacks the dress but has enough of its scraps. With a gain_merge of 20, 20 scraps
    // give the corner "upgrade" and 19 the "padlock".
    const bool unlocks = !own && row->gain_merge != -1 && piecesOf(*row) >= row->gain_merge && !ownsForGood(*row);
    // Scraps are drawn bright in any case, clothes if they can be unlocked now or are owned and
    // haven't expired. The selected cell looks chosen whichever applies.
    const bool bright = _piecefashionType == piece || unlocks || (own && !hasRunOut(*own));
    cell.state = row == selected ? Cell::chosen : bright ? Cell::normal : Cell::missing;
    if (_piecefashionType == piece) {
      cell.corner = "puzzle";
      cell.count = text(dresses()->GetDressPieces(row->id));
    } else if (own) cell.corner = own->isequip ? "check-mark" : own->isshow ? "sparkles" : "";
    else cell.corner = unlocks ? "upgrade" : "padlock";
  }

  void SetCurSelectInfo() {
    // Everything is hidden first, so that tellOfScraps and tellOfDress need only show what
    // applies.
    for (const Ref<Button>& button : {btn_dress, btn_undress, btn_Deblocking, btn_Buy, btn_Resolve}) show(button, false);
    show(obj_info, bool(selected));
    show(obj_none, !selected && _piecefashionType == fashion);
    show(PropertyPanel, bool(selected));
    // The countdown must stop before the text is cleared, or it would write the last dress's time
    // over the new text.
    stopCountdown(txt_have_time);
    setText(txt_have_time, "");
    txt_price->set("");
    txt_exchange->set("");
    if (!selected) return;
    PropertyPanel->SetData(*selected);
    _piecefashionType == piece ? tellOfScraps(*selected) : tellOfDress(*selected);
  }

  // The line for the remaining time shows the number of scraps held here, and the one for the
  // source tells what unpicking them yields.
  void tellOfScraps(const Base_dress& row) {
    const Ref<Base_dress_chip> chip = dresses()->GetDressChip(row.id);
    setText(txt_name, chip->name);
    setText(txt_info, chip->info);
    setText(txt_number, "");
    setText(txt_road, say("Dress/unpicks", chip->name, row.resolve_pieces));
    setText(txt_have_time, say("Dress/held", piecesOf(row)));
    show(btn_Resolve, true);
  }

  void tellOfDress(const Base_dress& row) {
    const Ref<User_dress> own = dresses()->GetUserDressId(row.id);
    setText(txt_name, row.name);
    setText(txt_info, row.info);
    setText(txt_road, say("Dress/source", row.info3));
    setText(txt_number, row.gain_merge == -1 ? "" : say("Dress/scraps", piecesOf(row), row.gain_merge));
    setText(txt_have_time, row.expirydays == -1 ? say("Dress/forGood") : say("Dress/lastsDays", row.expirydays));
    // For a hired dress that the player has, the time left replaces the number of days. When it
    // runs out, UpdateCurStatus draws the page again, since the expired dress may need another
    // button.
    if (own && row.expirydays != -1)
      countdown(txt_have_time, own->validtime, {this, &HeroUpDressUpController::UpdateCurStatus},
                [](int64_t left) { return left > 0 ? say("Dress/timeLeft", Func::dateFormatDay(left)) : say("Time/expired"); });
    const bool isSold = row.gain_buy != "-1";
    const bool isUsable = own && (own->isequip || !hasRunOut(*own));  // expired clothes can be hired again
    // One of the four buttons is shown. A worn dress counts as usable even if it has expired, so
    // that it can still be taken off. A dress that isn't usable is offered for sale if it has a
    // price, and for unlocking if not.
    show(isUsable ? (own->isequip ? btn_undress : btn_dress) : isSold ? btn_Buy : btn_Deblocking, true);
    if (!isUsable && isSold) txt_price->set(row.gain_buy);
    // The price in cloth scraps is left out when the dress's own scraps are enough, because
    // OnClickDeblocking then uses those.
    if (!isUsable && !isSold && !merges(row) && row.gain_exchange != -1) txt_exchange->set("chip:" + text(row.gain_exchange));
  }

  // Deletes hired clothes that have expired. The port sends the request, as the page is closing.
  static void DelectDress() {
    if (!dresses()) return;
    std::vector<std::string> over;
    // Worn clothes are kept even when they have expired.
    for (const Ref<User_dress> own : dresses()->GetUserDresses())
      if (!own->isequip && hasRunOut(*own)) over.push_back(text(own->did));
    if (over.empty()) return;
    api(dresses().get(), "Dress.delete", {{"did", join(over)}}, [](const Json& reply) {
      // Removes the clothes that the reply names, not those asked for, so that the port keeps what
      // the server didn't confirm.
      for (const int did : listOf<int>(reply["did"].text())) dresses()->DelectDress(did);
    });
  }

  piecefashionType _piecefashionType = fashion;
  int curPage = 0, maxPage = 0;
  // Null if nothing is selected. It is compared with the listed rows by reference.
  Ref<Base_dress> selected;
};
DESCRIBE("zelq.ui.dress.HeroUpDressUpController", HeroUpDressUpController, void, tab, pref_cell, PropertyPanel, obj_none, obj_info,
         obj_pages, txt_name, txt_info, txt_road, txt_have_time, txt_number, txt_page, txt_price, txt_exchange, btnPrevious, btnNext,
         btn_dress, btn_undress, btn_Deblocking, btn_Buy, btn_Resolve, OnClickTab, OnClickChangePage, OnClickDressUp, OnClickUnDressUp,
         OnClickEquipBuron, OnClickNoEquipBuron, OnClickBuy, OnClickDeblocking, OnClickResolve_pieces, OnClickCollection, OnClickFitting);

static const Answer answersWardrobe[]{
    {heroes::roleDressUpPanel,
     [](const Ref<SceneObject>& place, const Ref<User_pet>& role) {
       // A page already under `place` gets the new role; otherwise one is created there first.
       const Ref<HeroUpDressUpController> there = place->getBelow<HeroUpDressUpController>();
       (there ? there : putPart<HeroUpDressUpController>(place))->Data(role);
       return true;
     }},
    {dressPieces,
     [] {
       // Does nothing if the wardrobe hasn't been created. OnSwitchTab moves the tab control, and
       // OnClickTab then changes the list to the scraps.
       if (const Ref<HeroUpDressUpController> page = HeroUpDressUpController::Instance) {
         page->tab->OnSwitchTab(1);
         page->OnClickTab(1);
       }
     }},
};

}  // namespace
}  // namespace dress
