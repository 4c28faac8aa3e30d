// The buffs and shields on one battle object, and their effect on its stats.
#pragma once
#include <map>
#include <optional>

#include "battle/buffs/Buff_ConstEnum.h"
#include "battle/buffs/modifiers.h"
#include "engine/core/callback.h"
#include "engine/core/math.h"

class BaseBuff;
class BattleStageObject;
class Character;
class FightDataVo;
class Hit;
class MoveInfo;
class SceneObject;
struct Base_skill_buff;
struct User_skill_buff;
enum class HurtNumberType;

// A shield: life that is lost before the unit's own.
struct HpAdd {
  int id = 0;
  float hp = 0, time = 0, duration = 0;
  Callback<> onRemove;
};

// Settings of a buff that is to be made.
struct BuffDataInfo {
  static constexpr float forever = 999999;
  int id = 0, sId = 0;  // numbers of its kind and of its row in base_skill_buff
  bool isOverride = false;
  int trigger = 0;
  float duration = 0, spacing = 0, cd = 0, callerCD = 0;
  std::optional<int> type2 = {};  // 1 beneficial, 0 harmful
  float probability = 0;
  Json value = {};
  int lv = 0;
  std::string eff1 = {}, eff2 = {}, eff3 = {}, eff4 = {}, eff5 = {}, eff6 = {};
};

class BuffController : public Object, public Modifiers {
 public:
  using Unit = Ref<BattleStageObject>;
  explicit BuffController(Unit owner) : owner(std::move(owner)) {}

  const Unit owner;
  std::vector<Ref<BaseBuff>> buffs;  // in the order in which they were added; the list can grow during a loop over it
  Ref<FightDataVo> InitiatorVo;      // the initiator of the latest buff

  // Adds a buff. Returns null or false if the buff is refused.
  Ref<BaseBuff> AddBuff(const Unit& releaser, int attackType, SourceType sourceType, const Ref<User_skill_buff>& skillBuff,
                        const Ref<FightDataVo>& initiator = {}, bool isCheckUpGrade = false);
  Ref<BaseBuff> AddBuff(const Unit& releaser, int attackType, SourceType sourceType, const BuffDataInfo& data,
                        const Ref<Base_skill_buff>& row);
  bool AddBuff(const Ref<BaseBuff>& buff, int id, int sid);
  Ref<BaseBuff> CreateBuff(const Unit& releaser, SourceType sourceType, const BuffDataInfo& data, const Ref<Base_skill_buff>& row);
  Ref<BaseBuff> CreateBuff(const Unit& releaser, SourceType sourceType, const Ref<User_skill_buff>& skillBuff);
  static BuffDataInfo GetUserSkillBuffData(const User_skill_buff& skillBuff);
  bool IsInvalidTarget(int id) const;
  bool Immunity(int kind, int state) const;
  static Ref<SceneObject> AddEff(std::string_view name);  // name: "bundle|asset", or an asset of battle/buff

  void RemoveBuff(Ref<BaseBuff> buff);
  void RemoveBuff(bool excutedExit);  // removes all buffs. excutedExit: each calls Exit()
  void RemoveBuff(SourceType sourceType);

  // Searches by id leave out instant buffs, except for FindAllBuff.
  Ref<BaseBuff> FindBaseBuff(int id, int sid) const;
  Ref<BaseBuff> FindBaseBuff(int id) const;
  bool ExistsBuff(int id) const { return bool(FindBaseBuff(id)); }
  bool ExistsBuff(int id, int sid) const { return bool(FindBaseBuff(id, sid)); }
  bool ExistsBuff(const std::vector<int>& ids) const;
  template <class T, class Match> Ref<T> FindBuff(Match match) const;  // the templates are defined in BaseBuff.h
  template <class T> Ref<T> FindBuff(int id) const;
  template <class T> Ref<T> FindBuff() const;
  template <class T, class Match> std::vector<Ref<T>> FindAllBuff(Match match) const;
  template <class T> std::vector<Ref<T>> FindAllBuff(int id) const;
  template <class T> std::vector<Ref<T>> FindAllBuff() const;

  // The three passes of a step.
  void BeforeUpdate();
  void Update();
  void AfterUpdate();

  // Each of these passes an event on to every buff.
  void OnMoveUpdate(const Ref<Character>& character, const Ref<MoveInfo>& move);
  void BeforeUseSkill(std::string_view name);
  void BeforeHitUpdate(const Unit& hit, const Unit& hurt, const Hit& hitInfo);
  void BeforeHurtUpdate(const Unit& hit, const Unit& hurt, const Hit& hitInfo);
  void CritUpdate(const Unit& hit, const Unit& hurt, const Hit& hitInfo, bool isDied, float damage);
  void ComboUpdate(const Unit& hit, const Unit& hurt);
  void AfterHitUpdate(const Unit& hit, const Unit& hurt, const Hit& hitInfo, bool isDied, float damage);
  void HurtUpdate(const Unit& hit, const Unit& hurt, const Hit& hitInfo, bool& isDied, float damage);
  void HPChangeUpdate(const Unit& unit);
  void PickedItemsUpdate(const Unit& unit, float& value);
  void BeforeDiedUpdate(const Unit& unit, bool& isDied);
  void AfterDiedUpdate(const Unit& unit);
  void OnBattleStageObjCreate(const Unit& unit);
  void OnBattleStageObjDestroy(const Unit& unit);

  // Changes a unit's life outside a hit. Returns the actual change.
  static float ChangeLifePoint(const Unit& releaser, const Unit& unit, int attackType, float value);
  // Shows a number, by default near the unit's chest. effectOf: also shows this buff's hit effect.
  static void AddHurtShow(HurtNumberType type, int number, const Unit& unit, std::optional<Vec3> position = {},
                          const BaseBuff* effectOf = nullptr);
  static void CreateEnterEff(const BaseBuff& buff, const Unit& unit);

  void AddHPAdd(int id, float hp, float time, float duration, Callback<> onRemove = {});
  const HpAdd* GetHpAdd(int id) const;
  void RemoveHpAdd(int id);
  float hp() const;  // sum of all shields
  void DoUpdateHpAdd(float loss);

 private:
  template <class Tell> void tellAll(Tell tell);
  bool passesCooldown(const BaseBuff& buff, int sid);
  bool outlived(const BaseBuff& buff) const;

  std::map<int, float> buffCdDic;  // by the row's id: when the last cooldown began
  std::vector<HpAdd> m_hpAdd;      // the first is used up first
};
using IBuffValue = BuffController;
