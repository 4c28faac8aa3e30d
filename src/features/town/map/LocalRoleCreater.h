// The player's own figure on a map. It can walk to an NPC, even across maps.
#pragma once
#include "engine/core/question.h"
#include "features/town/walk/Town_MoveControl.h"
#include "features/town/walk/WalkReports.h"

class User_pet;

namespace town {

class NPCCtrl;
class RoleBorn;

class LocalRoleCreater : public Component {
 public:
  static inline Ref<LocalRoleCreater> singleton;
  static inline std::string TargetBornPosName;      // the RoleBorn where the player arrives on the next map
  static inline std::optional<Vec3> TargetBornPos;  // where the player was before a fight
  static inline bool isActiveSceneTwo = false;      // not used by the game yet: the second town, seen from novicePos without people
  static void SavePos(bool isClear);

  // --- set in the scene
  Ref<RoleBorn> defaultPos;
  Ref<SceneObject> copyInPos;  // the place after a fight that began elsewhere
  Ref<SceneObject> novicePos;
  float moveSpeed = 4;

  Ref<Town_MoveControl> navMove;  // null until the model is loaded
  void ChangeRole(const Ref<User_pet>& hero, Callback<const Ref<PersonModel>&> then = {});

  // --- walking. A new destination or a stop cancels the walk, and `arrived` isn't called.
  void gotoNpc(int nid, Callback<> arrived);
  void walkTo(Vec3 point, Callback<> arrived = {});
  void stopUserRole();
  bool passesBy(const RoleBorn& portal) const;  // the walk only crosses this portal
  void leaveMap();
  bool isLeaving() const { return leaving; }
  Ref<NPCCtrl> GetNpc(int nid) const;
  Ref<NPCCtrl> GetNpcTriggerEnter() const;

  void onCreate() override;
  void onStart() override;
  void onLate() override;
  void onDestroy() override;

  struct Errand {
    int nid;  // 0: none
    Callback<> arrived;
  };
  static inline Errand errand{};  // kept when the map changes

 private:
  void CreateHero();
  void create(const Ref<User_pet>& hero, Callback<const Ref<PersonModel>&> then);
  void setRolePro(const Ref<PersonModel>& model);
  Vec3 firstPlace();
  void beginFirstVisit();
  void keepUp();
  void wear();
  void gotoNpcT();
  void arrive();
  void savePlace();

  WalkReports reports;
  std::string looks;          // name, title, mount and dress as shown
  Ref<SceneObject> autoMove;  // the words "on the way" under the figure
  std::optional<Vec3> goal;
  Vec3 lastPlace;
  std::string wanted;  // the requested figure: the hero's pid and phase
  bool leaving = false;
};

inline Ref<Town_MoveControl> ownRole() { return LocalRoleCreater::singleton ? LocalRoleCreater::singleton->navMove : nullptr; }
extern Question<int()> wornTitle;  // 0: none

}  // namespace town
