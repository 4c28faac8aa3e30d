#include "battle/ai/AIBase.h"

namespace {

// On a template whose AI begins switched off: has it set itself up once, and goes.
class AutoBehaviorTreeInit : public Component {
 public:
  Ref<AIBase> behaviorTree;

  void onCreate() override {
    if (behaviorTree && !behaviorTree->isEnable) {
      behaviorTree->EnableBehavior();
      behaviorTree->DisableBehavior();
    }
    destroy(Ref<Component>(this));
  }
};
DESCRIBE("M.Common.AutoBehaviorTreeInit", AutoBehaviorTreeInit, Component, behaviorTree);

}  // namespace
