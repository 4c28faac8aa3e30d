// The game remembers a server, and who is logged in there, by address and port.
// The server that the game itself runs may open another port each time, and must still be recognised.
#pragma once
#include <functional>

// Opens the game's own server on its last port or, if that isn't available, on any port (0). open returns the port, or throws.
void openOwnWorld(const std::function<int(int port)>& open);
