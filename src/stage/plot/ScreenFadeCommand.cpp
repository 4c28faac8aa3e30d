/*
 * Runs a fade by blending the alpha of one shared cover from its present value to clear or opaque.
 * begin() reads the parameters, stops the fade before it and prepares the cover; onUpdate() then
 * moves the alpha by real time and ends the command. The cover outlives single commands through a
 * static reference, and a running count tells onDestroy() whether a newer fade has taken it over.
 */
#include "stage/plot/ScreenFadeCommand.h"

#include "engine/interface/blocks.h"
#include "engine/io/localisation.h"
#include "engine/scene/loop.h"
#include "ui/views/HearsBack.h"

static const SequencerCommand::Entry fadeCommand = SequencerCommand::named<ScreenFadeCommand>("M_Fade");

static Ref<Text> wait;  // shown if the cover stays long because the next screen is loading

static Ref<Ground> makeFader() {
  const Ref<Canvas> canvas = create("FadeUI")->add<Canvas>();
  keep(&canvas->object());
  const Ref<Ground> cover = hang(put<Ground>(*canvas, "bg"), hangFull());
  onBackKey(cover->object(), {});  // "back" doesn't reach the screens below, either
  wait = hang(putText(*cover, "wait", theme::text(), 1, .5f), hangAt(.5f, .5f));
  return cover;
}

void ScreenFadeCommand::begin() {
  const bool fadeIn = GetParameter(0) == "in";
  duration = GetParameterAs<float>(1);
  isKeep = GetParameterAs<bool>(3);
  waitFrame = GetParameterAs<int>(6);
  // The count must rise before the earlier fade is stopped: its onDestroy() compares numbers, and
  // would otherwise remove the cover that this fade goes on with.
  number = ++currentNumber;
  if (const Ref<ScreenFadeCommand> before = std::exchange(I, Ref<ScreenFadeCommand>(this))) before->Stop();
  // A fade this short leaves the alpha as it is. Without keep it stops at once and, being the
  // newest, takes an existing cover with it; with keep it stays and holds that cover.
  if (duration <= SmoothMoveCutoff) return isKeep ? void() : Stop();

  if (!bg) {
    bg = makeFader();
    // Only a new cover starts at the far end. An existing one goes on from its present alpha, so
    // there is no jump.
    bg->alpha = fadeIn ? 1 : 0;
  }
  bg->tint = bg->tint2 = GetParameterAs(2, Colour(0));
  const Ref<Canvas> canvas = bg->object().getAbove<Canvas>();
  canvas->order = GetParameterAs(4, 1000);
  canvas->takesAll = GetParameterAs<bool>(5);
  startAlpha = bg->alpha;
  endAlpha = fadeIn ? 0 : 1;
  startTime = loop.realTime;
}

void ScreenFadeCommand::onUpdate() {
  if (duration <= SmoothMoveCutoff) return;
  // The clock restarts on each waiting frame and on the first frame of the fade. With 2, two
  // updates return early and the third starts at part 0.
  if (waitFrame >= 0) {
    startTime = loop.realTime;
    if (--waitFrame >= 0) return;
  }
  const float part = std::min(1.f, float(loop.realTime - startTime) / duration);
  if (bg) bg->alpha = mix(startAlpha, endAlpha, part);
  setText(wait, endAlpha == 1 && loop.realTime - startTime > duration + .7 ? term("Cover/wait") : "");
  if ((part >= 1 || !bg) && !isKeep) Stop();
}

// A fade that another has replaced leaves the cover alone.
void ScreenFadeCommand::onDestroy() {
  if (number == currentNumber && bg) destroy(bg->object().parent());
}
