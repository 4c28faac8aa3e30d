/*
 * Runs the settings page for music, sounds, language, sharpness and account. OnBeforeEnter() fills
 * the widgets and listens to them; a change is written to GameSetting first, and show() then reads
 * everything back from there. GameSetting is thus the only place where the values are kept.
 */
#include "shell/Options.h"

#include "engine/io/localisation.h"
#include "framework/GameSetting.h"
#include "platform/KestruneSDK.h"
#include "platform/events.h"
#include "ui/tips/TipPort.h"
#include "ui/views/shell.h"

DESCRIBE("Options", Options, ViewController, music, musicVolume, sounds, soundVolume, btnLogout, OnBeforeEnter, OnLogout, OnClickLanguage,
         OnClickSharpness, OnClickAccount);

// What is off keeps its volume until it is on again.
void Options::show() {
  // Holds references to the page's widgets, so it must not outlive show().
  struct Sound {
    const Ref<Toggle>& on;
    const Ref<Slider>& bar;
    bool isOn;
    float volume;
  };
  for (const auto& [on, bar, isOn, volume] : {Sound{music, musicVolume, GameSetting::MusicSwitch_BGM() > 0, GameSetting::MusicVolume()},
                                              {sounds, soundVolume, GameSetting::MusicSwitch_Eff() > 0, GameSetting::SoundVolume()}}) {
    on->set(isOn);
    setGrey(bar, !isOn), setInteractable(bar, isOn);
    if (isOn) bar->set(volume);
  }
}

void Options::OnBeforeEnter() {
  show();
  ::show(btnLogout, SDKConnector::CanLogout());
  // The commas fix the order: the switch is stored, then InitAudio() runs, then show() greys or
  // frees the slider by the stored value.
  music->onChanged.addOnce(this, [this](bool on) { GameSetting::MusicSwitch_BGM(on), GameSetting::InitAudio(), show(); });
  sounds->onChanged.addOnce(this, [this](bool on) { GameSetting::MusicSwitch_Eff(on), GameSetting::InitAudio(), show(); });
  musicVolume->onChanged.addOnce(this, [this](float to) { GameSetting::SetMusicVolume(to, true), show(); });
  soundVolume->onChanged.addOnce(this, [this](float to) { GameSetting::SetSoundVolume(to, true), show(); });
}

// isAdd asks for the dialog in addition to this page; Account below doesn't ask for that.
void Options::OnClickLanguage() { OpenUI("TipLanguage", {.isAdd = true}); }
void Options::OnClickSharpness() { OpenUI("TipSharpness", {.isAdd = true}); }
void Options::OnClickAccount() { OpenUI("Account"); }

// Nothing happens until the player agrees; adjust() follows logout() in the same answer.
void Options::OnLogout() {
  tip()->ViewAnswer(term("Town/leave"), {this, [] {
                                           const Ref<KestruneSDK> kit = KestruneSDK::Instance();
                                           kit->logout(true);
                                           kit->adjust(AdjustLogout());
                                         }});
}
