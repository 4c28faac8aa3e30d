// The story asks the player for a name, and suggests one.
#include "data/general.h"
#include "data/heroes/PetPort.h"
#include "data/player/UserPort.h"
#include "data/player/names.h"
#include "engine/core/answer.h"
#include "engine/core/letters.h"
#include "features/missions/neighbours.h"
#include "features/shops/Port_Exchange.h"
#include "net/api.h"
#include "ui/blocks/naming.h"
#include "ui/popups/buying.h"
#include "ui/screens.h"

namespace town {
namespace {

// Carries the story's callback to the view: true means that the name was accepted, false that the
// view was closed without one.
struct NameRequest : Object {
  Callback<bool> told;
};

// Each opening goes through begin, which sets the rule for the button and fills in a suggestion. A
// confirmed name goes to the server, and CBHandler either reports the refusal and leaves the view
// open, or answers the story and closes it.
class MissionResetName : public UIViewController<NameRequest> {
 public:
  Ref<InputField> resetName;

  void UpdateUI() override { begin(); }
  void UpdateUINull() override { begin(); }
  void OnAfterHide() override { answer(false); }
  // Remembers the suggestion, so that CBHandler can tell it from a name that the player typed.
  void onClickRank() { resetName->set(offered = GetRankName()); }
  void onClickSure() {
    if (IsTextHasSensitiveKeyWord(resetName->text)) tip()->ViewSys(say("Town/nameForbidden"));
    else api(this, "Main.ResetName", {{"isInit", 1}, {"rename", resetName->text}}, &MissionResetName::CBHandler);
  }
  void CBHandler(const Json& reply) {
    // A reply without "rename" counts as a refusal, too. If it has no error number, 3 is used,
    // which shows "Town/nameNotChanged".
    if (reply.has("ResetNameErr") || !reply.has("rename")) {
      showTip(as<int>(reply["ResetNameErr"], 3));
      if (resetName->text == offered) onClickRank();  // the suggested name was refused: suggest another
      return;
    }
    port<PetPort>()->setUserName(loadedPlayer()->name);
    // Must come before Close: hiding the view answers false, and by then the callback has to be
    // used up.
    answer(true);
    view->Close();
  }

 private:
  std::string offered;
  void begin() {
    needs("onClickSure", this, [this](bool tell) {
      // The length is that of the tidied text, from 4 to 12, both included.
      const int letters = Func::GetLength(tidied(resetName->text));
      return hasName(resetName, tell, "Town/nameLength") && ((letters >= 4 && letters <= 12) || unmet(tell, "Town/nameLength"));
    });
    onClickRank();
  }
  void answer(bool isTold) {
    // Empties the callback as it is called, so the story gets its answer once, whichever comes
    // first.
    if (const Ref<NameRequest> request = Data()) std::exchange(request->told, {})(isTold);
  }
  static void offerLetter() {
    const Ref<Base_shop> ware = port<shops::Port_Exchange>()->GetBuyAwardID("i_1044");
    if (!ware) return tip()->ViewGetWayTo("i_1044:1");  // the shop's goods aren't loaded yet
    const Ref<TipBuyExchangeVo> offer = make<TipBuyExchangeVo>();
    offer->baseId = ware->id;
    offer->price = float(ware->price);
    offer->originData = make<CommonCellData>(std::string("i_1044:1"));
    tip()->ViewBuy(offer);
  }
  static void showTip(int error) {
    constexpr int lacksLetter = 4;
    constexpr TextId reasons[] = {"Town/nameLength", "Town/nameForbidden", "Town/nameTaken", "Town/nameNotChanged", "Town/needsLetter"};
    // A missing letter brings both the offer to buy one and the message. A number outside 0 to 4
    // has no entry in reasons and gives an empty text.
    if (error == lacksLetter) offerLetter();
    tip()->ViewSys(error >= 0 && error <= lacksLetter ? say(reasons[error]) : "");
  }
};

DESCRIBE("MissionResetName", MissionResetName, ViewController, resetName, onClickRank, onClickSure, CBHandler);

static const Answer asksForNames{
    missions::askForName,
    [](const Ref<SceneObject>&, Callback<bool> told) {
      const Ref<NameRequest> request = make<NameRequest>();
      request->told = std::move(told);
      OpenUI("MissionResetName", {.parent = container(Layer::FrontTop), .data = request, .isAdd = true});
    },
};

}  // namespace
}  // namespace town
