// The game remembers a server, and who is logged in there, by address and port.
// The server that the game itself runs may open another port each time, and must still be recognised.
#pragma once
#include <functional>

// Opens that server on its last port or, if this isn't available, on any (0). open returns the port, or throws.
void openOwnWorld(const std::function<int(int port)>& open);
