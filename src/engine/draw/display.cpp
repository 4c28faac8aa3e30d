/*
 * Defines the global pointer to the display, null until one is assigned.
 */
#include "engine/draw/display.h"

Display* display = nullptr;
