/*
 * Builds objects and components from a Json document and fills their fields. Builder first creates
 * the whole tree and lists its components as parts, then reads their fields, then fills
 * unmentioned references by name; build() activates the result last. What doesn't fit is noted as
 * a fault with its place, and reading goes on with the next entry. fill() uses only the field
 * reading, for a single record without any objects.
 */
#include "engine/scene/template.h"

#include "engine/core/asset_reference.h"
#include "engine/core/log.h"
#include "engine/core/text.h"
#include "engine/scene/layers.h"

namespace {
class Builder {
 public:
  explicit Builder(std::vector<Fault>& faults) : faults(faults) {}

  // Creates all objects before it reads the first field, because any field may refer to any object. build() then activates them.
  Ref<SceneObject> make(const Json& document, const Ref<SceneObject>& parent, Ref<Object>* entry) {
    // Inactive whatever the document says, so that no component added below it runs a hook before
    // its fields are read.
    root = create(document["name"].text(), parent, false);
    objects(root, document, "");
    if (entry) *entry = root;
    for (const Part& part : parts)
      fields(*part.type, part.type->from(part.component.get()), &part.component->object(), *part.document, part.place);
    for (const Part& part : parts) parted(part);
    return root;
  }

  void fields(const Type& type, void* record, SceneObject* object, const Json& document, const std::string& place) {
    for (const auto& [name, value] : document.members()) {
      const Member* member = nullptr;
      // A field may go by its name or its key. Members without a kind can't be filled and count as
      // unknown.
      for (const Member& one : type.members())
        if (one.kind && (one.name == name || one.key == name)) member = &one;
      if (!member) fault(place + name, std::string(type.name) + " has no field " + name);
      else if (!member->callReader) field(*member->kind, member->in(record), object, value, place + name);
      else if (!readMember(*member, record, value)) fault(place + name, name + " can't be " + value.dump());
    }
  }

 private:
  // A component whose fields are still to be read. `document` points into the caller's Json, which
  // must stay unchanged until make() is done.
  struct Part {
    Ref<Component> component;
    const Type* type;
    const Json* document;
    std::string place;
  };

  static Ref<SceneObject> named(const SceneObject& in, std::string_view name) {
    // Direct children come first, then each child's tree in turn. With a/door and door, the direct
    // door wins; with a/b/door and c/door, it is the one below a, though it lies deeper.
    for (SceneObject* child : in.children())
      if (child->name == name) return child;
    for (SceneObject* child : in.children())
      if (Ref<SceneObject> found = named(*child, name)) return found;
    return nullptr;
  }

  // Fills references that the document doesn't mention, with the objects that have the field's name.
  static void parted(const Part& part) {
    const SceneObject& place = part.component->object();
    for (const Member& member : part.type->members()) {
      const Kind* kind = member.kind;
      // For a list this is the kind of its items, for a single reference the field's own.
      const Kind* one = kind && kind->item ? kind->item : kind;
      const Type* type = one && one->ref && one->target ? *one->target : nullptr;
      // A field that the document mentions is left alone, even if it is null there.
      if (!type || !type->owned || part.document->has(member.name) || part.document->has(member.key)) continue;
      void* const field = member.in(part.type->from(part.component.get()));
      // A single reference that is set already, for example by the constructor, is kept.
      if (kind == one && *static_cast<const AnyRef*>(field)) continue;
      const Ref<SceneObject> found = named(place, member.name);
      if (!found) continue;
      if (kind == one) point(*one, field, asked(*found, *type));
      else gather(*found, *kind, *type, field);
    }
  }
  static Object* asked(SceneObject& object, const Type& type) {
    // The object itself if the field wants objects, otherwise its first component of the type, or
    // null.
    return type.from(&object) ? &object : static_cast<Object*>(object.get(type).get());
  }
  static void gather(SceneObject& in, const Kind& list, const Type& type, void* field) {
    // The named object serves as a container. The search doesn't go below a match, so a list of
    // objects gets just the direct children, while a list of components also finds those on deeper
    // objects.
    for (SceneObject* child : in.children())
      if (Object* found = asked(*child, type)) point(*list.item, list.grow(field), found);
      else gather(*child, list, type, field);
  }

  void fault(const std::string& place, std::string text) { faults.push_back({place, std::move(text)}); }

  // Refuses places that are too far away for exact calculations.
  static bool readPlace(const Json& from, Vec3& to) {
    constexpr float farthest = 1e6f;
    Vec3 place = to;
    // Written as a negated comparison so that NaN, which fails each <=, is refused too. At a
    // million a float moves in steps of 0.0625. `to` changes only if the whole place is good.
    if (!read(from, place) || !(std::abs(place.x) <= farthest && std::abs(place.y) <= farthest && std::abs(place.z) <= farthest))
      return false;
    to = place;
    return true;
  }

  void objects(const Ref<SceneObject>& object, const Json& document, const std::string& place) {
    for (const auto& [key, value] : document.members()) {
      // Places grow with the depth: a bad field speed of Door on the third child is reported at
      // children.2.components.Door.speed.
      const std::string here = place + key;
      bool good = true;
      // Name and activity were used when the object was created, so here they are only checked.
      if (key == "name") good = value.plain();
      else if (key == "active") good = value.kind() == Json::boolean;
      else if (key == "tag") good = read(value, object->tag);
      else if (key == "layer") good = layers::read(value, object->layer);
      else if (key == "position") good = readPlace(value, object->local.position);
      else if (key == "rotation") good = read(value, object->local.rotation);
      else if (key == "scale") good = read(value, object->local.scale);
      else if (key == "components") components(object, value, here + ".");
      else if (key == "children") {
        for (size_t i = 0; i < value.size(); ++i) {
          const Json& child = value[int(i)];
          // The child may be created active: the root above it is still inactive, and so no hooks
          // run.
          objects(create(child["name"].text(), object, as<bool>(child["active"], true)), child, here + "." + text(i) + ".");
        }
      } else fault(here, "an object has no \"" + key + "\"");
      if (!good) fault(here, "\"" + key + "\" can't be " + value.dump());
    }
  }

  void components(const Ref<SceneObject>& object, const Json& all, const std::string& place) {
    for (const auto& [name, document] : all.members()) {
      const Type* type = Type::find(name);
      if (type && type->component && type->make) parts.push_back({object->add(*type), type, &document, place + name + "."});
      else fault(place + name, "there is no component " + name);
    }
  }

  // Picks the way to read a value by the field's kind, and the first case that fits wins. Events
  // take one call or a list of them. References to objects and components are paths, and a null
  // there changes nothing and is no fault. Other references get a new record from a Json object.
  void field(const Kind& kind, void* field, SceneObject* object, const Json& value, const std::string& place) {
    const Type* target = kind.target ? *kind.target : nullptr;
    if (kind.bind) {
      if (value.isArray())
        for (size_t i = 0; i < value.size(); ++i) bind(kind, field, object, value[int(i)], place + "." + text(i));
      else bind(kind, field, object, value, place);
    } else if (kind.ref && target && isAssetReference(value)) {
      kind.read(kind, field, value);
    } else if (kind.ref && target && !target->owned && value.isObject()) {
      record(kind, field, object, value, place);
    } else if (kind.ref && target && target->owned) {
      if (Object* found = find(object, value, *target)) point(kind, field, found);
      else if (!value.isNull()) fault(place, "there is no " + std::string(target->name) + " at " + value.dump());
    } else if (kind.item && value.isArray()) {
      // Reading an empty list first drops what the field held before, so the document replaces the
      // entries instead of adding to them.
      kind.read(kind, field, Json::list());
      for (size_t i = 0; i < value.size(); ++i) this->field(*kind.item, kind.grow(field), object, value[int(i)], place + "." + text(i));
    } else if (kind.read == &readRecord && target && value.isObject()) {
      // A record held by value is filled in place, and fields that the document leaves out keep
      // their values.
      fields(*target, field, object, value, place + ".");
    } else if (!kind.read(kind, field, value)) {
      fault(place, "it can't be " + value.dump());
    }
  }

  void record(const Kind& kind, void* field, SceneObject* object, Json document, const std::string& place) {
    const Type* type = *kind.target;
    // "class" chooses a derived type for the new record, unless the field's type has a member of
    // that name; then it is an ordinary field.
    if (document.has("class") && !type->member("class")) {
      type = Type::find(document["class"].text());
      // The key is removed from a copy, so that fields() doesn't report it and the caller's
      // document keeps it.
      document = document.copy();
      document.remove("class");
    }
    if (!type || !type->make || !type->is(*kind.target)) return fault(place, "it can't be made a " + std::string((*kind.target)->name));
    const Ref<Object> made = makeRecord(*type);
    fields(*type, type->from(made.get()), object, document, place + ".");
    point(kind, field, made.get());
  }

  Ref<SceneObject> at(const Ref<SceneObject>& object, const std::string& path) const {
    // "/" is the root, ".lid" is a child of the object at hand, and "chest/lid" starts below the
    // root. fill() has no root, so there each path gives null.
    if (path == "/" || !root) return root;
    if (path.starts_with('.')) return object->child(path.substr(1));
    return root->child(path);
  }

  Object* find(const Ref<SceneObject>& from, const Json& path, const Type& type) const {
    const Ref<SceneObject> object = path.kind() == Json::string ? at(from, path.str()) : nullptr;
    if (!object || type.from(object.get())) return object.get();
    return object->get(type).get();
  }

  void bind(const Kind& kind, void* event, SceneObject* object, const Json& call, const std::string& place) {
    // Without "on" the call goes to the object that holds the event. "object" passes an object
    // found by path and takes precedence over the plain value in "with".
    const Ref<SceneObject> on = call.has("on") ? at(object, call["on"].text()) : Ref<SceneObject>(object);
    if (!on) return fault(place, "there is no object at " + call["on"].dump());
    const std::string name = call["call"].text();
    const Any with = call.has("object") ? Any(at(object, call["object"].text())) : Any(call["with"]);
    std::vector<Ref<Object>> owners;
    for (const auto& component : on->all()) owners.push_back(component);
    // The object comes last, so a component's operation is preferred to one of the same name on
    // the object, such as setActive.
    owners.push_back(on);
    for (const auto& owner : owners) {
      const Type* type = Type::of(*owner);
      if (const Member* operation = type ? type->operation(name, with.given()) : nullptr)
        return kind.bind(event, owner.get(), *operation, with);
    }
    fault(place, on->name + " has no operation \"" + name + "\"");
  }

  std::vector<Fault>& faults;
  std::vector<Part> parts;
  Ref<SceneObject> root;
};
}  // namespace

void fill(const Type& type, void* record, const Json& document, std::vector<Fault>& faults) {
  Builder(faults).fields(type, record, nullptr, document, "");
}

Ref<SceneObject> build(const Json& document, const Ref<SceneObject>& parent, std::vector<Fault>* faults, Ref<Object>* entry) {
  std::vector<Fault> own;
  const Ref<SceneObject> made = Builder(faults ? *faults : own).make(document, parent, entry);
  // Empty if the caller passed its own list, which then has the faults and must report them
  // itself.
  for (const Fault& fault : own) logError(document["name"].text() + ": " + fault.place + ": " + fault.text);
  // The hooks run here, when all fields and references are filled.
  made->setActive(as<bool>(document["active"], true));
  return made;
}
