// Registers a port. The line goes beside its DESCRIBE:
//   PORT(MailBLL, {"mailInfo", "GetMails_cb", "", "mail"});
// Options can follow:
//   PORT(Port_SciencePerson).after("Port_Guild").released();
#pragma once
#include "framework/port.h"

class ClassDataBind;

// A key of the server's replies. `to` names the port's operation or field that gets its value, such as "Load". Brackets list other
// arguments: "Load(reply)" passes the whole reply, `each` makes a call for each item, and `parsed` does so for items that are JSON texts.
// If the reply lacks an argument, there is no call. kinds: what changes for the heroes. badges: the red dots to check again.
struct ReplyKey {
  float place;  // the key's place in the protocol: keys are applied in this order
  std::string_view key, to, kinds, badges;

  static constexpr float heroes = 193;  // at this place the heroes are updated
  ReplyKey(float place, std::string_view key, std::string_view to, std::string_view kinds = "", std::string_view badges = "")
      : place(place), key(key), to(to), kinds(kinds), badges(badges) {}
  ReplyKey(std::string_view key, std::string_view to, std::string_view kinds = "", std::string_view badges = "")
      : ReplyKey(heroes - .5f, key, to, kinds, badges) {}  // without a place: last before the heroes' update
};

struct PortLine {
  PortLine(std::string_view name, const Type* const& type, std::initializer_list<ReplyKey> keys);  // must be static
  PortLine(const PortLine&) = delete;
  std::string_view name;
  const Type* const& type;  // the class itself, even while a test's class has its name
  std::vector<ReplyKey> keys;
  std::string_view other;
  bool isReleased = false;
  enum Life { replaced, stays, awaited, elsewhere } life = replaced;

  Port* present() const;
  static const std::vector<const PortLine*>& all();  // in the order in which they are made
};
// Returns what is wrong with a path such as "data.SetData", or "".
std::string misnamed(const Type& type, std::string_view path, int arguments = -1);

template <class T> struct PortLineOf : PortLine {
  using PortLine::PortLine;
  // Creates this port after another one, which its constructor needs.
  PortLineOf& after(std::string_view port) {
    other = port;
    return *this;
  }
  // Calls the port's Destroy before the port is replaced.
  PortLineOf& released() {
    isReleased = true;
    return *this;
  }
  // Created by the first reply that has something for it.
  PortLineOf& awaited() {
    life = PortLine::awaited;
    return *this;
  }
  // Not a port, but an object of a scene that takes replies.
  PortLineOf& elsewhere() {
    life = PortLine::elsewhere;
    return *this;
  }
  PortLineOf& stays() {  // after a logout it is emptied, not replaced, because others keep a Ref to it
    static_assert(!std::is_same_v<decltype(&T::Reset), void (ClassDataBind::*)()>, "it would keep the last player's data: write its Reset");
    life = PortLine::stays;
    return *this;
  }
  static PortLineOf& make(std::string_view name, std::initializer_list<ReplyKey> keys) {
    static PortLineOf line(name, Described<T>::type, keys);
    return line;
  }
};
#define PORT(T, ...) [[maybe_unused]] static const PortLine& portLine_##T = PortLineOf<T>::make(#T, {__VA_ARGS__})
