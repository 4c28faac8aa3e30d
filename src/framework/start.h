// What is there before the first scene: managers of the whole game, then every port.
#pragma once

void startManagers();
