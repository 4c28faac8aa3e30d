// Routines: coroutines that end with their owner, mostly a component. co_await seconds(1); co_await frame(); co_await another();
// Never create an object with braces, a lambda or ?: inside a co_await expression. Give it a name first: g++ 12 destroys it twice.
#pragma once
#include <coroutine>
#include <vector>

#include "engine/core/ref.h"

class Component;
struct Task;

class [[nodiscard]] Routine {
 public:
  struct promise_type {
    promise_type() = default;
    template <class Self, class... A> explicit promise_type(Self& self, A&...) {
      if constexpr (std::convertible_to<std::remove_reference_t<Self>*, Object*>) {
        owner = &self;
        owned = true;
      }
    }
    Routine get_return_object() { return Routine(std::coroutine_handle<promise_type>::from_promise(*this)); }
    std::suspend_always initial_suspend() noexcept { return {}; }
    struct Last {
      bool await_ready() noexcept { return false; }
      template <class Promise> void await_suspend(std::coroutine_handle<Promise> self) noexcept { self.promise().finish(); }
      void await_resume() noexcept {}
    };
    Last final_suspend() noexcept { return {}; }
    void return_void() {}
    void finish() noexcept;
    void unhandled_exception() { error = std::current_exception(); }

    Task* task = nullptr;
    promise_type* waiting = nullptr;  // the routine that awaits this one
    Watch owner;
    bool owned = false, lambda = false;
    std::exception_ptr error;
  };
  using Handle = std::coroutine_handle<promise_type>;

  Routine(Routine&& other) noexcept : handle(std::exchange(other.handle, nullptr)) {}
  Routine& operator=(Routine other) noexcept {
    std::swap(handle, other.handle);
    return *this;
  }
  ~Routine() {
    if (handle) handle.destroy();
  }

  bool await_ready() { return false; }
  template <class Promise> void await_suspend(std::coroutine_handle<Promise> waiting) { suspend(waiting.promise()); }
  void await_resume() {
    if (handle.promise().error) std::rethrow_exception(handle.promise().error);
  }

  // Keeps a lambda alive until its routine ends, as the captures are part of the lambda. So write run([this]() -> Routine { … }), and don't
  // call the lambda yourself.
  template <class F> static Routine keep(F function) {
    Routine routine = function();
    co_await std::move(routine);
  }

 private:
  friend class Routines;
  explicit Routine(Handle handle) : handle(handle) {}
  void suspend(promise_type& waiting);
  Handle handle;
};

struct LambdaPromise : Routine::promise_type {
  LambdaPromise() { lambda = true; }
};

// Refuses reference arguments: they would dangle after the first wait. A lambda is recognised by its type, which isn't complete here.
template <class Self, class... A> struct std::coroutine_traits<Routine, Self, A...> {
  static constexpr bool whole = requires { sizeof(std::remove_reference_t<Self>); };
  static_assert(!(std::is_reference_v<A> || ...) &&
                    (!std::is_reference_v<Self> || !whole || std::convertible_to<std::remove_reference_t<Self>*, const Object*>),
                "a routine takes its arguments by value");
  static_assert(!((std::is_aggregate_v<A> && !std::is_trivially_destructible_v<A>) || ...),
                "give this argument's type a constructor, g++ 12 destroys it twice");
  using promise_type = std::conditional_t<whole, Routine::promise_type, LambdaPromise>;
};

enum class Phase { fixed, update, late, end };

struct Wait {
  Phase phase = Phase::update;
  double seconds = 0;
  bool real = false;
  bool await_ready() { return false; }
  template <class Promise> void await_suspend(std::coroutine_handle<Promise> waiting) { suspend(waiting.promise()); }
  void await_resume() {}
  void suspend(Routine::promise_type& waiting);
};
inline Wait seconds(double seconds) { return {Phase::update, seconds}; }
inline Wait realSeconds(double seconds) { return {Phase::update, seconds, true}; }  // also while the game is paused
inline Wait frame(Phase phase = Phase::update) { return {phase}; }

class Routines {
 public:
  void start(Watch owner, Routine routine);
  void run(Phase phase);
  void end(const Object* owner);
  size_t count() const { return tasks.size(); }

 private:
  void resume(Task& task);
  void clean();
  std::vector<Task*> tasks;
  int depth = 0;
};
