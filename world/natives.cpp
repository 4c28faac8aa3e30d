// The few things that rules can't say for themselves.
#include <algorithm>

#include "world/accounts.h"

struct NamedNative {
  const char* name;
  Native run;
};

static const NamedNative natives[] = {
    {"Account.session", [](Turn& turn) { turn.names.set("result", newKey(turn.account, "worldSession")); }},
    {"Account.players",
     [](Turn& turn) {  // who the account plays, and where
       Json all = Json::list();
       for (const auto& [zone, uid] : turn.account["zones"].members()) {
         const Json user = turn.realm.players[as<int>(uid)].all["user"];
         if (user.size()) all.add({{"zoneid", as<int>(Json(zone))}, {"career", user["roleId"]}, {"lv", user["lv"]}});
       }
       turn.names.set("result", all);
     }},
    {"Account.enter",
     [](Turn& turn) {  // the player of this account in the zone, made when there is none
       const std::string zone = turn.ask["zoneid"].text();
       Json zones = turn.account["zones"];
       const bool isNew = !zones.has(zone);
       if (isNew) {
         const int uid = turn.realm.nextId();
         zones.set(zone, uid);
         turn.realm.players[uid].uid = uid;
         turn.realm.players[uid].all.set("openid", turn.account["openid"]);
       }
       turn.names.set("result", {{"uid", zones[zone]}, {"isNew", isNew}});
     }},
    {"Formation.keep",
     [](Turn& turn) {  // a line-up of heroes who are there, each once, under the name that the game gives it
       std::vector<std::string> heroes;
       for (const std::string& part : splitAll(turn.names["places"].text(), "|"))
         for (const std::string& pid : split(part.substr(part.find('#') + 1)))
           if (pid != "0") heroes.push_back(pid);
       for (const std::string& pid : heroes)
         if (as<int>(turn.player.record(turn.realm.records, "user_pet", pid)["lv"]) < 1 || std::ranges::count(heroes, pid) > 1)
           turn.refuse("World/lineup");
       Json(turn.player.all["user"]).set(turn.names["name"].str(), turn.names["places"].text());
     }},
    {"Main.everything", [](Turn& turn) { turn.login = true; }},
};

Native findNative(std::string_view name) {
  const NamedNative* found = std::ranges::find(natives, name, [](const NamedNative& native) { return std::string_view(native.name); });
  return found == std::end(natives) ? nullptr : found->run;
}
