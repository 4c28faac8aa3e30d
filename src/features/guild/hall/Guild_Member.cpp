// The guild's hall: information, members, activities, log and applicants.
#include "engine/core/sorting.h"
#include "engine/interface/ByHand.h"
#include "engine/io/prefs.h"
#include "features/guild/hall/boards.h"
#include "features/guild/hall/information.h"
#include "features/guild/hall/members.h"
#include "net/ports.h"
#include "ui/badges/Port_RedMessageV2.h"
#include "ui/blocks/drafts.h"
#include "ui/blocks/needs.h"
#include "ui/views/renewal.h"

namespace guild {
namespace {

// A row of the activity tab, filled from one row of the activity table. The table also names the
// view that a click opens.
class Guild_ActivityCell : public UIDataController<Base_guild_activity> {
 public:
  enum { devotion = 1, bosses = 3 };
  Ref<Image> img_bg;
  Ref<Text> txt_name, txt_info;

  void UpdateUI() override {
    static constexpr const char* pictures[] = {
        "icon/guildtown/temple1",        "icon/guildtown/elven4",     "icon/guildtown/dwarven-doors-closed",
        "icon/guildtown/tent-fancy-red", "icon/guildtown/human-city", "icon/guildtown/monolith2"};
    // Pictures are counted from 1 in the table, so 1 takes the first and 6 the last. Larger
    // numbers start over (7 takes the first again). The cast to size_t comes before the remainder,
    // so that even a 0 gives an index within the array.
    setPicture(img_bg, pictures[size_t(as<int>(Json(Data()->img)) - 1) % std::size(pictures)]);
    setText(txt_name, Data()->title);
    setText(txt_info, Data()->info);
    // Only these two activities have a red dot of their own. The other rows are given the path
    // "none".
    redDot(this, Data()->id == devotion ? "root/guild/act/devote"
                 : Data()->id == bosses ? "root/guild/guild_act/guild_act_tab_boss"
                                        : "none");
  }
  void OnClickBtn() {
    GuildMain::OpenUI(Data()->viewName);
    updateRed("root/guild");
  }
};
DESCRIBE("zelq.ui.guild.Guild_ActivityCell", Guild_ActivityCell, void, img_bg, txt_name, txt_info, OnClickBtn);

// A call for members in the world's chat.
class GuildRecruiting : public Component {
 public:
  Ref<InputField> txtInput;

  void onEnable() override {
    needs("ClickSendMsg", this, [this](bool tell) {
      // The stored time is the moment from which the next call is allowed, with 0 if none was ever
      // sent. The words are checked first, so an empty field is reported before the wait.
      return hasWords(txtInput, tell) && (Singleton::curServerTime() >= prefs().get("GuildsendWordTime", 0) || unmet(tell, "Chat/tooSoon"));
    });
    buttonOf(*this, "ClickSendMsg")->object().getOrAdd<ByHand>();
    // The draft's key holds the guild's id, so a text written for one guild doesn't turn up in
    // another. The default text names the guild, so nothing is set up without one.
    if (ownGuild()) keepsWords(txtInput, "call " + text(ownGuild()->id), say("Guild/call", ownGuild()->name));
  }
  void ClickSendMsg() {
    api(this, "Guild.inviteOther", {{"prote", loadedPlayer()->gid}, {"msg", txtInput->text}},
        [this, sent = whenSent(txtInput)](const Json& reply) {
          sent();
          object().setActive(false);
          tip()->ViewSys(say("Popups/sent"));
          // Stores the end of the wait, not the time of sending: a call sent at 1000 stores 1030,
          // and the button's condition holds again from 1030 on.
          prefs().set("GuildsendWordTime", Singleton::curServerTime() + 30);
          tellPort("Port_chat.Received", {"worldChat", reply});
        });
  }
};
DESCRIBE("zelq.ui.guild.GuildRecruiting", GuildRecruiting, void, txtInput, ClickSendMsg);

// The page has one list of members, shared by the information and management tabs, and a separate
// object for each other tab. OnClickTab picks what is visible, updataUI rebuilds dataList from
// guilds(), and showMembers sorts it and restores the choice. Applicants are kept apart in their
// own list, which toGetApply fills and removeApply shortens.
class Guild_Member : public DataListController<Guild_MemberCellInfo> {
 public:
  // The values are the tab numbers that OnClickTab receives. Their order counts too: the member
  // list is shown for every tab up to Type_Manage.
  enum Tab { Type_Information, Type_Manage, Type_Activity, Type_Log, Type_Apply };
  Ref<TabController> tabCont;
  Ref<Text> txtRank, txt_member, txtTip;
  Ref<GuildInformationPanel> guildInformation;
  Ref<SceneObject> objMembers, btnManager;  // the list of members; its column heads
  Ref<SceneObject> objManage, objApply;     // a member's details; the applicants
  std::vector<Ref<Button>> btnSort;
  Ref<Guild_MemberCell> selected;
  Ref<GuildManageBtns> btnsContManage;
  Ref<TableView> objActive, guildLog, tbViewApplication;
  Ref<Button> btnSetting, btnRecruit;
  Ref<GuildRecruiting> sendMessagePanel;

  // The page can be given a boss, the name of the science page, or a tab number. The first two
  // open the activity tab and then go on to another page. Without any of them, the tab comes from
  // Port_Guild::GuildMemberType.
  void OnBeforeShow() override {
    const Any given = UIViewPipeline::Get("GuildMember", true);
    const char* onward = given.as<Base_guild_boss>()            ? "GuildEnemyList"
                         : given.json == "GuildScienceAddition" ? "GuildScienceAddition"
                                                                : nullptr;
    if (onward) after(.5, [onward] { GuildMain::OpenUI(onward); });
    const int tab = onward ? int(Type_Activity) : as<int>(given.json, Port_Guild::GuildMemberType);
    tabCont->OnSwitchTab(tab);
    // Skipped if type_curr is already this tab, so that its content isn't loaded twice. type_curr
    // starts at -1, which no tab has, so the first opening isn't skipped.
    if (tab != type_curr) OnClickTab(tab);
    guilds()->onValueChangedMemberAll.addOnce(this, &Guild_Member::updataUI);
    if (!onward) askAll();
  }
  // Asks again for the members and for whatever else the open tab gets from the server. The
  // activities come from a local table and need no request.
  void renew() override {
    askAll();
    if (type_curr == Type_Log) loadLogInto(guildLog);
    if (type_curr == Type_Apply) toGetApply();
  }
  void onCreate() override {
    DataListController::onCreate();
    renewAt(*this, "Guild_Apply_Red");
    renewAt(*this, "GuildNews");
    // Reads the list at the time of the check, so the buttons follow it as applicants are accepted
    // or refused.
    const auto isAsked = [this](bool tell) { return !applicants.empty() || unmet(tell, "Popups/nobodyAsks"); };
    needs("OnClickOneKeyNo", this, isAsked);
    // Accepting needs room in the guild as well, while refusing doesn't.
    needs("OnClickOneKeyYes", this, [isAsked](bool tell) { return isAsked(tell) && hasRoom(tell); });
    needs(btnRecruit, this, hasRoom);
  }
  // Back to Type_Information, so a tab asked for once doesn't decide the next opening too.
  void OnBeforeHide() override { Port_Guild::GuildMemberType = 0; }

  void OnClickTab(int tab) {
    // Ordinary members can't see applicants. They are sent to the management tab, and type_curr
    // isn't touched here.
    if (tab == Type_Apply && guilds()->myDuty() == Duty::member) return tabCont->OnSwitchTab(Type_Manage);
    // Must be set before updataUI runs, which reads it to choose the tab and the members'
    // callback.
    type_curr = tab;
    show(guildInformation, tab == Type_Information);
    show(objMembers, tab <= Type_Manage);
    show(objActive, tab == Type_Activity);
    show(btnManager, tab == Type_Manage);
    show(objManage, tab == Type_Manage);
    show(guildLog, tab == Type_Log);
    show(objApply, tab == Type_Apply);
    order.reset(btnSort);
    // No column is pressed now, so members go back to the order by rank. The value of ascending no
    // longer matters, as the column counts as 0 for everyone.
    sortAllid = -1;
    if (tab == Type_Activity) showList<Guild_ActivityCell>(objActive, Base_guild_activity::table.where("isshow=1"));
    if (tab == Type_Log) loadLogInto(guildLog);
    if (tab == Type_Apply) toGetApply();
    updataUI();
  }
  // Rebuilds everything that depends on the player's rank, the guild and its members. Does nothing
  // until both the player's own entry and the guild are known.
  void updataUI() {
    const Ref<User_guild_member> dataMy = guilds()->GetMyMember();
    if (!dataMy || !ownGuild()) return;
    const bool isOfficer = dataMy->duty != Duty::member;
    // Runs only if the applicants' tab doesn't match the player's rank, for instance after a
    // promotion. The open tab is chosen again afterwards. A player who loses office while looking
    // at applicants lands on the management tab.
    if (tabCont->IsShow(Type_Apply) != isOfficer) {
      const int open = type_curr == Type_Apply ? int(Type_Manage) : type_curr;
      tabCont->SetShowHide(Type_Apply, isOfficer);
      tabCont->OnSwitchTab(open);
    }
    show(btnSetting, isOfficer);
    show(btnRecruit, isOfficer);
    setText(txtRank, guilds()->rankMyGuild ? say("Ranking/rank", guilds()->rankMyGuild) : "");
    setText(txt_member, say("Guild/members") + format("{0}/{1}", ownGuild()->num, memberCap(ownGuild()->lv)));
    const std::string lowest = ownGuild()->lvclaim ? "  " + say("Guild/lowestLevel") + say("Number/level", ownGuild()->lvclaim) : "";
    setText(txtTip, say(ownGuild()->autoAdmit ? "Guild/joinAtOnce" : "Guild/joinApproved") + lowest);
    dataList.clear();
    // Only on the information tab do the rows get a way to refresh this page. Elsewhere the
    // callback is empty.
    const Callback<> again = type_curr == Type_Information ? Callback<>(this, &Guild_Member::updataUI) : Callback<>();
    for (const Ref<User_guild_member>& member : guilds()->GetDataAllUserMember())
      dataList.push_back(make<Guild_ManageVo>(member, dataMy, again));
    showMembers();
    updateRed("root/guild");
  }
  // The column is used unchecked as an index in showMembers, so it must be 0 to 4: rank, level,
  // power, today's devotion, total devotion.
  void OnClickSort(int column) {
    ascending = order.press(btnSort, column);
    sortAllid = column;
    showMembers();
    ReloadToTop();
  }
  void OnChosen(const Ref<Guild_ManageVo>& member) override {
    // Remembered by uid, because the rows are made anew at each update and their positions change
    // with sorting. 0 stands for nobody.
    selectedUid = member ? member->uid : 0;
    showData(selected, member);
    btnsContManage->SetData(member);
  }

  void OnClickOneKeyYes() { api(this, "Guild.Audit", {{"type", 1}}, &Guild_Member::removeApply); }
  void OnClickOneKeyNo() { api(this, "Guild.Audit", {{"type", 0}}, &Guild_Member::removeApply); }
  // Handles the answers to both buttons and to single rows. Accepted and refused applicants leave
  // the list alike: with 7 in "deleteuid" and 9 in "adduid", both rows go.
  void removeApply(const Json& reply) {
    for (const char* key : {"deleteuid", "adduid"})
      for (const int uid : listOf<int>(reply[key])) std::erase_if(applicants, [uid](const auto& row) { return row->uid == uid; });
    showApplicants();
  }

  void OnClickOneKeyMessage() { show(sendMessagePanel, true); }
  void OnClickSetting() {
    // The present conditions go along as the old values, so that the settings page can tell on
    // closing what was changed.
    const Ref<GuildSettingVO> vo = make<GuildSettingVO>();
    vo->oldAuto = ownGuild()->autoAdmit;
    vo->oldPower = ownGuild()->fightclaim;
    vo->oldLV = ownGuild()->lvclaim;
    GuildMain::OpenUI("GuildSetting", vo);
  }
  void OnClickGuildShop() { GuildMain::OpenUI("ExchangeTab"); }
  void OnClickRank() { GuildMain::OpenUI("GuildRank"); }
  void onClickExitGuild() { guilds()->OnClickExitGuild(); }

 private:
  void askAll() {
    api(this, "Guild.openDetail", {}, [this](const Json& reply) {  // the reply lists all current members
      // Clearing comes first. The other way round, it could take the newly loaded members with it.
      guilds()->DeleteMenberOther();
      guilds()->LoadUserMember(reply["user_guild_member"]);
    });
  }
  // Sorts members by rank, last login and level, or by the pressed column. The chosen member stays chosen.
  void showMembers() {
    const auto key = [this](const Ref<Guild_ManageVo>& row) {
      const User_guild_member& m = *row->userMember;
      const int column = sortAllid < 0 ? 0 : std::array{m.duty, m.lv, m.fight, m.todayDevote, m.devote}[size_t(sortAllid)];
      // Smaller keys come first, so values are negated where the highest should lead: 500 and 300
      // become -500 and -300, and 500 comes first. Members equal in the pressed column are ordered
      // by higher rank, then smaller LoginDay, then higher level.
      return std::tuple(ascending ? column : -column, -m.duty, m.LoginDay(), -m.lv);
    };
    sortBy(dataList, [&](const auto& a, const auto& b) { return key(a) < key(b); });
    Reload();
    const auto found = std::ranges::find_if(dataList, [this](const auto& row) { return row->uid == selectedUid; });
    // If the chosen member has left, or nobody was chosen yet, the first row is taken.
    choose(found == dataList.end() ? 0 : int(found - dataList.begin()));
  }
  // The reply holds applications and players in two lists, which are joined here by uid. An
  // application without a matching player gives no row. The earliest application comes first.
  void toGetApply() {
    api(this, "Guild.applyMember", ownGid(), [this](const Json& reply) {
      applicants.clear();
      for (const Json& entry : reply["applylist"].items()) {
        const Ref<User_guild_apply> application = make<User_guild_apply>();
        fill(*application, entry);
        for (const Json& applicant : reply["userlist"].items())
          if (as<int>(applicant["uid"]) == application->uid) applicants.push_back(make<Guild_ManageVo>(applicant, application));
      }
      sortBy(applicants, [](const auto& a, const auto& b) { return a->time < b->time; });
      redV2()->RemoveServerData(RedNodeType::Guild_Info_Duty);
      showApplicants();
    });
  }
  void showApplicants() {
    guilds()->SetHaveMemberApply(!applicants.empty());
    showList<Guild_MemberApplicationCell>(tbViewApplication, applicants, [this](Guild_MemberApplicationCell& cell, const auto& row, int) {
      cell.Data(row);
      // An answer given in a single row takes the same path as the buttons for all, so the list
      // and the red dots stay in step.
      cell.audited = {this, &Guild_Member::removeApply};
    });
    updateRed("root/guild");
  }

  // -1 means that no tab was opened yet, and for sortAllid that no column is pressed.
  int type_curr = -1, selectedUid = 0, sortAllid = -1;
  bool ascending = false;
  ColumnOrder order;
  std::vector<Ref<Guild_ManageVo>> applicants;
};
DESCRIBE("zelq.ui.guild.Guild_Member", Guild_Member, DataListController<Guild_MemberCellInfo>, tabCont, txtRank, txt_member, txtTip,
         guildInformation, objMembers, btnManager, objManage, objApply, btnSort, selected, btnsContManage, objActive, guildLog,
         tbViewApplication, btnSetting, btnRecruit, sendMessagePanel, OnClickTab, OnClickSort, OnClickOneKeyYes, OnClickOneKeyNo,
         OnClickOneKeyMessage, OnClickSetting, OnClickGuildShop, OnClickRank, onClickExitGuild);

}  // namespace
}  // namespace guild
