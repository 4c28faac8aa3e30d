/*
 * Poses and moves the two figures of the mine. DigMan ends each action by a timer, while
 * DigManManager moves the figures with tweens and swaps one for the other. The entry runs through
 * PlayMan1_In, runIn and appear, each started by the end of the one before, and isMove stays true
 * until the last fade is over. putOn must have made both figures before the other calls.
 */
#include "features/sidemodes/dig/DigMan.h"

#include "engine/interface/blocks.h"
#include "engine/motion/tween.h"
#include "ui/views/templates.h"

namespace sidemodes {

DESCRIBE("zelq.ui.dig.DigMan", DigMan, void, model);
DESCRIBE("zelq.ui.dig.DigManManager", DigManManager, void, pTimeIn, pTimeOut, pTimeRun);

void DigMan::onCreate() {
  model->UpdateUI("dwarvish-fighter", false, {this, [this](const Ref<PersonModel>&) { pose(); }});
}

void DigMan::pose() {
  // Before the figure is loaded, Play has still stored the action and the side, and the callback
  // from onCreate poses it later.
  if (!model->person) return;
  float& across = model->person->object().local.scale.x;
  // The figure faces left at a positive scale and is mirrored by a negative one. Taking the
  // absolute value first keeps repeated calls from flipping it back.
  across = looksLeft ? std::abs(across) : -std::abs(across);
  model->Play(action);
}

// The action ends after a fixed time, so that the board goes on even if the figure is still loading.
void DigMan::Play(const std::string& next, Facing facing, Callback<> then) {
  constexpr double actionTime = .6;
  action = next;
  CB_PlayEnd = then;
  if (facing != Facing::kept) looksLeft = facing == Facing::left;
  pose();
  // A new action replaces the old timer and callback, so the end of an interrupted action is never
  // reported.
  cancel(&DigMan::actionEnds);
  after(actionTime, &DigMan::actionEnds);
}

void DigMan::Alpha(float value) { object().box->alpha = std::clamp(value, 0.f, 1.f); }

void DigMan::standAt(Vec2 to) {
  place = to;
  Wish& wish = object().box->wish;
  wish.hung = true;
  wish.hang = {{}, {}, {.5f, .88f}, to.x, to.y};
}

void DigManManager::putOn(const Box& board) {
  for (Ref<DigMan>* man : {&digMan1, &digMan2}) {
    *man = putPart<DigMan>(&board.object());
    (*man)->object().box->blocksTouches = false;
    (*man)->standAt({});
    show(*man, false);
  }
}

void DigManManager::ResetAll() {
  // A tween left running would go on moving or fading the figures after the reset.
  killTweens(this);
  isMove = false;
  show(digMan2, false);
  show(digMan1, true);
  // Playing without a callback also drops a runIn that was still waiting for the end of the idle
  // pose.
  digMan1->Play(PersonModel::IDLE);
  digMan1->Alpha(1);
  digMan1->standAt(posM1_Start);
}

void DigManManager::ResetPos(Vec2 place) {
  killTweens(this);
  isMove = false;
  show(digMan1, false);
  show(digMan2, true);
  digMan2->Play(PersonModel::IDLE, Facing::right);
  digMan2->Alpha(1);
  digMan2->standAt(place);
}

void DigManManager::PlayMan2_Move(Vec2 to, Facing facing, Callback<> then) {
  isMove = true;
  digMan2->Play(PersonModel::RUN, facing);
  // The start is captured once, since standAt changes place at each step: from x 100 to 160, half
  // the time gives 130.
  const auto step = [this, from = digMan2->place, to](float part) { digMan2->standAt(from + (to - from) * part); };
  tween(pTimeRun, {this, step}, {.ease = EaseType::linear})->onComplete.add(this, [this, then] {
    // The flag falls before the callback, so that a move started there can raise it again without
    // losing it.
    isMove = false;
    then();
  });
}

void DigManManager::PlayMan1_In() {
  isMove = true;
  digMan1->Play(PersonModel::IDLE2, Facing::kept, {this, &DigManManager::runIn});
}

void DigManManager::runIn() {
  digMan1->Play(PersonModel::RUN, Facing::left);
  const auto run = [this](float part) {
    digMan1->standAt(posM1_Start + (posM1_To - posM1_Start) * part);
    // The fourth power keeps the figure visible for most of the run: alpha is still about .94
    // halfway and reaches 0 at the end.
    digMan1->Alpha(1 - std::pow(part, 4.f));
  };
  tween(pTimeIn, {this, run}, {.ease = EaseType::linear})->onComplete.add(this, &DigManManager::appear);
}

void DigManManager::appear() {
  show(digMan1, false);
  show(digMan2, true);
  // The digger appears wherever it was last put, as no place is set here.
  digMan2->Alpha(0);
  digMan2->Play(PersonModel::IDLE2);
  const auto fade = [this](float part) { digMan2->Alpha(part); };
  tween(pTimeOut, {this, fade}, {.ease = EaseType::easeInSine})->onComplete.add(this, [this] { isMove = false; });
}

}  // namespace sidemodes
