// A new VIP level, told in a small box, as an earlier store did.
#include "data/player/VipPort.h"
#include "services/Language.h"
#include "ui/screens.h"

namespace record {
namespace {

class TipUpdateVip : public ViewController {
 public:
  Ref<Text> vipLvText, vipInfoText;

  void OnBeforeShow() override {
    const Ref<Base_vip_power> row = VipPort::powerOf(VipPort::VipLv());
    setText(vipLvText, say("Vip/privileges", VipPort::VipLv()));
    setText(vipInfoText, row ? row->info : "");
  }
};
DESCRIBE("zelq.ui.vip.TipUpdateVip", TipUpdateVip, ViewController, vipLvText, vipInfoText);

}  // namespace
}  // namespace record
