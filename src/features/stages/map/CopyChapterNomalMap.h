// The map of a chapter: a painting with its stages along a path.
#pragma once
#include "engine/interface/arrangements.h"
#include "features/stages/map/CopyBox.h"
#include "features/stages/map/CopyPassPointCell.h"

struct BiographyVo;

namespace story {

// A map. The column "map" of a stage names it.
struct Base_copy_map : Object {
  std::string name, picture;
  std::vector<std::string> places;  // for each stage "30|60|camp": its place in percent, from the upper left, and its picture
  static Ref<Base_copy_map> named(const std::string& name);  // the plain map if there is none of this name
};

class CopyChapterNomalMap : public Component {
 public:
  Ref<MapBox> land;
  Ref<CopyPassPointCell> cellRes;
  Ref<CopyBox> boxes;
  Callback<const Ref<CopySelectChapterVO>&> onClickPass;
  std::vector<Ref<CopySelectChapterVO>> listVO;

  // Both of these also unselect the chosen stage.
  void setCopyData(int copyType, int chapter);
  void SetData(const BiographyVo& part);

  void updateSelect(const CopySelectChapterVO& stage);
  void UpdateUI_Cell();                          // draws the stages with the player's current records
  Ref<CopySelectChapterVO> nextToFight() const;  // null: the furthest stage is in another chapter

 private:
  void drawPoint(CopyPassPointCell& point, const Ref<CopySelectChapterVO>& stage, size_t index);
  Ref<Base_copy_map> map;
  int curCopyId = -1;
};

}  // namespace story
