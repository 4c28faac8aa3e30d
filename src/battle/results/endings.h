// How each kind of fight ends, in one row: its report, how to read the reply, the result's panels and buttons, and where to go afterwards.
// Fights of the newer modes have a FightEndBase, which replaces what their row leaves out.
#pragma once
#include "battle/results/FightResult.h"
#include "battle/results/screen/FRBtnCommon.h"
#include "data/FightStartTypeEnum.h"

class Reporter;
struct FightAwards;
struct PlayerBefore;
struct ReplyReader;

struct Ending {
  enum Offer { Never, WhenWon, Always };  // when an advertisement for more awards is offered
  using Buttons = FRBtnCommon::Buttons;

  FightStartTypeEnum kind;
  FightResultWinType result;
  void (Reporter::*report)() = nullptr;  // null: none, or the FightEndBase sends it
  Ref<FightEndVo> (*early)() = nullptr;  // the early record, which opens the screen; null: no screen
  Ref<FightEndVo> (ReplyReader::*reply)() const = nullptr;
  const char* won = "FEVictoryCommon";
  const char* lost = "FEFailureCommon";
  bool tellsCause = false;
  Buttons (FRBtnCommon::*buttons)() const = nullptr;
  ResultBtnState back = ResultBtnState::ToTown;
  Offer offer = Never;

  ResultViews views() const { return {won, lost, "FRBtnConnent"}; }
  bool offersNow() const;

  static const Ending& present();                      // the row of the running fight
  static const Ending* of(FightResultWinType result);  // null: no panel shows it
  static Ref<FightEndVo> read(const PlayerBefore& before, const Json& reply, const FightAwards& awards);
};
