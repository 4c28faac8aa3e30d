/*
 * Keeps one event for each message id and delivers a message to that event's listeners, at once or
 * through a timer of the loop.
 */
#include "engine/scene/messages.h"

#include "engine/scene/loop.h"

Messages messages;

void Messages::add(std::string_view id, Callback<const Message&> then, std::string_view recipient) {
  Event<const Message&>& event = all.try_emplace(std::string(id)).first->second;
  if (recipient.empty()) return event.add(std::move(then));
  // Read before `then` is moved into the wrapper below. A named listener without an owner isn't
  // added.
  const Operation same = then.same;
  Object* const owner = then.owner.get();
  if (!owner) return;
  Callback<const Message&> picky(owner, [then = std::move(then), name = std::string(recipient)](const Message& message) {
    if (message.recipient == name) then(message);
  });
  picky.same = same;  // so that remove() finds it
  event.add(std::move(picky));
}

bool Messages::heard(std::string_view id) const {
  const auto found = all.find(id);
  return found != all.end() && found->second.count();
}

void Messages::send(Message message, double delay) {
  // Listeners are looked up when the delay is over, so those added meanwhile hear it too.
  if (delay > 0) return loop.after(delay, {forever(), [this, message = std::move(message)] { send(message); }});
  if (const auto found = all.find(message.id); found != all.end()) found->second(message);
}
