// One reading of a playing move: each call fires what the move's present frame opens or closes in one of its lists.
// Fighters, idols, buildings and traps move the frame on in their own ways, and call what they are able to do:
//   MoveReader reader(owner, move, deltaTime);  reader.projectiles();  reader.particles();  reader.hits();
#pragma once
#include "battle/records/MoveInfo.h"
#include "engine/core/question.h"

class Animator;
class BattleStageObject;
class CharacterController;
class HitBoxesScript;
class StageObject;
struct User_skill_buff;

// While it lives a playing move doesn't go back to its pool, though it may end.
class MoveHold {
 public:
  explicit MoveHold(const Ref<MoveInfo>& playing) : move(playing && playing->referenceCount > 0 ? playing : nullptr) {
    if (move) move->AddReferenceCount(1);
  }
  MoveHold(const MoveHold&) = delete;
  ~MoveHold() {
    if (move) move->TryDestroy(1, false);
  }

 private:
  const Ref<MoveInfo> move;
};

class MoveReader {
 public:
  MoveReader(Ref<BattleStageObject> owner, Ref<MoveInfo> move, float deltaTime);

  bool ended() const;  // since this reading began

  void framePart();
  void control();  // may he walk and turn, and how fast
  void lockTargets();
  Ref<StageObject> targetToFace();
  void slowMotion(const Ref<Animator>& animator);
  void cameras(const Ref<Animator>& animator);
  void backgrounds();
  void projectiles();
  void particles();
  void shakes();
  void forces();
  void visibility();
  void sounds();
  void overrideOpponent();
  void invincibility(const Ref<CharacterController>& controller);
  bool pushBack(const Ref<CharacterController>& controller);  // true: a window has closed, his own rules are due again
  void links();
  void hits();
  void buffs();

  // When a move ends.
  static void clearEffects(MoveInfo& move);  // triggers, and the effects and sounds whose windows are open
  static void removeBuffs(MoveInfo& move);
  static void rearm(MoveInfo& move);  // for another round of a loop

 private:
  void startCinematic(const CameraMovement& movement, const Ref<Animator>& animator);
  void endCinematic(const CameraMovement& movement, const Ref<Animator>& animator);
  void takeOver(const OpponentOverride& entry, const Ref<StageObject>& opponent);
  bool refillTargets();  // true: he has some
  void giveBuffs(BuffOption& option, size_t index);
  bool may(bool CharacterInfo::* allowed) const;

  const Ref<BattleStageObject> owner;
  const Ref<MoveInfo> move;
  const MoveHold hold{move};
  const Ref<HitBoxesScript> body;
  const float deltaTime;
  const int frame;
  const bool wasCurrent;
};

extern Question<void(const Ref<SceneObject>& owner, const MoveAlterSceneBackGround& change)> alterSceneBackGround;  // of scenes that can

// Whether a cast is for this kind of fighter; one that acts once in a life is used up by asking.
bool actsFor(ActiveType type, StageObject& owner, int oneLifeKey = 0);
// These serve basic moves too, which wait for no outcome.
inline constexpr HitConfirm anyOutcome{true, true, true, true};
void castSounds(std::vector<SoundEffect>& entries, int frame, const HitConfirm& outcome, StageObject& owner,
                std::vector<StartedSound>& started);
bool castsParticle(MoveParticleEffect& entry, int frame, const HitConfirm& outcome, StageObject& owner);
void readInvincibility(InvincibleBodyParts& window, int frame, StageObject& owner, bool mayEnd = true);
Ref<User_skill_buff> buffOfSkill(const Ref<MoveInfo>& move, int id);  // at the level of the skill that plays it
