// All that a betting disc can hold, the best first.
#include <algorithm>
#include <set>

#include "data/columns.h"
#include "services/Number2String.h"
#include "ui/screens.h"

namespace events {
namespace {

class TurnDiscListCellChild : public UIDataController<CommonCellData> {
 public:
  Ref<CommonCell> cell;
  Ref<Text> txt_name;

  void UpdateUI() override {
    Data()->hideNum = true;
    cell->Data(Data());
    setText(txt_name, Func::GetAwardName(*Data()));
  }
};

class TurnDiscList : public UIViewController<std::string> {
 public:
  Ref<TableView> tableView;

  void UpdateUI() override {
    std::set<std::string> seen;
    std::vector<Ref<CommonCellData>> listAward;
    for (const std::string& entry : split(Data()))
      if (const std::string award = pieceOf(entry, 0, '|'); seen.insert(kindOfEntry(award)).second)
        listAward.push_back(make<CommonCellData>(Any(award)));
    std::ranges::stable_sort(listAward, std::greater(), [](const Ref<CommonCellData>& award) { return award->quality; });

    tableView->sections.clear();
    for (size_t i = 0; i < listAward.size(); ++i) {
      const int quality = listAward[i]->quality;
      if (i && quality == listAward[i - 1]->quality) continue;
      std::string title = Number2String::GetData(ENumber2String::QUALITY_CH, quality + 1) + say("Games/prizesOfQuality");
      title[0] = char(std::toupper(uint8_t(title[0])));
      tableView->sections.push_back({int(i), title});
    }
    showList<TurnDiscListCellChild>(tableView, listAward, {}, true);
  }
};

}  // namespace

DESCRIBE("TurnDisc.TurnDiscListCellChild", TurnDiscListCellChild, void, cell, txt_name);
DESCRIBE("TurnDisc.TurnDiscList", TurnDiscList, ViewController, tableView);

}  // namespace events
