// Callbacks and events. Each callback belongs to an object, and doesn't run once that object is gone.
#pragma once
#include <bit>
#include <vector>

#include "engine/core/ref.h"

void report(const char* where);                              // logs the exception being handled
template <class F> void guarded(const char* where, F run) {  // logs what `run` throws, and goes on
  try {
    run();
  } catch (...) {
    report(where);
  }
}
Object* forever();  // the owner of callbacks that belong to no object; it lives as long as the program

// A pointer to an operation of any class. Two of them can be compared.
using Operation = void (Object::*)();

// Set while patches replace operations. Runs the patch for this operation; false: there is none. arguments: a pointer to each argument.
extern bool (*patchedCallback)(Object& self, Operation operation, const void* const* arguments);

// Calls a function that may take fewer arguments than there are: it gets the first ones.
template <class... P> struct Takes {
  template <class F, class... Rest> static void call(F& function, P... first, Rest&&...) { function(first...); }
  template <class F, class... Rest> static void callOn(Object& self, F function, P... first, Rest&&...) {
    if (patchedCallback) [[unlikely]]
      if (patched(self, std::bit_cast<Operation>(function), first...)) return;
    (self.*function)(first...);
  }
  [[gnu::noinline]] static bool patched(Object& self, Operation operation,
                                        P... first) {  // by value, so that unpatched calls can keep their arguments in registers
    const void* const arguments[] = {&first..., nullptr};
    return patchedCallback(self, operation, arguments);
  }
};

template <class F> struct Shape : Shape<decltype(&F::operator())> {  // for lambdas
  static constexpr bool operation = false;
};
template <class C, class R, class... P> struct Shape<R (C::*)(P...)> : Takes<P...> {
  static constexpr bool operation = true;
  using Class = C;
  using Plain = R (Object::*)(P...);
};
template <class C, class R, class... P> struct Shape<R (C::*)(P...) const> : Shape<R (C::*)(P...)> {
  using Plain = R (Object::*)(P...) const;
};

template <class F> Operation operation(F function) {
  if constexpr (Shape<F>::operation) return std::bit_cast<Operation>(static_cast<typename Shape<F>::Plain>(function));
  else return nullptr;  // lambdas can't be compared
}

// The part of a callback that doesn't depend on its arguments. It isn't a template, which saves compile time.
struct Action {
  explicit operator bool() const { return bool(owner); }
  bool is(const Object* object, Operation function) const { return owner.get() == object && same && same == function; }

  // A lambda with what it captured. Copies of a callback share it.
  struct Captured {
    uint32_t refs;
    void (*end)(Captured*);
  };
  template <class F> struct Held : Captured {
    F function;
  };
  struct Lambda {
    Lambda() = default;
    explicit Lambda(Captured* captured) : captured(captured) {}
    Lambda(const Lambda& other);
    Lambda(Lambda&& other) noexcept : captured(std::exchange(other.captured, nullptr)) {}
    Lambda& operator=(Lambda other) noexcept {
      std::swap(captured, other.captured);
      return *this;
    }
    ~Lambda();
    Captured* captured = nullptr;
  };
  static void freePlain(Captured* captured) { ::operator delete(captured); }

  Watch owner;
  Lambda lambda;
  void (*code)() = nullptr;  // Callback casts it back to its real type
  Operation same = nullptr;
};

// An operation or a lambda with its owner: {this, &Mail::resetMail}. A lambda without an owner doesn't convert to a Callback.
template <class... Args> class Callback : public Action {
 public:
  Callback() = default;
  template <class C, class F> Callback(C* object, F function) {
    owner = object;
    if constexpr (Shape<F>::operation) {
      if constexpr (!std::is_base_of_v<typename Shape<F>::Class, C>)
        (void)dynamic_cast<typename Shape<F>::Class&>(*object);  // throws if the operation isn't the owner's
      same = operation(function);
      code = reinterpret_cast<void (*)()>(&runOperation<typename Shape<F>::Plain>);
    } else {
      void (*end)(Captured*) = &freePlain;
      if constexpr (!std::is_trivially_destructible_v<F>) end = [](Captured* captured) { delete static_cast<Held<F>*>(captured); };
      lambda = Lambda(new Held<F>{{1, end}, std::move(function)});
      code = reinterpret_cast<void (*)()>(&runLambda<F>);
    }
  }

  void operator()(Args... args) const { run(*this, args...); }
  static void run(const Action& action, Args... args) {
    if (Object* self = action.owner.get()) reinterpret_cast<void (*)(const Action&, Object&, Args...)>(action.code)(action, *self, args...);
  }

 private:
  template <class Plain> static void runOperation(const Action& action, Object& self, Args... args) {
    Shape<Plain>::callOn(self, std::bit_cast<Plain>(action.same), args...);
  }
  template <class F> static void runLambda(const Action& action, Object&, Args... args) {
    const Lambda keep = action.lambda;  // the lambda may remove this callback
    Shape<F>::call(static_cast<Held<F>*>(keep.captured)->function, args...);
  }
};

// The part of an event that doesn't depend on its arguments.
class AnyEvent {
 public:
  AnyEvent() = default;
  AnyEvent(const AnyEvent&) {}                    // a copy has no handlers
  AnyEvent(AnyEvent&& other) noexcept = default;  // a std::vector of events keeps their handlers when it grows
  AnyEvent& operator=(const AnyEvent&) { return *this; }

  template <class C, class F> void remove(C* owner, F function) { remove(static_cast<const Object*>(owner), operation(function)); }
  void remove(const Object* owner, Operation function);
  void removeAll(const Object* owner);
  void clear() { handlers = nullptr; }  // removes all handlers; if the event is being raised, they still run this time
  bool has(const Object* owner, Operation function) const;
  int count() const { return count(false); }
  int templateCount() const { return count(true); }  // only handlers set by a template, which are copied with the object

  struct Handler;
  struct Handlers;
  void add(Action action, bool bound);
  void copyBound(const AnyEvent& from, Object* (*copyOf)(Object* owner, const void* copies), const void* copies);
  int count(bool bound) const;

 protected:
  void raise(void (*call)(const Action&, void* arguments), void* arguments) const;
  Ref<Handlers> handlers;
};

// Handlers run in the order in which they were added. If one is added while the event is raised, it runs from the next time on. A removed
// one doesn't run any more.
template <class... Args> class Event : public AnyEvent {
 public:
  Event() = default;
  Event(const Event&) = default;
  Event(Event&&) noexcept = default;
  Event& operator=(const Event&) = default;
  Event& operator=(Event&&) = delete;  // "onChanged = {}" would keep all handlers: use clear()
  void add(Callback<Args...> handler) { AnyEvent::add(std::move(handler), false); }
  void bind(Callback<Args...> handler) { AnyEvent::add(std::move(handler), true); }
  template <class C, class F> void add(C* owner, F function) { add(Callback<Args...>(owner, function)); }
  template <class C, class F> void addOnce(C* owner, F function) {
    if (!has(owner, operation(function))) add(owner, function);
  }
  void operator()(Args... args) const {
    if (!handlers) return;
    auto run = [&](const Action& action) { Callback<Args...>::run(action, args...); };
    raise([](const Action& action, void* all) { (*static_cast<decltype(run)*>(all))(action); }, &run);
  }
};
