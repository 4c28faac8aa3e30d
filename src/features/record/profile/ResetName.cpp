// Changes the player's name: free the first time, then at a price. With "init" it names a new player: it is free, and suggests a name.
#include "data/Base_init.h"
#include "data/heroes/PetPort.h"
#include "data/player/UserPort.h"
#include "data/player/names.h"
#include "engine/core/letters.h"
#include "engine/interface/ByHand.h"
#include "net/api.h"
#include "services/Language.h"
#include "ui/blocks/CostLine.h"
#include "ui/blocks/naming.h"
#include "ui/screens.h"

namespace record {
namespace {

class ResetName : public ViewController {
 public:
  Ref<InputField> resetName;
  Ref<Text> txtTip;
  Ref<CostLine> txt_namecost;

  void OnBeforeShow() override {
    std::string mode;
    take(GetPinelineData(), mode);
    isInit = mode == "init";
    // A replaceName() of 0 means that the free change is still unused: the tip shows then, and no
    // price.
    setText(txtTip, replaceName() || isInit ? "" : say("Record/firstNameFree"));
    txt_namecost->set(replaceName() && !isInit ? port<Base_init>()->name_reset_cost : "");
    resetName->set(isInit ? GetRankName() : "");
    needs("onClickSure", this, &ResetName::mayTake);
    buttonOf(*this, "onClickSure")->object().getOrAdd<ByHand>()->enable(!isInit);
  }
  void onClickRank() { resetName->set(GetRankName()); }
  void onClickSure() {
    // Forbidden words are caught here, so such a name causes no request.
    if (IsTextHasSensitiveKeyWord(resetName->text)) return showTip(forbidden);
    api(this, "Main.ResetName", {{"rename", resetName->text}}, &ResetName::CBHandler);
  }

 private:
  // The order must match reasons[] in showTip(), and the server's ResetNameErr uses the same
  // numbers: 2 shows "Record/nameTaken".
  enum { badLength, forbidden, taken, failed };
  static int replaceName() { return port<UserPort>()->userFirst->replaceName; }
  // Checks in order and stops at the first failure, so the player is told one reason at a time. A
  // new player's name isn't compared with the current one.
  bool mayTake(bool tell) const {
    if (!hasName(resetName, tell, "Record/nameRules")) return false;
    if (!isInit && tidied(resetName->text) == loadedPlayer()->name) return unmet(tell, "Record/sameName");
    return txt_namecost->canPay(tell);
  }
  static void showTip(int code) {
    constexpr TextId reasons[] = {"Record/nameRules", "Record/nameForbidden", "Record/nameTaken", "Record/nameNotChanged"};
    // A code outside 0 to 3 gives an empty tip rather than reading past the table.
    tip()->ViewSys(code >= badLength && code <= failed ? say(reasons[code]) : "");
  }
  void CBHandler(const Json& reply) {
    // Success needs a "rename" and no "ResetNameErr". A reply with neither falls back to failed.
    if (reply.has("ResetNameErr") || !reply.has("rename")) return showTip(as<int>(reply["ResetNameErr"], failed));
    // Takes the name from the player's record, not from the field, so the record must already hold
    // the new name here.
    port<PetPort>()->setUserName(loadedPlayer()->name);
    tip()->ViewSys(isInit ? say("Record/named") : say("Record/renamed"));
    CloseUI("ResetName", true);
  }
  bool isInit = false;
};
DESCRIBE("zelq.ui.rename.ResetName", ResetName, ViewController, resetName, txtTip, txt_namecost, onClickRank, onClickSure);

}  // namespace
}  // namespace record
