// Places that are taken, in named groups: for keeping things apart.
#pragma once
#include <set>

#include "engine/core/math.h"

namespace GamePostionMap {
void AddPos(const std::string& group, int id, Vec3 pos);  // in place of his last
void RemovePos(const std::string& group, int id);
void RemoveAllPos(const std::string& group, const std::set<int>& keep);
inline void Clear(const std::string& group) { RemoveAllPos(group, {}); }
std::vector<Vec3> GetPos(const std::string& group);
bool IsInOtherPos(const std::string& group, int id, Vec3 pos, float radius);  // places that equal his own don't count
}  // namespace GamePostionMap
