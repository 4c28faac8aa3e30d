// A popup for one gem, with a button for each thing that can be done with it.
#include "features/gems/gems.h"

namespace gems {
namespace {

// Shows one gem and turns each entry of the data's dic into a button. Pressing such a button
// closes the popup and then runs the entry's action. The OnClick methods work the other way round:
// they send a Gem request, and the popup closes from its reply.
class TipEquipStoneConfirmController : public UIViewController<TipEquipStoneConfirmVo> {
 public:
  Ref<CommonCell> cell;
  Ref<Text> txtName, txtNum, txtProperty;
  Ref<SceneObject> tf;  // holds the buttons

  void UpdateUI() override {
    const TipEquipStoneConfirmVo& vo = *Data();
    const Ref<Base_gem> gem = vo.gemUser ? vo.gemUser->BaseGem() : vo.gemBase;
    const Ref<CommonCellData> shown = showSubject(cell, Any(gem));
    showName(txtName, shown->name, shown->quality);
    setText(txtNum, say("Item/ownedCount", pouch()->GetGemInBag(gem->id)));
    setText(txtProperty, gem->info);
    // The exchange empties listButton before the old buttons are destroyed, so the test for an
    // empty list in the loop below finds the first new button.
    for (const Ref<Button>& old : std::exchange(listButton, {})) destroy(&old->object());
    for (const auto& action : vo.dic) {
      // With two actions the first button is gold and the second plain; a lone action gets a plain
      // one.
      const bool isMain = listButton.empty() && vo.dic.size() > 1;
      listButton.push_back(putButton(*tf->box, action.first, action.first, isMain ? "gold" : "plain"));
      listButton.back()->onClick.add(this, [this, label = action.first] { ActionByName(label); });
    }
  }

  void OnAfterHide() override { weakNext("CloseStoneTip"); }

  void ActionByName(const std::string& label) {
    // This reference keeps the data, and with it the actions, while the popup closes. If several
    // entries share the label, each of them runs.
    const Ref<TipEquipStoneConfirmVo> vo = Data();
    onClickClose();
    for (const auto& [name, action] : vo->dic)
      if (name == label) action();
  }
  void onClickClose() { CloseUI("TipEquipStoneConfirm", true); }

  void OnClickUpgrade() { api("Gem.Lvup", hole(), done()); }
  void OnClickMosaic() { api("Gem.Mosaic", hole(), done()); }
  void OnClickCompose() {
    if (Data()->type == 1) api("Gem.Composite", {{"gid", gid()}, {"type", 0}}, done());
  }
  void OnClickTakeOff() {
    api("Gem.TakeOff", {{"type", 0}, {"id", Data()->equip->id}, {"index", EquipPort::FindIndex(*Data()->equip, gid())}}, done());
  }

 private:
  // Needs gemUser, so the requests built on it can't be sent from a popup that was filled with
  // gemBase alone.
  int gid() const { return Data()->gemUser->gid; }
  Json hole() const { return {{"equipid", Data()->equip->id}, {"gid", gid()}, {"index", Data()->gemPosition}}; }
  // Informs the opener first, while the popup still has its data, and closes the popup afterwards.
  Reply done() {
    return {this, [this] {
              Data()->OnComfirmSuccess();
              onClickClose();
            }};
  }

  std::vector<Ref<Button>> listButton;
};

}  // namespace

DESCRIBE("zelq.ui.equip.TipEquipStoneConfirmVo", TipEquipStoneConfirmVo, void, type, gemUser, gemBase, equip, gemPosition, title, content);
DESCRIBE("zelq.ui.equip.TipEquipStoneConfirmController", TipEquipStoneConfirmController, ViewController, cell, txtName, txtNum, txtProperty,
         tf, OnClickUpgrade, OnClickMosaic, OnClickCompose, OnClickTakeOff);

}  // namespace gems
