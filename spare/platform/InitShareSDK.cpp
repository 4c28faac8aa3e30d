#include "engine/scene/scene.h"

namespace {

// Marks the object of a scene that holds the kit.
class InitShareSDK : public Component {};

}  // namespace

DESCRIBE("InitShareSDK", InitShareSDK, void);
