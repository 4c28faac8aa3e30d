// Checks goods: everything that something costs must be available somewhere, the game must know where, and everything that is given or sold
// must have a use. tables/goods.yaml says what columns mean if their names don't.
#include <algorithm>

#include "engine/core/text.h"
#include "engine/io/authored.h"
#include "tools/pack/pack.h"
#include "world/checks.h"

namespace {

struct Place {
  std::string file;
  int line = 0;
};

// A source of an item. way: the row of base_getway that leads there. needs: the box that holds the item, or the thing that it is made from
struct Origin {
  int way = 0;
  std::string needs;
};

class Ledger {
 public:
  explicit Ledger(Content& content) : content(content), terms(content.yaml("tables/goods.yaml")) {
    for (const Csv::Row& row : table("base_item").rows) {
      const std::string id = cell("base_item", row, "id");
      for (const char* word : {"codeType", "code"})
        if (const std::string money = cell("base_item", row, word); !money.empty()) moneys[money] = "i_" + id;
    }
    for (const auto& [way, names] : terms.json["ways"].members()) {
      const Csv& ways = table("base_getway");
      if (std::ranges::none_of(ways.rows, [&, id = std::string(way)](const Csv::Row& row) { return ways.cell(row, "id") == id; }))
        content.wrong(terms.file, terms.line("ways." + std::string(way)), "there is no " + std::string(way) + " in base_getway");
      for (const Json& name : names.items()) {
        const std::vector<std::string> parts = split(replaced(name.text(), "=", "."), '.');
        const bool differs = parts.size() == 3;  // "shop_goods.shop=2": some rows. Otherwise a whole table, or a file such as hunt.yaml
        givers.push_back({differs ? parts[0] : name.text(), differs ? parts[1] : "", differs ? parts[2] : "", as<int>(Json(way))});
      }
    }
    for (const auto& [name, csv] : content.tables) readTable(name, csv);
    for (const std::string& file : content.files("world", ".csv")) readTable(stemOf(file), content.csv(file));
    for (const std::string& file : content.files("world/constants", ".yaml")) readConstants(content.yaml(file));
    if (content.realm)
      for (const world::RuleGoods& goods : world::goodsInRules(*content.realm))
        for (const std::string& piece : piecesOf(goods.words))
          note(codeOf(piece, goods.taken), goods.taken, {"world/rules/" + goods.file, goods.line}, {wayOf(goods.file), ""});
    for (const Json& rule : terms.json["made"].items()) readMade(rule);
    for (bool grows = true; std::exchange(grows, false);)
      for (const auto& [code, sources] : given)
        if (!had.contains(code) && std::ranges::any_of(sources, [&](const Origin& source) { return isOpen(source); })) {
          had.insert(code);
          grows = true;
        }
  }

  void check() {
    for (const auto& [code, place] : taken) {
      if (!had.contains(code)) content.wrong(place.file, place.line, "nothing gives " + code);
      else if (!isTold(code)) content.wrong(place.file, place.line, "no way leads to " + code + ": tables/goods.yaml");
    }
    for (const auto& [code, place] : firstGiver)
      if (code.starts_with("i_") && !taken.contains(code) && !isUsed(code)) content.wrong(place.file, place.line, code + " is of no use");
  }

  // Refuses rows that raise an attack (pAtk or mAtk) that no hero uses. A hero's type decides between the two.
  void checkStats() {
    const Csv& heroes = table("base_pet");
    const auto fights = [&](std::string_view type) {
      return std::ranges::any_of(heroes.rows, [&](const Csv::Row& row) { return heroes.cell(row, "heroType") == type; });
    };
    for (const auto& [type, stat] : {std::pair("1", "\"pAtk"), {"2", "\"mAtk"}})
      for (const auto& [name, csv] : content.tables)
        for (const Csv::Row& row : csv.rows)
          for (size_t i = 0; i < row.cells.size() && !heroes.rows.empty(); ++i)
            if (row.cells[i].find(stat) != std::string::npos && !fights(type))
              content.wrong(row.file, row.line, csv.columns[i] + ": no hero fights with " + (stat + 1));
  }

  // Returns a table with the goods of each row of base_getway.
  Csv ways() const {
    std::map<int, std::vector<std::string>> all;
    for (const auto& [code, sources] : given)
      for (const int way : waysTo(code)) all[way].push_back(code);
    Csv csv{"tables/goods.yaml", {"id", "award"}, {}};
    for (const auto& [way, codes] : all) csv.rows.push_back({{1, {text(way), join(codes)}}, csv.file});
    return csv;
  }

 private:
  const Csv& table(const std::string& name) const {
    static const Csv none;
    const auto found = content.tables.find(name);
    return found == content.tables.end() ? none : found->second;
  }
  std::string cell(const std::string& name, const Csv::Row& row, std::string_view column) const { return table(name).cell(row, column); }
  bool lists(const char* key, const std::string& name) const {
    return std::ranges::any_of(terms.json[key].items(), [&](const Json& each) { return each.text() == name; });
  }

  // Returns an item's property without the fields that are only shown.
  std::string withoutShows(const std::string& written) const {
    if (!written.starts_with('{')) return written;
    Json property = Json::parse(written);
    for (const Json& name : terms.json["shows"].items()) property.remove(name.text());
    return property.dump();
  }

  void readTable(const std::string& name, const Csv& csv) {
    for (size_t i = 0; i < csv.columns.size(); ++i) {
      const std::string& column = csv.columns[i];
      if (lists("shows", column) || lists("shows", name + "." + column)) continue;
      const std::string kind = terms.json["ids"][column].text();
      const bool takes = takesBy(column) && !lists("gives", name + "." + column);
      const bool givesOnce = lists("once", column) || lists("once", name);
      for (const Csv::Row& row : csv.rows)
        for (const std::string& piece : piecesOf(replaced(name == "base_item" ? withoutShows(row.cells[i]) : row.cells[i], "#", ",")))
          if (const std::string code = codeOf(kind.empty() ? piece : kind + "_" + piece, takes); !code.empty())
            note(code, takes, {row.file, row.line},
                 {givesOnce ? 0 : wayOf(name, csv, row), name == "base_item" ? "i_" + csv.cell(row, "id") : ""});
    }
  }

  void readConstants(const Yaml& constants) {
    for (const auto& [name, value] : constants.json.members())
      for (const std::string& piece : piecesOf(value.text()))
        note(codeOf(piece, takesBy(name)), takesBy(name), {constants.file, constants.line(name)}, {wayOf(name), ""});
  }

  // Whether a row fits all conditions: "isShow=1,lead!=1".
  static bool fits(const Csv& csv, const Csv::Row& row, const std::string& conditions) {
    return std::ranges::all_of(split(conditions), [&](const std::string& condition) {
      const std::vector<std::string> halves = split(replaced(condition, "!=", "="), '=');
      return (csv.cell(row, halves.at(0)) == halves.at(1)) == (condition.find("!=") == std::string::npos);
    });
  }

  // Adds the goods of an entry below "made" in tables/goods.yaml: {gives: e, of: base_equip.evo_id, from: e, where: isShow=1, way: 41}
  void readMade(const Json& rule) {
    const std::vector<std::string> of = split(rule["of"].text(), '.');
    const Csv& csv = table(of.at(0));
    for (const Csv::Row& row : csv.rows) {
      const std::string id = csv.cell(row, of.at(1)), from = rule["from"].text();
      if (id.empty() || id == "0" || !fits(csv, row, rule["where"].text())) continue;
      const Origin source{as<int>(rule["way"]), from.empty() ? "" : from + "_" + csv.cell(row, "id")};
      note(rule["gives"].text() + "_" + id, false, {row.file, row.line}, source);
    }
  }

  bool takesBy(const std::string& column) const { return lower(column).find("cost") != std::string::npos || lists("takes", column); }

  // Returns the code of an entry: i_1001 for "i_1001:5", and the item that represents wood for "wood:3". Outside of costs, such a word
  // needs a number.
  std::string codeOf(const std::string& entry, bool isCost) const {
    const std::vector<std::string> parts = split(entry.substr(0, entry.find(':')), '_');
    if (parts.size() > 1) return tableOfAward(parts[0]) && isWhole(parts[1]) && parts[1] != "0" ? parts[0] + "_" + parts[1] : "";
    const auto money = parts.empty() || (!isCost && entry.find(':') == std::string::npos) ? moneys.end() : moneys.find(parts[0]);
    return money == moneys.end() ? "" : money->second;
  }

  void note(const std::string& code, bool takes, const Place& place, const Origin& source) {
    if (code.empty()) return;
    if (takes) return void(taken.emplace(code, place));
    given[code].push_back(source);
    firstGiver.emplace(code, place);
  }

  // Returns the id of the row of base_getway that leads to a source. 0: none is known. name: a table, a constant or a file of rules.
  // csv, row: where the goods are, as rows of one table can have different ways ("shop_goods.shop=2").
  int wayOf(const std::string& name, const Csv& csv = {}, const Csv::Row& row = {}) const {
    const auto gives = [&](const Giver& giver) {
      return giver.name == name && (giver.column.empty() || csv.cell(row, giver.column) == giver.value);
    };
    const auto found = std::ranges::find_if(givers, gives);
    return found == givers.end() ? 0 : found->way;
  }

  bool isOpen(const Origin& source) const { return source.needs.empty() || had.contains(source.needs); }
  // Returns the ways to an item. The way to a box also leads to its contents.
  std::set<int> waysTo(const std::string& code, int boxes = 2) const {
    std::set<int> ways;
    for (const Origin& source : given.at(code))
      if (isOpen(source) && source.way) ways.insert(source.way);
      else if (isOpen(source) && boxes && source.needs.starts_with("i_")) ways.merge(waysTo(source.needs, boxes - 1));
    return ways;
  }
  bool isTold(const std::string& code) const {
    if (!waysTo(code).empty()) return true;
    const Csv& items = table("base_item");
    return std::ranges::any_of(items.rows, [&](const Csv::Row& row) {
      return code == "i_" + items.cell(row, "id") && !items.cell(row, "source_lang_en").empty();
    });
  }

  bool isUsed(const std::string& code) const {
    static constexpr const char* uses[] = {"award", "open", "exp", "enchantExp", "skillid", "time", "condition"};
    const Csv& items = table("base_item");
    for (const Csv::Row& row : items.rows)
      if (code == "i_" + items.cell(row, "id")) {
        const std::string property = items.cell(row, "property");
        return lists("used", code) || lists("used", items.cell(row, "code")) || std::ranges::any_of(uses, [&](const char* use) {
                 return property.find("\"" + std::string(use) + "\"") != std::string::npos;
               });
      }
    return true;
  }

  struct Giver {
    std::string name, column, value;
    int way;
  };
  Content& content;
  Yaml terms;
  std::vector<Giver> givers;
  std::map<std::string, std::string> moneys;
  std::map<std::string, Place> taken, firstGiver;
  std::map<std::string, std::vector<Origin>> given;
  std::set<std::string> had;
};

}  // namespace

void Content::keepLedger() {
  if (files("tables", "goods.yaml").empty()) return;
  Ledger ledger(*this);
  ledger.check();
  ledger.checkStats();
  tables["base_getway_goods"] = ledger.ways();
}
