// The side stories, each with its hero's portrait. The story that the player enters replaces this list.
#include "data/player/UserPort.h"
#include "engine/interface/arrangements.h"
#include "features/sidestories/Flash.h"
#include "features/sidestories/SwordsmanSelectPass.h"
#include "features/stages/trials/hub.h"
#include "services/Language.h"
#include "ui/top/MainTopBtn.h"

using namespace sidestories;

namespace {

// One story. Its data is the row of the story's first pass.
class SwordsmanIntCell : public UIDataController<Base_copyactivity_outcast> {
 public:
  Ref<MapBox> land;
  Ref<Image> img;
  Ref<CommonCell> cell;
  Ref<Text> txtName, txtProgress, txtOpens;
  Ref<SceneObject> lockObj, lockNoData;
  Ref<RedNodeController> redNode;
  Callback<int> onEnter;
  Callback<Ref<CommonCell>> onClickHero;

  void UpdateUI() override;
  void OnClick();
};

// Says whose shards a story gives.
class SwordsmanHeroTip : public Component {
 public:
  Ref<CommonCell> cellTip;
  Ref<Text> txtTipName, txtTipInfo;
  void OnClickClose() { object().setActive(false); }
};

// Shows one of two panels: the list of stories, or the passes of a single story. Each opening
// starts with the list, and an order given to the page then switches to the passes. Cells report
// clicks through callbacks, so moving between the panels is decided here alone.
class Swordsman : public ViewController {
 public:
  Ref<SceneObject> panelChapter;
  std::vector<Ref<SwordsmanIntCell>> inCells;
  Ref<SwordsmanSelectPass> panelPass;
  Ref<SwordsmanHeroTip> tipObj;

  void onCreate() override;
  void OnBeforeShow() override;
  void OnAfterShow() override;
  void OnClickHelp() { tip()->ViewExplain(26); }

 private:
  void takeOrder(const Any& order);
  void showChapters();
  void showStage();
  void leaveStage();
  void onClickIn(int chapter);
  void onClickTip(const Ref<CommonCell>& hero);
  Ref<PassVo> orderVo;  // the pass that the page was opened with
};

// Below any real level, so the level tests don't lock such a story; it has to be tested for
// separately.
constexpr int unwritten = -1;  // the level of a story that doesn't exist yet

}  // namespace

DESCRIBE("zelq.ui.swordman.SwordsmanIntCell", SwordsmanIntCell, UIDataController<Base_copyactivity_outcast>, land, img, lockObj, txtOpens,
         lockNoData, cell, txtName, txtProgress, redNode, OnClick);
DESCRIBE("zelq.ui.swordman.SwordsmanHeroTip", SwordsmanHeroTip, void, cellTip, txtTipName, txtTipInfo, OnClickClose);
DESCRIBE("zelq.ui.swordman.Swordsman", Swordsman, ViewController, panelChapter, inCells, panelPass, tipObj, OnClickHelp);

// --- a story

void SwordsmanIntCell::UpdateUI() {
  const Base_copyactivity_outcast& first = *Data();
  // The two flags keep the overlays apart: an unwritten story has level -1, which no player is
  // below, so it shows lockNoData and not lockObj.
  const bool isWritten = first.openLv != unwritten, isLocked = loadedPlayer()->lv < first.openLv;
  // Builds an item entry for one hero, "p_7:1" for pid 7. The count of 1 says nothing to the
  // player, so it is hidden.
  const auto hero = make<CommonCellData>(format("p_{0}:1", first.pid));
  hero->hideNum = true;
  cell->Data(hero);
  cell->onPointerClick = onClickHero;
  setPicture(img, hero->picture());
  // There are four backgrounds to choose from: chapter 6 uses land4, and anything below 1 uses
  // land1.
  land->picture = "icon/outcast/land" + text(std::clamp(first.chapter, 1, 4));
  setGrey(img, !isWritten || isLocked);
  setGrey(land, !isWritten || isLocked);
  show(lockNoData, !isWritten);
  show(lockObj, isLocked);
  setText(txtOpens, say("等级{0}开放", first.openLv));
  setText(txtName, first.chapterName);
  const int passed = port<Port_copySwordsman>()->passedIn(first.chapter);
  // Passes completed out of all passes in the five stages: 12 of 50 is shown as "12/50".
  setText(txtProgress, isWritten ? format("{0}/{1}", passed, Port_copySwordsman::ListBase(first.chapter).size()) : "");
  redNode->SetNodeName("root/strengthen/outcast/chapter_" + text(first.chapter));
}

// The refusals run from the most general to the most specific. The unwritten story must be caught
// before the level test, which would let -1 through.
void SwordsmanIntCell::OnClick() {
  if (!Data()) return tip()->ViewSys(say("暂未开放"));
  if (Data()->openLv == unwritten) return tip()->ViewSys(say("敬请期待"));
  if (loadedPlayer()->lv < Data()->openLv) return tip()->ViewSys(say("该外传{0}级开放", Data()->openLv));
  // The story is entered only when the flash has ended, and touches are blocked until then.
  flashThen(img, {this, [this] { onEnter(Data()->chapter); }});
}

// --- the screen

void Swordsman::onCreate() {
  ViewController::onCreate();
  // Hooked up once at creation; doing it at each showing would add the handler again, and one
  // press would go back several steps.
  panelPass->object().add<MainBackView>()->clickBackFunc.evt.add(this, &Swordsman::leaveStage);
}

void Swordsman::OnBeforeShow() {
  story::backLeadsToHub(*this);
  takeOrder(GetPinelineData());
  showChapters();
}

// If the page was opened with a pass, shows its stage.
void Swordsman::OnAfterShow() {
  // Runs after OnBeforeShow has put up the list, so without an order the list simply stays.
  if (!orderVo) return;
  showStage();
  panelPass->setData(orderVo);
}

// order: a pass, its record, or a story's number
void Swordsman::takeOrder(const Any& order) {
  Ref<User_copyactivity_outcast> record = order.as<User_copyactivity_outcast>();
  // A story's number stands for the furthest pass reached in it, completed or not, whatever the
  // player's level. If none is reached, no order comes of it.
  if (int chapter; take(order, chapter)) record = port<Port_copySwordsman>()->getLastCopyBuyChapter(chapter, false);
  if (record && record->baseData()) orderVo = make<PassVo>(record->baseData());
  if (const Ref<PassVo> pass = order.as<PassVo>()) orderVo = pass;
}

void Swordsman::showChapters() {
  show(panelChapter, true);
  show(panelPass, false);
  const List<Base_copyactivity_outcast> stories = Port_copySwordsman::firstPasses();
  // Stops at the shorter of the two lists. A cell left without data answers a click with the first
  // refusal in OnClick.
  for (size_t i = 0; i < std::min(stories.size(), inCells.size()); ++i) {
    // The callbacks go in before the data, because the cell's UpdateUI hands onClickHero on to the
    // hero's picture.
    inCells[i]->onEnter = {this, &Swordsman::onClickIn};
    inCells[i]->onClickHero = {this, &Swordsman::onClickTip};
    inCells[i]->Data(stories[i]);
  }
}

void Swordsman::showStage() {
  show(panelChapter, false);
  show(panelPass, true);
}

// Goes one step back: from the panel before a fight to the passes, and from there to the stories.
void Swordsman::leaveStage() {
  // While the panel before a fight is open, only that panel is closed, so a second press is needed
  // to reach the stories.
  if (panelPass->readyFight->object().activeSelf()) panelPass->setReadyFightShowHide(false);
  else showChapters();
}

void Swordsman::onClickIn(int chapter) {
  weakNext("ClickSwordsmanChapter" + text(chapter));
  showStage();
  panelPass->setData(chapter);
}

void Swordsman::onClickTip(const Ref<CommonCell>& hero) {
  // While the tip is open, further clicks on heroes don't replace what it shows.
  if (tipObj->object().activeSelf()) return;
  show(tipObj, true);
  tipObj->cellTip->Data(hero->Data());
  // The hero inside the tip gets an empty handler, so pressing it does nothing.
  tipObj->cellTip->onPointerClick = {this, [] {}};
  setText(tipObj->txtTipName, say("{0}将星", hero->Data()->name));
  setText(tipObj->txtTipInfo, say("{0}传内收集获得", hero->Data()->name));
}
