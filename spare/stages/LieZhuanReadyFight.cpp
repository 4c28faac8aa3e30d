#include "features/stages/biographies/BiographiesReadyFight.h"

namespace {

// The panel by itself, opened with the id of a pass.
class LieZhuanReadyFight : public UIViewController<int> {
 public:
  Ref<story::BiographiesReadyFight> readyFv;
  void UpdateUI() override { readyFv->setData(Data()); }
};

}  // namespace

DESCRIBE("LieZhuanReadyFight", LieZhuanReadyFight, UIViewController<int>, readyFv);
