/*
 * Finds the wagon's stations among its children by name, and leaves moving copies of figures
 * behind when a unit breaks, falls off or stands as a winner. UpdateStationPos fills `stationPos`,
 * which GetStationPos and station only search, so it must run again when the children or `lv`
 * change. Break, StandOn and ThrowOff all go through leaveLikeness and differ in the clip and in
 * whether the original figure is turned off.
 */
#include "battle/units/SiegeCar.h"

#include "battle/moves/MoveSetScript.h"
#include "engine/core/log.h"
#include "engine/motion/animator.h"
#include "engine/physics/collider.h"
#include "engine/world/skeleton.h"

DESCRIBE("M.Battle.SiegeCar", SiegeCar, Character, lv, wallCollider, breaking);

void SiegeCar::onCreate() {
  if (stationPos.empty()) UpdateStationPos();
  Character::onCreate();
}

// Puts a parent before its own children. GetStationPos returns the first match, so this order
// decides which of two stations with the same name counts.
static void collectDescendants(const SceneObject& parent, std::vector<SceneObject*>& to) {
  for (SceneObject* child : parent.children()) {
    to.push_back(child);
    collectDescendants(*child, to);
  }
}

// Returns the slot in a station's name: 2 for "Level1_per2", 9 for "Level1_Atk".
static std::optional<int> slotOf(const std::string& name) {
  // Index 1 exists because the caller has already matched the prefix "Level1_" with its
  // underscore.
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
      // The underscore keeps level 1 from also taking "Level10_per1". Levels above `lv` are left
      // out.
      if (!part->name.starts_with(format("Level{0}_", level))) continue;
      if (const std::optional<int> slot = slotOf(part->name)) stationPos.push_back({level, *slot, part});
    }
  // This name has no level number, so the loop above can't match it.
  const auto shooting = std::ranges::find(parts, "Level_Shoot", &SceneObject::name);
  if (shooting != parts.end()) stationPos.push_back({-1, 0, *shooting});
}

Ref<SceneObject> SiegeCar::GetStationPos(int level, int pos) const {
  for (const StationPosStru& station : stationPos)
    if (station.lv == level && station.pos == pos) return station.tr;
  return nullptr;
}

// 12 is slot 2 of level 1, 19 is the attack station of level 1. A slot above 9 can't be written as
// a code: 10 + 12 would mean level 2, slot 2.
Ref<SceneObject> SiegeCar::station(int code) const { return code == 0 ? GetStationPos(-1, 0) : GetStationPos(code / 10, code % 10); }

void SiegeCar::Initialize() {
  Character::Initialize();
  InitSiegeCarData();
}

void SiegeCar::InitSiegeCarData() {
  m_isPlayer = m_isPlayer.value_or(false);
  // Break turns the figure off, so a wagon that is set up again has to turn it on.
  if (const Ref<Skeleton> looks = object().getBelow<Skeleton>()) looks->enable(true);
}

// --- the wagon's end

// Leaves a copy of a figure, as the unit itself is soon removed. The copy plays the clip once and disappears or, with `stays`, repeats it.
static Ref<SceneObject> leaveLikeness(Skeleton& looks, const Ref<AnimationClip>& clip, bool stays = false) {
  const Ref<SceneObject> likeness = create("Likeness");
  likeness->setWorld(looks.object().world());
  const Ref<Skeleton> figure = likeness->add<Skeleton>();
  figure->art = looks.art;
  figure->data = looks.data;
  figure->foe = looks.foe;
  figure->tint = looks.tint;
  figure->SetSkin(looks.Skin());
  figure->SetSlotsToSetupPose();
  // Attachments come last, so that the slots' present ones replace those of the setup pose.
  for (const SkeletonSlot& slot : looks.slots()) figure->SetAttachment(slot.name, slot);

  if (!clip) return likeness;  // without a clip, the copy doesn't move
  const Ref<Animator> player = likeness->add<Animator>();
  player->animation = make<Animation>();
  AnimationState& end = player->animation->states.emplace_back();
  end.name = "End";
  end.clip = clip;
  end.loop = stays;
  figure->animator = player;
  player->Play(end.name);
  // A copy that stays gets no timer, and neither does one without a clip, which has returned
  // above.
  if (!stays) player->after(clip->length, [likeness] { destroy(likeness); });
  return likeness;
}

void SiegeCar::Break() {
  const Ref<Skeleton> looks = object().getBelow<Skeleton>();
  if (!looks || !breaking) return;
  const Ref<Skeleton> wreck = leaveLikeness(*looks, breaking)->get<Skeleton>();
  wreck->SetSkin("wreck");
  // Without this, the slots would keep the attachments copied from the whole wagon.
  wreck->SetSlotsToSetupPose();
  looks->enable(false);
}

void SiegeCar::StandOn(const Character& unit) {
  const Ref<Skeleton> looks = unit.object().getBelow<Skeleton>(false);
  const Ref<MoveSetScript> moves = unit.moveSetScript();
  if (!looks || !looks->running()) return;
  // Without basic moves the winner is still shown, but motionless. ThrowOff gives up in that case.
  leaveLikeness(*looks, moves && moves->basicMoves ? moves->basicMoves->idle->clip1 : nullptr, true);
  looks->enable(false);
}

void SiegeCar::ThrowOff(const Character& unit) {
  constexpr float high = 1.4f, nearer = -.8f;  // the unit flies up a little, and lands in front of the wheels
  const Ref<Skeleton> looks = unit.object().getBelow<Skeleton>(false);
  const Ref<MoveSetScript> moves = unit.moveSetScript();
  if (!looks || !looks->running() || !moves || !moves->basicMoves) return;
  const Ref<SceneObject> likeness = leaveLikeness(*looks, moves->basicMoves->diedFromStanding->clip1);
  likeness->get<Skeleton>()->shadow = false;
  // The id spreads the landing places over seven lanes: id 12 gives 5 - 3 = 2, so .7 to the side.
  // The height ends at the wagon's own.
  const Vec3 from = likeness->position(), way{float(unit.object().id() % 7 - 3) * .35f, object().position().y - from.y, nearer};
  const auto fly = [likeness, from, way](float part) {
    // The arch adds at most 1.4 * .25 = .35, at half-way. With a drop of 1, the unit is .2 above
    // its start after a quarter of the flight and 1 below it at the end.
    likeness->setPosition(from + Vec3(way.x * part, way.y * part * part + high * part * (1 - part), way.z * part));
  };
  // The curve is already in `fly`, so the time itself must run evenly.
  tween(.55, {likeness.get(), fly}, {.ease = EaseType::linear});
}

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
