// Lists functions that open later, and what opens them.
#include "ui/popups/functions.h"
#include "ui/screens.h"
#include "ui/views/openings.h"

namespace popups {
namespace {

class TipFuncTrailerCell : public UIDataController<Base_openFunc> {
 public:
  Ref<Image> imgIcon;
  Ref<Text> txtName;
  Ref<SceneObject> objSelect;
  void UpdateUI() override {
    setPicture(imgIcon, pictureOfFunction(*Data()));
    setText(txtName, Data()->name2);
  }
};

// Without a mission or stage, the level and the VIP level decide. Level 20 with VIP 3 gives two
// lines, level 0 with VIP 3 just the VIP line, and neither gives an empty text.
std::string conditionInWords(const Base_openFunc& row) {
  if (row.openType == 0 || row.mid == 0) {
    if (row.lv < 1) return row.vipLv > 0 ? say("Open/trailerVip", row.vipLv) : "";
    return say("Open/atLevel", row.lv) + (row.vipLv > 0 ? "\n" + say("Open/trailerOrVip", row.vipLv) : "");
  }
  // For this type `mid` is a stage; for the remaining ones it leads to a mission. If that mission
  // has no text, the condition stays empty.
  if (row.openType == 4) return stageOpenTip(row.mid, true);
  const std::string mission = missionOpening(row);
  return mission.empty() ? "" : say(row.openType == 2 ? "Open/trailerTaken" : "Open/trailerFinished", row.lv, mission);
}

class TipFuncTrailer : public DataListController<TipFuncTrailerCell> {
 public:
  Ref<Cell> icon;
  Ref<Text> txtName, txtCondition, txtInfo;

  // The list must be in place before choose(0), which fills the details through OnChosen.
  void OnBeforeShow() override {
    if (const Ref<TipOpenFuncVO> vo = GetPinelineData().as<TipOpenFuncVO>()) SetList(vo->list);
    ReloadToTop();
    choose(0);
  }
  void OnChosen(const Ref<Base_openFunc>& row) override {
    // With an empty list there is no row to choose, and the details stay as they were.
    if (!row) return;
    showFunction(icon, *row, false);
    setText(txtName, row->name2);
    setText(txtCondition, conditionInWords(*row));
    setText(txtInfo, row->info);
  }
};

}  // namespace

DESCRIBE("zelq.ui.tip.TipFuncTrailerCell", TipFuncTrailerCell, void, imgIcon, txtName, objSelect);
DESCRIBE("zelq.ui.tip.TipFuncTrailer", TipFuncTrailer, DataListController<TipFuncTrailerCell>, icon, txtName, txtCondition, txtInfo);

}  // namespace popups
