// A buff on a battle object. Each kind sets its actions in its constructor, and overrides the hooks of events that it reacts to.
#pragma once
#include "battle/buffs/BuffController.h"
#include "engine/scene/scene.h"

enum class StageObjectTag : int;

class BaseBuff : public Object {
 public:
  using Unit = Ref<BattleStageObject>;
  using Units = std::vector<Ref<Character>>;
  using BuffAction = Callback<BaseBuff&>;
  using EffectCreated = Callback<BaseBuff&, const Ref<SceneObject>&>;

  Unit releaser;               // the unit that gave the buff
  Ref<FightDataVo> initiator;  // the fighter whose transformation adds to the parameters
  int attackType = 0;
  SourceType sourceType = SourceType::None;
  int id = -1, sId = 0;  // numbers of its kind and of its row in base_skill_buff
  int type2 = 0;         // 1 beneficial, 0 harmful
  int lv = 1, blv = 1;   // the buff's level, its row's level
  int refTimes = 0;
  bool isOverride = false;
  Json valueDict;

  float enterTime = 0;
  float duration = 0;                       // in seconds; 0 or less: it acts once
  float spacing = -1, nextTriggerTime = 0;  // spacing: seconds between two actions; 0 or less: every step
  float probability = 0;                    // in percent
  float cd = -1, callerCD = -1;
  UpdateType updateType = UpdateType::Update;
  bool removeOnEnterProbability = true;  // if its roll fails, the buff isn't added
  bool isTriggerBuffOnEnter = false;
  bool strictDead = false;  // it goes on after its owner's death, until the body has left the stage
  bool isValid = true, randomResult = false;

  BuffAction onEnterBuffAction, onUpdateBuffAction, onExitBuffAction;
  Ref<SceneObject> enterEffect, updateEffect, exitEffect, hitEffect, triggerEffect, triggerLoopEffect;  // templates
  Ref<SceneObject> currentUpdateEffect, currentTriggerLoopEffect;
  EffectCreated onEnterEffectCreate, onUpdateEffectCreate, onExitEffectCreate, onHitEffectCreate, onTriggerEffectCreate,
      onTriggerLoopEffectCreate;

  // Holder and parent are only watched: a `Ref` back would form a ring that is never freed.
  Ref<BuffController> buffValue() const { return static_cast<BuffController*>(holder.get()); }
  void buffValue(const Ref<BuffController>& to) { holder = to.get(); }
  Ref<BaseBuff> parent() const { return static_cast<BaseBuff*>(giver.get()); }
  void parent(const Ref<BaseBuff>& to) { giver = to.get(); }
  Unit owner() const;

  static int kindOf(int id) { return id < 100001 ? id : (id - 1) / 10; }  // a six-digit id is a kind and one more digit
  int id1() const { return kindOf(id); }
  int type1() const { return id / 100 % 100; }
  float currentTime() const;
  float lessTime() const { return duration - currentTime(); }
  void SetDuration(float seconds, bool updateEnterTime);
  void EndTime() { enterTime -= duration; }

  virtual bool GetSetRandomResult() { return randomResult = GetRandomResult(); }
  virtual bool GetRandomResult() { return roll(); }
  virtual bool Enter();
  virtual void BeforeUpdate() {}
  virtual bool Update();  // false: the buff has ended
  virtual void AfterUpdate() {}
  virtual void Exit();
  virtual void OnChildExit(BaseBuff&) {}
  virtual void OnBattleStageObjCreate(const Unit&) {}
  virtual void OnBattleStageObjDestroy(const Unit&) {}

  // Hooks for events. Each returns whether the buff reacts to the event. Of two units, the first strikes the second.
  virtual bool OnMoveUpdate(const Ref<Character>&, const Ref<MoveInfo>&) { return answers(UpdateType::MoveUpdate); }
  virtual bool BeforeUseSkill() { return answers(UpdateType::BeforeUseSkill); }
  virtual bool BeforeHitUpdate(const Unit&, const Unit&, const Hit&) { return answers(UpdateType::BeforeHitUpdate); }
  virtual bool BeforeHurtUpdate(const Unit&, const Unit&, const Hit&) { return answers(UpdateType::BeforeHurtUpdate); }
  virtual bool CritUpdate(const Unit&, const Unit&, const Hit&, bool, float) { return answers(UpdateType::CritUpdate); }
  virtual bool ComboUpdate(const Unit&, const Unit&) { return answers(UpdateType::ComboUpdate); }
  virtual bool AfterHitUpdate(const Unit&, const Unit&, const Hit&, bool, float) { return answers(UpdateType::AfterHitUpdate); }
  virtual bool HurtUpdate(const Unit&, const Unit&, const Hit&, bool&, float) { return answers(UpdateType::HurtUpdate); }
  virtual bool HPChangeUpdate(const Unit&) { return answers(UpdateType::HPChange); }
  virtual bool PickedItemsUpdate(const Unit&, float&) { return answers(UpdateType::PickedItems); }
  virtual bool BeforeDiedUpdate(const Unit&, bool&) { return answers(UpdateType::BeforeDied); }
  virtual bool AfterDiedUpdate(const Unit&) { return answers(UpdateType::AfterDied); }

  // Returns a parameter; numbers include what the initiator's transformation adds. T: int, float, bool, std::string or std::vector<int>.
  template <class T> std::optional<T> TryGetValue(std::string_view key) const;
  template <class T> T GetValue(std::string_view key) const { return TryGetValue<T>(key).value_or(T()); }
  bool has(std::string_view key) const { return valueDict.has(key); }
  float number(std::string_view key) const { return GetValue<float>(key); }
  float percent(std::string_view key) const { return number(key) / 100; }  // as a fraction

  // These check units and hits against the buff's parameters.
  bool IsCondition(const Unit& target) const;
  Units AllTargetCondition(StageObjectTag side) const;
  Units AllFriendTargetCondition() const;
  bool IsInExcludeTypes(const Hit& hit) const;

  // Without a node or a target, effects appear at the owner.
  void CreateEnterEff();
  void CreateHitEff(const Ref<SceneObject>& node = nullptr);
  void CreateTriggerEff(const Ref<SceneObject>& node = nullptr);
  void CreateTriggerLoopEffect(const Ref<SceneObject>& node = nullptr);
  virtual void CreateUpdateEff(const Unit& target = {});
  virtual void CreateExitEff(const Unit& target = {});
  static Vec3 GetEffectPos(const SceneObject& effect, const SceneObject& node);
  static Ref<SceneObject> GetEffectParent(const SceneObject& effect, const Ref<SceneObject>& node);

 protected:
  bool answers(UpdateType event) const { return shares(updateType, event); }
  bool roll() const;
  static void endEffect(Ref<SceneObject>& live);
  bool triggerIsDue();  // also sets the time of the next trigger
  template <class F> void onEnter(F action) { onEnterBuffAction = {this, action}; }
  template <class F> void onTick(F action) { onUpdateBuffAction = {this, action}; }

 private:
  void act();
  bool canShow(const Ref<SceneObject>& effect) const;
  Ref<SceneObject> effectAnchor(const Unit& target) const;
  Ref<SceneObject> showEffect(const Ref<SceneObject>& effect, const Ref<SceneObject>& node, const EffectCreated& tell);
  void showLoop(const Ref<SceneObject>& effect, const Ref<SceneObject>& node, const EffectCreated& tell, Ref<SceneObject> BaseBuff::*held);

  Watch holder, giver;
};

template <class T, class Match> std::vector<Ref<T>> BuffController::FindAllBuff(Match match) const {
  std::vector<Ref<T>> found;
  for (const Ref<BaseBuff>& buff : buffs)
    if (match(*buff)) found.push_back(cast<T>(buff));
  return found;
}
template <class T> std::vector<Ref<T>> BuffController::FindAllBuff(int id) const {
  return FindAllBuff<T>([id](const BaseBuff& buff) { return buff.id == id && dynamic_cast<const T*>(&buff); });
}
template <class T> std::vector<Ref<T>> BuffController::FindAllBuff() const {
  return FindAllBuff<T>([](const BaseBuff& buff) { return dynamic_cast<const T*>(&buff) != nullptr; });
}
template <class T, class Match> Ref<T> BuffController::FindBuff(Match match) const {
  for (const Ref<BaseBuff>& buff : buffs)
    if (match(*buff)) return cast<T>(buff);
  return nullptr;
}
template <class T> Ref<T> BuffController::FindBuff(int id) const {
  return FindBuff<T>([id](const BaseBuff& buff) { return typeid(buff) == typeid(T) && buff.id == id && buff.duration > 0; });
}
template <class T> Ref<T> BuffController::FindBuff() const {
  return FindBuff<T>([](const BaseBuff& buff) { return typeid(buff) == typeid(T); });
}
