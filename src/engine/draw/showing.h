// Whether frames reach anybody.
#pragma once

inline bool isFrameShown = false;   // the last one was new, and the display has kept its time
inline bool isNobodyThere = false;  // the window is minimised: nothing is laid out or drawn until it is seen again
