#include "engine/core/ref.h"

#include <backtrace.h>
#include <cxxabi.h>

#include <cstdlib>
#include <string>

Object::~Object() {
  life->here = false;
  life->object = nullptr;
  if (!life->refs && !life->watches) delete life;
}

void lastWatchGone(Life* life) {
  if (!life->object && !life->refs) delete life;
}

void lastRefGone(Life* life) {
  if (!life->object) {
    if (!life->watches) delete life;
  } else if (life->counted) {
    life->counted = false;  // its destructor may refer to it once more
    delete life->object;
  }
}

// The first source line above the engine's own reference code.
static std::string whereWeAre() {
  static backtrace_state* state = backtrace_create_state(nullptr, 0, nullptr, nullptr);
  std::string place;
  backtrace_full(
      state, 0,
      [](void* to, uintptr_t, const char* file, int line, const char*) {
        if (!file || std::string_view(file).ends_with("engine/core/ref.cpp") || std::string_view(file).ends_with("engine/core/ref.h"))
          return 0;
        *static_cast<std::string*>(to) = std::string(file) + ":" + std::to_string(line);
        return 1;
      },
      nullptr, &place);
  return place;
}

void throwNull(const std::type_info& type) {
  char* name = abi::__cxa_demangle(type.name(), nullptr, nullptr, nullptr);
  std::string text = std::string("nothing behind a Ref<") + (name ? name : type.name()) + ">";
  std::free(name);
  text += " at " + whereWeAre();
  throw NullReference(text);
}
