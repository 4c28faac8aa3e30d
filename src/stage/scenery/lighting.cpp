/*
 * Holds the one Lighting object of the program, created at first use.
 */
#include "stage/scenery/lighting.h"

DESCRIBE("SceneLightMapData", SceneLightMapData, void, lightmapFar, lightmapNear);

Lighting& lighting() {
  static Lighting now;
  return now;
}
