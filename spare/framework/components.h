// Small components that templates might carry for one job each.
#pragma once
#include "engine/scene/scene.h"

// Shows or hides its object when that is made.
class InstantiateSetActive : public Component {
 public:
  bool m_active = false, destroyOnAwake = true, DoAwake = false;
  void onCreate() override;
};

// Marks a part of a body, so that SearchComponent finds it by its name.
class FindGameObjectMark : public Component {};

// Adds ground to walk on while it is enabled: copies of templates whose boxes lie on the layers Ground and Wall.
class NavigationController : public Component {
 public:
  bool replaceSceneNavMeshData = false;
  Ref<SceneObject> sceneNavMeshData;  // only where it replaces the scene's own
  std::vector<Ref<SceneObject>> navMesheDatas;
  void onEnable() override;
  void onDisable() override;

 private:
  void lay(const Ref<SceneObject>& ground);
  std::vector<Ref<SceneObject>> laid;
};

struct SpriteArraySObject : Object {
  std::vector<std::string> value;  // pictures
};

// Things that a template keeps under a name for its controller. Pictures, sounds and materials are their names.
struct MonBehaviour_Data : Object {
  std::string key_name;
  std::vector<std::string> temp_str, temp_spr, temp_texture, temp_audioclip, temp_material;
  std::vector<Ref<SceneObject>> temp_gameObject;
};

class Behaviour_Base : public Component {
 public:
  std::vector<MonBehaviour_Data> fix_listData;
  const MonBehaviour_Data* GetFixData(std::string_view key) const;  // null: it has none
  const MonBehaviour_Data* GetFixData(int index) const {
    return size_t(index) < fix_listData.size() ? &fix_listData[size_t(index)] : nullptr;
  }
};
