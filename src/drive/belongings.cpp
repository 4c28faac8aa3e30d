// "held" returns how much of something the player has, according to the game's own records.
#include "data/items/holdings.h"
#include "drive/drive.h"

static const DriveCommand heldCommand{"held", "CODE", [](Drive&, DriveWords& words) { return text(heldOf(words.rest)); }};
