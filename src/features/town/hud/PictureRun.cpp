#include "features/town/hud/PictureRun.h"

#include "engine/interface/arrangements.h"
#include "engine/interface/blocks.h"

DESCRIBE("zelq.ui.picrun.PictureRun", town::PictureRun, void);

namespace town {

void PictureRun::setData(std::vector<PictureCellVO> pictures) {
  dataList = std::move(pictures);
  const Ref<Carousel> pages = object().getOrAdd<Carousel>();
  for (SceneObject* old : std::vector(object().children())) destroy(Ref<SceneObject>(old));
  for (const PictureCellVO& advert : dataList) {
    const Ref<Button> page = put<Button>(*pages, "page");
    page->bare = true;
    page->onClick.add(advert.clickCB);
    hang(put<Image>(*page, "picture"), hangFull())->picture = advert.picture;
  }
  pages->onChosen.addOnce(this, &PictureRun::setTipActiv);
  pages->chosen = 0;
  setTipActiv(0);
}

void PictureRun::setTipActiv(int index) {
  object().get<Carousel>()->every = dataList.size() < 2 ? 0 : float(std::max(0, dataList[size_t(index)].runTime));
}

}  // namespace town
