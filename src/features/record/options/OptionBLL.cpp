#include "features/record/options/OptionBLL.h"

#include "battle/session/GameInfo.h"
#include "data/player/UserPort.h"
#include "data/stages/Port_copy.h"
#include "engine/core/answer.h"
#include "engine/core/log.h"
#include "engine/scene/scenes.h"
#include "engine/sound/sound.h"
#include "features/town/popups/chips.h"
#include "framework/GameSetting.h"
#include "framework/GlobalData.h"
#include "framework/PortLine.h"
#include "platform/KestruneSDK.h"
#include "platform/OrvelUtil.h"
#include "services/GameVO.h"
#include "services/Language.h"
#include "shell/MainController.h"
#include "ui/tips/TipPort.h"

DESCRIBE("OptionBLL", OptionBLL, void, InitSetting, Load, ShowTipBind, SoundVolBG, SoundVolEff, isHDR, ScreenQuality, IsFreeDir_UI);
PORT(OptionBLL, {67, "user_options", "Load"});

OptionBLL::OptionBLL() { scenes.onLoaded.add(this, &OptionBLL::comeToScene); }

// Music that was muted in the last scene stops, or it would be heard until the new scene's music begins.
void OptionBLL::comeToScene() {
  const bool wasMuted = sounds && sounds->playlists.muted;
  currentPlace(GameInfo::isLoadFight() ? Place::Fight : Place::Town);
  if (wasMuted && !sounds->playlists.muted) sounds->stopMusic();
}

float OptionBLL::SoundVolBG() const { return GameSetting::MusicVolume(); }
float OptionBLL::SoundVolEff() const { return GameSetting::SoundVolume(); }
bool OptionBLL::isHDR() const { return GameSetting::IsHDR(); }
int OptionBLL::ScreenQuality() const { return GameSetting::ScreenQuality(); }
bool OptionBLL::IsFreeDir_UI() const { return GameSetting::IsFreeDir_UI(); }

int OptionBLL::qualityFor(int64_t totalMemory) {
  const float megabytes = float(totalMemory) / 1024;
  return megabytes <= 4096 ? 3 : megabytes <= 6144 ? 2 : megabytes <= 8192 ? 1 : 0;
}

static const Answer answersQuality{town::firstQuality, OptionBLL::qualityFor};

void OptionBLL::InitSetting() {
  const std::string chosen = std::string(productName) + "FirstOptionBLL";
  if (devicePrefs().get(chosen, 0)) {
    GameSetting::SetScreenQuality(GameSetting::ScreenQuality());
  } else {
    const Ref<DeviceInfo> device = DeviceInfo::deviceInfo();
    logInfo(format("OptionBLL->>level-->{0}; CpuModel-->{1}; CpuFrequence-->{2}; TotalMemory-->{3};", -1, device->CpuModel,
                   device->CpuFrequence, device->TotalMemory));
    GameSetting::SetScreenQuality(qualityFor(device->TotalMemory));
    devicePrefs().set(chosen, 1);
  }
  GameSetting::InitAudio();
  screenState.fog = false;
  screenState.antiAliasing = 0;
}

// Music and sounds are on until the player switches them off.
void OptionBLL::Load(const Json& json) {
  if (user) return void(fill(*user, json));
  user = make<User_options>();
  fill(*user, json);
  Json saved;
  if (user->setting.starts_with('{')) guarded("user_options", [&] { saved = Json::parse(user->setting); });
  user->isPlayTownsMusic(as<bool>(saved["town"], true));
  user->isPlayFightMusic(as<bool>(saved["fight"], true));
  user->isPlayUiMusic(as<bool>(saved["ui"], true));
  user->isStopAllMusic(as<bool>(saved["stopAll"]));
  remember();
}

// Keeps the switches on this device for the next start, which needs them before the login.
void OptionBLL::remember() const {
  GameSetting::IsMusicHeard(user->isPlayTownsMusic() && !user->isStopAllMusic());
  GameSetting::IsSoundHeard(user->isPlayUiMusic() && !user->isStopAllMusic());
}

void OptionBLL::Save(Reply cb) {
  if (!user) return;
  remember();
  api("Options.Save",
      {{"town", int(user->isPlayTownsMusic())},
       {"fight", int(user->isPlayFightMusic())},
       {"ui", int(user->isPlayUiMusic())},
       {"stopAll", int(user->isStopAllMusic())}},
      cb);
}

void OptionBLL::SetPlaceSoundStatus(Place of) const {
  if (!user || !sounds) return;
  const auto heard = [&](bool flag) { return flag && !user->isStopAllMusic(); };
  if (of == Place::All) of = place;
  if (of == Place::Fight) return void(sounds->master.muted = sounds->playlists.muted = !heard(user->isPlayFightMusic()));
  if (of == Place::Town) SetPlaceSoundStatus(of, heard(user->isPlayTownsMusic()));
  SetPlaceSoundStatus(Place::Ui, heard(user->isPlayUiMusic()));
}
void OptionBLL::SetPlaceSoundStatus(Place of, bool val) const {
  if (!sounds) return;
  if (of == Place::All) SetPlaceSoundStatus(of);
  else if (of != Place::Ui) sounds->playlists.muted = !val;
  else if (place != Place::Fight) sounds->master.muted = !val;
}

// Asks a guest to bind the account: once, and only after some progress.
void OptionBLL::ShowTipBind() {
  constexpr int fromStage = 11;
  if (GameVO::accountBindType != AccountBindType::Api) return;
  logInfo("OptionBLL  SDKConnector.logintype: " + SDKConnector::logintype);
  const Ref<User_copy> furthest = port<Port_copy>()->getLastCopy(1, false);
  const std::string told = "tipbinding" + text(loadedPlayer()->uid);
  const bool isGuest = SDKConnector::logintype.empty() || SDKConnector::logintype == OrvelSDKLoginType::None;
  if (!furthest || prefs().get(told, 0) || furthest->baseData()->cid < fromStage || !isGuest) return;
  prefs().set(told, 1);
  tip()->ViewAnswer(say("Record/askBindGuest"), {this, [this] { ToBindGoogle(); }});
}

void OptionBLL::ToBindGoogle(Reply cb) {
  const auto loggedIn = [this, cb](const std::string& code, const std::string& openid, const std::string& sessionkey) {
    logInfo("oumei绑定回调" + code + " , " + openid);
    if (code != SDKConnector::OK || openid.empty() || sessionkey.empty()) return;
    api(this, "World.bind", {{"openid_channel", openid}}, [this, cb](const Json& reply) { bound(reply, cb); });
  };
  KestruneSDK::Instance()->setLoginCallback({this, loggedIn});
  KestruneSDK::Instance()->bindAccount();
}
void OptionBLL::bound(const Json& reply, const Reply& cb) {
  logInfo("World.bind : " + reply.dump());
  if (reply["canBind"] == 0 && !GameVO::accountBindInfos.empty()) GameVO::accountBindInfos[0].bind = true;
  cb(reply);
}

static const WithMain appliesSettings{WithMain::created, [] { optionPort()->InitSetting(); }};
static const WithMain suggestsBinding{WithMain::there, [] { optionPort()->ShowTipBind(); }};
static const Answer mutesSounds[]{
    {soundPlace, [] { return optionPort() ? optionPort()->currentPlace() : SoundPlace::Town; }},
    {setSoundStatus,
     [](SoundPlace of, bool on) {
       if (optionPort()) optionPort()->SetPlaceSoundStatus(of, on);
     }},
};
