// What a player owns, by the codes of costs and awards.
#include <algorithm>
#include <stdexcept>

#include "world/turn.h"

namespace world {

// A row of content/world/goods.csv. "i_5:2" adds 2 to the `count` of the record in `table` whose `field` is 5. Without `count`, each piece
// is a record of its own. what: the table that lists these goods. then: the rule that runs for each new record, with it as "got". most: the
// constant that limits the count.
struct Goods {
  std::string table, field, count, what, then, most;
};

struct Code {
  std::string kind;
  int id;
};
static Code parted(std::string_view code) {
  const std::vector<std::string> words = split(code, '_');
  return {words.empty() ? "" : words[0], words.size() > 1 ? as<int>(Json(words[1])) : 0};
}

// Returns the field of `user` for a currency, such as "action" for "food", "action" or "i_14". "": it is no currency.
static std::string moneyField(const Chronicle& content, const Code& code) {
  if (code.kind == "i") {
    const Json row = content.row("base_item", code.id);
    return row["type"] == 0 ? row["codeType"].text() : "";
  }
  if (const Json* items = content.table("base_item"))
    for (const Json& row : items->items())
      if (row["code"] == code.kind || row["codeType"] == code.kind) return row["codeType"].text();
  return "";
}

bool canOwn(const Chronicle& content, std::string_view text) {
  const Code code = parted(text);
  return !moneyField(content, code).empty() || !content.row("goods", code.kind).isNull();
}

static Json recordOf(const Json& all, const Goods& kind, int id) {
  for (const Json& record : all[kind.table].items())
    if (record[kind.field] == id) return record;
  return {};
}

static Goods goodsOf(const Chronicle& content, const std::string& kind) {
  const Json row = content.row("goods", kind);
  if (row.isNull()) throw std::invalid_argument("nobody can own \"" + kind + "\"");
  return {row["table"].text(), row["field"].text(), row["count"].text(), row["what"].text(), row["then"].text(), row["most"].text()};
}

static void welcome(Turn& turn, const Goods& kind, const Json& record) { turn.run(kind.then, {{"got", record}, {"hero", record}}); }

int64_t Turn::owned(std::string_view text) {
  const Code code = parted(text);
  if (const std::string field = moneyField(realm.chronicle, code); !field.empty()) return as<int64_t>(player.all["user"][field]);
  const Goods kind = goodsOf(realm.chronicle, code.kind);
  if (!kind.count.empty()) return as<int64_t>(recordOf(player.all, kind, code.id)[kind.count]);
  const auto lasts = [&](const Json& record) {  // rented clothes expire
    const Json until = record["validtime"];
    return until.isNull() || until == -1 || as<int64_t>(until) > realm.now();
  };
  return std::ranges::count_if(player.all[kind.table].items(),
                               [&](const Json& record) { return record[kind.field] == code.id && lasts(record); });
}

// Adds experience, whose total decides the player's level. Levels are reached one by one, so that no gift is missed. The gifts aren't added
// to `gained`: the game shows them with the level.
void Turn::addExperience(int64_t amount) {
  Json user = player.all["user"];
  user.set("exp", as<int64_t>(user["exp"]) + amount);
  const auto hasReached = [&](int level) {
    const Json row = realm.chronicle.row("base_exp", level);
    return !row.isNull() && as<int64_t>(row["exp2"]) <= as<int64_t>(user["exp"]);
  };
  while (hasReached(as<int>(user["lv"]) + 1)) {
    user.set("lv", as<int>(user["lv"]) + 1);
    const std::string others = std::exchange(gained, "");
    run("Main.levelUp");
    run("Main.levelGifts");
    gained = others;
  }
}

// Adds or removes goods that are a record each. A hero whom the player already has becomes shards. Returns the award that came instead.
static std::string changeEach(Turn& turn, const Goods& kind, const Code& code, int64_t by) {
  int cards = 0;
  for (; by < 0; ++by) turn.player.remove(kind.table, recordOf(turn.player.all, kind, code.id));
  const bool isHero = code.kind == "p";
  Json record = isHero ? recordOf(turn.player.all, kind, code.id) : Json();
  const bool isNew = record["lv"].text() <= "0";
  for (; by > 0; --by) {
    if (isHero && record["lv"].text() > "0") {
      const int brought = as<int>(turn.realm.chronicle.row("base_pet", code.id)["need"]);
      record.set("card", as<int>(record["card"]) + brought);
      cards += brought;
      continue;
    }
    if (record.isNull()) record = turn.add(kind.table);
    record.set(kind.field, code.id);
    if (isHero) record.set("lv", 1);
    welcome(turn, kind, record);
    if (!isHero) record = {};
  }
  return !cards ? "" : format(isNew ? "p_{0}:1,pf_{0}:{1}" : "pf_{0}:{1}", code.id, cards);
}

std::string Turn::change(std::string_view text, int64_t by) {
  const Code code = parted(text);
  if (const std::string field = moneyField(realm.chronicle, code); !field.empty()) {
    if (field == "exp") addExperience(by);
    else Json(player.all["user"]).set(field, as<int64_t>(player.all["user"][field]) + by);
    return "";
  }

  const Goods kind = goodsOf(realm.chronicle, code.kind);
  if (by > 0 && realm.chronicle.row(kind.what, code.id).isNull())
    throw std::invalid_argument(std::string(text) + " names nothing in " + kind.what);
  if (kind.count.empty()) return changeEach(*this, kind, code, by);
  Json record = recordOf(player.all, kind, code.id);
  if (record.isNull()) {
    record = add(kind.table);
    record.set(kind.field, code.id);
    if (kind.table == "user_pet") record.set("lv", 0);  // the player has only shards of this hero
    welcome(*this, kind, record);
  }
  const int64_t had = as<int64_t>(record[kind.count]);
  const int64_t fits =
      by < 0 || kind.most.empty() ? by : std::clamp(as<int64_t>(realm.given["constants"][kind.most]) - had, int64_t(0), by);
  record.set(kind.count, had + fits);
  return fits == by ? "" : format("{0}:{1}", std::string(text), fits);
}

// Splits "i_5:2" into code and count; without a count it is 1. Refuses negative counts, as they can come from a request.
static std::pair<std::string, int64_t> counted(const Turn& turn, const std::string& entry) {
  const std::vector<std::string> words = split(entry, ':');
  const int64_t count = words.size() > 1 ? as<int64_t>(Json(words[1]), -1) : 1;
  if (count < 0) turn.refuse("World/refused");
  return {words[0], count};
}

bool Turn::canPay(std::string_view costs) {
  std::map<std::string, int64_t> needed;
  for (const std::string& cost : split(costs)) {
    const auto [code, count] = counted(*this, cost);
    if (owned(code) - needed[code] < count) return false;
    needed[code] += count;
  }
  return true;
}

void Turn::pay(std::string_view costs) {
  for (const std::string& cost : split(costs)) {
    const auto [code, count] = counted(*this, cost);
    if (owned(code) < count) refuse(code == "gold" ? "World/noGold" : code == "spar" ? "World/noSpar" : "World/tooLittle");
    change(code, -count);
  }
}

void Turn::grant(std::string_view awards) {
  for (const std::string& award : split(awards)) {
    const auto [code, count] = counted(*this, award);
    const std::string instead = change(code, count);
    gained += (gained.empty() ? "" : ",") + (instead.empty() ? award : instead);
  }
}

}  // namespace world
