// Creates what the first scene needs: the managers of the whole game, then all ports.
#pragma once

void startManagers();
