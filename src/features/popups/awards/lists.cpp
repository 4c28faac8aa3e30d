// Popups that list awards: what a chest holds, what a monster leaves, what a choice would bring.
#include "ui/popups/awards.h"
#include "ui/popups/pieces.h"
#include "ui/screens.h"

namespace popups {
namespace {

// The popups "TipEggAwards" and "TipMonsterAward". Their data is an award text such as "gold:100,i_5:1".
class AwardRowPopup : public UIViewController<std::string> {
 public:
  Ref<CellItemList> cellAwardList;
  void UpdateUI() override {
    playKeySound("AwardOpen");
    cellAwardList->setData(Data());
  }
};

// The popups "TipInBag" and "TipAwardBox". Locked awards come first.
class TipInBag : public UIViewController<TipInBagVO> {
 public:
  Ref<Text> txtInfo;
  Ref<CellItemList> cellAwardList;

  void UpdateUI() override;
  void OnClose();
  // Tells the owner here rather than in OnClose, so that closeCB also runs when the popup goes
  // without its button. Without data there is no one to tell.
  void onDestroy() override {
    if (Data()) Data()->closeCB();
  }
};

void TipInBag::UpdateUI() {
  setText(txtInfo, Data()->info);
  // Set before setData, so that it is in place when the cells are filled. The locked awards lead
  // the joined text, so a cell's index is enough: with two of them, cells 0 and 1 get the padlock.
  cellAwardList->OnUpdateCommonCell = {this, [locked = int(split(Data()->awardLock).size())](int index, Ref<CommonCell> cell) {
                                         if (index < locked) cell->object().get<Cell>()->corner = "padlock";
                                       }};
  cellAwardList->setData(Data()->awardLock + "," + Data()->award);
}

void TipInBag::OnClose() {
  view->Close();
  // The exchange clears isGained, so a second call doesn't show the list again. Locked awards are
  // left out of it.
  if (Data() && std::exchange(Data()->isGained, false)) tip()->ViewAwardList(Data()->award);
}

class TipItemBagCell : public Component {
 public:
  Ref<CommonCell> cell;
  Ref<Text> txt;
};

class TipItemBag : public UIViewController<TipItemBagVO> {
 public:
  Ref<Text> txtInfo, txtEnterTip;
  Ref<TipItemBagCell> place;
  Ref<SceneObject> panelGem;
  Ref<Button> btnClose, btnEnter;

  void UpdateUI() override;
  void OnClose();
  void OnEnter();
};

void TipItemBag::UpdateUI() {
  const TipItemBagVO& vo = *Data();
  show(panelGem, vo.panelType == 1);
  show(btnClose, !vo.strBtnBack.empty());
  setText(btnClose->label, vo.strBtnBack);
  // An empty text falls back to the general word for confirming, whereas an empty text for the
  // back button hides that button.
  setText(btnEnter->label, vo.strBtnEnter.empty() ? say("Popups/confirm") : vo.strBtnEnter);
  setText(txtInfo, vo.info);
  setText(txtEnterTip, vo.strBtnEnterTip);
  showCopies(place, cellsOf(vo.award), [&vo](TipItemBagCell& shown, const Ref<CommonCellData>& award, int index) {
    // Must be set before the cell receives the award, which it then shows with or without the
    // number.
    award->hideNum = !vo.isShowNum;
    shown.cell->Data(award);
    // Cleared first, so that a cell which actionUpdataCell leaves alone shows no leftover text.
    // The action comes last and can therefore override what was set here.
    setText(shown.txt, "");
    vo.actionUpdataCell(shown.txt, shown.cell, index);
  });
}

void TipItemBag::OnClose() {
  view->Close();
  // Runs after closing, so the action can open another view without this one in front. OnEnter
  // does the reverse, and its action still finds the popup open.
  if (Data()) Data()->actionClose();
}

void TipItemBag::OnEnter() {
  Data()->actionEnter();
  view->Close();
}

}  // namespace

DESCRIBE("zelq.ui.tip.AwardRowPopup", AwardRowPopup, ViewController, cellAwardList);
DESCRIBE("zelq.ui.tip.TipInBag", TipInBag, ViewController, txtInfo, cellAwardList, OnClose);
DESCRIBE("zelq.ui.tip.TipItemBagCell", TipItemBagCell, void, cell, txt);
DESCRIBE("zelq.ui.tip.TipItemBag", TipItemBag, ViewController, panelGem, txtInfo, place, txtEnterTip, btnClose, btnEnter, OnClose, OnEnter);

}  // namespace popups
