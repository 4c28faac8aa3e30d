// A stable sort that is safe even if the rule of order contradicts itself.
#pragma once
#include <algorithm>
#include <iterator>
#include <vector>

template <class T, class Before> void sortBy(std::vector<T>& all, Before before) {
  if (all.size() < 2) return;
  const auto middle = std::make_move_iterator(all.begin() + long(all.size() / 2));
  std::vector<T> left(std::make_move_iterator(all.begin()), middle), right(middle, std::make_move_iterator(all.end()));
  sortBy(left, before);
  sortBy(right, before);
  size_t l = 0, r = 0;
  for (T& place : all) place = std::move(l == left.size() || (r < right.size() && before(right[r], left[l])) ? right[r++] : left[l++]);
}
