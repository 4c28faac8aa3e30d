// The player takes another name: the first time for nothing, then at a price. Opened with "init" it offers him his first one.
#include "data/Base_init.h"
#include "data/heroes/PetPort.h"
#include "data/player/UserPort.h"
#include "data/player/names.h"
#include "engine/io/localisation.h"
#include "net/api.h"
#include "ui/blocks/CostLine.h"
#include "ui/blocks/needs.h"
#include "ui/screens.h"

namespace record {
namespace {

class ResetName : public ViewController {
 public:
  Ref<InputField> resetName;
  Ref<Text> txtTip, txt_namecost;

  void OnBeforeShow() override {
    std::string mode;
    take(GetPinelineData(), mode);
    isInit = mode == "init";
    setText(txtTip, replaceName() || isInit ? "" : say(71548));
    setText(txt_namecost, replaceName() && !isInit ? Func::MoneyItemToIcon(cost(), 30) : "");
    resetName->set(isInit ? GetRankName() : "");
    needs("onClickSure", this, [this](bool tell) { return hasWords(resetName, tell); });
  }
  void onClickRank() { resetName->set(GetRankName()); }
  void onClickSure() {
    if (!isInit && replaceName() == 1 && !canPay(cost())) return;
    if (IsTextHasSensitiveKeyWord(resetName->text)) return showTip(forbidden);
    api(this, "Main.ResetName", {{"rename", resetName->text}}, &ResetName::CBHandler);
  }

 private:
  enum { badLength, forbidden, taken, failed };
  static int replaceName() { return port<UserPort>()->userFirst->replaceName; }
  static std::string cost() { return port<Base_init>()->name_reset_cost; }
  static void showTip(int code) {
    constexpr int reasons[] = {19052, 19055, 19056, 19058};
    tip()->ViewSys(code >= badLength && code <= failed ? say(reasons[code]) : "");
  }
  void CBHandler(const Json& reply) {
    if (reply.has("ResetNameErr") || !reply.has("rename")) return showTip(as<int>(reply["ResetNameErr"], failed));
    port<PetPort>()->setUserName(loadedPlayer()->name);
    tip()->ViewSys(isInit ? say(19059) : term("Record/renamed"));
    CloseUI("ResetName", true);
  }
  bool isInit = false;
};
DESCRIBE("zelq.ui.rename.ResetName", ResetName, ViewController, resetName, txtTip, txt_namecost, onClickRank, onClickSure);

}  // namespace
}  // namespace record
