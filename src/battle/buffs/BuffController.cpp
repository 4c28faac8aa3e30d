/*
 * Manages the buffs on one unit from creation to removal. A skill's buff is turned into
 * BuffDataInfo, CreateBuff refuses it or makes and fills the object, and the last AddBuff checks
 * cooldown and probability before the buff enters the list. Each step then runs BeforeUpdate,
 * Update and AfterUpdate, and Update removes the buffs that are finished. Events are passed on to
 * the buffs in the order of the list. A buff's own code may add or remove buffs at any of these
 * points, which is why the loops here work with indices, copies and fresh lookups.
 */
#include "battle/buffs/BuffController.h"

#include "battle/buffs/Buff_Produce.h"
#include "battle/buffs/sides.h"
#include "battle/objects/BattleStageObject.h"
#include "battle/objects/FightDataVo.h"
#include "data/heroes/User_pet.h"
#include "engine/core/asset_reference.h"
#include "engine/core/log.h"
#include "framework/TimeManager.h"

// --- adding buffs

BuffDataInfo BuffController::GetUserSkillBuffData(const User_skill_buff& skillBuff) {
  // The row must exist, as its fields are read without a check; the callers here make sure of it
  // with rowOf. The type may be missing: type2 then stays empty, fillBuff keeps the buff's own
  // value and Immunity is asked with -1.
  const Ref<Base_skill_buff> row = skillBuff.BaseSkillBuff();
  const Ref<Base_skill_bufftype> kind = skillBuff.BaseSkillBuffType();
  return {.id = skillBuff.Type(),
          .sId = row->id,
          .isOverride = row->isOverride == 1,
          .trigger = skillBuff.Trigger(),
          .duration = skillBuff.Duration() < 0 ? BuffDataInfo::forever : skillBuff.Duration(),
          .spacing = skillBuff.Frequence(),
          .cd = skillBuff.CD(),
          .callerCD = skillBuff.callerCD,
          .type2 = kind ? std::optional(kind->state) : std::nullopt,
          .probability = skillBuff.Ratio(),
          .value = skillBuff.Values(),
          .lv = skillBuff.lv,
          .eff1 = row->eff1,
          .eff2 = row->eff2,
          .eff3 = row->eff3,
          .eff4 = row->eff4,
          .eff5 = row->eff5,
          .eff6 = row->eff6};
}

static Ref<Base_skill_buff> rowOf(const User_skill_buff& skillBuff) {
  const Ref<Base_skill_buff> row = skillBuff.BaseSkillBuff();
  if (!row) logError(format("There is no buff {0}", skillBuff.bid));
  return row;
}

Ref<BaseBuff> BuffController::AddBuff(const Unit& releaser, int attackType, SourceType sourceType, const Ref<User_skill_buff>& skillBuff,
                                      const Ref<FightDataVo>& initiator, bool isCheckUpGrade) {
  // Set before any check and kept even if the buff is refused. The last AddBuff gives it to buffs
  // that have no initiator, including those added later through the other overloads.
  InitiatorVo = initiator ? initiator : owner->FightRoleVo();
  const Ref<Base_skill_buff> row = rowOf(*skillBuff);
  // The grade counts only when asked for and when an initiator is known. A row of grade 3 is
  // refused at an upgrade grade of 2 and accepted at 3.
  if (!row || (isCheckUpGrade && InitiatorVo && InitiatorVo->iUpGrade() < row->grade)) return nullptr;
  return AddBuff(releaser, attackType, sourceType, GetUserSkillBuffData(*skillBuff), row);
}

Ref<BaseBuff> BuffController::AddBuff(const Unit& releaser, int attackType, SourceType sourceType, const BuffDataInfo& data,
                                      const Ref<Base_skill_buff>& row) {
  const Ref<BaseBuff> buff = CreateBuff(releaser, sourceType, data, row);
  if (!buff) return nullptr;
  // Has to be set before the next call, because that one runs Enter().
  buff->attackType = attackType;
  return AddBuff(buff, buff->id, buff->sId) ? buff : nullptr;
}

bool BuffController::AddBuff(const Ref<BaseBuff>& buff, int id, int sid) {
  // Starts the cooldown as well as checking it, so a buff that then fails its probability has
  // still used it up.
  if (!passesCooldown(*buff, sid)) return false;
  buff->id = id;
  buff->buffValue(this);
  if (!buff->initiator) buff->initiator = InitiatorVo;
  // The result is drawn in any case. A failed draw refuses the buff only if
  // removeOnEnterProbability is set; otherwise the buff enters and keeps the result.
  if (!buff->GetSetRandomResult() && buff->removeOnEnterProbability) return false;
  const bool refreshed = std::ranges::count(buffs, buff);  // true for a life span that is renewed
  // The old buff's Exit() runs before the new one's Enter(). A renewed buff must not count as its
  // own predecessor, or it would be removed here. Instant buffs are not found by this search and
  // so are never replaced.
  if (const Ref<BaseBuff> old = FindBaseBuff(id, sid); old && buff->isOverride && !refreshed) RemoveBuff(old);
  buff->Enter();
  // Comes after Enter(), so searches made during a new buff's Enter() don't find it yet. A renewed
  // buff runs Enter() again but keeps its single place in the list.
  if (!refreshed) buffs.push_back(buff);
  return true;
}

bool BuffController::passesCooldown(const BaseBuff& buff, int sid) {
  // Such buffs neither wait nor leave an entry in buffCdDic.
  if (sid <= 0 || buff.cd <= 0) return true;
  const float now = TimeManager::fixedTimeUnPause();
  const auto last = buffCdDic.find(sid);
  // With a cd of 5 and a start at 10, an attempt at 12 is refused and one at 15 passes and becomes
  // the new start. A start at 200 seen at time 3 must come from an earlier battle and is ignored.
  // A refused attempt doesn't move the start.
  const bool inThisBattle = last != buffCdDic.end() && last->second <= now;  // each battle's clock starts at 0
  if (inThisBattle && now - last->second < buff.cd) return false;
  buffCdDic[sid] = now;
  return true;
}

static bool upgradeAllows(const Json& values, const Ref<BattleStageObject>& releaser) {
  if (!values.has("petUpgrade")) return true;
  const Ref<FightDataVo> record = releaser ? releaser->FightRoleVo() : nullptr;
  // The pet's upgrade has to be equal, not just high enough. Without a releaser, a record or a
  // pet, the condition fails.
  return record && record->userPet && values["petUpgrade"] == record->userPet->pet_upgrade;
}

static void fillBuff(BaseBuff& buff, const BuffDataInfo& data) {
  if (!data.value.isNull()) buff.valueDict = data.value;
  if (data.type2) buff.type2 = *data.type2;
  // Only trigger 0 changes this flag; with the other triggers, the buff keeps the setting it was
  // made with.
  if (data.trigger == 0) buff.removeOnEnterProbability = false;
  buff.id = data.id;
  buff.sId = data.sId;
  buff.isOverride = data.isOverride;
  buff.probability = data.probability;
  buff.duration = data.duration;
  buff.spacing = data.spacing;
  buff.cd = data.cd;
  buff.callerCD = data.callerCD;
  buff.lv = data.lv;
  buff.enterEffect = BuffController::AddEff(data.eff1);
  buff.updateEffect = BuffController::AddEff(data.eff2);
  buff.exitEffect = BuffController::AddEff(data.eff3);
  buff.hitEffect = BuffController::AddEff(data.eff4);
  buff.triggerEffect = BuffController::AddEff(data.eff5);
  buff.triggerLoopEffect = BuffController::AddEff(data.eff6);
}

Ref<BaseBuff> BuffController::CreateBuff(const Unit& releaser, SourceType sourceType, const BuffDataInfo& data,
                                         const Ref<Base_skill_buff>& row) {
  const int kind = BaseBuff::kindOf(data.id);
  // All refusals come before the object is made, so a refused buff leaves no trace. Immunity looks
  // at the kind derived from the id, IsInvalidTarget at the id itself.
  if (!upgradeAllows(data.value, releaser) || IsInvalidTarget(data.id) || Immunity(kind, data.type2.value_or(-1))) return nullptr;
  const Ref<BaseBuff> buff = Buff_Produce::CreateBuff(kind, *this);
  if (!buff) return nullptr;
  fillBuff(*buff, data);
  buff->releaser = releaser;
  buff->sourceType = sourceType;
  if (row) buff->blv = row->lv;
  return buff;
}

// Only makes the buff: cooldown, probability and Enter() wait until it is handed to AddBuff.
Ref<BaseBuff> BuffController::CreateBuff(const Unit& releaser, SourceType sourceType, const Ref<User_skill_buff>& skillBuff) {
  const Ref<Base_skill_buff> row = rowOf(*skillBuff);
  return row ? CreateBuff(releaser, sourceType, GetUserSkillBuffData(*skillBuff), row) : nullptr;
}

// True means the buff is refused. For example, 1016 is refused by towers and by siege units, 1001
// by siege units, castles and bosses, and 1034 by bosses alone.
bool BuffController::IsInvalidTarget(int id) const {
  const int card = BuffRules::cardType(*owner);
  const bool charms = id == 1016 || id == 1040, freezesOrPoisons = id == 1001 || id == 1004, slays = id == 1034;
  if (charms && card == BuffRules::tower) return true;
  if (slays) return card == BuffRules::boss;
  static constexpr int spareCars[] = {1002, 1003, 1010, 1015, 1016, 20018};  // these don't work on siege cars, so they mustn't show there
  if (BuffRules::isSiege(*owner) && std::ranges::count(spareCars, id)) return true;
  return freezesOrPoisons && (BuffRules::isSiege(*owner) || card == BuffRules::castle || card == BuffRules::boss);
}

bool BuffController::Immunity(int kind, int state) const {
  if (immunity.empty()) return false;
  // The first entry may name a whole group: with "0" in front, every harmful buff is refused,
  // whatever its kind. A state of -1, for an unknown type, never matches here.
  if ((state == 0 || state == 1) && immunity[0] == text(state)) return true;
  return std::ranges::count(immunity, text(kind));
}

Ref<SceneObject> BuffController::AddEff(std::string_view name) {
  if (name.empty()) return nullptr;
  const std::vector<std::string> parts = splitAll(name, "|");
  // "a|b" becomes "a/b" and a plain "x" becomes "battle/buff/x". Parts after the second are
  // ignored.
  const std::string path = parts.size() > 1 ? parts[0] + "/" + parts[1] : "battle/buff/" + parts[0];
  return cast<SceneObject>(assetNamed(path, *Described<SceneObject>::type));
}

// --- searching and removing

Ref<BaseBuff> BuffController::FindBaseBuff(int id, int sid) const {
  return FindBuff<BaseBuff>([&](const BaseBuff& buff) { return buff.id == id && buff.sId == sid && buff.duration > 0; });
}

Ref<BaseBuff> BuffController::FindBaseBuff(int id) const {
  return FindBuff<BaseBuff>([&](const BaseBuff& buff) { return buff.id == id && buff.duration > 0; });
}

bool BuffController::ExistsBuff(const std::vector<int>& ids) const {
  return std::ranges::any_of(ids, [this](int id) { return ExistsBuff(id); });
}

// Takes the reference by value, since callers may pass an element of the list itself, and erasing
// that would otherwise leave nothing to call Exit() on. The buff leaves the list first, so
// searches made in Exit() no longer find it. Exit() runs even if the buff wasn't in the list.
void BuffController::RemoveBuff(Ref<BaseBuff> buff) {
  if (!buff) return;
  std::erase(buffs, buff);
  buff->Exit();
}

// Takes the front again each time, because an Exit() may remove or add other buffs. Without
// excutedExit, the buffs are dropped and what Exit() would do is left out.
void BuffController::RemoveBuff(bool excutedExit) {
  while (excutedExit && !buffs.empty()) RemoveBuff(buffs.front());
  buffs.clear();
  buffCdDic.clear();  // the pool may reuse this unit, which then starts without cooldowns
}

void BuffController::RemoveBuff(SourceType sourceType) {
  // Loops over a copy, as removal changes the list. The second look at the list is needed because
  // an earlier Exit() may have removed this buff already, and its own Exit() would then run twice.
  for (const Ref<BaseBuff>& buff : std::vector(buffs))
    if (shares(buff->sourceType, sourceType) && std::ranges::count(buffs, buff)) RemoveBuff(buff);
}

// --- steps and events

template <class Tell> void BuffController::tellAll(Tell tell) {
  // The size is read anew each time, so buffs added by a handler still get this event. The extra
  // Ref keeps a buff alive while it removes itself.
  for (size_t i = 0; i < buffs.size(); ++i) tell(*Ref(buffs[i]));
}

bool BuffController::outlived(const BaseBuff& buff) const {
  // A buff with strictDead stays on a dead owner for as long as the owner's object is active.
  return !owner || (owner->IsDied && !(buff.strictDead && owner->object().active()));
}

void BuffController::BeforeUpdate() {
  // Both inherited calls run ahead of the buffs, and also when the owner is dead or the list is
  // empty.
  BeforeUpdateData();
  BeforeHitDataUpdate();
  tellAll([this](BaseBuff& buff) {
    if (!outlived(buff)) buff.BeforeUpdate();
  });
}

void BuffController::Update() {
  for (size_t i = 0; owner && i < buffs.size();) {
    const Ref<BaseBuff> buff = buffs[i];
    // outlived is asked before the buff acts, so a buff whose owner is already dead gets one last
    // Update() and is then removed. If the owner dies during this Update(), removal waits for the
    // next step unless Update() itself returns false.
    const bool last = outlived(*buff), goesOn = buff->Update();
    const auto place = std::ranges::find(buffs, buff);  // the buff's action may have removed it, or others
    if (place == buffs.end()) continue;
    // If B in A, B, C removes A, B moves from place 1 to 0, and the loop goes on with C at 1. If B
    // removes itself, C moves up to place 1, which is why the index stays as it is above.
    i = size_t(place - buffs.begin());
    if (last || !goesOn) RemoveBuff(buff);
    else ++i;
  }
}

void BuffController::AfterUpdate() {
  tellAll([this](BaseBuff& buff) {
    if (!outlived(buff)) buff.AfterUpdate();
  });
}

// Unlike the three passes, the events don't ask outlived, so buffs on a dead owner still hear of
// them.
void BuffController::OnMoveUpdate(const Ref<Character>& character, const Ref<MoveInfo>& move) {
  tellAll([&](BaseBuff& buff) { buff.OnMoveUpdate(character, move); });
}
// The skill's name isn't passed on; buffs learn only that a skill is about to be used.
void BuffController::BeforeUseSkill(std::string_view) {
  tellAll([&](BaseBuff& buff) { buff.BeforeUseSkill(); });
}
void BuffController::BeforeHitUpdate(const Unit& hit, const Unit& hurt, const Hit& hitInfo) {
  tellAll([&](BaseBuff& buff) { buff.BeforeHitUpdate(hit, hurt, hitInfo); });
}
void BuffController::BeforeHurtUpdate(const Unit& hit, const Unit& hurt, const Hit& hitInfo) {
  tellAll([&](BaseBuff& buff) { buff.BeforeHurtUpdate(hit, hurt, hitInfo); });
}
void BuffController::CritUpdate(const Unit& hit, const Unit& hurt, const Hit& hitInfo, bool isDied, float damage) {
  tellAll([&](BaseBuff& buff) { buff.CritUpdate(hit, hurt, hitInfo, isDied, damage); });
}
void BuffController::ComboUpdate(const Unit& hit, const Unit& hurt) {
  tellAll([&](BaseBuff& buff) { buff.ComboUpdate(hit, hurt); });
}
void BuffController::AfterHitUpdate(const Unit& hit, const Unit& hurt, const Hit& hitInfo, bool isDied, float damage) {
  tellAll([&](BaseBuff& buff) { buff.AfterHitUpdate(hit, hurt, hitInfo, isDied, damage); });
}
// isDied is shared by reference: each buff sees what the ones before it decided, and the caller
// gets the final value. In AfterHitUpdate and CritUpdate it is a copy that buffs can't change for
// others.
void BuffController::HurtUpdate(const Unit& hit, const Unit& hurt, const Hit& hitInfo, bool& isDied, float damage) {
  tellAll([&](BaseBuff& buff) { buff.HurtUpdate(hit, hurt, hitInfo, isDied, damage); });
}
void BuffController::HPChangeUpdate(const Unit& unit) {
  tellAll([&](BaseBuff& buff) { buff.HPChangeUpdate(unit); });
}
// value passes through the buffs in turn. If one doubles 10, the next starts from 20, so the order
// of the list can affect the result.
void BuffController::PickedItemsUpdate(const Unit& unit, float& value) {
  tellAll([&](BaseBuff& buff) { buff.PickedItemsUpdate(unit, value); });
}
// A buff can change isDied for the caller here, whereas AfterDiedUpdate only reports.
void BuffController::BeforeDiedUpdate(const Unit& unit, bool& isDied) {
  tellAll([&](BaseBuff& buff) { buff.BeforeDiedUpdate(unit, isDied); });
}
void BuffController::AfterDiedUpdate(const Unit& unit) {
  tellAll([&](BaseBuff& buff) { buff.AfterDiedUpdate(unit); });
}
void BuffController::OnBattleStageObjCreate(const Unit& unit) {
  tellAll([&](BaseBuff& buff) { buff.OnBattleStageObjCreate(unit); });
}
void BuffController::OnBattleStageObjDestroy(const Unit& unit) {
  tellAll([&](BaseBuff& buff) { buff.OnBattleStageObjDestroy(unit); });
}
