// An older map of a chapter: its stages stand on the points of a drawn path, which is lit as far as the player has come.
#pragma once
#include "engine/interface/arrangements.h"
#include "features/stages/map/CopyPassPointCell.h"

namespace story {

class CopyChapterMap : public Component {
 public:
  Ref<MapBox> lineOpen;
  std::vector<Ref<CopyPassPointCell>> listCell;  // one on each point
  Callback<const Ref<CopySelectChapterVO>&> onClickPass;

  void setData(int copyType, int chapter);
  void updateUI();

 private:
  int copyType = 1, chapter = 1;
};

}  // namespace story
