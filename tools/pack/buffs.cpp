// Checks that no hero gets the same lasting buff from two sources, as the second one would replace the first.
#include <algorithm>

#include "engine/core/text.h"
#include "tools/pack/pack.h"

namespace {

// Notes for each buff who gives it to the hero at hand, and complains about buffs with more than
// one giver. A giver is just a text: sources with the same text count as one.
class Givers {
 public:
  explicit Givers(Content& content) : content(content) {}

  void check() {
    for (const Csv::Row& hero : rows("base_pet")) {
      // `held` is about one hero, so even what everybody gets is collected anew for each.
      held.clear();
      const auto of = [&](std::string_view column) { return cell("base_pet", hero, column); };
      hold("the hero's grades", of("buffs"));
      // Careers stand as "1:101,102|2:201", with the skills after the colon. Without a colon, find
      // gives npos, and npos + 1 is 0, so the whole text is read as skills.
      for (const char* column : {"skillProperty", "skillAoyiProperty", "skillAwakeProperty"})
        for (const std::string& career : split(of(column), '|'))
          for (const std::string& skill : split(career.substr(career.find(':') + 1))) holdSkill("skill " + skill, skill);
      // All masters share one giver's name, so two of them with the same buff are not reported.
      for (const std::string& masters : split(of("aoyifrom"), '|'))
        for (const std::string& master : split(masters.substr(masters.find(':') + 1)))
          holdSkill("a master's art", cellOf("base_pet", master, "aoyi"));
      for (const Csv::Row& phase : rows("base_grow_change"))
        if (cell("base_grow_change", phase, "pid") == of("id")) hold("the hero's growth", cell("base_grow_change", phase, "buffs"));
      // Rows here are not tied to a hero. The table's name is the giver, so the levels of one
      // building or technology don't clash with each other, but two tables do.
      for (const auto& [table, column] : everybodys)
        for (const Csv::Row& giver : rows(table)) hold(table, cell(table, giver, column));
      for (const Csv::Row& weapon : rows("base_equip")) holdSkill("the hero's weapon", cell("base_equip", weapon, "skillid"));
      for (const auto& [buff, givers] : held)
        if (givers.size() > 1)
          content.wrong(hero.file, hero.line,
                        format("the hero gets buff {0} from {1}, but only one of them counts", buff, join(givers, " and ")));
    }
  }

 private:
  static constexpr std::pair<const char*, const char*> everybodys[] = {{"base_tower_building_skin", "property"},
                                                                       {"base_homeland_technology", "buffId"},
                                                                       {"base_homeland_statue_equip", "skill_id"},
                                                                       {"base_wartower_star", "pro"}};

  // A table that is missing counts as empty, so its givers are left out. `none` is static because
  // a reference to it is returned.
  const std::vector<Csv::Row>& rows(const std::string& table) const {
    static const std::vector<Csv::Row> none;
    const auto found = content.tables.find(table);
    return found == content.tables.end() ? none : found->second.rows;
  }
  std::string cell(const std::string& table, const Csv::Row& row, std::string_view column) const {
    return content.tables.at(table).cell(row, column);
  }
  // Searches row by row and returns "" if no row has the id; holdSkill passes over such an empty
  // skill.
  std::string cellOf(const std::string& table, const std::string& id, std::string_view column) const {
    for (const Csv::Row& row : rows(table))
      if (cell(table, row, "id") == id) return cell(table, row, column);
    return "";
  }

  // given: "180101,180102" or {"buffs":[{"id":180106}]}
  void hold(const std::string& giver, const std::string& given) {
    std::vector<std::string> buffs = split(given);
    if (given.starts_with("{")) {
      // The split at commas has cut the document to pieces, so the ids are read from the parsed
      // document instead.
      buffs.clear();
      for (const Json& buff : Json::parse(given)["buffs"].items()) buffs.push_back(buff["id"].text());
    }
    // A giver is noted once for a buff, however many of its rows or skills grant it. Otherwise it
    // would clash with itself.
    for (const std::string& buff : buffs)
      if (std::vector<std::string>& givers = held[buff]; !std::ranges::count(givers, giver)) givers.push_back(giver);
  }
  // Plain attacks and active skills (types 0 and 1) give no lasting buffs.
  void holdSkill(const std::string& giver, const std::string& skill) {
    if (!skill.empty() && as<int>(Json(cellOf("base_skill", skill, "type"))) > 1) hold(giver, cellOf("base_skill", skill, "buffIds"));
  }

  Content& content;
  std::map<std::string, std::vector<std::string>> held;
};

}  // namespace

void Content::checkGivers() { Givers(*this).check(); }
