// The war of guilds: its period, the ranking, and each guild's state in the cities.
#pragma once
#include "data/guild/war.h"
#include "framework/port.h"

class Port_GuildFight : public Port {
 public:
  Event<> onValueChangedRadio, onValueChangedPeriod;
  Ref<User_guild_fight_period> guildPeriod;
  Json dictGuildFight;  // a pending invitation
  Records<User_guild_fight_ranking, &User_guild_fight_ranking::gid> listRankCurrs;
  List<User_guild_fight_city> listCity;

  void LoadGuildPeriod(const Json& json);
  void LoadGuildRankList(const Json& json);
  void LoadGuildCityList(const Json& json);
  void LoadRadioData(const Json&) { onValueChangedRadio(); }
  void InviteGuildFight(const Json& data);

  Ref<User_guild_fight_ranking> getMyGuildRank() const;
  List<User_guild_fight_city> getUserCity(int cityID) const;  // the guilds' records for this city in the current bout
  static bool IsCandToGuildFight(bool isTip);
  void tipGuildFight(Callback<> then = {});

 private:
  void AddGuildCityList(const Json& json);
  int bout() const { return guildPeriod ? guildPeriod->bout : 0; }
};
