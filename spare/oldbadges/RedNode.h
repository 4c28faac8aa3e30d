// A badge of the old service, for a view's file to put on a button:   btnMail: {add: {RedNode: {noteName: mail, ckeckFirstEnter: true}}}
#pragma once
#include "engine/interface/blocks.h"

namespace oldbadges {

class RedNode : public Component {
 public:
  std::string noteName, data;
  std::vector<Ref<SceneObject>> red;                                          // its dots; without any it makes one when it is first told
  bool ckeckFirstEnter = false, clickOnce = false, clickAfterUpdate = false;  // the three ways in which a click may count
  bool firstEnterSet = false, needRed = true;
  Vec2 privot = {50, 43};  // of the dot that it makes, from the middle; y upwards

  void onCreate() override { OnAwake(); }
  void onDestroy() override;
  virtual void OnAwake();
  virtual void OnPointerClick();
  virtual void Request();
  void OnNewUpdate(bool value, int index);
  void SetRedActive(int index, bool isActive);  // -1: all
  void UpdateNew(bool value);

 private:
  std::vector<Ref<SceneObject>> loadRed;
};

class TitleRedNode : public RedNode {};

}  // namespace oldbadges
