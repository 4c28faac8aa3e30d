// Shows adverts in turn in its object's Carousel, each for its own time.
#pragma once
#include "engine/scene/scene.h"

namespace town {

struct PictureCellVO {
  std::string picture;
  int runTime = 3;  // seconds; 0: it stays until it is swiped away
  Callback<> clickCB = {};
  std::string caption = {};
};

class PictureRun : public Component {
 public:
  void setData(std::vector<PictureCellVO> pictures);
  size_t size() const { return dataList.size(); }

 private:
  void setTipActiv(int index);
  std::vector<PictureCellVO> dataList;
};

}  // namespace town
