// What a player owns, by the codes of costs and awards.
#include <algorithm>
#include <stdexcept>

#include "world/turn.h"

// "i_5:2": the record whose field is 5 has 2 more of the count. Without a count each one is a record of its own.
struct Goods {
  const char *kind, *table, *field, *count, *what;
};  // what: the table that tells what there is
static constexpr Goods goods[] = {{"i", "user_item", "iid", "num", "base_item"},
                                  {"g", "user_gem", "gid", "num", "base_gem"},
                                  {"ef", "user_equip_chip", "eid", "num", "base_equip"},
                                  {"rf", "user_ride_chip", "rfid", "num", "base_ride"},
                                  {"df", "user_dress_pieces", "did", "num", "base_dress"},
                                  {"pf", "user_pet", "pid", "card", "base_pet"},
                                  {"wh", "user_pet", "pid", "wh", "base_pet"},
                                  {"e", "user_equip", "eid", nullptr, "base_equip"},
                                  {"d", "user_dress", "did", nullptr, "base_dress"},
                                  {"r", "user_ride", "rid", nullptr, "base_ride"},
                                  {"p", "user_pet", "pid", nullptr, "base_pet"}};

struct Code {
  std::string kind;
  int id;
};
static Code parted(std::string_view code) {
  const std::vector<std::string> words = split(code, '_');
  return {words.empty() ? "" : words[0], words.size() > 1 ? as<int>(Json(words[1])) : 0};
}

// The player's own field behind a money word, or behind an item that stands for money.
static std::string moneyField(const Chronicle& content, const Code& code) {
  if (code.kind == "i") {
    const Json row = content.row("base_item", code.id);
    return row["type"] == 0 ? row["codeType"].text() : "";
  }
  if (const Json* items = content.table("base_item"))
    for (const Json& row : items->items())
      if (row["code"] == code.kind) return row["codeType"].text();
  return "";
}

static Json recordOf(const Json& all, const Goods& kind, int id) {
  for (const Json& record : all[kind.table].items())
    if (record[kind.field] == id) return record;
  return {};
}

static const Goods& goodsOf(std::string_view kind) {
  const Goods* found = std::ranges::find(goods, kind, [](const Goods& goods) { return std::string_view(goods.kind); });
  if (found == std::end(goods)) throw std::invalid_argument("nobody can own \"" + std::string(kind) + "\"");
  return *found;
}

int64_t Turn::owned(std::string_view text) {
  const Code code = parted(text);
  if (const std::string field = moneyField(realm.chronicle, code); !field.empty()) return as<int64_t>(player.all["user"][field]);
  const Goods& kind = goodsOf(code.kind);
  if (kind.count) return as<int64_t>(recordOf(player.all, kind, code.id)[kind.count]);
  return std::ranges::count_if(player.all[kind.table].items(), [&](const Json& record) { return record[kind.field] == code.id; });
}

// A leader's total experience tells his level.
void Turn::addExperience(int64_t amount) {
  const Json user = player.all["user"];
  const int before = as<int>(user["lv"]);
  const int64_t experience = as<int64_t>(user["exp"]) + amount;
  int level = before;
  if (const Json* levels = realm.chronicle.table("base_exp"))
    for (const Json& row : levels->items())
      if (as<int64_t>(row["exp2"]) <= experience) level = std::max(level, as<int>(row["lv"]));
  Json(user).set("exp", experience);
  Json(user).set("lv", level);
  if (level > before) run("Main.levelUp");
}

// Each one is a record of its own. A hero who is here already brings his cards instead.
static void changeEach(Turn& turn, const Goods& kind, const Code& code, int64_t by) {
  for (; by < 0; ++by) turn.player.remove(kind.table, recordOf(turn.player.all, kind, code.id));
  const bool isHero = code.kind == "p";
  Json record = isHero ? recordOf(turn.player.all, kind, code.id) : Json();
  for (; by > 0; --by) {
    if (isHero && record["lv"].text() > "0") {
      record.set("card", as<int>(record["card"]) + as<int>(turn.realm.chronicle.row("base_pet", code.id)["need"]));
      continue;
    }
    if (record.isNull()) record = turn.player.add(turn.realm.records, kind.table, turn.realm.nextId());
    record.set(kind.field, code.id);
    if (isHero) {
      record.set("lv", 1);
      turn.names.set("hero", record);
      turn.run("Pet.joined");
    } else record = {};
  }
}

void Turn::change(std::string_view text, int64_t by) {
  const Code code = parted(text);
  if (const std::string field = moneyField(realm.chronicle, code); field == "exp") return addExperience(by);
  else if (!field.empty()) return Json(player.all["user"]).set(field, as<int64_t>(player.all["user"][field]) + by);

  const Goods& kind = goodsOf(code.kind);
  if (by > 0 && realm.chronicle.row(kind.what, code.id).isNull())
    throw std::invalid_argument(std::string(text) + " names nothing in " + kind.what);
  if (!kind.count) return changeEach(*this, kind, code, by);
  Json record = recordOf(player.all, kind, code.id);
  if (record.isNull()) {
    record = player.add(realm.records, kind.table, realm.nextId());
    record.set(kind.field, code.id);
    if (code.kind == "pf") record.set("lv", 0);  // known by his cards alone
  }
  record.set(kind.count, as<int64_t>(record[kind.count]) + by);
}

// "i_5:2" in its parts; without a count it is one. Counts can come from a request: one below nothing is refused.
static std::pair<std::string, int64_t> counted(const Turn& turn, const std::string& entry) {
  const std::vector<std::string> words = split(entry, ':');
  const int64_t count = words.size() > 1 ? as<int64_t>(Json(words[1]), -1) : 1;
  if (count < 0) turn.refuse("World/refused");
  return {words[0], count};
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
    change(code, count);
    gained += (gained.empty() ? "" : ",") + award;
  }
}
