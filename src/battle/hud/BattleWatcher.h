// Updates the parts of the HUD that nothing else updates: bosses' bars and entrances, the map, kills, buffs and the target.
#pragma once
#include "engine/interface/widgets.h"
#include "engine/scene/messages.h"

class BossCombineBloodInfoController;
class BuffUIController;
class Character;
class InGameUIManager;
class IntroduceUIController;
class KillInfoTipUI;
class MiniMapManager;
class SelectTargetInfoController;
class FUITopInfo;
class killTip;

// Sits on the same object as the InGameUIManager, and each finds the other there. Call furnish
// before begin, select or the first update, since these use its widgets without testing them.
class BattleWatcher : public Component {
 public:
  Ref<SelectTargetInfoController> target;
  Ref<BuffUIController> ownBuffs, targetBuffs;
  Ref<IntroduceUIController> introduction;
  Ref<killTip> kills;
  Ref<KillInfoTipUI> killCounter;
  Ref<FUITopInfo> topInfo;
  Ref<MiniMapManager> map;

  void furnish(InGameUIManager& hud);
  void begin();
  void select(const Touch& tap);
  void onEnable() override;
  void onDisable() override;
  void onUpdate() override;

 private:
  void furnishDeeds(InGameUIManager& hud);
  void onSpawn(const Message& message);
  void onDeath(const Message& message);
  void onIntroduce(const Message& message);
  void welcomeBoss(const Ref<Character>& boss);
  void tellOfWard();
  void showWay(const Ref<SceneObject>& door) const;
  // Parent of the bosses' bars.
  Ref<SceneObject> bossPlace;
  // Kept after the unit leaves the battle's list, so that its last life can still be told.
  Ref<Character> ward;
  // The bar shared by bosses with combineBlood; joined only while it is on.
  Ref<BossCombineBloodInfoController> bossCombineBloodUI;
};
