/*
 * Applies the player's sound switches: a setter ends in `apply`, which asks where the player is
 * and passes on only the switches that matter there.
 */
#include "data/player/User_options.h"

DESCRIBE("User_options", User_options, void, uid, setting, personaldata);
DESCRIBE("User_extra", User_extra, void, id, rp, chooseFive, sound, scene, scenes, action_buy, active, giftLv, inviteSucNum, cardChangeNum,
         cardChangeTime, istakeriding);

Question<SoundPlace()> soundPlace;
Question<void(SoundPlace, bool)> setSoundStatus;

void User_options::apply(SoundPlace place) const {
  const SoundPlace here = soundPlace();
  const auto concerns = [&](SoundPlace what) { return place == what || place == SoundPlace::All; };
  if (here == SoundPlace::Town && concerns(here)) setSoundStatus(here, town && !stopAll);
  if (here == SoundPlace::Fight && concerns(here)) setSoundStatus(here, fight && !stopAll);
  // During a fight a changed `ui` switch is only stored; a later `apply` for Ui or All outside the
  // fight passes it on.
  if (here != SoundPlace::Fight && concerns(SoundPlace::Ui)) setSoundStatus(SoundPlace::Ui, ui && !stopAll);
}
