/*
 * Reads, writes, copies and calls the members of described classes by name. Classes register
 * before main; a type's member list is built when it is first needed, with the members of its base
 * in front. Reading, writing and copying walk that list and leave each value to its Kind, whose
 * functions for records and Refs come back to the same walk. Calls by name choose a member, check
 * the arguments and then run a patch or the operation. Handlers set by a template end in the same
 * call.
 */
#include "engine/core/describe.h"

#include <map>
#include <stdexcept>
#include <typeindex>

#include "engine/core/asset_reference.h"
#include "engine/core/bindings.h"
#include "engine/core/copies.h"
#include "engine/core/log.h"
#include "engine/core/text.h"

// Created on first use, because all described classes register themselves before main.
static std::map<std::string_view, const Type*>& names() {
  static std::map<std::string_view, const Type*> names;
  return names;
}
static std::map<std::string_view, std::vector<const Type*>>& lastNames() {  // by the last part: "Mail" for "zelq.ui.mail.Mail"
  static std::map<std::string_view, std::vector<const Type*>> names;
  return names;
}
static std::unordered_map<std::type_index, const Type*>& infos() {
  static std::unordered_map<std::type_index, const Type*> infos;
  return infos;
}

// A repeated registration is logged but not refused: slot and infos() take the newer type, while
// names() keeps the first one under a shared name.
TypeEntry::TypeEntry(const Type& type, const std::type_info& info, const Type*& slot) {
  if (slot)
    logError("one class is described as " + std::string(slot->name) + " and " + std::string(type.name) +
             ", or two source files have a class of one name");
  slot = &type;
  infos()[info] = &type;
  if (!names().emplace(type.name, &type).second) logError("two classes are described as " + std::string(type.name));
  // Without a dot, rfind() returns npos, and npos + 1 is 0: the whole name is then its own last
  // part.
  lastNames()[type.name.substr(type.name.rfind('.') + 1)].push_back(&type);
}

// A full name wins. A last part counts only if a single type has it; otherwise the result is null,
// as for an unknown name.
const Type* Type::find(std::string_view name) {
  if (const auto found = names().find(name); found != names().end()) return found->second;
  const auto found = lastNames().find(name);
  if (found == lastNames().end()) return nullptr;
  if (found->second.size() == 1) return found->second[0];
  logError(format("{0} may mean {1} or {2}", name, found->second[0]->name, found->second[1]->name));
  return nullptr;
}

// Makes a full name lead to another type, or to none if type is null, and returns the former one
// so that the caller can put it back. The last parts stay as they are, so find() may still reach a
// type by them. The map keeps only a view of the name, so its characters must outlive the entry.
const Type* Type::answerTo(std::string_view name, const Type* type) {
  const Type* before = std::exchange(names()[name], type);
  if (!type) names().erase(name);
  return before;
}

std::vector<const Type*> Type::every() {
  std::vector<const Type*> all;
  for (const auto& [name, type] : names()) all.push_back(type);
  return all;
}

// The object's actual class decides. If that isn't described, the result is null even when its
// base is.
const Type* Type::of(const Object& object) {
  const auto found = infos().find(typeid(object));
  return found == infos().end() ? nullptr : found->second;
}

const std::vector<Member>& Type::members() const {
  if (!all) {
    auto* members = new std::vector<Member>;
    if (*base) *members = (*base)->members();
    // The base's offsets count from the start of the base. With the base at 16, its field at 8 is
    // at 24 here. Members without a kind aren't shifted, because an enumeration's value is stored
    // in offset.
    for (Member& member : *members)
      if (member.kind) member.offset += baseOffset();
    list(*members);
    all = members;
  }
  return *all;
}

const Member* Type::member(std::string_view name) const {
  for (size_t i = members().size(); i--;)  // from the end, so that the class's own member is found before one of its base
    if (members()[i].name == name) return &members()[i];
  return nullptr;
}

// The number of arguments is a preference, not a condition. With open(1 argument) listed before
// open(2 arguments), a search for 1 first takes the second and then replaces it by the first; a
// search for 3 keeps the second. Null means that no operation has this name.
const Member* Type::operation(std::string_view name, int arguments) const {
  const Member* best = nullptr;
  for (size_t i = members().size(); i--;) {
    const Member& member = members()[i];
    if (member.operation && member.name == name && (!best || (best->arguments != arguments && member.arguments == arguments)))
      best = &member;
  }
  return best;
}

bool Type::is(const Type* other) const { return this == other || (*base && (*base)->is(other)); }

// type.make is called unchecked, so the caller has to rule out null, as readRef() does.
Ref<Object> makeRecord(const Type& type) {
  Object* object = type.make();
  lifeOf(object)->counted = true;
  return object;
}

// A reader set for this one member goes before the usual one of its kind.
bool readMember(const Member& member, void* object, const Json& from) {
  return member.callReader ? member.callReader(member.reader, member.in(object), from)
                           : member.kind->read(*member.kind, member.in(object), from);
}

struct Keys {
  // Fields that share a key form a chain from the last to the first. If fields 2 and 5 have one
  // key, places leads to 5, also[5] is 2 and also[2] is none. The extra element of after stands
  // for the start of a document. Events are left out, as JSON doesn't set them.
  explicit Keys(const std::vector<Member>& all) : also(all.size(), none), after(all.size() + 1, none) {
    for (size_t i = 0; i < all.size(); ++i)
      if (all[i].kind && !all[i].kind->bind) {
        const auto [first, fresh] = places.emplace(all[i].key, i);
        if (!fresh) also[i] = std::exchange(first->second, i);
      }
  }
  static constexpr size_t none = size_t(-1);
  std::unordered_map<std::string_view, size_t> places;
  std::vector<size_t> also;   // for each field, another one with the same key
  std::vector<size_t> after;  // for each field, the one that followed it in the last document: usually it does so again
};

// Fields that the document doesn't mention keep their values, and unknown keys are skipped. A
// value that can't be read is logged, and the rest is still read.
void readAll(const Type& type, void* object, const Json& from) {
  const std::vector<Member>& all = type.members();
  if (!type.keys) type.keys = new Keys(all);
  Keys& keys = *type.keys;
  size_t last = all.size();
  for (const auto& [key, value] : from.members()) {
    // Guesses the field from the one before it. After a document with x and y, after[all.size()]
    // is x and after[x] is y, so the next document in this order needs no lookup by key. A wrong
    // guess is corrected below.
    size_t at = keys.after[last];
    if (at == Keys::none || all[at].key != key) {
      const auto found = keys.places.find(key);
      if (found == keys.places.end()) continue;
      at = keys.after[last] = found->second;
    }
    // Remembered before the loop moves along the chain, so that after is indexed by the field that
    // places gives for a key.
    last = at;
    for (; at != Keys::none; at = keys.also[at]) {
      const Member& member = all[at];
      const bool done = readMember(member, object, value);
      if (!done) logError(std::string(type.name) + "." + key + " can't be read from " + value.dump().substr(0, 60));
    }
  }
  if (type.afterRead) type.afterRead(object, from);
}

Json writeAll(const Type& type, const void* object) {
  Json json(std::initializer_list<Json::Field>{});
  for (const Member& member : type.members())
    if (member.kind && !member.kind->bind) json.set(member.key, member.kind->write(*member.kind, member.in(object)));
  return json;
}

// Unlike writing, this includes events: their kind copies the handlers that a template set. copies
// leads from each original object to its copy.
void copyAll(const Type& type, void* to, const void* from, const Copies& copies) {
  for (const Member& member : type.members())
    if (member.kind) member.kind->copy(*member.kind, member.in(to), member.in(from), copies);
}

Json call(Object& object, std::string_view operation, std::span<const Any> arguments) {
  const Type* type = Type::of(object);
  const Member* member = type ? type->operation(operation, int(arguments.size())) : nullptr;
  if (!member)
    throw std::out_of_range((type ? std::string(type->name) : "an object without names") + " has no operation " + std::string(operation));
  return member->call(object, arguments);
}

bool (*patchedCall)(Object& self, const Member& operation, std::span<const Any> arguments, Json& result) = nullptr;

// Throws if a parameter's type isn't described, or the given object has another class. Otherwise the operation would get an empty value.
static void checkArguments(const Member& operation, std::span<const Any> given) {
  // Arguments beyond those that the operation takes aren't checked.
  for (size_t i = 0; i < std::min(given.size(), size_t(operation.arguments)); ++i) {
    const Any& one = given[i];
    const Kind& taken = *operation.takes[i];
    const Type* type = taken.target ? *taken.target : nullptr;
    // An object for a Ref is lost if the Ref's type isn't described or the object doesn't belong
    // to it. Anything else is lost if the parameter needs a described type and has none, except
    // null, which asks for an empty value anyway.
    const bool isLost = one.object && taken.ref ? !type || !type->from(one.object.get()) : taken.target && !type && !one.json.isNull();
    if (isLost && !one.here) throw std::invalid_argument(format("{0} can't take its argument {1}", operation.name, i + 1));
  }
}

Json Member::call(Object& self, std::span<const Any> arguments) const {
  checkArguments(*this, arguments);
  // Comes after the check, so a patch is spared unusable arguments too. If it returns false, the
  // operation itself runs.
  if (Json result; patchedCall && patchedCall(self, *this, arguments, result)) return result;
  return caller(self, operation, arguments);
}

// --- reading and writing records, Refs and enumerations

Json write(float value) { return as<double>(Json(text(value))); }

// The type is fetched through a pointer at each use. While that is null the class isn't described:
// reading fails, writing gives an empty Json and copying does nothing.
bool readRecord(const Kind& kind, void* field, const Json& from) {
  if (!*kind.target || from.kind() != Json::object) return false;
  readAll(**kind.target, field, from);
  return true;
}
Json writeRecord(const Kind& kind, const void* field) { return *kind.target ? writeAll(**kind.target, field) : Json(); }
void copyRecord(const Kind& kind, void* to, const void* from, const Copies& copies) {
  if (*kind.target) copyAll(**kind.target, to, from, copies);
}

struct RefAccess {
  static AnyRef& of(void* field) { return *static_cast<AnyRef*>(field); }
  static const AnyRef& of(const void* field) { return *static_cast<const AnyRef*>(field); }
  static void set(void* field, void* to, Object* object) { of(field) = AnyRef(to, lifeOf(object)); }
  // The bytes from the start of the object to the part that the Ref points to, such as a base
  // class. The Ref must not be empty, because its life is read.
  static std::ptrdiff_t distance(const AnyRef& ref) { return static_cast<char*>(ref.to) - reinterpret_cast<char*>(ref.life->object); }
};

// Takes the whole object and points the Ref to its part of the target type. A null object, one of
// another class or an undescribed target empties the Ref.
void point(const Kind& kind, void* ref, Object* at) {
  void* to = at && *kind.target ? (*kind.target)->from(at) : nullptr;
  RefAccess::set(ref, to, to ? at : nullptr);
}

Question<Ref<Object>(const std::string&, const Type&)> assetNamed;

bool readRef(const Kind& kind, void* field, const Json& from) {
  const Type* type = *kind.target;
  if (type && isAssetReference(from)) {
    // An asset that isn't found leaves the Ref empty but still counts as read, because assetNamed
    // has logged it.
    point(kind, field, assetNamed(from["asset"].str(), *type).get());
    return true;
  }
  // The document may name a class derived from the Ref's type. An unknown or unrelated one is
  // ignored, and the declared type is used.
  if (const Type* own = type && from.has("class") ? Type::find(from["class"].text()) : nullptr; own && own->is(type)) type = own;
  if (!type || type->owned || !type->make || from.kind() != Json::object) return false;
  const Ref<Object> record = makeRecord(*type);
  readAll(*type, type->from(record.get()), from);
  point(kind, field, record.get());
  return true;
}

// Writes the members of the object's actual class, which may be more than the Ref's type has.
Json writeRef(const Kind&, const void* field) {
  Object* object = RefAccess::of(field).object();
  const Type* type = object ? Type::of(*object) : nullptr;
  return type ? writeAll(*type, type->from(object)) : Json();
}

// A Ref to an object outside the copied set goes on pointing to the original. Inside it, the
// distance is kept: if the Ref pointed 16 bytes into the original, it points 16 bytes into the
// copy.
void copyRef(const Kind&, void* to, const void* from, const Copies& copies) {
  const AnyRef& old = RefAccess::of(from);
  const auto copy = copies.find(old.object());
  if (copy == copies.end()) RefAccess::of(to) = old;
  else RefAccess::set(to, reinterpret_cast<char*>(copy->second) + RefAccess::distance(old), copy->second);  // the same part of the copy
}

// Accepts a number, or names whose values are combined: with Opponent as 2 and NoSelf as 4,
// "Opponent|NoSelf" gives 6. After an unknown name, value may hold a part of the result, so it
// counts only if this returns true.
bool readName(const Kind& kind, int64_t& value, const Json& from) {
  if (read(from, value)) return true;
  if (!*kind.target || from.kind() != Json::string) return false;
  const std::vector<std::string> names = split(from.text(), '|');  // flags: "Opponent|NoSelf"
  value = 0;
  for (const std::string& name : names) {
    const Member* member = (*kind.target)->member(name);
    if (!member) return false;
    value |= int64_t(member->offset);
  }
  return !names.empty();
}

bool readNothing(const Kind&, void*, const Json&) { return false; }
Json writeNothing(const Kind&, const void*) { return {}; }
void copyNothing(const Kind&, void*, const void*, const Copies&) {}

// --- handlers set by a template

struct Bound {
  // Only the address is kept, so the member must live as long as the handler.
  const Member* operation;
  Any fixed;
};

Bindings* bindings = nullptr;

Action boundAction(Object* owner, const Member& operation, const Any& fixed, void (*code)()) {
  if (bindings) bindings->bound.emplace(Type::of(*owner), operation.name);
  Action action;
  action.owner = owner;
  // Lets remove() and has() find this handler like one that was added in code.
  action.same = operation.operation;
  action.lambda = Action::Lambda(new Action::Held<Bound>{
      {1, [](Action::Captured* captured) { delete static_cast<Action::Held<Bound>*>(captured); }}, {&operation, fixed}});
  // Callback::run() casts this back to a function with the event's argument types, so code must
  // have exactly that signature.
  action.code = code;
  return action;
}

void runBound(const Action& action, Object& self, std::initializer_list<Any> arguments) {
  const Bound& bound = static_cast<Action::Held<Bound>*>(action.lambda.captured)->function;
  // An argument fixed by the template replaces all those of the event; without one, the event's
  // arguments are passed on.
  const std::span<const Any> all = bound.fixed.given() ? std::span(&bound.fixed, 1) : std::span(arguments.begin(), arguments.size());
  bound.operation->call(self, all);
}

// If the owner was copied too, the new handler belongs to its copy; otherwise it stays with the
// original. A button copied with its window thus acts on the new window.
void copyBound(const Kind&, void* to, const void* from, const Copies& copies) {
  static_cast<AnyEvent*>(to)->copyBound(
      *static_cast<const AnyEvent*>(from),
      [](Object* owner, const void* copies) {
        const auto copy = static_cast<const Copies*>(copies)->find(owner);
        return copy == static_cast<const Copies*>(copies)->end() ? owner : copy->second;
      },
      &copies);
}

// --- DESCRIBE

Member& addField(std::vector<Member>& to, const char* name, const Kind& kind, size_t offset) {
  // The caller may change the returned member, such as its key, but only until the next one is
  // added: the vector may then move its elements.
  Member& member = to.emplace_back();
  member.name = member.key = name;
  member.kind = &kind;
  member.offset = offset;
  return member;
}

// The value goes into offset, and readName() casts it back, which keeps negative values intact.
// Without a kind, the member is passed over by reading, writing and copying.
void addValue(std::vector<Member>& to, const char* name, int64_t value) {
  Member& member = to.emplace_back();
  member.name = name;
  member.offset = size_t(value);
}

Member& addOperation(std::vector<Member>& to, const char* name, Operation operation,
                     Json (*caller)(Object&, Operation, std::span<const Any>), const Kind* const* takes, int arguments) {
  Member& member = to.emplace_back();
  member.name = member.key = name;
  member.operation = operation;
  member.caller = caller;
  // Only the pointer is kept: the array must outlive the member and have an entry for each
  // argument, since checkArguments() reads that many.
  member.takes = takes;
  member.arguments = arguments;
  return member;
}
