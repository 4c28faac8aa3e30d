// What kills bring, and what is to be made ready.
#include "battle/loading/PreloadPlan.h"
#include "battle/objects/FightDataVo.h"
#include "battle/records/CharacterInfo.h"
#include "battle/session/GameInfo.h"
#include "battle/units/Character.h"
#include "engine/io/hash.h"

// Returns the battle's gold so far, not the share of this kill. An enemy type without a price in
// goldTypeDic adds nothing, but the total still comes back. Without halfAward nothing is counted
// and the result is 0.
int GameInfo::AddAwardNum(const Ref<FightDataVo>& killed) {
  if (!killed || !descriptor().halfAward) return 0;
  if (descriptor().goldTypeDic.contains(killed->enemyType)) ++awardsNumDic[killed->enemyType];
  return GetTotalAward();
}

// Counts by position in listAwards. The counters get their size at the first call that finds
// listAwards filled, and an id outside them is ignored.
void GameInfo::AddAwardNum(int id) {
  if (!descriptor().halfAward || listAwards.empty()) return;
  if (awardsNum.empty()) awardsNum.resize(listAwards.size());
  if (id >= 0 && size_t(id) < awardsNum.size()) ++awardsNum[size_t(id)];
}

// Three kills of a type worth 10 and one of a type worth 25 give 55. The test with contains keeps
// operator[] from adding empty counters, which the loop over the prices would otherwise do.
int GameInfo::GetTotalAward() {
  int gold = 0;
  for (const auto& [type, each] : descriptor().goldTypeDic)
    if (awardsNumDic.contains(type)) gold += awardsNumDic[type] * each;
  return gold;
}

int GameInfo::GetTotalAwardNum() {
  int kills = 0;
  for (const auto& [type, count] : awardsNumDic) kills += count;
  return kills;
}

// The list is flat: bundle, asset, bundle, asset, hence the steps of two. A known pair returns
// before resourcesOthers is touched, but a bundle with two assets is pushed there twice.
static void prepare(std::vector<std::string>& pairs, const std::string& bundle, const std::string& asset) {
  for (size_t i = 0; i + 1 < pairs.size(); i += 2)
    if (pairs[i] == bundle && pairs[i + 1] == asset) return;
  pairs.insert(pairs.end(), {bundle, asset});
  GameInfo::resourcesOthers.push_back(bundle);
}

void GameInfo::AddPreparation(const std::string& assetBundle, const std::string& asset) {
  prepare(resourcesPreparation, lower(assetBundle), asset);
}
void GameInfo::AddPreparationRole(const std::string& assetBundle, const std::string& asset) {
  prepare(resourcesPreparationRole, lower(assetBundle), asset);
}

void GameInfo::InitPreLoadRole() { BattleUtility::InitPreLoad(); }
void GameInfo::ClearPreLoadRole() { BattleUtility::StartProcessPreLoad(); }

void GameInfo::PreLoadRole(const Ref<SceneObject>& obj, int amount, const Ref<FightDataVo>& frv) {
  if (const Ref<Character> fighter = obj ? obj->get<Character>() : nullptr) BattleUtility::preloadPlan.addFighter(*fighter, amount, frv);
}

std::string GameInfo::GetAudioPath(const std::string& name) { return name.empty() ? "" : "audioclips/dialogue/" + md5(name); }

std::string GameInfo::GetAudioPath(const Ref<SceneObject>& obj) {
  const Ref<Character> fighter = obj ? obj->get<Character>() : nullptr;
  if (!fighter || !fighter->originalCharacterInfo) return "";
  // Besides giving the path, this leaves the fighter's name in PreRoleName.
  return GetAudioPath(PreRoleName = fighter->originalCharacterInfo->characterName);
}
