// Messages between the parts of a battle. Their ids are in ConstUtility, and their data is one of these records:
//   messages.send(ConstUtility::MESSAGEHITINFO, hitInfo);         message.data.as<HitInfoMessage>()
// Some have plain data: "m_1" the dead object, "m_25" the ids of new enemies with commas, "m_34" whether the fight is
// won. "m_32" has only a sender.
#pragma once
#include "engine/scene/messages.h"
#include "engine/scene/scene.h"
#include "services/ConstUtility.h"

class BattleStageObject;
class Character;
struct InGameEvent;
enum class MoveType : int;

// "m_0": a spawner has placed a unit.
struct SpawnItemMessage : Object {
  Ref<SceneObject> gameObject;
  int spawnIndex = -1, waveIndex = -1;
  std::string spawnName;
};

// "m_44" and "m_45": a spawner begins and ends.
struct OnSpawnInfo : Object {
  std::string spawnName;
  int spawnIndex = -1;
};

enum class HurtNumberType { NUll, Bloodsucking, Poisoning, bleed, addHp, Player, Physic = 1001, Magic, Purely };

// "m_3": a number to show.
struct HitInfoMessage : Object {
  Ref<BattleStageObject> obj, hurtObj;  // the attacker and the target
  int hurt = 0;
  float typeHurtAdd = 0;
  float lost = 0;  // life that the target has really lost
  bool miss = false, crit = false, isImmunity = false;
  Vec3 position;
  HurtNumberType numberType = HurtNumberType::NUll;

  static HurtNumberType typeOfAttack(int atkType) { return HurtNumberType(atkType >= 1 && atkType <= 3 ? 1000 + atkType : 1003); }
};

// "m_16": a unit has been hit or healed.
struct CharacterOnHitEveneMessage : Object {
  Ref<BattleStageObject> hit, hurt;  // the attacker and the target
  MoveType moveType{};
  float hurtValue = 0;
  bool isImmunity = false;
};

// "m_8": a unit has died. "m_12" follows when its dying is over. If a fighter dies in the fight, there is also "m_9" right after "m_8", and
// "m_1" right before "m_12".
struct CharacterDiedEveneMessage : Object {
  Ref<BattleStageObject> died, killer;
  bool sceneDestroy = false;
};

// "m_12": a dead unit is to be removed.
struct CharacterDestroyMessage : Object {
  Ref<BattleStageObject> object;
  bool sceneDestroy = false;
};

// "m_19" and "m_20": a combo grows and ends.
struct ComboMessage : Object {
  Ref<BattleStageObject> character;
  int combo = 0;
};

// "m_21": a hit has struck its first target.
struct HitScoreMessage : Object {
  Ref<BattleStageObject> attacker;
  int skillType = 0;
};

// "m_33": a step of a move that has locked targets.
struct MoveStepMessage : Object {
  Ref<BattleStageObject> unit;
  float deltaTime = 0;
};

// "m_5": a fighter's event. It goes to listeners for the name of its type.
struct InGameEventMessage : Object {
  Ref<InGameEvent> ingameEvent;
};

// "m_4" and "m_42": a fighter asks for a life bar, and for a display of cooldowns.
struct CreateBloodMessage : Object {
  Ref<Character> owner;
  Ref<SceneObject> followTransform;
};
struct CreateCdMessage : CreateBloodMessage {};

// "m_11", "m_24" and "m_31": a banner. The battle waits until the receiver calls `then`.
struct BannerMessage : Object {
  Callback<> then;
};

// "m_30": the banner with the goals of the fight. Without `show`, the receiver only calls `then`.
struct StartGameInfoMessage : BannerMessage {
  bool show = false;
  std::string name;
  std::vector<std::string> conditions;
};

// "m_23": shows or hides the HUD.
struct ShowMainUIMessage : Object {
  bool show = true;
  int mode = 0;
};

// "m_43": the opponent may send an emoji.
struct EmojiMessage : Object {
  int tpye = 1;                                                // 1 to 8
  std::vector<float> tpyepro{80, 60, 60, 50, 50, 30, 30, 80};  // the chance of each type, in percent
};
