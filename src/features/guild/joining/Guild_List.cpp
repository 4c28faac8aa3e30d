// What a player without a guild sees: the guilds to join, and the form to found one.
#include "data/Base_init.h"
#include "data/player/names.h"
#include "engine/core/sorting.h"
#include "features/guild/joining/admission.h"
#include "net/refusal.h"
#include "services/listed.h"
#include "ui/blocks/drafts.h"
#include "ui/blocks/naming.h"
#include "ui/top/MainTopBtn.h"
#include "ui/views/renewal.h"

namespace guild {
namespace {

// The form to found a guild. It starts with usable values, and a click sends them together in one
// request.
class Guild_Create : public Component {
 public:
  Ref<Image> imgIcon;
  Ref<InputField> txtName, txtInfo;
  Ref<Stepper> needLv;
  Ref<Toggle> tickAutio;
  Ref<CostLine> txtCreateCost;

  void onStart() override {
    needLv->setRange(0, 99);
    needLv->set(0);
    tickAutio->set(true);
    txtCreateCost->set(port<Base_init>()->guildCreate);
    // The checks stop at the first that fails, so the player is told one reason at a time: the
    // waiting time, then the cost, then the name.
    needs("OnClickCreate", this,
          [this](bool tell) { return hasWaited(tell) && txtCreateCost->canPay(tell) && hasName(txtName, tell, "Guild/badName"); });
    keepsWords(txtInfo, "about a new guild");
    // Sets an emblem from the start, because OnClickCreate reads _curBaseData without checking it.
    take(Base_guildIcon::table.first("1"));
  }
  void OnClick_Browse() {
    chooseEmblem(_curBaseData, {this, [this](Ref<Base_guildIcon> emblem) { take(emblem); }});
  }
  void OnClickCreate() {
    // A forbidden word in the name ends the attempt before a request is sent.
    if (IsTextHasSensitiveKeyWord(txtName->text)) return tip()->ViewSys(say("Guild/wordForbidden"));
    const Json wish{{"name", txtName->text},
                    {"iconid", _curBaseData->id},
                    {"isauto", tickAutio->isOn()},
                    {"lvclaim", needLv->value},
                    {"note", txtInfo->text}};
    // `sent` is prepared with the request but runs only if the reply holds both the guild and the
    // membership. Any other reply leaves the draft of the note alone and shows no success.
    api(guilds().get(), "Guild.createGuild", wish, [sent = whenSent(txtInfo)](const Json& reply) {
      if (!reply.has("user_guild_member") || !reply.has("user_guild")) return;
      sent();
      tip()->ViewSys(say("Guild/isFounded"));
    });
  }

 private:
  void take(const Ref<Base_guildIcon>& emblem) {
    _curBaseData = emblem;
    setPicture(imgIcon, emblemOf(emblem->id));
  }
  Ref<Base_guildIcon> _curBaseData;
};
DESCRIBE("zelq.ui.guild.Guild_Create", Guild_Create, void, imgIcon, txtName, txtInfo, needLv, tickAutio, txtCreateCost, OnClick_Browse,
         OnClickCreate);

// Names only the claims that are set. With a level claim of 30 and a power claim of 0, only the
// level appears; with neither, the guild counts as open to all.
std::string requirementsOf(const User_guild& sought) {
  std::vector<std::string> asked;
  if (sought.lvclaim >= 1) asked.push_back(say("Guild/asksLevel") + text(sought.lvclaim));
  if (sought.fightclaim > 0) asked.push_back(say("Guild/asksPower") + shortNumber(sought.fightclaim));
  return asked.empty() ? say("Guild/openToAll") : listed(asked);
}

// One guild in the list. Guild_List sets `applied` each time it updates the cell, to hear how an
// application ended.
class Guild_ListCell : public UIDataController<User_guild> {
 public:
  Ref<Image> imgGuildIcon;
  Ref<Text> txt_name, txt_lv, txt_info, txt_num;
  Ref<Button> btn_Apply;
  Ref<SceneObject> select;
  Callback<bool> applied;

  void UpdateUI() override {
    setPicture(imgGuildIcon, emblemOf(Data()->iconid));
    setName(txt_name, Data()->name);
    setText(txt_lv, say("Number/level", Data()->lv));
    setText(txt_info, requirementsOf(*Data()));
    setText(txt_num, format("{0}/{1}", Data()->num, memberCap(Data()->lv)));
    showApplyButton(btn_Apply, *Data());
  }
  void onCreate() override {
    // The condition can be asked before the cell has a guild, hence the test of Data().
    needs(btn_Apply, this, [this](bool tell) { return Data() && mayApply(*Data(), tell); });
  }
  void OnClickApply() {
    // A named object, so it lasts until the method ends and covers the request that applyTo sends.
    // A temporary would be gone before that.
    const OrElse again{this, [this] { renewSoon(*this); }};  // others may have taken the last place
    applyTo(*Data(), applied);
  }
};
DESCRIBE("zelq.ui.guild.Guild_ListCell", Guild_ListCell, void, imgGuildIcon, txt_name, txt_lv, txt_info, txt_num, btn_Apply, select,
         OnClickApply);

// The details of the guild chosen in the list, with the same conditions for applying as in its
// row.
class Guild_ApplyInfo : public UIDataController<User_guild> {
 public:
  Ref<Image> imgGuildIcon;
  Ref<Text> txtName, txtLv, txtID, txt_ephor, txtInfo;
  Ref<Slider> slide;
  Ref<Button> btnApply;
  Callback<bool> applied;

  void UpdateUI() override {
    setPicture(imgGuildIcon, emblemOf(Data()->iconid));
    setName(txtName, Data()->name);
    setText(txtLv, say("Number/levelInFull", Data()->lv));
    setText(txtID, say("Player/id", Data()->id));
    setName(txt_ephor, say("Guild/masterIs", Data()->leadername));
    setName(txtInfo, Data()->note);
    showExperience(slide, *Data());
    showApplyButton(btnApply, *Data());
  }
  void onCreate() override {
    needs(btnApply, this, [this](bool tell) { return Data() && mayApply(*Data(), tell); });
  }
  void OnClickApply() {
    const OrElse again{this, [this] { renewSoon(*this); }};  // others may have taken the last place
    applyTo(*Data(), applied);
  }
};
DESCRIBE("zelq.ui.guild.Guild_ApplyInfo", Guild_ApplyInfo, void, imgGuildIcon, txtName, txtLv, txtID, txt_ephor, txtInfo, slide, btnApply,
         OnClickApply);

// The list works with two collections: guilds()->userGuildList holds the guilds loaded so far, and
// dataList is what's on display. A search replaces only dataList, so clearing it can restore the
// rest without a request. Whether btnSearchClear is visible doubles as the sign that a search
// result is shown.
class Guild_List : public DataListController<Guild_ListCell> {
 public:
  Ref<InputField> txtID;
  Ref<Button> btnSearchClear;
  std::vector<Ref<Button>> btnSort;
  Ref<Guild_ApplyInfo> guildInfo;
  Ref<Guild_Create> _Guild_Create;
  Ref<Text> txt_ColdTime;

  void onCreate() override {
    DataListController::onCreate();
    renewAt(*this, "GuildRefused");
  }
  void OnBeforeShow() override {
    weakNext("OpenGuildList");
    needs("OnClickAllApply", this, &Guild_List::mayApplyToAny);
    needs("OnClickSearch", this, [this](bool tell) { return !txtID->text.empty() || unmet(tell, "Guild/typeNumber"); });
    txtID->digits = true;
    guilds()->onChangedUserGuild.addOnce(this, &Guild_List::enterGuild);
    // This callback is set once for the panel, while the rows get theirs in OnUpdateCell.
    guildInfo->applied = {this, &Guild_List::applied};
    onClickSearchClear();
    every(1, &Guild_List::updataTime, 0);
  }
  void renew() override {  // the reply lists all pending applications
    api(this, "Guild.open", {{"idstr", ""}}, [this](const Json& reply) {
      // The old applications go first. Otherwise one that the reply no longer contains would still
      // count as pending.
      guilds()->DeleteMyApply();
      guilds()->LoadUserApply(reply["user_guild_apply"]);
      // Skipped during a search, so the result isn't mixed with other guilds. New guilds go to the
      // end, which keeps the present order and the player's place in it.
      for (const Ref<User_guild> each : guilds()->userGuildList)  // adds guilds founded meanwhile
        if (!btnSearchClear->object().activeSelf() && !std::ranges::count(dataList, each)) dataList.push_back(each);
      applied(false);
    });
  }
  void onDestroy() override {
    DataListController::onDestroy();
    // The guild port may already be gone when the page is destroyed. Otherwise the lists are
    // emptied, so the next visit doesn't start with old guilds.
    if (guilds()) {
      guilds()->DeleteMyApply();
      guilds()->userGuildList.clear();
    }
  }
  void OnChosen(const Ref<User_guild>& sought) override {
    showData(guildInfo, sought);
    // A guild chosen within a search result isn't remembered, so clearing the search returns to
    // the one chosen before it.
    if (!btnSearchClear->object().activeSelf()) currSelect = sought;
  }
  void OnUpdateCell(const Ref<SceneObject>& cell, int index) override {
    DataListController::OnUpdateCell(cell, index);
    cell->get<Guild_ListCell>()->applied = {this, &Guild_List::applied};
    // With 50 guilds to a page, nextIndex starts at 48, so drawing the last row but one asks for
    // more. It moves on to 98 before the request is sent, so drawing row 48 again doesn't ask
    // twice.
    if (index != nextIndex) return;
    nextIndex += page;
    api(this, "Guild.open", {{"idstr", ids([](const User_guild&) { return true; })}}, &Guild_List::onClickSearchClear);
  }
  void updataTime() { setText(txt_ColdTime, coolDown() < 0 ? "" : say("Guild/joinAgainIn", Func::dateFormat("h:m", coolDown()))); }

  // An order by number stays when more guilds are loaded. Any other order is lost.
  void OnClickSort(int column) {
    const auto key = [column](const Ref<User_guild>& g) {
      // The columns are number, level, claims and members, and `column` must be 0 to 3. The claims
      // are added up: level 30 and power 5000 sort as 5030.
      return std::array{g->id, g->lv, g->lvclaim + g->fightclaim, g->num}[size_t(column)];
    };
    if (column == byNumber) {
      // The first click turns asSent into ascending, and further clicks switch between the two
      // directions.
      sortindex = sortindex == ascending ? descending : ascending;
      NewSort();
    } else {
      // Leaves sortindex as it is, so an earlier order by number comes back with the next NewSort.
      const bool up = order.press(btnSort, column);
      sortBy(dataList, [&](const auto& a, const auto& b) { return up ? key(a) < key(b) : key(a) > key(b); });
    }
    ReloadToTop();
    chooseAgain();
  }
  void OnClickSearch() {
    if (tooFast(clicktime, 2)) return;
    api(this, "Guild.search", {{"id", as<int>(Json(txtID->text))}}, [this](const Json& reply) {
      if (!reply.has("guild")) return;
      // Assigns a new list to dataList and leaves userGuildList untouched for onClickSearchClear.
      dataList = {make<User_guild>()};
      fill(*dataList[0], reply["guild"]);
      // Must come before choose, since OnChosen looks at this button to decide whether to remember
      // the guild.
      show(btnSearchClear, true);
      ReloadToTop();
      choose(0);
    });
  }
  // Shows the loaded guilds again, after a search as well as after more have arrived. The button
  // is hidden first so that OnChosen remembers choices again. The marks on the columns are reset
  // before NewSort, which puts back the one for the order by number.
  void onClickSearchClear() {
    show(btnSearchClear, false);
    order.reset(btnSort);
    SetList(guilds()->userGuildList);
    NewSort();
    Reload();
    chooseAgain();
  }
  void OnClickCreate() { show(_Guild_Create, true); }
  void OnClickAllApply() {
    api(this, "Guild.oneKeyApplyGuild", {}, [this](const Json& reply) {
      // An `inguild` of 1 means that a guild has taken the player in at once, and any other value
      // that the applications are waiting. Without the field there is no message.
      if (reply.has("inguild")) tip()->ViewSys(reply["inguild"] == 1 ? say("Guild/takenIn") : say("Guild/applicationsSent"));
      applied(reply["inguild"] == 1);
    });
  }
  // The player has founded or joined a guild, so "back" no longer leads through the list.
  void enterGuild() {
    // The event can also arrive while the page is hidden, and then it mustn't open the town.
    if (!object().active()) return;
    CloseUI("GuildList");
    MainTopBtn::Remove("GuildList");
    OpenUI("GuildTownUI");
  }
  // After an application that still waits, the rows and the chosen guild's panel are drawn again
  // so that their buttons show it. After joining, enterGuild leaves the page, so there is nothing
  // to refresh.
  void applied(bool isIn) {
    if (isIn) return;
    Reload();
    choose(chosen);
  }

 private:
  // The waiting time holds for every guild, so it's checked first and can be told. The guilds are
  // then tried silently, as one that refuses is no reason for a message while another may accept.
  static bool mayApplyToAny(bool tell) {
    if (!hasWaited(tell)) return false;
    for (const Ref<User_guild> offered : guilds()->userGuildList)
      if (mayApply(*offered, false)) return true;
    return unmet(tell, guilds()->UserApply.empty() ? say("Guild/noneOpen") : say("Guild/applicationsSent"));
  }
  enum { byNumber };
  enum { asSent = -1, ascending, descending };
  void NewSort() {
    if (sortindex == asSent) return;
    sortBy(dataList, [this](const auto& a, const auto& b) { return sortindex == ascending ? a->id < b->id : a->id > b->id; });
    ColumnOrder::mark(btnSort, byNumber, sortindex == ascending);
  }
  // Looks for the remembered guild at its new place after the list has changed, and falls back to
  // the first row if it isn't there.
  void chooseAgain() {
    const auto found = std::ranges::find(dataList, currSelect);
    choose(found == dataList.end() ? 0 : int(found - dataList.begin()));
  }
  static constexpr int page = 50;
  int nextIndex = page - 2;  // showing this row loads more
  int sortindex = asSent;    // the order by number
  double clicktime = -2;
  Ref<User_guild> currSelect;
  ColumnOrder order;
};
DESCRIBE("zelq.ui.guild.Guild_List", Guild_List, DataListController<Guild_ListCell>, txtID, btnSearchClear, btnSort, guildInfo,
         _Guild_Create, txt_ColdTime, OnClickSort, OnClickSearch, onClickSearchClear, OnClickCreate, OnClickAllApply);

}  // namespace
}  // namespace guild
