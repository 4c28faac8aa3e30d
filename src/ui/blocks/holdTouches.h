#pragma once
#include "engine/scene/scene.h"

// Nothing can be touched while it plays out a result, or until it is put away.
void holdTouches(const Component& by, bool held);
