// The wagon that carries the heroes. Their stations are among its children: "Level1_per2", "Level1_Atk", "Level_Shoot".
#pragma once
#include "battle/units/Character.h"

class AnimationClip;
class Collider;

struct StationPosStru {
  int lv = 0;   // from 1; -1 is the shooting station
  int pos = 0;  // 9 is the level's attack station
  Ref<SceneObject> tr;
};

class SiegeCar : public Character {
 public:
  int lv = 1;  // how many levels it has
  std::vector<StationPosStru> stationPos;
  Ref<Collider> wallCollider;
  Ref<AnimationClip> breaking;

  void UpdateStationPos();
  Ref<SceneObject> GetStationPos(int level, int pos) const;
  Ref<SceneObject> station(int code) const;  // code: tens for the level, ones for the slot; 0 is the shooting station

  void Initialize() override;
  void InitSiegeCarData();
  void Break();
  void ThrowOff(const Character& unit);  // shows a unit falling off, as it is removed
  void StandOn(const Character& unit);   // leaves a copy of a winner in view when the field is cleared
  void WhiteShine() override;
  void RedShine() override;
  void StopAI() override;
  void onCreate() override;
};
