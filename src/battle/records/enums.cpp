/*
 * Gives the battle enumerations a description at run time: a text name, the type, and the names of
 * its enumerators, so that data files can write values as words. The words are the enumerators'
 * own names, so renaming one changes what data has to say. The lists follow the order of
 * declaration and hold no numbers; some types have gaps in their values, so a position in a list
 * must not be taken for a value. An enumerator that is added to a type has to be added to its list
 * here too, because nothing in this code derives one from the other.
 */
#include "battle/records/enums.h"

#include "engine/core/describe.h"

// Each of these words stands for one bit, so data can join them: "Player|Boss" is 2 | 8 = 10, a
// value that has no word of its own.
DESCRIBE_ENUM("ActiveType", ActiveType, Any, Player, Enemy, Boss, Friend, OneLifeOneTimes, NoEnd);
// None is the word for the empty set, 0. ActiveType above has no such word.
DESCRIBE_ENUM("ActiveCondition", ActiveCondition, None, HitConfirmOnStrike, HitConfirmOnBlock, HitConfirmOnParry, HitConfirmOnTestTrigger);
DESCRIBE_ENUM("DownUpArmorBreakCondition", DownUpArmorBreakCondition, None, PVE, PVP, Enemy, Boss, Player);
// Here the distance between position and value is large: Member is bit 17, and NoSortDistance, the
// next word, is bit 30.
DESCRIBE_ENUM("GetTargetType", GetTargetType, None, Opponent, Friend, NoSelf, Target, LockTarget, Trigger, Self, RandomTarget, Obstacles,
              AttackLockTarget, ReturnIfNoTarget, RemoveInvalidTarget, Static, SelectPosition, NoStatic, NoCar, Leader, Member,
              NoSortDistance);
DESCRIBE_ENUM("GameType", GameType, PVE, PVP);
// "Warriop" is the spelling that data has to use, since it is the enumerator's name. Changing it
// means changing the enumerator, this list and the data together.
DESCRIBE_ENUM("Job", Job, None, Auxiliary, Archer, Mage, Warriop, Summons, Sieger);
DESCRIBE_ENUM("Gender", Gender, Unknown, Male, Female);
DESCRIBE_ENUM("AttackHurtType", AttackHurtType, None, Physical, Magic, Pure);
DESCRIBE_ENUM("AnimationFlow", AnimationFlow, FightHubEngine, GameEngine);
// None comes last because it is declared last. It is the eleventh word, but its value is 99999,
// while Stance1 is 0.
DESCRIBE_ENUM("CombatStances", CombatStances, Stance1, Stance2, Stance3, Stance4, Stance5, Stance6, Stance7, Stance8, Stance9, Stance10,
              None);
DESCRIBE_ENUM("PossibleStates", PossibleStates, Stand, Crouch, StraightJump, ForwardJump, BackJump, Down, StandUp);
DESCRIBE_ENUM("SubStates", SubStates, Resting, MovingForward, MovingBack, Blocking, Stunned);
// These words begin with a small letter, unlike most of the others. Up to buffEffect (17) position
// and value agree; weapon1 follows as 100, and the last word, custom9, is 108.
DESCRIBE_ENUM("BodyPart", BodyPart, none, head, upperTorso, lowerTorso, leftUpperArm, rightUpperArm, leftForearm, rightForearm, leftHand,
              rightHand, leftThigh, rightThigh, leftCalf, rightCalf, leftFoot, rightFoot, root, buffEffect, weapon1, weapon2, weapon3,
              weapon4, custom5, custom6, custom7, custom8, custom9);
DESCRIBE_ENUM("HitBoxType", HitBoxType, high, low);
// The values start at -1, so sphere, the second word, is 0 and weapon is 2.
DESCRIBE_ENUM("HitBoxShape", HitBoxShape, none, sphere, box, weapon);
DESCRIBE_ENUM("Space", Space, World, Self, Root);
DESCRIBE_ENUM("GameObjectBasedUpon", GameObjectBasedUpon, Owner, Target);
// The words with a trailing underscore are values of their own: Attack is 1, Attack_ is 4.
DESCRIBE_ENUM("MoveType", MoveType, Default, Attack, Skill, Dodge, Attack_, Skill_, Dodge_, AoYi, AoYi_);
DESCRIBE_ENUM("AttackTargetType", AttackTargetType, All, Leader, Member);
DESCRIBE_ENUM("CurrentFrameData", CurrentFrameData, Any, StartupFrames, ActiveFrames, RecoveryFrames);
DESCRIBE_ENUM("StandUpOptions", StandUpOptions, None, DefaultClip, HighKnockdownClip, LowKnockdownClip, SweepClip, AirJuggleClip,
              KnockBackClip, CrumpleClip, StandingWallBounceClip, AirWallBounceClip, GroundBounceClip);
DESCRIBE_ENUM("LinkType", LinkType, HitConfirm, CounterMove, NoConditions);
DESCRIBE_ENUM("CounterMoveType", CounterMoveType, MoveFilter, SpecificMove);
DESCRIBE_ENUM("JumpArc", JumpArc, Any, TakeOff, Jumping, Top, Falling, Landing, Other);
DESCRIBE_ENUM("CharacterDistance", CharacterDistance, Any, VeryClose, Close, Mid, Far, VeryFar, Other);
DESCRIBE_ENUM("AttackType", AttackType, Neutral, NormalAttack, ForwardLauncher, BackLauncher, Dive, AntiAir, Projectile);
DESCRIBE_ENUM("FrameSpeed", FrameSpeed, Any, VerySlow, Slow, Normal, Fast, VeryFast);
// Any (0) and None (1) are different answers: the first leaves the gauge open, the second names a
// usage of none.
DESCRIBE_ENUM("GaugeUsage", GaugeUsage, Any, None, Quarter, Half, ThreeQuarters, All);
DESCRIBE_ENUM("CinematicType", CinematicType, CameraEditor, AnimationFile, Prefab);
// The type comes from a header of its own, which enums.h includes, so a new basic move touches
// that header and this list.
DESCRIBE_ENUM("BasicMoveReference", BasicMoveReference, None, Idle, WalkForward, WalkRight, WalkLeft, MoveForward, MoveBack, DashForward,
              Crouching, TakeOff, JumpStraight, JumpBack, JumpForward, FallStraight, FallBack, FallForward, Landing, BlockingHighPose,
              BlockingHighHit, BlockingLowHit, BlockingCrouchingPose, BlockingCrouchingHit, BlockingAirPose, BlockingAirHit, ParryHigh,
              ParryLow, ParryCrouching, ParryAir, HitStandingHigh, HitStandingLow, HitStandingCrouching, HitAirJuggle, HitKnockBack,
              HitStandingHighKnockdown, HitStandingMidKnockdown, HitSweep, HitCrumple, StageGroundBounce, StageStandingWallBounce,
              StageStandingWallBounceKnockdown, StageAirWallBounce, FallingFromAirJuggle, FallingFromGroundBounce, FallDownDefault,
              FallDownFromAirJuggle, FallDownFromKnockBack, FallDownFromStandingHighHit, FallDownFromStandingMidHit, FallDownFromSweep,
              FallDownFromCrumple, FallDownFromStandingWallBounce, FallDownFromAirWallBounce, FallDownFromGroundBounce, AirRecovery,
              StandUpDefault, StandUpFromAirJuggle, StandUpFromKnockBack, StandUpFromStandingHighHit, StandUpFromStandingMidHit,
              StandUpFromSweep, StandUpFromCrumple, StandUpFromStandingWallBounce, StandUpFromAirWallBounce, StandUpFromGroundBounce,
              DiedFromStanding, DiedFromAirHit, Moving, MoveEnd);
DESCRIBE_ENUM("HitConfirmType", HitConfirmType, Hit, Throw, TestTrigger, HelpOrBuff);
DESCRIBE_ENUM("Sizes", Sizes, None, Small, Medium, High, Custom);
DESCRIBE_ENUM("HitEffectSpawnPoint", HitEffectSpawnPoint, StrikingHurtBox, StrokeHitBox, InBetween, HitOwner, HurtOwner);
DESCRIBE_ENUM("AirRecoveryType", AirRecoveryType, AllowMoves, CantMove, DontRecover);
DESCRIBE_ENUM("HitStrengh", HitStrengh, Weak, Medium, Heavy, Crumple, Custom1, Custom2, Custom3);
DESCRIBE_ENUM("HitStunType", HitStunType, FrameAdvantage, Frames, Seconds);
DESCRIBE_ENUM("DamageType", DamageType, Percentage, Points, FixedValue);
DESCRIBE_ENUM("HitType", HitType, Mid, Low, Overhead, Launcher, HighKnockdown, MidKnockdown, KnockBack, Sweep);
// "Foward" is again the word as declared. Start is the 35th word with the value 100, and
// RotateLeft follows with 200.
DESCRIBE_ENUM("ButtonPress", ButtonPress, Foward, Back, Up, Down, Button1, Button2, Button3, Button4, Button5, Button6, Button7, Button8,
              Button9, Button10, Button11, Button12, Button13, Button14, Button15, Button16, Button17, Button18, Button19, Button20,
              Button21, Button22, Button23, Button24, Button25, Button26, Button27, Button28, Button29, Button30, Start, RotateLeft,
              RotateRight, Left, Right, None);
DESCRIBE_ENUM("InputType", InputType, HorizontalAxisFB, HorizontalAxisLR, VerticalAxis, Button, RotateAxis);
// Any stands first with the value 0, as in CurrentFrameData, JumpArc, CharacterDistance,
// FrameSpeed and GaugeUsage, so a zeroed field of these types means Any.
DESCRIBE_ENUM("AIBehavior", AIBehavior, Any, VeryDefensive, Defensive, Balanced, Aggressive, VeryAggressive);
