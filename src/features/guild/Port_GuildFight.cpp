/*
 * Keeps the state of the guild war as the server reports it: the period, the ranking and the
 * records of guilds in cities. The current bout comes from the period, marks the city records as
 * they are loaded and later decides which of them getUserCity returns. The ranking is likewise
 * measured against the period before it counts as current.
 */
#include "features/guild/Port_GuildFight.h"

#include "data/player/UserPort.h"
#include "framework/PortLine.h"
#include "services/Language.h"
#include "ui/tips/TipPort.h"

DESCRIBE("zelq.ui.port.guildfight.Port_GuildFight", Port_GuildFight, void, LoadGuildPeriod, LoadGuildRankList, LoadGuildCityList,
         LoadRadioData, InviteGuildFight);
PORT(Port_GuildFight, {139, "user_guild_fight_period", "LoadGuildPeriod"}, {140, "user_guild_fight_ranking", "LoadGuildRankList"},
     {141, "user_guild_fight_city", "LoadGuildCityList"});

void Port_GuildFight::LoadGuildPeriod(const Json& json) {
  if (!guildPeriod) guildPeriod = make<User_guild_fight_period>();
  fill(*guildPeriod, json);
  onValueChangedPeriod();
}

void Port_GuildFight::LoadGuildRankList(const Json& json) {
  // A null reply leaves the ranking as it was.
  if (!json.isNull()) listRankCurrs.merge(json);
}

void Port_GuildFight::LoadGuildCityList(const Json& json) {
  // A single city comes as an object, several come as a list.
  if (json.isObject()) return AddGuildCityList(json);
  for (const Json& city : json.items()) AddGuildCityList(city);
}

void Port_GuildFight::AddGuildCityList(const Json& json) {
  Ref<User_guild_fight_city> entry;
  // Guild and city together identify a record, so neither gid nor city alone could serve as its
  // key. A known record is filled again in place.
  for (const Ref<User_guild_fight_city> known : listCity)
    if (known->gid == as<int>(json["gid"]) && known->city == as<int>(json["city"])) entry = known;
  if (!entry) listCity.add(entry = make<User_guild_fight_city>());
  fill(*entry, json);
  // Marked with the bout at the time of loading, 0 without a period. Once the bout moves on,
  // getUserCity passes over the record until it is loaded again.
  entry->bout = bout();
}

void Port_GuildFight::InviteGuildFight(const Json& data) {
  dictGuildFight = data;
  tipGuildFight();
}

Ref<User_guild_fight_ranking> Port_GuildFight::getMyGuildRank() const {
  const Ref<User_guild_fight_ranking> ours = listRankCurrs.find(loadedPlayer()->gid);
  // A rank from an earlier period is treated as no rank.
  return guildPeriod && ours && ours->period == guildPeriod->id ? ours : nullptr;
}

List<User_guild_fight_city> Port_GuildFight::getUserCity(int cityID) const {
  List<User_guild_fight_city> found;
  for (const Ref<User_guild_fight_city> entry : listCity)
    if (entry->city == cityID && entry->bout == bout()) found.add(entry);
  return found;
}

bool Port_GuildFight::IsCandToGuildFight(bool isTip) {
  // isTip decides whether the player is told, not what the answer is.
  if (!loadedPlayer()->gid && isTip) tip()->ViewSys(say("Guild/inNone"));
  return loadedPlayer()->gid != 0;
}

void Port_GuildFight::tipGuildFight(Callback<> then) {
  if (dictGuildFight.isNull()) return;
  if (mainThere()) {
    if (IsCandToGuildFight(false)) return;
    dictGuildFight = {};
  }
  then();
}
