// A derived value: computed at the first call, and kept until drop().
#pragma once

template <class T> class Memo {
 public:
  Memo() = default;
  Memo(const Memo&) {}  // a copy computes its own
  Memo& operator=(const Memo&) {
    drop();
    return *this;
  }
  template <class Find> const T& operator()(Find find) const {
    if (!known) {
      value = find();
      known = true;
    }
    return value;
  }
  template <class Find> const T& found(Find find) const {  // doesn't keep an empty result
    if (!known) {
      value = find();
      known = bool(value);
    }
    return value;
  }
  void set(T to) {
    value = static_cast<T&&>(to);
    known = true;
  }
  void drop() {
    if (known) {
      value = T();
      known = false;
    }
  }
  explicit operator bool() const { return known; }
  const T& last() const { return value; }

 private:
  mutable T value{};
  mutable bool known = false;
};
