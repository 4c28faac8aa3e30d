/*
 * Fills the rows and cards for guild members and applicants, and decides which actions the player
 * may take on them. The UpdateUI methods copy a member's record into the texts and hide buttons
 * that the viewer's duty doesn't allow. Clicks go on to guilds(), which sends the request and then
 * runs a callback so that the opener can refresh. For GuildManageBtns, SetData has to come before
 * a click, because OnClickManage passes on the member and callback stored there.
 */
#include "features/guild/hall/members.h"

#include "services/Number2String.h"

namespace guild {

DESCRIBE("zelq.ui.guild.Guild_MemberCellInfo", Guild_MemberCellInfo, void, head, txtManageName, txtPost, txtLv, txtManageStatus, txtPoint,
         btnExit, btnKick, select, OnClickUserInfo, OnClickPoint, OnClickTanHe, OnClick_Exit);
DESCRIBE("zelq.ui.guild.Guild_MemberApplicationCell", Guild_MemberApplicationCell, void, head, txtApplyName, txtApplyLv, txtApplyFight,
         OnClickYes, OnClickNo);
DESCRIBE("zelq.ui.guild.Guild_MemberCell", Guild_MemberCell, void, head, txtManageName, txtManageFight, txtManageOfferAll, active,
         OnClickFriend);
DESCRIBE("zelq.ui.guild.GuildManageBtns", GuildManageBtns, void, btns, OnClickManage);

// A player without a guild fails this check too, with the same message as for a full one.
bool hasRoom(bool tell) { return (ownGuild() && ownGuild()->num < memberCap(ownGuild()->lv)) || unmet(tell, "Guild/full"); }

// The leader can be impeached by others after a long absence, and elders have their own limit. The
// comparison is strict: with a limit of 7 days, 7 days away isn't enough but 8 is.
static bool mayImpeach(const User_guild_member& master, const User_guild_member& viewer) {
  const Ref<Base_guild_init> limits = Base_guild_init::table.first("1");
  if (master.duty != Duty::leader || viewer.duty == Duty::leader) return false;
  return master.LoginDay() > (viewer.duty == Duty::elder ? limits->time4managerImpeach : limits->time4memberImpeach);
}

void Guild_MemberCellInfo::UpdateUI() {
  const User_guild_member& member = *Data()->userMember;
  const int away = member.LoginDay();
  showHead(head, member.avatar);
  if (member.uid == ownId()) head->quality = theme::Quality::orange;
  setName(txtManageName, member.name);
  setText(txtPost, Number2String::GetData(ENumber2String::GUILD_DUTY, member.duty));
  setText(txtLv, say("Number/level", member.lv));
  setText(txtManageStatus,
          (away <= 0 ? "<color=#5BCC18>" + say("Guild/hereLately") : "<color=#FB4144>" + say("Guild/awayDays", away)) + "</color>");
  setText(txtPoint, Func::MoneyItem2Icon("devote") + shortNumber(member.weekDevote));
  // The button and the weekly devotion exclude each other, so exactly one of them is visible.
  show(btnExit, mayImpeach(member, *Data()->MyMember));
  show(txtPoint, !mayImpeach(member, *Data()->MyMember));
  // Duties are compared strictly, so members of equal rank can't expel each other.
  show(btnKick, Data()->cbUpdate && Data()->MyMember->duty > member.duty);
}

void Guild_MemberCellInfo::OnClickUserInfo() {
  if (Data()->uid != ownId()) tip()->ViewUserInfoCity(text(Data()->uid), Data());
}

// Gives the full number, which the row shows in shortened form.
void Guild_MemberCellInfo::OnClickPoint() { tip()->ViewSys(say("Guild/weeksDevotion", Data()->userMember->weekDevote)); }

void Guild_MemberCellInfo::OnClickTanHe() {
  // Data() is captured at the click, so the callback acts on that member even if the cell has been
  // given another one since.
  if (!tooFast(lastImpeached, 1)) Port_Guild::TanHeTip({guilds().get(), [master = Data()] { guilds()->ToApiTanHe(master, {}); }});
}

// Expels the member after a confirmation, although btnExit is the button for impeachment.
void Guild_MemberCellInfo::OnClick_Exit() {
  const Ref<TipDialogVo> vo = make<TipDialogVo>();
  vo->title = say("Guild/expelTitle");
  vo->content = say("Guild/askExpel");
  vo->isAnswer = true;
  vo->enterBtnName = say("Popups/confirm");
  vo->cancelBtnName = say("Popups/cancel");
  vo->onEnter = {guilds().get(), [member = Data()] {
                   guilds()->manageGuildAPI(Port_Guild::expel, member, {guilds().get(), [member] { Callback<>{member->cbUpdate}(); }});
                 }};
  tip()->ViewDialog(vo);
}

void Guild_MemberApplicationCell::UpdateUI() {
  showHead(head, Data()->avatar);
  setName(txtApplyName, Data()->name);
  setText(txtApplyLv, say("Number/level", Data()->lv));
  setText(txtApplyFight, say("Number/power") + shortNumber(Data()->fight));
}

void Guild_MemberCell::UpdateUI() {
  const User_guild_member& member = *Data()->userMember;
  showHead(head, member.avatar);
  setName(txtManageName, member.name);
  setText(txtManageFight, say("Number/power") + shortNumber(member.fight));
  setText(txtManageOfferAll, say("Guild/memberDevotion", shortNumber(member.devote), shortNumber(member.todayDevote)));
  size_t place = 0;
  // The order must match that of member.active, which is read by position: "Guess" is third and
  // takes active[2]. A shorter list counts as "0" for the rest, and the page needs five lines in
  // `active`.
  for (const char* type : {"Sign", "Science", "Guess", "Worship", "Boss"}) {
    const Ref<Base_guild_active> row = Port_Guild::GetActiveByType(type);
    active[place]->set(row->name, format("{0}/{1}", place < member.active.size() ? member.active[place] : "0", row->num));
    ++place;
  }
}

void Guild_MemberCell::OnClickFriend() {
  if (Data()->uid != ownId()) tip()->ViewUserInfoCity(text(Data()->uid));
}

void GuildManageBtns::onCreate() {
  // Passes while no member is set, so that mayHandOver isn't given an empty reference.
  needs(btns[Port_Guild::handOver], this, [this](bool tell) { return !gvo || Port_Guild::mayHandOver(gvo, tell); });
  needs(btns[Port_Guild::appoint], this, [](bool tell) { return guilds()->mayAppoint(tell); });
}

void GuildManageBtns::SetData(Ref<Guild_ManageVo> member, Callback<> done) {
  gvo = std::move(member);
  CBToApi = std::move(done);
  // Without a member the rank counts as leader, which hides the first three buttons and leaves the
  // last to a rank above leader.
  const int own = guilds()->myDuty(), theirs = gvo ? gvo->userMember->duty : Duty::leader;
  show(btns[Port_Guild::handOver], own == Duty::leader && theirs == Duty::elder);
  show(btns[Port_Guild::dismiss], own == Duty::leader && theirs == Duty::elder);
  show(btns[Port_Guild::appoint], own == Duty::leader && theirs == Duty::member);
  show(btns[Port_Guild::expel], own > theirs);
}

void GuildManageBtns::OnClickManage(int index) {
  // The position in this array is the button's index: 3 runs OnClickGetOut. An index outside 0 to
  // 3, including a negative one, makes at() throw.
  static constexpr std::array deeds{&Port_Guild::OnClickDemise, &Port_Guild::OnClickFailure, &Port_Guild::OnClickAppoint,
                                    &Port_Guild::OnClickGetOut};
  (guilds().get()->*deeds.at(size_t(index)))(gvo, {this, [this] { Callback<>{CBToApi}(); }});
}

}  // namespace guild
