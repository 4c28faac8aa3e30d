// The names of the buttons of a result screen, and what they do.
#pragma once
#include "engine/core/describe.h"

class Button;
class FRBtnCommon;

// clang-format off
enum class ResultBtnState : int {
  ToTownNoData, ToTown, ToCopy, NextCopy, ReFight, ToArena, ToArenaSuper, ToEndless, ToHunt, ToRobGold,
  WorldBoss, BossGuild, ReFightBossGuild, Wulin, Reward, Tower, NextTower, ToLadder, Rank, TeamBoss,
  Guild, GuildTrain, ToChest, ToCamp, ToProtect, ToEquipTower, NextEquipTower, ToHomeland, ToEscort, ToBiographies,
  ToMaze, ToPrison, ToCityFight, ToCityFightTimeLimitBoss, ToPets, Equip, Rider, Skill, Share, Card,
  Hero, Rune, God, Pet, Shop, Grey, ActiveCopy, ActiveList, TeamNext, ShowAD,
  GoOnAD, BreakOutAD, OverADGetDown, GetDownNoAD, GetDownAD, TowerPanel, FormationNew, ToRide, ReTower, Gaiden,
  GaidenReFight, GaidenNextCopy, Famous, Campaign, Maid, Bay, Wild, Mine, Stats, Endless,
  ToEnterFightUI, ToNextFight, ToDailyCopy
};
// clang-format on

struct BtnData {
  Ref<Button> btn;
  ResultBtnState state;
  bool grey = false;  // a press only shows the reason
  bool isShow = true;
};

namespace FightResult {
std::string State2Str(ResultBtnState state);
bool MayFight(ResultBtnState state, bool tell);  // whether the button's fight can start; also true for a button that starts no fight
void TipInGrey(const BtnData& data);
void OnResultBtn(const Ref<FRBtnCommon>& frbtn, ResultBtnState state);
void LeaveBack();                                                 // closes the battle, and opens the view where its kind of fight starts
void LeaveTo(const std::string& viewName, const Any& data = {});  // closes the battle and opens the view; no name and no data: the town
bool IsOfferOpen();                                               // an advertisement offers more awards
}  // namespace FightResult
