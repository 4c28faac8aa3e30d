// An object on the lane. The row names a story stage or a kind of fight, a template of content/battle/props.csv, and the place. The kind of
// fight is the name of its descriptor without "FightStart".
#pragma once
#include "data/table.h"

struct StageProp : Object {
  static inline const Table<StageProp> table{"base_copy_prop"};
  static constexpr const char* bundle = "battle/props";
  int id = 0, stage = 0;
  std::string fight, prop;
  float x = 0, z = 0;

  static List<StageProp> OfRunningFight();
  static void PlaceAll();
  static Ref<class SceneObject> Place(const std::string& prop, float x, float z);
};
