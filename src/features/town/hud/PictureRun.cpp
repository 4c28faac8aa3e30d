/*
 * Builds a page for each advert in the object's Carousel and sets how long the chosen page stays.
 * setTipActiv finds the advert by page index, so the pages must keep the order of dataList.
 */
#include "features/town/hud/PictureRun.h"

#include "engine/interface/arrangements.h"
#include "engine/interface/blocks.h"

DESCRIBE("zelq.ui.picrun.PictureRun", town::PictureRun, void);

namespace town {

constexpr Hang underArrows = hangFull(-56, 0, -56, -24);  // a picture fills the whole carousel

static void putCaption(const Box& page, const std::string& caption) {
  const Ref<Ground> shade = hang(put<Ground>(page, "shade"), underArrows);
  shade->tint = Colour(0x0B1116, 0);
  shade->tint2 = Colour(0x0B1116, .95f);
  const Ref<Text> words = hang(put<Text>(page, "caption"), hangWide(1, -48, -6, -48));
  words->text = caption;
  words->look = theme::title(24, 28);
  words->lines = 3;
  words->align = .5f;
}

void PictureRun::setData(std::vector<PictureCellVO> pictures) {
  dataList = std::move(pictures);
  const Ref<Carousel> pages = object().getOrAdd<Carousel>();
  // Walks over a copy of the child list, since destroying a child may change the original during
  // the loop.
  for (SceneObject* old : std::vector(object().children())) destroy(Ref<SceneObject>(old));
  for (const PictureCellVO& advert : dataList) {
    const Ref<Button> page = put<Button>(*pages, "page");
    page->bare = true;
    page->wish.across = -1;
    page->onClick.add(advert.clickCB);
    const Ref<Image> poster = hang(put<Image>(*page, "picture"), underArrows);
    poster->picture = advert.picture;
    poster->shownPart = .8f;
    poster->head = .24f;
    // Pages without a caption get no shade either.
    if (!advert.caption.empty()) putCaption(*page, advert.caption);
  }
  pages->onChosen.addOnce(this, &PictureRun::setTipActiv);
  pages->chosen = 0;
  setTipActiv(0);
}

void PictureRun::setTipActiv(int index) {
  // With fewer than two pages there is nothing to turn to. The size check also keeps index 0 from
  // being read in an empty list. Negative times count as 0.
  object().get<Carousel>()->every = dataList.size() < 2 ? 0 : float(std::max(0, dataList[size_t(index)].runTime));
}

}  // namespace town
