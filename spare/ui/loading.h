// What a loading screen could show besides its bar.
#pragma once
#include "engine/interface/blocks.h"

// The members of a line-up, one after the other, on the loading screen before a fight.
struct LoadTeamUI {
  Ref<Image> zhiye, head;
  Ref<Text> name;
  Ref<SceneObject> wait;
  Ref<Stars> star;
};

struct LoadTeamMember {
  std::string nameInfo, urlPic;
  int career = 0, grow = 0;
};

class LoadProgressTeamUI : public Component {
 public:
  std::vector<LoadTeamUI> teamUIs;
  std::vector<std::string> texture;  // a symbol for each career
  std::vector<LoadTeamMember> roleVos;
  int index = 0;
  bool TimeEnd = false;
  void InitData(std::vector<LoadTeamMember> members) { roleVos = std::move(members); }
  void StartShow();
  void Iint();  // the next one

 private:
  Routine showAll();
};

// A figure that runs along the loading bar.
class LoadingMoveFairy : public Component {
 public:
  Ref<SceneObject> fairyObj;
  float initX = -240, moveS = 460;
  void updateMove(float value);
};
