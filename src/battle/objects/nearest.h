#pragma once
#include <algorithm>
#include <vector>

// Keeps at most this many, the nearest first. At equal distance they keep their order. Measures each distance once.
template <class T, class Distance> void keepNearest(std::vector<T>& all, size_t most, Distance distance) {
  std::vector<std::pair<float, size_t>> order;
  order.reserve(all.size());
  for (const T& one : all) order.emplace_back(distance(one), order.size());
  const auto end = order.begin() + long(std::min(most, order.size()));
  std::nth_element(order.begin(), end, order.end());
  std::sort(order.begin(), end);
  std::vector<T> nearest;
  nearest.reserve(size_t(end - order.begin()));
  for (auto at = order.begin(); at != end; ++at) nearest.push_back(std::move(all[at->second]));
  all = std::move(nearest);
}
