// Finds moves that can never hit, skills that can never be used, and waves that can never come.
#include <algorithm>
#include <cmath>

#include "engine/core/text.h"
#include "engine/io/files.h"
#include "tools/pack/pack.h"

// Checks content for fights by comparing its parts with each other, and changes nothing but the
// list of problems. checkMove looks at one move document by itself and reports through the
// callback that it gets. The methods of Content join tables by id and by model instead, so tables
// and ids have to be filled before they run. Where a table or file that they build on is missing,
// they return without a complaint.
static constexpr int framesInAStep = 2;
// Together with the two frames in a step this makes 60 frames a second. Speeds are per second,
// frame numbers count from the start of a clip.
static constexpr float stepsInASecond = 30;

static void checkMissile(const Json& missile, int frames, const std::string& place, const Content::Complaint& complain) {
  for (const int frame : listOf<int>(missile["castingFrames"]))
    if (frame > frames) complain(place, format("frame {0} lies beyond its clip", frame));
  const Json &speed = missile["speed"], &box = missile["hurtBox"];
  // The distance covered in one step, whatever the direction: a speed of 0, 0, 45 gives 1.5, which
  // is too far for a radius of 0.5 with its length of 1. At speed 30 both are equal, and that
  // passes.
  const float stride = std::hypot(as<float>(speed[0]), as<float>(speed[1]), as<float>(speed[2])) / stepsInASecond;
  // A box counts with its third size only, all other shapes with their diameter.
  const float length = box["shape"] == "box" ? as<float>(box["size"][2], 0.5f) : 2 * as<float>(box["radius"], 0.5f);
  if (stride > length) complain(place, "it flies further in a step than it is long, and so passes through its target");
}

void checkMove(const Json& move, const Content::Complaint& complain) {
  const int frames = as<int>(move["totalFrames"], 15);
  for (int i = 0; i < int(move["hits"].size()); ++i) {
    const int begin = as<int>(move["hits"][i]["activeFramesBegin"]), end = as<int>(move["hits"][i]["activeFramesEnd"], 2);
    // The end is exclusive: 4 to 6 spans two frames and passes, 4 to 5 spans one and could fall
    // between two steps. An end before the begin is caught here too.
    if (end - begin < framesInAStep) complain("hits." + text(i), "its window is shorter than a step");
    if (end > frames) complain("hits." + text(i), "its window lies beyond its clip");
  }
  for (int i = 0; i < int(move["projectiles"].size()); ++i)
    checkMissile(move["projectiles"][i], frames, "projectiles." + text(i), complain);
}

// Returns the skills from "1:10011,10012|2:10013", where 1 and 2 are careers.
static std::vector<std::string> ofAllCareers(const std::string& property) {
  std::string ids;
  // Without a colon, find gives npos, and adding 1 wraps it to 0, so the whole part is kept as
  // ids.
  for (const std::string& career : split(property, '|')) ids += "," + career.substr(career.find(':') + 1);
  return split(ids);
}

// Joins the skills of all careers with those in two plain columns. An id that stands in several of
// them is returned several times.
static std::vector<std::string> skillsOf(const Csv& fighters, const Csv::Row& row) {
  std::vector<std::string> ids = ofAllCareers(fighters.cell(row, "skillProperty"));
  for (const char* column : {"attacks", "skill"})
    for (const std::string& id : split(fighters.cell(row, column))) ids.push_back(id);
  return ids;
}

void Content::checkSkills() {
  if (!isFile(options.content + "/battle/moves.csv") || !tables.contains("base_skill")) return;
  const Csv moves = csv("battle/moves.csv");
  const Csv& skills = tables.at("base_skill");
  std::map<std::string, std::string> states, shares;  // columns of base_skill, by the id of the plain attack or active skill
  for (const Csv::Row& row : skills.rows) {
    // Higher types get no entry in states or shares. The checks below therefore ask
    // states.contains(id) before they look further, and such skills need no move.
    if (as<int>(skills.cell(row, "type")) > 1) continue;
    states[skills.cell(row, "id")] = skills.cell(row, "state");
    shares[skills.cell(row, "id")] = skills.cell(row, "data");
  }

  for (const auto& [name, fighters] : tables) {
    if (name != "base_pet" && name != "base_enemy") continue;
    for (const Csv::Row& fighter : fighters.rows)
      for (const std::string& id : skillsOf(fighters, fighter)) {
        const std::string model = fighters.cell(fighter, "urlSwf");
        const auto plays = [&](const Csv::Row& move) {
          // A prefix is enough: the state "attack" is met by a move "attack2" of the same model.
          // The call of at() would throw for an id without a state, so this may run only after the
          // test for one.
          return moves.cell(move, "model") == model && moves.cell(move, "move").starts_with(states.at(id));
        };
        // This asks for ids of every type, unlike states. If the table has no ids at all, the
        // brackets add an empty set and each skill is reported.
        if (!ids["base_skill"].contains(id)) wrong(fighter.file, fighter.line, "there is no skill " + id);
        if (states.contains(id) && std::ranges::none_of(moves.rows, plays))
          wrong(fighter.file, fighter.line, format("skill {0} needs a move {1} of {2} in battle/moves.csv", id, states.at(id), model));
        if (name == "base_enemy" && states.contains(id) && as<float>(shares.at(id), 1) != 1)
          wrong(fighter.file, fighter.line, format("skill {0}: a foe's blow is as hard as base_skill_damage says, its data must be 1", id));
      }
  }
}

// Finds heroes with a buff that raises the damage of skills, although none of their own skills deals any.
void Content::checkBonuses() {
  // Maps a key to its cells, each followed by a comma, and joins rows that share a key. So "1,"
  // means one row with a 1, "," one row with an empty cell, and an empty text no row or no table.
  const auto columnOf = [this](const char* table, const char* key, const char* column) {
    std::map<std::string, std::string> cells;
    if (const auto found = tables.find(table); found != tables.end())
      for (const Csv::Row& row : found->second.rows) cells[found->second.cell(row, key)] += found->second.cell(row, column) + ",";
    return cells;
  };
  const std::map<std::string, std::string> kinds = columnOf("base_skill", "id", "type"), blows = columnOf("base_skill", "id", "damageIds"),
                                           lasting = columnOf("base_skill", "id", "buffIds"),
                                           effects = columnOf("base_skill_buff", "id", "data"),
                                           starred = columnOf("base_grow_change", "pid", "buffs");
  const auto in = [](const std::map<std::string, std::string>& cells, const std::string& id) {
    const auto found = cells.find(id);
    return found == cells.end() ? "" : found->second;
  };
  const auto heroes = tables.find("base_pet");
  if (heroes == tables.end()) return;
  for (const Csv::Row& hero : heroes->second.rows) {
    const auto cell = [&](const char* column) { return heroes->second.cell(hero, column); };
    const std::vector<std::string> own = skillsOf(heroes->second, hero);
    // One skill of type 1 with something in damageIds is enough to make such a bonus useful, so
    // the hero is done.
    if (std::ranges::any_of(own, [&](const std::string& id) { return in(kinds, id) == "1," && in(blows, id) != ","; })) continue;
    // Gathers buffs from the hero's own row, from base_grow_change and from the skills below. The
    // commas between them keep neighbouring ids from running together.
    std::string given = cell("buffs") + "," + in(starred, cell("id"));
    for (const char* column : {"skillProperty", "skillAoyiProperty", "skillAwakeProperty"})
      for (const std::string& id : ofAllCareers(cell(column))) given += "," + in(lasting, id);
    // piecesOf doesn't split at colons, hence the replacement: "3:501" becomes 3 and 501. Pieces
    // that are no id of a buff find no effect and drop out.
    for (const std::string& id : piecesOf(replaced(given, ":", ",")))
      if (in(effects, id).starts_with("{\"hurtSkill"))
        wrong(hero.file, hero.line, format("{0} raises the damage of skills, and {1} has none that deals any", id, cell("id")));
  }
}

// Walks the document to any depth and knows two forms of a foe: id with amount, and eid with num.
// {"id":"7","amount":2} adds 7, while an amount of 0 throws and ends the walk.
static void addFoes(const Json& waves, std::set<std::string>& foes) {
  if (waves.has("amount") && as<int>(waves["amount"]) < 1) throw std::runtime_error("none of " + waves["id"].text() + " comes");
  if (waves.has("amount")) foes.insert(waves["id"].text());
  if (waves.has("eid") && waves.has("num")) foes.insert(waves["eid"].text());
  for (const Json& each : waves.items()) addFoes(each, foes);
  for (const auto& [key, each] : waves.members()) addFoes(each, foes);
}

void Content::checkWaves() {
  if (!isFile(options.content + "/battle/fighters.csv") || !tables.contains("base_enemy")) return;
  const Csv fighters = csv("battle/fighters.csv");
  const Csv& enemies = tables.at("base_enemy");
  // A foe is able if its row in base_enemy has a urlSwf that is also a model in
  // battle/fighters.csv.
  std::set<std::string> models, able;
  for (const Csv::Row& row : fighters.rows) models.insert(fighters.cell(row, "model"));
  for (const Csv::Row& row : enemies.rows)
    if (models.contains(enemies.cell(row, "urlSwf"))) able.insert(enemies.cell(row, "id"));

  for (const auto& [name, stages] : tables)
    for (const Csv::Row& row : stages.rows) {
      const std::string waves = stages.cell(row, "enemyData");
      // Declared outside the try, so foes found before an error are still checked. As a set, it
      // reports a foe once for each row, however many waves bring it.
      std::set<std::string> foes;
      try {
        // Cells that don't begin like JSON name no foes here and pass.
        if (waves.starts_with("{") || waves.starts_with("[")) addFoes(Json::parse(waves), foes);
      } catch (const std::exception& error) {
        // Takes errors of the parser as well as those of addFoes, so one bad row doesn't keep the
        // others from being checked.
        wrong(row.file, row.line, std::string("enemyData: ") + error.what());
      }
      for (const std::string& foe : foes)
        if (!able.contains(foe))
          wrong(row.file, row.line, "enemyData: foe " + foe + " needs a row in base_enemy and one in battle/fighters.csv");
    }
}
