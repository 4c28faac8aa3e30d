// One line beside a port's DESCRIBE makes it known:
//   PORT(MailBLL, {"mailInfo", "GetMails_cb", "", "mail"});
// It is made at the start, and anew when another player logs in: what an old one asked for never arrives. A line can say more:
//   PORT(Port_SciencePerson).after("Port_Guild").released();
#pragma once
#include "framework/port.h"

class ClassDataBind;

// A key of the server's replies that the port takes: "Load" is its operation or field that is given the key's value. Brackets name
// something else: reply is the whole reply, each makes a call for each item, parsed for each item that is a document's text; what the reply
// doesn't have is not handed over. Then come the kinds of change for the heroes, and the badges to look at again.
struct ReplyKey {
  float place;  // keys are taken in this order, which is the protocol's
  std::string_view key, to, kinds, badges;

  static constexpr float heroes = 193;  // here the heroes are looked at again
  ReplyKey(float place, std::string_view key, std::string_view to, std::string_view kinds = "", std::string_view badges = "")
      : place(place), key(key), to(to), kinds(kinds), badges(badges) {}
  ReplyKey(std::string_view key, std::string_view to, std::string_view kinds = "", std::string_view badges = "")
      : ReplyKey(heroes - .5f, key, to, kinds, badges) {}  // a new one can do without: it comes after all that heroes depend on
};

struct PortLine {
  PortLine(std::string_view name, const Type* const& type, std::initializer_list<ReplyKey> keys);  // it lives as long as the program
  PortLine(const PortLine&) = delete;
  std::string_view name;
  const Type* const& type;  // the class itself, whoever stands in for it
  std::vector<ReplyKey> keys;
  std::string_view other;
  bool isReleased = false;
  enum Life { anew, stays, awaited, elsewhere } life = anew;

  Port* present() const;
  static const std::vector<const PortLine*>& all();  // in the order in which they are made
};
std::string misnamed(const Type& type, std::string_view path, int arguments = -1);  // why "data.SetData" can't be told; empty: it can

template <class T> struct PortLineOf : PortLine {
  using PortLine::PortLine;
  // It looks for that one as it is made.
  PortLineOf& after(std::string_view port) {
    other = port;
    return *this;
  }
  // Its Destroy runs before another takes its place.
  PortLineOf& released() {
    isReleased = true;
    return *this;
  }
  // The first reply with something for it makes it.
  PortLineOf& awaited() {
    life = PortLine::awaited;
    return *this;
  }
  // No port, but something that a scene makes and that takes replies.
  PortLineOf& elsewhere() {
    life = PortLine::elsewhere;
    return *this;
  }
  PortLineOf& stays() {  // others hold it: it is emptied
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
