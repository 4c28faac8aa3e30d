// DESCRIBE lists the fields and operations of a class, once, in its source file. The name, the class and its base (or void) come first:
//   DESCRIBE("zelq.ui.mail.Mail", Mail, DataListController<MailItem>, m_MailDetail, btn_AllGet, OneKeyGet);
// An entry can say more in brackets:
//   (date_s, "starttime")          the field has another key in data
//   (awards, readAwards)           this function reads the field
//   (Reload, overload<void(int)>)  this one of several operations with the same name
// A class can have "void afterRead(const Json& from)", which is called once its fields have been read.
#pragma once
#include <span>

#include "engine/core/callback.h"
#include "engine/core/each.h"
#include "engine/core/json.h"

struct Type;
struct Member;

// Set by DESCRIBE; null for a class without it.
template <class T> struct Described {
  static inline const Type* type = nullptr;
};

// An argument of a call by name, or the input of a view: plain data, or an object of any class.
struct Any {
  Any() = default;
  Any(Json json) : json(std::move(json)) {}
  template <class T> requires std::constructible_from<Json, T> && (!std::same_as<T, Json>)Any(T value) : json(std::move(value)) {}
  Any(const AnyRef& ref) : object(ref.object()) {}
  bool given() const { return !json.isNull() || object; }
  bool operator==(const Any& other) const { return object == other.object && json.same(other.json); }
  template <class T> Ref<T> as() const { return cast<T>(object); }  // null if it has another class

  Json json;
  Ref<Object> object;
  const void* here = nullptr;  // the C++ argument, while a patch passes on a callback's arguments
};

class Copies;

// How to read, write and copy fields of one C++ type. Refs of all types share the same functions. All records share read and write.
struct Kind {
  bool (*read)(const Kind& kind, void* field, const Json& from);
  Json (*write)(const Kind& kind, const void* field);
  void (*copy)(const Kind& kind, void* to, const void* from, const Copies& copies);
  const Type* const* target = nullptr;  // the type that a Ref refers to; for a record or an enumeration, its own type
  bool ref = false;
  void (*bind)(void* event, Object* owner, const Member& operation, const Any& argument) = nullptr;  // for an Event: adds a handler
  const Kind* item = nullptr;                                                                        // for a list: the kind of its items
  void* (*grow)(void* list) = nullptr;                                                               // for a list: appends an item
};

struct Member {
  std::string_view name, key;  // its name in the class and its key in data
  const Kind* kind = nullptr;  // null for an operation
  size_t offset = 0;
  void (*reader)() = nullptr;  // a function that reads this field, instead of its kind
  bool (*callReader)(void (*reader)(), void* field, const Json& from) = nullptr;
  Operation operation = nullptr;
  Json (*caller)(Object& self, Operation operation, std::span<const Any> arguments) = nullptr;
  const Kind* const* takes = nullptr;  // the kinds of its arguments
  int arguments = 0;

  Json call(Object& self, std::span<const Any> arguments = {}) const;  // calls the operation, or the patch that replaces it

  void* in(void* object) const { return static_cast<char*>(object) + offset; }
  const void* in(const void* object) const { return static_cast<const char*>(object) + offset; }
};

struct Type {
  std::string_view name;
  const Type* const* base;
  void (*list)(std::vector<Member>& members);
  size_t (*baseOffset)() = nullptr;
  Object* (*make)() = nullptr;              // null: it can't be made by name
  void* (*from)(Object* object) = nullptr;  // returns null if the object has another type
  void (*afterRead)(void* object, const Json& from) = nullptr;
  bool owned = false;  // destroyed by its owner
  bool component = false;
  uint8_t hooks = 0;  // bits of Hook: the component's per-frame hooks
  mutable const std::vector<Member>* all = nullptr;
  mutable struct Keys* keys = nullptr;  // finds a member by its key in data
  mutable Object* port = nullptr;       // for a port's type: the current port

  static const Type* find(std::string_view name);                        // the last part of the name is enough if it is unique
  static const Type* answerTo(std::string_view name, const Type* type);  // makes this name mean `type`; returns what it meant before
  static std::vector<const Type*> every();
  static const Type* of(const Object& object);
  const std::vector<Member>& members() const;  // members of the base class come first
  const Member* member(std::string_view name) const;
  const Member* operation(std::string_view name, int arguments) const;
  bool is(const Type* other) const;
};

Ref<Object> makeRecord(const Type& type);
bool readMember(const Member& member, void* object, const Json& from);  // false: the value, or an item of a list, can't be read
void readAll(const Type& type, void* object, const Json& from);         // fields whose keys are absent stay unchanged
Json writeAll(const Type& type, const void* object);
void copyAll(const Type& type, void* to, const void* from, const Copies& copies);
Json call(Object& object, std::string_view operation, std::span<const Any> arguments = {});

template <class T> void fill(T& object, const Json& from) { readAll(*Described<T>::type, &object, from); }
template <class T> Ref<T> makeFrom(const Json& from) {
  Ref<T> object = make<T>();
  fill(*object, from);
  return object;
}

void point(const Kind& kind, void* ref, Object* at);  // sets the Ref to `at`, or to null if it has another class

// --- reading, writing and copying fields

// A type that isn't described can have functions read(from, to) and write(value) instead, like those of points and colours.
inline Json write(bool value) { return value; }
inline Json write(int32_t value) { return value; }
inline Json write(int64_t value) { return value; }
inline Json write(double value) { return value; }
Json write(float value);  // gives 0.1, not 0.10000000149
inline Json write(const std::string& value) { return value; }
inline Json write(const Json& value) { return value; }

template <class F> inline constexpr Kind plainKind{
    [](const Kind&, void* field, const Json& from) { return read(from, *static_cast<F*>(field)); },
    [](const Kind&, const void* field) { return write(*static_cast<const F*>(field)); },
    [](const Kind&, void* to, const void* from, const Copies&) { *static_cast<F*>(to) = *static_cast<const F*>(from); }};

bool readRecord(const Kind& kind, void* field, const Json& from);
Json writeRecord(const Kind& kind, const void* field);
void copyRecord(const Kind& kind, void* to, const void* from, const Copies& copies);
bool readRef(const Kind& kind, void* field, const Json& from);
Json writeRef(const Kind& kind, const void* field);
void copyRef(const Kind& kind, void* to, const void* from, const Copies& copies);
bool readName(const Kind& kind, int64_t& value, const Json& from);
bool readNothing(const Kind& kind, void* field, const Json& from);
Json writeNothing(const Kind& kind, const void* field);
void copyNothing(const Kind& kind, void* to, const void* from, const Copies& copies);

template <class F> concept Plain = requires(const Json& from, F& field) {
  { read(from, field) } -> std::same_as<bool>;
  { write(field) } -> std::same_as<Json>;
};
template <class F> constexpr Kind makeKind() {
  if constexpr (std::is_enum_v<F>)
    return {[](const Kind& kind, void* field, const Json& from) {
              int64_t value;
              if (!readName(kind, value, from)) return false;
              *static_cast<F*>(field) = F(value);
              return true;
            },
            [](const Kind&, const void* field) { return Json(int64_t(*static_cast<const F*>(field))); },
            [](const Kind&, void* to, const void* from, const Copies&) { *static_cast<F*>(to) = *static_cast<const F*>(from); },
            &Described<F>::type};
  else if constexpr (std::is_base_of_v<Action, F>) return {&readNothing, &writeNothing, &copyNothing};
  else if constexpr (Plain<F>) return plainKind<F>;
  else if constexpr (std::is_trivially_copyable_v<F>)
    return {&readRecord, &writeRecord,
            [](const Kind&, void* to, const void* from, const Copies&) { *static_cast<F*>(to) = *static_cast<const F*>(from); },
            &Described<F>::type};
  else return {&readRecord, &writeRecord, &copyRecord, &Described<F>::type};
}
template <class F> inline constexpr Kind kindOf = makeKind<F>();
template <class T> inline constexpr Kind kindOf<Ref<T>> = {&readRef, &writeRef, &copyRef, &Described<T>::type, true};
template <class T> inline constexpr Kind kindOf<std::vector<T>> = {
    [](const Kind&, void* field, const Json& from) {
      if (from.isNull()) return false;
      std::vector<T>& list = *static_cast<std::vector<T>*>(field);
      list.clear();
      bool all = true;
      // An item that can't be read stays in the list, empty.
      for (const Json& piece : pieces(from)) all &= kindOf<T>.read(kindOf<T>, &list.emplace_back(), piece);
      return all;
    },
    [](const Kind&, const void* field) {
      Json list = Json::list();
      for (const T& item : *static_cast<const std::vector<T>*>(field)) list.add(kindOf<T>.write(kindOf<T>, &item));
      return list;
    },
    [](const Kind&, void* to, const void* from, const Copies& copies) {
      static_cast<std::vector<T>*>(to)->clear();
      for (const T& item : *static_cast<const std::vector<T>*>(from))
        kindOf<T>.copy(kindOf<T>, &static_cast<std::vector<T>*>(to)->emplace_back(), &item, copies);
    },
    nullptr,
    false,
    nullptr,
    &kindOf<T>,
    [](void* list) -> void* { return &static_cast<std::vector<T>*>(list)->emplace_back(); }};

void copyBound(const Kind& kind, void* to, const void* from, const Copies& copies);

Action boundAction(Object* owner, const Member& operation, const Any& fixed, void (*code)());
void runBound(const Action& action, Object& self, std::initializer_list<Any> arguments);

template <class A> Any anyOf(const A& argument) {
  if constexpr (std::constructible_from<Any, const A&>) return argument;
  else return {};  // other types can't be passed by name
}
template <class... A> inline constexpr Kind kindOf<Event<A...>> = {
    &readNothing, &writeNothing, &copyBound, nullptr, false, [](void* event, Object* owner, const Member& operation, const Any& fixed) {
      const auto run = [](const Action& action, Object& self, A... arguments) { runBound(action, self, {anyOf(arguments)...}); };
      static_cast<AnyEvent*>(static_cast<Event<A...>*>(event))
          ->add(boundAction(owner, operation, fixed, reinterpret_cast<void (*)()>(+run)), true);
    }};

// --- calling operations by name

template <class A> std::decay_t<A> argument(std::span<const Any> all, size_t index) {
  if constexpr (std::copy_constructible<std::decay_t<A>>)
    if (index < all.size() && all[index].here) return *static_cast<const std::decay_t<A>*>(all[index].here);
  std::decay_t<A> value{};
  const Kind& kind = kindOf<std::decay_t<A>>;
  if (index < all.size())
    kind.ref&& all[index].object ? point(kind, &value, all[index].object.object()) : void(kind.read(kind, &value, all[index].json));
  return value;
}

template <class R, class... A> Json callAs(Object& self, Operation operation, std::span<const Any> all) {
  const auto function = std::bit_cast<R (Object::*)(A...)>(operation);
  return [&]<size_t... I>(std::index_sequence<I...>) -> Json {
    if constexpr (std::is_void_v<R>) {
      (self.*function)(argument<A>(all, I)...);
      return Json();
    } else {
      const std::decay_t<R> result = (self.*function)(argument<A>(all, I)...);
      return kindOf<std::decay_t<R>>.write(kindOf<std::decay_t<R>>, &result);
    }
  }(std::index_sequence_for<A...>());
}

template <class... A> inline constexpr const Kind* kindsOf[] = {&kindOf<std::decay_t<A>>..., nullptr};

// Set while patches replace operations. Runs the patch for this operation; false: there is none.
extern bool (*patchedCall)(Object& self, const Member& operation, std::span<const Any> arguments, Json& result);

// --- DESCRIBE

template <class Signature> struct Overload {};
template <class Signature> constexpr Overload<Signature> overload{};

Member& addField(std::vector<Member>& to, const char* name, const Kind& kind, size_t offset);
void addValue(std::vector<Member>& to, const char* name, int64_t value);
Member& addOperation(std::vector<Member>& to, const char* name, Operation operation,
                     Json (*caller)(Object&, Operation, std::span<const Any>), const Kind* const* takes, int arguments);

#define INLINED [[gnu::always_inline]] static inline
template <class T> struct Describing {
  template <class F> INLINED Member& field(std::vector<Member>& to, const char* name, F T::*member) {
    return addField(to, name, kindOf<F>, std::bit_cast<size_t>(member));
  }
  template <class R, class... A> INLINED Member& operation(std::vector<Member>& to, const char* name, R (T::*member)(A...)) {
    return addOperation(to, name, ::operation(member), &callAs<R, A...>, kindsOf<A...>, sizeof...(A));
  }
  template <class R, class... A> INLINED Member& operation(std::vector<Member>& to, const char* name, R (T::*member)(A...) const) {
    return addOperation(to, name, ::operation(member), &callAs<R, A...>, kindsOf<A...>, sizeof...(A));
  }

  template <class C, class F> INLINED Member& add(std::vector<Member>& to, const char* name, F C::*member) {
    if constexpr (std::is_function_v<F>) return operation(to, name, static_cast<F T::*>(member));
    else return field(to, name, static_cast<F T::*>(member));
  }
  template <class C, class F> INLINED void add(std::vector<Member>& to, const char* name, F C::*member, const char* key) {
    add(to, name, member).key = key;
  }
  template <class C, class F> INLINED void add(std::vector<Member>& to, const char* name, F C::*member, bool (*reader)(F&, const Json&)) {
    Member& made = add(to, name, member);
    made.reader = reinterpret_cast<void (*)()>(reader);
    made.callReader = [](void (*reader)(), void* field, const Json& from) {
      return reinterpret_cast<bool (*)(F&, const Json&)>(reader)(*static_cast<F*>(field), from);
    };
  }
  template <class Signature>
  INLINED void add(std::vector<Member>& to, const char* name, std::type_identity_t<Signature> T::*member, Overload<Signature>) {
    operation(to, name, member);
  }
};
#undef INLINED

class Component;
enum Hook : uint8_t { hookFixed = 1, hookUpdate = 2, hookLate = 4 };

// Returns which per-frame hooks a class has, so that empty ones needn't be called.
template <class T> constexpr uint8_t hooksOf() {
  uint8_t hooks = 0;
  if constexpr (std::is_base_of_v<Component, T>) {
    using Empty = void (Component::*)();
    if constexpr (!std::is_same_v<decltype(&T::onFixed), Empty>) hooks |= hookFixed;
    if constexpr (!std::is_same_v<decltype(&T::onUpdate), Empty>) hooks |= hookUpdate;
    if constexpr (!std::is_same_v<decltype(&T::onLate), Empty>) hooks |= hookLate;
  }
  return hooks;
}

template <class T, class Base> constexpr Type typeOf(std::string_view name, void (*list)(std::vector<Member>&)) {
  Type type{name, &Described<Base>::type, list};
  if constexpr (!std::is_void_v<Base>)
    type.baseOffset = [] { return std::bit_cast<size_t>(static_cast<char T::*>(std::bit_cast<char Base::*>(size_t(0)))); };
  if constexpr (requires { &T::afterRead; })
    type.afterRead = [](void* object, const Json& from) { static_cast<T*>(object)->afterRead(from); };
  if constexpr (std::is_base_of_v<Object, T>) {
    if constexpr (std::is_default_constructible_v<T>) type.make = []() -> Object* { return ::new T(); };
    type.from = [](Object* object) -> void* { return dynamic_cast<T*>(object); };
    type.owned = std::is_base_of_v<Owned, T>;
    type.component = std::is_base_of_v<Component, T>;
    type.hooks = hooksOf<T>();
  }
  return type;
}

struct TypeEntry {
  TypeEntry(const Type& type, const std::type_info& info, const Type*& slot);
};

#define DESCRIBE(text, T, Base, ...) DESCRIBE_AT_(__COUNTER__, text, T, Base, __VA_ARGS__)
#define DESCRIBE_AT_(n, ...) DESCRIBE_AS_(n, __VA_ARGS__)
#define DESCRIBE_AS_(n, text, T, Base, ...)                                                          \
  static constinit const Type described_##n = typeOf<T, Base>(text, DESCRIBE_LIST_(T, __VA_ARGS__)); \
  static const TypeEntry entry_##n(described_##n, typeid(T), Described<T>::type)
#define DESCRIBE_LIST_(T, ...)                        \
  []([[maybe_unused]] std::vector<Member>& members) { \
    using Self [[maybe_unused]] = T;                  \
    EACH(DESCRIBE_ONE_, __VA_ARGS__)                  \
  }

// Names the values of an enumeration. Data may contain the name or the number.
#define DESCRIBE_ENUM(text, E, ...) DESCRIBE_ENUM_AT_(__COUNTER__, text, E, __VA_ARGS__)
#define DESCRIBE_ENUM_AT_(n, ...) DESCRIBE_ENUM_AS_(n, __VA_ARGS__)
#define DESCRIBE_ENUM_AS_(n, text, E, ...)                                                             \
  static constinit const Type described_##n = typeOf<E, void>(text, [](std::vector<Member>& members) { \
    using Self = E;                                                                                    \
    EACH(DESCRIBE_VALUE_, __VA_ARGS__)                                                                 \
  });                                                                                                  \
  static const TypeEntry entry_##n(described_##n, typeid(E), Described<E>::type)
#define DESCRIBE_VALUE_(value) addValue(members, #value, int64_t(Self::value));

// DESCRIBE for a class template. Write it in the header, right after the class.
#define DESCRIBE_TEMPLATE(text, T, Base, ...)                                                                    \
  template <class Item> struct Described<T<Item>> {                                                              \
    static constinit inline const Type here = typeOf<T<Item>, Base>(text, DESCRIBE_LIST_(T<Item>, __VA_ARGS__)); \
    static inline const Type* type = &here;                                                                      \
  }

// An entry is a name, or a name with an addition in brackets.
#define DESCRIBE_ONE_(entry) DESCRIBE_PICK_(DESCRIBE_BRACKETS_ entry, DESCRIBE_MORE_, DESCRIBE_NAME_)(entry);
#define DESCRIBE_BRACKETS_(...) ~, ~
#define DESCRIBE_PICK_(...) DESCRIBE_THIRD_(__VA_ARGS__, ~)
#define DESCRIBE_THIRD_(a, b, c, ...) c
#define DESCRIBE_NAME_(name) Describing<Self>::add(members, #name, &Self::name)
#define DESCRIBE_MORE_(entry) DESCRIBE_WITH_ entry
#define DESCRIBE_WITH_(name, ...) Describing<Self>::add(members, #name, &Self::name, __VA_ARGS__)
