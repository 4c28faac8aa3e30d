/*
 * Runs signed Lua texts that replace operations of the game's types, and runs scripts in
 * interpreters of the same kind. Loading a patch checks its signature, runs it once in its own
 * interpreter and collects the operations it names; then the list of replacements is swapped and
 * the hooks `patchedCall` and `patchedCallback` are set to match. A call that arrives through a
 * hook runs the newest fitting replacement, with objects and arguments converted to Lua values and
 * the result converted to Json. Work in an interpreter goes through `Chunk::run`, which applies
 * the limits and turns Lua errors into C++ exceptions.
 */
#include "engine/patch/patch.h"

#include <lauxlib.h>
#include <lua.h>  // the C++ build, whose errors run destructors. Not <lua.hpp>: its extern "C" fits only the library of Debian 12
#include <lualib.h>
#include <algorithm>
#include <cmath>
#include <ctime>
#include <memory>
#include <new>
#include <stdexcept>

#include "engine/core/describe.h"
#include "engine/core/log.h"
#include "engine/io/hash.h"
#include "engine/io/sent.h"
#include "engine/patch/script.h"

static constexpr int64_t stepsMost = 5'000'000;  // for one call from the game: less than a tenth of a second
static constexpr double secondsMost = 1;         // for one call, too: single steps can take long, such as comparing long texts
// In bytes, for each interpreter: 16 MiB. Unlike the other two limits it isn't renewed with each
// call.
static constexpr size_t memoryMost = 16 << 20;

namespace {

// A patch with its own interpreter.
struct Chunk {
  std::string name;
  size_t memory = 0;
  // Steps left for the current outermost call. Both the instruction hook and the allocator take
  // from them.
  int64_t steps = 0;
  double began = 0;
  // Number of nested `run` calls. Only the outermost one renews the limits, so a patch gains
  // nothing by calling itself through the game.
  int depth = 0;
  lua_State* lua = nullptr;

  explicit Chunk(std::string name);
  ~Chunk() {
    // Closing runs the remaining `__gc` functions, which release the references that the patch
    // still holds.
    if (lua) lua_close(lua);
  }
  // The interpreter stores the address of its Chunk, so a copy would share an interpreter that
  // points to the other one.
  Chunk(const Chunk&) = delete;
  static Chunk& of(lua_State* lua) { return **static_cast<Chunk**>(lua_getextraspace(lua)); }
  void run(void (*what)(lua_State* lua, void* with), void* with);
  // Passes the callable by address. That is enough, as `run` returns only after the work has
  // ended.
  template <class F> void run(F what) {
    run([](lua_State* lua, void* with) { (*static_cast<F*>(with))(lua); }, &what);
  }
};

struct Replacement {
  const Type* type;
  const Member* member;
  // Null until `loadPatch` fills it in. Afterwards it keeps the interpreter alive as long as one
  // of its functions is in use.
  std::shared_ptr<Chunk> chunk;
  int function;  // its number in the interpreter's registry
};

std::vector<Replacement> replacements;  // the last one for an operation is used
// The list that `addReplacement` fills. It is null except while a patch is loading.
std::vector<Replacement>* loading = nullptr;

// An object as a patch sees it.
struct Seen {
  Ref<Object> object;
  const Type* type;
  // A patch can keep an object in a variable for longer than the object lives. Access through here
  // then gives an error instead of a dead pointer.
  Object& get() const {
    if (!object) throw std::runtime_error("this " + std::string(type->name) + " is gone");
    return *object;
  }
};

// The call that a patch replaces, while the patch is running.
struct Original {
  Ref<Object> self;
  const Member* member;
  std::vector<Any> arguments;
  // Points to a local variable of `runReplacement`, so it may be used only while `self` is set.
  bool* called;
};

// --- values

template <class T> int forget(lua_State* lua) {
  // Lua frees the memory itself, so only the destructor is called here.
  static_cast<T*>(lua_touserdata(lua, 1))->~T();
  return 0;
}

template <class T> void pushOwn(lua_State* lua, const char* kind, T value) {
  ::new (lua_newuserdatauv(lua, sizeof(T), 0)) T(std::move(value));
  // The metatable comes last: with it comes `__gc`, which must not run on memory that holds no
  // value yet.
  luaL_setmetatable(lua, kind);
}

void push(lua_State* lua, const Ref<Object>& object, const Type* type = nullptr) {
  if (object && !type) type = Type::of(*object);
  if (!object || !type) return lua_pushnil(lua);
  pushOwn(lua, "object", Seen{object, type});
}

void push(lua_State* lua, const Json& json) {
  // Each level of nesting keeps a table and perhaps a key on the stack while the next one is
  // built.
  luaL_checkstack(lua, 4, "this value is too deep");
  switch (json.kind()) {
    case Json::null: return lua_pushnil(lua);
    case Json::boolean: return lua_pushboolean(lua, as<bool>(json));
    case Json::int32:
    case Json::int64: return lua_pushinteger(lua, as<int64_t>(json));
    case Json::real: return lua_pushnumber(lua, as<double>(json));
    case Json::string: return void(lua_pushlstring(lua, json.str().data(), json.str().size()));
    case Json::array:
      lua_createtable(lua, int(json.size()), 0);
      for (lua_Integer place = 1; const Json& item : json.items()) {
        push(lua, item);
        lua_rawseti(lua, -2, place++);
      }
      return;
    case Json::object:
      lua_createtable(lua, 0, int(json.size()));
      for (const auto& [key, value] : json.members()) {
        lua_pushlstring(lua, key.data(), key.size());
        // A null value becomes nil, so its key doesn't appear in the table.
        push(lua, value);
        lua_rawset(lua, -3);
      }
      return;
  }
}

// A table with a length becomes a list, and its named keys are left out: {1, 2, x = 3} gives [1,
// 2]. An empty table becomes an empty list.
Json toJson(lua_State* lua, int at, int depth = 0) {
  switch (lua_type(lua, at)) {
    case LUA_TNONE:
    case LUA_TNIL: return {};
    case LUA_TBOOLEAN: return bool(lua_toboolean(lua, at));
    // Keeps the two kinds of number apart: 3 stays an integer, 3.0 a real number.
    case LUA_TNUMBER: return lua_isinteger(lua, at) ? Json(int64_t(lua_tointeger(lua, at))) : Json(double(lua_tonumber(lua, at)));
    case LUA_TSTRING: {
      size_t size;
      const char* const text = lua_tolstring(lua, at, &size);
      return std::string(text, size);
    }
    case LUA_TTABLE: break;
    default: throw std::invalid_argument(std::string("a ") + luaL_typename(lua, at) + " can't stand here");
  }
  // This also ends the recursion for a table that contains itself.
  if (depth > 30) throw std::invalid_argument("this table is too deep");
  luaL_checkstack(lua, 4, "this table is too deep");
  // The pushes below would shift a negative index.
  at = lua_absindex(lua, at);
  if (const auto size = lua_rawlen(lua, at)) {
    std::vector<Json> items;
    for (lua_Unsigned i = 1; i <= size; ++i) {
      lua_rawgeti(lua, at, lua_Integer(i));
      items.push_back(toJson(lua, -1, depth + 1));
      lua_pop(lua, 1);
    }
    return Json::list(std::move(items));
  }
  std::vector<Json::Pair> members;
  // The key is converted by `toJson`, not by lua_tolstring, which would turn a number key into a
  // string in place and confuse lua_next.
  for (lua_pushnil(lua); lua_next(lua, at); lua_pop(lua, 1)) members.emplace_back(toJson(lua, -2).text(), toJson(lua, -1, depth + 1));
  return members.empty() ? Json::list() : Json::members(std::move(members));
}

Any toAny(lua_State* lua, int at) {
  if (const auto* seen = static_cast<Seen*>(luaL_testudata(lua, at, "object"))) return Any(AnyRef(seen->object));
  return toJson(lua, at);
}

// Takes the values from `from` up to the top of the stack. A nil between them keeps its place as
// null.
std::vector<Any> arguments(lua_State* lua, int from) {
  std::vector<Any> all;
  for (int at = from; at <= lua_gettop(lua); ++at) all.push_back(toAny(lua, at));
  return all;
}

// --- what a patch can call

// Runs a function and turns the game's exceptions into Lua errors.
template <class F> int translated(lua_State* lua, F run) {
  // `why` outlives the catch block, so that the Lua error is raised after the exception has been
  // dealt with. Lua's own errors aren't std::exception and pass through unchanged.
  std::string why;
  try {
    return run(lua);
  } catch (const std::exception& error) {
    why = error.what();
  }
  // Level 1 is the Lua code that made the call. Level -1 doesn't exist, so an empty text is pushed
  // and the concat below still finds two values.
  luaL_where(lua, why.starts_with("patch ") ? -1 : 1);  // an error from a nested call has its location already
  lua_pushlstring(lua, why.data(), why.size());
  lua_concat(lua, 2);
  return lua_error(lua);
}
// Makes a plain lua_CFunction from a function that may throw.
template <int (*function)(lua_State*)> int called(lua_State* lua) { return translated(lua, function); }

const Seen& seenAt(lua_State* lua, int at) { return *static_cast<Seen*>(luaL_checkudata(lua, at, "object")); }

int callOperation(lua_State* lua) {  // self:Refresh(1)
  const Seen& self = seenAt(lua, 1);
  const std::vector<Any> all = arguments(lua, 2);
  // `readField` stored the name in this closure. The number of arguments then chooses between
  // operations of the same name.
  const std::string_view name = lua_tostring(lua, lua_upvalueindex(1));
  push(lua, self.type->operation(name, int(all.size()))->call(self.get(), all));
  return 1;
}

int callOriginal(lua_State* lua) {
  const auto& original = *static_cast<Original*>(lua_touserdata(lua, lua_upvalueindex(1)));
  // `self` is empty once the replaced call has ended, even if the patch has kept the function, or
  // when the object is gone.
  if (!original.self) throw std::runtime_error("the call that this stood for is over");
  // Without arguments, the original gets those of the game's call; otherwise the given ones
  // replace the whole list. `called` is set before the call, so an original that throws isn't run
  // a second time by `runReplacement`.
  const std::vector<Any> others = arguments(lua, 1);
  *original.called = true;
  push(lua, original.member->caller(*original.self, original.member->operation, others.empty() ? original.arguments : others));
  return 1;
}

const Member& memberOf(const Seen& self, lua_State* lua) {
  const std::string_view name = luaL_checkstring(lua, 2);
  const Member* member = self.type->member(name);
  if (!member) throw std::out_of_range(std::string(self.type->name) + " has no " + std::string(name));
  return *member;
}

int readField(lua_State* lua) {
  const Seen& self = seenAt(lua, 1);
  const Member& member = memberOf(self, lua);
  if (member.operation) {
    // Leaves the name on top, where the closure takes it as its upvalue. So self:Refresh(1) first
    // reads a function here, then calls it with the object as first argument.
    lua_settop(lua, 2);
    lua_pushcclosure(lua, &called<&callOperation>, 1);
    return 1;
  }
  // References are pushed as objects. Other values arrive as copies: changing a table read from a
  // field doesn't change the field until the table is assigned back.
  const void* const field = member.in(self.type->from(&self.get()));
  if (member.kind->ref) push(lua, Ref<Object>(static_cast<const AnyRef*>(field)->object()));
  else push(lua, member.kind->write(*member.kind, field));
  return 1;
}

int setField(lua_State* lua) {
  const Seen& self = seenAt(lua, 1);
  const Member& member = memberOf(self, lua);
  void* const object = self.type->from(&self.get());
  const Any value = toAny(lua, 3);
  // Operations have no field to set, and fields whose kind has `bind` are refused.
  bool done = member.kind && !member.kind->bind;
  // A reference field takes a plain value through `readMember`, and an object or nil through
  // `point`. Any other field refuses objects.
  if (done && member.kind->ref && !value.json.isNull()) done = readMember(member, object, value.json);
  else if (done && member.kind->ref) {
    point(*member.kind, member.in(object), value.object.get());
    // Reads the field back: if an object was given but the field holds none, the assignment has
    // failed.
    done = !value.object || static_cast<const AnyRef*>(member.in(object))->object();
  } else done = done && !value.object && readMember(member, object, value.json);
  if (!done) throw std::invalid_argument(std::string(self.type->name) + "." + std::string(member.name) + " can't be set to this");
  return 0;
}

// Each push of an object creates a new userdata, so without this two values for the same object
// would compare as different.
int sameObject(lua_State* lua) {
  lua_pushboolean(lua, seenAt(lua, 1).object == seenAt(lua, 2).object);
  return 1;
}

int writeLog(lua_State* lua) {
  const Json what = toJson(lua, 1);
  logInfo("patch " + Chunk::of(lua).name + ": " + (what.plain() ? what.text() : what.dump()));
  return 0;
}

int findPort(lua_State* lua) {
  const Type* type = Type::find(luaL_checkstring(lua, 1));
  // Gives nil both for an unknown type and for a type without a port.
  push(lua, Ref<Object>(type ? type->port : nullptr));
  return 1;
}

int addReplacement(lua_State* lua) {
  const std::string typeName = luaL_checkstring(lua, 1), name = luaL_checkstring(lua, 2);
  luaL_checktype(lua, 3, LUA_TFUNCTION);
  if (!loading) throw std::logic_error("operations are replaced while a patch is loaded, not later");
  const Type* type = Type::find(typeName);
  if (!type || !type->from) throw std::out_of_range("there is no class " + typeName);
  // luaL_ref takes the value on top, so further arguments have to go first. The reference also
  // keeps the function from being collected.
  lua_settop(lua, 3);
  const int function = luaL_ref(lua, LUA_REGISTRYINDEX);
  const size_t before = loading->size();
  // One function replaces all operations of this name, whatever arguments they take.
  for (const Member& member : type->members())
    if (member.operation && member.name == name) loading->push_back({type, &member, nullptr, function});
  if (loading->size() == before) throw std::out_of_range(typeName + " has no operation " + name);
  return 0;
}

// --- the interpreter

double secondsOfWork() {
  timespec now{};
  ::clock_gettime(CLOCK_THREAD_CPUTIME_ID, &now);
  return double(now.tv_sec) + double(now.tv_nsec) / 1e9;
}

void countSteps(lua_State* lua, lua_Debug*) {
  Chunk& self = Chunk::of(lua);
  // The hook normally runs once per 1000 instructions, so 5,000,000 steps allow about 5000 rounds,
  // fewer if memory is allocated.
  if ((self.steps -= 1000) > 0 && secondsOfWork() - self.began < secondsMost) return;
  lua_sethook(lua, &countSteps, LUA_MASKCOUNT, 1);  // if a pcall catches this error, the next step fails again
  luaL_where(lua, 0);
  lua_pushstring(lua, "this takes too long");
  lua_concat(lua, 2);
  lua_error(lua);
}

void* allocate(void* chunk, void* old, size_t before, size_t size) {
  auto& self = *static_cast<Chunk*>(chunk);
  if (!old) before = 0;  // if `old` is null, `before` is the kind of object to allocate
  if (size > before) {
    // Lua answers a null with a full garbage collection and a second try, then raises a memory
    // error. Shrinking never gets here, as Lua relies on it to succeed.
    if (self.memory + size - before > memoryMost) return nullptr;
    // Each 16 bytes cost a step: growing by 1600 bytes costs 100. An allocator can't raise an
    // error itself, so it sets the hook to fail at the next instruction. `lua` is still null while
    // the interpreter is being created.
    if ((self.steps -= int64_t(size - before) / 16) < 0 && self.lua)
      lua_sethook(self.lua, &countSteps, LUA_MASKCOUNT, 1);  // allocating memory uses up steps, too
  }
  void* const now = size ? std::realloc(old, size) : (std::free(old), nullptr);
  // When a block shrinks, the unsigned difference wraps around, and so does the sum: going from
  // 100 to 40 bytes lowers `memory` by 60.
  if (now || !size) self.memory += size - before;
  return now;
}

// With some arguments table.sort and string.rep would never end, and would count as one step. So each comparison becomes a step, and
// repeating an empty text returns immediately.
constexpr char counted[] = R"(
  local sort, rep = table.sort, string.rep
  function table.sort(list, before)
    return sort(list, before and function(a, b) return before(a, b) end or function(a, b) return a < b end)
  end
  function string.rep(text, count, between)
    if text == "" and (between or "") == "" then return "" end
    return rep(text, count, between)
  end
)";

// Opens only harmless functions. Those that reach files, code or other programs are left out. So are those that can run forever in a single
// step: patterns, "move", metatables.
void openLibraries(lua_State* lua) {
  static constexpr struct {
    const char* name;
    lua_CFunction open;
    std::string_view allowed;
  } libraries[] = {
      {"_G", &luaopen_base, " _G _VERSION assert error ipairs next pairs pcall rawequal rawget rawlen select tonumber tostring type "},
      {"string", &luaopen_string, " byte char format len lower rep reverse sub upper "},
      {"table", &luaopen_table, " concat insert pack remove sort unpack "},
      {"math", &luaopen_math,
       " abs ceil cos exp floor fmod huge log max maxinteger min mininteger modf pi random sin sqrt tan tointeger type ult "}};
  // "_G" has to be first: its list doesn't name the other libraries, so they would be removed if
  // they were already open.
  for (const auto& library : libraries) {
    luaL_requiref(lua, library.name, library.open, 1);
    // Popping the value leaves the key for the next lua_next. Setting an existing entry to nil is
    // allowed during such a walk.
    for (lua_pushnil(lua); lua_next(lua, -2);) {
      lua_pop(lua, 1);
      // The spaces on both sides make whole names match, so a function called "ma" wouldn't pass
      // because of "max".
      if (library.allowed.find(" " + std::string(lua_tostring(lua, -1)) + " ") != std::string_view::npos) continue;
      lua_pushvalue(lua, -1);
      lua_pushnil(lua);
      lua_rawset(lua, -4);
    }
    lua_pop(lua, 1);
  }
  // Runs after the filter and wraps the functions that it kept. The size leaves out the closing
  // zero byte.
  if (luaL_loadbuffer(lua, counted, sizeof counted - 1, "=library") != LUA_OK) lua_error(lua);
  lua_call(lua, 0, 0);
}

Chunk::Chunk(std::string name) : name(std::move(name)) {
  // The allocator already works on this object here, so `memory` and `steps` must be initialized.
  // `run` refills the steps afterwards.
  lua = lua_newstate(&allocate, this);
  if (!lua) throw std::bad_alloc();
  *static_cast<Chunk**>(lua_getextraspace(lua)) = this;
  run([](lua_State* lua) {
    openLibraries(lua);
    lua_register(lua, "patch", &called<&addReplacement>);
    lua_register(lua, "port", &called<&findPort>);
    lua_register(lua, "log", &called<&writeLog>);
    static constexpr luaL_Reg object[] = {{"__index", &called<&readField>},
                                          {"__newindex", &called<&setField>},
                                          {"__eq", &called<&sameObject>},
                                          {"__gc", &forget<Seen>},
                                          {nullptr, nullptr}};
    luaL_newmetatable(lua, "object");
    luaL_setfuncs(lua, object, 0);
    // Patches never get this userdata itself, only a function that holds it, so it needs nothing
    // but a destructor.
    luaL_newmetatable(lua, "original");
    lua_pushcfunction(lua, &forget<Original>);
    lua_setfield(lua, -2, "__gc");
  });
}

// Runs work in the interpreter, within its limits. All of it has to run here, as each step can fail for lack of memory.
void Chunk::run(void (*what)(lua_State* lua, void* with), void* with) {
  if (depth++ == 0) {
    steps = stepsMost;
    began = secondsOfWork();
    // Also returns the hook to its normal interval after an earlier call had set it to 1.
    lua_sethook(lua, &countSteps, LUA_MASKCOUNT, 1000);
  }
  struct Task {
    void (*what)(lua_State*, void*);
    void* with;
  } task{what, with};
  // Neither of the two pushes allocates memory. An error before lua_pcall would have no handler
  // and end the program.
  lua_pushcfunction(lua, [](lua_State* lua) {
    return translated(lua, [](lua_State* lua) {
      const Task task = *static_cast<Task*>(lua_touserdata(lua, 1));
      task.what(lua, task.with);
      return 0;
    });
  });
  lua_pushlightuserdata(lua, &task);
  const int state = lua_pcall(lua, 1, 0, 0);
  --depth;
  if (state == LUA_OK) return;
  // A patch can raise any value, such as a table. Only strings are read, as converting a number
  // could allocate outside the protected call.
  const std::string why = lua_type(lua, -1) == LUA_TSTRING ? lua_tostring(lua, -1) : "it failed";
  lua_pop(lua, 1);
  // Messages that begin with "patch " already name their source, such as those from a nested
  // patch.
  throw std::runtime_error(why.starts_with("patch ") ? why : "patch " + name + ": " + why);
}

// --- the game's calls

const Replacement* replacementOf(Object& self, Operation operation) {
  // Goes backwards, so the patch loaded last wins. `from` gives null for objects that aren't of
  // the replacement's type.
  for (size_t i = replacements.size(); i--;)
    if (replacements[i].member->operation == operation && replacements[i].type->from(&self)) return &replacements[i];
  return nullptr;
}

Json runPatched(const Replacement& now, Object& self, const std::vector<Any>& given, bool& calledOriginal) {
  Json result;
  now.chunk->run([&](lua_State* lua) {
    lua_rawgeti(lua, LUA_REGISTRYINDEX, now.function);
    const Type* type = Type::of(self);
    // The object's own type comes first, so a patch for a base class also reaches the members of
    // the derived one.
    push(lua, Ref<Object>(&self), type ? type : now.type);
    pushOwn(lua, "original", Original{&self, now.member, given, &calledOriginal});
    auto& original = *static_cast<Original*>(lua_touserdata(lua, -1));
    const struct Over {
      Original& original;
      ~Over() {  // the arguments belong to the caller, and may be gone after the call
        original.self = nullptr;
        original.arguments.clear();
      }
    } over{original};
    lua_pushvalue(lua, -1);
    lua_insert(lua, 1);  // the stack keeps `original` until this call ends, because `over` changes it at the end
    lua_pushcclosure(lua, &called<&callOriginal>, 1);
    luaL_checkstack(lua, int(given.size()) + 4, "too many arguments");
    for (const Any& one : given) one.object ? push(lua, one.object) : push(lua, one.json);
    // The function receives the object, the original and then the game's arguments, hence the 2.
    lua_call(lua, int(given.size()) + 2, 1);
    // An object can't be returned: `toJson` throws for it, and the call counts as failed.
    result = toJson(lua, -1);
  });
  return result;
}

// If a patch fails before it has called the original or sent a request, the original runs instead. So a faulty patch disables no button.
Json runReplacement(const Replacement& found, Object& self, const std::vector<Any>& given) {
  const Replacement now = found;  // the patch may unload itself
  // Becomes empty if the patch destroys the object, in which case there is nothing left to run the
  // original on.
  const Ref<Object> still = &self;
  const int64_t sent = requestsSent;
  bool calledOriginal = false;
  try {
    return runPatched(now, self, given, calledOriginal);
  } catch (const std::exception& problem) {
    // Once the original has run or a request has gone out, running it again would repeat its
    // effects, so the error goes to the caller.
    if (calledOriginal || requestsSent != sent || !still) throw;
    logError(problem.what());
  }
  return now.member->caller(self, now.member->operation, given);
}

// Returns whether a patch took the call. `result` is left untouched if none did.
bool takeCall(Object& self, const Member& operation, std::span<const Any> arguments, Json& result) {
  const Replacement* found = replacementOf(self, operation.operation);
  if (found) result = runReplacement(*found, self, {arguments.begin(), arguments.end()});
  return found;
}

bool takeCallback(Object& self, Operation operation, const void* const* arguments) {
  const Replacement* found = replacementOf(self, operation);
  if (!found) return false;
  std::vector<Any> all;
  // `takes` ends with a null pointer and runs in step with `arguments`, which has no length of its
  // own.
  for (const Kind* const* kind = found->member->takes; *kind; ++kind, ++arguments) {
    Any& one = all.emplace_back();
    // The address of the caller's own value, valid only during this call.
    one.here = *arguments;
    if ((*kind)->ref) one.object = static_cast<const AnyRef*>(*arguments)->object();
    else one.json = (*kind)->write(**kind, *arguments);
  }
  runReplacement(*found, self, all);
  return true;
}

// The hooks must change together with the list. Without replacements they are null, so no call is
// looked up.
void setReplacements(std::vector<Replacement> all) {
  replacements = std::move(all);
  patchedCall = replacements.empty() ? nullptr : &takeCall;
  patchedCallback = replacements.empty() ? nullptr : &takeCallback;
}

// Works on a copy, so the active list stays as it is until `setReplacements`.
std::vector<Replacement> without(const std::string& name) {
  std::vector<Replacement> all = replacements;
  std::erase_if(all, [&](const Replacement& one) { return one.chunk->name == name; });
  return all;
}

}  // namespace

void loadPatch(const std::string& name, std::string_view bytes, std::string_view openKey) {
  // Without a line break, the whole input is the first line and the text is empty.
  const size_t end = std::min(bytes.find('\n'), bytes.size());
  const std::string_view first = bytes.substr(0, end), text = bytes.substr(std::min(end + 1, bytes.size()));
  std::string signature;
  // The first line is "-- " and the signature in base64, which Lua would read as a comment. The
  // signature covers what follows that line.
  if (first.starts_with("-- ")) try {
      signature = fromBase64(trimmed(first.substr(3)));
    } catch (const std::invalid_argument&) {}
  if (!isSigned(text, signature, openKey)) throw std::runtime_error("patch " + name + " isn't signed by the game's makers, or was altered");
  const auto chunk = std::make_shared<Chunk>(name);
  std::vector<Replacement> fresh;
  const struct Loading {
    std::vector<Replacement>* before;
    // Restores the previous list even if the patch throws, and also when one patch is loaded
    // during another.
    ~Loading() { loading = before; }
  } now{std::exchange(loading, &fresh)};
  chunk->run([&](lua_State* lua) {
    // "t" accepts source text only, no precompiled code. The chunk's name makes error locations
    // begin with "patch ".
    if (luaL_loadbufferx(lua, text.data(), text.size(), ("=patch " + name).c_str(), "t") != LUA_OK) lua_error(lua);
    lua_call(lua, 0, 0);
  });
  // An older patch of this name is dropped only now, after the new one has run. If loading fails,
  // the older one stays active.
  std::vector<Replacement> all = without(name);
  for (Replacement& one : fresh) {
    one.chunk = chunk;
    all.push_back(std::move(one));
  }
  setReplacements(std::move(all));
}

void unloadPatch(const std::string& name) { setReplacements(without(name)); }

// Writes the format that `loadPatch` reads. The text is signed exactly as given, so changing a
// single byte later invalidates it.
std::string signPatch(std::string_view chunk, std::string_view secretKey) {
  return "-- " + base64(signature(chunk, secretKey)) + "\n" + std::string(chunk);
}

// --- scripts

struct Script::Deep : Chunk {
  using Chunk::Chunk;
};

// Takes away the two functions that lead to the game's types. `log` stays.
Script::Script(std::string name) : deep(::new Deep(std::move(name))) { run("patch, port = nil"); }
Script::~Script() { delete deep; }

// Global variables last from one run to the next, as the interpreter stays the same. Without a
// returned value the result is null.
Json Script::run(const std::string& code) {
  Json result;
  deep->run([&](lua_State* lua) {
    if (luaL_loadbufferx(lua, code.data(), code.size(), "=script", "t") != LUA_OK) lua_error(lua);
    lua_call(lua, 0, 1);
    result = toJson(lua, -1);
  });
  return result;
}

// Pushes the table that holds the path's last key, then that key.
static void walkTo(lua_State* lua, const Script::Path& path) {
  lua_pushglobaltable(lua);
  // For {"a", "b", "c"} this steps into a, then b, and leaves "c" as the key. Missing tables are
  // created on the way, for `get` too. The path must not be empty.
  for (size_t i = 0; i + 1 < path.size(); ++i) luaL_getsubtable(lua, -1, path[i].c_str());
  lua_pushstring(lua, path.back().c_str());
}

void Script::set(const Path& path, const Json& value) {
  deep->run([&](lua_State* lua) {
    walkTo(lua, path);
    push(lua, value);
    // A null value removes the entry.
    lua_rawset(lua, -3);
  });
}

Json Script::get(const Path& path) {
  Json result;
  deep->run([&](lua_State* lua) {
    walkTo(lua, path);
    lua_rawget(lua, -2);
    result = toJson(lua, -1);
  });
  return result;
}
