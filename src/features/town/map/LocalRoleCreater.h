// The player's own figure in a map. It walks him to whom he seeks, also across maps.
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
  static inline std::string TargetBornPosName;      // where he arrives in the next map
  static inline std::optional<Vec3> TargetBornPos;  // where he stood before a fight
  static inline bool isActiveSceneTwo = false;      // the second town is only looked at, from novicePos, and nobody is seen in it
  static void SavePos(bool isClear);

  // --- set in the scene
  Ref<RoleBorn> defaultPos;
  Ref<SceneObject> copyInPos;  // after a fight that began elsewhere
  Ref<SceneObject> novicePos;
  float moveSpeed = 4;

  Ref<Town_MoveControl> navMove;  // null until his model has come
  void ChangeRole(const Ref<User_pet>& hero, Callback<const Ref<PersonModel>&> then = {});

  // --- his ways. A new one, or a stop, ends the one before, and nobody is told of an arrival.
  void gotoNpc(int nid, Callback<> arrived);
  void walkTo(Vec3 point, Callback<> arrived = {});
  void stopUserRole();
  bool passesBy(const RoleBorn& portal) const;  // he only crosses it on his way to somewhere else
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
  static inline Errand errand{};  // outlives the map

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
  std::string looks;          // what is shown
  Ref<SceneObject> autoMove;  // says under his feet that he is led to somebody
  std::optional<Vec3> goal;
  Vec3 lastPlace;
  std::string wanted;  // the hero who is to walk, and their armour
  bool leaving = false;
};

inline Ref<Town_MoveControl> ownRole() { return LocalRoleCreater::singleton ? LocalRoleCreater::singleton->navMove : nullptr; }
extern Question<int()> wornTitle;  // 0: none

}  // namespace town
