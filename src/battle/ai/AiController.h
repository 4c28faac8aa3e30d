// A unit's AIs, each made from a template of the bundle "battle/ai". One of them is current.
#pragma once
#include <map>

#include "engine/scene/scene.h"

class AIBase;
class Character;

class AiController : public Component {
 public:
  struct callData {
    std::string aiEvent, aiKey, aiValue;
  };

  Ref<AIBase> CurBehaviorTree;
  std::vector<Ref<AIBase>> PlayerAiList;
  std::map<std::string, Ref<SceneObject>> effectDic;  // by the effect's name
  std::vector<Vec3> guidePosList;
  std::string aiMessage;

  void Init(const Ref<Character>& character, const Ref<SceneObject>& obj);  // the AI does nothing until ResetAI
  void DoUpdate();
  void ChangeAI(const std::string& aiName);
  void StopAI();
  void NoteDamage(float dealt);  // records damage that the unit has dealt
  void ResetAI();
  void DespawnAI();
  void DespawnAi(float delaySecond);  // removes only the current AI
  void ResetEffectDic();
  void SetGuidePos(std::vector<Vec3> positions) { guidePosList = std::move(positions); }

  // --- calls between the units of a wave
  void SetDespawnCallData(std::string event, std::string key, std::string value);
  void CallWaveAI(const std::string& eventStr, const std::string& key, const std::string& value);
  void CallOwnAI(const std::string& eventStr, const std::string& key, const std::string& value) { onCalled({eventStr, key, value}); }
  Event<const callData&> onCalled;

 private:
  Ref<AIBase> named(const std::string& name) const;
  Ref<AIBase> makeAI(const Ref<SceneObject>& obj);
  void giveBack(const Ref<AIBase>& ai);
  std::vector<callData> despawnCallDatas;
};
