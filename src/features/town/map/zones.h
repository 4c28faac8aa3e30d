// Places that notice the player's own figure: entrances, exits and closed areas.
#pragma once
#include "engine/scene/scene.h"

namespace town {

class RoleZone : public Component {  // a circle on the ground. It notices when the player's own figure enters or leaves it
 public:
  float radius = .7f;
  bool holds(Vec3 point) const;
  bool isTriggerEnter = false;
  void onUpdate() override;
  void onDisable() override;

 protected:
  virtual void roleMoved(bool inside) = 0;
};

enum class BornPosType { Born, OpenUI, ChangeScene };

class RoleBorn : public RoleZone {
 public:
  BornPosType type = BornPosType::Born;
  Vec3 pos;                     // where the player arrives, relative to the middle
  std::string changeSceneName;  // "2" for the second town, or a map's whole name
  std::string targetScenePos;   // the RoleBorn where the player arrives on that map
  std::string viewName;         // opened by the type OpenUI
  Vec3 arrival() const { return object().position() + pos; }

 protected:
  void roleMoved(bool inside) override;
};

class RestrictedAreaTip : public RoleZone {  // a warning at a closed area, shown while the player is there
 public:
  Ref<SceneObject> render;
  void onStart() override { show(render, false); }

 protected:
  void roleMoved(bool inside) override { show(render, inside); }
};

}  // namespace town
