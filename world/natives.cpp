// What rules can't express about accounts, line-ups and replies.
#include <algorithm>

#include "world/accounts.h"

namespace world {

// Lists the account's players, with zone, role and level.
static Json listPlayers(Turn& turn, const Json&) {
  Json all = Json::list();
  for (const auto& [zone, uid] : turn.account["zones"].members()) {
    const Json user = turn.realm.touch(as<int>(uid)).all["user"];
    if (user.size()) all.add({{"zoneid", as<int>(Json(zone))}, {"career", user["roleId"]}, {"lv", user["lv"]}});
  }
  return all;
}

// Returns the account's player in this zone, and creates one if there is none.
static Json enterZone(Turn& turn, const Json&) {
  const std::string zone = turn.ask["zoneid"].text();
  Json zones = turn.account["zones"];
  const bool isNew = !zones.has(zone);
  if (isNew) {
    const int uid = turn.realm.nextId();
    zones.set(zone, uid);
    turn.realm.touch(uid).all.set("openid", turn.account["openid"]);
  }
  return {{"uid", zones[zone]}, {"isNew", isNew}};
}

// Saves a line-up under this name in `user`. Refuses heroes whom the player doesn't have, or who are in it twice.
static Json keepFormation(Turn& turn, const Json& given) {
  std::vector<std::string> heroes;
  for (const std::string& part : splitAll(given["places"].text(), "|"))
    for (const std::string& pid : split(part.substr(part.find('#') + 1)))
      if (pid != "0") heroes.push_back(pid);
  for (const std::string& pid : heroes)
    if (as<int>(turn.record("user_pet", pid)["lv"]) < 1 || std::ranges::count(heroes, pid) > 1) turn.refuse("World/lineup");
  turn.records("user").set(given["name"].str(), given["places"].text());
  return {};
}

static Json tellOne(Turn& turn, const Json& given) {
  turn.reply.set(given["key"].str(), given["value"]);
  return {};
}

static Json tellEverything(Turn& turn, const Json&) {
  turn.login = true;
  return {};
}

static const Native natives[] = {{"Account.session", [](Turn& turn, const Json&) { return Json(newKey(turn.account, "worldSession")); }},
                                 {"Account.players", listPlayers},
                                 {"Account.enter", enterZone},
                                 {"Formation.keep(name, places)", keepFormation},
                                 {"Reply.tell(key, value)", tellOne},
                                 {"Main.everything", tellEverything}};

}  // namespace world
