/*
 * Connects the switches, sliders and tabs of the option pages with the settings behind them.
 * Volumes go through musicChoice and soundChoice, picture quality and joystick mode through
 * GameSetting. The other sound switches write to the User_options of optionPort() at once, but
 * Save() follows only after a short pause or when the page closes. Setting a control from code can
 * trigger its own handler, so the sound pages use flags, or set first and subscribe later, to tell
 * their own changes from the player's.
 */
#include "features/record/options/panels.h"

#include "battle/hud/InGameUIManager.h"
#include "battle/hud/panels/GameSettingUIManager.h"
#include "engine/interface/blocks.h"
#include "features/record/options/OptionBLL.h"
#include "framework/GameSetting.h"

DESCRIBE("zelq.ui.option.OptionsPanelSound", record::OptionsPanelSound, void, togBG, slideBG, togEff, slideEff, OnChangeBG, OnChangeEff,
         OnChangeTogBGM, OnChangeTogEff);
DESCRIBE("zelq.ui.option.OptionsSoundsSwitch", record::OptionsSoundsSwitch, void, Toggle_CitySount, Toggle_GameUiMusic);
DESCRIBE("zelq.ui.option.OptionsSounds", record::OptionsSounds, void, Toggle_CitySount, Toggle_FightSount, Toggle_GameUiMusic,
         Toggle_StopAll);
DESCRIBE("zelq.ui.option.OptionsPicture", record::OptionsPicture, void, togs, OnClick);
DESCRIBE("zelq.ui.option.OptionsDir", record::OptionsDir, void, isUISetting, togs, OnClick, ClickDIY);

namespace record {

// --- volumes

struct OptionsPanelSound::Channel {
  // Pointers to members let one static Channel serve every page object: draw(music) reaches the
  // slideBG and togBG of the page it is called on.
  Ref<Slider> OptionsPanelSound::*slider;
  Ref<Toggle> OptionsPanelSound::*toggle;
  const VolumeChoice& choice;
};
const OptionsPanelSound::Channel OptionsPanelSound::music{&OptionsPanelSound::slideBG, &OptionsPanelSound::togBG, musicChoice};
const OptionsPanelSound::Channel OptionsPanelSound::effects{&OptionsPanelSound::slideEff, &OptionsPanelSound::togEff, soundChoice};

void OptionsPanelSound::onEnable() {
  draw(music);
  draw(effects);
}
void OptionsPanelSound::draw(const Channel& channel) {
  // set() also reports to OnChangeBG and the like, which would write a half-drawn state back into
  // the choice. The flag makes slid() and switched() ignore such reports.
  drawing = true;
  (this->*channel.toggle)->set(channel.choice.isOn() > 0);
  (this->*channel.slider)->set(channel.choice.volume());
  drawing = false;
}
void OptionsPanelSound::slid(const Channel& channel) {
  if (drawing) return;
  channel.choice.slide((this->*channel.slider)->value);
  draw(channel);
}
void OptionsPanelSound::switched(const Channel& channel) {
  if (drawing) return;
  channel.choice.turn((this->*channel.toggle)->isOn());
  draw(channel);
}

// --- sound switches that the server keeps

static Ref<User_options> soundFlags() { return optionPort() ? optionPort()->user : nullptr; }
static void saveSoundFlags() {
  if (optionPort()) optionPort()->Save();
}

// Saves soon after the last change, as the player may quit or log out on this page.
template <class Panel> static void savesSoon(Panel& panel, std::initializer_list<Ref<Toggle>> switches) {
  // Each change cancels the pending save and starts the 0.3 seconds anew: changes at 0, 0.1 and
  // 0.2 give one save at 0.5.
  for (const Ref<Toggle>& each : switches)
    each->onChanged.add(&panel, [&panel](bool) {
      panel.cancel(&Panel::ToSave);
      panel.after(.3, &Panel::ToSave);
    });
}

void OptionsSoundsSwitch::onStart() {
  if (!soundFlags()) return;
  // The stored values go in before the handlers are added, or showing them could count as changes
  // and start a save.
  Toggle_CitySount->set(soundFlags()->isPlayTownsMusic());
  Toggle_GameUiMusic->set(soundFlags()->isPlayUiMusic());
  Toggle_CitySount->onChanged.add(this, &OptionsSoundsSwitch::OnValueChanged_City);
  Toggle_GameUiMusic->onChanged.add(this, &OptionsSoundsSwitch::OnValueChanged_Ui);
  savesSoon(*this, {Toggle_CitySount, Toggle_GameUiMusic});
}
void OptionsSoundsSwitch::OnValueChanged_City(bool on) {
  soundFlags()->isPlayTownsMusic(on);
  // Turning either switch on lifts the overall silence; turning one off sets it only if the other
  // is off too. Town music off with interface sounds on leaves isStopAllMusic as it was.
  if (on || !soundFlags()->isPlayUiMusic()) soundFlags()->isStopAllMusic(!on);
}
void OptionsSoundsSwitch::OnValueChanged_Ui(bool on) {
  soundFlags()->isPlayUiMusic(on);
  if (on || !soundFlags()->isPlayTownsMusic()) soundFlags()->isStopAllMusic(!on);
}
void OptionsSoundsSwitch::ToSave() { saveSoundFlags(); }

void OptionsSounds::onStart() {
  const Ref<User_options> flags = soundFlags();
  if (!flags) return;
  Toggle_CitySount->set(flags->isPlayTownsMusic());
  Toggle_FightSount->set(flags->isPlayFightMusic());
  Toggle_GameUiMusic->set(flags->isPlayUiMusic());
  Toggle_StopAll->set(flags->isStopAllMusic());
  Toggle_CitySount->onChanged.add(this, &OptionsSounds::OnValueChanged_City);
  Toggle_FightSount->onChanged.add(this, &OptionsSounds::OnValueChanged_Fight);
  Toggle_GameUiMusic->onChanged.add(this, &OptionsSounds::OnValueChanged_Ui);
  Toggle_StopAll->onChanged.add(this, &OptionsSounds::OnValueChanged_All);
  savesSoon(*this, {Toggle_CitySount, Toggle_FightSount, Toggle_GameUiMusic, Toggle_StopAll});
}
void OptionsSounds::OnValueChanged_City(bool on) {
  soundFlags()->isPlayTownsMusic(on);
  followWithStopAll(on);
}
void OptionsSounds::OnValueChanged_Fight(bool on) {
  soundFlags()->isPlayFightMusic(on);
  followWithStopAll(on);
}
void OptionsSounds::OnValueChanged_Ui(bool on) {
  soundFlags()->isPlayUiMusic(on);
  followWithStopAll(on);
}
void OptionsSounds::followWithStopAll(bool on) {
  if (on) {
    // Switching Toggle_StopAll off normally turns the three others on. With isSample set,
    // OnValueChanged_All only stores the flag, so turning on one switch doesn't turn on the rest.
    isSample = true;
    Toggle_StopAll->set(false);
    isSample = false;
  } else if (!isStopFlag && !Toggle_CitySount->isOn() && !Toggle_FightSount->isOn() && !Toggle_GameUiMusic->isOn()) {
    // The last of the three went off. This leads to OnValueChanged_All(true), which sets
    // isStopFlag, so the branch isn't taken again.
    Toggle_StopAll->set(true);
  }
}
void OptionsSounds::OnValueChanged_All(bool on) {
  soundFlags()->isStopAllMusic(on);
  if (isSample) return;
  // Must be set before the loop: each switch turned off there calls followWithStopAll(false),
  // which could otherwise set Toggle_StopAll again.
  isStopFlag = true;
  for (const Ref<Toggle>& each : {Toggle_CitySount, Toggle_FightSount, Toggle_GameUiMusic}) each->set(!on);
}
void OptionsSounds::ToSave() { saveSoundFlags(); }

// --- picture and stick

void OptionsPicture::onEnable() { togs->chosen = GameSetting::ScreenQuality(); }
void OptionsPicture::OnClick(int index) {
  if (index >= 0 && index <= 3) GameSetting::SetScreenQuality(index);
}

// Town and battle have separate settings. Called without an argument, the setting gives its value;
// with one, it stores it.
static const Stored<bool>& freeStick(bool inTown) { return inTown ? GameSetting::IsFreeDir_UI : GameSetting::IsFreeDir_Fight; }
void OptionsDir::onEnable() { togs->chosen = freeStick(isUISetting)() ? 0 : 1; }
void OptionsDir::OnClick(int index) {
  freeStick(isUISetting)(index == 0);
  if (!isUISetting && InGameUIManager::present()) InGameUIManager::present()->SetJoystickDir(index == 0);
}
void OptionsDir::ClickDIY() {
  if (isUISetting) return;
  // The settings window is hidden before the battle screen is called. Either may be absent, so
  // each is checked by itself.
  if (GameSettingUIManager::IsValid()) GameSettingUIManager::I()->SetSettingVisable(false);
  if (InGameUIManager::present()) InGameUIManager::present()->CareteDirBtnsPos();
}

}  // namespace record
