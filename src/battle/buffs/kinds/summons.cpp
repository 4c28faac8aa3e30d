// Buffs that summon units, and end a summon's life.
#include "battle/buffs/BuffSummon.h"
#include "battle/buffs/Buff_Produce.h"
#include "battle/objects/FightDataVo.h"
#include "battle/records/MoveInfo.h"
#include "battle/units/Character.h"

namespace {

// A summon's life span. The summon dies when it ends, or after playing the move "AttackOver".
class Buff_1000 : public BaseBuff {
 public:
  Buff_1000() { onExitBuffAction = {this, &Buff_1000::endOwner}; }
  bool Update() override {
    duration = owner()->currentLiftTime();
    return BaseBuff::Update();
  }
  bool OnMoveUpdate(const Ref<Character>& character, const Ref<MoveInfo>& move) override {
    if (!move || move->moveName != "AttackOver" || move->currentFrame < move->totalFrames - 1 || character->currentDiedMove()) return true;
    character->OnCharacterUpdate.clear();
    character->DoKill(nullptr);
    return true;
  }

 private:
  void endOwner() {
    const Unit unit = owner();
    if (!unit) return;
    if (const Ref<MoveInfo> last = unit->GetMove(unit->IsDied ? "AttackOver" : "TimeOver")) unit->currentDiedMove(last);
    unit->DoKill(nullptr);
  }
};

struct Buff_2201 : BaseBuff {
  Buff_2201() {
    onEnter([this] {
      valueDict = valueDict.copy();  // the row's parameters are shared
      valueDict.set("lv", owner()->FightRoleVo() ? owner()->FightRoleVo()->lv : 1);
      make<BuffSummon>(this)->Init();
    });
  }
};

const BuffKind<Buff_1000> lifeSpan(1000);
const BuffKind<Buff_2201> summoning(2201);
}  // namespace
