// Creates what the first scene needs: the managers of the whole game, then the ports.
#pragma once

void startManagers();
