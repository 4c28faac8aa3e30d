// A fighter's looks and sounds besides moves: flashes, fading, flight and talk.
#include "battle/objects/TargetController.h"
#include "battle/session/neighbours.h"
#include "battle/units/Character.h"
#include "engine/motion/animator.h"
#include "engine/motion/tween.h"
#include "engine/world/skeleton.h"
#include "stage/models/Transparency.h"
#include "stage/sound/SoundManager.h"

// Moves the life bar, the name and effects along when a posture shifts the fighter's picture. Hits still count at the fighter's own place.
namespace {
class CarriedByFigure : public Component {
 public:
  void onStart() override {
    // Climbs to the fighter and then down to its skeleton, as this object need not sit on the
    // skeleton's own branch. If either is missing, it stays where it is.
    if (const Ref<Character> unit = object().getAbove<Character>()) figure = unit->object().getBelow<Skeleton>();
  }
  void onLate() override {
    // The picture's sideways shift x becomes local z, which is the screen's right: an `aside` of
    // (0.5, 2) gives (0, 2, 0.5). The whole local position is overwritten each time, so a fixed
    // offset would have to go on a child object.
    if (figure) object().local.position = {0, figure->aside.y, figure->aside.x};
  }

 private:
  Ref<Skeleton> figure;
};
DESCRIBE("CarriedByFigure", CarriedByFigure, Component);
}  // namespace

void Character::StartConversation(const std::string& conversation, const Ref<SceneObject>& conversant, int initialDialogueEntryID) {
  plots().startConversation(conversation, &object(), conversant, initialDialogueEntryID);
}

// Starts a conversation at this line. While others talk, only the line's sound is played.
void Character::StartConversation(const std::string& conversation, const Ref<SceneObject>& conversant,
                                  const std::string& dialogueEntryTitle) {
  const std::optional<BattlePlots::Line> line = plots().findLine(conversation, dialogueEntryTitle);
  // A line that is unknown or has been spoken is dropped, so it is neither shown nor heard twice.
  if (!line || line->isSpoken) return;
  if (!plots().isConversationActive()) return StartConversation(conversation, conversant, line->id);
  // Turns brackets into separators and plays the second part: "a[b]c" becomes "a;b;c" and plays
  // "b". With fewer than three parts nothing is played.
  const std::vector<std::string> parts = splitAll(replaced(replaced(line->audioFiles, "[", ";"), "]", ";"), ";");
  if (parts.size() >= 3) SoundManager::PlayKeySound2D(parts[1]);
}

void Character::WhiteShine() {
  // A running fade keeps the white flash out. The red one has no such test and shows anyway.
  if (transparentEffect && transparentEffect->isRun) return;
  if (hitShineSkeletonEffect) hitShineSkeletonEffect->ShowWhiteShineEffect();
  else flashMesh(false);
}

void Character::RedShine() {
  if (hitShineSkeletonEffect) hitShineSkeletonEffect->ShowRedShineEffect();
  else flashMesh(true);
}

void Character::flashMesh(bool red) {
  if (!hitShineEffect) return;
  if (red) hitShineEffect->ShowRedShineEffect();
  else hitShineEffect->ShowWhiteShineEffect();
}

// Called before a fade starts, so that a flash on the skeleton and the fade do not both work on
// the fighter's looks.
static void endFlash(const Ref<CharacterHitShineSkeletonEffect>& flash) {
  if (flash && flash->isInEffect) flash->Release();
}

void Character::SetAlpth(float current, float target, float time) {
  if (!transparentEffect) return;
  endFlash(hitShineSkeletonEffect);
  transparentEffect->isEnableUpdate = true;
  transparentEffect->SetAlpha(current, target, time);
}

void Character::DoFlashingEffect(float alpha) {
  if (!transparentEffect) return;
  endFlash(hitShineSkeletonEffect);
  // The flash above has ended even if the fade is not ready yet. Once it is, the first call makes
  // the fighter transparent and later calls only change the alpha.
  if (!transparentEffect->isInit) return;
  if (transparentEffect->isTransparent) transparentEffect->SetMaterial(alpha);
  else transparentEffect->SetTransparent(alpha, 1);
}

void Character::ClearFlashingEffect() {
  if (!transparentEffect || !transparentEffect->isInit) return;
  // Clearing isRun also lets WhiteShine work again.
  transparentEffect->isRun = false;
  transparentEffect->SetOriginal();
}

// Ends the height tween already under way, since two of them would write the same height in turn.
// The lambda holds its own Ref, because it runs after this function has returned.
static void bringModelTo(SceneObject& model, float height, float seconds) {
  const Ref<SceneObject> moved = &model;
  killTweens(&model, "height");
  tween<float>(model.local.position.y, height, seconds, {&model, [moved](float y) { moved->local.position.y = y; }}, {.id = "height"});
}

// Moves a flyer between two levels split at a height of 3. For a target with the Fly tag, a model
// at 3 or lower jumps straight up to FlyHight; for one on the floor or a siege car, a model at 3
// or higher swoops down. Other tags and heights change nothing.
void Character::UpdateSubduction(StageObjectTag tag, float subhight) {
  using enum StageObjectTag;
  constexpr float outOfReach = 3;
  SceneObject& model = animator()->object();
  const float height = model.local.position.y;
  if (tag == Fly && height <= outOfReach) {
    // Stops a swoop in progress, which would otherwise pull the model down again after the jump.
    killTweens(&model, "height");
    model.local.position = {0, FlyHight, 0};
    SetTag(Fly, true);
    m_targetController->RemoveTag(Floor);
    m_targetController->RemoveTag(FlyToFloor);
  } else if ((tag == Floor || tag == AttackSiegeCar) && height >= outOfReach && !IsTag(FlyToFloor)) {
    // Ends 1 above the given height, so a target height of 1.5 brings the model to 2.5 in 0.2 s.
    // The FlyToFloor tag set below keeps repeated calls from starting the swoop afresh while the
    // model is still above 3.
    bringModelTo(model, subhight + 1, 0.2f);
    SetTag(Floor, true);
    SetTag(FlyToFloor, true);
    m_targetController->RemoveTag(Fly);
  }
}

// Goes to local height 0 and leaves the tags alone, unlike the swoop above.
void Character::UpdateSubduction(float seconds) { bringModelTo(animator()->object(), 0, seconds); }
