// The choice of a portrait and of a flag.
#include "features/record/profile/portraits.h"

#include "data/general.h"
#include "data/heroes/HeroTables.h"
#include "data/player/faces.h"
#include "net/api.h"
#include "services/Language.h"
#include "stage/persons/HeroModel.h"
#include "ui/badges/Port_RedMessageV2.h"
#include "ui/blocks/needs.h"
#include "ui/screens.h"

namespace record {

static const Table<Base_countries> countries{"base_countries"};

// A null avatar or an unknown hero gives fresh, unfilled cell data, never null, so callers needn't
// check.
Ref<CommonCellData> portraitOf(const Ref<Base_avatar>& avatar) {
  const Ref<CommonCellData> head = make<CommonCellData>();
  const Ref<Base_pet> hero = avatar ? HeroTables::GetBasePetByID(avatar->pid) : nullptr;
  if (!hero) return head;
  head->SetDataFromBaseData(hero);
  const std::vector<std::string> pictures = hero->UrlPicArr();
  // Levels count from 1 and pictures from 0: level 2 takes pictures[1], and level 0 is raised to
  // the first. With no picture for the level, urlPic stays as SetDataFromBaseData left it.
  if (const size_t at = size_t(std::max(0, avatar->level - 1)); at < pictures.size()) head->urlPic = pictures[at];
  head->quality = 0;
  head->hideQulaity = head->isHideStar = head->hideLv = true;
  return head;
}

namespace {

using Avatar = Ref<Base_avatar>;

// The badge nodes of the single portraits hang under this path, and OnBeforeHide asks here whether
// the badge is lit.
constexpr const char* newPortraits = "root/option/option_tab_option/option_head";

Avatar avatarInUse() { return UserPort::ListBaseAvatar.find(loadedPlayer()->avatar); }
bool owns(const Avatar& avatar) { return bool(port<UserPort>()->GetUserAvatar(avatar->id)); }

class ChangeHeadCell : public Component {
 public:
  Ref<CommonCell> cell;
  Ref<Text> txtInUse;
  Ref<SceneObject> selected;
  Ref<RedNodeController> redNode;

  // first: the first of a hero's portraits.
  void SetContent(const Avatar& first, Callback<Avatar> onClick, const Avatar& shown) {
    // Compares heroes, not portraits: if the player wears a hero's level 3 portrait, the cell
    // shows that one and passes it on when clicked. Other heroes show their first.
    const bool inUse = avatarInUse() && avatarInUse()->pid == first->pid;
    const Avatar avatar = inUse ? avatarInUse() : first;
    cell->Data(portraitOf(avatar));
    cell->setGrey(!owns(first));
    choose = {this, [onClick, avatar] { onClick(avatar); }};
    cell->onPointerClick = {this, &ChangeHeadCell::OnClick};
    setText(txtInUse, inUse ? say("Record/portraitWorn") : "");
    show(selected, shown->pid == first->pid);
    std::vector<std::string> news;
    // Collects the nodes of all this hero's portraits, so news about a higher level marks the cell
    // too.
    for (const Avatar row : UserPort::ListBaseAvatar.all())
      if (row->pid == first->pid) news.push_back(format("{0}/option_head_cell_{1}", newPortraits, row->id));
    redNode->SetNodeName(join(news));
  }
  void OnClick() {
    // The chosen hero's cell ignores clicks, or it would throw the page back from the level the
    // player picked in the tabs.
    if (!selected->activeSelf()) choose();
  }

 private:
  Callback<> choose;
};

// The reply to Avatar.init fills the page: UpdateUI() orders the heroes, OnClickSelect() sets
// curBaseAvatar and draws tabs, model and grid, and OnSelectTab() then moves between the levels of
// one hero.
class ChangeHeadController : public ViewController {
 public:
  Ref<TableView> tableView;
  Ref<CommonCell> headIcon;
  Ref<HeroModel> heroModel;
  Ref<Tabs> tabController;
  Ref<Text> txtName, textInfo;
  Ref<Button> btnChange, btnLock;

  void OnBeforeShow() override {
    // Hidden until the reply comes, as curBaseAvatar is null on the first opening and the handlers
    // of these controls read it.
    show(btnChange, false);
    show(btnLock, false);
    show(tabController, false);
    setGrey(btnLock, true);
    needs(btnChange, this, [this](bool tell) {
      return !curBaseAvatar || curBaseAvatar->id != loadedPlayer()->avatar || unmet(tell, "Record/portraitInUse");
    });
    api(this, "Avatar.init", Json::members({}), &ChangeHeadController::UpdateUI);
  }
  void OnBeforeHide() override {
    // Asks the server to clear the badge only if it is lit, which spares a request on other
    // closings.
    if (isRed(newPortraits)) api("RedsNew.cancel", {{"key", "option_head"}}, {}, false);
  }
  void OnSelectTab(int index) {
    const int pid = curBaseAvatar->pid;
    // Tab 0 stands for level 1. A level without a row, or the portrait already shown, changes
    // nothing.
    const Avatar step = UserPort::ListBaseAvatar.first([&](const Base_avatar& row) { return row.pid == pid && row.level == index + 1; });
    if (step && step->id != curBaseAvatar->id) {
      curBaseAvatar = step;
      UpdateIconAndModel();
    }
  }
  void OnClickChange() {
    api(this, "Avatar.changeAvatar", {{"aid", curBaseAvatar->id}}, [this] { showGrid(false); });
  }
  void OnClickLock() { tip()->ViewSys(curBaseAvatar->info); }

 private:
  void UpdateUI() {
    heads.clear();
    for (const Avatar row : UserPort::ListBaseAvatar.all())
      if (row->level == 1) heads.push_back(row);
    // Owned portraits move to the front, and both groups keep their table order. If A and C are
    // owned among A, B, C, D, the result is A, C, B, D with owned at 2, so the heading goes before
    // B.
    const int owned = int(std::ranges::stable_partition(heads, owns).begin() - heads.begin());
    tableView->sections.clear();
    if (owned < std::ssize(heads)) tableView->sections = {{owned, say("Record/notYet")}};
    OnClickSelect(avatarInUse() ? avatarInUse() : heads.at(0));
    showGrid(true);
  }
  void showGrid(bool toTop) {
    const auto draw = [this](ChangeHeadCell& cell, const Avatar& first, int) {
      cell.SetContent(first, {this, &ChangeHeadController::OnClickSelect}, curBaseAvatar);
    };
    showList<ChangeHeadCell>(tableView, heads, draw, toTop);
  }
  void OnClickSelect(Avatar avatar) {
    // Comes first, as the tabs, the icon and the grid all read it.
    curBaseAvatar = avatar;
    // Takes the number of rows as the highest level, so a hero's levels must run from 1 without
    // gaps.
    UpdateTab(int(UserPort::ListBaseAvatar.where([&](const Base_avatar& row) { return row.pid == avatar->pid; }).size()));
    UpdateIconAndModel();
    showGrid(false);
  }
  void UpdateTab(int levelMax) {
    for (int level = 0; level < std::ssize(tabController->names); ++level) show(tabController->tab(level), level < levelMax);
    tabController->set(curBaseAvatar->level - 1);
    show(tabController, levelMax > 1);
  }
  void UpdateIconAndModel() {
    headIcon->Data(portraitOf(curBaseAvatar));
    headIcon->onPointerClick = {this, [] {}};
    if (const Ref<Base_pet> hero = HeroTables::GetBasePetByID(curBaseAvatar->pid)) heroModel->UpdateUI(hero, curBaseAvatar->level);
    show(btnChange, owns(curBaseAvatar));
    show(btnLock, !owns(curBaseAvatar));
    setText(txtName, curBaseAvatar->name);
    setText(textInfo, curBaseAvatar->info);
  }
  std::vector<Avatar> heads;  // owned ones first
  Avatar curBaseAvatar;
};

class CountryIcon : public UIDataController<Base_countries> {
 public:
  Ref<Image> selfIcon;
  Ref<Text> txtName;
  Ref<SceneObject> selected;
  Callback<> acClose;

  void UpdateUI() override {
    setPicture(selfIcon, flagOf(Data()->id));
    setText(txtName, Data()->name);
    show(selected, Data()->id == loadedPlayer()->country);
  }
  void OnClick() {
    // The call belongs to UserPort rather than to this icon, because the page closes at once and
    // the reply must still be handled. acClose is copied for the same reason.
    api(port<UserPort>().get(), "Options.setCountry", {{"countryid", Data()->id}}, [then = acClose] { then(); });
    CloseUI("ChangeCountry", true);
  }
};

class ChangeCountry : public ViewController {
 public:
  Ref<TableView> flags;

  void OnBeforeShow() override {
    // Opened without a ChangeCountryVo, the page gives its flags an empty callback.
    const Ref<ChangeCountryVo> vo = GetPinelineData().as<ChangeCountryVo>();
    showList<CountryIcon>(flags, countries.all(), [vo](CountryIcon& flag, const Ref<Base_countries>& row, int) {
      flag.acClose = vo ? vo->close : Callback<>();
      flag.Data(row);
    });
  }
};

DESCRIBE("zelq.ui.ChangeHead.ChangeHeadCell", ChangeHeadCell, void, cell, txtInUse, selected, redNode, OnClick);
DESCRIBE("zelq.ui.ChangeHead.ChangeHeadController", ChangeHeadController, ViewController, tableView, headIcon, heroModel, tabController,
         txtName, textInfo, btnChange, btnLock, OnSelectTab, OnClickChange, OnClickLock);
DESCRIBE("zelq.ui.changeCountry.CountryIcon", CountryIcon, void, selfIcon, txtName, selected, OnClick);
DESCRIBE("zelq.ui.changeCountry.ChangeCountry", ChangeCountry, ViewController, flags);

}  // namespace
}  // namespace record
