// Who listens to the old badges. Several names may share a slot, and most slots have no name that leads to them.
#pragma once
#include <array>

#include "engine/core/describe.h"

namespace oldbadges {

// clang-format off
enum class Slot {
  // Each value is the index of its listeners in slots, counted from 0: onMailNew is 0, onMenuNew
  // 1. A new slot goes before nobody, which must stay last because the array takes its size from
  // it.
  onMailNew, onMenuNew, onVipNew, onFarmNew, onMenuTitleFlowerNew, onMenuSocialNew, onMenuSocialRequestNew, onMenuSocialOneKeySendNew,
  onMenuSocialMakeFriendNew, onMenuRideRiseNew, onMenuRideHatchNew, onMenuRideNew, onCopyActLadderNew, onLadderRecordNew, onCardsNew,
  onCardHeroNew, onCardEquipNew, onRoleNew, onRoleOneEquipNew, onRoleOneStrenthenNew, onRoleUpgradeSkillNew, onRoleUpgradeSkillStudyNew,
  onRoleUpgradeSkillTimeNew, onRolePropertyGrowNew, onRolePropertyNew, onRolePropertyTitleNew, onHeroNew, onHeroRuneNew, onRoleEquipNew,
  onRoleEquipStrengthenNew, onRoleEquipRefineNew, onRoleEquipStoneNew, onShopNew, onShopSilverNew, onShopLadderNew, onMissionNormalNew,
  onMissionTodayNew, onMissionNew, onBagNew, onBagMaterialNew, onBagCardNew, onBagCardCallNew, onActivityNew,
  onActivityNewLimitTimeActivityNew, onActivityNewServerSignNew, onActivityPlanDaySignNew, onActivityNewAddChargeNew,
  onActivityNewAddCostNew, onActivityNewLuckMoneyNew, onActivityNewPowerGiftNew, onActivityNewLimitBuyNew, onActivityNewNew,
  onActivityNewOnePieceBuyNew, OnActivityNewPuzzleNew, onActivityNewMoneyBowlNew, OnActivityNewRankListNew, onCopyActNew,
  onCopyActGoblinNew, onCopyActMagicNew, onCopyActTherestNew, onCopyActBoarNew, onCopyActTowerNew, onCopyActTowerSweepNew,
  onCopyActTowerGetWeeksNew, onCopyActTowerGetWeeksAwardsNew, onCopyActMosterNew, onChatNew, onChatNoticeNew, onChatSysNew,
  onChatGuildBossNew, onMenumSocialNumNew, onMaidNew, onMaidFreeHighGiftNew, onMaidFreeSuperGiftNew, onMaidFreeForGiftNew, onMaidOutNew,
  onMaidOutRecordNew, onMaidOutOneKeyNew, onMaidNewNew, onMaidOutGetAward, onMenuSoicalFlowerRecordNew,
  onMenuSoicalFlowerRecordPage1New, onMenuSoicalFlowerRecordPage99New, onMenuSoicalFlowerRecordWeekAwardNew,
  onMenuSoicalFlowerRecordWeekAwardGetNew, onMenuTitleNew, onChatPrivateNew, onGuildNew, onGuildChatGLineNew, onGuildChatNew,
  onGuildGameNew, onGuildGameGuessNew, onGuildGameWorldBossNew, onGuildGameManitoNew, onGuildMemberApplyNew, onGuildMemberNew,
  onGuildInfoNew, onGuildInfoBoxNew, onGuildInfoSignNew, onGuildScienceNew, onHeroAddFightPowerNew, onActivityPlanEggNew, onPlanNew,
  onFirstChargeNew, onActionGetNew, onCopyActChestNew, onArtifactNew, onArtifactActiveNew, onArtifactInputNew, onArtifactInputMaxNew,
  onArtifactInputBuyNew, onGuideStrengthenNew, OnActSevenNew, onChatGLineNew, onCardDrawNew, onMissionReBuyNew, OnArtifactUpgradeNew,
  OnArtifactWishNew, OnCopyActWorldBossNew, OnCopyActWorldBossApplyNew, OnCopyActWorldBossApplyBattleNew,
  OnCopyActWorldBossApplyRecordNew, OnSocialNew, OnSocialFriendNew,
  nobody
};
// clang-format on

class RedMessageAction {
 public:
  using Listeners = Event<bool, int>;  // red; which of a badge's dots, -1 all
  // Gives the listeners themselves and not a copy, so the same expression serves to add, to remove
  // and to call, as in rma[slot](v, -1). The index is not checked by std::array; the named values
  // of Slot fit because of the size of slots.
  Listeners& operator[](Slot slot) { return slots[size_t(slot)]; }
  void Destroy() {
    // The reference matters: with a copy, the copy would be emptied and the listeners would stay.
    // The slots themselves remain, so badges can be added again afterwards.
    for (Listeners& each : slots) each.clear();
  }

 private:
  // The extra place belongs to nobody, whose value equals the number of slots before it: with
  // three of them it would be 3, and the array would need places 0 to 3. SetPointerDownActive
  // indexes with nobody for a name its table lacks, so this place must exist.
  std::array<Listeners, size_t(Slot::nobody) + 1> slots;
};

}  // namespace oldbadges
