// Distinguishes what a component does by itself, when it starts, from what the player has pressed a button for.
#pragma once

bool isOnStartRunning();
