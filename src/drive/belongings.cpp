// What the game itself knows the player to own, whatever the world says.
#include "data/items/holdings.h"
#include "drive/drive.h"

static const DriveCommand heldCommand{"held", "CODE", [](Drive&, DriveWords& words) { return text(heldOf(words.rest)); }};
