/*
 * A summoned aid keeps to the character it was given; any other starts with the first of its side
 * and turns to the player when it has nobody to follow.
 */
#include "spare/battle/AidFollowPlayer.h"

DESCRIBE("M.Battle.AidFollowPlayer", AidFollowPlayer, Component, IsSummon);

void AidFollowPlayer::InitSummon(const Ref<Character>& character, bool isSummon) {
  IsSummon = isSummon;
  Follow = character;
}

void AidFollowPlayer::onStart() {
  if (!IsSummon) followFirstOfTheSide();
}

void AidFollowPlayer::onUpdate() {
  if (hasSomeoneToFollow()) ChangePostion(object());
  else if (!IsSummon) followPlayer();
}
