// Reads one frame of a playing move. Each call starts or ends what one of the move's lists has for this frame.
// Fighters, idols, buildings and traps count the frames in their own ways, and call what they can do:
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

// Keeps a playing move out of its pool, even if the move ends.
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

  bool ended() const;  // the move has ended since this reading began

  void framePart();
  void control();  // sets whether the fighter may walk and turn, and how fast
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
  bool pushBack(const Ref<CharacterController>& controller);  // true: a window has just ended, and the fighter's own rules apply again
  void links();
  void hits();
  void buffs();

  // Called when a move ends, or begins its next loop.
  static void clearEffects(MoveInfo& move);  // ends hit triggers, effects and sounds that still last
  static void removeBuffs(MoveInfo& move);
  static void rearm(MoveInfo& move);  // prepares another round of a loop

 private:
  void startCinematic(const CameraMovement& movement, const Ref<Animator>& animator);
  void endCinematic(const CameraMovement& movement, const Ref<Animator>& animator);
  void takeOver(const OpponentOverride& entry, const Ref<StageObject>& opponent);
  bool refillTargets();  // true: there are targets
  void giveBuffs(BuffOption& option, size_t index);
  bool may(bool CharacterInfo::*allowed) const;

  const Ref<BattleStageObject> owner;
  const Ref<MoveInfo> move;
  const MoveHold hold{move};
  const Ref<HitBoxesScript> body;
  const float deltaTime;
  const int frame;
  const bool wasCurrent;
};

extern Question<void(const Ref<SceneObject>& owner, const MoveAlterSceneBackGround& change)> alterSceneBackGround;  // answered by scenes

// Returns whether an effect is meant for this kind of fighter. If it may happen only once in a life, asking uses it up.
bool actsFor(ActiveType type, StageObject& owner, int oneLifeKey = 0);
// These also serve basic moves, which don't depend on whether a hit lands.
inline constexpr HitConfirm anyOutcome{true, true, true, true};
void castSounds(std::vector<SoundEffect>& entries, int frame, const HitConfirm& outcome, StageObject& owner,
                std::vector<StartedSound>& started);
bool castsParticle(MoveParticleEffect& entry, int frame, const HitConfirm& outcome, StageObject& owner);
void readInvincibility(InvincibleBodyParts& window, int frame, StageObject& owner, bool mayEnd = true);
Ref<User_skill_buff> buffOfSkill(const Ref<MoveInfo>& move, int id);  // the buff at the level of the move's skill
