// Finds the shortest way over a small grid, without diagonals. Among equally short ways it takes the one that changes its row first.
#pragma once
#include <vector>

namespace sidemodes {

struct GridPlace {
  int x = 0, y = 0;  // row and column
  bool operator==(const GridPlace&) const = default;
};

namespace AStarPathFinding {
using Map = std::vector<std::vector<int>>;  // 1: blocked

// The way from start to end, both included. Empty: there is none, or both are the same place.
std::vector<GridPlace> FindPach(const Map& map, GridPlace start, GridPlace end);
}  // namespace AStarPathFinding

}  // namespace sidemodes
