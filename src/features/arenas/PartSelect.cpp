// All contests and trials as cards: a simpler form of the hub of trials.
#include "data/contests/Base_exercise.h"
#include "ui/screens.h"

namespace arenas {
namespace {

struct PartCellVo {
  Ref<Base_exercise> baseData;
  std::string spBg, spLogo;
};

class PartSelectCell : public UIDataController<PartCellVo> {
 public:
  Ref<Image> imgBg, imgLogo;
  Ref<Text> txtName, txtInfo;

  void UpdateUI() override {
    setPicture(imgBg, Data().spBg);
    setPicture(imgLogo, Data().spLogo);
    setText(txtName, Data().baseData->name);
    setText(txtInfo, Data().baseData->info2);
    setGrey(object().box, !Data().baseData->isOpen(false));  // pressing the card says when it opens
  }
  void OnClick() { OpenUI(Data().baseData->jump); }
};
DESCRIBE("zelq.ui.partselect.PartSelectCell", PartSelectCell, void, imgBg, imgLogo, txtName, txtInfo, OnClick);

// Returns the picture with this number, counted from 1. If there is none, returns the first picture.
std::string pictureNumbered(const std::vector<std::string>& pictures, int number) {
  return pictures.empty() ? "" : pictures[number >= 1 && number <= int(pictures.size()) ? size_t(number - 1) : 0];
}

class PartSelectController : public GridDataListController<PartSelectCell> {
 public:
  std::vector<std::string> arrSpBg, arrSpLogo;

  // If a card names no background, it gets the one that it has in the hub of trials.
  void renew() override {
    dataList.clear();
    for (const Ref<Base_exercise> card : Base_exercise::table.where("show=?", {1})) {
      const Json look = card->showType.empty() ? Json() : Json::parse(card->showType);
      const std::string ground = look.has("bg") ? pictureNumbered(arrSpBg, as<int>(look["bg"])) : "icon/enterfunc/" + card->URL();
      dataList.push_back({card, ground, pictureNumbered(arrSpLogo, as<int>(look["logo"]))});
    }
    ReloadToTop();
  }
};
DESCRIBE("zelq.ui.partselect.PartSelectController", PartSelectController, GridDataListController<PartSelectCell>, arrSpBg, arrSpLogo);

}  // namespace
}  // namespace arenas
