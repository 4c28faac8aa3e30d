// PlayPlot(id, 0 town | 1 battle, delay, in real time, hide the scene, show it again, create the plot, fade first).
// The screen goes black, sound and scene are put away, the plot plays, and all comes back through another fade.
#pragma once
#include "engine/core/question.h"
#include "engine/sequence/sequencer.h"

class Plot;

// What only a battle can put away and bring back. The town's camera and screens are seen to here.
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
