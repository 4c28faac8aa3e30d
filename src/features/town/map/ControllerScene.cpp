/*
 * Keeps the game's idea of the current map in step with the loaded scene, and takes the player
 * from one map to another. A new map records its scene and room in statics, then leaves the old
 * walking room; travel sets where the player will arrive before it loads the next scene together
 * with the main screen. When pages cover or uncover the town, the answer to showTown stops the
 * player's figure and lets the stage rest. Town_GameManager hides people and things for a talk,
 * remembers what it hid, and switches the camera to a close-up.
 */
#include "features/town/map/ControllerScene.h"

#include <algorithm>

#include "battle/session/GameInfo.h"
#include "data/player/UserPort.h"
#include "engine/core/answer.h"
#include "features/town/map/LocalRoleCreater.h"
#include "features/town/map/Town_Camera.h"
#include "features/town/walk/WalkServerAPI.h"
#include "net/api.h"
#include "shell/MainBarShowHide.h"
#include "shell/MainController.h"
#include "shell/scenery.h"
#include "stage/camera/OverrideCameraSetting.h"
#include "ui/views/UISceneLoader.h"

DESCRIBE("ControllerScene", town::ControllerScene, void, curScene, isShow);
DESCRIBE("Town_GameManager", town::Town_GameManager, void, ShowHideObjes);

namespace town {

// "scene_2" gives 2. A name without the prefix, such as the gulf's, gives 0, which callers take as
// "not a town".
static int numberOfMap(const std::string& scene) { return scene.starts_with("scene_") ? as<int>(Json(scene.substr(6))) : 0; }

void ControllerScene::onCreate() {
  instance = this;
  curSceneType = curScene;
  // The gulf sets roomId alone, so curSence still holds the last town there.
  if (const int number = numberOfMap(curScene)) roomId = ControllerMap::curSence = number;
  else if (curScene == gulf) roomId = gulfRoom;
  WalkServerAPI::LeaveRoom(true);
}

// If the next map is created before this one is destroyed, instance is already the new map, which
// has left the room in its own onCreate. The old map must not do it again.
void ControllerScene::onDestroy() {
  if (!instance || instance.get() == this) WalkServerAPI::LeaveRoom(true);
}

void ControllerScene::setShowHideScene(bool shown) {
  // The figure stops at the change from shown to hidden, not at a repeated call.
  if (std::exchange(isShow, shown) && !shown && LocalRoleCreater::singleton) LocalRoleCreater::singleton->stopUserRole();
  if (TownStage::instance) TownStage::instance->rest(!shown);
}

void ControllerScene::travel(const std::string& scene, const std::string& bornPos) {
  LocalRoleCreater::TargetBornPosName = bornPos;
  LocalRoleCreater::SavePos(true);
  if (const int number = numberOfMap(scene)) api("Main.GotoTown", {{"town", number}}, {}, false);
  const auto arrived = [scene] {
    port<UserPort>()->CheckPlayPlot(nullptr, "plot/" + scene + "/Plot_" + scene, {forever(), [] { MainController::PlayBGSound(); }});
  };
  UISceneLoader::Create({{scene, true, 40}, {"Main", true, 40}}, {.onComplete = {forever(), arrived}});
}

// --- hiding things during a talk

void Town_GameManager::ShowSceneObject(const Ref<SceneObject>& obj, bool value) {
  if (!obj || obj->activeSelf() == value) return;
  obj->setActive(value);
  // Things that were hidden before the talk returned above and are not in the list, so
  // ShowHideObjes won't reveal them.
  if (!value && !std::ranges::count(hideObjs, obj)) hideObjs.push_back(obj);
}

// Without an exception the groups themselves are switched. With one, their children are switched
// singly, since hiding the group would hide the exception too.
void Town_GameManager::showTagged(std::string_view tag, bool value, const Ref<SceneObject>& but) {
  for (SceneObject* group : object().children()) {
    if (group->tag != tag) continue;
    if (!but) ShowSceneObject(group, value);
    else
      for (SceneObject* each : group->children())
        if (each != but.get()) ShowSceneObject(each, value);
  }
}

void Town_GameManager::ShowHideObjes() {
  for (const Ref<SceneObject>& each : std::exchange(hideObjs, {})) show(each, true);
}

void Town_GameManager::UseTalkCameraSetting(const Ref<SceneObject>& talker, Vec3 beside) {
  // This clears the talker, so it has to come before the new one is set.
  RemoveTalkCamera();
  if (!defaultTalkCamera) defaultTalkCamera = object().add<OverrideCameraSetting>();
  OverrideCameraSettingProperty& closeUp = *defaultTalkCamera->overrideCameraProperty;
  Town_Camera::instance->talker = talker;
  Town_Camera::instance->besideTalker = beside;
  closeUp.overrideFieldOfView = true;
  closeUp.fieldOfView = 3.2f;
  defaultTalkCamera->OverrideSetting();
}

void Town_GameManager::RemoveTalkCamera() {
  if (Town_Camera::instance) Town_Camera::instance->talker = nullptr;
  if (defaultTalkCamera) defaultTalkCamera->RemoveOverrideSetting();
}

static const Answer followsPages{
    showTown,
    [](bool visible) {
      if (ControllerScene::instance) ControllerScene::instance->setShowHideScene(visible);
    },
};

}  // namespace town
