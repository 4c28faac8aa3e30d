#include "world/reds.h"

#include <set>

#include "engine/core/log.h"
#include "world/turn.h"

namespace world {

static const Native ask{"Reds.ask", [](Turn& turn) {
                          Json lit = Json::list(), known = turn.names;
                          for (const auto& [name, rule] : turn.realm.rules.all()) {
                            if (!name.ends_with(".waits")) continue;
                            turn.names = Json::members({});
                            try {
                              turn.run(name);
                            } catch (const Refusal&) {
                              logError("world: " + name + " refuses, though nobody has asked for anything");
                            }
                            for (const Json& dot : turn.names["result"].items()) lit.add(dot);
                          }
                          turn.names = known;
                          turn.player.all.set("reds", lit);
                        }};

// "plan:301" is the node that the game calls plan_301.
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
