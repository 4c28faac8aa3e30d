/*
 * Turns a stage's mission string into objects with readable text: allOf cuts it at '#', the
 * constructor finds each mission's row, and GetInfo replaces ids with names before it fills them
 * into the row's text.
 */
#include "data/stages/CopyMission_Vo.h"

#include "data/columns.h"
#include "data/equipment/EquipPort.h"
#include "data/fights/Base_enemy.h"
#include "data/heroes/HeroTables.h"

DESCRIBE("base_copy_mission", Base_copy_mission, void, id, info);
DESCRIBE("CopyMission_Vo", CopyMission_Vo, void, values, info);

static std::string nameInMission(const std::string& argument) {
  const auto nameOf = [&](const auto& table) {
    // The id is the piece after the underscore, so "enemy_101" looks up 101. An id without a row
    // leaves the argument as it is.
    const auto row = table.find(numberOf(argument, 1, '_'));
    return row ? row->name : argument;
  };
  if (argument.find("enemy_") != std::string::npos) return nameOf(Base_enemy::table);
  if (argument.find("equip_") != std::string::npos) return nameOf(EquipPort::ListBaseEquip);
  if (argument.find("skill_") != std::string::npos) return nameOf(HeroTables::ListBaseSkill);
  return argument;
}

std::string Base_copy_mission::GetInfo(std::string_view extra) const {
  const std::vector<std::string> parts = split(extra, ':');
  // A mission without arguments keeps its text unformatted. More than one colon gives an empty
  // text.
  if (parts.size() != 2) return parts.size() == 1 ? info : "";
  std::vector<std::string> names = split(parts[1]);
  for (std::string& name : names) name = nameInMission(name);
  return format(info, std::span<const std::string>(names));
}

CopyMission_Vo::CopyMission_Vo(std::string_view misStr) {
  baseVo = Base_copy_mission::table.find(numberOf(misStr, 0, ':'));
  values = split(pieceOf(misStr, 1, ':'));
  // Without a row, info stays empty, but values still holds the arguments.
  if (baseVo) info = baseVo->GetInfo(misStr);
}

List<CopyMission_Vo> CopyMission_Vo::allOf(std::string_view starMission) {
  List<CopyMission_Vo> missions;
  for (const std::string& entry : split(starMission, '#')) missions.add(make<CopyMission_Vo>(entry));
  return missions;
}
