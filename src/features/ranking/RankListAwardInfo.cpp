/*
 * Builds the prize panel as nested copies: the panel makes one block for each of three rankings,
 * and a block makes one row for each of its entries in base_newrank_award. Each level hands down
 * only its data, which the copy draws in UpdateUI. Closing deactivates the panel and then raises
 * onClosed.
 */
#include "features/ranking/RankListAwardInfo.h"

#include <algorithm>

#include "data/GameConfig.h"
#include "data/columns.h"
#include "data/contests/rankings.h"
#include "services/Number2String.h"
#include "ui/blocks/ranks.h"

namespace ranking {

class RankListAwardInfoAwardCell : public UIDataController<Base_newrank_award> {
 public:
  Ref<Text> txt_number;
  Ref<CellItemList> listCells;

  void UpdateUI() override {
    constexpr const char* metals[] = {"FFD866", "DCE4E8", "E0A070", "9AA8B0"};
    // index counts from 1 and is clamped to the four colours, so an index of 6 gets the fourth
    // one.
    const std::string metal = metals[std::clamp<int>(Data()->index, 1, std::ssize(metals)) - 1];
    // "4-10" gives best 4 and worst 10. If the second number is below the first, std::max makes
    // the range a single rank.
    const int best = numberOf(Data()->info_rank, 0, '-'), worst = numberOf(Data()->info_rank, 1, '-');
    setText(txt_number, "<color=#" + metal + ">" + ranksInWords(best, std::max(best, worst)) + "</color>");
    listCells->setData(Data()->awards);
  }
};

// The prizes of one ranking. Its data is an ActivityRankListType.
class RankListAwardInfoCell : public UIDataController<int> {
 public:
  Ref<Image> img_top;
  Ref<Text> txt_title;
  Ref<RankListAwardInfoAwardCell> prefCell;

  void UpdateUI() override {
    static const Table<Base_newrank_award> inOrder{"base_newrank_award", "`index`"};
    // Picked by ActivityRankListType, so the order must follow that enum, and a new ranking needs
    // a picture here as well as a number in newOnBeforeShow.
    constexpr const char* signs[] = {"symbols/crossed-swords", "symbols/dragon-head", "symbols/rose"};
    setPicture(img_top, signs[Data()]);
    setText(txt_title, Number2String::GetData(ENumber2String::RANK_LIST_INFO, Data()));
    showCopies(prefCell, inOrder.where("type=?", {Data()}));
  }
};

DESCRIBE("zelq.ui.ranklist.RankListAwardInfoAwardCell", RankListAwardInfoAwardCell, void, txt_number, listCells);
DESCRIBE("zelq.ui.ranklist.RankListAwardInfoCell", RankListAwardInfoCell, void, img_top, txt_title, prefCell);
DESCRIBE("zelq.ui.ranklist.RankListAwardInfoController", RankListAwardInfoController, void, pref, txt_time, newOnBeforeShow,
         OnBtnClickClose);

void RankListAwardInfoController::newOnBeforeShow() {
  setText(txt_time, say("Ranking/settledAt", Func::dateFormat("xx:xx:xx", Port_GameConfig::GetIntValue("rankListRefreshTime", 0))));
  showCopies(pref, std::vector{0, 1, 2});
}

void RankListAwardInfoController::OnBtnClickClose() {
  object().setActive(false);
  onClosed();
}

}  // namespace ranking
