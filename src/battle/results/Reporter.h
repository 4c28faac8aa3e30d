// Builds the report of a kind of fight: a request, with its keys in the protocol's order.
#pragma once
#include "battle/results/reporting.h"

// Gathers one fight's report in a public field. The FightEndApi functions take and return nothing,
// so a row of endings.cpp can name one of them by pointer, and the result is found in report.
class Reporter {
 public:
  explicit Reporter(std::optional<bool> outcome);
  FightReport report;

  void FightEndApiDailyCopy();
  void FightEndApiCopy();
  void FightEndApiArena();
  void FightEndApiArenaSuper();
  void FightEndApiBossWorldAndHelp();
  void FightEndApiTimeLimitBoss();
  void FightEndApiSiege();
  void FightEndApiPets();
  void FightEndApiEquipTower();
  void FightEndApiTeam();
  void FightEndApiHunt();
  void FightEndApiRobGold();
  void FightEndApiBossGuild();
  void FightEndApiReward();
  void FightEndApiTower();
  void FightEndApiHomeland();
  void FightEndApiSanta();
  void FightEndApiMaze();
  void FightEndApiEscort();
  void FightEndApiEndless();

 private:
  void add(const Json& keys);
  void addStage(int cid);
  void addPassAndBoxes();
  void addPickedUp();
  void sendBare(const char* request, const Json& keys);
  void send(const char* request, const Json& keys = {});
  void sendForOffer(const char* request, const Json& keys);

  // An optional keeps "no outcome given" apart from a defeat, which a plain bool could not do.
  std::optional<bool> outcome;
  int win;
};
