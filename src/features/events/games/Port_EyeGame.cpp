/*
 * Merges loaded boards into the records that GetUserEyeGameData searches by pid.
 */
#include "features/events/games/Port_EyeGame.h"

namespace activities {

DESCRIBE("zelq.ui.port.eyegame.Port_EyeGame", Port_EyeGame, void, LoadData);

void Port_EyeGame::LoadData(const Json& value) { dicUserData.merge(value); }

}  // namespace activities
