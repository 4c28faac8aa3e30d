// Cards that show the enemies whom the player meets for the first time. The battle all but stands until he has seen them.
#pragma once
#include "engine/interface/blocks.h"

struct Base_enemy;
class Cue;

class NewEnemyTipController : public Box {
 public:
  static void Init(const Ref<SceneObject>& uiParent, const std::string& cidList);
  static void Dismiss();  // whatever cards are left
  Ref<Text> txtName, txtInfo;
  void ButtonClick();
  void onCreate() override;
  void onLate() override;

 private:
  bool showNext();  // false: nobody is left
  bool SetModel(const Base_enemy& enemy);
  void Exit();
  std::vector<Ref<Base_enemy>> listCid;
  size_t curIndex = 0;
  Ref<Cue> card;
  Ref<Box> target;
  Ref<Text> title;
  bool closing = false;
};

// The rows of a comma list of enemies.
class EnemyTip : public Component {
 public:
  std::vector<Ref<Base_enemy>> listEnemy;
  static std::vector<Ref<Base_enemy>> rowsOf(const std::string& ids);
  void SetData(const std::string& eData) { listEnemy = rowsOf(eData); }
};
