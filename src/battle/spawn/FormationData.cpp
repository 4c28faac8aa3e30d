/*
 * Carries the units of a wave between JSON and entries. SetData keeps the JSON and fills one entry
 * per unit through SetFormationData, reusing the entries that exist. GetJsonData goes the other
 * way with the amounts still to come, so the two don't mirror each other: tag, AI, skin, point and
 * coefficients aren't written back.
 */
#include "battle/spawn/FormationData.h"

DESCRIBE("SmartSpawn.FormationData", FormationData, void, isvalid, m_LeaderIndex, mId, mPrefab, mName, mTag, mRank, mLv, mAmount, mIndex,
         message, firstHurtMessage, hBATFrequency, skin, finalTarget, useAutoAI, aiName, hpCoefficient, atkCoefficient, sqlAiPrefab);
DESCRIBE("SmartSpawn.SmartSpawnScriptableFormation", SmartSpawnScriptableFormation, void, FormationAiPrefab, DataList);

void FormationData::SetFormationData(const Json& unit) {
  using Key = SpawnDataType;
  isvalid = true;
  read(unit[Key::ID], mId);
  read(unit[Key::Tag], mTag);
  read(unit[Key::AI], aiName);
  read(unit[Key::LV], mLv);
  read(unit[Key::INDEX], mIndex);
  read(unit[Key::SKIN], skin);
  hp = as<int>(unit[Key::HP]);
  mAmount = as<int>(unit[Key::AMOUNT], 1);
  hBATFrequency = as<float>(unit[Key::HBATFrequency], 1);
  // The two flags can be switched on here but not off, so a reused entry keeps an earlier true.
  finalTarget |= unit.has(Key::FINAL);
  firstHurtMessage |= unit.has(Key::FirstHurtMessage);
  // Attack comes first: "1.5_2" gives atkCoefficient 1.5 and hpCoefficient 2, while "1.5" leaves
  // hpCoefficient as it was.
  const std::vector<std::string> coefficients = split(as<std::string>(unit[Key::FIGHTCOEFFICIENT]), '_');
  if (coefficients.size() > 0) read(coefficients[0], atkCoefficient);
  if (coefficients.size() > 1) read(coefficients[1], hpCoefficient);
}

Json FormationData::jsonDic() const {
  Json unit{{SpawnDataType::ID, mId}, {SpawnDataType::AMOUNT, mAmount}};
  if (hp > 0) unit.set(SpawnDataType::HP, hp);
  if (mLv > 0) unit.set(SpawnDataType::LV, mLv);
  return unit;
}

Ref<SmartSpawnScriptableFormation> SmartSpawnScriptableFormation::copy() const {
  const Ref<SmartSpawnScriptableFormation> made = make<SmartSpawnScriptableFormation>(*this);
  // Copying the formation copies just the references; without this, counting down mAmount in the
  // copy would use up the source.
  for (Ref<FormationData>& entry : made->DataList) entry = make<FormationData>(*entry);
  return made;
}

void SmartSpawnScriptableFormation::SetData(const Json& units) {
  json = units;
  DataList.resize(json.size());
  for (size_t i = 0; i < DataList.size(); ++i) {
    if (!DataList[i]) DataList[i] = make<FormationData>();
    DataList[i]->SetFormationData(json[int(i)]);
  }
}

Json SmartSpawnScriptableFormation::GetJsonData() const {
  Json units = Json::list();
  for (const Ref<FormationData>& entry : DataList)
    if (entry->mAmount > 0) units.add(entry->jsonDic());
  return units;
}
