/*
 * Runs an A* search in which found places wait in an open list, move to a closed list when
 * expanded, and lead back to the start through parent indices. Both lists are local to one call,
 * so calls share no state.
 */
#include "features/sidemodes/dig/AStarPathFinding.h"

#include <algorithm>
#include <cstdlib>

namespace sidemodes::AStarPathFinding {
namespace {

// A place that the search has found. Its score never changes.
struct AStarGrid {
  GridPlace place;
  int g = 0, f = 0;  // g: steps from the start; f: g and the distance to the end
  int parent = -1;   // index in the closed list
};
using Grids = std::vector<AStarGrid>;

bool IsInListGrid(const Grids& list, GridPlace place) { return std::ranges::find(list, place, &AStarGrid::place) != list.end(); }

bool IsValidGrid(const Map& map, GridPlace place, const Grids& open, const Grids& closed) {
  // The row is checked before its length is read, and each row is measured by itself, so rows may
  // differ in length.
  if (place.x < 0 || place.x >= std::ssize(map) || place.y < 0 || place.y >= std::ssize(map[size_t(place.x)])) return false;
  return map[size_t(place.x)][size_t(place.y)] != 1 && !IsInListGrid(open, place) && !IsInListGrid(closed, place);
}

std::vector<GridPlace> walkTo(GridPlace end, const Grids& closed) {
  std::vector<GridPlace> walk{end};
  // The end never enters the closed list, so the walk begins with it and follows the parents from
  // the last expanded place. The start's parent of -1 stops the loop.
  for (int at = int(closed.size()) - 1; at >= 0; at = closed[size_t(at)].parent) walk.push_back(closed[size_t(at)].place);
  std::ranges::reverse(walk);
  return walk;
}

}  // namespace

std::vector<GridPlace> FindPach(const Map& map, GridPlace start, GridPlace end) {
  Grids open{{start}}, closed;
  while (!open.empty()) {
    const auto best = std::ranges::min_element(open, {}, &AStarGrid::f);
    // The entry is copied before the erase, which invalidates best. Among equal scores min_element
    // takes the earliest found.
    const AStarGrid current = closed.emplace_back(*best);
    open.erase(best);
    const auto [x, y] = current.place;
    for (const GridPlace near : {GridPlace{x - 1, y}, {x + 1, y}, {x, y - 1}, {x, y + 1}}) {
      if (!IsValidGrid(map, near, open, closed)) continue;
      if (near == end) return walkTo(end, closed);
      // From a start at (0,0) to an end at (3,2), the neighbour (1,0) has h = 2 + 2 = 4 and f = 1
      // + 4 = 5.
      const int h = std::abs(near.x - end.x) + std::abs(near.y - end.y);
      open.push_back({near, current.g + 1, current.g + 1 + h, int(closed.size()) - 1});
    }
  }
  return {};
}

}  // namespace sidemodes::AStarPathFinding
