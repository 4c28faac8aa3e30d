/*
 * Holds the parts of the singleton template that don't depend on the manager's type: naming it,
 * reporting that it is absent and creating its object.
 */
#include "framework/BaseISingleton.h"

#include <cxxabi.h>

#include "engine/core/log.h"

std::string typeName(const Type* type, const std::type_info& info) {
  if (type) return std::string(type->name);
  int status;
  // Returns memory from malloc, hence the free below, or null on failure, when the raw name
  // serves.
  char* plain = abi::__cxa_demangle(info.name(), nullptr, nullptr, &status);
  const std::string name = plain ? plain : info.name();
  free(plain);
  return name;
}

void noManager(const std::string& name) { logError(name + " is nothing"); }

Ref<SceneObject> managerObject(std::string name, bool lasting) {
  const Ref<SceneObject> object = create(std::move(name));
  if (lasting) keep(object);
  return object;
}
