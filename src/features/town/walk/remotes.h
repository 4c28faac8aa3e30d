// The other players on the map. Each has a model that follows the server's reports.
#pragma once
#include <map>

#include "engine/core/question.h"
#include "features/town/walk/Town_MoveControl.h"
#include "features/town/walk/WalkData.h"

namespace town {

class RemoteRoleCtrl : public Component {
 public:
  WalkData data;  // the record that is shown now
  Ref<Town_MoveControl> control;
  void InitMoveData(const Ref<PersonModel>& model, const WalkData& record);
  void RecvMoveData(const WalkData& record);
  void ACT(const WalkData& record);
  void onEnable() override;
  void onUpdate() override;

 private:
  void dress(const std::string& models);
  float lastMoveSpeed = 5;
};

class RemoteRoleCreater : public Component {
 public:
  static inline Ref<RemoteRoleCreater> instance;
  static inline bool unwanted = false;  // the player has hidden the others
  bool Has(const std::string& uid) const { return objects.contains(uid); }
  Ref<RemoteRoleCtrl> find(const std::string& uid) const { return Has(uid) ? objects.at(uid).shown : nullptr; }
  void pickAt(Vec2 screen) const;  // passes the players at this point to playersPicked
  void RecvMove(const std::string& text);
  void ChangeBody(const std::string& uid, const std::string& model);
  void Delete(const std::string& uid);
  void DeleteAll();
  std::string whereIs(const std::string& name) const;  // for drives: x and z, such as "3 -1"
  void onCreate() override;

 private:
  struct Remote {
    WalkData latest;
    int order = 0;              // the number of the latest model request
    Ref<RemoteRoleCtrl> shown;  // null while it loads
  };
  void CreateI(const WalkData& record);
  void arrived(const std::string& uid, int order, const Ref<PersonModel>& model);
  std::map<std::string, Remote> objects;
  int orders = 0;
};

extern Question<void(const std::vector<WalkData>& players)> playersPicked;

}  // namespace town
