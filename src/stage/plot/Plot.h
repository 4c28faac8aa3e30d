// A scripted scene of the story: a template with a timeline, loaded by its id, played once, and destroyed.
#pragma once
#include "engine/sequence/timeline.h"
#include "framework/BaseISingleton.h"

class Button;

class Plot : public Component {
 public:
  using Handler = Callback<const Ref<Plot>&>;
  std::string plotID;  // its path; also names the bundle and that bundle's group
  Ref<SceneObject> plotAsset, plot;
  bool alwaysPlay = false, isAssetBundle = true, isLoadAsync = true, autoDestroy = true;
  bool isAutoDestroy = false, plotPlayed = false, isInPlot = false;
  Event<const Ref<Plot>&> OnPlay, OnCompleted;  // both are cleared when it completes
  Event<const Ref<Plot>&> OnPlotDestroy;

  void SetPlotActive(bool value) { isInPlot = value; }
  bool Play(bool condition, Handler onCompleted);  // false: already complete
  void PlayPlot();
  void OnComplete();
  void DestroyPlot();
  bool hasTimeline() const { return bool(director); }
  std::string GetAssetName() const { return plotID.substr(plotID.rfind('/') + 1); }

  void onCreate() override;
  void onEnable() override;
  void onDisable() override;
  void onDestroy() override;

 private:
  Routine LoadAndPlay();
  Routine LoadTemplate();
  Routine LoadLinkedBundles(Ref<SceneObject> root);
  Routine WatchEnd();
  void leadOn();
  Ref<PlayableDirector> director;
  Ref<Button> anywhere;
};

class PlotManager : public BaseISingleton<PlotManager> {
 public:
  static Ref<PlotManager> I() { return CreateInstance(true); }
  std::vector<Ref<Plot>> plots;

  void AddPlot(const Ref<Plot>& plot);
  void RemovePlot(const Ref<Plot>& plot) { std::erase(plots, plot); }
  Ref<Plot> GetPlot(const std::string& id) const;
  Ref<Plot> GetOrCreatePlot(const std::string& id);
  Ref<Plot> GetPublishedPlot(const std::string& id);  // a listed plot, or a new one if there is a bundle for it
  Ref<Plot> playing() const;
  void onCreate() override;
};

// Beside a button: stops the timelines above it in the tree.
class ButtonSkip : public Component {
 public:
  std::vector<Ref<PlayableDirector>> directors;
  Ref<Button> button;
  DirectorWrapMode SkipType = DirectorWrapMode::None;

  void onCreate() override;
  void onStart() override;
  void onEnable() override;
  void onDisable() override;

 private:
  void skip();
  double lastClickTime = -1;
};
