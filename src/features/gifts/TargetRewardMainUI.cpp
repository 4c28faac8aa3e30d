// The points of the pass, on the main screen.
#include "features/gifts/ports.h"
#include "features/town/hud/pieces.h"
#include "ui/screens.h"

namespace gifts {
namespace {

// Mirrors TargetRewardPort and sends no requests. It redraws when the port reports new data.
class TargetRewardMainUI : public Component {
 public:
  Ref<SceneObject> cont;
  Ref<Text> txtName, txtExp;
  Ref<Slider> m_slider;

  void onStart() override {
    port<TargetRewardPort>()->onTargetReward.add(this, &TargetRewardMainUI::setInfo);
    // The port may have loaded its data before this part existed, so the first drawing doesn't
    // wait for the event.
    setInfo();
  }
  void OnClickOpen() { OpenUI("TargetReward"); }

 private:
  void setInfo() {
    const TargetRewardPort& pass = *port<TargetRewardPort>();
    // The name is empty until the port has been given one, and so long the whole block stays
    // hidden.
    show(cont, !pass.name.empty());
    setText(txtName, pass.name);
    setText(txtExp, format("{0}/{1}", shortNumber(pass.cur), shortNumber(pass.total)));
    setPart(m_slider, pass.total < 1 ? 0 : float(pass.cur) / float(pass.total), "");
  }
};

const WithMain passPoints{WithMain::running, [] { town::putOnHud<TargetRewardMainUI>("Pass"); }};

}  // namespace

DESCRIBE("zelq.ui.targetreward.TargetRewardMainUI", TargetRewardMainUI, void, cont, txtName, txtExp, m_slider, OnClickOpen);

}  // namespace gifts
