// The two figures of the mine: one waits at the entrance, the other digs.
#pragma once
#include "stage/persons/HeroModel.h"

namespace sidemodes {

enum class Facing { kept, right, left };
inline Facing facingFrom(float from, float to) { return from < to ? Facing::right : from > to ? Facing::left : Facing::kept; }

class DigMan : public Component {
 public:
  Ref<HeroModel> model;

  void Play(const std::string& action, Facing facing = Facing::kept, Callback<> then = {});  // then: called once, at the end
  void Alpha(float value);
  void standAt(Vec2 place);  // the place of the feet, from the board's upper left corner
  Vec2 place;
  void onCreate() override;

 private:
  void pose();
  void actionEnds() { std::exchange(CB_PlayEnd, {})(); }
  Callback<> CB_PlayEnd;
  std::string action = PersonModel::IDLE;
  bool looksLeft = false;
};

class DigManManager : public Component {
 public:
  void putOn(const Box& board);
  Ref<DigMan> digMan1, digMan2;  // at the entrance; on the board
  Vec2 posM1_Start, posM1_To;
  float pTimeIn = .6f, pTimeOut = .4f, pTimeRun = .22f;

  bool IsMove() const { return isMove; }
  void ResetAll();            // restores the state before the week's first entry
  void ResetPos(Vec2 place);  // puts the digger there
  void PlayMan2_Move(Vec2 to, Facing facing, Callback<> then);
  void PlayMan1_In();

 private:
  void runIn();
  void appear();
  bool isMove = false;
};

}  // namespace sidemodes
