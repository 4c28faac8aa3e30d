// Two cards with another player's heroes: a plain one for the maze, and one with all actions, such as chatting and blocking.
#include "data/Base_init.h"
#include "data/fights/FightPlayerVO.h"
#include "data/heroes/User_pet.h"
#include "data/player/UserPort.h"
#include "data/search.h"
#include "engine/core/log.h"
#include "features/friends/SocialInfoRole.h"
#include "features/friends/cards/card.h"
#include "features/friends/openings.h"
#include "features/friends/window/panels.h"
#include "features/guild/hall/members.h"
#include "ui/popups/heroes.h"

namespace friends {
namespace {

// Everything shown comes from the Json in the opening data. UpdatePetInfo turns it into
// listUserPets, which lookAtHeroes later hands on to PlayerInfoView. The fuller card below builds
// on this and overrides OnClickLookInfo to add guild and line-up.
class TipUserInfoLabyrinth : public UIViewController<TipUserInfoEdgeOpenVO> {
 public:
  Ref<Cell> objAvatar;
  Ref<Text> txt_name, txt_lv, txt_fight;
  Ref<SceneObject> trans_cells;

  void onDestroy() override {
    letTheTownPick();
    UIViewController::onDestroy();
  }
  void UpdateUINull() override { logError("无数据!!!!"); }
  void UpdateUI() override {
    showAvatar(objAvatar, as<int>(json()["avatar"]));
    setName(txt_name, json()["name"].text());
    setText(txt_lv, say("Number/levelInFull", json()["lv"].text()));
    setText(txt_fight, say("Number/power") + shortNumber(as<int>(json()["fight"])));
    UpdatePetInfo();
  }
  // Without troops, PlayerInfoView hides its second tab and shows just the leader.
  virtual void OnClickLookInfo() { lookAtHeroes("", {}); }

 protected:
  const Json& json() const { return Data()->jd; }
  void lookAtHeroes(std::string guildName, std::vector<Ref<User_pet>> troops) {
    const Ref<PlayerInfoViewVo> vo = make<PlayerInfoViewVo>();
    // Takes the first hero as leader, so the list must not be empty. UpdatePetInfo ties the button
    // to that condition.
    vo->uPet = listUserPets[0];
    vo->guildName = std::move(guildName);
    for (const Ref<User_pet>& hero : troops) {  // prefers the record in listUserPets, which has all bonuses
      const auto armed = hero ? firstWhere(listUserPets, [&](const User_pet& known) { return known.pid == hero->pid; }) : nullptr;
      // If the hero with this pid isn't in listUserPets, the record from the line-up is used. A
      // null place stays null, and PlayerInfoView skips it.
      vo->u_troops.push_back(armed ? armed : hero);
    }
    // PlayerInfoView builds the leader's title from userName, so the player's name is put on the
    // hero record.
    vo->uPet->userName = json()["name"].text();
    view->Close();
    OpenUI("PlayerInfoView", {container(Layer::FrontTop), vo, true});
  }

 private:
  void UpdatePetInfo() {
    FightPlayerVO side;
    side.fightLv = as<int>(json()["fightlv"]);
    // coe is set only if it was sent. Otherwise the value that FightPlayerVO starts with stays.
    if (json().has("coe")) side.coe = json()["coe"].text();
    listUserPets = GetUserPetsFromJson(json()["pets"], json(), side);
    std::vector<Ref<CommonCellData>> heroes;
    for (const Ref<User_pet> hero : listUserPets) heroes.push_back(make<CommonCellData>(hero));
    for (const Ref<CommonCell>& cell : showCells(trans_cells, heroes)) cell->onPointerClick = {this, [](Ref<CommonCell>) {}};
    needs("OnClickLookInfo", this, [this](bool tell) { return !listUserPets.empty() || unmet(tell, "Friends/keepsPrivate"); });
  }
  List<User_pet> listUserPets;
};
DESCRIBE("zelq.ui.tip.TipUserInfoLabyrinth", TipUserInfoLabyrinth, ViewController, objAvatar, txt_name, txt_lv, txt_fight, trans_cells,
         OnClickLookInfo);

class TipUserInfoEdge : public TipUserInfoLabyrinth {
 public:
  Ref<Text> txt_uid, txt_guild_name;
  Ref<Button> btn_SendInfo, btn_Friend, btn_Friend_remove, btn_HidePlayer, btn_SendGift, btn_ManorHelp, btnGuildRecall;
  Ref<guild::GuildManageBtns> objGuild;

  void onCreate() override {
    TipUserInfoLabyrinth::onCreate();
    socials()->onValueChanged.add(this, [this] {  // the other player may accept a friend request while this card is open
      // The event can come before the card has data, and showStanding reads the uid from that
      // data.
      if (Data()) showStanding();
    });
  }
  void UpdateUI() override {
    TipUserInfoLabyrinth::UpdateUI();
    setText(txt_uid, say("Player/id", uid()));
    setText(txt_guild_name, "");
    // Drops the answer for the player shown before, so that their guild, flowers and line-up can't
    // appear under the new name while the request below is under way.
    extra = {};
    needs(btn_Friend, this, [this](bool tell) { return socials()->mayBefriend(uid(), tell); });
    // A player who is already blocked passes without asking mayBlock, so unblocking doesn't depend
    // on the conditions for blocking.
    needs(btn_HidePlayer, this, [this](bool tell) { return IsBackFriens() || socials()->mayBlock(tell); });
    showStanding();
    SetGuildUI();
    // The buttons were just set from the lists held now. This sets them again once the social data
    // has been fetched, as friends or blocks may have changed.
    socials()->Get({this, &TipUserInfoEdge::showStanding});
    api(this, "Oplayer.OplayerData", {{"ouid", uid()}}, &TipUserInfoEdge::takeExtra);
  }
  void renew() override {
    if (Data()) showStanding();
  }

  void OnClickLookInfo() override {
    lookAtHeroes(guildLine(), troopsOf(extra["adventureFormation"].text(), extra["adventureFormationList"]));
  }
  void OnClickSendInfo() {
    if (!isRefused() && !uid().empty()) {
      view->Close();
      whisperTo(uid());
    }
  }
  void OnClickAddFriend() {
    socials()->MakeFriendAskFor(uid(), {tip().get(), [] { tip()->ViewSys(say("Friends/requestSent")); }});
  }
  void OnClickDelectFriend() {
    // A blocked player gets the tip from isRefused; someone who isn't a friend is passed over
    // silently. The request to end the friendship goes out only after the question has been
    // confirmed.
    if (isRefused() || !socials()->isFriend(uid())) return;
    const auto end = [this] { socials()->DelFriend(uid(), {this, [this](const std::string&) { standingChanged(); }}); };
    tip()->ViewAnswer(say("Friends/askEnd"), {this, end});
  }
  void OnClickHidePlayer() {
    const Callback<> changed{this, &TipUserInfoEdge::standingChanged};
    // The black list decides at the tap which question is asked. Both answers end in
    // standingChanged, which turns the button's label round.
    if (IsBackFriens()) tip()->ViewAnswer(say("Friends/askUnblock"), {this, [this, changed] { socials()->removeBlack(uid(), changed); }});
    else tip()->ViewAnswer(say("Friends/askBlock"), {this, [this, changed] { socials()->addBlack(uid(), changed); }});
  }
  void OnClickSendGift() {
    const Ref<SocialFriendInfo> receiver = makeFrom<SocialFriendInfo>(json());
    // The receiver is put together from two sources: flower comes from the later reply in extra,
    // the rest from the Json that the card was opened with.
    receiver->flower = as<int>(extra["flower"]);
    receiver->dressid = as<int>(Json(wornHead(json())));
    view->Close();
    SocialBLL::openFlowers(receiver);
  }
  void OnClickmanorHelp() {
    if (isRefused()) return;
    if (!takesHelp()) return tip()->ViewSys(say("Friends/noManor"));
    view->Close();
    visitManor(as<int>(json()["uid"]), json()["name"].text(), as<int>(json()["avatar"]), 1001);
  }
  void OnClickGuildRecall() {
    port<Port_Guild>()->OnClickRecall({this, [this] { view->Close(); }});
  }

 private:
  std::string uid() const { return json()["uid"].text(); }
  bool IsBackFriens() const { return socials()->CheckInBlack(uid()); }
  // If the field is absent, 1 is assumed, so such a player counts as taking help. Any other value,
  // such as 0, turns help off.
  bool takesHelp() const { return as<int>(json()["homelandbelock"], 1) == 1; }
  bool isRefused() const {
    // Asking has a side effect: the player sees a tip. So this is for taps only, while
    // showStanding uses IsBackFriens, which stays silent.
    if (IsBackFriens()) tip()->ViewSys(say("Friends/isOnBlackList"));
    return IsBackFriens();
  }

  void showStanding() {
    show(btn_Friend, !socials()->isFriend(uid()));
    show(btn_Friend_remove, socials()->isFriend(uid()));
    setGrey(btn_SendInfo, IsBackFriens());
    // Greyed for either reason: the player is blocked, or takes no help. OnClickmanorHelp checks
    // them in the same order and gives each its own tip.
    setGrey(btn_ManorHelp, IsBackFriens() || !takesHelp());
    setText(btn_HidePlayer->label, IsBackFriens() ? say("Friends/unblock") : say("Friends/block"));
  }
  void standingChanged() {
    showStanding();
    // Instance can be null, and then there is no list of friends to refresh.
    if (Social_MyFriends::Instance) Social_MyFriends::Instance->StartLs();
  }

  void SetGuildUI() {
    const Ref<Guild_ManageVo> vo = Data()->guildVo.as<Guild_ManageVo>();
    // Needs both member records, and leaves out the player's own card, so that nobody gets buttons
    // to manage themselves.
    const bool isFellow = vo && vo->userMember && vo->MyMember && vo->userMember->uid != loadedPlayer()->uid;
    show(objGuild, isFellow);
    if (isFellow) objGuild->SetData(vo, {this, [this] { view->Close(); }});
    // isFellow stands first because it guarantees that vo and both members exist. The button is
    // for a leader who has been away, seen by someone who isn't leader: with a recallTime of 7, it
    // appears at LoginDay 7 but not at 6.
    show(btnGuildRecall, isFellow && vo->MyMember->duty != Duty::leader && vo->userMember->duty == Duty::leader &&
                             vo->userMember->LoginDay() >= port<Base_init>()->recallTime);
  }
  void takeExtra(const Json& reply) {
    // Has to be stored first, since guildLine reads the name and the duty from extra.
    extra = reply;
    setName(txt_guild_name, guildLine());
  }
  std::string guildLine() const {
    const std::string name = extra["guildName"].text();
    const int duty = as<int>(extra["guildDuty"]);
    if (name.empty()) return say("Player/noGuild");
    // Any duty other than member or elder is shown as master.
    return say("Guild/nameOf") + name + " · " +
           (duty == Duty::member  ? say("Guild/member")
            : duty == Duty::elder ? say("Guild/elder")
                                  : say("Guild/master"));
  }
  Json extra;  // the other player's guild, flowers and line-up
};
DESCRIBE("zelq.ui.tip.TipUserInfoEdge", TipUserInfoEdge, TipUserInfoLabyrinth, txt_uid, txt_guild_name, btn_SendInfo, btn_Friend,
         btn_Friend_remove, btn_HidePlayer, btn_SendGift, btn_ManorHelp, btnGuildRecall, objGuild, OnClickSendInfo, OnClickAddFriend,
         OnClickDelectFriend, OnClickHidePlayer, OnClickSendGift, OnClickmanorHelp, OnClickGuildRecall);

}  // namespace
}  // namespace friends
