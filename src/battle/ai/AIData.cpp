/*
 * Keeps what one AI knows: the units it sees, its patrol points, the overrides from its JSON text,
 * and a record of each attacker. see() refills SeeObjectList, and InitHateData makes attacker
 * entries from that list. UpdateHateData adds a hit to an entry, CleanHateData removes entries
 * that no longer count, and the sort methods order the rest. Entries are found or created through
 * hateOf, so an attacker that is both seen and hitting has a single one.
 */
#include "battle/ai/AIData.h"

#include <algorithm>

#include "battle/ai/AIUtility.h"
#include "battle/objects/FightDataVo.h"
#include "battle/objects/dice.h"
#include "battle/records/CharacterInfo.h"
#include "battle/records/MoveInfo.h"
#include "battle/units/Character.h"
#include "engine/core/space.h"
#include "engine/scene/loop.h"

DESCRIBE("AIData", AIData, void, message, guidePosList, isForward);

void AIActionData::Clean() {
  moveList.clear();
  moveNameList.clear();
  buttons.clear();
  selectMove = nullptr;
}

void AIData::Close() {
  myObj = nullptr;
  myCharacter = nullptr;
  // The table is moved out first, so ActionDic is already empty while its entries are cleaned.
  for (const auto& [mode, action] : std::exchange(ActionDic, {})) action->Clean();
  for (const Ref<HateData>& hate : std::exchange(hateDataList, {})) hate->Clean();
  AttackList = SkillList = {};
  SeeObjectList = SeeSimilarList = {};
  damageDic.clear();
  IgnoreObjectList.clear();
  guidePosList.clear();
  jsonDataDic.clear();
}

void AIData::CleanIgnoreList() {
  // An ignored object that became inactive is forgotten for good, so it can be seen again if it
  // comes back.
  std::erase_if(IgnoreObjectList, [](const Ref<SceneObject>& object) { return !object || !object->active(); });
}

AIData::Seen& AIData::see(const TagMark& viewer, GetTargetType kind, bool seeCanAttack) {
  // The list is replaced at each call, so the returned reference shows the new result after the
  // next one.
  SeeObjectList = AIUtility::GetTargetType(viewer, kind | GetTargetType::RemoveInvalidTarget, seeCanAttack);
  CleanIgnoreList();
  for (const Ref<SceneObject>& ignored : IgnoreObjectList)
    std::erase_if(SeeObjectList, [&](const Ref<BattleStageObject>& one) { return &one->object() == ignored.get(); });
  return SeeObjectList;
}

int AIData::AttackIndex(const std::string& id) const {
  const auto found = std::ranges::find(AttackList, id, &AIMoveData::idStr);
  return found == AttackList.end() ? -1 : int(found - AttackList.begin());
}

int AIData::AttackIndex(const Ref<MoveInfo>& move) const { return move ? AttackIndex(move->dataId) : -1; }

static std::string textOfOverride(const Json& value) {
  // Objects and arrays get a fixed text here. Their content can be read only from jsonData.
  if (value.kind() == Json::boolean) return as<bool>(value) ? "True" : "False";
  return value.isObject() ? "JsonData object" : value.isArray() ? "JsonData array" : value.text();
}

void AIData::InitJson(const std::string& text) {
  // The first text that isn't empty wins. Another one is parsed only after jsonData has been
  // emptied, as AIBase::Init does.
  if (!jsonData.isNull() || text.empty()) return;
  jsonData = Json::parse(text);
  jsonDataDic.clear();
  for (const auto& [node, value] : jsonData.members()) jsonDataDic[node] = textOfOverride(value);
}

// --- patrols

Vec3 AIData::GetRandomGuidePos() const {
  return guidePosList.empty() ? Vec3() : guidePosList[size_t(Dice::below(int(guidePosList.size())))];
}

Vec3 AIData::GetNextGuidePos(Vec3 position) {
  // With fewer than two points there is no neighbour to walk to, and the origin is returned.
  if (guidePosList.size() < 2) return {};
  const auto nearest = std::ranges::min_element(guidePosList, {}, [&](Vec3 point) { return space::distance(point, position); });
  // The direction turns at both ends and is kept between calls, so the patrol goes to and fro.
  // With points A, B and C, a unit at C gets B, at B it gets A, and at A it gets B again. The
  // turns also keep the index below within the list.
  if (nearest == guidePosList.begin()) isForward = true;
  if (nearest + 1 == guidePosList.end()) isForward = false;
  return nearest[isForward ? 1 : -1];
}

// --- attackers

template <class T> static Ref<HateData> hateBy(const std::vector<Ref<HateData>>& all, Ref<T> HateData::*key, const Ref<T>& wanted) {
  // A null key finds nothing. Otherwise it would match entries whose own reference is empty.
  for (const Ref<HateData>& hate : all)
    if (wanted && (*hate).*key == wanted) return hate;
  return nullptr;
}

Ref<HateData> AIData::GetHateData(const Ref<SceneObject>& object) const { return hateBy(hateDataList, &HateData::obj, object); }
Ref<HateData> AIData::GetHateData(const Ref<Character>& character) const { return hateBy(hateDataList, &HateData::character, character); }

// Returns the entry of this attacker with its current distance. If there is none, it is created.
HateData& AIData::hateOf(const Ref<SceneObject>& object) {
  Ref<HateData> hate = GetHateData(object);
  if (!hate) {
    hateDataList.push_back(hate = make<HateData>());
    hate->Init(object);
  }
  // The distance is brought up to date only here, so it is as old as the last call for this
  // attacker.
  hate->distance = myObj ? space::distance(myObj->position(), object->position()) : 0;
  return *hate;
}

void AIData::InitHateData() {
  for (const Ref<BattleStageObject>& seen : SeeObjectList)
    if (seen) hateOf(&seen->object());
}

void AIData::UpdateHateData(const Ref<CharacterInfo>& from, const Ref<CharacterInfo>& to) {
  // An attacker that is already dead gets no entry, even if its hit still lands.
  if (!from || !to || !from->character || from->character->IsDied) return;
  HateData& hate = hateOf(&from->character->object());
  ++hate.damageTimes;
  // The damage is read from the unit that was hit, so its lastDamageValue must be set before this
  // call.
  hate.lastDamageValue = to->lastDamageValue;
  hate.totalDamageValue += hate.lastDamageValue;
  // Hits at the same fixed time share one entry: 30 and 20 become 50.
  hate.damageDic[float(loop.fixedTime)] += hate.lastDamageValue;
  isHurt = true;
}

void AIData::CleanHateData(const Ref<SceneObject>& object) {
  std::erase_if(hateDataList, [&](const Ref<HateData>& hate) {
    // Besides the given object, this drops dead or vanished attackers and those that are now
    // fellows. Passing null removes only these.
    const bool over = !hate->obj || !hate->character || hate->character->IsDied || hate->obj == object ||
                      (myCharacter && AIUtility::IsFellow(*myCharacter, *hate->character));
    // The entry is cleaned before it is removed, because others may still hold a reference to it.
    if (over) hate->Clean();
    return over;
  });
}

void AIData::SortDistance() {
  // Nearest first, by the stored distances. Equal ones keep their order.
  std::ranges::stable_sort(hateDataList, {}, [](const Ref<HateData>& hate) { return hate->distance; });
}

void AIData::SortDamageTimes() {
  // The minus sign puts the attacker with the most hits first.
  std::ranges::stable_sort(hateDataList, {}, [](const Ref<HateData>& hate) { return -hate->damageTimes; });
}
