/*
 * Holds the client's copy of the guild's data and answers questions about it. The Load methods
 * listed under PORT take the server's replies, merge them into the records or replace whole lists,
 * and some then raise an event for the views. The queries further down read this copy together
 * with the loaded player. Many of them start from GetMyMember, so their answers depend on the
 * player's own member record being there.
 */
#include "features/guild/Port_Guild.h"

#include "data/OpenFunc.h"
#include "data/columns.h"
#include "data/player/UserPort.h"
#include "engine/core/answer.h"
#include "features/bag/boxes/opening.h"
#include "framework/PortLine.h"
#include "platform/KestruneSDK.h"
#include "services/Singleton.h"
#include "ui/func/Func.h"

DESCRIBE("zelq.ui.port.guild.Port_Guild", Port_Guild, void, LoadUserGuild, LoadUserMember, LoadGuildList, LoadUserApply, LoadUserGuildLog,
         LoadGuildStatue, LoadUserGuildBoss, LoadUserGuildBossList, LoadOutGuild, SetHaveMemberApply);
PORT(Port_Guild, {131, "user_guild", "LoadUserGuild", "", "guild"}, {134, "user_guild_member", "LoadUserMember"},
     {135, "guildlist", "LoadGuildList"}, {136, "user_guild_apply", "LoadUserApply"}, {137, "user_guild_log", "LoadUserGuildLog"},
     {138, "guild_statue", "LoadGuildStatue"}, {148, "uboss", "LoadUserGuildBoss", "", "guild"},
     {149, "guildbosslist", "LoadUserGuildBossList", "", "guild"})
    .released();
DESCRIBE("Guild_ManageVo", Guild_ManageVo, void, name, lv, fight, avatar);
DESCRIBE("GuildBossPrizeData", GuildBossPrizeData, void, id, fid, count, cost, award, info);
DESCRIBE("GuildStatueData", GuildStatueData, void, cast_time_text, show_time_text, quality, next_quality, cast_time_end, show_time_end,
         awards, cast_num, isfull);
DESCRIBE("GuildStatuePartData", GuildStatuePartData, void, name, pic, forge_awards, type, cur, max, box_get, part_quality, iscast);
DESCRIBE("GuildStatueBoxData", GuildStatueBoxData, void, awards, name, uid, isopen);

// The answers are worked out at the moment of asking, so they follow userGuild and userGuildBoss
// when these are replaced or dropped. Without the port they are null.
static const Answer tellsOfGuild[]{
    {ownGuild, [] { return guilds() ? guilds()->userGuild : nullptr; }},
    {ownGuildBoss, [] { return guilds() ? guilds()->userGuildBoss : nullptr; }},
    {playerGuild,
     [] {
       // A guild from ownGuild() means that the port exists, so guilds() needs no check of its own
       // here.
       return ownGuild() ? PlayerGuild{ownGuild()->id, guilds()->myDuty(), ownGuild()->name} : PlayerGuild();
     }},
};

// A member's row. It keeps the player's own record too, since leaving the guild from such a row
// reads the gid from MyMember.
Guild_ManageVo::Guild_ManageVo(const Ref<User_guild_member>& member, Ref<User_guild_member> mine, Callback<> cbUpdate)
    : name(member->name),
      lv(member->lv),
      fight(member->fight),
      uid(member->uid),
      donate_sum(member->donate_sum),
      avatar(member->avatar),
      userMember(member),
      MyMember(std::move(mine)),
      cbUpdate(std::move(cbUpdate)) {}

// An applicant's row. The application gives uid and time, the applicant's own data the rest.
// userMember and MyMember stay null, so the deeds for members, which read through them, don't
// apply to this row.
Guild_ManageVo::Guild_ManageVo(const Json& applicant, const Ref<User_guild_apply>& application)
    : name(applicant["name"].text()),
      lv(as<int>(applicant["lv"])),
      fight(as<int>(applicant["fight"])),
      uid(application->uid),
      time(application->time),
      avatar(as<int>(applicant["avatar"])),
      userApply(application) {}

// --- reply keys

template <class T> static void mergeInto(Ref<T>& record, const Json& json) {
  // The record is made once and then filled in place, so whoever holds the Ref sees later values
  // as well.
  if (!record) record = make<T>();
  fill(*record, json);
}

template <class T> static void readWhole(List<T>& list, const Json& json) {
  // The reply must bring the full list: what it doesn't name is gone afterwards.
  list.clear();
  for (const Json& each : json.items()) {
    const Ref<T> record = make<T>();
    fill(*record, each);
    list.add(record);
  }
}

void Port_Guild::LoadUserGuild(const Json& json) {
  // Without this check a null reply would create an empty guild, and tests of userGuild would
  // pass.
  if (json.isNull()) return;
  mergeInto(userGuild, json);
  onChangedUserGuild();
}

void Port_Guild::LoadUserMember(const Json& json) {
  // A reply may be an array of members or a single one, which is wrapped so that both take the
  // same path.
  for (const Json& member : json.isArray() ? json.items() : std::vector{json}) {
    UserMember.merge(member);
    onValueChangedMember(nullptr);
  }
  onValueChangedMemberAll();
}

void Port_Guild::LoadUserGuildLog(const Json& json) { readWhole(UserGuildLog, json); }
void Port_Guild::LoadUserGuildBoss(const Json& json) { mergeInto(userGuildBoss, json); }
void Port_Guild::LoadUserGuildBossList(const Json& json) { readWhole(userGuildBossList, json); }
void Port_Guild::LoadGuildBossPrize(const Json& json) { mergeInto(guildBossPrizeData, json); }

void Port_Guild::LoadGuildStatue(const Json& json) {
  mergeInto(guildStatueData, json);
  // Boxes and parts are optional. A reply without one of these keys keeps the list from before.
  if (json.has("boxlist")) readWhole(listStatueBox, json["boxlist"]);
  if (!json.has("partlist")) return;
  listStatuePart.replace(json["partlist"]);
  // Sorted before the event, so that listeners find the parts in order of type.
  listStatuePart.sort([](const GuildStatuePartData& a, const GuildStatuePartData& b) { return a.type < b.type; });
  onChangedPart();
}

// --- rows and awards

Ref<Base_guild> Port_Guild::GetBaseGuild(int lv) {
  return Base_guild::table.first([&](const Base_guild& row) { return row.lv == lv; });
}

Ref<Base_guild_active> Port_Guild::GetActiveByType(std::string_view type) {
  return Base_guild_active::table.first([&](const Base_guild_active& row) { return row.type == type; });
}

std::string Port_Guild::GetGuildIcon(int iconid) {
  // Id 0 stands for no icon and skips the table; an unknown id gives an empty string too.
  const Ref<Base_guildIcon> row = iconid ? Base_guildIcon::table.find(iconid) : nullptr;
  return row ? row->urlPic : "";
}

std::string Port_Guild::GetShowAward(std::string_view award) {
  return award.empty() ? "" : Func::MoneyItemToIcon(award, 0, "", false, " ");
}

std::string Port_Guild::GetGuildExp(std::string_view award) {
  for (const std::string& entry : split(award))
    if (kindOfEntry(entry) == "devote") return pieceOf(entry, 1, ':');
  // Piece 1 of "devote:50", counted from 0, is "50". The first such entry counts, and an award
  // without one gives an empty string.
  return {};
}

void Port_Guild::GuildStatueStoneTip() { bag::ItemBuySelf(GuildStatueData::stone, 1); }

// --- the player's membership

Port_Guild::Standing Port_Guild::IsOutGuild() {
  constexpr int guildFunction = 241, day = 86400;
  // The lock comes first, so even a member gets "locked" while the function is closed.
  if (!OpenFunc::IsOpen(BtnFuncCellType(guildFunction))) return locked;
  if (loadedPlayer()->gid) return inGuild;
  // With exitTime 1000, the player counts as justLeft up to 87400 and as inNone from 87401.
  return Singleton::curServerTime() - loadedPlayer()->exitTime <= day ? justLeft : inNone;
}

Ref<User_guild_member> Port_Guild::GetMyMember() const { return loadedPlayer() ? UserMember.find(loadedPlayer()->uid) : nullptr; }

std::vector<Ref<User_guild_member>> Port_Guild::GetDataAllUserMember() const {
  // With the player's own record known, fellows are those with the same gid. Without it, everybody
  // who has a guild at all is taken.
  const Ref<User_guild_member> mine = GetMyMember();
  std::vector<Ref<User_guild_member>> all;
  for (const Ref<User_guild_member> member : UserMember)
    if (mine ? member->gid == mine->gid : member->gid != 0) all.push_back(member);
  return all;
}

void Port_Guild::DeleteMenberOther() {
  // Held here before the clearing, so that the player's own record outlives it and can be put
  // back.
  const Ref<User_guild_member> mine = GetMyMember();
  UserMember.clear();
  if (mine) UserMember.add(mine);
}

Ref<User_guild_apply> Port_Guild::GetMyApplyBuyGID(int gid) const { return GetApplyBuyGIDAndUID(gid, loadedPlayer()->uid); }

Ref<User_guild_apply> Port_Guild::GetApplyBuyGIDAndUID(int gid, int uid) const {
  // The records are keyed by gid, so there is at most one application per guild. The uid merely
  // confirms whose it is.
  const Ref<User_guild_apply> application = UserApply.find(gid);
  return application && application->uid == uid ? application : nullptr;
}

bool Port_Guild::IsCanGetGuildSignBox() const {
  const Ref<User_guild_member> mine = GetMyMember();
  const Ref<Base_guild_sign> row = Base_guild_sign::table.first("1");
  if (!mine || !userGuild || !row) return false;
  int box = 0;
  // signNum of the row lists the signatures needed per box, and signAward holds a mark per box in
  // the same order, "0" for one not taken. With needs of 5, 10, 20, marks 1, 0, 0 and 12
  // signatures, box 0 is taken and box 1 gives true. The index is raised inside the first test, so
  // it keeps step with the needs.
  for (const int needed : listOf<int>(row->signNum))
    if (pieceOf(mine->signAward, box++) == "0" && userGuild->signNum >= needed) return true;
  return false;
}

bool Port_Guild::IsChectSignComplete() const {
  if (!GetMyMember()) return false;
  // Calendar days are compared, not spans of 24 hours: a signature at 23:50 no longer counts at
  // 00:10.
  const DateTime last = Func::GetTime(GetMyMember()->signTime), now = Func::GetTime(Singleton::curServerTime());
  return last.year == now.year && last.month == now.month && last.day == now.day;
}

bool Port_Guild::IsCanGetBox() const {
  // One box per player: a box that carries the player's uid ends the right to another. The boxes
  // keep uid as text, hence the conversion. An empty list gives true.
  for (const Ref<GuildStatueBoxData> box : listStatueBox)
    if (box->uid == text(loadedPlayer()->uid)) return false;
  return true;
}
