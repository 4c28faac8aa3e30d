// Curves by which nothing in the game grows yet.
#pragma once
#include "data/stats/Property.h"

namespace Formula {
float Formula_Skill_HP(float data, int lv, bool isRole);
float Formula_Skill_buff(float baseData, int lv);
int Formula_CD(int baseData, int lv);
float Formula_ATK(float baseData, float atkUp, int lv);
float Formula_ATK2(float baseData, int lv, int roleType);
Property Formula_equipProperty(const Property& data, int lv);
}  // namespace Formula
