// Checks that heroes have all their pictures, skills and rows. The game wouldn't report a missing one.
#include <algorithm>

#include "engine/core/text.h"
#include "tools/pack/pack.h"

void Content::checkHeroes() {
  constexpr const char* rows[] = {"base_skill_aoyiopen", "base_skill_awakeopen", "base_grow_change", "base_avatar"};
  // A cell of urlPic may list several names, and each one is looked up by itself. If the folder
  // has no bundle at all, each name counts as missing; that test comes first, so pictures->second
  // is never read from end().
  const auto needsPicture = [this](const Csv& table, const Csv::Row& unit, const char* folder) {
    const auto pictures = bundles.find(folder);
    for (const std::string& name : split(table.cell(unit, "urlPic")))
      if (pictures == bundles.end() || std::ranges::none_of(pictures->second, [&](const Piece& one) { return one.name == name; }))
        wrong(unit.file, unit.line, format("urlPic: there is no picture {0}/{1}", folder, name));
  };
  // The result of a fight shows a portrait of everyone in it, including wagon parts, turrets, mounts and beasts.
  for (const char* crew : {"base_pet", "base_ride", "base_animal"})
    if (const auto units = tables.find(crew); units != tables.end())
      for (const Csv::Row& unit : units->second.rows) needsPicture(units->second, unit, "icon/head");

  // A chapter's map shows the picture of its boss's model.
  std::map<std::string, std::string> models;
  // Keys have the form that copyIcon uses for a foe. An enemy with id 7 and urlSwf "Wolf" becomes
  // models["en_7"] = "foes/wolf", which is then looked up as a bundle's name.
  if (const auto foes = tables.find("base_enemy"); foes != tables.end())
    for (const Csv::Row& foe : foes->second.rows)
      models["en_" + foes->second.cell(foe, "id")] = "foes/" + lower(foes->second.cell(foe, "urlSwf"));
  // Only cells that begin with exactly this text are parsed. From data such as "en_7:1" the part
  // before the colon is the key into models; a foe that isn't in base_enemy yields an empty model
  // name.
  if (const auto stages = tables.find("base_copy"); stages != tables.end())
    for (const Csv::Row& stage : stages->second.rows)
      if (const std::string icon = stages->second.cell(stage, "copyIcon"); icon.starts_with(R"({"type":"b")"))
        if (const std::string model = models[split(Json::parse(icon)["data"].text(), ':')[0]]; !bundles.contains(model))
          wrong(stage.file, stage.line, "copyIcon: there is no picture " + model);

  std::set<std::string> buttons;  // skills that the player uses by a button
  // Without base_skill the set stays empty, and the check of skillProperty against buttons below
  // finds nothing to compare.
  if (const auto skills = tables.find("base_skill"); skills != tables.end())
    for (const Csv::Row& skill : skills->second.rows)
      if (skills->second.cell(skill, "state") == "Skill1") buttons.insert(skills->second.cell(skill, "id"));

  const auto heroes = tables.find("base_pet");
  if (heroes == tables.end()) return;
  for (const Csv::Row& hero : heroes->second.rows) {
    const std::string id = heroes->second.cell(hero, "id");
    // Rows of another card_type had their icon/head checked above, but need none of what follows.
    if (heroes->second.cell(hero, "card_type") != "1") continue;
    for (const char* folder : {"icon/roleHead", "icon/herobighead"}) needsPicture(heroes->second, hero, folder);
    for (const char* column : {"skillProperty", "skillAoyiProperty", "skillAwakeProperty"}) {
      // The colon belongs to the prefix: career 1 must not accept "12:30012", which begins with
      // "1" but not with "1:".
      const std::string skills = heroes->second.cell(hero, column), career = heroes->second.cell(hero, "career") + ":";
      if (!skills.starts_with(career))
        wrong(hero.file, hero.line, format("{0}: \"{1}\" doesn't begin with the hero's career, {2}", column, skills, career));
    }
    // If there is no colon, npos + 1 wraps to 0 and the whole cell is taken as the list.
    const std::string own = heroes->second.cell(hero, "skillProperty");
    const std::vector<std::string> skills = split(own.substr(own.find(':') + 1));
    // With "30011,30012,30022", shown is 30012. If 30012 is also the first skill in buttons, both
    // iterators are equal and all is well; if only 30022 is there, it gets reported.
    const auto shown = std::ranges::find_if(skills, [](const std::string& skill) { return skill.ends_with('2'); });
    const auto used = std::ranges::find_if(skills, [&](const std::string& skill) { return buttons.contains(skill); });
    // A hero without a button skill passes. One with a button skill but no id ending in 2 is
    // reported, as shown is then end().
    if (used != skills.end() && used != shown)
      wrong(hero.file, hero.line, format("skillProperty: the hero's page shows the first skill whose id ends in 2, not {0}", *used));
    for (const char* table : rows) {
      const auto found = tables.find(table);
      // The lambda reads found->second, so it may only run once found is known not to be end().
      // The order of the test below sees to that, and a missing table is reported for each hero.
      const auto isTheirs = [&](const Csv::Row& row) { return found->second.cell(row, "pid") == id; };
      if (found == tables.end() || std::ranges::none_of(found->second.rows, isTheirs))
        wrong(hero.file, hero.line, format("hero {0} needs a row in {1}", id, table));
    }
  }
}

// Checks the numbers in skill texts ("deals 110 % of the attack"): info_num has to match the columns that the fight uses. A text may also
// show a buff's number: "{b_221911_#hurtAllM#}".
void Content::checkFigures() {
  const auto skills = tables.find("base_skill");
  if (skills == tables.end()) return;
  for (const Csv::Row& skill : skills->second.rows) {
    // The id stands between "{b_" and the next underscore: in "{b_221911_#hurtAllM#}" that
    // underscore is at 9, so 9 - 0 - 3 = 6 characters are taken. Without one, the rest of the cell
    // is taken as the id.
    for (const std::string& cell : skill.cells)
      for (size_t at = cell.find("{b_"); at != cell.npos; at = cell.find("{b_", at + 1))
        if (const std::string buff = cell.substr(at + 3, cell.find('_', at + 3) - at - 3); !ids["base_skill_buff"].contains(buff))
          wrong(skill.file, skill.line, "its text names the buff " + buff + ", which isn't there");
    // info_num holds objects within an object: the inner keys are columns of base_skill, the inner
    // values the percentages told. The outer names play no part in the comparison.
    if (const std::string told = skills->second.cell(skill, "info_num"); !told.empty())
      for (const auto& [name, figures] : Json::parse(told).members())
        for (const auto& [column, figure] : figures.members()) {
          const float taken = 100 * as<float>(Json(skills->second.cell(skill, column)));
          // Floats rarely match exactly after the multiplication, so a difference of up to 0.01
          // passes. A column with 1.1 agrees with a told 110; one with 1.15 is reported as 115.
          if (std::abs(as<float>(figure) - taken) > 0.01f)
            wrong(skill.file, skill.line, format("info_num tells {0} as {1}, but the fight takes {2}", column, figure.text(), taken));
        }
  }
}
