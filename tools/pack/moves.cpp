// Moves that could never land, skills that could never be used, and waves that could never come.
#include <algorithm>
#include <cmath>

#include "engine/core/text.h"
#include "engine/io/files.h"
#include "tools/pack/pack.h"

static constexpr int framesInAStep = 2;
static constexpr float stepsInASecond = 30;

static void checkMissile(const Json& missile, int frames, const std::string& place, const Content::Complaint& complain) {
  for (const int frame : listOf<int>(missile["castingFrames"]))
    if (frame > frames) complain(place, format("frame {0} lies beyond its clip", frame));
  const Json &speed = missile["speed"], &box = missile["hurtBox"];
  const float stride = std::hypot(as<float>(speed[0]), as<float>(speed[1]), as<float>(speed[2])) / stepsInASecond;
  const float length = box["shape"] == "box" ? as<float>(box["size"][2], 0.5f) : 2 * as<float>(box["radius"], 0.5f);
  if (stride > length) complain(place, "it flies further in a step than it is long, and so passes through its target");
}

void checkMove(const Json& move, const Content::Complaint& complain) {
  const int frames = as<int>(move["totalFrames"], 15);
  for (int i = 0; i < int(move["hits"].size()); ++i) {
    const int begin = as<int>(move["hits"][i]["activeFramesBegin"]), end = as<int>(move["hits"][i]["activeFramesEnd"], 2);
    if (end - begin < framesInAStep) complain("hits." + text(i), "its window is shorter than a step");
    if (end > frames) complain("hits." + text(i), "its window lies beyond its clip");
  }
  for (int i = 0; i < int(move["projectiles"].size()); ++i)
    checkMissile(move["projectiles"][i], frames, "projectiles." + text(i), complain);
}

static std::string cellOf(const Csv& sheet, const Csv::Row& row, std::string_view column) {
  return sheet.column(column) < 0 ? "" : row.cells[size_t(sheet.column(column))];
}

static std::vector<std::string> skillsOf(const Csv& fighters, const Csv::Row& row) {
  std::string ids = cellOf(fighters, row, "attacks") + "," + cellOf(fighters, row, "skill");
  for (const std::string& career : split(cellOf(fighters, row, "skillProperty"), '|')) ids += "," + career.substr(career.find(':') + 1);
  return split(ids);
}

void Content::checkSkills() {
  if (!isFile(options.content + "/battle/moves.csv") || !tables.contains("base_skill")) return;
  const Csv moves = csv("battle/moves.csv");
  const Csv& skills = tables.at("base_skill");
  std::map<std::string, std::string> states;  // of those that are cast: plain attacks and skills
  for (const Csv::Row& row : skills.rows)
    if (as<int>(cellOf(skills, row, "type")) <= 1) states[cellOf(skills, row, "id")] = cellOf(skills, row, "state");

  for (const auto& [name, fighters] : tables) {
    if (name != "base_pet" && name != "base_enemy") continue;
    for (const Csv::Row& fighter : fighters.rows)
      for (const std::string& id : skillsOf(fighters, fighter)) {
        const std::string model = cellOf(fighters, fighter, "urlSwf");
        const auto plays = [&](const Csv::Row& move) {
          return cellOf(moves, move, "model") == model && cellOf(moves, move, "move").starts_with(states.at(id));
        };
        if (states.contains(id) && std::ranges::none_of(moves.rows, plays))
          wrong(fighter.file, fighter.line, format("skill {0} needs a move {1} of {2} in battle/moves.csv", id, states.at(id), model));
      }
  }
}

static void addFoes(const Json& waves, std::set<std::string>& foes) {
  if (waves.has("amount")) foes.insert(waves["id"].text());
  if (waves.has("eid") && waves.has("num")) foes.insert(waves["eid"].text());
  for (const Json& each : waves.items()) addFoes(each, foes);
  for (const auto& [key, each] : waves.members()) addFoes(each, foes);
}

void Content::checkWaves() {
  if (!isFile(options.content + "/battle/fighters.csv") || !tables.contains("base_enemy")) return;
  const Csv fighters = csv("battle/fighters.csv");
  const Csv& enemies = tables.at("base_enemy");
  std::set<std::string> models, able;
  for (const Csv::Row& row : fighters.rows) models.insert(cellOf(fighters, row, "model"));
  for (const Csv::Row& row : enemies.rows)
    if (models.contains(cellOf(enemies, row, "urlSwf"))) able.insert(cellOf(enemies, row, "id"));

  for (const auto& [name, stages] : tables)
    for (const Csv::Row& row : stages.rows) {
      const std::string waves = cellOf(stages, row, "enemyData");
      std::set<std::string> foes;
      try {
        if (waves.starts_with("{") || waves.starts_with("[")) addFoes(Json::parse(waves), foes);
      } catch (const std::exception& error) {
        wrong(row.file, row.line, std::string("enemyData: ") + error.what());
      }
      for (const std::string& foe : foes)
        if (!able.contains(foe))
          wrong(row.file, row.line, "enemyData: foe " + foe + " needs a row in base_enemy and one in battle/fighters.csv");
    }
}
