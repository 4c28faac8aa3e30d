// The bonuses that all heroes get from collected clothes and mounts: a line for each, and the sum.
#include "features/dress/wardrobe.h"
#include "features/mounts/ports/RidePort.h"

namespace dress {
namespace {

// `row` is a Base_dress or a Base_ride, so that clothes and mounts can share one list. `owned`
// affects how the row looks; the sum is made apart from it, in `total`.
struct CollectionAttributeCellVo : Object {
  CollectionAttributeCellVo(Ref<Object> row, const std::string& attribute, bool owned)
      : row(std::move(row)), bonus(attribute), owned(owned) {}
  Ref<Object> row;
  Stats bonus;
  bool owned;
};

class CollectionAttributeCell : public UIDataController<CollectionAttributeCellVo> {
 public:
  Ref<CommonCell> cell;
  Ref<Text> txt_name, txt_property;
  Ref<SceneObject> obj_select;

  void UpdateUI() override {
    showThing(cell, Any(Data()->row), !Data()->owned);
    cell->onPointerClick = {this, [this] { object().get<Row>()->onClick(); }};
    // The name is read from the cell, which showThing has just filled, because the type of `row`
    // isn't known here.
    setText(txt_name, cell->Data()->name);
    const std::string lines = join(Data()->bonus.ToStringArray(" +", false), "\n");
    setText(txt_property, format("<color=#{0}>{1}</color>", Data()->owned ? "E7CA96" : "7E7E7E", lines));
  }
};
DESCRIBE("zelq.ui.collectionattribute.CollectionAttributeCell", CollectionAttributeCell, void, cell, txt_name, txt_property, obj_select);

class CollectionAttribute : public GridDataListController<CollectionAttributeCell> {
 public:
  Ref<TabController> tabs;
  Ref<Text> txt_right_tip, txt_left_tip, txt_no, txt_property;
  Ref<Slider> img_slider;

  // The page is opened with a number: 0 for clothes, another value for mounts.
  void OnBeforeShow() override {
    const int index = as<int>(GetPinelineData().json) == 0 ? 0 : 1;
    tabs->OnSwitchTab(index);
    OnClickBtn(index);
  }

  // The list and the sum are emptied first, since listClothes and listMounts append to the one and
  // add to the other.
  void OnClickBtn(int index) {
    dataList.clear();
    total = {};
    const size_t owned = index == 0 ? listClothes() : listMounts();
    // An empty list gives 0 instead of a division by zero. With 3 of 12 owned the slider stands at
    // 0.25 and reads "3/12".
    setPart(img_slider, dataList.empty() ? 0 : float(owned) / float(dataList.size()), format("{0}/{1}", owned, dataList.size()));
    setText(txt_left_tip, say("Dress/forAllHeroes"));
    setText(txt_right_tip, say(index == 0 ? "Dress/clothesCollected" : "Dress/mountsCollected"));
    ReloadToTop();
    // An index one past the last row leaves no row chosen, and null then makes OnChosen show the
    // sum.
    choose(int(dataList.size()));
    OnChosen(nullptr);
  }

  void OnChosen(const Ref<CollectionAttributeCellVo>& row) override {
    const std::vector<std::string> lines = (row ? row->bonus : total).ToStringArray(" +", false);
    setText(txt_property, join(lines, "\n"));
    show(txt_no, lines.empty());
  }

 private:
  // Both return how many of the listed rows the player owns.
  size_t listClothes() {
    // Both loops take clothes with expirydays -1 that fit the leader. If their conditions
    // differed, the slider's count would no longer match the listed rows.
    size_t owned = 0;
    for (const Ref<Base_dress> row : DressPort::ListBaseDress.where(fitsLeader))
      if (row->expirydays == -1) dataList.push_back(make<CollectionAttributeCellVo>(row, row->collectProperty, ownsForGood(*row)));
    for (const Ref<User_dress> own : dresses()->GetUserDresses()) {
      const Ref<Base_dress> row = own->BaseDress();
      if (!own->isgain || row->expirydays != -1 || !fitsLeader(*row)) continue;  // clothes for leaders of the other sex don't count
      total = total + own->PropertyCollect();
      ++owned;
    }
    return owned;
  }
  // Unlike clothes, mounts aren't tested against the leader: whatever ListBase returns is listed.
  size_t listMounts() {
    for (const Ref<Base_ride> row : mounts::RidePort::ListBase())
      dataList.push_back(make<CollectionAttributeCellVo>(row, row->collectProperty, mounts::rides()->IsContainRideId(row->id)));
    for (const Ref<User_ride> own : mounts::rides()->GetUserRides(true)) total = total + own->PropertyCollect();
    return mounts::rides()->GetUserRides(false).size();
  }

  // Holds the sum for the open tab; OnClickBtn makes it anew.
  Stats total;
};
DESCRIBE("zelq.ui.collectionattribute.CollectionAttribute", CollectionAttribute, GridDataListController<CollectionAttributeCell>, tabs,
         txt_right_tip, txt_left_tip, txt_no, txt_property, img_slider, OnClickBtn);

}  // namespace
}  // namespace dress
