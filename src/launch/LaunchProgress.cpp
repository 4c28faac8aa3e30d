// Shows a line and a bar in the launch scene if loading takes longer than a moment, and no other screen shows it.
#include "launch/Launch.h"
#include "services/Language.h"
#include "ui/views/UIViewManager.h"

namespace {
class LaunchProgress : public Component {
 public:
  Ref<AssetBundleUpdate> update;
  Ref<SceneObject> state;
  Ref<Slider> bar;
  Ref<Text> text;
  void onUpdate() override;

 private:
  double since = loop.realTime;
};

void LaunchProgress::onUpdate() {
  // True if there is nothing to show: the update has ended, a new package is offered, or another screen is open.
  const auto& offer = AssetBundleUpdate::downloadURLURLResponse;
  const bool told = update->IsDone() || (offer && offer->tipUp) || update->testingNetAssetUI ||
                    UIViewManager::HasPanelActiv("TipDialogTop") || UIViewManager::HasPanelActiv("TipDialog");
  if (told) since = loop.realTime;
  show(state, loop.realTime - since > .6);
  setText(text, Language::GetCover(Launch::CanPlay ? 183 : 100));
  setPart(bar, Launch::CanPlay ? float(update->State) / float(AssetBundleUpdateState::Finsh) : 0);
}
}  // namespace
DESCRIBE("M.Launch.LaunchProgress", LaunchProgress, void, update, state, bar, text);
