// Cards for enemies that the player meets for the first time. The battle almost stands still until they are closed.
#pragma once
#include "engine/interface/blocks.h"

struct Base_enemy;
class Cue;

class NewEnemyTipController : public Box {
 public:
  static void Init(const Ref<SceneObject>& uiParent, const std::string& cidList);
  static void Dismiss();  // closes all cards that are left
  Ref<Text> txtName, txtInfo;
  void ButtonClick();
  void onCreate() override;
  void onLate() override;

 private:
  bool showNext();  // false: there is no card left
  bool SetModel(const Base_enemy& enemy);
  void Exit();
  std::vector<Ref<Base_enemy>> listCid;
  size_t curIndex = 0;
  Ref<Cue> card;
  Ref<Box> target;
  Ref<Text> title;
  bool closing = false;
};

// The table rows of enemies whose ids are in a comma list.
class EnemyTip : public Component {
 public:
  std::vector<Ref<Base_enemy>> listEnemy;
  static std::vector<Ref<Base_enemy>> rowsOf(const std::string& ids);
  void SetData(const std::string& eData) { listEnemy = rowsOf(eData); }
};
