/*
 * Builds and runs the slider panel for the camera options. open() finds or creates the component,
 * stores the caller's callback and shows the panel, which onCreate leaves hidden. Sliders write to
 * their options as they move; OnClick, from the button or the back key, hides the panel and
 * reports to the caller.
 */
#include "battle/camera/CamerOptionSetting.h"

#include "engine/interface/blocks.h"
#include "engine/interface/screen.h"
#include "services/Language.h"
#include "stage/camera/options.h"
#include "ui/views/HearsBack.h"

DESCRIBE("M.Battle.UI.CamerOptionSetting", CamerOptionSetting, void, OnClick, SetDefaults);

void CamerOptionSetting::open(const Ref<SceneObject>& over, Callback<> done) {
  // An existing panel is reused, so opening again only replaces the callback and doesn't add a
  // second set of sliders.
  const Ref<CamerOptionSetting> there = over->getBelow<CamerOptionSetting>();
  const Ref<CamerOptionSetting> sliders = there ? there : create("CameraOptions", over)->add<CamerOptionSetting>();
  sliders->done = std::move(done);
  show(sliders->panel, true);
}

void CamerOptionSetting::OnClick() {
  show(panel, false);
  // The callback is taken out before it is called, so it may open the panel again without its new
  // callback being lost.
  std::exchange(done, {})();
}

void CamerOptionSetting::onCreate() {
  hang(object().getOrAdd<Box>(), hangFull());
  const Ref<Flow> rows = hang(putColumn(*this, "panel", 8), hangAt(1, 0, -screen.side, 100), 316);
  rows->ground = "panel";
  rows->pad(20, 12, 20, 14);
  putSetting(*rows, "view", say("Camera/view"), cameraOptions::view);
  putSetting(*rows, "lift", say("Camera/lift"), cameraOptions::lift);
  putSetting(*rows, "pitch", say("Camera/pitch"), cameraOptions::pitch);
  const Ref<Flow> buttons = putRow(*rows, "buttons", 12);
  buttons->along = .5f;
  putButton(*buttons, "defaults", say("Camera/defaults"), "plain", true)->onClick.add(this, &CamerOptionSetting::SetDefaults);
  putButton(*buttons, "done", say("Camera/done"), "gold", true)->onClick.add(this, &CamerOptionSetting::OnClick);
  panel = &rows->object();
  onBackKey(*panel, {this, &CamerOptionSetting::OnClick});
  show(panel, false);
}

void CamerOptionSetting::putSetting(const Flow& in, const std::string& name, std::string caption, const CameraOption& option) {
  putText(in, name + "Caption", theme::text(24, 28, theme::ash), 1, 0, std::move(caption));
  const Ref<Slider> slider = put<Slider>(in, name);
  slider->control = true;
  slider->least = option.least;
  slider->most = option.most;
  // The value is set before the handler is added, so building the panel doesn't write the option
  // back.
  slider->set(option());
  // The handlers keep a reference to the option, not a copy, so the option must outlive the panel.
  slider->onChanged.add(this, [&option](float value) { option.setting(value); });
  onDefaults.add(this, [slider, &option] { slider->set(option.setting.byDefault()); });
}

void CamerOptionSetting::SetDefaults() { onDefaults(); }
