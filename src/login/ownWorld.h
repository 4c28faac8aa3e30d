// The game knows a server by its address and port, and keeps its player logged in there. The world in his own folder is the same one on
// whatever port it opens.
#pragma once
#include <functional>

// Opens it on the port of the last time, if that can be had, else on any (0). open answers the port, or throws.
void openOwnWorld(const std::function<int(int port)>& open);
