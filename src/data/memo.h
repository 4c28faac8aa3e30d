// A derived value: worked out when it is first asked for, kept until it is dropped.
#pragma once

template <class T> class Memo {
 public:
  Memo() = default;
  Memo(const Memo&) {}  // a copied record works out its own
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
  template <class Find> const T& found(Find find) const {  // a miss is looked up again the next time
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
