// While this object exists, the game uses a test's class in place of its own class of that name:
//   const StandIn<Heralds> chat{"Port_chat"};
#pragma once
#include "engine/core/describe.h"
#include "engine/scene/loop.h"

template <class T> class StandIn {
 public:
  explicit StandIn(const char* name) : name(name), before(Type::answerTo(name, Described<T>::type)) {}
  StandIn(const StandIn&) = delete;
  ~StandIn() {
    if (Object* port = std::exchange(Described<T>::type->port, nullptr)) loop.end(static_cast<Owned*>(port));
    Type::answerTo(name, before);
  }

 private:
  const char* name;
  const Type* before;
};
