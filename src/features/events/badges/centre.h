// The red dots of the activity centre and of the meals.
#pragma once

namespace events {

// Call each when the player opens its tab of the centre. The tab's daily reminder then stays off until tomorrow.
void lookedAtSignOpen();
void lookedAtNewRank();
void lookedAtBank();

}  // namespace events
