/*
 * Decides when an object and its Life are deleted. The last counted Ref deletes the object, but
 * the Life stays until object, Refs and watches are all gone, so that a watch can still see that
 * the object has ended.
 */
#include "engine/core/ref.h"

#include <cxxabi.h>

#include <cstdlib>
#include <string>

#include "engine/core/callers.h"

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
    life->counted = false;  // its destructor may create and drop another Ref to it
    delete life->object;
  }
}

void throwNull(const std::type_info& type) {
  // The result is null if demangling fails, and otherwise has to be freed.
  char* name = abi::__cxa_demangle(type.name(), nullptr, nullptr, nullptr);
  std::string text = std::string("nothing behind a Ref<") + (name ? name : type.name()) + ">";
  std::free(name);
  text += " at " + callers(1);
  throw NullReference(text);
}
