/*
 * Stores and runs the handlers of an event, and counts the users of a callback's captured lambda.
 * The first add() creates the list. Removing only switches a handler off; clean() deletes it once
 * no raise() is running, so a loop that is under way never loses the handler it is calling.
 */
#include "engine/core/callback.h"

#include <algorithm>
#include <memory>

bool (*patchedCallback)(Object& self, Operation operation, const void* const* arguments) = nullptr;

Object* forever() {
  static const Ref<Object> one = make<Object>();
  return one.get();
}

Action::Lambda::Lambda(const Lambda& other) : captured(other.captured) {
  if (captured) ++captured->refs;
}
Action::Lambda::~Lambda() {
  if (captured && --captured->refs == 0) captured->end(captured);
}

struct AnyEvent::Handler {
  Action action;
  bool on = true, bound = false;
};
struct AnyEvent::Handlers : Object {
  std::vector<std::unique_ptr<Handler>> all;
  int raised = 0;  // how many raise() calls are running; handlers are deleted only at 0
  bool dirty = false;
  void clean() {
    if (raised) return;
    dirty = false;
    // An action without an owner counts as false, so this also drops handlers whose owner has died
    // without removing them.
    std::erase_if(all, [](auto& handler) { return !handler->on || !handler->action; });
  }
};

void AnyEvent::add(Action action, bool bound) {
  if (!handlers) handlers = make<Handlers>();
  if (handlers->all.size() == handlers->all.capacity()) handlers->clean();  // otherwise handlers whose owners are gone could pile up
  // Each handler has its own allocation, so raise() can keep a reference to one while a handler
  // that adds others makes the vector grow.
  handlers->all.push_back(std::make_unique<Handler>(Handler{std::move(action), true, bound}));
}

void AnyEvent::remove(const Object* owner, Operation function) {
  if (!handlers) return;
  for (auto& handler : handlers->all)
    if (handler->action.is(owner, function)) {
      handler->on = false;
      handlers->dirty = true;
    }
  handlers->clean();
}

void AnyEvent::removeAll(const Object* owner) {
  if (!handlers) return;
  for (auto& handler : handlers->all)
    if (handler->action.owner.get() == owner) {
      handler->on = false;
      handlers->dirty = true;
    }
  handlers->clean();
}

bool AnyEvent::has(const Object* owner, Operation function) const {
  return handlers && std::ranges::any_of(handlers->all, [&](auto& handler) { return handler->on && handler->action.is(owner, function); });
}

int AnyEvent::count(bool bound) const {
  // false counts as 0 and true as 1: count(false) accepts both sorts of handler, count(true) only
  // the bound ones.
  return handlers ? int(std::ranges::count_if(handlers->all,
                                              [&](auto& handler) { return handler->on && handler->action && handler->bound >= bound; }))
                  : 0;
}

void AnyEvent::raise(void (*call)(const Action&, void* arguments), void* arguments) const {
  const Ref<Handlers> now = handlers;  // a handler may destroy this event
  ++now->raised;
  // The count is taken once, so handlers added during this raise() wait for the next one.
  for (size_t i = 0, count = now->all.size(); i < count; ++i)
    if (const Handler& handler = *now->all[i]; handler.on) try {
        call(handler.action, arguments);
      } catch (...) {
        report("event");
      }
  if (--now->raised == 0 && now->dirty) now->clean();
}

void AnyEvent::copyBound(const AnyEvent& from, Object* (*copyOf)(Object*, const void*), const void* copies) {
  if (!from.handlers) return;
  for (const auto& handler : from.handlers->all)
    if (handler->on && handler->bound) {
      // Copying the action shares its captured lambda; only the owner is exchanged.
      Action action = handler->action;
      action.owner = copyOf(action.owner.get(), copies);
      add(std::move(action), true);
    }
}
