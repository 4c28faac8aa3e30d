/*
 * Follows touches and tells them as events. The dropdown tells when its list appears and, by
 * looking each update, when it is gone. The button goes from press through holding to release,
 * click or leaving; isDown carries an accepted press through these steps, so that a refused one
 * brings no Up, click or LongDown.
 */
#include "spare/ui/controls.h"

#include "engine/scene/loop.h"
#include "engine/sound/sound.h"
#include "ui/views/shell.h"

DESCRIBE("ScrollLock", ScrollLock, Scroll, horizontal);
DESCRIBE("RichTextDropDownOverride", RichTextDropDownOverride, Dropdown, evtClick);
DESCRIBE_ENUM("BtnEscSoundType", BtnDownUpEsc::BtnEscSoundType, SoundDown, SoundUp, SoundClick, SoundEsc);
DESCRIBE("BtnDownUpEsc", BtnDownUpEsc, Button, isPlaySound, SoundType, soundName, delay, nextClickTime, Down, Up, Esc, LongDown);

void RichTextDropDownOverride::touched(const Touch& touch) {
  // The kit's dropdown has to go first, since the list that is looked for next comes from its
  // handling of the click.
  Dropdown::touched(touch);
  if (touch.kind == Touch::click && (list = loop.find("choices"))) {
    isOpen = true;
    evtClick();
  }
}

void RichTextDropDownOverride::onUpdate() {
  if (isOpen && !list) {
    isOpen = false;
    evtClick();
  }
}

// Called at each stage, but sounds only at the one that SoundType names.
void BtnDownUpEsc::sound(BtnEscSoundType at) const {
  if (isPlaySound && at == SoundType && sounds) sounds->play(soundName);
}

void BtnDownUpEsc::touched(const Touch& touch) {
  if (!interactable) return;
  pressed = touch.kind == Touch::down;
  if (touch.kind == Touch::down) {
    const double since = loop.realTime - startDownTime;
    // A start time of 0 means no press yet. With .5 seconds between presses, one at 10.0 refuses
    // one at 10.3 but not one at 10.5, as a refused press doesn't move the start. Teaching asks
    // for at least .8.
    if (startDownTime && (since < nextClickTime || (isTeach() && since < .8))) return;
    isDown = true;
    startDownTime = loop.realTime;
    after(delay, &BtnDownUpEsc::held, Clock::real);
    Down();
    sound(SoundDown);
  } else if (touch.kind == Touch::up) {
    // isDown stays set here, because the click that follows a release still needs it.
    cancel(&BtnDownUpEsc::held);
    if (isDown) {
      Up();
      sound(SoundUp);
    }
  } else if (touch.kind == Touch::click) {
    if (std::exchange(isDown, false)) {
      onClick();
      sound(SoundClick);
    }
  }
  // A click goes on to Esc as well, so Esc ends each touch that is clicked or leaves. After
  // leaving, a release brings neither Up nor click.
  if (touch.kind != Touch::click && touch.kind != Touch::exit) return;
  isDown = false;  // a finger that is lifted has left, too
  cancel(&BtnDownUpEsc::held);
  Esc();
  sound(SoundEsc);
}
