// The user agreement and the privacy policy. Each account accepts them for itself.
#include "engine/draw/display.h"
#include "engine/io/device.h"
#include "engine/io/prefs.h"
#include "framework/GlobalData.h"
#include "login/Cover.h"
#include "login/SDK.h"
#include "platform/KestruneSDK.h"
#include "services/GameVO.h"

// One prefs entry holds the answers of all accounts as a JSON object, for example {"uid_17": "1",
// "uid_23": "0"}.
constexpr const char* protocol = "protocol";
// Follows the openid at the moment of the call, so after another login the box has to be read
// anew.
static std::string ofPlayer() { return "uid_" + UserVO::openid; }

// Whatever isn't a JSON object counts as an empty one, so the callers can use has and set at once.
static Json accepted() {
  Json all;
  guarded(protocol, [&] { all = Json::parse(prefs().get(protocol, "{}")); });
  return all.isObject() ? all : Json::members({});
}

bool Cover::GetToggleData() {
  const Json all = accepted();
  if (all.has(ofPlayer())) return as<int>(all[ofPlayer()]) != 0;
  // The first question about a player stores a "0" as the answer, so this getter also writes.
  SaveToggoleData(false);
  return false;
}

void Cover::SaveToggoleData(bool isSelect) {
  // Starts from the stored answers and changes a single entry, so those of other accounts survive.
  Json all = accepted();
  all.set(ofPlayer(), isSelect ? "1" : "0");
  prefs().set(protocol, all.dump());
}

void Cover::ResetToggle() {
  // Drops the answers of all accounts, not only that of the current one.
  prefs().set(protocol, "{}");
  toggle_confirm->on = false;
}
void Cover::UpdateUIToggleConfirm() { toggle_confirm->on = GetToggleData(); }
void Cover::OnClickToggleConfirm() { SaveToggoleData(toggle_confirm->isOn()); }
void Cover::OnClickAgree() { toggle_confirm->set(true); }

// A tap on the text ticks the box, unless it hits a link.
void Cover::wordsTick(const Ref<Toggle>& box) {
  const Ref<Text> words = box->parentBox()->object().getBelow<Text>();
  words->object().getOrAdd<TouchEvents>()->onClick.add(box.get(), [words = words.get(), box = box.get()](const Touch& touch) {
    if (!display->texts.linkAt(words->laid(), words->at, words->align, .5f, touch.at)) box->touched(touch);
  });
}

void Cover::OnClickShowUserOrPriv(const std::string& link) {
  if (link == "private") OnClickOpenProPri();
  if (link == "user") OnClickOpenProUser();
}
void Cover::OnClickOpenProUser() { device().open(GlobalData::I()->serverCallBackVo.urlAm1); }
void Cover::OnClickOpenProPri() {
  device().open(GlobalData::I()->serverCallBackVo.urlAm2);
  KestruneSDK::Instance()->showPrivatePolicy();
}
void Cover::OnClickOpenDeclare() { SDK::OpenDeclare(); }
