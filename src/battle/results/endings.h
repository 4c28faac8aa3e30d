// How each kind of fight ends, a row each: its report, what its result reads from the reply, its panels and buttons, and the way back.
// The newer modes carry a FightEndBase; it tells what their row leaves out.
#pragma once
#include "battle/results/FightResult.h"
#include "battle/results/screen/FRBtnCommon.h"
#include "data/FightStartTypeEnum.h"

class Reporter;
struct FightAwards;
struct PlayerBefore;
struct ReplyReader;

struct Ending {
  enum Offer { Never, WhenWon, Always };  // of an advertisement for more awards
  using Buttons = FRBtnCommon::Buttons;

  FightStartTypeEnum kind;
  FightResultWinType result;
  void (Reporter::*report)() = nullptr;  // null: none
  Ref<FightEndVo> (*early)() = nullptr;  // opens the screen; null: nothing does
  Ref<FightEndVo> (ReplyReader::*reply)() const = nullptr;
  const char* won = "FEVictoryCommon";
  const char* lost = "FEFailureCommon";
  bool tellsCause = false;
  Buttons (FRBtnCommon::*buttons)() const = nullptr;
  ResultBtnState back = ResultBtnState::ToTown;
  Offer offer = Never;

  ResultViews views() const { return {won, lost, "FRBtnConnent"}; }
  bool offersNow() const;

  static const Ending& present();                      // of the running fight
  static const Ending* of(FightResultWinType result);  // null: nobody shows it
  static Ref<FightEndVo> read(const PlayerBefore& before, const Json& reply, const FightAwards& awards);
};
