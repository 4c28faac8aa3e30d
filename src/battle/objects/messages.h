// What the parts of a battle announce. The ids are ConstUtility's; a message's data is one of these records:
//   messages.send(ConstUtility::MESSAGEHITINFO, hitInfo);         message.data.as<HitInfoMessage>()
// Plain data: "m_1" the dead object, "m_25" the new enemies' ids as comma text, "m_34" whether it is won. "m_32" has only its sender.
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
  Ref<BattleStageObject> obj, hurtObj;  // the attacker and his target
  int hurt = 0;
  float typeHurtAdd = 0;
  float lost = 0;  // life that the target really lost
  bool miss = false, crit = false, isImmunity = false;
  Vec3 position;
  HurtNumberType numberType = HurtNumberType::NUll;

  static HurtNumberType typeOfAttack(int atkType) { return HurtNumberType(atkType >= 1 && atkType <= 3 ? 1000 + atkType : 1003); }
};

// "m_16"
struct CharacterOnHitEveneMessage : Object {
  Ref<BattleStageObject> hit, hurt;  // the attacker and his target
  MoveType moveType{};
  float hurtValue = 0;
  bool isImmunity = false;
};

// "m_8", and right after it "m_9". When the dying is over, "m_1" and "m_12" follow.
struct CharacterDiedEveneMessage : Object {
  Ref<BattleStageObject> died, killer;
  bool sceneDestroy = false;
};

// "m_12"
struct CharacterDestroyMessage : Object {
  Ref<BattleStageObject> object;
  bool sceneDestroy = false;
};

// "m_19" and "m_20": a combo grows and ends.
struct ComboMessage : Object {
  Ref<BattleStageObject> character;
  int combo = 0;
};

// "m_21"
struct HitScoreMessage : Object {
  Ref<BattleStageObject> attacker;
  int skillType = 0;
};

// "m_33": a step of a move that has locked targets.
struct MoveStepMessage : Object {
  Ref<BattleStageObject> unit;
  float deltaTime = 0;
};

// "m_5", for the recipient that is named like the event's type.
struct InGameEventMessage : Object {
  Ref<InGameEvent> ingameEvent;
};

// "m_4" and "m_42": a fighter asks for his life bar and his cool-down display.
struct CreateBloodMessage : Object {
  Ref<Character> owner;
  Ref<SceneObject> followTransform;
};
struct CreateCdMessage : CreateBloodMessage {};

// "m_11", "m_24" and "m_31": a banner. The battle waits until whoever shows it calls back.
struct BannerMessage : Object {
  Callback<> then;
};

// "m_30": the banner that tells what is to be done, or only the call back.
struct StartGameInfoMessage : BannerMessage {
  bool show = false;
  std::string name;
  std::vector<std::string> conditions;
};

// "m_23"
struct ShowMainUIMessage : Object {
  bool show = true;
  int mode = 0;
};

// "m_43"
struct EmojiMessage : Object {
  int tpye = 1;                                                // 1 to 8
  std::vector<float> tpyepro{80, 60, 60, 50, 50, 30, 30, 80};  // each kind's chance in percent
};
