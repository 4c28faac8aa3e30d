// A document that can be read is written so that it reads as the same one.
#include <stdexcept>

#include "engine/core/json.h"

extern "C" int LLVMFuzzerTestOneInput(const char* data, size_t size) {
  try {
    const std::string once = Json::parse({data, size}).dump();
    if (Json::parse(once).dump() != once) __builtin_trap();
  } catch (const std::invalid_argument&) {}
  return 0;
}
