// A port is a feature's service: its records, tables, requests and events, and no widgets.
// Ports are made anew at re-entry after logout; what an old one asked for never arrives.
#pragma once
#include "engine/core/describe.h"

class Port : public Owned {
 public:
  virtual void Destroy() {}  // releases what it holds beyond itself, before another takes its place
};

// Asked for each time, as a port kept from before would be an old one. Null where its feature isn't built.
template <class T> Ref<T> port() {
  const Type* type = Described<T>::type;
  return type ? static_cast<T*>(type->port) : nullptr;
}
