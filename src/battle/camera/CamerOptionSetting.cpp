#include "battle/camera/CamerOptionSetting.h"

#include "engine/interface/blocks.h"
#include "engine/interface/screen.h"
#include "engine/io/localisation.h"
#include "ui/views/HearsBack.h"

DESCRIBE("M.Battle.UI.CamerOptionSetting", CamerOptionSetting, void, OnClick);

void CamerOptionSetting::toggleOn(const Ref<SceneObject>& over) {
  const Ref<CamerOptionSetting> there = over->getBelow<CamerOptionSetting>();
  (there ? there : create("CameraOptions", over)->add<CamerOptionSetting>())->OnClick();
}

void CamerOptionSetting::onCreate() {
  hang(object().getOrAdd<Box>(), hangFull());
  const Ref<Flow> rows = hang(putColumn(*this, "panel", 6), hangAt(1, 0, -screen.side, 96), 480);
  rows->ground = "panel";
  rows->pad(20, 14, 20, 14);
  infos = {putSetting(*rows, term("Camera/model"), GameSetting::ModelAngle),
           putSetting(*rows, term("Camera/target"), GameSetting::CameraTargetOffY),
           putSetting(*rows, term("Camera/lift"), GameSetting::CameraOffY),
           putSetting(*rows, term("Camera/distance"), GameSetting::CameraRadius),
           putSetting(*rows, term("Camera/pitch"), GameSetting::CameraAngle),
           putSetting(*rows, term("Camera/view"), GameSetting::CameraView)};
  const Ref<Button> done = putButton(*rows, "done", term("Camera/done"), "gold", true);
  done->wish.across = .5f;
  done->onClick.add(this, &CamerOptionSetting::OnClick);
  panel = &rows->object();
  hearBack(*panel, {this, &CamerOptionSetting::OnClick});
  show(panel, false);
}

static Ref<Button> putStepButton(const Flow& row, const std::string& sign) {
  const Ref<Button> button = putButton(row, sign, sign, "plain", true);
  button->wish.minW = button->wish.w = 64;
  return button;
}

CamerOptionSetting::Info CamerOptionSetting::putSetting(const Flow& in, const std::string& name, const Stored<float>& setting) {
  const Ref<Flow> row = putRow(in, "Content", 8);
  Info info;
  info.nameTxt = putText(*row, "Name", theme::text(24, 32, theme::ash), 1, 0, name);
  info.nameTxt->wish.grow = 1;
  info.ReduceButton = putStepButton(*row, "-");
  info.numTxt = put<InputField>(*row, "Num");
  info.numTxt->wish.w = 104;
  info.numTxt->text = decimals(setting(), 1, 1);
  info.AddBtn = putStepButton(*row, "+");

  const auto step = [setting, field = info.numTxt](float by) {
    setting(setting() + by);
    field->text = decimals(setting(), 1, 1);
  };
  info.AddBtn->onClick.add(this, [step] { step(.1f); });
  info.ReduceButton->onClick.add(this, [step] { step(-.1f); });
  info.numTxt->onChange.add(this, [setting](std::string typed) {
    if (float value = 0; read(Json(typed), value) && std::isfinite(value)) setting(value);
  });
  return info;
}
