// Finds the painted frame of a unit that a clip shows. about: the description of its picture.
#pragma once
#include "engine/motion/clip.h"

std::string paintedFilm(const Json& about, const AnimationClip& clip);  // a state of the picture; empty: none fits
int filmFrame(const std::string& picture, const Json& about, const AnimationClip& clip, double seconds);
