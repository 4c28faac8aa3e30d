// The map of a chapter: a painting with its stages along a way.
#pragma once
#include "engine/interface/arrangements.h"
#include "features/stages/map/CopyBox.h"
#include "features/stages/map/CopyPassPointCell.h"

struct BiographyVo;

namespace story {

// What a stage's "map" names.
struct Base_copy_map : Object {
  std::string name, picture;
  std::vector<std::string> places;  // of each stage, "30|60|camp": from the upper left in percent, and what stands there
  static Ref<Base_copy_map> named(const std::string& name);  // else the plain one
};

class CopyChapterNomalMap : public Component {
 public:
  Ref<MapBox> land;
  Ref<CopyPassPointCell> cellRes;
  Ref<CopyBox> boxes;
  Callback<const Ref<CopySelectChapterVO>&> onClickPass;
  std::vector<Ref<CopySelectChapterVO>> listVO;

  // Nothing is chosen after these.
  void setCopyData(int copyType, int chapter);
  void SetData(const BiographyVo& part);

  void updateSelect(const CopySelectChapterVO& stage);
  void UpdateUI_Cell();                          // as the player's records stand now
  Ref<CopySelectChapterVO> nextToFight() const;  // null in a chapter that lies behind him

 private:
  void drawPoint(CopyPassPointCell& point, const Ref<CopySelectChapterVO>& stage, size_t index);
  Ref<Base_copy_map> map;
  int curCopyId = -1;
};

}  // namespace story
