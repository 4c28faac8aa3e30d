// PlayPlot(id, 0 town | 1 battle, delay, in real time, hide the scene, show it again, create the plot, fade first).
// The screen fades to black, sound and scene are turned off, the plot plays, and another fade brings everything back.
#pragma once
#include "engine/core/question.h"
#include "engine/sequence/sequencer.h"

class Plot;

// Answered by the battle, to hide and restore itself. The town's camera and screens are handled here.
namespace plotScenes {
extern Question<void(bool shown)> putBattleAway, bringBattleBack;
}

class PlayPlotCommand : public SequencerCommand {
 public:
  void begin() override;
  void onDestroy() override;

 private:
  enum PlotType { town, battle };
  Routine Perform();
  void plotStarts();
  void plotEnds();
  void putSceneAway();
  void bringSceneBack();
  void closeFade();
  void mute();
  void restoreSound();

  std::string id;
  int plotType = town;
  Ref<Plot> plot;
  Ref<Sequencer> fade;
  Ref<SceneObject> music;
  bool endShow = true, isAway = false, isMuted = false;
  float playlistMasterVolume = 1, masterVolumeLevel = 1;
};
