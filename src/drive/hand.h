// Plays the game's frames, and runs the game for a player at the screen.
#pragma once

bool playFrame(double seconds);  // false: the player has left
void playByHand();               // returns once the player leaves
