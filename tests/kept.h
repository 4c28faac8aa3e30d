// Restores global variables when the test is over: const Kept kept{tellServer, showTip};
#pragma once
#include <functional>
#include <tuple>

class Kept {
 public:
  template <class... T> explicit Kept(T&... all) : restore([&all..., before = std::tuple(all...)] { std::tie(all...) = before; }) {}
  Kept(const Kept&) = delete;
  ~Kept() { restore(); }

 private:
  std::function<void()> restore;
};
