/*
 * Finds the asset with a stance's moves and manages the fighter's changeable copy of it. A request
 * for the copy goes through originalMoveSetData, which takes the direct Ref or loads by bundle and
 * asset name; these are split from moveSetDataPath when first needed. The copy is then kept until
 * another replaces it.
 */
#include "battle/records/MoveSetData.h"

#include "assets/LoadManager.h"

DESCRIBE("BasicMoveInfo", BasicMoveInfo, void, name, reference, clip1, wrapMode, autoSpeed, animationSpeed, restingClipInterval,
         overrideBlendingIn, overrideBlendingOut, blendingIn, blendingOut, invincible, disableHeadLook, applyRootMotion,
         invincibleBodyParts, soundEffects, particleEffects, currentFrame);
DESCRIBE("BasicMoves", BasicMoves, void, idle, moveForward, getHitHigh, diedFromStanding, moveing, moveEnd, autoRotateToMoveDirection,
         moveEnabled, rotateEnable, blockEnabled, jumpEnabled, crouchEnabled, parryEnabled, canUseInGameEvent, canUseSlowMotionEffect,
         canUseAlterSceneBackGround, canUseCinematicOptions);
DESCRIBE("HurtEffects", HurtEffects, void, useHitRecoverBreakerEffect, userHitEffect, overrideFalldownEffect, hitRecoverBreakerEffect,
         hitEffect, FallDownLowEffect, FallDownHightEffect);
DESCRIBE("MoveSetDataScriptableObj", MoveSetDataScriptableObj, HurtEffects, appearMoveInfo, cinematicIntro, cinematicOutro, moveingMoveInfo,
         moveEndMoveInfo, diedMoveInfo, substitution, victory, failure, basicMoves, attackMoves, overrideaCameraSetting);
// m_runtimeMoveSetData isn't listed, so a copy made from this list doesn't share the source's
// runtime copy.
DESCRIBE("MoveSetData", MoveSetData, void, combatStance, assetBundle, assetName, moveSetDataPath, moveSetData);

void MoveSetData::ResolveAssetPath() {
  if (moveSetDataPath.empty()) return;
  const std::vector<std::string> names = splitAll(moveSetDataPath, "|");
  assetBundle = names[0];
  // "a|b" gives bundle "a" and asset "b"; without "|" the asset name becomes empty. Further fields
  // are ignored.
  assetName = names.size() > 1 ? names[1] : "";
}

const std::string& MoveSetData::AssetBundle() {
  // The path is split only while the field is empty, so a later change of moveSetDataPath doesn't
  // replace names already found.
  if (assetBundle.empty()) ResolveAssetPath();
  return assetBundle;
}

const std::string& MoveSetData::AssetName() {
  if (assetName.empty()) ResolveAssetPath();
  return assetName;
}

Ref<MoveSetDataScriptableObj> MoveSetData::originalMoveSetData() {
  if (moveSetData) return moveSetData;
  if (!AssetBundle().empty()) return LoadManager::GetBundleAsset<MoveSetDataScriptableObj>(AssetBundle(), AssetName());
  logError("MoveSetData 数据异常！请检查数据！");
  return nullptr;
}

Ref<MoveSetDataScriptableObj> MoveSetData::runtimeMoveSetData() {
  if (m_runtimeMoveSetData) return m_runtimeMoveSetData;
  const Ref<MoveSetDataScriptableObj> source = originalMoveSetData();
  // The failure isn't remembered, so the next call tries to load again.
  if (!source) return nullptr;
  m_runtimeMoveSetData = source->Allocate();
  // This is the count that safeRuntimeMoveSetData gives back when it replaces the copy.
  m_runtimeMoveSetData->AddReferenceCount(1);
  return m_runtimeMoveSetData;
}

void MoveSetData::safeRuntimeMoveSetData(const Ref<MoveSetDataScriptableObj>& copy) {
  // Setting the same copy again must not give up its count, as it stays in use. The new copy gets
  // no count here; null drops the old one, and the next runtimeMoveSetData makes another.
  if (m_runtimeMoveSetData && m_runtimeMoveSetData != copy) m_runtimeMoveSetData->TryDestroy(1, true);
  m_runtimeMoveSetData = copy;
}
