/*
 * Follows a dotted name from a port through its fields, then calls the last part or sets it as a
 * field. A missing port or an empty reference on the way gives false, while a name or value that
 * doesn't fit throws.
 */
#include "net/ports.h"

#include <stdexcept>

#include "engine/core/text.h"

bool tellPort(std::string_view name, std::initializer_list<Any> arguments) {
  return tellPort(name, std::span(arguments.begin(), arguments.size()));
}

bool tellPort(std::string_view name, std::span<const Any> arguments) {
  size_t point = name.find('.');
  const Type* type = Type::find(name.substr(0, point));
  Object* object = type ? type->port : nullptr;
  for (;;) {
    if (!object) return false;
    const std::string_view rest = name.substr(point + 1);
    point = name.find('.', point + 1);
    const Member* field = type->member(rest.substr(0, rest.find('.')));
    // The last part is called unless it is a field with a kind. In "UserPort.data.SetData" the
    // first round follows "data" and the second calls "SetData".
    if (point == std::string_view::npos && (!field || !field->kind)) {
      call(*object, rest, arguments);
      return true;
    }
    if (!field || !field->kind) throw std::out_of_range("nothing is called " + std::string(name));
    void* const at = field->in(type->from(object));
    if (point != std::string_view::npos) {
      if (!field->kind->ref) throw std::out_of_range(std::string(name) + " leads nowhere");
      object = static_cast<AnyRef*>(at)->object();
      type = *field->kind->target;
    } else if (arguments.size() == 1 && field->kind->read(*field->kind, at, arguments[0].json)) {
      return true;
    } else {
      throw std::invalid_argument(std::string(name) + " can't take it");
    }
  }
}
