// Distinguishes what a component does when it starts from what it does because the player has pressed a button.
#pragma once

bool isOnStartRunning();
