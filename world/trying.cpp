/*
 * Runs requests on the live realm to see what they would do, then undoes them by throwing
 * TakenBack out of the transaction. The dice aren't left to the transaction: they are saved before
 * a run and put back after it. tried() and leaves() share afterAsking(), which prepares the turn
 * and hands them a function that runs the request, so that they can look at the realm before and
 * after. surely() instead compares several runs at different times. Amounts owned are held as
 * Belongings, which are subtracted to get what was won or spent.
 */
#include "world/trying.h"

#include <algorithm>
#include <functional>

#include "engine/io/hash.h"
#include "world/clock.h"
#include "world/traces.h"

namespace world {

namespace {

struct TakenBack {};  // thrown to undo a transaction

// Purse and bag, in the order of their tables.
Belongings belongingsOf(const Realm& realm, const Json& all) {
  Belongings owned;
  std::set<std::string> fields;  // two items can be the same currency
  int place = 0;
  // Only the first item of a currency gets an entry, or the same amount would be listed twice. The
  // place comes first in the key, so the map keeps the order of the tables.
  for (const Json& item : realm.chronicle.table("base_item")->items())
    if (item["type"] == 0 && fields.insert(item["codeType"].text()).second)
      owned[{++place, item["code"].text(), 0}] = as<int64_t>(all["user"][item["codeType"].text()]);
  for (const Json& kind : realm.chronicle.table("goods")->items()) {
    ++place;
    for (const Json& record : all[kind["table"].text()].items()) {
      const bool isKnownByCards = kind["id"] == "p" && as<int>(record["lv"]) == 0;
      // Goods without a count field count 1 for each record, but a "p" with lv 0 counts 0.
      const int64_t count = kind["count"].text().empty() ? !isKnownByCards : as<int64_t>(record[kind["count"].text()]);
      owned[{place, kind["id"].text(), as<int>(record[kind["field"].text()])}] += count;
    }
  }
  return owned;
}

Belongings changes(const Belongings& before, Belongings after) {
  // Something that is gone from after starts at 0 here, so 3 before and none now gives −3. What
  // stays the same becomes 0 and is dropped.
  for (const auto& [what, count] : before) after[what] -= count;
  std::erase_if(after, [](const auto& each) { return each.second == 0; });
  return after;
}

// The sign comes from by and the amount is given as text without one, so that surely() can pass
// "#". An id of 0 is left out: "p" with id 12 and by 1 gives "p_12 +1".
std::string told(const Belongings::key_type& what, int64_t by, const std::string& amount) {
  const auto& [place, code, id] = what;
  return code + (id ? "_" + text(id) : "") + (by < 0 ? " −" : " +") + amount;
}

std::string difference(const Belongings& before, const Belongings& after) {
  std::vector<std::string> all;
  for (const auto& [what, by] : changes(before, after)) all.push_back(told(what, by, text(std::abs(by))));
  return all.empty() ? "nothing" : join(all, ", ");
}

}  // namespace

// Runs a request or a line of a rule for this player, and undoes everything.
static std::string afterAsking(Realm& realm, int uid, const std::string& request,
                               const std::function<std::string(Turn& turn, const std::function<void()>& run)>& tell) {
  std::string answer;
  const Dice chance = realm.chance;
  const std::string name = request.substr(0, request.find(' '));
  // A rule's name has a dot, as in "Mail.GetPrize {...}". A line such as "grant mail.prizes" has
  // none in its first word.
  const bool isLine = name.find('.') == std::string::npos;
  const std::string parameters = isLine ? "" : request.substr(std::min(request.find('{'), request.size()));
  try {
    realm.transact([&] {
      // What is already due happens first, so that it isn't taken for an effect of the request.
      while (catchUp(realm)) {}
      catchUpPlayer(realm, uid);
      Player& player = realm.touch(uid);
      const auto account = realm.accounts.find(player.all["openid"].text());
      Turn turn(realm, player, account == realm.accounts.end() ? Json() : account->second, {});
      // Parameters that begin with a brace and a quote are JSON. Others are an expression, worked
      // out in this turn.
      Json ask = parameters.starts_with("{\"") ? Json::parse(parameters)
                 : parameters.empty()          ? Json::members({})
                                               : turn.value(parseTerm(parameters));
      ask.set("lang", realm.shared["lang"]);
      turn.ask = ask;
      // The reply and the gains are emptied at each call, as leaves() runs the request twice in
      // one turn.
      answer = tell(turn, [&] {
        turn.reply = Json::members({});
        turn.gained.clear();
        if (isLine) turn.runLine(parseStep(request));
        else if (!turn.run(name)) throw std::runtime_error("nothing answers " + name);
      });
      throw TakenBack{};
    });
  } catch (const TakenBack&) {
  } catch (const Refusal& refusal) {
    answer = "refused: " + refusal.why;
  }
  realm.chance = chance;
  return answer;
}

std::string tried(Realm& realm, int uid, const std::string& request) {
  return afterAsking(realm, uid, request, [&](Turn& turn, const std::function<void()>& run) {
    const Belongings before = belongingsOf(realm, turn.player.all);
    run();
    return difference(before, belongingsOf(realm, turn.player.all));
  });
}

std::string leaves(Realm& realm, int uid, const std::string& request) {
  return afterAsking(realm, uid, request, [&](Turn& turn, const std::function<void()>& run) {
    constexpr int english = 2;
    // Set before the copies below are made, so that the change of language isn't reported as an
    // effect.
    turn.ask.set("lang", english);
    turn.player.all.set("lang", english);
    // These must be copies, or they would change along with the records. Key 0 stands for the
    // shared records, the others are players.
    std::map<int, Json> before{{0, realm.shared.copy()}};
    for (const auto& [other, player] : realm.players) before[other] = player.all.copy();
    const size_t pushed = realm.pushes.size();
    realm.chance.seed(crc32(request));  // so that earlier requests don't change the result
    const Belongings had = belongingsOf(realm, turn.player.all);
    run();
    const Belongings has = belongingsOf(realm, turn.player.all);
    std::vector<std::string> all = traces(realm, before[uid], turn.player.all);
    for (const std::string& trace : traces(realm, before[0], realm.shared)) all.push_back(trace);
    for (const auto& [other, player] : realm.players)
      if (other != uid)
        for (const std::string& trace : traces(realm, before[other], player.all)) all.push_back(format("{0}: {1}", other, trace));
    for (size_t i = pushed; i < realm.pushes.size(); ++i)
      all.push_back(format("{0} hears {1}", realm.pushes[i].first, join(traces(realm, realm.pushes[i].second), " ")));
    // Worded before the second run, which replaces the reply.
    const std::vector<std::string> said = traces(realm, turn.reply);
    std::string left = join(all, ", ") + (said.empty() ? "" : " | " + join(said, ", "));
    // The second run starts from what the first has left. A mail's prize that can be taken once
    // gives "again refused", and a request that has the same effect again adds nothing. Errors are
    // caught here so that the account of the first run isn't lost.
    try {
      run();
      const std::string first = difference(had, has), second = difference(has, belongingsOf(realm, turn.player.all));
      if (second != first) left += " | again " + second;
    } catch (const Refusal& refusal) {
      left += " | again refused: " + refusal.why;
    } catch (const std::exception& error) {
      left += format(" | again impossible: {0}", error.what());
    }
    return left;
  });
}

// Runs a request now, 10 and 25 minutes later, each time with other dice, and undoes everything. Returns what each run has changed,
// without refused ones.
static std::vector<Belongings> outcomesOf(Realm& realm, int uid, const Json& account, const Request& request) {
  std::vector<Belongings> outcomes;
  const Dice chance = realm.chance;
  // Read before lived is changed, so that all the delays count from the same moment.
  const int64_t now = realm.now();
  for (const int minutes : {0, 10, 25}) {
    realm.chance.seed(unsigned(minutes));
    realm.lived = now + 60 * minutes;
    try {
      realm.transact([&] {
        Player& player = realm.touch(uid);
        const Belongings before = belongingsOf(realm, player.all);
        Turn(realm, player, account, request.parameters).run(request.name);
        outcomes.push_back(changes(before, belongingsOf(realm, player.all)));
        throw TakenBack{};
      });
    } catch (const TakenBack&) {
    } catch (const Refusal&) {
    } catch (const std::exception&) {  // the real request will report the error
    }
    // If the run without delay fails or changes no belongings, the later ones are skipped.
    if (outcomes.empty() || outcomes[0].empty()) break;
  }
  realm.lived = 0;
  realm.chance = chance;
  return outcomes;
}

std::string surely(Realm& realm, int uid, const Json& account, const Request& request) {
  const std::vector<Belongings> outcomes = outcomesOf(realm, uid, account, request);
  std::map<Belongings::key_type, std::vector<int64_t>> amounts;
  for (const Belongings& outcome : outcomes)
    for (const auto& [what, by] : outcome) amounts[what].push_back(by);
  std::vector<std::string> all;
  bool mayBeMore = false;
  for (const auto& [what, by] : amounts) {
    const auto [least, most] = std::ranges::minmax(by);
    // Something is sure if it is in every outcome with the same sign. Three runs with +3, +3, +3
    // give "+3", and +3, +5, +4 give "+#". If it is missing from one run, or won in one and spent
    // in another, it only adds the "…" at the end.
    if (by.size() == outcomes.size() && (least < 0) == (most < 0))
      all.push_back(told(what, least, least == most ? text(std::abs(least)) : "#"));
    else mayBeMore = true;
  }
  if (mayBeMore) all.emplace_back("…");
  return join(all, ", ");
}

// The caller keeps before between calls. Each call replaces it, so the answer covers the time
// since the last one. The player must exist, as at() throws otherwise.
std::string balance(const Realm& realm, int uid, Belongings& before) {
  const Belongings now = belongingsOf(realm, realm.players.at(uid).all);
  if (before.empty()) {
    before = now;
    return "counted from now on";
  }
  return difference(std::exchange(before, now), now);
}

}  // namespace world
