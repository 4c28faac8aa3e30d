// The battle's camera, clips and effects in a test, read from the game's own bundles.
#pragma once
#include "assets/AssetBundleManager.h"
#include "engine/core/asset_reference.h"
#include "engine/motion/clip.h"
#include "engine/scene/template.h"
#include "tests/stage.h"

struct Figures {
  Stage stage;
  // Initialised before the constructor's body runs, so it holds the loop's values from before they
  // are changed there.
  const Kept kept{loop.fixedStep, loop.scale};
  Figures() {
    loop.fixedStep = 1.f / 30;
    loop.scale = 1;
    // Brings the fixed clock level with the time, so that no backlog of fixed steps runs first.
    loop.fixedTime = loop.time;
    PackedModels::open("clips");
    PackedModels::open("fx");
    build(Json::parse(R"({"name": "camera", "rotation": [15, 0, 0], "position": [0, 7.475, -18.7], "components": {"Camera": {}}})"));
  }

  template <class T> static Ref<T> asset(const std::string& path) { return cast<T>(assetNamed(path, *Described<T>::type)); }
  static Ref<AnimationClip> clip(const std::string& name) { return asset<AnimationClip>("clips/" + name); }

  // The model's turn of -90 cancels the default yaw of 90 until something else turns it.
  static Ref<SceneObject> figure(const std::string& art, float x, float yaw = 90) {
    Json document = Json::parse(R"({"name": "fighter", "components": {"CharacterHitShineSkeletonEffect": {"settings": {"shader": "Tint"}}},
      "children": [{"name": "model", "rotation": [0, -90, 0], "components": {"Skeleton": {}, "ModelController": {"modelAngle": 15},
        "Animator": {"updateMode": "AnimatePhysics"}, "MecanimControl": {"useMC_Controller": true, "useSpine": true}}}]})");
    // Shares its data with document, so what is set through it reaches the build call without
    // being written back.
    Json components = document["children"][0]["components"];
    components.set("Skeleton", {{"art", art}});
    Json(components["Animator"]).set("animation", PackedContent::document(packageBundle, "MC_Controller"));
    const Ref<SceneObject> made = build(document);
    made->local = {{x, 0, 0}, Quat::euler({0, yaw, 0})};
    return made;
  }

  // The tiny surplus keeps rounding from leaving a call just short of its fixed step. The count
  // mustn't be negative.
  static void steps(int count) {
    while (count--) loop.step(double(loop.fixedStep) + 1e-9);
  }
  // Draws in a step of no time, so the clips stay where they are. A file is written if
  // WALLMARCH_SHOTS names a folder and a name is given.
  void shot(const std::string& name = "") {
    stage.own.painter.unseen = false;
    loop.step(0);
    stage.own.painter.unseen = true;
    if (const char* folder = std::getenv("WALLMARCH_SHOTS"); folder && !name.empty())
      writeFile(std::string(folder) + "/" + name + ".png", encodePng(stage.own.painter.shot()));
  }
};
