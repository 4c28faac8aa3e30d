// Lets icons of collected awards fly to a box, such as money to the top bar.
#pragma once
#include "engine/interface/blocks.h"
#include "ui/views/UIViewController.h"

struct ItemsVo {
  Ref<SceneObject> transSpawn, transEnd;
  std::string award;  // one entry of an award text
};
struct MoveGoldVo : Object {
  int num = 20;  // for each of itemVos, so many icons fly off to the left, and as many to the right
  float randomTime = 0;
  int speed = 0;
  std::vector<ItemsVo> itemVos;
  Callback<> cb;  // for each icon that arrives
  bool IsFront = true;
};
void flyMoney(std::vector<ItemsVo> pieces, int num = 10);  // with a sound

class MoveGoldManager : public UIViewController<MoveGoldVo> {
 public:
  void UpdateUI() override;
  void onUpdate() override;

 private:
  struct Icon {
    Ref<Image> image;
    Ref<SceneObject> end;
    int item = 0;
    float lean = 0, wait = 0, near = 0;  // lean: degrees off the direct way
    Vec2 at, goal;
    Callback<> arrived;
  };
  void add(const ItemsVo& from, bool left);
  std::vector<Icon> icons;
  int flyingCount = 0;  // the view closes after so many more arrivals. Each new flight sets it to its own number of icons
  float speed = 10, randomTime = .7f;
};
