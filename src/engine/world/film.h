// Which of a unit's painted frames a clip shows. about: what is known of its picture.
#pragma once
#include "engine/motion/clip.h"

std::string paintedFilm(const Json& about, const AnimationClip& clip);  // the state of the picture; empty when nothing fits
int filmFrame(const std::string& picture, const Json& about, const AnimationClip& clip, double seconds);
