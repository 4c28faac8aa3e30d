/*
 * Gives its object a kinematic body, or turns the one it has kinematic, so that forces don't move
 * it.
 */
#include "engine/physics/body.h"
#include "engine/scene/layers.h"

namespace {

class InGameWorldEventTrigger : public Component {
 public:
  LayerMask layer;
  std::vector<std::string> tags;
  void onCreate() override { object().getOrAdd<Body>()->isKinematic = true; }
};

}  // namespace

DESCRIBE("M.Battle.InGameWorldEventTrigger", InGameWorldEventTrigger, void, layer, tags);
