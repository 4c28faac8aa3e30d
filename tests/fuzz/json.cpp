// A document that can be read is written so that it can be read again, with the same result.
#include <stdexcept>

#include "engine/core/json.h"

extern "C" int LLVMFuzzerTestOneInput(const char* data, size_t size) {
  try {
    const std::string once = Json::parse({data, size}).dump();
    if (Json::parse(once).dump() != once) __builtin_trap();
  } catch (const std::invalid_argument&) {}
  return 0;
}
