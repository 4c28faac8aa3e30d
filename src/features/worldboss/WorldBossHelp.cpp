// Help against the boss of the day: friends to ask, invitations from others, and the helpers so far.
#include "data/OpenFunc.h"
#include "data/heroes/HeroTables.h"
#include "data/heroes/Port_Formation.h"
#include "data/player/UserPort.h"
#include "data/player/honours.h"
#include "features/friends/SocialBLL.h"
#include "features/town/popups/TipMenu.h"
#include "features/worldboss/Port_WorldBoss.h"
#include "net/api.h"
#include "services/Language.h"
#include "ui/blocks/needs.h"
#include "ui/screens.h"
#include "ui/views/renewal.h"

using namespace worldboss;

namespace {

// All three list cells and the window close through here, so the window's name is written only
// once for closing.
void closeHelp() { CloseUI("WorldBossHelp", true); }

// Another player in one of the three lists.
class WorldBossHelperCell : public Component {
 public:
  // The icon may be hidden: showHead() turns it off when the hero id has no entry in the hero
  // table.
  Ref<CommonCell> icon;
  Ref<Text> txt_name, txtLv, txt_fight, txtLeave;

  void OnClickPrivateChat() {
    town::social::privateChat(text(partner), {}, {this, [] { closeHelp(); }});
  }

 protected:
  // A template because friends, invitations and log entries are separate record types that share
  // the fields uid, name, lv and fight. Hero id and dress are passed in beside the record, since a
  // friend keeps the hero in iconId and the other two in roleId.
  template <class Person> void showPerson(const Person& who, int heroId, const std::string& dress = {}) {
    setName(txt_name, who.name);
    setText(txtLv, say("Number/lv") + text(who.lv));
    setText(txt_fight, say("Number/power") + shortNumber(who.fight));
    showHead(who.uid, heroId, dress);
  }
  // Every status other than 0 counts as online. The log cell doesn't call this, as it shows time
  // and damage instead.
  void showPresence(int status) {
    setText(txtLeave, status != 0 ? "<color=green>" + say("Friends/online") + "</color>" : say("WorldBoss/away"));
  }
  // Stays 0 until Data() has run. The tap handlers read it, so each Data() has to set it again for
  // its own record.
  int partner = 0;  // the other player's id

 private:
  void showHead(int uid, int heroId, const std::string& dress);
};

class WorldBossMyFriendsCell : public WorldBossHelperCell {
 public:
  Ref<Image> imgTitle;
  Ref<Text> txtHelped;
  void Data(const Ref<SocialFriendInfo>& who);
  void OnClickInvite();
};

class WorldBossInviteCell : public WorldBossHelperCell {
 public:
  void Data(const Ref<User_worldboss_invite>& invitation);
  void OnClickGoto();
};

class WorldBossHelpRecordCell : public WorldBossHelperCell {
 public:
  Ref<Text> txtTime, txthurt;
  void Data(const Ref<User_worldboss>& fight);
  void OnClickSendFlower() { socials()->SendFlowerPerson(text(partner)); }
};

// The window itself remembers only the chosen tab. Friends come from socials(), invitations and
// log from bosses(), and each change ends in showTab(), which redraws the chosen list from there.
class WorldBossHelp : public ViewController {
 public:
  // Counts from 1, while the TabController counts from 0; showTab() converts.
  enum Tab { friendsTab = 1, invitationsTab, logTab };
  Ref<TabController> tabs;
  Ref<TableView> worldBossMyFriends, worldBossInvite, worldBossHelpRecord;
  Ref<Text> txtNum;
  Ref<Button> btnGuild, btnAll, btnClear;

  void onCreate() override;
  void OnBeforeShow() override;
  // The reply redraws the current tab, so a renewal doesn't throw the player back to the friends.
  void renew() override { api(this, "WorldBoss.init", {}, &WorldBossHelp::showTab); }
  void OnClickTab(int tab);
  void OnClickGuildInvite();
  void OnClickInviteAll();
  void OnClickClear();
  void OnClickClose() { closeHelp(); }

 private:
  void showTab();
  int selectTab = friendsTab;
};

// The limit is the same for helping as for inviting.
int helpsLeft() {
  // With a limit of 5 and invite2 at 2, 3 helps are left. Until today's boss is known the answer
  // is 0, which also keeps baseWorldbossToday from being read too early.
  const Ref<Port_WorldBoss> state = bosses();
  return state->knowsToday() ? state->baseWorldbossToday->invite - state->userWorldBossRank->invite2 : 0;
}

// unmet() is reached only when no invitation is left; tell is handed on to it, so one check serves
// both for testing and for explaining.
bool mayInvite(bool tell) { return bosses()->invitationsLeft() > 0 || unmet(tell, "WorldBoss/noInvitations"); }
bool isAsked(int friendId) { return hasId(bosses()->userWorldBossRank->asked, text(friendId)); }
// Taken from the table entry that opens this feature, so changing that entry also changes which
// friends can be asked.
int helpingLevel() { return OpenFunc::OpenDB(BtnFuncCellType::l历练世界首领)->lv; }
// One friend who has the level and hasn't been asked yet is enough. An empty friend list gives
// false.
bool hasFriendsToAsk() {
  return std::ranges::any_of(socials()->Friends,
                             [](const Ref<SocialFriendInfo>& who) { return who->lv >= helpingLevel() && !isAsked(who->uid); });
}

// The port is named as the owner of the request, not the cell or window that was tapped. The
// message waits for the reply, so it doesn't appear at the tap itself.
void invite(const char* request, const Json& parameters, TextId sentText) {
  api(bosses().get(), request, parameters, [sentText] { tip()->ViewSys(say(sentText)); });
}

}  // namespace

DESCRIBE("WorldBossHelperCell", WorldBossHelperCell, void, icon, txt_name, txtLv, txt_fight, txtLeave, OnClickPrivateChat);
DESCRIBE("zelq.ui.worldboss.WorldBossMyFriendsCell", WorldBossMyFriendsCell, WorldBossHelperCell, imgTitle, txtHelped, OnClickInvite);
DESCRIBE("zelq.ui.worldboss.WorldBossInviteCell", WorldBossInviteCell, WorldBossHelperCell, OnClickGoto);
DESCRIBE("zelq.ui.worldboss.WorldBossHelpRecordCell", WorldBossHelpRecordCell, WorldBossHelperCell, txtTime, txthurt, OnClickSendFlower);
DESCRIBE("zelq.ui.worldboss.WorldBossHelp", WorldBossHelp, ViewController, tabs, txtNum, worldBossMyFriends, worldBossInvite,
         worldBossHelpRecord, btnGuild, btnAll, btnClear, OnClickTab, OnClickGuildInvite, OnClickInviteAll, OnClickClear, OnClickClose);

// --- the cells

void WorldBossHelperCell::showHead(int uid, int heroId, const std::string& dress) {
  const Ref<Base_pet> hero = HeroTables::GetBasePetByID(heroId);
  // Hidden as well as skipped, or a cell used before could keep the face of an earlier player.
  show(icon, bool(hero));
  if (!hero) return;
  const auto face = make<CommonCellData>(hero);
  // The face is built from the hero's table entry, not from the player's own hero, so it has no
  // level or stars of that player to show.
  face->hideLv = face->isHideStar = true;
  if (!dress.empty()) face->urlPic = dress;
  icon->Data(face);
  icon->onPointerClick = {this, [uid] { tip()->ViewUserInfoCity(text(uid), {}, true); }};
}

void WorldBossMyFriendsCell::Data(const Ref<SocialFriendInfo>& who) {
  const Ref<Base_title> title = Base_title::table.find(who->tid);
  partner = who->uid;
  // The reasons are tried in order: no invitations left, friend below the level, friend already
  // asked. Only the first that applies is told. The friend's level is copied now, while partner is
  // read when the check runs.
  needs("OnClickInvite", this, [this, lv = who->lv](bool tell) {
    if (!mayInvite(tell)) return false;
    if (lv < helpingLevel()) return unmet(tell, say("WorldBoss/tooYoung", helpingLevel()));
    return !isAsked(partner) || unmet(tell, "WorldBoss/asked");
  });
  // A dressid of 0 means no dress; the empty text then leaves the hero's own picture in place.
  showPerson(*who, who->iconId, who->dressid != 0 ? text(who->dressid) : "");
  showPresence(who->status);
  setText(txtHelped, hasId(bosses()->userWorldBossRank->fid, text(who->uid)) ? say("WorldBoss/hasHelped") : "");
  setPicture(imgTitle, title ? "icon/title/" + title->urlPic : "");
}

void WorldBossMyFriendsCell::OnClickInvite() { invite("WorldBoss.invite", {{"fid", text(partner)}}, "WorldBoss/invited"); }

void WorldBossInviteCell::Data(const Ref<User_worldboss_invite>& invitation) {
  partner = invitation->uid;
  // The inner brackets matter: without them, && would bind first and a player with helps left
  // would skip the check of the crew.
  needs("OnClickGoto", this, [](bool tell) { return (helpsLeft() > 0 || unmet(tell, "WorldBoss/noHelps")) && hasCrew(tell); });
  showPerson(*invitation, invitation->roleId);
  showPresence(invitation->status);
}

void WorldBossInviteCell::OnClickGoto() {
  // The inviter is copied at the tap, because the cell may show another invitation by the time the
  // reply starts the fight.
  api(bosses().get(), "WorldBoss.accept", {{"fid", partner}}, [inviter = partner] { bosses()->fightToday(inviter); });
}

void WorldBossHelpRecordCell::Data(const Ref<User_worldboss>& fight) {
  partner = fight->fid;
  showPerson(*fight, fight->roleId);
  setText(txtTime, Func::dateFormat("about", fight->datetime));
  setText(txthurt, shortNumber(fight->hurt));
}

// --- the window

void WorldBossHelp::onCreate() {
  ViewController::onCreate();
  renewAt(*this, "WorldBossHelp");
  needs(btnAll, this, [](bool tell) { return mayInvite(tell) && (hasFriendsToAsk() || unmet(tell, "WorldBoss/nobody")); });
  // The guild is checked first, so a player without one hears that reason even when no invitations
  // are left either.
  needs(btnGuild, this, [](bool tell) {
    if (!loadedPlayer()->gid) return unmet(tell, "WorldBoss/noGuild");
    return mayInvite(tell) && (bosses()->userWorldBossRank->mates > 0 || unmet(tell, "WorldBoss/nobody"));
  });
}

void WorldBossHelp::OnBeforeShow() {
  // Each opening begins with the friends, whatever tab was chosen last time.
  selectTab = friendsTab;
  showTab();
  // The tab is drawn at once from what is known and again when the friends arrive. They are
  // requested only while the list is empty.
  if (socials()->Friends.empty()) socials()->Get({this, &WorldBossHelp::showTab});
}

void WorldBossHelp::OnClickTab(int tab) {
  selectTab = tab;
  showTab();
}

void WorldBossHelp::showTab() {
  const Ref<Port_WorldBoss> state = bosses();
  // Below, today's limits are read, so nothing is drawn before they are known; the reply to
  // renew() calls this again.
  if (!state->knowsToday()) return;
  tabs->OnSwitchTab(selectTab - 1);
  show(btnGuild, selectTab == friendsTab);
  show(btnAll, selectTab == friendsTab);
  show(btnClear, selectTab != friendsTab);
  // On the friends tab this tests the invitations too, but there the button is hidden.
  allow(btnClear, !(selectTab == logTab ? state->queueNotSortLog.empty() : state->queueNotSortInviteLog.empty()));
  if (selectTab == friendsTab) {
    showList<WorldBossMyFriendsCell>(worldBossMyFriends, SocialBLL::GetMyFriendSort(socials()->Friends));
    setText(txtNum, say("Friends/count", format("{0}/{1}", socials()->Friends.size(), socials()->DEFAULT_NUMBEROF_FRIENDS())));
  } else if (selectTab == invitationsTab) {
    showList<WorldBossInviteCell>(worldBossInvite, state->queueNotSortInviteLog);
    setText(txtNum, say("WorldBoss/helpsLeft", format("{0}/{1}", helpsLeft(), state->baseWorldbossToday->invite)));
  } else {
    showList<WorldBossHelpRecordCell>(worldBossHelpRecord, state->queueNotSortLog);
    setText(txtNum, "");
  }
}

void WorldBossHelp::OnClickGuildInvite() { invite("WorldBoss.invite_once", {{"type", 0}}, "WorldBoss/guildInvited"); }

// The same request as for the guild; type 0 asks the guild, type 1 the friends.
void WorldBossHelp::OnClickInviteAll() { invite("WorldBoss.invite_once", {{"type", 1}}, "WorldBoss/invited"); }

void WorldBossHelp::OnClickClear() {
  // Fixed at the tap: the player may change tabs before the reply, and the list to empty must be
  // the one the server was asked to clear.
  const bool isLog = selectTab == logTab;
  api(this, isLog ? "WorldBoss.clear_worldboss" : "WorldBoss.clear_invite", {}, [this, isLog] {
    // The reply isn't read, so the local list is emptied by hand. showTab() then draws the tab
    // chosen at that moment.
    isLog ? bosses()->queueNotSortLog.clear() : bosses()->queueNotSortInviteLog.clear();
    showTab();
  });
}
