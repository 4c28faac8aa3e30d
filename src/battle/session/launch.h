// Functions with which features start a battle, repeat it, or go on to the next one.
#pragma once
#include "battle/session/FightStartPve.h"
#include "battle/session/FightStartPvp.h"

struct User_copyActivity;
struct User_copyactivity_campaign;
struct User_copyactivity_outcast;
struct User_copyactivity_reward;

// The opponent, as shown on the screen before a duel.
struct Challenger {
  std::string name;
  int rank = 0, countries = 0;
  Ref<Object> record = {};  // describes the opponent's wagon and crew
};

namespace BattleLaunch {
// ft: "FT" from the server's reply. Nothing happens while another battle is loading or running.
void LoadBattleScene(const Ref<User_copy>& copy, int ft, const std::vector<std::string>& halfAward = {});
void LoadBattleScene(const Ref<User_copyActivity>& activity, int ft);
void LoadBattleScene(const Ref<User_copyactivity_reward>& reward, int ft);
void LoadBattleScene(const Ref<User_copyactivity_outcast>& outCast, int ft);
void LoadBattleScene(const Ref<User_copyactivity_campaign>& campaign, int ft);
void LoadBattleScene(const Ref<FightStartHomeland>& data);
void LoadBattleScene(int tFightMode, const Ref<FightStartDailyCopy>& data);
void LoadArenaBattleScene(const Ref<FightStartArena>& arena, const Challenger& opponent);
void LoadArenaBattleScene(const Ref<FightStartArenaSuper>& arena);
void LoadPetsBattleScene(const Ref<FightStartPets>& pets, const Challenger& opponent);
void LoadEscortBattleScene(const Ref<FightStartEscort>& escort);
void LoadLadderBattleScene();
Ref<FightStartCommon> Copy2FightStart(const Ref<User_copy>& copy, int fightId);

// These close the running battle, but keep its bundles loaded.
void ReFight(const Ref<FightStartTypeBase>& data);
void ReFight(const Ref<User_copy>& copy, int ft);
void ReFight(const Ref<User_copyactivity_outcast>& outCast, int ft);
void ReFightNext();
void ReFightSinta();
void NextFight(const Ref<FightStartTypeBase>& data);
void NextTower(const Ref<FightStartTower>& data);
inline void NextEquipTower(const Ref<FightStartEquipTower>& data) { NextFight(data); }

std::string ChangeJsonStr(const std::string& jsonStr);  // adds a pause before each wave with an enemy of enemyType 2
std::string GetHomelandJsonStr(const std::string& jsonStr, const std::string& key, int index, const Json& values);
}  // namespace BattleLaunch
