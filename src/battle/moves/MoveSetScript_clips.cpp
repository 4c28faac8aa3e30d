// Plays clips through the animation driver, and follows the current basic move.
#include "battle/fighter/ControlsScript.h"
#include "battle/hits/effects.h"
#include "battle/moves/FightHub.h"
#include "battle/moves/MoveReader.h"
#include "battle/moves/MoveSetScript.h"
#include "battle/records/CharacterInfo.h"
#include "battle/units/Character.h"
#include "engine/motion/animator.h"
#include "stage/models/MecanimControl.h"

// Gives null while there is no driver, as the next getter gives an empty state without an
// animator. The calls further down use mecanimControl directly and need it set.
Ref<AnimationData> MoveSetScript::GetCurrentAnimationData() const {
  return mecanimControl ? mecanimControl->GetCurrentAnimationData() : nullptr;
}

AnimatorStateInfo MoveSetScript::GetCurrentAnimatorStateInfo(int layer) const {
  return animator ? animator->GetCurrentAnimatorStateInfo(layer) : AnimatorStateInfo();
}

void MoveSetScript::PlayAnimation(const std::string& name, float blendingTime, float normalizedTime) {
  mecanimControl->Play(name, blendingTime, normalizedTime, false);
}

bool MoveSetScript::IsAnimationPlaying(const std::string& name, float weight) const { return mecanimControl->IsPlaying(name, weight); }
bool MoveSetScript::AnimationExists(const std::string& name) const { return bool(mecanimControl->GetAnimationData(name)); }

// An unknown name gives 0, so a caller can't tell it from a clip of no length.
float MoveSetScript::GetAnimationLengh(const std::string& name) const {
  const Ref<AnimationData> data = mecanimControl->GetAnimationData(name);
  return data ? data->length : 0;
}

void MoveSetScript::StopAnimation() { mecanimControl->Stop(); }
void MoveSetScript::SetAnimationPosition(float normalizedTime) { mecanimControl->SetCurrentClipPosition(normalizedTime); }
float MoveSetScript::GetCurrentClipPosition() const { return mecanimControl->GetCurrentClipPosition(); }
Vec3 MoveSetScript::GetDeltaPosition() const { return mecanimControl->GetDeltaPosition(); }
Quat MoveSetScript::GetDeltaRotation() const { return mecanimControl->GetDeltaRotation(); }
void MoveSetScript::SetMecanimMirror(bool toggle) {
  mecanimControl->SetMirror(toggle, FightHub::config->characterRotationOptions.mirrorBlending, true);
}

// Frame 30 at 60 fps and speed 1 gives 0.5. A negative speed counts back from the move's length:
// with speed -1 and length 2 the same frame gives -0.5 + 2 = 1.5.
float MoveSetScript::GetAnimationTime(int animFrame, const Move& move) {
  if (!move) return 0;
  return move->animationSpeed * float(animFrame) / float(move->fps) + (move->animationSpeed < 0 ? move->moveLength() : 0);
}

float MoveSetScript::GetAnimationNormalizedTime(int animFrame, const Move& move) {
  // A move without frames gives 0, which also keeps the division below from a zero divisor.
  if (!move || move->totalFrames <= 0) return 0;
  return float(animFrame) / float(move->totalFrames) + (move->animationSpeed < 0 ? 1 : 0);
}

// Reads the number after the last underscore, so the 2 in "hit_2" names clip 2. A name without an
// underscore counts as clip 1.
int MoveSetScript::GetAnimationClipNum(std::string_view currentAnimation) {
  const size_t mark = currentAnimation.rfind('_');
  if (mark == std::string_view::npos) return 1;
  const std::string_view digits = currentAnimation.substr(mark + 1);
  int number = 1;
  // A suffix of more than three characters is refused before it is read. That case and a failed
  // read both give 1, whatever number holds by then.
  return digits.size() <= 3 && read(Json(std::string(digits)), number) ? number : 1;
}

// --- speed

float MoveSetScript::GetAnimationSpeed() const { return mecanimControl->GetSpeed(); }
float MoveSetScript::GetAnimationSpeed(const std::string& name) const { return mecanimControl->GetSpeed(name); }
void MoveSetScript::SetAnimationSpeed(const std::string& name, float speed) { mecanimControl->SetSpeed(name, speed); }
void MoveSetScript::SetAnimationNormalizedSpeed(const std::string& name, float speed) { mecanimControl->SetNormalizedSpeed(name, speed); }

// Any speed under 1 marks the animation as paused, slow motion included. A later, faster speed
// does not take the mark away; RestoreAnimationSpeed does.
void MoveSetScript::SetAnimationSpeed(float speed) {
  animationPaused |= speed < 1;
  mecanimControl->SetSpeed(speed);
}

void MoveSetScript::SetAnimatorSpeed(float speed) {
  animationPaused |= speed < 1;
  mecanimControl->SetAnimatorSpeed(speed);
}

// Besides the speed, this brings the move's counters back in line with the clip: position 0.5 in a
// move of 40 frames sets currentTick to 20.
void MoveSetScript::RestoreAnimationSpeed() {
  mecanimControl->RestoreSpeed();
  animationPaused = false;
  const Move& move = m_ctroScript->moves.currentMove;
  // If another clip is playing, its position says nothing about this move, so the counters stay.
  if (!move || !IsAnimationPlaying(move->moveName)) return;
  move->currentTick = std::nearbyint(GetCurrentClipPosition() * float(move->totalFrames));
  move->currentFrame = toInt(move->currentTick);
}

void MoveSetScript::UpdateCurrentMoveFrames(float speed) {
  const Move& move = m_ctroScript->moves.currentMove;
  if (speed <= 0 || !move || move->animationSpeedTemp == speed) return;
  move->totalFrames = toInt(move->moveLength() * float(move->fps) / speed);
  move->animationSpeedTemp = speed;
}

// --- basic moves

Ref<BasicMoveInfo> MoveSetScript::GetBasicAnimationInfo(BasicMoveReference reference) const {
  // The first entry with the reference wins. PlayBasicMove accepts the null that a miss gives.
  for (const Basic& basicMove : basicMoveList)
    if (basicMove->reference == reference) return basicMove;
  return nullptr;
}

// Fills in the clip name and blending time that were left open, then hands over to startBasicMove.
// A blending time of 0 or more is used as asked, and an override waiting in
// overrideNextBlendingValue is then left for a later call.
void MoveSetScript::PlayBasicMove(const Basic& basicMove, const BasicPlay& asked) {
  if (!basicMove) return;
  BasicPlay how = asked;
  if (how.clipName.empty()) how.clipName = basicMove->name;
  if (how.blendingTime >= 0) return startBasicMove(basicMove, how);

  // Taking the override also resets it to -1, which stands for none, so it serves one move.
  const float forced = std::exchange(overrideNextBlendingValue, -1);
  // A forced blend keeps just the clip name; the other wishes in asked fall back to BasicPlay's
  // defaults.
  if (forced > -1) how = {.clipName = how.clipName, .blendingTime = forced};
  else how.blendingTime = basicMove->overrideBlendingIn ? basicMove->blendingIn : characterInfo()->blendingTime;
  startBasicMove(basicMove, how);
  // Meant for the next basic move that comes without its own blending time. It is set even if the
  // clip was already playing and startBasicMove did not restart it.
  if (basicMove->overrideBlendingOut) overrideNextBlendingValue = basicMove->blendingOut;
}

// When the clip is already playing and no replay is asked, everything but the speed is skipped, so
// a caller may ask for the same move again and again without restarting it.
void MoveSetScript::startBasicMove(const Basic& basicMove, const BasicPlay& how) {
  if (how.replay || !IsAnimationPlaying(how.clipName)) {
    ControlsScript& controls = *m_ctroScript;
    controls.moves.KillCurrentRunMove();
    controls.currentBasicMove = basicMove->reference;
    controls.applyBasicMoveRootMotion = basicMove->applyRootMotion;
    mecanimControl->applyRootMotion = controls.realApplyRootMotion();
    PlayAnimation(how.clipName, how.blendingTime);
    controls.ignoreCollisionMass2(false);
    controls.HideHitBoxes(how.hideHitBoxes.value_or(basicMove->invincible));
    controls.moves.showBodyParts(nullptr);

    // The old sounds must stop first, because followCopyOf clears playSoundEffectsResult and lets
    // the old copy go.
    if (currentPlayBasicMove) currentPlayBasicMove->DestroySoundEffect();
    followCopyOf(basicMove);
    currentPlayBasicMoveClipName = how.clipName;
    // Reads the move at once, so if the driver already reports the new clip, its first effects
    // need not wait for the next update.
    UpdateCurrentBasicMove();
  }
  if (how.autoSpeed == BasicPlay::NormalizedSpeed) SetAnimationNormalizedSpeed(how.clipName, how.speed);
  if (how.autoSpeed == BasicPlay::Speed) SetAnimationSpeed(how.clipName, how.speed);
}

// Gives up the copy followed so far and takes a new one from Allocate, holding one reference count
// that the next call returns through TryDestroy. Null ends the following. The empty times-played
// value means that the new clip has not been seen yet.
void MoveSetScript::followCopyOf(Basic basicMove) {
  if (currentPlayBasicMove) {
    currentPlayBasicMove->playSoundEffectsResult.clear();
    currentPlayBasicMove->TryDestroy(1, false);
  }
  currentPlayOriginalBasicMove = basicMove;
  currentPlayBasicMove = basicMove ? basicMove->Allocate() : nullptr;
  if (currentPlayBasicMove) currentPlayBasicMove->AddReferenceCount(1);
  currentPlayBasicMoveTimesPlayed.reset();
}

void MoveSetScript::UpdateCurrentBasicMove() {
  if (!currentPlayBasicMove) return;
  const Ref<AnimationData> data = GetCurrentAnimationData();
  if (!data) return;
  // Once the clip has been seen, another name means that something else has taken over, so its
  // sounds stop and the following ends.
  if (data->clipName != currentPlayBasicMoveClipName) {
    if (!currentPlayBasicMoveTimesPlayed) return;  // its clip hasn't started yet
    currentPlayBasicMove->DestroySoundEffect();
    return followCopyOf(nullptr);
  }
  // On first sight value_or compares the count with itself, so it is no repeat. Later a change,
  // say from 0 to 1, shows that the clip has begun another round.
  if (currentPlayBasicMoveTimesPlayed.value_or(data->timesPlayed) != data->timesPlayed) {
    currentPlayBasicMove->currentFrame = data->currentFrame;
    currentPlayBasicMove->DestroySoundEffect();
    if (data->wrapMode == WrapMode::Loop || data->timesPlayed < 1) followCopyOf(currentPlayOriginalBasicMove);  // its effects start again
  }
  // Has to come after the restart above, since followCopyOf resets this value.
  currentPlayBasicMoveTimesPlayed = data->timesPlayed;
  currentPlayBasicMove->currentFrame = data->currentFrame;
  readBasicMove(*currentPlayBasicMove);
  // The move is read before this check, so effects due on the last frame still run before the copy
  // is dropped.
  const bool repeats = data->wrapMode == WrapMode::Loop || data->wrapMode == WrapMode::PingPong;
  if (!repeats && data->normalizedTime >= 1) followCopyOf(nullptr);
}

void MoveSetScript::readBasicMove(BasicMoveInfo& move) {
  const Ref<Character> owner = character();
  // The loops work on the copy's own entries by reference, so whatever the readers note in them
  // lasts until a new copy is taken.
  for (InvincibleBodyParts& window : move.invincibleBodyParts)
    if (actsFor(window.activeType, *owner))
      readInvincibility(window, move.currentFrame, *owner, !has(window.activeType, ActiveType::NoEnd));
  castSounds(move.soundEffects, move.currentFrame, anyOutcome, *owner, move.playSoundEffectsResult);
  for (MoveParticleEffect& entry : move.particleEffects)
    if (castsParticle(entry, move.currentFrame, anyOutcome, *owner)) BattleUtility::CreateParticleEffect(owner, entry.particleEffect);
}

// --- for calls from another player's client, not used yet

void MoveSetScript::NetRPC_PlayAnimation(int clipId, float blendingTime, float normalizedTime, float speed) {
  PlayAnimation(roomNetString(clipId), blendingTime, normalizedTime);
  SetAnimationSpeed(speed);
}

// Whatever told lacks keeps its default: without a clipId PlayBasicMove fills in the move's name,
// and without hideHitBoxes the move's invincible flag decides.
void MoveSetScript::NetRPC_PlayBasicMove(BasicMoveReference reference, const Json& told) {
  BasicPlay how;
  if (int id = 0; read(told["clipId"], id)) how.clipName = roomNetString(id);
  // The clamp keeps numbers outside 0 to 2 out of the enum; 7 becomes 2.
  if (int mode = 0; read(told["autoSpeed"], mode)) how.autoSpeed = BasicPlay::AutoSpeed(std::clamp(mode, 0, 2));
  if (bool hide = false; read(told["hideHitBoxes"], hide)) how.hideHitBoxes = hide;
  read(told["blendingTime"], how.blendingTime);
  read(told["replay"], how.replay);
  read(told["speed"], how.speed);
  PlayBasicMove(GetBasicAnimationInfo(reference), how);
}
