/*
 * Fills a common cell from one record, with num zeroed before the cell gets the data, and gives
 * the stars grow from that same data.
 */
#include "features/ranking/Board.h"

namespace ranking {
namespace {

// Any thing with its stars.
class RankingInfoRole : public Component {
 public:
  Ref<CommonCell> commonCell;
  Ref<Stars> starImage;

  void Data(const Any& record) {
    const Ref<CommonCellData> da = make<CommonCellData>(record);
    da->num = 0;
    commonCell->Data(da);
    starImage->have = da->grow;
  }
};

DESCRIBE("zelq.ui.ranking.RankingInfoRole", RankingInfoRole, void, commonCell, starImage, Data);

}  // namespace
}  // namespace ranking
