// Messages with a text id. Anything can listen for an id, without knowing the sender.
#pragma once
#include <map>

#include "engine/core/describe.h"

struct Message {
  std::string id;
  Any data;
  Ref<Object> sender;
  std::string recipient;  // listeners with a name get only messages to that name, the others get all
};

class Messages {
 public:
  void add(std::string_view id, Callback<const Message&> then, std::string_view recipient = {});
  template <class C, class F> void add(std::string_view id, C* owner, F then, std::string_view recipient = {}) {
    add(id, Callback<const Message&>(owner, then), recipient);
  }
  template <class C, class F> void remove(std::string_view id, C* owner, F then) {
    if (const auto found = all.find(id); found != all.end()) found->second.remove(owner, then);
  }
  bool heard(std::string_view id) const;

  void send(Message message, double delay = 0);  // delay: in seconds of game time
  void send(std::string_view id, Any data = {}, double delay = 0) { send(Message{std::string(id), std::move(data), nullptr, {}}, delay); }

 private:
  std::map<std::string, Event<const Message&>, std::less<>> all;
};
extern Messages messages;
