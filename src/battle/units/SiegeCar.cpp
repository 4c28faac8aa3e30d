#include "battle/units/SiegeCar.h"

#include "engine/core/log.h"
#include "engine/physics/collider.h"

DESCRIBE("M.Battle.SiegeCar", SiegeCar, Character, lv, wallCollider);

void SiegeCar::onCreate() {
  if (stationPos.empty()) UpdateStationPos();
  Character::onCreate();
}

static void collectDescendants(const SceneObject& parent, std::vector<SceneObject*>& to) {
  for (SceneObject* child : parent.children()) {
    to.push_back(child);
    collectDescendants(*child, to);
  }
}

// Of "Level1_per2" or "Level1_Atk".
static std::optional<int> slotOf(const std::string& name) {
  const std::string kind = splitAll(name, "_")[1];
  if (kind.starts_with("Atk")) return 9;
  if (!kind.starts_with("per")) return {};
  if (int slot; read(Json(kind.substr(3)), slot)) return slot;
  logError(format("the station {0} has no number", name));
  return {};
}

void SiegeCar::UpdateStationPos() {
  stationPos.clear();
  std::vector<SceneObject*> parts;
  collectDescendants(object(), parts);
  for (int level = 1; level <= lv; ++level)
    for (SceneObject* part : parts) {
      if (!part->name.starts_with(format("Level{0}_", level))) continue;
      if (const std::optional<int> slot = slotOf(part->name)) stationPos.push_back({level, *slot, part});
    }
  const auto shooting = std::ranges::find(parts, "Level_Shoot", &SceneObject::name);
  if (shooting != parts.end()) stationPos.push_back({-1, 0, *shooting});
}

Ref<SceneObject> SiegeCar::GetStationPos(int level, int pos) const {
  for (const StationPosStru& station : stationPos)
    if (station.lv == level && station.pos == pos) return station.tr;
  return nullptr;
}

Ref<SceneObject> SiegeCar::station(int code) const { return code == 0 ? GetStationPos(-1, 0) : GetStationPos(code / 10, code % 10); }

void SiegeCar::Initialize() {
  Character::Initialize();
  InitSiegeCarData();
}

void SiegeCar::InitSiegeCarData() { m_isPlayer = m_isPlayer.value_or(false); }

void SiegeCar::WhiteShine() {
  Character::WhiteShine();
  if (stageObjectTag() == StageObjectTag::Player) flashMesh(false);
}

void SiegeCar::RedShine() {
  Character::RedShine();
  if (stageObjectTag() == StageObjectTag::Player) flashMesh(true);
}

void SiegeCar::StopAI() {
  Character::StopAI();
  stopNavigation();
}
