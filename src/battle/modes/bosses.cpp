// The guild's boss, whose life carries over from fight to fight, and the boss of the world map.
#include "battle/hud/InGameUIManager.h"
#include "battle/manager/InGameManager_Base.h"
#include "battle/objects/FightDataVo.h"
#include "battle/objects/messages.h"
#include "battle/results/questions.h"
#include "battle/session/FightStartPve.h"
#include "battle/session/GameInfo.h"
#include "battle/session/fighters.h"
#include "battle/units/Character.h"
#include "data/contests/siege.h"
#include "data/fights/Base_enemy.h"
#include "engine/core/answer.h"
#include "services/ConstUtility.h"

namespace {
// Carries the boss's life through the fight: GetFightData puts the remaining points into the
// boss's record, OnCharacterHit notes what is left after each hit, and the answer to
// guildBossLifeLeft passes that on.
class InGameManager_GuildBoss : public InGameManager_Base {
 public:
  // Empty until the boss is hit, which keeps an untouched boss apart from one with 0 points left.
  std::optional<int> TheLastHossHP;  // after the latest hit on the boss

  using InGameManager_Base::GetFightData;
  // Changes only the boss itself. Records of summoned units, of the player's side and of other
  // enemy types are returned as they came. The stats are a copy, so they take effect only through
  // SetPro.
  Ref<FightDataVo> GetFightData(const FighterOrder& order) override {
    constexpr int bossType = 3;
    const Ref<FightDataVo> record = InGameManager_Base::GetFightData(order);
    if (!record || order.summon || order.roleType != ConstUtility::Enemy || record->enemyType != bossType) return record;
    Stats stats = record->property;
    stats.hp = float(GameInfo::kind().as<FightStartBossGuild>()->bossLifePoint);
    record->SetPro(stats);
    return record;
  }

  void OnCharacterHit(const Message& m) override {
    InGameManager_Base::OnCharacterHit(m);
    const Ref<BattleStageObject> hurt = m.data.as<CharacterOnHitEveneMessage>()->hurt, master = hurt ? hurt->master() : nullptr;
    // The tag is read from the master of what was hit, so hits on other enemies leave the number
    // as it is, and so do hits on something without a master.
    if (master && master->object().tag == ConstUtility::TagBoss) TheLastHossHP = toInt(master->currentLifePoints());
  }

 protected:
  bool HasOvertime() const override { return false; }
};

// No value means either that another kind of battle is running or that the boss hasn't been hit
// yet.
static const Answer tellsBossLife{
    guildBossLifeLeft,
    [] {
      const Ref<InGameManager_GuildBoss> battle = cast<InGameManager_GuildBoss>(battleManager());
      return battle ? battle->TheLastHossHP : std::nullopt;
    },
};

// Adds nothing to the common HUD, but gives the DESCRIBE below a type of its own.
class InGameUIManager_GuildBoss : public InGameUIManager {};

class InGameUIManager_TimeLimitBoss : public InGameUIManager {
  // Shows the boss's portrait and, if the fight has no name, the boss's name.
  void InitData() override {
    // The common setup runs first, so that the portrait and name set here are the ones that stay.
    // Without a Base_enemy the picture comes from the fight itself, and the name is left alone.
    InGameUIManager::InitData();
    const Ref<FightStartTimeLimitBoss> fight = GameInfo::kind().as<FightStartTimeLimitBoss>();
    const Ref<Base_enemy> boss = fight->base_Siege_Boss->GetEnemy();
    setPicture(gameInfo.iconImage, "icon/head/" + (boss ? boss->urlPic : fight->emenyPicUrl));
    show(gameInfo.iconImage, true);
    if (boss && fight->name.empty()) setText(gameInfo.levelNameText, boss->name);
  }
};
}  // namespace

DESCRIBE("M.Battle.InGameManager_GuildBoss", InGameManager_GuildBoss, InGameManager_Base);
DESCRIBE("M.Battle.InGameUIManager_GuildBoss", InGameUIManager_GuildBoss, InGameUIManager);
DESCRIBE("M.Battle.InGameUIManager_TimeLimitBoss", InGameUIManager_TimeLimitBoss, InGameUIManager);
