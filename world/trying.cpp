#include "world/trying.h"

#include "world/clock.h"

namespace world {

namespace {

struct TakenBack {};

// Purse and bag, in the order of their tables.
Belongings belongingsOf(const Realm& realm, const Json& all) {
  Belongings owned;
  std::set<std::string> fields;  // two items can stand for the same money
  int place = 0;
  for (const Json& item : realm.chronicle.table("base_item")->items())
    if (item["type"] == 0 && fields.insert(item["codeType"].text()).second)
      owned[{++place, item["code"].text(), 0}] = as<int64_t>(all["user"][item["codeType"].text()]);
  for (const Json& kind : realm.chronicle.table("goods")->items()) {
    ++place;
    for (const Json& record : all[kind["table"].text()].items()) {
      const bool isKnownByCards = kind["id"] == "p" && as<int>(record["lv"]) == 0;
      const int64_t count = kind["count"].text().empty() ? !isKnownByCards : as<int64_t>(record[kind["count"].text()]);
      owned[{place, kind["id"].text(), as<int>(record[kind["field"].text()])}] += count;
    }
  }
  return owned;
}

std::string difference(Belongings before, const Belongings& after) {
  std::vector<std::string> changes;
  for (const auto& [what, count] : after) before.try_emplace(what, 0);
  for (const auto& [what, count] : before) {
    const auto& [place, code, id] = what;
    const auto now = after.find(what);
    const int64_t by = (now == after.end() ? 0 : now->second) - count;
    if (by) changes.push_back(code + (id ? "_" + text(id) : "") + (by < 0 ? " −" : " +") + text(std::abs(by)));
  }
  return changes.empty() ? "nothing" : join(changes, ", ");
}

}  // namespace

std::string tried(Realm& realm, int uid, const std::string& request, const std::string& parameters) {
  std::string answer;
  const Dice chance = realm.chance;
  try {
    realm.transact([&] {
      while (catchUp(realm)) {}
      catchUpPlayer(realm, uid);
      Player& player = realm.touch(uid);
      const auto account = realm.accounts.find(player.all["openid"].text());
      Turn turn(realm, player, account == realm.accounts.end() ? Json() : account->second, {});
      Json ask = parameters.starts_with("{\"") ? Json::parse(parameters)
                 : parameters.empty()          ? Json::members({})
                                               : turn.value(parseTerm(parameters));
      ask.set("lang", realm.shared["lang"]);
      turn.ask = ask;
      const Belongings before = belongingsOf(realm, player.all);
      if (!turn.run(request)) throw std::runtime_error("nothing answers " + request);
      answer = difference(before, belongingsOf(realm, player.all));
      throw TakenBack{};
    });
  } catch (const TakenBack&) {
  } catch (const Refusal& refusal) {
    answer = "refused: " + refusal.why;
  }
  realm.chance = chance;
  return answer;
}

std::string balance(const Realm& realm, int uid, Belongings& before) {
  const Belongings now = belongingsOf(realm, realm.players.at(uid).all);
  if (before.empty()) {
    before = now;
    return "counted from now on";
  }
  return difference(std::exchange(before, now), now);
}

}  // namespace world
