// Finds the painted film and frame that a unit shows while it plays a clip. about: the description of the unit's picture.
#pragma once
#include "engine/motion/clip.h"

std::string paintedFilm(const Json& about, const AnimationClip& clip);  // a state of the picture; empty: none fits
int filmFrame(const std::string& picture, const Json& about, const AnimationClip& clip, double seconds);
