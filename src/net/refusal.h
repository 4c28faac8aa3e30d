// What becomes of a request that is refused. Who has changed something before he asks takes it back there; the player has read why by then:
//   isDigging = true;
//   const OrElse stop{this, [this] { isDigging = false; }};
//   port<Port_Dig>()->ToApi_Dig(place, …);
// What a page asks by itself is asked again first: ui/views/asking.h.
#pragma once
#include "net/SocketServer.h"
#include "net/api.h"

// It counts for the requests that are made as long as it stands.
class OrElse {
 public:
  template <class C, class F> OrElse(C* owner, F run) : before(std::exchange(latest, {owner, run})) {}
  ~OrElse() { latest = before; }
  OrElse(const OrElse&) = delete;
  static inline ErrorReply latest;

 private:
  const ErrorReply before;
};

// A request as it was made, and the page that has asked it by itself, if one has.
struct Asked {
  std::string name;
  Json parameters;
  Reply then;
  ErrorReply orElse;
  bool wait;
  Watch page = {};
  bool insists = false;  // it is asked until it is answered
  int number = 0;        // later ones have higher numbers
};
extern Question<void(Asked& asked)> beforeAsked;  // tells the page, and whether it insists
extern Question<void(const Asked& asked, const Json& reply)> handReply;
extern Question<bool(const Asked& asked, const Json& reply, const std::string& why)> asksAgain;  // else it stays refused
