// A value that is read and set by calling it: GameSpeed(), GameSpeed(2).
#pragma once
#include <type_traits>
#include <utility>

template <class T, void (*written)() = nullptr> class Value {
 public:
  constexpr Value(T value = {}) : value(std::move(value)) {}
  const T& operator()() const { return value; }
  void operator()(T to) {
    value = std::move(to);
    if constexpr (acts) written();
  }

 private:
  using Then = void (*)();
  static constexpr bool acts = !std::is_same_v<std::integral_constant<Then, written>, std::integral_constant<Then, nullptr>>;
  T value;
};
