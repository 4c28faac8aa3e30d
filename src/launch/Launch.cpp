#include "launch/Launch.h"

#include "assets/package.h"
#include "engine/core/log.h"
#include "engine/io/device.h"
#include "engine/scene/scenes.h"
#include "framework/GlobalData.h"
#include "services/Language.h"

DESCRIBE("M.Launch.Launch", Launch, void, txtVersion);

void Launch::start() {
  const Ref<LoadedAssetBundle> package = packaged();
  const BundleAsset* scene = package ? package->m_AssetBundle->find("scenes/launch") : nullptr;
  if (!scene) throw std::runtime_error("the package has no launch scene: pack the content first");
  scenes.loadNow("Launch", package->m_AssetBundle->document(*scene), false);
}

void Launch::onCreate() {
  if (instance) return destroy(Ref<SceneObject>(&object()));
  instance = this;
  setText(txtVersion, Language::GetCover(47) + device().version() + "(" + text(GlobalData::I()->channelID()) + ")");
}

void Launch::onDestroy() { if (instance == this) instance = nullptr; }
