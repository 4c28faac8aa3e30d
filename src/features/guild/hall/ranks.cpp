// The rankings of the realm's guilds.
#include "engine/core/sorting.h"
#include "features/guild/guildScreens.h"

namespace guild {
namespace {

// Guilds by level and devotion.
class GuildRank : public UIViewController<> {
 public:
  Ref<Standings> ranks;

  void renew() override { guilds()->ToApiGetGuilRank({}, {this, &GuildRank::ServerCb}); }
  void ServerCb(const Json& reply) {
    std::vector<Standing> rows;
    // The rank is the position in the reply, so the server's order matters: the first row finds
    // `rows` empty and gets 1.
    for (const Json& row : reply["ranks"].items())
      rows.push_back(
          {.rank = int(rows.size()) + 1,
           .name = row["name"].text(),
           .detail = say("Ranking/lv") + row["lv"].text() + "   " + say("Guild/members") + row["num"].text() + "/" + row["max"].text(),
           .picture = emblemOf(as<int>(row["iconid"])),
           .score = say("Guild/devotion", shortNumber(as<double>(row["devote"]))),
           .own = row["id"] == loadedPlayer()->gid});
    ranks->show(rows);
  }
};
DESCRIBE("zelq.ui.guild.GuildRank", GuildRank, ViewController, ranks);

// Guilds by their members' power, or by level.
class GuildRankLvFight : public UIViewController<> {
 public:
  Ref<TabController> tabController;
  Ref<Standings> ranks;

  // Asks again for the tab that was last chosen, which is 0 on the first showing.
  void renew() override { OnClickSelectTab(type); }
  // Remembers the tab for renew and requests its ranking. The reply is formatted with the captured
  // `tab`, not with `type`, which another click may have changed in the meantime.
  void OnClickSelectTab(int tab) {
    type = tab;
    api(this, "Guild.getRankList", {{"type", tab}}, [this, tab](const Json& reply) {
      std::vector<Standing> rows;
      for (const Json& row : reply["ranklist"].items()) rows.push_back(standingOf(row, tab));
      // Here the rank comes with the row, so the rows are put in order by it instead of relying on
      // the order of the reply.
      sortBy(rows, [](const Standing& a, const Standing& b) { return a.rank < b.rank; });
      // The player's own guild comes separately in the reply and is passed beside the list, not
      // added to it.
      ranks->show(rows, standingOf(reply["myrank"], tab));
    });
  }

 private:
  // Serves both the list and the player's own line, so they look the same. Tab 0 scores by total
  // power, any other tab by level. The member limit is worked out from the level, as the row isn't
  // asked for one.
  static Standing standingOf(const Json& row, int tab) {
    const int lv = as<int>(row["lv"]);
    return {.rank = as<int>(row["rank"]),
            .name = row["name"].text(),
            .detail = say("Guild/membersOf", format(": {0}/{1}", row["num"].text(), memberCap(lv))),
            .picture = emblemOf(as<int>(row["iconid"])),
            .score = tab == 0 ? say("Guild/power", shortNumber(as<double>(row["totalfight"]))) : say("Number/levelInFull", lv),
            .own = row["id"] == loadedPlayer()->gid};
  }
  int type = 0;
};
DESCRIBE("zelq.ui.guild.GuildRankLvFight", GuildRankLvFight, ViewController, tabController, ranks, OnClickSelectTab);

}  // namespace
}  // namespace guild
