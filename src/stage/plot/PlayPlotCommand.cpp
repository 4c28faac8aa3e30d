/*
 * Plays a plot as one sequencer command. begin finds the plot, and the routine Perform fades,
 * starts it and waits for its end, while the plot calls back plotStarts and plotEnds. mute and
 * putSceneAway each set a flag that restoreSound and bringSceneBack clear, so everything is undone
 * just once, whether plotEnds or onDestroy gets there first.
 */
#include "stage/plot/PlayPlotCommand.h"

#include "engine/sound/sound.h"
#include "framework/GameSetting.h"
#include "framework/TimeManager.h"
#include "stage/camera/OrbitRig.h"
#include "stage/plot/Plot.h"
#include "stage/plot/ScreenFadeCommand.h"
#include "stage/sound/AudioExtensions.h"
#include "ui/views/UIController.h"

namespace plotScenes {
Question<void(bool)> putBattleAway, bringBattleBack;
}

static const SequencerCommand::Entry playPlotCommand = SequencerCommand::named<PlayPlotCommand>("PlayPlot");

void PlayPlotCommand::begin() {
  id = GetParameter(0);
  plotType = GetParameterAs<int>(1);
  endShow = GetParameterAs(5, true);
  plot = GetParameterAs<bool>(6) ? PlotManager::I()->GetOrCreatePlot(id) : PlotManager::I()->GetPlot(id);
  if (!plot) return Stop();
  plot->SetPlotActive(true);
  run(Perform());
}

Routine PlayPlotCommand::Perform() {
  if (const Ref<ScreenFadeCommand> running = ScreenFadeCommand::I) running->sequencer->tellFinished();
  if (GetParameterAs(7, true)) {
    const Callback<> clear{forever(), [] { Sequencer::Play("M_Fade(in,0,#000000,,,true,1)"); }};
    fade = Sequencer::Play("M_Fade(out,1.5,#000000,true,,true)", {.finished = clear});
    co_await realSeconds(1.4);
  }
  const Wait delay{Phase::update, GetParameterAs<float>(2), GetParameterAs<bool>(3)};
  if (delay.seconds > 0) co_await Wait(delay);
  // The plot can vanish during the waits above.
  if (!plot) co_return Stop();

  // plotStarts clears isAutoDestroy but leaves autoDestroy alone, so this still tells whether to
  // destroy the plot at the end.
  const bool autoDestroy = plot->autoDestroy;
  // Both handlers have to be in place before Play, which may call them before it returns.
  plot->OnPlay.add(this, &PlayPlotCommand::plotStarts);
  const Plot::Handler ends{this, &PlayPlotCommand::plotEnds};
  // False means that the plot has already completed within the call, so there is nothing to wait
  // for.
  if (!plot->Play(true, ends)) co_return Stop();
  Sequencer::Message("StartPlot_" + id);
  mute();
  putSceneAway();

  while (plot && plot->isInPlot) co_await frame();
  // If a timeline has completed, plotEnds has set fade by now, because OnComplete calls its
  // handlers before it clears isInPlot.
  co_await realSeconds(.5);
  while (fade && plot) co_await frame();  // the screen is black before the plot is destroyed
  if (autoDestroy && plot) plot->DestroyPlot();
  Stop();
}

void PlayPlotCommand::plotStarts() {
  plot->isAutoDestroy = false;  // destroyed later, behind the last fade
  closeFade();
}

void PlayPlotCommand::plotEnds() {
  closeFade();
  // Without a timeline there is no closing fade, and onDestroy restores sound and scene.
  if (!plot->hasTimeline()) return plot->SetPlotActive(false);
  Sequencer::Message("EndPlot_" + id);
  TimeManager::GameSpeed(1);
  restoreSound();
  // The scene returns only when the fade to black has finished, so the change is not seen.
  fade = Sequencer::Play("M_Fade(out,0.5,#000000,,,true)", {.finished = {this, [this] {
                                                                           Sequencer::Play("M_Fade(in,0.5,#000000,,,true)");
                                                                           bringSceneBack();
                                                                         }}});
}

// However the command ends, nothing stays black, mute or locked.
void PlayPlotCommand::onDestroy() {
  closeFade();
  restoreSound();
  bringSceneBack();
}

void PlayPlotCommand::closeFade() {
  if (const Ref<Sequencer> open = std::exchange(fade, nullptr)) open->Close();
}

void PlayPlotCommand::mute() {
  if (!sounds) return;
  isMuted = true;
  playlistMasterVolume = std::exchange(sounds->playlists.volume, 0);
  masterVolumeLevel = std::exchange(sounds->master.volume, 0);
  // Muted playlists get no plot music. Otherwise it plays at half the set volume: .8 gives .4.
  if (sounds->playlists.muted) return;
  const MusicPlay quietly{.playListName = "Plot", .volume = GameSetting::MusicVolume() / 2, .apart = true};
  music = AudioExtensions::PlayKeyList("music/title", quietly).dynamicObject;
}

// If this plot began during another one, the volumes were already 0.
void PlayPlotCommand::restoreSound() {
  if (!std::exchange(isMuted, false) || !sounds) return;
  show(std::exchange(music, nullptr), false);
  sounds->playlists.volume = playlistMasterVolume > 0 ? playlistMasterVolume : GameSetting::MusicVolume();
  sounds->master.volume = masterVolumeLevel > 0 ? masterVolumeLevel : GameSetting::SoundVolume();
}

static void showTownView(bool shown) {
  if (const Ref<OrbitRig> rig = rigs::ofTown()) show(rig->camera, shown);
  UIController::SetShowHide(shown);
}

void PlayPlotCommand::putSceneAway() {
  // The parameter says whether to hide, so it is negated. Left out, it hides the scene.
  const bool shown = !GetParameterAs(4, true);
  isAway = true;
  if (plotType == battle) plotScenes::putBattleAway(shown);
  if (plotType == town) showTownView(shown);
}

// With endShow false the scene stays hidden, yet isAway is cleared, so a second call changes
// nothing.
void PlayPlotCommand::bringSceneBack() {
  if (!std::exchange(isAway, false)) return;
  if (plotType == battle) plotScenes::bringBattleBack(endShow);
  if (plotType == town) showTownView(endShow);
}
