// Values with listeners. A listener is called immediately when it is added, and then whenever the value changes.
#pragma once
#include "engine/core/callback.h"

template <class T> class Reactive;

// Subscriptions that end together, when the bag is cleared or destroyed. Each also ends with its own owner.
// bag.add(port->onChanged, {this, &View::redraw});
class Bag {
 public:
  Bag() = default;
  Bag(const Bag&) {}
  Bag& operator=(const Bag&) { return *this; }
  template <class... A> void add(Event<A...>& event, std::type_identity_t<Callback<A...>> then) { event.add(hold(std::move(then))); }
  template <class T> void add(Reactive<T>& value, std::type_identity_t<Callback<const T&>> then) { value.add(hold(std::move(then))); }
  void clear() { all = make<Object>(); }

 private:
  template <class... A> Callback<A...> hold(Callback<A...> then) const {
    return {all.get(), [then = std::move(then)](A... arguments) { then(arguments...); }};
  }
  Ref<Object> all = make<Object>();
};

template <class T> class Reactive {
 public:
  Reactive(T value = {}) : value(std::move(value)) {}
  const T& operator()() const { return value; }
  void operator()(T to) {
    if (!(to == value)) force(std::move(to));
  }
  void force(T to) {  // calls the listeners even if the value stays the same
    value = std::move(to);
    force();
  }
  void force() const { changed(value); }

  void add(Callback<const T&> then) {
    changed.add(then);
    guarded("event", [&] { then(value); });
  }
  template <class C, class F> void add(C* owner, F then) { add(Callback<const T&>(owner, then)); }
  template <class C, class F> void remove(C* owner, F then) { changed.remove(owner, then); }
  int count() const { return changed.count(); }

 private:
  T value;
  Event<const T&> changed;
};
