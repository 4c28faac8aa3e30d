// The game's frames, and whoever plays it by hand.
#pragma once

bool playFrame(double seconds);  // of that length. False: the player has left
void playByHand();               // frame after frame at the player's rate, until he leaves
