// The biographies: first their list, then the map of one with the panel of the chosen pass.
#include "data/OpenFunc.h"
#include "data/player/UserPort.h"
#include "features/stages/biographies/BiographiesReadyFight.h"
#include "features/stages/enemies.h"
#include "features/stages/map/CopyChapterNomalMap.h"
#include "services/Language.h"
#include "ui/top/MainTopBtn.h"

using namespace story;

namespace {

// A part of the list. Its first pass speaks for the whole part: name, picture, lock and level come
// from it, so listPassVo must not be empty.
class BiographiesPartCell : public UIDataController<BiographyVo> {
 public:
  Ref<Image> iconBG;
  Ref<CommonCell> iconHead;
  Ref<Text> txtName, txtLock;
  Ref<Slider> imgSchedule;
  Ref<SceneObject> objNew, objLock;
  Ref<RedNodeController> redNode;
  Callback<int> acBtn;  // gets the part's number

  void UpdateUI() override;
  void OnClick_Btn();
};

// Switches one page between the list of parts and the map of one part. Both ways to a pass, a
// click on the map and the automatic choice in gotoJump(), end in onClickPass(), so the mark on
// the map and the panel beside it show the same pass.
class BiographiesController : public ViewController {
 public:
  Ref<TableView> m_main;
  Ref<SceneObject> mapPassCont;
  Ref<CopyChapterNomalMap> currMapObj;
  Ref<BiographiesReadyFight> readyFv;
  Ref<Text> txtPartName;

  void onCreate() override;
  void OnBeforeShow() override;

 private:
  void ShowMainPanel();
  void ChoosePassPanel(int part);
  void gotoJump(const BiographyVo& part);
  void onClickPass(const Ref<CopySelectChapterVO>& pass);
  void showMap(const Ref<BiographyVo>& part);  // null: shows the list

  int savedPart = 0;            // the part that was chosen last
  Ref<BiographyPassVo> OpenVo;  // the pass that the page is to open with; null once it is chosen
};

}  // namespace

DESCRIBE("zelq.ui.biographies.BiographiesPartCell", BiographiesPartCell, UIDataController<BiographyVo>, iconBG, iconHead, objNew, objLock,
         txtName, txtLock, imgSchedule, redNode, OnClick_Btn);
DESCRIBE("zelq.ui.biographies.BiographiesController", BiographiesController, ViewController, m_main, mapPassCont, currMapObj, readyFv,
         txtPartName);

void BiographiesPartCell::UpdateUI() {
  const BiographyVo& part = *Data();
  const BiographyPassVo& first = *part.listPassVo[0];
  setText(txtName, part.first().chapterName);
  setPicture(iconBG, part.first().partPicUrl.empty() ? "" : "icon/copyselect/" + part.first().partPicUrl);
  setGrey(iconBG, first.isLockCopy);
  show(iconHead, bool(part.baseEnemy));
  showEnemy(iconHead, part.baseEnemy);
  show(objLock, first.isLock);
  show(objNew, part.isNew && !first.isLockCopy);
  // isLock is asked first, so its text wins when both locks are set. With isLockCopy alone the
  // text names the stage that opens the part, and with neither it is cleared, as a reused cell may
  // still show an old one.
  setText(txtLock, first.isLock ? part.lockInfo : first.isLockCopy ? stageOpenTip(part.first().opencid, false) : "");
  show(imgSchedule, !first.isLockCopy);
  // The schedule is a fraction. The bar takes it as it is, the text as a rounded percentage: 0.456
  // gives 46.
  setPart(imgSchedule, part.schedule, say("Stage/shareDone", std::lrint(part.schedule * 100)));
  redNode->SetNodeName("root/world/world_bio/world_bio_part_" + text(part.partIndex));
}

void BiographiesPartCell::OnClick_Btn() {
  // Only isLockCopy stops the click. A part whose first pass has just isLock still opens its map.
  if (Data()->listPassVo[0]->isLockCopy) return;
  weakNext("ClickLieZhuanCell");
  acBtn(Data()->partIndex);
}

void BiographiesController::onCreate() {
  ViewController::onCreate();
  currMapObj->onClickPass = {this, &BiographiesController::onClickPass};
  port<PortBiography>()->onValueChanged.add(this, [this] { currMapObj->UpdateUI_Cell(); });
  mapPassCont->add<MainBackView>()->clickBackFunc.evt.add(this, &BiographiesController::ShowMainPanel);
}

void BiographiesController::OnBeforeShow() {
  // A requested pass replaces the remembered part. Without a request savedPart keeps its value, so
  // the page returns to the part chosen last.
  if ((OpenVo = UIViewPipeline::Get("LieZhuan", true).as<BiographyPassVo>())) savedPart = OpenVo->chapter;
  weakNext("OpenLieZhuan");
  // Everything is drawn in the answer. The list comes first because ShowMainPanel() ends by hiding
  // the map, which would undo ChoosePassPanel() if they were swapped.
  api(this, "Biography.open", {}, [this] {
    ShowMainPanel();
    if (savedPart) ChoosePassPanel(savedPart);
  });
}

void BiographiesController::ShowMainPanel() {
  std::vector<Ref<BiographyVo>> parts = port<PortBiography>()->UpdataList();
  // Parts above the player's level are left out of the list altogether, unlike locked ones, which
  // stay visible in grey.
  std::erase_if(parts, [](const Ref<BiographyVo>& part) { return part->first().openLv > loadedPlayer()->lv; });
  showList<BiographiesPartCell>(m_main, parts, [this](BiographiesPartCell& cell, const Ref<BiographyVo>& part, int) {
    cell.acBtn = {this, &BiographiesController::ChoosePassPanel};
    cell.Data(part);
  });
  showMap(nullptr);
}

void BiographiesController::showMap(const Ref<BiographyVo>& part) {
  show(m_main, !part);
  show(mapPassCont, bool(part));
  // The panel stays hidden until onClickPass() fills it, since setData() activates it again. So a
  // refused jump leaves the map without the panel of an earlier pass.
  show(readyFv, false);
  setText(txtPartName, part ? part->first().chapterName : "");
  if (part) currMapObj->SetData(*part);
}

void BiographiesController::ChoosePassPanel(int number) {
  const Ref<BiographyVo> part = port<PortBiography>()->GetIndexVO(number);
  // An unknown number changes nothing, neither the view nor savedPart.
  if (!part) return;
  savedPart = number;
  showMap(part);
  gotoJump(*part);
}

// Chooses the pass that was asked for, else the furthest open one that isn't won, else the furthest open one.
void BiographiesController::gotoJump(const BiographyVo& part) {
  Ref<BiographyPassVo> chosen = OpenVo ? port<PortBiography>()->GetPassVoBuyCID(OpenVo->bioid) : part.listPassVo[0];
  // The request is used up here even if it is refused below, so the next choice of a part follows
  // the ordinary rule.
  if (std::exchange(OpenVo, nullptr)) {
    if (!chosen) return tip()->ViewSys(say("Stage/unknown"));
    if (part.first().openLv > loadedPlayer()->lv) return tip()->ViewSys(say("Stage/opensAtLevel", part.first().openLv));
    if (chosen->isLock) return tip()->ViewSys(say("请先完成上一关再试"));
  } else {
    // With passes 1 and 2 won, 3 open and 4 locked, the choice moves from 1 to 2 to 3 and stays
    // there. Once an unwon pass is chosen, a won one can't replace it. With all of them won, the
    // last is taken.
    for (const Ref<BiographyPassVo>& pass : part.listPassVo)
      if (!pass->isLock && (!pass->isPass || chosen->isPass)) chosen = pass;
  }
  onClickPass(make<CopySelectChapterVO>(*chosen));
}

void BiographiesController::onClickPass(const Ref<CopySelectChapterVO>& pass) {
  currMapObj->updateSelect(*pass);
  readyFv->setData(pass->baseID);
}
