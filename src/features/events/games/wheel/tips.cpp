// The lucky wheel's two popups: the prizes of a draw, and the rules.
#include "data/columns.h"
#include "data/general.h"
#include "data/player/UserPort.h"
#include "engine/interface/sparks.h"
#include "features/events/games/common.h"
#include "features/events/games/wheel/LuckyGameController.h"
#include "ui/blocks/CostLine.h"
#include "ui/popups/pieces.h"

namespace events {
namespace {

// One prize of a draw, with the type that decides whether its cell sparkles.
struct LuckyGameTipCellVo : Object {
  std::string award;
  int type = 0;  // 2 and 3 are lucky
};

struct LuckyGameResult : Object {
  int type = 0;  // 0: one draw
  std::vector<Ref<LuckyGameTipCellVo>> data;
  Callback<int> OnClickAction;  // draws again; if empty, the open wheel does
};

// Shows the prizes and the price of drawing again. The price is worked out when asked for, so
// confirming uses the wheel's current free draws.
class TipLuckyGameAwardsController : public UIViewController<LuckyGameResult> {
 public:
  Ref<CellItemList> cells;
  Ref<Text> txtCost;

  void UpdateUI() override {
    sayPrice(txtCost, "spar:" + text(cost()), cost() ? rubiesText(cost()) : "");
    std::vector<std::string> awards;
    for (const Ref<LuckyGameTipCellVo>& won : Data()->data) awards.push_back(won->award);
    // Shows at most ten prizes, or one for a single draw, and never more than there are.
    awards.resize(std::min<size_t>(awards.size(), Data()->type ? 10 : 1));
    // Set before setData, so that it is in place when the cells are filled. Cell and prize share
    // an index, and the delay grows by .08 for each cell, up to .72 for the tenth.
    cells->OnUpdateCommonCell = {this, [this](int index, Ref<CommonCell> cell) {
                                   const int type = Data()->data[size_t(index)]->type;
                                   sparkle(cell, type == 2 || type == 3);
                                   popIn(cell, index * .08);
                                 }};
    cells->setData(join(awards));
    playKeySound("AwardOpen");
  }

  void OnClickConfirm() {
    const Ref<LuckyGameController> wheel = LuckyGameController::Instance;
    const int type = Data() ? Data()->type : -1;
    // Without enough rubies the popup closes and no draw is asked for.
    if (!hasRubies(cost())) return OnClickCanel();
    if (Data() && Data()->OnClickAction) Data()->OnClickAction(type);
    else if (wheel) wheel->OnClickOnceAgain(type);
    OnClickCanel();
  }
  void OnClickCanel() { view->Close(); }

 private:
  // Ten draws have their full price. One draw is free while the open wheel has free draws left;
  // without a wheel, the last known price holds.
  int cost() const {
    if (Data()->type) return LuckyGameController::costTen;
    const Ref<LuckyGameController> wheel = LuckyGameController::Instance;
    return wheel && wheel->freeCount > 0 ? 0 : LuckyGameController::costOne;
  }
};

class TipLuckyGameExplainController : public UIViewController<Base_plan> {
 public:
  Ref<Text> txt_info;

  void UpdateUI() override {
    const Ref<Base_explain> rules = Table<Base_explain>("base_explain").first("eid=11");
    if (!rules) return;
    const std::string& terms = Data()->property;
    // Takes the fifth term, its first entry, and the count after the colon: "spar:20" gives 20.
    // The fourth term, used below for #num, is the number of free draws.
    const std::string cost = pieceOf(pieceOf(pieceOf(terms, 4, '#'), 0), 1, ':');
    setText(txt_info,
            replaced(replaced(replaced(rules->content, "#num", pieceOf(terms, 3, '#')), "#cost", cost), "#least", shortNumber(2000)));
  }
};

}  // namespace

void showWheelResult(const Json& reply) {
  const auto result = make<LuckyGameResult>();
  // The comparison gives 0 or 1, the same values that OnClickOnceAgain takes, so the popup can
  // pass its type straight back. OnClickAction stays empty here, and the open wheel makes the next
  // draw.
  result->type = listOf<int>(reply["nums"]).size() > 1;
  for (const std::string& award : split(reply["wheelAwards"].text())) {
    // The size before the prize is added is its own index, so the third prize takes the third
    // type.
    const int type = numberOf(reply["types"].text(), int(result->data.size()));
    result->data.push_back(makeFrom<LuckyGameTipCellVo>(Json{{"award", award}, {"type", type}}));
  }
  OpenUI("TipLuckyGameAwards", {container(Layer::Front), Any(result), true});
}

// These names are also the keys of the Json that showWheelResult builds for each prize, so they
// have to change together.
DESCRIBE("LuckyGameTipCellVo", LuckyGameTipCellVo, void, award, type);
DESCRIBE("LuckyGameResult", LuckyGameResult, void, type, data);
DESCRIBE("zelq.ui.tip.TipLuckyGameAwardsController", TipLuckyGameAwardsController, ViewController, cells, txtCost, OnClickCanel,
         OnClickConfirm);
DESCRIBE("zelq.ui.tip.TipLuckyGameExplainController", TipLuckyGameExplainController, ViewController, txt_info);

}  // namespace events
