// Rows of the tables about enemies.
#pragma once
#include "data/stats/Base_Property.h"

struct Base_enemy : Base_Property {
  static inline const Table<Base_enemy> table{"base_enemy"};
  int status = 0, drawnRatio = 0;
  int enemyType = 0;
  float sizeUI = 0, viewDis = 0, focusDis = 0;
  std::string skill, urlAnima;
  std::string attacks;  // skill ids of its plain attacks
  bool isBoss() const { return enemyType == 3; }
  const List<Base_skill>& listAtks() const override;
  const List<Base_skill>& skills() const override;  // ordered by `sort`
  void afterRead(const Json&);                      // derives the skin and the attack targets from other columns

 private:
  Memo<List<Base_skill>> attackRows, skillRows;
};

// The introduction of an enemy that the player meets for the first time.
struct Base_newEnemysTip : Object {
  static inline const Table<Base_newEnemysTip> table{"base_newenemystip"};
  int id = 0, eid = 0;
  std::string name, info, skillInfo;
};
