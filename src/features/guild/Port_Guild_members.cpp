// Promoting, expelling and leaving. The rules here only spare requests that the server would refuse.
#include <algorithm>

#include "data/Base_init.h"
#include "data/player/UserPort.h"
#include "features/guild/Port_Guild.h"
#include "features/guild/popups.h"
#include "services/Language.h"
#include "ui/badges/Port_RedMessageV2.h"
#include "ui/blocks/needs.h"
#include "ui/tips/TipPort.h"
#include "ui/top/MainTopBtn.h"

// The values of Deed go to the server as they are, from 0 for handOver to 4 for impeach, so their
// order mustn't change. The row must be a member's, since guild and target are read from
// userMember.
void Port_Guild::manageGuildAPI(int type, const Member& vo, Reply then) {
  if (!vo) return;
  api(this, "Guild.manageGuild", {{"type", type}, {"gid", vo->userMember->gid}, {"fid", vo->userMember->uid}},
      [then](const Json& reply) { then(reply); });
}

// An absence of 0 or 1 passes, 2 or more is refused. The caller must have checked vo.
bool Port_Guild::mayHandOver(const Member& vo, bool tell) { return vo->userMember->LoginDay() < 2 || unmet(tell, "Guild/heirAway"); }

bool Port_Guild::mayAppoint(bool tell) const {
  const Ref<Base_guild> level = userGuild ? GetBaseGuild(userGuild->lv) : nullptr;
  const auto elders = std::ranges::count_if(GetDataAllUserMember(), [](const auto& member) { return member->duty == Duty::elder; });
  // With room for 3 elders, 2 pass and 3 are refused. While the guild or the row of its level is
  // unknown, no limit applies and the server decides.
  return !level || elders < level->elders || unmet(tell, "Guild/eldersFull");
}

void Port_Guild::OnClickDemise(const Member& vo, Reply then) {
  // Checked before the question, so that the player doesn't confirm something that is then
  // refused.
  if (!vo || !mayHandOver(vo, true)) return;
  tip()->ViewAnswer(say("Guild/askHandOver"), {this, [this, vo, then] { manageGuildAPI(handOver, vo, then); }});
}

void Port_Guild::OnClickAppoint(const Member& vo, Reply then) {
  if (vo && mayAppoint(true)) manageGuildAPI(appoint, vo, then);
}

void Port_Guild::OnClickGetOut(const Member& vo, Reply then) {
  if (!vo) return;
  // Somebody away for a day or more is expelled at once. With LoginDay at 0 the player has to
  // confirm first.
  if (vo->userMember->LoginDay() > 0) return manageGuildAPI(expel, vo, then);
  tip()->ViewAnswer(say("Guild/askExpelPresent"), {this, [this, vo, then] { manageGuildAPI(expel, vo, then); }});
}

void Port_Guild::TanHeTip(Callback<> enter) { tip()->ViewAnswer(say("Guild/askReplaceMaster"), enter); }

void Port_Guild::OnClickRecall(Callback<> then) {
  const Ref<TipDialogVo> vo = make<TipDialogVo>();
  vo->content = say("Guild/askReplaceAfter", port<Base_init>()->recallTime);
  vo->align = 0;
  vo->isAnswer = true;
  vo->onEnter = {this, [this, then] {
                   // The request carries the player's own uid, unlike ToApiTanHe, which names the
                   // member of the row.
                   api(this, "Guild.impeach", {{"fid", loadedPlayer()->uid}}, [then] {
                     then();
                     tip()->ViewSys(say("Friends/requestSent"));
                   });
                 }};
  tip()->ViewDialog(vo);
}

// --- leaving

void Port_Guild::askToLeave(const User_guild_member& mine, Callback<> yes) const {
  // The member list alone isn't enough: after DeleteMenberOther it holds the player and nobody
  // else. So a known guild must also count no more than one member before the leader is told that
  // he is the last.
  const bool isMaster = mine.duty == Duty::leader, isLast = GetDataAllUserMember().size() == 1 && (!userGuild || userGuild->num <= 1);
  tip()->ViewAnswer(say(!isMaster ? "Guild/askLeave" : isLast ? "Guild/askLeaveLast" : "Guild/askLeaveMaster"), yes);
}

void Port_Guild::OnClickExitGuild() {
  // The callback holds the record, so the gid is still at hand when the player confirms, even if
  // the member list was cleared in the meantime.
  if (const Ref<User_guild_member> mine = GetMyMember()) askToLeave(*mine, {this, [this, mine] { ToApi_ExitGuild(mine->gid); }});
}

void Port_Guild::ToApi_ExitGuild(int gid) {
  api(this, "Guild.exitGuild", {{"gid", gid}}, [this] {
    CloseGuildPanel();
    tip()->ViewSys(say("Guild/youLeft"));
  });
}

void Port_Guild::OnClickOut(const Member& vo, Callback<> then) {
  // The row must have been made with the player's own record, as both the question and the gid
  // come from MyMember.
  if (vo) askToLeave(*vo->MyMember, {this, [this, vo, then] { exitGuildAPI(vo->MyMember->gid, then); }});
}

void Port_Guild::exitGuildAPI(int gid, Callback<> then) {
  api(this, "Guild.exitGuild", {{"gid", gid}}, [this, then](const Json& reply) {
    // The pages close here if the guild was dissolved by the leaving. Otherwise the caller's
    // callback takes care of what follows.
    if (reply["deletguild"] == 1) CloseGuildPanel();
    then();
    tip()->ViewSys(say("Guild/youLeft"));
  });
}

// The data isn't read: that the message came is enough to know that the player is out.
void Port_Guild::LoadOutGuild(const Json&) {
  CloseGuildPanel();
  tip()->ViewDialog(say("Guild/youAreOut"));
}

// Leaves the guild's pages for the town, even if another page covers them: they have nothing to show any more.
void Port_Guild::CloseGuildPanel() {
  // Two pages whose names don't begin with "Guild" belong to the guild's as well.
  const auto isGuilds = [](const Ref<TopVO>& page) {
    return page->viewName.starts_with("Guild") || page->viewName == "GameGuess" || page->viewName == "Manito";
  };
  // The player is moved to the town only if one of these pages is in the stack; someone busy
  // elsewhere stays there.
  if (MainTopBtn::instance && std::ranges::any_of(MainTopBtn::listView, isGuilds)) {
    CloseUI("TipUserInfoV2");
    CloseUI("TipUserInfoEdge");
    for (const std::string_view popup : guild::popups) CloseUI(std::string(popup), true);
    MainTopBtn::instance->onClickCity();
  }
  // Done in both cases, and after the pages are closed, since pages such as the war room read the
  // guild without checking for null.
  DeleteGuild();
}

void Port_Guild::DeleteGuild() {
  isHaveApply = false;
  userGuild = nullptr;
  userGuildBoss = nullptr;
  UserMember.clear();
  if (!redV2()) return;
  // These flags came from the server and would keep their dots lit without a guild, so they are
  // removed by hand.
  for (const int flag :
       {RedNodeType::Guild_Info_Box, RedNodeType::Guild_Info_Sign, RedNodeType::Guild_Act_Enemy, RedNodeType::Guild_Info_Duty})
    redV2()->RemoveServerData(flag);
  // One update after all flags are gone, so the branch is worked out from the final state.
  updateRed("root/guild");
}
