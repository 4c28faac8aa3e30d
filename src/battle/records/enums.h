// The enumerations with which data files describe moves, hits and fighters.
#pragma once
#include "battle/records/BasicMoveReference.h"

// --- sets of flags: a | b, has(set, flag); in data files "Opponent|NoSelf"

template <class E> inline constexpr bool isFlags = false;
// Works only for types that set isFlags; GameType::PVE | GameType::PVP doesn't compile. The result
// may be a number without an enumerator, which is valid because an enum class holds any int:
// Opponent | NoSelf is 1 | 4 = 5.
template <class E> requires isFlags<E> constexpr E operator|(E a, E b) { return E(int(a) | int(b)); }
template <class E> requires isFlags<E> constexpr E& operator|=(E& a, E b) { return a = a | b; }
// One common bit is enough; not all flags of `anyOf` have to be in the set. has(5, NoSelf) gives 5
// & 4 = 4, so true. With None as `anyOf` the answer is always false, so callers have to test for
// None themselves.
template <class E> requires isFlags<E> constexpr bool has(E set, E anyOf) { return int(set) & int(anyOf); }
// Flags that aren't in the set do no harm: 5 without NoSelf (4) is 1, and 1 without NoSelf stays
// 1.
template <class E> requires isFlags<E> constexpr E without(E set, E flags) { return E(int(set) & ~int(flags)); }

// Any is a bit like the others and doesn't include them: has(Any, Player) is 1 & 2 = 0. Code that
// means "everyone" has to ask for Any explicitly.
enum class ActiveType { Any = 1, Player = 2, Enemy = 4, Boss = 8, Friend = 16, OneLifeOneTimes = 32, NoEnd = 64 };
enum class ActiveCondition { None = 0, HitConfirmOnStrike = 1, HitConfirmOnBlock = 2, HitConfirmOnParry = 4, HitConfirmOnTestTrigger = 8 };
enum class DownUpArmorBreakCondition { None = 0, PVE = 1, PVP = 2, Enemy = 4, Boss = 8, Player = 16 };
// The values are powers of two, written out because they are combined by bits. A new flag needs an
// unused power, such as 262144 (bit 18); any other number would overlap existing flags.
enum class GetTargetType {
  None = 0,
  Opponent = 1,
  Friend = 2,
  NoSelf = 4,
  Target = 8,
  LockTarget = 16,
  Trigger = 32,
  Self = 64,
  RandomTarget = 128,
  Obstacles = 256,
  AttackLockTarget = 512,
  ReturnIfNoTarget = 1024,
  RemoveInvalidTarget = 2048,
  Static = 4096,
  SelectPosition = 8192,
  NoStatic = 16384,
  NoCar = 32768,
  Leader = 65536,
  Member = 131072,
  // Bit 30, the highest one that leaves a 32-bit int positive.
  NoSortDistance = 1073741824
};
// These switches must come before the first use of the operators with their type, since a template
// can't be specialised after it has been instantiated.
template <> inline constexpr bool isFlags<ActiveType> = true;
template <> inline constexpr bool isFlags<ActiveCondition> = true;
template <> inline constexpr bool isFlags<DownUpArmorBreakCondition> = true;
template <> inline constexpr bool isFlags<GetTargetType> = true;

// --- fighters

enum class GameType { PVE, PVP };
enum class Job { None, Auxiliary, Archer, Mage, Warriop, Summons, Sieger };
enum class Gender { Unknown, Male, Female };
enum class AttackHurtType { None, Physical, Magic, Pure };
enum class AnimationFlow { FightHubEngine, GameEngine };
// None is far from the stances, and 0 is Stance1, so a zeroed value means the first stance and not
// "no stance".
enum class CombatStances { Stance1, Stance2, Stance3, Stance4, Stance5, Stance6, Stance7, Stance8, Stance9, Stance10, None = 99999 };
enum class PossibleStates { Stand, Crouch, StraightJump, ForwardJump, BackJump, Down, StandUp };
enum class SubStates { Resting, MovingForward, MovingBack, Blocking, Stunned };
// Relies on the three jumps being neighbours (2 to 4). A state inserted between them would count
// as a jump, and a jump added elsewhere would not.
constexpr bool isJump(PossibleStates state) { return state >= PossibleStates::StraightJump && state <= PossibleStates::BackJump; }
// A unit that is getting up still counts as floored, not just one that lies down.
constexpr bool isFloored(PossibleStates state) { return state == PossibleStates::Down || state == PossibleStates::StandUp; }

enum class BodyPart {
  none,
  head,
  upperTorso,
  lowerTorso,
  leftUpperArm,
  rightUpperArm,
  leftForearm,
  rightForearm,
  leftHand,
  rightHand,
  leftThigh,
  rightThigh,
  leftCalf,
  rightCalf,
  leftFoot,
  rightFoot,
  root,
  buffEffect,
  // The numbers jump from 17 to 100 here and then run on without a gap, so custom5 is 104. A part
  // added above this line leaves the later values unchanged.
  weapon1 = 100,
  weapon2,
  weapon3,
  weapon4,
  custom5,
  custom6,
  custom7,
  custom8,
  custom9
};
enum class HitBoxType { high, low };
// none is -1, so a zeroed shape is a sphere.
enum class HitBoxShape { none = -1, sphere, box, weapon };
enum class Space { World, Self, Root };
enum class GameObjectBasedUpon { Owner, Target };

// --- moves

enum class MoveType { Default, Attack, Skill, Dodge, Attack_, Skill_, Dodge_, AoYi, AoYi_ };
enum class AttackTargetType { All, Leader, Member };
enum class CurrentFrameData { Any, StartupFrames, ActiveFrames, RecoveryFrames };
enum class StandUpOptions {
  None,
  DefaultClip,
  HighKnockdownClip,
  LowKnockdownClip,
  SweepClip,
  AirJuggleClip,
  KnockBackClip,
  CrumpleClip,
  StandingWallBounceClip,
  AirWallBounceClip,
  GroundBounceClip
};
enum class LinkType { HitConfirm, CounterMove, NoConditions };
enum class CounterMoveType { MoveFilter, SpecificMove };
enum class JumpArc { Any, TakeOff, Jumping, Top, Falling, Landing, Other };
enum class CharacterDistance { Any, VeryClose, Close, Mid, Far, VeryFar, Other };
enum class AttackType { Neutral, NormalAttack, ForwardLauncher, BackLauncher, Dive, AntiAir, Projectile };
enum class FrameSpeed { Any, VerySlow, Slow, Normal, Fast, VeryFast };
enum class GaugeUsage { Any, None, Quarter, Half, ThreeQuarters, All };
enum class CinematicType { CameraEditor, AnimationFile, Prefab };

// --- hits

enum class HitConfirmType { Hit, Throw, TestTrigger, HelpOrBuff };
enum class Sizes { None, Small, Medium, High, Custom };
enum class HitEffectSpawnPoint { StrikingHurtBox, StrokeHitBox, InBetween, HitOwner, HurtOwner };
enum class AirRecoveryType { AllowMoves, CantMove, DontRecover };
enum class HitStrengh { Weak, Medium, Heavy, Crumple, Custom1, Custom2, Custom3 };
enum class HitStunType { FrameAdvantage, Frames, Seconds };
enum class DamageType { Percentage, Points, FixedValue };
enum class HitType { Mid, Low, Overhead, Launcher, HighKnockdown, MidKnockdown, KnockBack, Sweep };

// --- input

enum class ButtonPress {
  Foward,
  Back,
  Up,
  Down,
  Button1,
  Button2,
  Button3,
  Button4,
  Button5,
  Button6,
  Button7,
  Button8,
  Button9,
  Button10,
  Button11,
  Button12,
  Button13,
  Button14,
  Button15,
  Button16,
  Button17,
  Button18,
  Button19,
  Button20,
  Button21,
  Button22,
  Button23,
  Button24,
  Button25,
  Button26,
  Button27,
  Button28,
  Button29,
  Button30,
  // The buttons end at 33 (Button30). Start and the rotations begin new blocks, so a button added
  // before this line doesn't move them; Left and Right continue from RotateLeft as 202 and 203.
  Start = 100,
  RotateLeft = 200,
  RotateRight,
  Left,
  Right,
  // 0 is Foward, so "no button" has to be set explicitly; a zeroed value would be a direction.
  None = 99999
};
enum class InputType { HorizontalAxisFB, HorizontalAxisLR, VerticalAxis, Button, RotateAxis };
enum class AIBehavior { Any, VeryDefensive, Defensive, Balanced, Aggressive, VeryAggressive };
