/*
 * Keeps one list of places for each group name, shared by the whole program. AddPos moves an id
 * that is already listed, so an id has one place at most in a group. Asking about an unknown group
 * creates it empty.
 */
#include "spare/battle/GamePostionMap.h"

#include <map>

#include "engine/core/space.h"

namespace GamePostionMap {
namespace {
struct Taken {
  int id;
  Vec3 pos;
};
std::map<std::string, std::vector<Taken>> groups;
}  // namespace

void AddPos(const std::string& group, int id, Vec3 pos) {
  std::vector<Taken>& all = groups[group];
  if (const auto own = std::ranges::find(all, id, &Taken::id); own != all.end()) own->pos = pos;
  else all.push_back({id, pos});
}

void RemovePos(const std::string& group, int id) {
  std::erase_if(groups[group], [id](const Taken& one) { return one.id == id; });
}

void RemoveAllPos(const std::string& group, const std::set<int>& keep) {
  std::erase_if(groups[group], [&](const Taken& one) { return !keep.contains(one.id); });
}

std::vector<Vec3> GetPos(const std::string& group) {
  std::vector<Vec3> places;
  for (const Taken& one : groups[group]) places.push_back(one.pos);
  return places;
}

// His own entry is found by id and compared by place, so anyone standing exactly where he is
// listed is skipped too. Without an entry, each place nearer than the radius counts; one exactly
// at the radius doesn't.
bool IsInOtherPos(const std::string& group, int id, Vec3 pos, float radius) {
  const std::vector<Taken>& all = groups[group];
  const auto own = std::ranges::find(all, id, &Taken::id);
  return std::ranges::any_of(all, [&](const Taken& one) {
    return space::distance(pos, one.pos) < radius && (own == all.end() || !space::same(one.pos, own->pos));
  });
}
}  // namespace GamePostionMap
