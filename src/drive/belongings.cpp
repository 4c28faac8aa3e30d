// What the game believes the player has, whatever the server says.
#include "data/items/holdings.h"
#include "drive/drive.h"

static const DriveCommand heldCommand{"held", "CODE", [](Drive&, DriveWords& words) { return text(heldOf(words.rest)); }};
