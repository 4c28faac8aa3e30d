// The red dots of the activity centre and of the meals.
#pragma once

namespace events {

// Call these when the player has opened that tab of the centre. Its dot stays off until tomorrow.
void lookedAtSignOpen();
void lookedAtNewRank();
void lookedAtBank();

}  // namespace events
