#pragma once
#include "framework/BaseISingleton.h"

// Tells which bundle its object came from.
class ObjectRef : public Component {
 public:
  std::string bundleName;
};
