// The car that carries the heroes, on stations that it finds among its children: "Level1_per2", "Level1_Atk", "Level_Shoot".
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
  Ref<AnimationClip> breaking;  // how its wreck is seen to end

  void UpdateStationPos();
  Ref<SceneObject> GetStationPos(int level, int pos) const;
  Ref<SceneObject> station(int code) const;  // tens: the level, units: the slot; 0 is the shooting station

  void Initialize() override;
  void InitSiegeCarData();
  void Break();
  void ThrowOff(const Character& unit);  // who is gone in that moment
  void StandOn(const Character& unit);   // the winner's and himself, when the field is cleared: they are seen until the result is
  void WhiteShine() override;
  void RedShine() override;
  void StopAI() override;
  void onCreate() override;
};
