// The red dots of the activity centre and of the meals.
#pragma once

namespace events {

// He has seen that tab of the centre: it is no news until tomorrow.
void lookedAtSignOpen();
void lookedAtNewRank();
void lookedAtBank();

}  // namespace events
