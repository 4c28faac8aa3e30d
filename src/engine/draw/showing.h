// Whether frames reach anybody.
#pragma once

inline bool isFrameShown = false;   // the last one was new, and the display has kept its time
inline bool isNobodyThere = false;  // the window is minimised: nothing is laid out or drawn until it is seen again

// What leads from one screen to the next isn't shown before it is whole: meanwhile the last picture stays.
inline double stillUntil = 0;       // in the loop's real time
inline bool isStill = false;        // in this frame: he means nothing that lies behind that picture
inline bool isWholeAwaited = true;  // else all is shown as it is
