#include "world/reds.h"

#include <algorithm>
#include <set>

#include "world/turn.h"

namespace world {

// Undoes what the rules change. Its own journal keeps these changes out of the request's, where they would be checked for saving.
struct Passing {
  Journal made;
  ~Passing() { made.undo(); }
};

static std::vector<Json> litDots(Turn& turn) {
  std::vector<Json> lit;
  for (const auto& [name, rule] : turn.realm.rules.all()) {
    if (!name.ends_with(".waits")) continue;
    const Passing passing;
    turn.moment = name;  // an error then costs the player this rule's dots, not the request
    turn.runPart([&] {
      const Json dots = *turn.run(name);
      for (const Json& dot : dots.items()) lit.push_back(dot);
    });
  }
  turn.moment = {};
  return lit;
}

// Whether red dots may have changed: records have, or some seconds have passed.
static bool mayDiffer(Turn& turn) {
  constexpr int64_t patience = 5;
  constexpr std::string_view ofNoRule[] = {"chat", "dayTold", "lang", "last", "reds", "redsTold", "replies"};
  const auto counts = [&](const std::string& table) { return !std::ranges::count(ofNoRule, table); };
  Realm& realm = turn.realm;
  Player::Asked& asked = turn.player.asked;
  Ledger::Names& common = realm.newsOf(0);
  if (std::ranges::any_of(common, counts)) ++realm.age;
  common.clear();
  const bool may =
      asked.age != realm.age || std::abs(realm.now() - asked.at) >= patience || std::ranges::any_of(realm.newsOf(turn.player.uid), counts);
  if (may) asked = {realm.now(), realm.age};
  return may;
}

static const Native ask{"Reds.ask", [](Turn& turn, const Json&) {
                          if (mayDiffer(turn)) turn.player.all.set("reds", Json::list(litDots(turn)));
                          return Json();
                        }};

// Returns the node for a step, and adds it if there is none. "plan:301" is the node that the game calls plan_301.
static Json nodeAmong(Json nodes, const std::string& step) {
  const std::vector<std::string> parts = split(step, ':');
  const std::string& key = parts[0];
  Json property = Json::members({});
  if (parts.size() > 1) property.set(key.ends_with("_day") ? "day" : key.ends_with("_day_tab") ? "sid" : "id", parts[1]);
  for (const Json& node : nodes.items())
    if (node["key"] == key && node["property"].same(property)) return node;
  const Json node = {{"key", key}, {"red", 0}, {"property", property}, {"childs", Json::list()}};
  nodes.add(node);
  return node;
}

static void putPath(const Json& tree, const std::string& path, bool red) {
  Json node = {{"childs", tree}};
  for (const std::string& step : split(path, '>')) node = nodeAmong(node["childs"], step);
  node.set("red", int(red));
}

void tellReds(Player& player, Json& reply, bool login) {
  std::set<std::string> lit, told;
  for (const Json& path : player.all["reds"].items()) lit.insert(path.text());
  for (const Json& path : player.all["redsTold"].items()) told.insert(path.text());
  if (!login && lit == told) return;

  const Json tree = Json::list();
  for (const std::string& path : told)
    if (!lit.contains(path)) putPath(tree, path, false);
  for (const std::string& path : lit)
    if (login || !told.contains(path)) putPath(tree, path, true);
  player.all.set("redsTold", Json::list({lit.begin(), lit.end()}));
  if (tree.size()) reply.set("redspot3", tree);
}

}  // namespace world
