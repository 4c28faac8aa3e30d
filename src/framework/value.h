// A value that is read by calling it and written by calling it with another one: GameSpeed(), GameSpeed(2).
#pragma once
#include <utility>

template <class T, void (*written)() = nullptr> class Value {
 public:
  constexpr Value(T value = {}) : value(std::move(value)) {}
  const T& operator()() const { return value; }
  void operator()(T to) {
    value = std::move(to);
    if constexpr (written != nullptr) written();
  }

 private:
  T value;
};
