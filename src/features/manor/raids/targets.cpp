// Finding a manor to raid, the popup about its owner, and the lists of friends' manors.
#include "features/manor/camp/ManorYard.h"
#include "features/manor/raids/openings.h"
#include "features/town/popups/TipMenu.h"

namespace manor {

DESCRIBE("zelq.ui.manor.ManorTipFightData", ManorTipFightData, void, manorPlayerData);
DESCRIBE("zelq.ui.manor.ManorSkookumHouseReadyFightVo", ManorSkookumHouseReadyFightVo, void, intoType, uid);

namespace {

// The target comes from a match for an attack and from the opener for the other types; both ways
// meet in showManor. emenyUid names the player whose manor is on the screen, and that is the one
// OnClick_Fight raids.
class ManorSkookumHouseReadyFight : public ViewController {
 public:
  Ref<ManorYard> yard;
  Ref<Cell> rawImage;
  Ref<Text> txtName, txtFight, txtRaids;
  Ref<Button> btnRefresh;
  Ref<ManorMilitaryHomeInfo> m_homeInfo;

  void OnBeforeShow() override {
    const auto wish = GetPinelineData().as<ManorSkookumHouseReadyFightVo>();
    // Without data the raid counts as an attack, so wish can't be null where its uid is read
    // below.
    intoType = wish ? wish->intoType : attack;
    setText(txtRaids, intoType == attack ? raidsLeft() : "");
    show(btnRefresh, intoType == attack);
    if (intoType == attack) match();
    else showManor(wish->uid);
  }
  void renew() override {  // keeps the player found before
    if (intoType == attack) setText(txtRaids, raidsLeft());
    if (emenyUid) showManor(emenyUid);
  }
  void OnClick_Refrsh() {
    if (tooFast(lastRefresh, 2)) return tip()->ViewSys(say("Manor/notSoFast"));
    behindClouds({this, &ManorSkookumHouseReadyFight::match});
  }
  void onCreate() override {
    ViewController::onCreate();
    needs("OnClick_Fight", this, &ManorSkookumHouseReadyFight::canAttack);
  }
  void OnClick_Fight() { GoFight(emenyUid, intoType); }

 private:
  bool canAttack(bool tell) const { return (emenyUid || unmet(tell, "Manor/noneFound")) && mayFight(emenyUid, intoType, tell); }
  void match() {
    home()->GetPlayersApi({this, [this](const Json& reply) {
                             const List<ManorPlayerData> found = recordsOf<ManorPlayerData>(reply["user_homeland_convey"]);
                             // The first player found is taken; an empty answer leaves the present
                             // target as it is.
                             if (!found.empty()) showManor(found[0]->uid);
                           }});
  }
  void showManor(int uid) {
    home()->GotoPlayersApi(uid, {this, [this, uid](const Json& reply) {
                                   // Set in the reply, not at the request, so that a fight can't
                                   // start against a player whose manor hasn't arrived yet.
                                   emenyUid = uid;
                                   draw(*makeFrom<ManorPlayerData>(reply["other_user"]),
                                        *makeFrom<User_homeland_camp>(reply["other_homeland_camp"]));
                                 }});
  }
  void draw(const ManorPlayerData& lord, const User_homeland_camp& camp) {
    yard->SetHome(home()->OtherListHomeland_defense, {this, [this](int, Ref<User_homeland_defense> defence) {
                                                        if (defence) m_homeInfo->SetData(*defence);
                                                      }});
    yard->SetHero(camp);
    setName(txtName, lord.name);
    setText(txtFight, shortNumber(sumOfList(camp.formation_fight)));
    showPlayer(rawImage, lord.avatar, lord.lv);
  }
  int intoType = attack, emenyUid = 0;
  // Starts 2 seconds back, so that the limit of 2 in OnClick_Refrsh doesn't hold up a press made
  // at time 0.
  double lastRefresh = -2;
};

class ManorPlayerCell : public UIDataController<ManorPlayerData> {
 public:
  Ref<Cell> objIcon;
  Ref<Text> txtName, txtPower;

  void UpdateUI() override {
    showPlayer(objIcon, Data()->avatar, Data()->lv);
    setName(txtName, Data()->name);
    setText(txtPower, shortNumber(Data()->fight()));
  }
};

// Lists the matched players and visits the chosen one. chosen indexes dataList, so the condition
// set in OnBeforeShow, that it is 0 or more, has to hold before OnClickEnter runs.
class ManorPlayerListController : public GridDataListController<ManorPlayerCell> {
 public:
  void OnBeforeShow() override {
    needs("OnClickEnter", this, [this](bool tell) { return chosen >= 0 || unmet(tell, "Manor/noneFound"); });
    OnClickRefesh();
  }
  void OnClickRefesh() { home()->GetPlayersApi({this, &ManorPlayerListController::UpdateUIData}); }
  void OnClickEnter() {
    view->Close();
    visit(dataList[size_t(chosen)]);
  }

 private:
  void UpdateUIData(const Json& reply) {
    // A reply without the list keeps the rows and the choice as they are; otherwise the first row
    // is chosen anew.
    if (!reply.has("user_homeland_convey")) return;
    SetList(recordsOf<ManorPlayerData>(reply["user_homeland_convey"]));
    Reload();
    choose(0);
  }
};

// The popup draws the owner and the lineup from its data at once, while the friend buttons and the
// guild wait for two separate replies. The fight is the opener's: onClickFight in the data starts
// it.
class ManorTipFight : public UIViewController<ManorTipFightData> {
 public:
  Ref<Cell> head;
  Ref<Text> txtName, txtLv, txtGuild;
  Ref<ManorLineup> itemList;
  Ref<SceneObject> obj_main;
  Ref<Button> btn_SendInfo, btn_Friend, btn_Friend_remove, btn_HidePlayer, btn_SendGift;

  void UpdateUI() override {
    const ManorPlayerData& lord = *Data()->manorPlayerData;
    showPlayer(head, lord.avatar);
    setName(txtName, lord.name);
    setText(txtLv, say("Number/levelInFull", lord.lv));
    itemList->show(Data()->listUserPet);
    needs("OnClickFight", this, [this](bool tell) { return mayFight(Data()->manorPlayerData->uid, Data()->way, tell); });
    needs(btn_SendInfo, this, &ManorTipFight::isHeard);
    needs(btn_Friend, this, [this](bool tell) { return town::social::mayBefriend(uid(), tell); });
    needs(btn_HidePlayer, this, [this](bool tell) { return isHeard(tell) && town::social::mayBlock(tell); });
    // Whether to offer adding or removing a friend isn't known until the lists arrive, so this
    // part stays hidden until showStanding reveals it.
    show(obj_main, false);
    town::social::askLists({this, &ManorTipFight::showStanding});
    // Emptied before the request so that the guild of an owner shown before doesn't stand next to
    // the new name.
    setText(txtGuild, "");
    api(this, "Oplayer.OplayerData", {{"ouid", uid()}}, &ManorTipFight::showGuild);
  }
  void OnClickFight() {
    view->Close();
    if (Data()) Data()->onClickFight();
  }
  void OnClickSendInfo() {
    view->Close();
    town::social::privateChat(uid(), {}, {});
  }
  void OnClickAddFriend() {
    town::social::askFriendship(uid(), {this, [] { tip()->ViewSys(say("Friends/requestSent")); }}, {});
  }
  void OnClickDelectFriend() {
    const auto end = [this] { town::social::endFriendship(uid(), {this, &ManorTipFight::showStanding}, {}); };
    // A player on the black list gets the refusal instead of the question, and the request goes
    // out from the question's callback.
    if (isHeard(true)) tip()->ViewAnswer(say("Friends/askEnd"), {this, end});
  }
  void OnClickHidePlayer() { town::social::addBlack(uid(), {this, &ManorTipFight::showStanding}, {}); }
  void OnClickSendGift() {
    view->Close();
    town::social::sendFlowers(uid(), {}, {});
  }

 private:
  std::string uid() const { return text(Data()->manorPlayerData->uid); }
  bool isHeard(bool tell) const { return !town::social::isBlack(uid()) || unmet(tell, "Friends/isOnBlackList"); }
  void showGuild(const Json& reply) {
    const std::string guild = as<std::string>(reply["guildName"]);
    // Duty 0 is a member, 1 an elder and any other number the master. Without a guild name the
    // duty isn't used.
    const int duty = as<int>(reply["guildDuty"]);
    setName(txtGuild, guild.empty() ? say("Player/noGuild")
                                    : say("Guild/nameOf") + guild + "·" +
                                          say(duty == 0   ? "Guild/member"
                                              : duty == 1 ? "Guild/elder"
                                                          : "Guild/master"));
  }
  // Also the callback after ending a friendship or blocking, so the two buttons can swap without
  // reopening the popup. The ids are split before the comparison, because a plain text search
  // would find 12 in 123.
  void showStanding() {
    const bool isFriend = std::ranges::count(split(town::social::friendIds()), uid());
    show(obj_main, true);
    show(btn_Friend, !isFriend);
    show(btn_Friend_remove, isFriend);
  }
};

// A friend or guild member, and the player who holds their manor.
struct ManorFriendCell_VO : ManorPlayerData {
  int be_lock = 0;
  std::string be_lock_name;
};

// toHelp and leave have to be set before the data, since UpdateUI reads toHelp to choose between
// chat and visit on one side and help on the other.
class ManorFriend_Cell : public UIDataController<ManorFriendCell_VO> {
 public:
  Ref<Cell> iconCell;
  Ref<Text> txtName, txtStatus;
  Ref<Button> btnChat, btnGoTo, btnHelp;
  Callback<> leave;
  bool toHelp = false;

  void UpdateUI() override {
    showPlayer(iconCell, Data()->avatar, Data()->lv);
    setName(txtName, Data()->name);
    // Below 1 means nobody holds them. The holder's name is told where the player can help, while
    // the plain friends list says just that they're held.
    setName(txtStatus, Data()->be_lock < 1 ? say("Manor/isFree")
                       : toHelp            ? say("Manor/captiveOf", Data()->be_lock_name)
                                           : say("Manor/heldCaptive"));
    show(btnChat, !toHelp);
    show(btnGoTo, !toHelp);
    show(btnHelp, toHelp);
    needs(btnHelp, this, [this](bool tell) { return mayFight(Data()->uid, help, tell); });
  }
  void OnClickGoTo() {
    leave();
    visit(Data());
  }
  void OnClickChat() {
    leave();
    town::social::privateChat(text(Data()->uid), {}, {});
  }
  void OnClickHelpHim() {
    leave();
    // The raid for help takes two players: the captive to be freed and be_lock, who holds them.
    GoFight(Data()->uid, help, Data()->be_lock);
  }
};

// Both lists come in one reply and are filtered when a page is drawn, so switching pages needs no
// request. toHelp, set by a derived class, turns the list into one of captives.
class ManorFriends : public ViewController {
 public:
  Ref<Tabs> pages;
  Ref<TableView> list;

  void renew() override {
    api(this, "Homeland.friendsList", {}, [this](const Json& reply) {
      listFriend = recordsOf<ManorFriendCell_VO>(reply["user_homeland_friends_list"]);
      listGuild = recordsOf<ManorFriendCell_VO>(reply["user_guild_homeland_friends_list"]);
      OnClickPage(pages->chosen);
    });
  }
  void OnClickPage(int page) {
    List<ManorFriendCell_VO> rows;
    // For help, a row must have a holder other than the player: with the player's uid 7, be_lock 0
    // and 7 are left out and 9 stays.
    for (const Ref<ManorFriendCell_VO> row : page ? listGuild : listFriend)
      if (!toHelp || (row->be_lock > 0 && row->be_lock != loadedPlayer()->uid)) rows.add(row);
    const auto draw = [this](ManorFriend_Cell& cell, const Ref<ManorFriendCell_VO>& row, int) {
      cell.toHelp = toHelp;
      cell.leave = {this, [this] { view->Close(); }};
      cell.Data(row);
    };
    const Ref<Text> none = list->nothing->object().getBelow<Text>();
    // Kept once, before the first setText overwrites it; later calls would read the text put there
    // by this method.
    if (nobody.empty()) nobody = none->text;
    const bool knowsSome = page ? loadedPlayer()->gid > 0 : !town::social::friendIds().empty();
    setText(none, knowsSome ? nobody : say(page ? "Guild/inNone" : "Friends/none"));
    showList<ManorFriend_Cell>(list, rows, draw, true);
  }

 protected:
  bool toHelp = false;

 private:
  List<ManorFriendCell_VO> listFriend, listGuild;
  std::string nobody;  // the view's text for an empty list
};

// Lists only friends and guild members whom another player holds.
class PrisonFriends : public ManorFriends {
 public:
  Ref<Text> txtNum;

  void renew() override {
    // Set before the base class asks, because its reply draws the rows by toHelp.
    toHelp = true;
    setText(txtNum, say("Manor/rescuesLeft", home()->GetCanHelpNum()));
    ManorFriends::renew();
  }
};

DESCRIBE("zelq.ui.manor.ManorSkookumHouseReadyFight", ManorSkookumHouseReadyFight, ViewController, yard, rawImage, txtName, txtFight,
         txtRaids, btnRefresh, m_homeInfo, OnClick_Refrsh, OnClick_Fight);
DESCRIBE("zelq.ui.manor.ManorPlayerCell", ManorPlayerCell, void, objIcon, txtName, txtPower);
DESCRIBE("zelq.ui.manor.ManorPlayerListController", ManorPlayerListController, GridDataListController<ManorPlayerCell>, OnClickRefesh,
         OnClickEnter);
DESCRIBE("zelq.ui.manor.ManorTipFight", ManorTipFight, ViewController, txtName, head, txtLv, txtGuild, itemList, obj_main, btn_SendInfo,
         btn_Friend, btn_Friend_remove, btn_HidePlayer, btn_SendGift, OnClickSendInfo, OnClickAddFriend, OnClickDelectFriend,
         OnClickHidePlayer, OnClickSendGift, OnClickFight);
// With unlessNull, a null be_lock in the reply leaves the 0 of the struct, which reads as free.
DESCRIBE("zelq.ui.manor.ManorFriendCell_VO", ManorFriendCell_VO, ManorPlayerData, (be_lock, unlessNull<int>), be_lock_name);
DESCRIBE("zelq.ui.manor.ManorFriend_Cell", ManorFriend_Cell, void, iconCell, txtName, txtStatus, btnChat, btnGoTo, btnHelp, OnClickGoTo,
         OnClickChat, OnClickHelpHim);
DESCRIBE("zelq.ui.manor.ManorFriends", ManorFriends, ViewController, pages, list, OnClickPage);
DESCRIBE("zelq.ui.manor.PrisonFriends", PrisonFriends, ManorFriends, txtNum);

}  // namespace
}  // namespace manor
