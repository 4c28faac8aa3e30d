// Summons units for a buff's owner. Each parameter that is an object describes a batch.
// {"wolves": {"eid": 7, "amount": 2, "y": 2.8}}: two enemies with the id 7, on the ground
#pragma once
#include "battle/buffs/BaseBuff.h"

// Where a fighter's next summon appears.
struct SummonData : Object {
  explicit SummonData(Vec3 pos = {}) : pos(pos) {}
  Vec3 pos;
};

// Lives as long as its routines run, which may be longer than the buff.
class BuffSummon : public Object {
 public:
  explicit BuffSummon(const Ref<BaseBuff>& buff) : buff(buff), master(buff->owner()) {}
  void Init();
  bool IsInSpawn() const { return pending > 0; }

 private:
  struct Batch;
  static Routine InitSummon(Ref<BuffSummon> self);
  static Routine RefreshSummon(Ref<BuffSummon> self, Ref<Batch> batch);
  void CreateSummon(const Json& data);
  Ref<FightDataVo> recordFor(const Json& data) const;
  void spawn(const Batch& batch);
  Vec3 placeFor(const Character& unit, Vec3 offset, Vec3 wanted) const;
  bool isAppearing() const;
  bool IsDied() const;  // true: there is no master, or it is a dead boss. A boss's death also stops all summoning

  const Ref<BaseBuff> buff;
  const Ref<BattleStageObject> master;
  int pending = 0;  // batches with units still to come
};
