// Holds what each view is opened with, by its name: a record, a text, a number or a list.
#pragma once
#include "engine/core/describe.h"

struct UIViewPipeline {
  static void Add(const std::string& viewName, Any data);
  static Any Get(std::string_view viewName, bool clear = false);  // clear: removes the data, also from the view's entry in the back history
  static void Remove(std::string_view viewName);
};

// Wraps a value that is neither a record nor plain data: given(list)
template <class T> struct Given : Object {
  explicit Given(T value) : value(std::move(value)) {}
  T value;
};
template <class T> Any given(T value) { return Any(Ref<Object>(make<Given<T>>(std::move(value)))); }

// The type in which a controller keeps a value: a Ref for records.
template <class T> struct Held {
  using Type = T;
};
template <class T> requires std::is_base_of_v<Object, T> struct Held<T> {
  using Type = Ref<T>;
};

// Reads what a view was given into `to`. False: it was given nothing of this type.
template <class T> bool take(const Any& from, T& to) {
  if constexpr (std::is_same_v<T, Any>) {
    to = from;
    return from.given();
  } else if constexpr (std::is_base_of_v<AnyRef, T>) {
    to = T(dynamic_cast<std::remove_reference_t<decltype(*to)>*>(from.object.object()));
    return bool(to);
  } else {
    if (const Ref<Given<T>> boxed = from.as<Given<T>>()) {
      to = boxed->value;
      return true;
    }
    if constexpr (requires { read(from.json, to); }) return !from.json.isNull() && read(from.json, to);
    return false;
  }
}
