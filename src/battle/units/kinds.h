// The kinds of fighters. They differ in how they are set up and how they flash.
#pragma once
#include "battle/units/Character.h"

class HurtTrigger;

// A hero.
class Player : public Character {
 public:
  void Initialize() override;
  virtual void InitPlayerData();
  void RedShine() override;
  void WhiteShine() override;
  void StopAI() override;
};

class Enemy : public Character {
 public:
  bool showBloodInfo = true;
  void Initialize() override;
  virtual void InitEnemyData();
  void InitCharacterInfo() override;
  void InitBloodInfo() override;
  void CreateHitBoxAttackTrigger(const Ref<HurtTrigger>& hurtTrigger);  // lets the enemy's body hurt on contact
};

class LieutenantGeneral : public Enemy {
 public:
  void InitEnemyData() override;
};

// A boss. Unlike those of other enemies, its moves may change the backdrop, slow the game and move the camera.
class Boss : public Enemy {
 public:
  void InitEnemyData() override;
  void InitCharacterInfo() override;
  void WhiteShine() override;
  void RedShine() override;
};

// A unit that was summoned.
class Summoner : public Character {
 public:
  void InitCharacterInfo() override;
};
