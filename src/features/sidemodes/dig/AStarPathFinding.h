// The shortest walk over a small grid, without diagonals. Of several such walks it takes the one that changes its row first.
#pragma once
#include <vector>

namespace sidemodes {

struct GridPlace {
  int x = 0, y = 0;  // row and column
  bool operator==(const GridPlace&) const = default;
};

namespace AStarPathFinding {
using Map = std::vector<std::vector<int>>;  // 1: blocked

// In the order of walking, with both ends. Empty when there is no way, or the ends are the same.
std::vector<GridPlace> FindPach(const Map& map, GridPlace start, GridPlace end);
}  // namespace AStarPathFinding

}  // namespace sidemodes
