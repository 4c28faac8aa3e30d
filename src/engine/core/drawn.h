// 0 to limit - 1, drawn from dice of 32 bits. The library's distributions differ from one library to the next; this doesn't.
#pragma once
#include <cstdint>

template <class Dice> uint32_t drawnBelow(uint32_t limit, Dice& dice) {
  uint64_t drawn = uint64_t(dice()) * limit;
  for (const uint32_t least = limit ? -limit % limit : 0; uint32_t(drawn) < least;) drawn = uint64_t(dice()) * limit;
  return uint32_t(drawn >> 32);
}
