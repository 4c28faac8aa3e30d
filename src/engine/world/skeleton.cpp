/*
 * Draws a figure from slots, which are pictures placed relative to its foot, and moves them with
 * the posture of the animator's clip. For each pass, drawSlots has stand() work out place, posture
 * and gait from the camera, the object and the animator; drawSlot then picks the film's frame and
 * puts its corners on the screen. A body that was painted only standing goes through drawWalking
 * in pieces. `worn` holds the slots in use: slots() fills it when it is empty, and stand, room and
 * frontBy read it as it is.
 */
#include "engine/world/skeleton.h"

#include "engine/draw/display.h"
#include "engine/motion/animator.h"
#include "engine/scene/loop.h"
#include "engine/world/film.h"
#include "engine/world/gait.h"
#include "engine/world/ground.h"

DESCRIBE("SkeletonSlot", SkeletonSlot, void, name, picture, at, width, depth, turn, roll, tint);
DESCRIBE("SkeletonSkin", SkeletonSkin, void, name, slots);
DESCRIBE("SkeletonData", SkeletonData, void, slots, skins, shadow, agility);
DESCRIBE("Skeleton", Skeleton, Visible, art, data, foe, shadow, tint, applyRootMotion, animator, SetSkin, SetSlotsToSetupPose);

static constexpr float figurePixel = .0045f;  // world units per pixel: a man is one unit high
static constexpr float toRadians = 3.14159265f / 180;
static constexpr std::string_view bodySlot = "body_2";

// --- slots and skins

const SkeletonSlot* SkeletonData::attachment(std::string_view skin, std::string_view slot) const {
  // The result points into `skins`, so it is valid only until they change.
  const auto known = std::ranges::find(skins, skin, &SkeletonSkin::name);
  if (known == skins.end()) return nullptr;
  const auto found = std::ranges::find(known->slots, slot, &SkeletonSlot::name);
  return found == known->slots.end() ? nullptr : &*found;
}

std::vector<SkeletonSlot> Skeleton::setupPose() const {
  static const std::vector<SkeletonSlot> ofAMan{
      {.name = "back_3"}, {.name = std::string(bodySlot)}, {.name = "head_1"}, {.name = "weapon_4"}};
  // Slots come from the data if it has some, else from the standard list of a man.
  std::vector<SkeletonSlot> all = data && !data->slots.empty() ? data->slots : ofAMan;
  for (SkeletonSlot& slot : all) {
    if (slot.name == bodySlot && !art.empty()) slot.picture = "units/" + art;
    // The skin's slot replaces the whole entry, including the picture that `art` has just set.
    if (const SkeletonSlot* ofSkin = data ? data->attachment(skin, slot.name) : nullptr) slot = *ofSkin;
  }
  return all;
}

void Skeleton::SetSlotsToSetupPose() { worn = setupPose(); }

const std::vector<SkeletonSlot>& Skeleton::slots() {
  if (worn.empty()) SetSlotsToSetupPose();
  return worn;
}

void Skeleton::SetAttachment(const std::string& slot, const SkeletonSlot& attachment) {
  // Fills `worn` first; otherwise a change before the first drawing would find no slot and be
  // lost.
  slots();
  const auto found = std::ranges::find(worn, slot, &SkeletonSlot::name);
  if (found == worn.end()) return;
  *found = attachment;
  // The attachment may come with another name. The slot keeps its own, so that it is found the
  // next time.
  found->name = slot;
  // Slots are drawn in this order, so the farthest comes first and nearer ones cover it. Being
  // stable, the sort leaves slots of equal depth in their order.
  std::ranges::stable_sort(worn, std::greater(), &SkeletonSlot::depth);
}

void Skeleton::SetSlotToSetupPose(std::string_view name) {
  // setupPose returns a new list, so neither argument points into `worn`, which SetAttachment
  // overwrites.
  for (const SkeletonSlot& slot : setupPose())
    if (slot.name == name) SetAttachment(slot.name, slot);
}

std::string Skeleton::inColours(std::string picture) const {
  if (!foe) return picture;
  // "units/x" becomes "foes/x": only the 5 letters before the slash are replaced. Other pictures
  // carry their side inside their name.
  return picture.starts_with("units/") ? picture.replace(0, 5, "foes") : replaced(std::move(picture), "-own-", "-foe-");
}

std::string Skeleton::pictureOf(const SkeletonSlot& slot) const {
  // The skin may also name another unit. That counts only for a body that still shows the picture
  // from `art`, not for one that a skin or an attachment has replaced.
  const bool otherUnit = slot.name == bodySlot && !skin.empty() && skin != "default" && !art.empty() && slot.picture == "units/" + art;
  // As long as there is no description of the other unit's picture, the slot's own picture is
  // used.
  if (std::string other = otherUnit ? inColours("units/" + skin) : ""; otherUnit && pictureAbout(other)) return other;
  return inColours(slot.picture);
}

// --- loading

// Returns one of the two sizes in which frames are kept. They are stretched to the size that is shown.
static float cutFor(float shown) { return shown < .65f ? .5f : 1; }

bool Skeleton::askForPictures() {
  bool all = true;
  for (const SkeletonSlot& slot : slots()) {
    if (!display || slot.picture.empty()) continue;
    const std::string picture = pictureOf(slot);
    const Json* about = pictureAbout(picture);
    const bool isCut = about && about->has("play") && display->painter.target == Painter::Target::window;
    // The loop doesn't stop at the first missing picture, so that all of them are asked for in the
    // same call. For a cut film, the first frame in the smaller size is enough.
    all &= about && (!isCut || display->pictures.frame(picture, 0, cutFor(0)).sprite);
  }
  return all;
}

void Skeleton::Initialize(bool overwrite) {
  if (overwrite) SetSlotsToSetupPose();
  // Waits for missing pictures, but for no longer than one second of real time.
  if (!askForPictures()) waitsUntil = loop.realTime + 1;
}

bool Skeleton::initializing() {
  // Once everything is there, a time of 0 ends the waiting early. After the second has passed,
  // nothing is asked here any more.
  if (loop.realTime < waitsUntil && askForPictures()) waitsUntil = 0;
  return loop.realTime < waitsUntil;
}

void Skeleton::onEnable() {
  Visible::onEnable();
  if (!animator) animator = object().get<Animator>();
  askForPictures();
}

void Skeleton::onLate() {
  // In stand(), a leader goes before the follower's own animator, so all of them show the same
  // moment.
  for (const Ref<Skeleton>& follower : synchronised)
    if (follower) follower->leader = animator;
}

// --- drawing

static Vec2 turnedBy(Vec2 point, float radians) {  // clockwise
  // With y upwards, a quarter turn takes (0, 1) to (1, 0).
  const float c = std::cos(radians), s = std::sin(radians);
  return {c * point.x + s * point.y, c * point.y - s * point.x};
}

// Place and posture of the whole figure in this frame.
struct Skeleton::Stand {
  Animator::Moment moment;
  Posture posture;
  Vec2 foot;    // on the screen
  float scale;  // screen units per unit of the figure
  float side;   // -1: mirrored
  float roll;
  float travelled;                     // distance forwards, for its wheels
  float wide = .8f;                    // width of its shadow
  std::optional<Gait> gait;            // for a figure that was only painted standing
  float walk = 0, step = 0, rise = 0;  // how much it walks; progress in a step; how high that lifts everything but its feet

  Vec2 onScreen(Vec2 point) const {
    // The order matters: stretch, lean and shift belong to the figure and come before the
    // mirroring, so that leaning forwards stays forwards on both sides. The roll is as the camera
    // sees it and comes after. Only the last step turns y downwards, for the screen.
    point = turnedBy({point.x * posture.stretch.x, point.y * posture.stretch.y}, posture.lean * toRadians) + posture.shift;
    point = turnedBy({point.x * side, point.y}, roll);
    return foot + Vec2{point.x, -point.y} * scale;
  }
};

static bool isUnpainted(const AnimationClip& clip, const Json* body) {
  // Without a description of the body this is false, so the usual postures are played.
  return !clip.unpainted.empty() && body && paintedFilm(*body, clip).empty();
}

static Posture postureOf(const Animator::Moment& moment, const Json* body) {
  if (!moment.clip) return {};
  const AnimationClip& clip = *moment.clip;
  // The length is tested because fmod by 0 gives no number.
  return postureAt(isUnpainted(clip, body) ? clip.unpainted : clip.postures,
                   float(clip.loop && clip.length > 0 ? std::fmod(moment.seconds, clip.length) : moment.seconds));
}

// Returns how far the figure is in a step. Its steps fit the distance that it covers. If something stops it, it walks on the spot.
float Skeleton::steps(const Pose& pose) {
  // Gait::steps expects heights of a man, so the distance is divided by the scale; the .01
  // prevents a division by 0.
  const float passed = float(loop.time - steppedAt), way = (pose.position - stood).length() / std::max(std::abs(pose.scale.y), .01f);
  // If no time has passed since the last call, the step stays, so the back and the front of a
  // figure match. After a gap of .5 s or more, the distance is ignored, as it says nothing about
  // walking.
  if (passed > 0 && passed < .5f) stepped = std::fmod(stepped + Gait::steps(way, passed), 1.f);
  stood = pose.position;
  steppedAt = loop.time;
  // Number 20 is 3/17 of a step ahead. The sum can exceed 1, which makes no difference to the
  // sines and cosines that use it.
  return stepped + float(object().id() % 17) / 17;  // figures don't all march in step
}

// Returns 1 if the figure walks but was only painted standing, so that its legs have to be moved, else 0.
static float walkOf(const Animator::Moment& moment, const Json* body) {
  return moment.clip && !moment.clip->film.empty() && moment.clip->film[0] == "move" && isUnpainted(*moment.clip, body) ? 1 : 0;
}

Skeleton::Stand Skeleton::stand(const Camera& camera) {
  const Pose pose = object().world();
  const Quat seen = camera.object().world().rotation.inverse() * pose.rotation;
  const Vec3 up = seen * Vec3(0, 1, 0);
  Stand stand{};
  stand.foot = camera.toScreen(pose.position);
  stand.scale = camera.scaleAt(pose.position) * std::abs(pose.scale.y);
  // A negative scale mirrors the figure, and so does turning it away from the camera; both
  // together cancel out. Seen exactly from the side, it counts as not mirrored.
  stand.side = (seen * Vec3(pose.scale.x, 0, 0)).x < -1e-4f ? -1 : 1;
  // The absolute value keeps the roll between -90 and 90 degrees, even if the figure is upside
  // down.
  stand.roll = std::atan2(up.x, std::abs(up.y));
  // Multiplied by the side, the way ahead is positive in both directions, and wheels turn
  // forwards.
  stand.travelled = (pose.position.x + groundPassed) * stand.side;

  if (const Ref<Animator>& played = leader ? leader : animator) {
    const auto body = std::ranges::find(worn, bodySlot, &SkeletonSlot::name);
    const Json* about = body == worn.end() ? nullptr : pictureAbout(pictureOf(*body));
    stand.moment = played->shown();
    // Figures don't all breathe in step.
    if (stand.moment.clip && stand.moment.clip->loop) stand.moment.seconds += double(object().id() % 17) * .13;
    stand.posture = postureOf(stand.moment, about);
    stand.walk = walkOf(stand.moment, about);
    if (played->IsInTransition()) {
      // The weight leads from the fading clip at 0 to the new one at 1. `walk` is blended in the
      // same way, so the legs come to rest gradually.
      stand.posture = mix(postureOf(played->fading(), about), stand.posture, played->weight());
      stand.walk = mix(walkOf(played->fading(), about), stand.walk, played->weight());
    }
    // `about` needs no test here: walk is above 0 only if isUnpainted was true, and that requires
    // a description. Seated figures get no gait.
    if (const Json* gait = stand.walk > 0 && !seat ? about->find("gait") : nullptr) stand.gait.emplace(*gait);
    // Example: a frame 300 pixels wide gives 300 * .0045 * .85, about 1.15; narrow ones keep .8.
    if (about) stand.wide = std::max(stand.wide, as<float>((*about)["frames"][0][2]) * figurePixel * .85f);
  }
  if (stand.gait) {
    stand.step = steps(pose) * 2 * 3.14159265f;
    stand.rise = stand.walk * stand.gait->rise(stand.step);
    // Lifts the whole figure. pieces() lowers the feet by the same height.
    stand.posture.shift.y += stand.rise;
    if (!stand.gait->legs.empty()) stand.posture.lean += 1.5f * std::sin(stand.step) * stand.walk;
  }
  const float alpha = stand.posture.alpha;
  stand.posture = mix(Posture(), stand.posture, data ? data->agility : 1);
  // The agility weakens movements, but must not weaken fading, so the opacity is put back.
  stand.posture.alpha = alpha;
  aside = {stand.posture.shift.x, stand.posture.shift.y - stand.rise};
  // Puts the hips on the seat and keeps only half of the shift and a third of the lean. Stretch
  // and glow return to their defaults.
  if (seat) stand.posture = {.shift = stand.posture.shift * .5f + *seat - Vec2{0, hips}, .lean = stand.posture.lean * .3f, .alpha = alpha};
  return stand;
}

float Skeleton::frontBy() const {
  float nearest = 0;
  // Negative depths are in front. Without any, the result is 0, which means that there is no
  // separate front.
  for (const SkeletonSlot& slot : worn) nearest = std::max(nearest, -slot.depth);
  return nearest * std::abs(object().world().scale.y);
}

Vec2 Skeleton::room() const {
  Vec2 room{1.1f, 1.25f};
  for (const SkeletonSlot& slot : worn) {
    const Json* about = slot.picture.empty() ? nullptr : pictureAbout(pictureOf(slot));
    if (!about) continue;
    const Vec2 size = as<Vec2>((*about)["size"], {1, 1});
    const bool isAnchored = about->has("frames");  // false: it is placed by its middle
    // Without frames, the picture is placed by its middle, so half of its height is above.
    const float wide = as<float>((*about)["frames"][0][2], size.x), above = as<float>((*about)["frames"][0][5], size.y / 2);
    const float pixel = slot.width > 0 ? slot.width / wide : figurePixel;
    // Slots can only enlarge the room. A frame 300 pixels wide and 260 above its anchor needs 1.35
    // by 1.17 + .1 = 1.27.
    room = {std::max(room.x, wide * pixel), std::max(room.y, slot.at.y + above * pixel + (isAnchored ? .1f : 0))};
  }
  return seat ? room + Vec2{.3f, seat->y - hips} : room;
}

Vec3 Skeleton::extent() const {
  const float half = std::max(.5f, data ? data->shadow / 2 : 0) * std::abs(object().world().scale.y);
  return {half, half, 0};
}

void Skeleton::drawSlots(const Camera& camera, bool front) {
  Painter& painter = display->painter;
  // Nothing is drawn now, but the pictures are asked for all the same.
  if (painter.unseen) return void(askForPictures());
  // Has to come before stand(), which looks for the body in `worn`.
  slots();
  const Stand now = stand(camera);
  if (now.scale <= 0 || now.posture.alpha <= 0) return;
  painter.now.tint = times(painter.now.tint, tint.at(std::min(now.posture.alpha, 1.f)));
  if (!front) {
    // Light and adding are changed for the shadow and the glow only. The tint above was set
    // before, so it stays for the slots too.
    const Painter::State before = painter.now;
    painter.now.light = Colour(0);
    // With a scale of 100, a width of .8 gives a shadow of 80 by 25.6; from a width of 1.25 on,
    // the height stays at 40.
    const float wide = (data ? data->shadow : now.wide) * now.scale, high = std::min(wide * .32f, now.scale * .4f);
    // The shadow follows the figure sideways but not upwards, so it stays on the ground during a
    // jump.
    const Vec2 below = now.foot + Vec2{now.posture.shift.x * now.side * now.scale, 0};
    if (shadow) painter.draw(display->pictures.kit("shade").sprite, {below.x - wide / 2, below.y - high * (data ? .7f : .5f), wide, high});
    painter.now.add = true;
    const Vec2 chest = now.onScreen({0, .5f});
    if (now.posture.glow > 0)
      painter.draw(display->pictures.kit("glow").sprite, {chest.x - now.scale, chest.y - now.scale, now.scale * 2, now.scale * 2},
                   Colour(0xFFD98A, std::min(now.posture.glow, 1.f)));
    painter.now = before;
  }
  // Each slot belongs to exactly one of the two passes, depending on the sign of its depth.
  for (const SkeletonSlot& slot : worn)
    if (!slot.picture.empty() && (slot.depth < 0) == front) drawSlot(slot, now);
}

void Skeleton::drawSlot(const SkeletonSlot& slot, const Stand& stand) const {
  Pictures& pictures = display->pictures;
  const std::string picture = pictureOf(slot);
  const Json* about = pictureAbout(picture);
  if (!about) return;
  const float wide = as<float>((*about)["frames"][0][2], as<Vec2>((*about)["size"], {1, 1}).x);
  const float pixel = slot.width > 0 ? slot.width / wide : figurePixel;
  const float cut = cutFor(pixel * stand.scale);
  const int number = stand.moment.clip ? filmFrame(picture, *about, *stand.moment.clip, stand.moment.seconds) : 0;
  Pictures::Frame frame = pictures.frame(picture, number, cut);
  if (!frame.sprite) return;

  // Sizes of the frame are in pixels of the cut. A picture 300 wide has 150 at a cut of .5, and
  // dividing by the cut gives the same width in the world.
  const float unit = pixel / cut;
  const float left = -frame.anchor.x * unit, right = left + frame.size.x * unit, top = frame.anchor.y * unit;
  // A seated figure is cut off at its hips, as far as they lie within this picture.
  const float lowest = top - frame.size.y * unit, bottom = seat ? std::clamp(hips - slot.at.y, lowest, top) : lowest;
  if (stand.gait && slot.name == bodySlot)
    return drawWalking(frame.sprite, {left / pixel, top / pixel, (right - left) / pixel, (top - lowest) / pixel}, pixel, slot, stand);
  // Shortens the sprite by the same share as the corners; otherwise the whole picture would be
  // squeezed into the upper part.
  frame.sprite.h *= (top - bottom) / (top - lowest);
  // `roll` works as a wheel's radius: distance divided by radius is the angle in radians, so a
  // distance of 1 turns a radius of .5 by 2.
  const float turn = slot.turn * toRadians + (slot.roll > 0 ? stand.travelled / slot.roll : 0);
  const auto corner = [&](float x, float y) { return stand.onScreen(slot.at + turnedBy({x, y}, turn)); };
  display->painter.corners(frame.sprite, {corner(left, top), corner(right, top), corner(left, bottom), corner(right, bottom)}, slot.tint,
                           slot.tint);
}

// Draws a walking figure piece by piece. painted: the sprite's place, upwards from the feet, in pixels of the picture.
void Skeleton::drawWalking(const Sprite& sprite, Rect painted, float pixel, const SkeletonSlot& slot, const Stand& stand) const {
  // The rise is in units of the figure, while the pieces are measured in pixels of the picture.
  for (const GaitPiece& piece : stand.gait->pieces(painted, stand.step, stand.walk, stand.rise / pixel)) {
    const auto [left, right, upper, lower, rises, near, far] = piece;
    // The sprite may be kept in another size than the picture was painted, so places have to be
    // converted.
    const float across = sprite.w / painted.w, down = sprite.h / painted.h;
    Sprite cut = sprite;
    cut.x += (left - painted.x) * across, cut.w = (right - left) * across;
    // Pieces are measured upwards, the sprite downwards, so the distance from the upper edge
    // counts.
    cut.y += (painted.y - upper) * down, cut.h = (upper - lower) * down;
    const auto corner = [&](float x, float y, Vec2 moved) { return stand.onScreen(slot.at + (Vec2{x, y} + moved) * pixel); };
    display->painter.corners(
        cut, {corner(left, upper, rises), corner(right, upper, rises), corner(left, lower, near), corner(right, lower, far)}, slot.tint,
        slot.tint);
  }
}
