// Which kind of fight is running, and its descriptor: GameInfo::kind().isCopy(), .as<FightStartCommon>()->id.
#pragma once
#include "battle/session/FightStartTypeBase.h"

// Keeps the current descriptor together with two values from its ModePolicy, so other code can ask
// which fight this is without knowing the descriptor's class. Init sets them together; before that
// both are None, the tests answer false and as returns null. The tests on type look for one
// specific kind, those on type2 for the broad group.
class FightStartType : public Object {
 public:
  using Kind = FightStartTypeEnum;
  // Needs a descriptor that isn't null, because its policy is read at once. The group is also
  // written back into the descriptor's _fightStartType.
  void Init(const Ref<FightStartTypeBase>& descriptor);

  Kind type = Kind::None;
  Kind type2 = Kind::None;  // PVE, PVP, or neither
  Ref<FightStartTypeBase> fightStartType;
  // Shared by all instances. It owns its descriptor, which therefore stays alive until the next
  // Init replaces it or a logout clears it.
  static inline Ref<FightStartTypeBase> fightStartTypeLast;  // the latest one; stays after its battle

  // The descriptor, if its class is exactly T. Null for any other class, even one derived from T.
  template <class T> Ref<T> as() const {
    // The null test must come first, as typeid dereferences the descriptor. For a
    // FightStartGaiden, as<FightStartCommon>() is null despite the inheritance.
    return fightStartType && typeid(*fightStartType) == typeid(T) ? cast<T>(fightStartType) : nullptr;
  }

  bool ISPVE() const { return type2 == Kind::PVE; }
  bool isCopy() const { return type == Kind::Common; }
  bool isArena() const { return type == Kind::Arena; }
  bool isArenaSuper() const { return type == Kind::LadderSuper; }
  // False for a BossWorldHelp fight, which has a kind of its own although its class derives from
  // FightStartBossWorld.
  bool isBossWorld() const { return type == Kind::BossWorld; }
  bool isTower() const { return type == Kind::Tower; }
  bool isSanta() const { return type == Kind::Santa; }
  bool isSiege() const { return type == Kind::Siege; }
  bool isGuild() const { return type == Kind::Guild; }
  bool isTeam() const { return type == Kind::Team; }
  bool isCampaign() const { return type == Kind::Campaign; }
  bool isGaiden() const { return type == Kind::Gaiden; }
  bool isMine() const { return type == Kind::Mine; }
  bool isWildBoarCopy() const { return false; }

  // --- not used by the game yet, except ISPVP
  bool ISPVP() const { return type2 == Kind::PVP; }
  // Differs from ISPVE by more than letter case: with type Common and type2 PVE, ISPVE is true and
  // this is false.
  bool isPve() const { return type == Kind::PVE; }
  bool isPvp() const { return type == Kind::PVP; }
  bool isHunt() const { return type == Kind::Hunt; }
  bool isRobGold() const { return type == Kind::RobGold; }
  bool isBossWorldHelp() const { return type == Kind::BossWorldHelp; }
  bool isTimeLimtBoss() const { return type == Kind::TimeLimitBoss; }
  bool isBossGuild() const { return type == Kind::BossGuild; }
  bool isWulin() const { return type == Kind::Wulin; }
  bool isReward() const { return type == Kind::Reward; }
  bool isChest() const { return type == Kind::Chest; }
  bool isPets() const { return type == Kind::Pets; }
  bool isMaze() const { return type == Kind::Maze; }
  bool isTentCamp() const { return type == Kind::TentCamp; }
  bool IsProtectionCarriage() const { return type == Kind::ProtectionCarriage; }
  bool IsEquipTower() const { return type == Kind::EquipTower; }
  bool IsHomeland() const { return type == Kind::Homeland; }
  bool isLadder() const { return type == Kind::Ladder; }
  bool isRank() const { return type == Kind::Rank; }
  bool isTeamBoss() const { return type == Kind::TeamBoss; }
  bool isFamous() const { return type == Kind::Famous; }
  bool isMaid() const { return type == Kind::Maid; }
  bool isBay() const { return type == Kind::Bay; }
  bool isDailyCopy() const { return type == Kind::DailyCopy; }
  bool isEndless() const { return type == Kind::Endless; }
  bool isEscort() const { return type == Kind::Escort; }
};
