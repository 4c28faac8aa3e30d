// A port is a feature's service: its records, tables, requests and events, and no widgets.
// After a logout, new ports replace the old ones, and replies to the old ones are dropped. Some ports stay and are only emptied.
#pragma once
#include "engine/core/describe.h"

class Port : public Owned {
 public:
  virtual void Destroy() {}  // releases what it holds elsewhere, before the port is replaced
};

// Returns the current port. Call it each time, as a stored port may have been replaced. Null: its feature isn't in this build, or no reply
// has created it yet (PortLine.h, awaited).
template <class T> Ref<T> port() {
  const Type* type = Described<T>::type;
  return type ? static_cast<T*>(type->port) : nullptr;
}
