// Whether the player sees the frames.
#pragma once

inline bool isFrameShown = false;   // the last frame was new, and showing it has waited for the display
inline bool isNobodyThere = false;  // the window is minimised: nothing is laid out or drawn until it is seen again

// While the next screen is being built, the last picture stays.
inline double stillUntil = 0;       // the last picture stays until then, in the loop's real time
inline bool isStill = false;        // the last picture stays in this frame. Touches are ignored, as the player can't see what is behind it
inline bool isWholeAwaited = true;  // false: unfinished screens are shown, too
