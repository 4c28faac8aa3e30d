// Would serve a list of functions: what each is, and what opens it.
#include "data/contests/Base_exercise.h"
#include "ui/popups/functions.h"
#include "ui/screens.h"

namespace popups {
namespace {

class OpenFuncLvUpCell : public Component {
 public:
  Ref<SceneObject> titleObj;
  Ref<Image> img;
  Ref<Text> txt_name, txt_info, txt_info2;

  void setData(const Ref<Base_openFunc>& row, bool isShowTitle) {
    show(titleObj, isShowTitle);
    setPicture(img, pictureOf(*row));
    setText(txt_name, row->name2);
    setText(txt_info, row->info);
    setText(txt_info2, conditionOf(*row));
  }

 private:
  static std::string pictureOf(const Base_openFunc& row) {
    // A card that jumps to the same view lends its picture ahead of the function's own. Cards with
    // an empty jump are passed over, or a row with an empty viewName would match the first of
    // them.
    const auto trial =
        Base_exercise::table.first([&](const Base_exercise& card) { return !card.jump.empty() && card.jump == row.viewName; });
    return trial ? "icon/enterfunc/" + trial->URL() : pictureOfFunction(row);
  }
  static std::string conditionOf(const Base_openFunc& row) {
    // The test of mid comes before that of type 4, so a row with openType 4, mid 0 and lv 12 shows
    // level 12 and no stage. A lv below 1 leaves the line empty.
    if (row.openType == 1 || row.mid == 0) return row.lv < 1 ? "" : say("Open/atLevel", row.lv);
    if (row.openType == 4) return stageOpenTip(row.mid, false);
    return missionOpening(row).empty() ? "" : say("Open/withMissionOfLevel", row.lv);
  }
};
DESCRIBE("zelq.ui.openfunc.OpenFuncLvUpCell", OpenFuncLvUpCell, void, titleObj, img, txt_name, txt_info, txt_info2, setData);

}  // namespace
}  // namespace popups
